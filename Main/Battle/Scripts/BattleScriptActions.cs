using Tarnwick.Engine;
using Tarnwick.Main.Data;
using Tarnwick.Main.UI;
using Flag = Tarnwick.Main.Battle.BattleScriptRunner.Flag;

namespace Tarnwick.Main.Battle;

/// Something that is done at once.
sealed class BattleScriptActionNow(Action<BattleScriptActionData, BattleScriptRunner, BattleRunner?> act) : BattleScriptAction
{
    BattleScriptActionData data = null!;

    public override void Init(BattleScriptActionData record) => data = record;

    public override void Start() => act(data, battleScriptRunner, Battle);
}

/// An action during which the player may not switch to auto battle.
public abstract class BattlePreventAutoAction : BattleScriptAction
{
    bool preventAuto;

    public override void Init(BattleScriptActionData data) => preventAuto = data.preventAutoButtonDuringAction;

    protected void ApplyPreventAuto()
    {
        if (preventAuto)
            Battle?.SetPreventAutoButtonPress(true);
    }

    protected void RevertPreventAuto()
    {
        if (preventAuto)
            Battle?.SetPreventAutoButtonPress(false);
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
public sealed class BattleScriptActionLaunchSkill : BattleScriptAction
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
        if (Battle?.GetPlayers() is not { } sides)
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

/// Makes scripts out of the content's records. A kind that nobody has added is told and left out.
public static class BattleScriptFactory
{
    public static readonly Dictionary<BattleScriptConditionType, Func<BattleScriptCondition>> supportedScriptConditionType = new()
    {
        [BattleScriptConditionType.StartBattle] = () => new BattleScriptConditionPhase(Flag.StartBattle),
        [BattleScriptConditionType.EndBattle] = () => new BattleScriptConditionPhase(Flag.EndBattle),
        [BattleScriptConditionType.Victory] = () => new BattleScriptConditionPhase(Flag.EndBattleVictory),
        [BattleScriptConditionType.Defeat] = () => new BattleScriptConditionPhase(Flag.EndBattleDefeat),
        [BattleScriptConditionType.FlagValue] = () => new BattleScriptConditionFlagSet(),
        [BattleScriptConditionType.Turn] = () => new BattleScriptConditionTurn(),
        [BattleScriptConditionType.HasUltimate] = () => new BattleScriptConditionHasUltimate(),
        [BattleScriptConditionType.HasEnoughAliveUnits] = () => new BattleScriptConditionHasEnoughAliveUnits(),
        [BattleScriptConditionType.Unit] = () => new BattleScriptConditionUnit(),
        [BattleScriptConditionType.CanChooseAutoUltimate] = () => new BattleScriptConditionCanChooseAutoUltimate(),
    };

    public static readonly Dictionary<BattleScriptActionType, Func<BattleScriptAction>> supportedScriptActionType = new()
    {
        [BattleScriptActionType.Delay] = () => new BattleScriptActionTimer(),
        [BattleScriptActionType.SetFlag] = Now(
            (data, scripts, _) =>
            {
                if (Enum.TryParse<Flag>(data.flagName, out var flag))
                    scripts.SetFlagValue(flag, data.flagValue);
                else
                    Log.Warning($"No script knows the flag \"{data.flagName}\"");
            }
        ),
        [BattleScriptActionType.AddUnit] = Now((data, _, battle) => battle?.AddUnit(data.player, data.unitConfig!, data.ai)),
        [BattleScriptActionType.LaunchSkill] = () => new BattleScriptActionLaunchSkill(),
        [BattleScriptActionType.SwapButtonEnabled] = Now((data, _, battle) => battle?.EnableUnitSwapButton(data.visibility)),
        [BattleScriptActionType.ForceVictory] = Now((_, scripts, _) => scripts.SetVictoryFlag()),
        [BattleScriptActionType.ForceDefeat] = Now((_, scripts, _) => scripts.SetDefeatFlag()),
        [BattleScriptActionType.FillUltimateGauge] = Now((data, _, battle) => battle?.AddCustomSkillEnergy(data.valueGaugeAdd, null)),
        [BattleScriptActionType.SwapAutoUltimateVisible] = Now(
            (data, _, battle) => battle?.SetAutoUltimateVisible(data.visibility, data.resetSelectedUnit)
        ),
        [BattleScriptActionType.DisableAutomode] = Now((_, _, battle) => battle?.DisableAutomode()),
        [BattleScriptActionType.PreventAutoModeForBattle] = Now((_, _, battle) => battle?.PreventAutoModeForBattle()),
        [BattleScriptActionType.SwapUnit] = Now((data, _, battle) => battle?.SkipCurrentUnit(data.player)),
        [BattleScriptActionType.ForceNextSkill] = Now(
            (data, _, battle) =>
                battle
                    ?.GetPlayers()[data.sourcePlayer]
                    .GetUnitList()
                    .ElementAtOrDefault(data.targetUnit)
                    ?.unitOnSpot?.SetNextForcedSkillType(data.skillType)
        ),
        [BattleScriptActionType.NotifyUser] = Now((data, _, _) => PopupManager.NotifyUserLoca(data.messageToShow)),
    };

    static Func<BattleScriptAction> Now(Action<BattleScriptActionData, BattleScriptRunner, BattleRunner?> act) =>
        () => new BattleScriptActionNow(act);

    public static BattleScript CreateBattleScript(BattleScriptData data)
    {
        var script = new BattleScript();
        foreach (var record in data.conditions)
            if (CreateBattleScriptCondition(record) is { } condition)
                script.AddCondition(condition);
        foreach (var record in data.actions)
            if (CreateBattleScriptAction(record) is { } action)
                script.AddScriptAction(action);
        return script;
    }

    public static BattleScriptCondition? CreateBattleScriptCondition(BattleScriptConditionData data)
    {
        if (!supportedScriptConditionType.TryGetValue(data.conditionType, out var create))
        {
            Log.Error($"BattleScriptCondition type {data.conditionType} has no implementation yet.");
            return null;
        }
        var condition = create();
        condition.Init(data);
        return condition;
    }

    public static BattleScriptAction? CreateBattleScriptAction(BattleScriptActionData data)
    {
        if (!supportedScriptActionType.TryGetValue(data.actionType, out var create))
        {
            Log.Warning($"BattleScriptAction type {data.actionType} has no implementation yet.");
            return null;
        }
        var action = create();
        action.Init(data);
        return action;
    }
}
