/*
 * Lets a script make units act outside the normal turns: use a skill, show an effect or join a
 * side. What they need is loaded through PreloadContent before the battle begins, and content that
 * is not set counts as loaded. Only the skill action sets isRunning and so holds up the script;
 * the other two do their work within Start.
 */
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// A unit uses a skill out of turn. The script waits until it has been shown.
public sealed class BattleScriptActionLaunchSkill : ShownScriptAction
{
    BattleLib.Skill? skill;
    Unit? unit;

    public override void Init(BattleScriptActionData record)
    {
        base.Init(record);
        skill = SkillFactory.CreateSkill(record.skill, false);
        skill?.skillType = record.skillType;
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
        // The target side must exist, while a missing source or target position is tolerated and
        // gives null.
        var targets = sides[data.targetPlayer].GetUnitList();
        unit = SlotOf(data.sourcePlayer, data.sourceUnit)?.unitOnSpot;
        // The replacement is the first unit on the target side, not the source side: if its spots
        // hold nothing, A and B, it is A.
        if (unit == null && data.canBeLaunchByEverybody)
            unit = targets.Select(s => s.unitOnSpot).FirstOrDefault(u => u != null);
        unit?.UseScriptedSkill(skill, targets.ElementAtOrDefault(data.targetUnit), data.customAnimation);
        // Without a unit nothing is launched and the script goes on.
        isRunning = unit != null;
    }

    /// <summary>
    /// Start sets isRunning only when it has found a unit, which is why unit is taken as present
    /// here.
    /// </summary>
    public override void Update(float deltaTime) => isRunning = unit!.Activity != UnitActivity.Waiting;

    public override void PreloadContent() => data.skill?.PreloadFx();

    public override bool IsContentPreloaded() => data.skill?.IsFXPreloaded() != false;

    public override void UnloadPreloadedContent() => data.skill?.UnloadFx();
}

/// Shows an effect between two positions, without a skill.
public sealed class BattleScriptActionPlaySkillFx : ShownScriptAction
{
    public override void Start()
    {
        if (data.fx == null)
            Log.Error("BattleScriptActionPlaySkillFx: no fx set.");
        else if (SlotOf(data.sourcePlayer, data.sourceUnit)?.unitOnSpot is { } source && source.IsAlive())
            data.fx.PlayFx(source, SlotOf(data.targetPlayer, data.targetUnit), null);
    }

    public override void PreloadContent() => data.fx?.PreloadFx();

    public override bool IsContentPreloaded() => data.fx?.isPreloaded != false;

    public override void UnloadPreloadedContent() => data.fx?.UnloadFx();
}

/// Adds a unit to a side. Its figure is loaded before the battle begins.
public sealed class BattleScriptActionAddUnit : ShownScriptAction
{
    AssetOperation<Template>? figure;

    public override void Start()
    {
        if (data.unitConfig == null)
            Log.Error("BattleScriptActionAddUnit: no unit set.");
        else
            Battle.AddUnit(data.player, data.unitConfig, data.ai);
    }

    public override void PreloadContent()
    {
        // An unknown reference starts no load, so IsContentPreloaded stays true and the battle
        // does not wait for it.
        if (figure == null && data.unitConfig?.unitData?.prefabAssetReference is { } reference && Assets.IsKnown(reference))
            figure = Template.Load(reference.Key);
    }

    public override bool IsContentPreloaded() => figure?.IsDone != false;

    public override void UnloadPreloadedContent()
    {
        figure?.Result?.Release();
        figure = null;
    }
}
