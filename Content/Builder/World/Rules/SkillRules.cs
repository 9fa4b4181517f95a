/*
 * Checks skills, the units and heroes that use them, and the rules by which an AI picks them. The
 * public rules do not depend on each other; they share EffectsOf, which unwraps the effects of a
 * skill, and the tables of targets. LedTo turns the links of the effects into a graph of skills,
 * which SkillsDoNotLaunchThemselves searches for rings. EverythingIsUsed looks from the other
 * side, from the enum values to the content, and leaves out the effect types that
 * EffectsHaveWhatTheyNeed refuses.
 */
using BattleLib;
using Tarnwick.Records;
using SkillEffectData = Tarnwick.Records.SkillEffectData;

namespace Tarnwick.Content.Builder.World;

static class SkillRules
{
    /// <summary>
    /// Targets that depend on a choice or on the side of whoever acts. ReactionsFindTheirTargets
    /// refuses them in the answer to an effect that may answer friend and enemy alike.
    /// </summary>
    static readonly SkillEffectTarget[] aimed =
    [
        SkillEffectTarget.SelectedAlly,
        SkillEffectTarget.SelectedEnnemy,
        SkillEffectTarget.RandomAliveEnnemy,
    ];

    /// These may find no target: the unit in a position may be dead, or no unit is dead.
    static readonly UnitAIActionTarget[] uncertain =
    [
        UnitAIActionTarget.Position1,
        UnitAIActionTarget.Position2,
        UnitAIActionTarget.Position3,
        UnitAIActionTarget.Position4,
        UnitAIActionTarget.FirstDeadUnit,
        UnitAIActionTarget.FirstDeadOrFreeSlot,
    ];

    /// <summary>
    /// Drops the wrapper around each effect. The hitChance stands on the wrapper, so a check of the
    /// chance has to read skillEffectDatas itself.
    /// </summary>
    static IEnumerable<SkillEffectData> EffectsOf(SkillData skill) => skill.skillEffectDatas.Select(e => e.skillEffectData);

    /// <summary>
    /// The skills that this one can set off directly: the linked skill, the actions and the passive
    /// of a linked mob, and the skills in the rules of a linked AI. Linked units of another type
    /// add nothing, and OfType drops the nulls that absent links leave.
    /// </summary>
    static IEnumerable<SkillData> LedTo(SkillData skill) =>
        EffectsOf(skill)
            .SelectMany(e =>
                new[] { e.linkedSkill }
                    .Concat((e.linkedUnit as MobUnitConfig)?.actionSkills ?? [])
                    .Concat((e.linkedUnit as MobUnitConfig)?.passiveSkill ?? [])
                    .Concat(e.linkedAI?.actionList.Select(a => a.skill) ?? [])
            )
            .OfType<SkillData>();

    /// A skill that launches itself, even indirectly, could never be loaded.
    public static IEnumerable<(DataAsset, string)> SkillsDoNotLaunchThemselves(WorldBuilder world)
    {
        // Skills that were entered once, compared by identity and shared by all starting points,
        // so that each is expanded only once. The set is made outside the lazy query: enumerate
        // the result a single time, for a second pass would find all skills done and report
        // nothing.
        var done = new HashSet<SkillData>(ReferenceEqualityComparer.Instance);
        return world.All<SkillData>().Select(s => (s, Ring(s, []))).Where(r => r.Item2 != null).Select(r => ((DataAsset)r.s, r.Item2!));

        // Searches in depth and returns the text of the first ring it meets, or null. If A leads
        // to B and B to A, the start at A reports "A > B > A", and the later start at B finds B
        // done and stays silent. The path begins at the start, so a skill that merely leads into a
        // ring can be the one reported.
        string? Ring(SkillData skill, List<SkillData> path)
        {
            // This must come before the look at the finished skills: a skill on the path is in
            // that set already, and the ring would be taken for old work.
            if (path.Contains(skill))
                return $"skills that lead to each other: {string.Join(" > ", path.Append(skill).Select(s => s.name))}";
            if (!done.Add(skill))
                return null;
            // Each branch gets its own copy of the path, so two branches that meet in one skill
            // are no ring. FirstOrDefault stops at the first ring; another one through the same
            // skill may show only when that is gone.
            return LedTo(skill).Select(next => Ring(next, [.. path, skill])).FirstOrDefault(ring => ring != null);
        }
    }

