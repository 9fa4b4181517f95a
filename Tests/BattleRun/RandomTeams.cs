/*
 * Builds a complete random battle setup from a seed. Make runs the constructor, which draws a
 * dozen effect types, then the rules, then both teams through Fill. A unit draws skills, a skill
 * draws effects, and an effect may need a linked skill, unit and AI, so these methods call each
 * other in a circle. The depth argument cuts the circle between skills, effects and units. The
 * draws share one generator, so their order is part of what a seed means.
 */
using BattleLib;

namespace Tarnwick.Battles;

/// Creates battles from a seed, with any effects, AI and blessings, including combinations that no designer would write.
public sealed class RandomTeams
{
    /// <summary>
    /// Types without facts are left out here, which is why Links can read Facts() without a null
    /// check.
    /// </summary>
    static readonly SkillEffectType[] allTypes = [.. Enum.GetValues<SkillEffectType>().Where(static type => type.Facts() != null)];

    /// Each battle uses only a dozen types, so that effects of the same type meet.
    readonly SkillEffectType[] types;
    /// <summary>
    /// Adding, removing or moving a single draw changes the rest of the battle for the same seed.
    /// That is fine between versions of the code, but the order must not depend on anything outside
    /// the seed.
    /// </summary>
    readonly Random random;
    readonly TeamFile file;

    RandomTeams(int seed)
    {
        random = new(seed);
        // OrderBy computes one random key per type, so this is a shuffle and the twelve types are
        // distinct.
        types = [.. allTypes.OrderBy(_ => random.Next()).Take(12)];
        file = new() { token = seed };
        file.rules.ultimateEnergyOnDeathForPlayer = Int(0, 3);
        file.rules.ultimateEnergyOnDeathForOpponents = Int(0, 3);
        file.rules.elementalModifierGrid =
        [
            [1, 0.75f, 1.25f],
            [1.25f, 1, 0.75f],
            [0.75f, 1.25f, 1],
        ];
        // The upper bound of Int is excluded: this gives 0 to 51 entries, with values from 0 to 4.
        file.rules.effectsPriority = [.. Enumerable.Range(0, Int(0, 52)).Select(_ => Int(0, 5))];
        // Both types of a pair are picked independently from the dozen, so a type can also be
        // paired with itself.
        file.rules.incompatibleEffects =
        [
            .. Enumerable
                .Range(0, Int(0, 6))
                .Select(_ => new BattleEffectOpposer
                {
                    skillEffectType = Pick(types),
                    oppositeEffect = Pick(types),
                    percentToPreventEffect = Int(0, 101),
                }),
        ];
        Fill(file.left, file.leftBlessings, "left");
        Fill(file.right, file.rightBlessings, "right");
    }

    /// <summary>
    /// The generator and the file belong to the new instance, so calls that run in parallel, as in
    /// RandomRun, do not disturb each other's draws.
    /// </summary>
    public static TeamFile Make(int seed) => new RandomTeams(seed).file;

    void Fill(List<UnitConfig?> team, List<Blessing> blessings, string name)
    {
        // Counts down, so a team of three is added as left3, left2, left1.
        for (var i = Int(1, 5); i > 0; i--)
        {
            var unit = Unit($"{name}{i}");
            team.Add(unit);
            file.ais[unit] = Ai();
        }
        // A null entry is a place without a unit.
        if (Chance(30))
            team.Add(null);
        for (var i = Int(0, 3); i > 0; i--)
            blessings.Add(Blessing());
    }

    UnitConfig Unit(string name, int depth = 0)
    {
        // Drawn once and kept, because the stats take the same number twice.
        var hp = Int(150, 1500);
        var config = new UnitConfig
        {
            nameReference = name,
            baseStats = new(hp, Int(5, 120), hp),
            classMask = (uint)Int(0, 8),
            raceMask = (uint)Int(0, 8),
            typeFlags = Chance(20) ? UnitTypeFlag.MERCENARY : UnitTypeFlag.OWNED,
            actionSkills = [Strike(), Chance(70) ? Skill(SkillType.ActionB, depth) : null],
            ultimateSkill = Chance(60) ? Skill(SkillType.Ultimate, depth) : null,
            passiveSkills = [Chance(60) ? Skill(SkillType.Passive1, depth) : null, Chance(20) ? Skill(SkillType.Passive2, depth) : null],
        };
        if (Chance(30))
            config.actionSkills.Add(Skill(SkillType.ActionC, depth));
        config.SortPassiveSkills();
        return config;
    }

