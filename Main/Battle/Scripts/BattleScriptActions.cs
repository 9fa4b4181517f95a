using Tarnwick.Engine;
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// An action on a battle that is shown.
public abstract class ShownScriptAction : BattleScriptAction
{
    protected BattleRunner Battle => (BattleRunner)battleScriptRunner.Battle;

    protected SlotSelecter? SlotOf(int side, int position) =>
        Battle.GetPlayers().ElementAtOrDefault(side)?.GetUnitList().ElementAtOrDefault(position);
}

/// An action during which the player may not switch to auto battle.
public abstract class BattlePreventAutoAction : ShownScriptAction
{
    bool preventAuto;

    public override void Init(BattleScriptActionData data) => preventAuto = data.preventAutoButtonDuringAction;

    protected void ApplyPreventAuto()
    {
        if (preventAuto)
            Battle.SetPreventAutoButtonPress(true);
    }

    protected void RevertPreventAuto()
    {
        if (preventAuto)
            Battle.SetPreventAutoButtonPress(false);
    }
}

/// People speak, and the battle waits until they have finished.
public sealed class BattleScriptActionDialog : BattlePreventAutoAction
{
    DialogSequence? dialogSequence;

    public override void Init(BattleScriptActionData data)
    {
        base.Init(data);
        dialogSequence = data.dialogSequence;
    }

    public override void Start()
    {
        if (dialogSequence == null)
        {
            Log.Error("BattleScriptActionDialog: no dialog set.");
            return;
        }
        isRunning = true;
        ApplyPreventAuto();
        Battle.HumanController?.Hud.SetVisible(false);
        PopupManager.LaunchDialog(
            dialogSequence,
            DialogRunner.AtEnd(() =>
            {
                Battle.HumanController?.Hud.SetVisible(true);
                RevertPreventAuto();
                isRunning = false;
            })
        );
    }
}

/// A pause in battle time.
public sealed class BattleScriptActionTimer : BattlePreventAutoAction
{
    float timer;
    float currentTime;

    public override void Init(BattleScriptActionData data)
    {
        base.Init(data);
        timer = data.delayTime;
    }

    public override void Start()
    {
        (currentTime, isRunning) = (0, true);
        ApplyPreventAuto();
    }

    public override void Update(float deltaTime)
    {
        currentTime += deltaTime;
        if (currentTime < timer)
            return;
        RevertPreventAuto();
        isRunning = false;
    }
}