    public static IEnumerable<(DataAsset, string)> EffectsHaveWhatTheyNeed(WorldBuilder world)
    {
        foreach (var skill in world.All<SkillData>())
        {
            if (skill.skillEffectDatas.Count == 0)
                yield return (skill, "it does nothing");
            foreach (var effect in skill.skillEffectDatas.Where(e => e.hitChance is < 1 or > 100))
                yield return (skill, $"its chance is {effect.hitChance}: from 1 to 100 percent");
            if (skill.cannotTargetSelf && EffectsOf(skill).Any(e => e.target == SkillEffectTarget.Self))
                yield return (skill, "the player chooses a friend, and an effect goes to whoever acts: its target is SelectedAlly");
            foreach (var effect in EffectsOf(skill))
            {
                // The value is a share of the health: -0.5 passes, -1 would take everything.
                if (effect is { type: SkillEffectType.HpBuff, dynamicValue: <= -1 })
                    yield return (skill, "it takes all health: HealthUp must be above -1");
                // The checks below read the facts of the type, so an effect without any is
                // reported and skipped.
                if (effect.type.Facts() is not { } facts)
                {
                    yield return (skill, $"{effect.type} does nothing");
                    continue;
                }
                // More actions may come once or for some turns.
                if (facts.IsInstant ? effect.duration != 0 : effect.duration <= 0 && facts.Kind != EffectKind.GivesActions)
                    yield return (
                        skill,
                        $"{effect.type} {(effect.duration == 0 ? "needs a duration" : "cannot last: its duration must be 0")}"
                    );
                // The comparison with a null linkedSkill is false, so its negation catches both a
                // missing skill and one with a negative internalId. An arm whose guard fails falls
                // through to null, which means that nothing is missing.
                var missing = facts.Needs switch
                {
                    EffectNeeds.Skill when !(effect.linkedSkill?.internalId >= 0) => "linkedSkill that has a name",
                    EffectNeeds.Unit when effect.linkedUnit == null => "linkedUnit",
                    EffectNeeds.AI when effect.linkedAI == null => "linkedAI",
                    _ => null,
                };
                if (missing != null)
                    yield return (skill, $"{effect.type} needs a {missing}");
                // These units get a copy of the AI, in which cooldowns do not count down.
                var ai = effect.linkedAI ?? (effect.linkedUnit as MobUnitConfig)?.defaultAI ?? effect.linkedUnit?.GetUnitData()?.defaultAI;
                // The effect's own AI counts first, then the default of the linked mob, then that
                // of the unit's data. Rules without a skill pass, since null is not above 0, and
                // only the first skill with a cooldown is named.
                if (ai?.actionList.Find(a => a.skill?.coolDown > 0) is { skill: { } once })
                    yield return (skill, $"with the ai {ai.name} a unit could use {once.name} only once: its coolDown must be 0");
            }
        }
        // Only the first skill in the list of a passive is looked at; missing and empty lists do
        // not match the pattern. The action is fetched only after such a passive was found.
        // GetActionSkill counts the actions from 0.
        foreach (var hero in world.All<PlayableUnitData>())
            if (
                hero.Passives.Any(p =>
                    p?.skillList is [{ } first, ..] && EffectsOf(first).Any(e => e.type == SkillEffectType.SteppedPassive)
                ) && !EffectsOf(hero.GetActionSkill(0, 1)!).Any(e => e.type == SkillEffectType.Drain)
            )
                yield return (hero, "SteppedPassive needs a first action that drains");
    }