    /// Damage, so that the battle ends.
    Skill Strike() =>
        new(1, [new(SkillEffectCategory.Instant, SkillEffectTarget.SelectedEnnemy, SkillEffectType.Damage, 0, Share(1.5f), Stats.Attack)])
        {
            skillType = SkillType.ActionA,
            targetSide = UnitActionTargetSide.Opponent,
            ultimateSkillEnergyGain = 1,
            clientRef = "Strike",
        };

    /// <summary>
    /// Takes one to three effects. Their number is drawn at once, but the effects themselves only
    /// when the sequence is enumerated.
    /// </summary>
    Skill Skill(SkillType type, int depth) =>
        new(Int(1, 20), Enumerable.Range(0, Int(1, 4)).Select(_ => Effect(depth)))
        {
            skillType = type,
            targetSide = (UnitActionTargetSide)Int(0, 4),
            flags = (SkillInfoFlags)(Chance(20) ? Int(0, 256) : 0),
            cooldown = Int(0, 4),
            passivePriority = Int(0, 3),
            ultimateSkillEnergyGain = Int(0, 3),
            clientRef = type.ToString(),
        };

    SkillEffectData Effect(int depth)
    {
        // From depth 2 on, types that link something are drawn again. A unit's skill has depth 0,
        // its linked skill depth 1, and the effects of a skill linked from there have depth 2 and
        // link nothing. The loop relies on the dozen holding at least one type without links.
        var type = Pick(types);
        while (depth > 1 && Links(type))
            type = Pick(types);
        // The meaning of the three numbers depends on the type; for EffectTypeChanceModifier, for
        // example, the first one is the number of another effect type.
        var (hard, dynamic, second) = Parameters(type);
        // The category is a single bit (1, 2, 4, 8 or 16), while Parameters draws masks from 1 to
        // 31 that can combine several of them.
        return new((SkillEffectCategory)(1 << Int(0, 5)), (SkillEffectTarget)Int(0, 15), type, hard, dynamic)
        {
            dynamicStat = (Stats)Int(0, 6),
            dynamicSource = (Source)Int(0, 2),
            secondaryValue = second,
            duration = Chance(60) ? Int(1, 5) : 0,
            flags = (SkillEffectFlags)(Chance(30) ? 1 << Int(0, 13) : 0),
            probabilty = Chance(50) ? 100 : Int(0, 101),
            boolValue = Chance(50),
            canBeUseOnlyOneTime = Chance(5),
            startConditions = Chance(15) ? [Condition()] : null,
            triggerConditions = Chance(20) ? [Condition()] : null,
            linkedSkill = Links(type) ? Skill(Chance(50) ? SkillType.ActionA : SkillType.Counter, depth + 1) : null,
            linkedUnitConfig = Links(type) ? Unit("summon", depth + 1) : null,
            linkedUnitAI = Links(type) ? Ai() : null,
        };
    }

    static bool Links(SkillEffectType type) => type.Facts()!.Needs != EffectNeeds.Nothing;

    /// Hard, dynamic and secondary value, in the meaning that each type gives them.
    (float, float, float) Parameters(SkillEffectType type) =>
        type switch
        {
            SkillEffectType.Energize => (Share(1), 0, Int(-1, 3)),
            SkillEffectType.LockActions or SkillEffectType.PreventTargeting or SkillEffectType.Counter => (Int(0, 4), 0, Share(1)),
            SkillEffectType.CategoryChanceModifier or SkillEffectType.CategoryResistanceModifier => (Int(1, 32), 0, Share(2) - 1),
            SkillEffectType.EffectTypeChanceModifier or SkillEffectType.EffectTypeResistanceModifier => ((int)Pick(types), 0, Share(2) - 1),
            SkillEffectType.DispelCategory => (Int(1, 32), Int(0, 4), 0),
            SkillEffectType.DispelType => (Int(1, 32), Int(0, 4), (int)Pick(types)),
            SkillEffectType.CounterEffectType => ((int)Pick(types), 0, Share(1)),
            SkillEffectType.AddEffects => (Int(1, 256), 0, 0),
            SkillEffectType.SteppedPassive => (Share(0.5f), 0, 0),
            SkillEffectType.ForcedAI => (0, Int(0, 101), 0),
            SkillEffectType.ReactionOnCondition => (Int(1, 4), 0, 0),
            SkillEffectType.InflictedDamageModifier => (Int(-10, 11), Share(2), 0),
            SkillEffectType.GaugeModifier => (Int(-5, 6), 0, 0),
            SkillEffectType.GaugeBuff => (Int(-2, 3), Int(0, 4), Int(0, 3)),
            SkillEffectType.DodgeAll => (Int(-1, 3), 0, Share(1)),
            SkillEffectType.Steal => (Int(0, 3), 0, Int(1, 32)),
            SkillEffectType.Invocation => (Chance(50) ? -1 : Int(1, 200), Chance(50) ? -1 : Int(1, 50), 0),
            SkillEffectType.Freeze => (0, 0, Int(-100, 100)),
            SkillEffectType.StatChangeOnUnitCount => (Int(-20, 21), Share(0.2f), Int(0, 32)),
            _ => (Int(-10, 50), Share(1), Share(1)),
        };

