using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// A side that is always controlled by AI.
public sealed class BotController(SideOfBattle side) : PlayerController(side)
{
    /// In seconds of battle time, so that the player sees who begins. Later units only wait for the end of the action before.
    const float DelayBeforeAction = 0.4f;
    float timeToWait;

    protected override void OnStart() => timeToWait = DelayBeforeAction;

    public override void Restart()
    {
        timeToWait = DelayBeforeAction;
        base.Restart();
    }

    public override void OnNewTurnEvent(PlayerController side)
    {
        base.OnNewTurnEvent(side);
        if (side == this)
            timeToWait = DelayBeforeAction;
    }

    protected override void OnFrame()
    {
        if (!isMyTurn || !SelectedUnit.IsAlive())
            return;
        if (timeToWait > 0)
        {
            timeToWait -= Clock.Step;
            return;
        }
        if (waitUntilEndOfScriptAction || !SelectedUnit.IsFree)
            return;
        timeToWait = DelayBeforeAction;
        RecordUnitAction(SelectedUnit.SlotSelecter, BattleTurnAction.SPECIAL_ACION_CODE_USE_AI, null);
        SelectedUnit.PlayAI(null);
    }
}
