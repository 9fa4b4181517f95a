using BattleLib;

namespace Tarnwick.Battles;

/// Invents teams from a seed: any effects with sensible numbers, any AI. What survives this survives a designer.
public static class RandomTeams
{
    public static TeamFile Make(int seed)
    {
        var dice = new Random(seed);
        var file = new TeamFile { token = seed, rules = { ultimateEnergyOnDeathForPlayer = 2, ultimateEnergyOnDeathForOpponents = 1, effectsPriority = [.. Enumerable.Range(0, 51).Select(_ => dice.Next(6))] } };
        file.rules.elementalModifierGrid = [.. Enumerable.Range(0, 3).Select(_ => new[] { 0.75f, 1, 1.25f })];
        file.rules.incompatibleEffects = [new() { skillEffectType = SkillEffectType.Regen, oppositeEffect = SkillEffectType.Poison, percentToPreventEffect = 50 },
            new() { skillEffectType = SkillEffectType.Freeze, oppositeEffect = SkillEffectType.Burn }];
        for (var i = 0; i < 4; i++)
        {
            file.left.Add(i > 0 && dice.Next(6) == 0 ? null : Unit(dice, file, $"left{i + 1}", 0));
            file.right.Add(i > 0 && dice.Next(6) == 0 ? null : Unit(dice, file, $"right{i + 1}", 0));
        }
        return file;
    }

    static UnitConfig Unit(Random dice, TeamFile file, string name, int depth)
    {
        var hp = dice.Next(50, 400);
        var config = new UnitConfig
        {
            baseStats = new(hp, dice.Next(5, 60), hp),
            nameReference = name,
            classMask = 1u << dice.Next(3),
            raceMask = 1u << dice.Next(4),
            typeFlags = dice.Next(4) == 0 ? UnitTypeFlag.MERCENARY : UnitTypeFlag.OWNED,
            actionSkills = [Strike(), dice.Next(3) == 0 ? null : Skill(dice, file, SkillType.ActionB, depth)],
            ultimateSkill = Skill(dice, file, SkillType.Ultimate, depth),
            passiveSkills = [dice.Next(2) == 0 ? null : Skill(dice, file, SkillType.Passive1, depth)],
        };
        config.SortPassiveSkills();
        file.ais[config] = Ai(dice);
        return config;
    }

    static Skill Strike() => new(1, [new(SkillEffectCategory.Instant, SkillEffectTarget.SelectedEnnemy, SkillEffectType.Damage, dynamicValue: 1, dynamicStat: Stats.Attack)])
    {
        skillType = SkillType.ActionA,
        targetSide = UnitActionTargetSide.ActionDefault,
        ultimateSkillEnergyGain = 1,
    };

    static Skill Skill(Random dice, TeamFile file, SkillType type, int depth)
    {
        var effects = Enumerable.Range(0, dice.Next(1, 4)).Select(_ => Effect(dice, file, type == SkillType.Passive1, depth)).ToArray();
        return new(dice.Next(2, 1000), effects)
        {
            skillType = type,
            targetSide = type == SkillType.Passive1 ? (UnitActionTargetSide)dice.Next(4) : UnitActionTargetSide.ActionDefault,
            cooldown = dice.Next(4),
            ultimateSkillEnergyGain = type == SkillType.ActionB ? 1 : 0,
            flags = dice.Next(3) == 0 ? SkillInfoFlags.Distance : SkillInfoFlags.None,
            passivePriority = dice.Next(3),
        };
    }

