using Tarnwick.Engine;
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// A script action for a battle with a scene.
public abstract class ShownScriptAction : BattleScriptAction
{
    protected BattleRunner Battle => (BattleRunner)battleScriptRunner.Battle;

    protected SlotSelecter? SlotOf(int side, int position) =>
        Battle.GetPlayers().ElementAtOrDefault(side)?.GetUnitList().ElementAtOrDefault(position);
}

/// An action during which the player may not switch to auto battle.
public abstract class BattlePreventAutoAction : ShownScriptAction
{
    protected void ApplyPreventAuto()
    {
        if (data.preventAutoButtonDuringAction)
            Battle.SetPreventAutoButtonPress(true);
    }

    protected void RevertPreventAuto()
    {
        if (data.preventAutoButtonDuringAction)
            Battle.SetPreventAutoButtonPress(false);
    }
}

/// Shows a dialog. The battle waits for its end.
public sealed class BattleScriptActionDialog : BattlePreventAutoAction
{
    public override void Start()
    {
        if (data.dialogSequence is not { } dialog)
        {
            Log.Error("BattleScriptActionDialog: no dialog set.");
            return;
        }
        isRunning = true;
        ApplyPreventAuto();
        PopupManager.LaunchDialog(
            dialog,
            DialogRunner.AtEnd(() =>
            {
                RevertPreventAuto();
                isRunning = false;
            })
        );
    }
}

/// Waits for some seconds of battle time.
public sealed class BattleScriptActionTimer : BattlePreventAutoAction
{
    float currentTime;

    public override void Start()
    {
        (currentTime, isRunning) = (0, true);
        ApplyPreventAuto();
    }

    public override void Update(float deltaTime)
    {
        currentTime += deltaTime;
        if (currentTime < data.delayTime)
            return;
        RevertPreventAuto();
        isRunning = false;
    }
}
