using BattleLib;
using Xunit;
using static BattleLib.SkillEffectType;
using static BattleLib.SkillEffectUnitCountRule;
using static Tarnwick.Tests.Battles.Field;

namespace Tarnwick.Tests.Battles;

/// Effects that change the attack or the maximum hit points, some of them by a number of units. All units have 100 hit points and an attack
/// of 20.
public sealed class BonusTests
{
    readonly Field field = new([Fighter(), Fighter(), Fighter()], [Fighter(), Fighter(), Fighter()]);

    public BonusTests()
    {
        field.battle.StartTurn();
        // Neither counts for a bonus that it was wounded before, nor that it has already acted.
        field.L().unitConfig.baseStats.startingHp = 30;
        field.L().DoNothingThisTurn();
    }

    /// After an action bonuses are counted again.
    void Act() =>
        new Skill(9, [Effect(Heal, SkillEffectTarget.Self)]) { skillType = SkillType.ActionB }.CalculateEffect(field.L().unitSlot, null);

    (float Hp, float Most) Health() => (field.L().currentHp, field.L().GetTotalStats().hp);

    /// One unit has fallen on each side, and one enemy is of another class.
    [Theory]
    [InlineData(aliveUnit | playerSide, 1)]
    [InlineData(aliveUnit | playerSide | countSelf, 2)]
    [InlineData(deadUnits | playerSide | countSelf, 1)]
    [InlineData(allUnits | playerSide, 2)]
    [InlineData(aliveUnit | opponenSide, 2)]
    [InlineData(aliveUnit | opponenSide, 1, 1)]
    [InlineData(deadUnits | opponenSide, 1)]
    [InlineData(allUnits | bothSides, 5)]
    public void A_bonus_counts_the_units_of_its_rule(SkillEffectUnitCountRule rule, int count, int onlyOfClass = 0)
    {
        field.L(1).AddHp(-100);
        field.R(1).AddHp(-100);
        field.R(2).unitConfig.classMask = 2;
        var data = Effect(StatChangeOnUnitCount, hard: 10, second: (int)rule, turns: 9);
        if (onlyOfClass != 0)
            data.triggerConditions = [new() { conditionType = SkillEffectConditionType.sourceUnitClass, conditionValue = onlyOfClass }];
        field.Attach(field.L(), data);
        Assert.Equal(20 + 10 * count, field.L().GetTotalStats().attack);
    }

