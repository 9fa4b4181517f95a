using BattleLib;
using static BattleLib.SkillEffectTarget;
using static BattleLib.SkillEffectType;

namespace Tarnwick.Battles;

/// One short scene for each kind of effect: Wren uses it, then everybody strikes once.
public static class Showcase
{
    static readonly Skill strike = new(1, [new(SkillEffectCategory.Instant, SelectedEnnemy, Damage, dynamicValue: 1, dynamicStat: Stats.Attack)]) { skillType = SkillType.ActionA, targetSide = UnitActionTargetSide.Opponent };

    /// The record of each type, and whether it is aimed at the wolf (else at Wren herself).
    static readonly (SkillEffectType Type, bool AtWolf, SkillEffectData Data)[] scenes =
    [
        At(Damage, dynamic: 1), On(Heal, hard: 10), On(AttackModifier, dynamic: 0.5f, turns: 2), On(Regen, hard: 5, turns: 2), At(Poison, hard: 7, turns: 2), On(Resurrect, RandomDeadAlly, hard: 30),
        At(Taunt, turns: 2), On(Shield, hard: 15, turns: 2), At(Drain, dynamic: 1, second: 0.5f), At(Bomb, hard: 40, turns: 1), On(HpBuff, hard: 20, turns: 2), On(Energize, hard: 1, second: 1, turns: 1),
        At(Stun, turns: 2), At(ReceivedDamageModifier, second: 0.5f, turns: 2), At(Assist, hard: 0.5f), At(LockActions, hard: 2, turns: 2), On(CategoryChanceModifier, hard: 1, second: -1, turns: 2),
        At(CategoryResistanceModifier, hard: 1, second: 1, turns: 2), On(EffectTypeChanceModifier, hard: (int)Damage, second: -1, turns: 2), At(EffectTypeResistanceModifier, hard: (int)Damage, second: 1, turns: 2),
        On(Undying, hard: 1, turns: 2), On(DispelCategory, hard: 63, dynamic: 1), On(DispelType, hard: 63, second: (int)Regen, dynamic: 1), On(Counter, hard: 2, second: 1, turns: 2, linked: true),
        On(CounterEffectType, hard: (int)Damage, second: 1, turns: 2, linked: true), On(AddEffects, hard: 1, turns: 2, linked: true), At(Polymorph, turns: 2, unit: true), On(SteppedPassive, hard: 0.2f, turns: 3),
        On(PreventTargeting, hard: 0, turns: 2), At(ForcedAI, dynamic: 100, turns: 2, unit: true), On(ReactionOnCondition, hard: 1, turns: 2, linked: true), On(InflictedDamageModifier, dynamic: 1.5f, hard: 10, turns: 2),
        On(LaunchSkillOnAllyDeath, turns: 2, linked: true), On(StatBoostOnAllyCount, hard: 10, turns: 2), On(ReceivedHealModifier, second: 1, turns: 2), On(LaunchSkillOnEnemyDeath, turns: 2, linked: true),
        At(ReverseTaunt, turns: 2), At(Burn, hard: 7, turns: 2), On(GaugeModifier, hard: 5), On(GaugeBuff, hard: 1, second: 2, dynamic: 2, turns: 2), On(DodgeAll, hard: 1, second: 1, turns: 2), At(Fear, second: 1, turns: 2),
        At(Steal, hard: 1, second: 63), On(Invocation, FreeOrDeathAllyRandomSlot, hard: 60, dynamic: 10, unit: true), At(Freeze, second: 50, turns: 2), On(StatChangeOnUnitCount, hard: 5, second: 29, turns: 2),
        On(StatChangeOnBlessingBattleCount, hard: 5, turns: 2), On(StatChangeOnBlessingRarityCount, hard: 5, second: 1, turns: 2), At(ReceivedDamageModifierOnCurrentEnemyCount, second: 0.5f, turns: 2),
    ];

    static (SkillEffectType, bool, SkillEffectData) At(SkillEffectType type, float hard = 0, float dynamic = 0, float second = 0, int turns = 0, bool unit = false) =>
        (type, true, Data(type, SelectedEnnemy, hard, dynamic, second, turns, false, unit));

    static (SkillEffectType, bool, SkillEffectData) On(SkillEffectType type, SkillEffectTarget target = Self, float hard = 0, float dynamic = 0, float second = 0, int turns = 0, bool linked = false, bool unit = false) =>
        (type, false, Data(type, target, hard, dynamic, second, turns, linked, unit));

