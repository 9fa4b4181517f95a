using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// The lowest state of the stack, to which all others return.
sealed class UnitStateIdle : UnitState<UnitStateParameters>
{
    /// Units that have played become darker when they are idle.
    public override void OnBackToState() => unit.currentUnitVisual?.UpdateUnitColor(false);

    /// This state is active for a moment between two others.
    public override void OnLeaveState() => unit.currentUnitVisual?.UpdateUnitColor(true);

    public override void OnExit()
    {
        Log.Warning($"Unit {unit} is leaving its idle state. Should not happen");
        base.OnExit();
    }
}