    /// There are two allies. A limit also counts for shares, where it is hardly ever reached. Other bonuses are there, but not counted.
    [Theory]
    [InlineData(Stats.Attack, 10, 0, 0, false, 40)]
    [InlineData(Stats.Attack, 10, 0, 15, false, 35)]
    [InlineData(Stats.Attack, 10, 0, 0, true, 50)]
    [InlineData(Stats.Attack, 0, 0.13f, 0, false, 26)] // 5.2 more
    [InlineData(Stats.Attack, 1, 0.1f, 50, false, 26)]
    [InlineData(Stats.MaxHp, 10, 0, 0, false, 120)]
    [InlineData(Stats.MaxHp, 10, 0, 15, false, 115)]
    [InlineData(Stats.MaxHp, 1, 0.051f, 0, false, 113)] // 12.2 more
    public void A_bonus_for_each_ally_has_a_fixed_part_a_share_and_a_limit(
        Stats stat,
        float flat,
        float share,
        int limit,
        bool countsItself,
        float expected
    )
    {
        field.Attach(field.L(), Effect(AttackModifier, hard: 20, turns: 9));
        field.Attach(field.L(), Effect(HpBuff, hard: 100, turns: 9));
        field.Attach(
            field.L(),
            Effect(StatBoostOnAllyCount, hard: flat, dynamic: share, stat: stat, second: limit, turns: 9, flag: countsItself)
        );
        var stats = field.L().GetTotalStats();
        Assert.Equal(stat == Stats.Attack ? (100, expected) : (expected, 20), (stats.hp - 100, stats.attack - 20));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Health_keeps_its_share_when_a_bonus_grows_and_is_only_cut_when_it_shrinks(bool isFixed)
    {
        var rule = aliveUnit | opponenSide;
        field.L().AddHp(-50);
        field.Attach(field.L(), Effect(StatChangeOnUnitCount, hard: 10, stat: Stats.MaxHp, second: (int)rule, turns: 9, flag: isFixed));
        Assert.Equal((65, 130), Health());
        field.R().AddHp(-100);
        field.R(1).AddHp(-100);
        Act();
        Assert.Equal(isFixed ? (65, 130) : (65, 110), Health());
        if (isFixed)
            return;
        field.R().AddHp(50);
        Act();
        Assert.Equal((71, 120), Health()); // 5.9 more
        field.L().AddHp(100);
        field.R().AddHp(-100);
        Act();
        Assert.Equal((110, 110), Health());
        field.L().RemoveSkillEffect(field.L().attachedSkillEffects[0]);
        Assert.Equal((100, 100), Health());
    }

    [Fact]
    public void A_renewed_bonus_of_hit_points_replaces_the_old_one()
    {
        field.L().AddHp(-50);
        foreach (var (value, health) in new[] { (20, (60, 120)), (10, (60, 110)), (12.5f, (62, 113)), (-60, (40, 40)) })
        {
            field.Attach(field.L(), Effect(HpBuff, hard: value, turns: 3));
            Assert.Equal(health, Health());
        }
        field.L().RemoveSkillEffect(field.L().attachedSkillEffects[0]);
        Assert.Equal((40, 100), Health());
    }

    /// Two bonuses of half the attack or health, as from a blessing and a passive. They come from a friend whose attack is 40.
    [Fact]
    public void Bonuses_by_share_do_not_grow_by_each_other()
    {
        field.L(1).unitConfig.baseStats.attack = 40;
        for (var i = 0; i < 2; i++)
        {
            field.Attach(field.L(), Effect(AttackModifier, dynamic: 0.5f, turns: 3, flags: SkillEffectFlags.Stackable));
            field.Attach(field.L(), Effect(HpBuff, dynamic: 0.5f, stat: Stats.MaxHp, turns: 3, flags: SkillEffectFlags.Stackable));
        }
        Assert.Equal((60, (200, 200)), (field.L().GetTotalStats().attack, Health()));
        field.L().RemoveSkillEffect(field.L().attachedSkillEffects[^1]);
        Assert.Equal((150, 150), Health());
    }

    /// First more attack, then more health, then a larger share of what the attack drains. Fallen friends do not count.
    [Fact]
    public void A_stepped_passive_becomes_stronger_in_three_steps_and_takes_all_of_them_back()
    {
        var drain = Effect(Drain, hard: 1, second: 0.5f);
        field.L().GetSkillFromType(SkillType.ActionA)!.AddEffect(drain);
        var notice = default(LinkedUnitSkillResult);
        var passive = Skill(SkillType.Passive1, Effect(SteppedPassive, SkillEffectTarget.Self, hard: 0.25f, turns: 9));
        field.L().unitConfig.passiveSkills = [passive];
        passive.CalculateEffect(field.L().unitSlot, null);
        field.L(1).AddHp(-100);
        var told = new List<(float, float, float, float)>();
        for (var fallen = 0; fallen <= 3; fallen++)
        {
            if (fallen > 0)
                field.R(fallen - 1).AddHp(-100);
            notice = Hit(0).CalculateEffect(field.L(2).unitSlot, field.R(2).unitSlot).linkedSkillResults.SingleOrDefault();
            told.Add((field.L().GetTotalStats().attack, Health().Hp, Health().Most, drain.secondaryValue));
        }
        Assert.Equal([(20, 100, 100, 0.5f), (25, 100, 100, 0.5f), (25, 125, 125, 0.5f), (25, 125, 125, 0.75f)], told);
        Assert.Equal((field.L().unitSlot, passive), (notice!.target, notice.skillResult!.skill));
        field.L().RemoveSkillEffect(field.L().attachedSkillEffects[0]);
        Assert.Equal((20, 100, 100, 0.5f), (field.L().GetTotalStats().attack, Health().Hp, Health().Most, drain.secondaryValue));
    }
}
