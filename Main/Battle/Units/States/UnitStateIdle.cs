using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// Lies at the bottom of the stack as long as the unit lives: everything else ends here.
sealed class UnitStateIdle : UnitState<UnitStateParameters>
{
    /// Who has played turns grey only when it stands still.
    public override void OnBackToState() => unit.currentUnitVisual?.UpdateUnitColor(false);

    /// On the way from one state to the next this one is on top for a moment.
    public override void OnLeaveState() => unit.currentUnitVisual?.UpdateUnitColor(true);

    public override void OnExit()
    {
        Log.Warning($"Unit {unit} is leaving its idle state. Should not happen");
        base.OnExit();
    }
}