    static SkillEffectData Effect(Random dice, TeamFile file, bool passive, int depth)
    {
        SkillEffectType type;
        do type = (SkillEffectType)dice.Next(51);
        while (type is SkillEffectType.DefenseBuffDeprecated or SkillEffectType.MagBuffDeprecated);
        var category = (SkillEffectCategory)(1 << dice.Next(5));
        var target = type is SkillEffectType.Invocation ? SkillEffectTarget.FreeOrDeathAllyRandomSlot
            : type is SkillEffectType.Resurrect ? SkillEffectTarget.RandomDeadAlly
            : passive ? SkillEffectTarget.Self : (SkillEffectTarget)dice.Next(13);
        var effect = new SkillEffectData(category, target, type, duration: IsInstant(type) ? 0 : dice.Next(1, 5), isPassive: passive, probabilty: dice.Next(3) == 0 ? dice.Next(101) : 100,
            flags: (SkillEffectFlags)(dice.Next(4) == 0 ? 1 << dice.Next(13) : 0), boolValue: dice.Next(2) == 0, dynamicStat: (Stats)dice.Next(2), dynamicSource: (Source)dice.Next(2));
        (float Hard, float Dynamic, float Second) values = type switch
        {
            SkillEffectType.LockActions or SkillEffectType.PreventTargeting or SkillEffectType.Counter => (dice.Next(3), 0, Share()),
            SkillEffectType.CategoryChanceModifier or SkillEffectType.CategoryResistanceModifier or SkillEffectType.DispelCategory => (dice.Next(1, 32), dice.Next(1, 3), Share()),
            SkillEffectType.EffectTypeChanceModifier or SkillEffectType.EffectTypeResistanceModifier or SkillEffectType.CounterEffectType => (dice.Next(51), 0, Share()),
            SkillEffectType.DispelType => (dice.Next(1, 32), 2, dice.Next(51)),
            SkillEffectType.AddEffects => (dice.Next(1, 8), 0, 0),
            SkillEffectType.ForcedAI => (0, dice.Next(100), 0),
            SkillEffectType.Invocation => (-1, -1, 0),
            SkillEffectType.Energize => (Share(), 0, dice.Next(-1, 2)),
            SkillEffectType.ReactionOnCondition => (dice.Next(1, 4), 0, 0),
            SkillEffectType.Steal => (dice.Next(1, 3), 0, dice.Next(1, 32)),
            SkillEffectType.DodgeAll => (dice.Next(-1, 3), 0, Share()),
            SkillEffectType.GaugeBuff => (dice.Next(3), dice.Next(3), Share()),
            SkillEffectType.SteppedPassive or SkillEffectType.Assist => (Share(), 0, 0),
            SkillEffectType.StatChangeOnUnitCount => (dice.Next(10), Share() / 5, dice.Next(32)),
            SkillEffectType.StatChangeOnBlessingRarityCount => (dice.Next(10), Share(), dice.Next(3)),
            SkillEffectType.InflictedDamageModifier => (dice.Next(10), 0.5f + Share(), 0),
            SkillEffectType.Undying => (dice.Next(1, 20), 0, 0),
            _ => (dice.Next(20), Share(), Share() - 0.5f),
        };
        (effect.hardValue, effect.dynamicValue, effect.secondaryValue) = values;
        if (NeedsSkill(type)) effect.linkedSkill = depth < 2 ? Skill(dice, file, SkillType.ActionA, depth + 1) : Strike();
        if (type is SkillEffectType.Invocation or SkillEffectType.Polymorph or SkillEffectType.ForcedAI)
        {
            effect.linkedUnitConfig = depth < 1 ? Unit(dice, file, $"guest{dice.Next(100)}", depth + 1) : new UnitConfig { baseStats = new(50, 50, 50), actionSkills = [Strike(), null], passiveSkills = [null], classMask = 1 };
            effect.linkedUnitAI = Ai(dice);
        }
        if (dice.Next(4) == 0) effect.triggerConditions = [new() { conditionType = (SkillEffectConditionType)dice.Next(8), conditionValue = dice.Next(60) }];
        return effect;

        float Share() => dice.Next(1, 21) / 20f;
    }

    static bool NeedsSkill(SkillEffectType type) => type is SkillEffectType.Counter or SkillEffectType.CounterEffectType or SkillEffectType.AddEffects
        or SkillEffectType.ReactionOnCondition or SkillEffectType.LaunchSkillOnAllyDeath or SkillEffectType.LaunchSkillOnEnemyDeath;

    static bool IsInstant(SkillEffectType type) => type is SkillEffectType.Damage or SkillEffectType.Heal or SkillEffectType.Resurrect or SkillEffectType.Drain or SkillEffectType.Assist
        or SkillEffectType.Invocation or SkillEffectType.Steal or SkillEffectType.DispelCategory or SkillEffectType.DispelType or SkillEffectType.GaugeModifier;

    static UnitAI Ai(Random dice)
    {
        var selectors = new Func<UnitAITargetSelector>[]
        {
            () => new UnitAITargetSelectorRandom(), () => new UnitAITargetSelectorInOrder(), () => new UnitAITargetSelectorLowestCurrentHp(), () => new UnitAITargetSelectorHighestAtk(),
            () => new UnitAITargetSelectorFixedPosition2(), () => new UnitAITargetSelectorHighestMaxHp(), () => new UnitAITargetSelectorSelf(),
        };
        var conditions = new Func<UnitAICondition>[]
        {
            () => new UnitAIConditionRandom(), () => new UnitAIConditionHpBelow(), () => new UnitAIConditionEveryXTurns(), () => new UnitAIConditionAfterXTurns(),
        };
        var ai = new UnitAI();
        foreach (var type in new[] { UnitAIActionType.LaunchUltimate, UnitAIActionType.LaunchActionB, UnitAIActionType.LaunchActionA, UnitAIActionType.LaunchActionA })
        {
            var action = new UnitAIAction();
            action.SetActionType(type);
            var selector = selectors[type == UnitAIActionType.LaunchActionA ? dice.Next(selectors.Length - 1) : dice.Next(selectors.Length)]();
            if (dice.Next(5) == 0) selector.SetDefaultSideForAction(UnitActionTargetSide.Both);
            action.SetTargetSelector(selector);
            if (type == UnitAIActionType.LaunchUltimate) action.AddCondition(new UnitAIConditionUltimateGaugeFull());
            else if (dice.Next(3) == 0)
            {
                var condition = conditions[dice.Next(conditions.Length)]();
                condition.Init(dice.Next(1, 60));
                action.AddCondition(condition);
            }
            ai.AddAction(action);
        }
        return ai;
    }
}