    static SkillEffectData Data(SkillEffectType type, SkillEffectTarget target, float hard, float dynamic, float second, int turns, bool linked, bool unit)
    {
        var data = new SkillEffectData(SkillEffectCategory.Buff, target, type, hard, dynamic, Stats.Attack, secondaryValue: second, duration: turns, linkedSkill: linked ? strike.Clone() : null);
        if (!unit) return data;
        data.linkedUnitConfig = new() { baseStats = new(50, 50, 50), nameReference = "Guest", actionSkills = [strike.Clone(), null], passiveSkills = [null], classMask = 1 };
        data.linkedUnitAI = Match.DefaultAi();
        return data;
    }

    public static IReadOnlyCollection<SkillEffectType> Types => [.. scenes.Select(s => s.Type)];

    public static void Tell(TextWriter output)
    {
        foreach (var (type, _, _) in scenes) Tell(type, output);
    }

    public static void Tell(SkillEffectType type, TextWriter output)
    {
        var (_, atWolf, data) = scenes.First(s => s.Type == type);
        var battle = new Battle();
        var teller = new Teller(output);
        var left = Team(battle, ("Wren", 100, 20), ("Tilda", 100, 10), ("Pip", 20, 10), (null, 0, 0));
        var right = Team(battle, ("Wolf", 100, 20), ("Crow", 20, 10));
        left.SetBlessingRarityCount([0, 3]);
        battle.Init(new(), 42);
        var (wren, wolf) = (left.GetUnitSlots()[0], right.GetUnitSlots()[0]);

        var effect = SkillEffectBuilder.Build(data, wren, atWolf ? wolf : wren)!;
        teller.Heading($"{type} ({effect.GetType().Name})");
        effect.Release();
        battle.StartTurn(out _);
        // Somebody is hurt, somebody has fallen, and both sides carry an effect that can be taken.
        wren.GetUnit()!.AddHp(-30);
        left.GetUnitSlots()[2].GetUnit()!.AddHp(-100);
        var regen = new SkillEffectData(SkillEffectCategory.Buff, Self, Regen, 3, duration: 3);
        foreach (var slot in new[] { wren, wolf }) slot.GetUnit()!.AttachSkillEffect(SkillEffectBuilder.Build(regen, slot, slot)!);
        if (data.type == StatChangeOnBlessingBattleCount) new Blessing(new(9, [data]), battleCount: 4);
        Use(wren, new(5, [data]) { skillType = SkillType.ActionB, targetSide = UnitActionTargetSide.Both }, atWolf ? wolf : wren, "uses it");
        Strike(wren, wolf);
        battle.EndTurn(left, out var end);
        teller.Tell("End of turn", end!);
        battle.StartTurn(out var start);
        teller.Tell("Start of turn", start);
        Strike(wolf, wren);
        Strike(right.GetUnitSlots()[1], wren);
        battle.EndTurn(right, out end);
        teller.Tell("End of turn", end!);

        void Strike(UnitSlot from, UnitSlot at) => Use(from, from.GetUnit()!.GetSkillFromType(SkillType.ActionA)!, at, "strikes");

        void Use(UnitSlot from, Skill skill, UnitSlot at, string what)
        {
            battle.StartAction();
            if (from.GetUnit()!.IsSkillLocked(SkillType.ActionA)) teller.Heading($"  {Teller.Name(from)} can do nothing");
            else if (!from.GetUnit()!.HasPlayed() || what == "strikes" && from == wren)
            {
                var result = skill.CalculateEffect(from, at);
                from.GetUnit()!.ResetAssist();
                teller.Tell($"{Teller.Name(from)} {what}", result);
            }
        }
    }

    static Player Team(Battle battle, params (string? Name, float Hp, float Attack)[] units)
    {
        var player = battle.CreatePlayer();
        foreach (var (name, hp, attack) in units)
        {
            var config = name == null ? null : new UnitConfig { baseStats = new(hp, attack, hp), nameReference = name, actionSkills = [strike.Clone(), null], passiveSkills = [null], classMask = 1, raceMask = 1 };
            config?.SortPassiveSkills();
            player.CreateUnit(config).GetUnit()?.SetAI(Match.DefaultAi());
        }
        return player;
    }
}