    /// Reactions must not hit allies, and must not replace each other.
    public static IEnumerable<(DataAsset, string)> ReactionsFindTheirTargets(WorldBuilder world)
    {
        // The fault goes to the answering skill, not to the one that carries the reaction, because
        // the targets to be changed stand there.
        foreach (var effect in world.All<SkillData>().SelectMany(EffectsOf))
            if (
                effect.type.Facts()?.AnswersAnybody == true
                && effect.linkedSkill is { } answer
                && EffectsOf(answer).Any(e => aimed.Contains(e.target))
            )
                yield return (answer, $"{effect.type} may aim it at a friend or an enemy: it needs targets that are the same for both");
        // The reaction that lasts longer replaces the other one, whatever their chances are.
        foreach (var hero in world.All<PlayableUnitData>())
        {
            // All skills with which the hero's passives counter, taken from each entry of their
            // skill lists. The two actions and the ultimate below must not counter with one of
            // these.
            var own = hero.Passives.SelectMany(p => p?.skillList ?? []).OfType<SkillData>().SelectMany(AnswersOf).ToHashSet();
            foreach (
                var skill in Enumerable.Range(0, 2).Select(i => hero.GetActionSkill(i, 1)).Append(hero.GetSkill(SkillType.Ultimate, 1))
            )
                if (skill != null && AnswersOf(skill).Any(own.Contains))
                    yield return (skill, "a passive skill counters with the same skill already: this counter needs one of its own");
        }
        // The AI uses the second action on allies, unless a rule says otherwise.
        foreach (
            var skill in world
                .All<MobUnitData>()
                .Select(m => m.actionSkills.ElementAtOrDefault(1))
                .Concat(world.All<PlayableUnitData>().Select(h => h.GetActionSkill(1, 1)))
        )
            if (
                skill is { targetSide: UnitActionTargetSide.Self or UnitActionTargetSide.ActionDefault }
                && EffectsOf(skill).Any(e => e.target is SkillEffectTarget.SelectedEnnemy or SkillEffectTarget.RandomAliveEnnemy)
            )
                yield return (skill, "as a second action it would strike friends: it needs the targetSide Opponent");
    }

    /// <summary>
    /// Only effects of the type Counter are followed; other reactions with a linked skill do not
    /// count here.
    /// </summary>
    static IEnumerable<SkillData?> AnswersOf(SkillData skill) =>
        EffectsOf(skill).Where(e => e.type == SkillEffectType.Counter).Select(e => e.linkedSkill);

    /// Only these rules prevent a unit from using an ultimate without energy, or from doing nothing.
    public static IEnumerable<(DataAsset, string)> EveryAiCanAlwaysAct(WorldBuilder world)
    {
        foreach (var mind in world.All<UnitAIData>())
        {
            // An empty list gives null, which does not match the pattern and is reported here. The
            // other branch can therefore take the last rule by index without a check.
            if (mind.actionList.LastOrDefault() is not { conditions.Count: 0, launchLimitations: -1 })
                yield return (mind, "the last rule must always hold");
            else if (uncertain.Contains(mind.actionList[^1].target))
                yield return (mind, "the last rule needs a target that is there as long as anybody stands");
            // This holds for each rule, wherever it stands in the list. A rule with the condition
            // Never may go without the gauge, as it is not meant to be chosen.
            foreach (
                var rule in mind.actionList.Where(a =>
                    a.action == UnitAIActionType.LaunchUltimate
                    && !a.conditions.Exists(c => c.conditionType is UnitAIConditionType.UltimateGaugeFull or UnitAIConditionType.Never)
                )
            )
                yield return (mind, "an ultimate needs the condition UltimateGaugeFull");
            // Without a class the condition would always hold.
            foreach (var condition in mind.actionList.SelectMany(a => a.conditions))
                if (UnitAIFactory.CreateUnitAICondition(condition) == null)
                    yield return (mind, $"UnitAIFactory does not know the condition {condition.conditionType}");
        }
    }

    /// Each effect, target, objective and rule that the game supports is used in the content.
    public static IEnumerable<(DataAsset, string)> EverythingIsUsed(WorldBuilder world)
    {
        var effects = world.All<SkillData>().SelectMany(EffectsOf).ToList();
        var objectives = world.All<MissionListData>().SelectMany(l => l.missions).SelectMany(m => m.objectives).ToList();
        var rules = world.All<UnitAIData>().SelectMany(a => a.actionList).ToList();
        // Types without facts are added to the used ones. Otherwise this rule would demand effects
        // that EffectsHaveWhatTheyNeed reports as doing nothing, and no content could satisfy
        // both.
        return Missing(effects.Select(e => e.type).Concat(Enum.GetValues<SkillEffectType>().Where(t => t.Facts() == null)))
            .Concat(Missing(effects.Select(e => e.target)))
            .Concat(Missing(objectives.Select(o => o.type)))
            .Concat(Missing(rules.Select(r => r.target)))
            .Concat(Missing(rules.SelectMany(r => r.conditions).Select(c => c.conditionType)))
            .Select(name => ((DataAsset)world.Catalogue, $"nothing in the world uses {name}"));

        // Takes the used values away from all values of the enum. The type stands in front of the
        // name, as in "SkillEffectType.Drain", because five enums end up in one list of faults.
        static IEnumerable<string> Missing<T>(IEnumerable<T> used)
            where T : struct, Enum => Enum.GetValues<T>().Except(used).Select(v => $"{typeof(T).Name}.{v}");
    }
}