    /// <summary>
    /// The name of the condition decides what its value means: an effect type, a percentage from 0
    /// to 100, or a small number from 1 to 7. The first match wins.
    /// </summary>
    SkillEffectCondition Condition()
    {
        var type = (SkillEffectConditionType)Int(0, 16);
        var name = type.ToString();
        var value =
            name.Contains("HasEffect") ? (int)Pick(types)
            : name.Contains("HP") ? Int(0, 101)
            : Int(1, 8);
        return new() { conditionType = type, conditionValue = value };
    }

    /// <summary>
    /// Starts at depth 1, so its effects can link one more level. Only the effects of the skill
    /// itself are marked, not those of linked skills.
    /// </summary>
    Blessing Blessing()
    {
        var skill = Skill(SkillType.Passive1, 1);
        foreach (var effect in skill.skillEffectDatas)
            effect.isBlessing = true;
        return new(skill, 0, "", Int(0, 5));
    }

    /// <summary>
    /// Skills of an AI start again at depth 1, whoever asked for the AI, so nesting through AIs is
    /// ended by chance and not by depth. On average there are 1.5 actions, 0.3 skills for each and
    /// 2 effects for each skill, which makes 0.9 effects, and only some of them link another AI.
    /// Raising these numbers can make the nesting grow without end.
    /// </summary>
    UnitAI Ai()
    {
        var ai = new UnitAI();
        for (var i = Int(0, 4); i > 0; i--)
        {
            var action = new UnitAIAction
            {
                actionType = (UnitAIActionType)Int(0, 7),
                launchLimitations = Int(-1, 4),
                perTurnLimitations = Int(-1, 3),
                skill = Chance(30) ? Skill(SkillType.ActionC, 1) : null,
            };
            var selector = Make<UnitAITargetSelector>();
            selector.allowDeadUnits = Chance(20);
            selector.defaultSideForAction = (UnitActionTargetSide)Int(0, 4);
            action.SetTargetSelector(selector);
            if (Chance(50))
            {
                var condition = Make<UnitAICondition>();
                condition.Init(Int(0, 100));
                action.AddCondition(condition);
            }
            ai.AddAction(action);
        }
        // The default actions come after the random ones, so the list is not empty even when no
        // random action was drawn.
        foreach (var action in Match.DefaultAi().actionList)
            ai.AddAction(action);
        // Must follow the last AddAction, as it collects the skills of the finished list. OfType
        // drops the actions that have no skill.
        ai.sharedSkills = [.. ai.actionList.Select(action => action.skill).OfType<Skill>()];
        return ai;
    }

    /// <summary>
    /// The picked class needs a constructor without parameters.
    /// </summary>
    T Make<T>() => (T)Activator.CreateInstance(Pick(Kinds<T>.all))!;

    /// <summary>
    /// A generic static class holds one list per T, so the assembly is searched once for selectors
    /// and once for conditions.
    /// </summary>
    static class Kinds<T>
    {
        /// <summary>
        /// Reflection promises no order. Sorting by ordinal name makes the same draw pick the same
        /// class in the next run.
        /// </summary>
        public static readonly Type[] all =
        [
            .. typeof(T)
                .Assembly.GetTypes()
                .Where(type => type.IsSubclassOf(typeof(T)) && !type.IsAbstract)
                .OrderBy(type => type.Name, StringComparer.Ordinal),
        ];
    }

    /// <summary>
    /// The upper bound is excluded: Int(0, 4) gives 0 to 3.
    /// </summary>
    int Int(int from, int below) => random.Next(from, below);

    /// <summary>
    /// Moves in steps of one percent and can reach both ends: a draw of 50 makes Share(1.5f) return
    /// 0.75.
    /// </summary>
    float Share(float most) => random.Next(0, 101) * most / 100;

    /// <summary>
    /// The draw is 0 to 99, so 0 percent never happens and 100 percent always does.
    /// </summary>
    bool Chance(int percent) => random.Next(100) < percent;

    /// <summary>
    /// The list must not be empty: Next(0) returns 0 and the access would throw.
    /// </summary>
    T Pick<T>(T[] list) => list[random.Next(list.Length)];
}
