using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// An action on a battle that is shown.
public abstract class ShownScriptAction : BattleScriptAction
{
    protected BattleRunner Battle => (BattleRunner)battleScriptRunner.Battle;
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

/// A pause in battle time.
public sealed class BattleScriptActionTimer : BattlePreventAutoAction
{
    float timer,
        currentTime;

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

/// A unit uses a skill out of turn, and the script goes on when it has been shown.
public sealed class BattleScriptActionLaunchSkill : ShownScriptAction
{
    BattleScriptActionData data = null!;
    BattleLib.Skill? skill;
    Unit? unit;

    public override void Init(BattleScriptActionData record)
    {
        (data, skill) = (record, SkillFactory.CreateSkill(record.skill, false));
        skill?.SetSkillType(record.skillType);
    }

    public override void Start()
    {
        if (skill == null)
        {
            Log.Error("BattleScriptActionLaunchSkill: no skill set.");
            return;
        }
        if (Battle.GetPlayers() is not { } sides)
            return;
        var targets = sides[data.targetPlayer].GetUnitList();
        unit = sides[data.sourcePlayer].GetUnitList().ElementAtOrDefault(data.sourceUnit)?.unitOnSpot;
        if (unit == null && data.canBeLaunchByEverybody)
            unit = targets.Select(s => s.unitOnSpot).FirstOrDefault(u => u != null);
        unit?.UseScriptedSkill(skill, targets.ElementAtOrDefault(data.targetUnit), data.customAnimation);
        isRunning = unit != null;
    }

    public override void Update(float deltaTime) => isRunning = unit!.IsActionStart() || unit.IsActionRunning();

    public override void PreloadContent() => data.skill?.PreloadFx();

    public override bool IsContentPreloaded() => data.skill?.IsFXPreloaded() != false;

    public override void UnloadPreloadedContent() => data.skill?.UnloadFx();
}

/// The kinds of conditions and actions that need a scene.
public sealed class BattleScriptFactory : ScriptFactory
{
    public BattleScriptFactory(BattleRunner battle)
    {
        supportedScriptConditionType[BattleScriptConditionType.HasUltimate] = () => new BattleScriptConditionHasUltimate();
        supportedScriptConditionType[BattleScriptConditionType.HasEnoughAliveUnits] = () => new BattleScriptConditionHasEnoughAliveUnits();
        supportedScriptConditionType[BattleScriptConditionType.CanChooseAutoUltimate] = () =>
            new BattleScriptConditionCanChooseAutoUltimate();

        supportedScriptActionType[BattleScriptActionType.Delay] = () => new BattleScriptActionTimer();
        supportedScriptActionType[BattleScriptActionType.LaunchSkill] = () => new BattleScriptActionLaunchSkill();
        Now(BattleScriptActionType.AddUnit, data => battle.AddUnit(data.player, data.unitConfig!, data.ai));
        Now(BattleScriptActionType.SwapButtonEnabled, data => battle.EnableUnitSwapButton(data.visibility));
        Now(BattleScriptActionType.FillUltimateGauge, data => battle.AddCustomSkillEnergy(data.valueGaugeAdd, null));
        Now(BattleScriptActionType.SwapAutoUltimateVisible, data => battle.SetAutoUltimateVisible(data.visibility, data.resetSelectedUnit));
        Now(BattleScriptActionType.DisableAutomode, _ => battle.DisableAutomode());
        Now(BattleScriptActionType.PreventAutoModeForBattle, _ => battle.PreventAutoModeForBattle());
        Now(BattleScriptActionType.SwapUnit, data => battle.SkipCurrentUnit(data.player));
        Now(BattleScriptActionType.ForceNextSkill, data =>
            battle
                .GetPlayers()[data.sourcePlayer]
                .GetUnitList()
                .ElementAtOrDefault(data.targetUnit)
                ?.unitOnSpot?.SetNextForcedSkillType(data.skillType)
        );
        Now(BattleScriptActionType.NotifyUser, data => PopupManager.NotifyUserLoca(data.messageToShow));
    }

    void Now(BattleScriptActionType type, Action<BattleScriptActionData> act) =>
        supportedScriptActionType[type] = () => new BattleScriptActionNow((data, _) => act(data));
}
