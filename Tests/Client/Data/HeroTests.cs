/*
 * Checks heroes from their records up to whole battles. Team loads the Heroes text plus whatever a
 * test adds, and Owns gives the player a hero whose level, star, gear and skills the tests then
 * change. From there the values go two ways: into power and sorting for the lists, and through
 * GetBattleLibBaseStats, SkillFactory and the unit configs into BattleLib, where Fight plays a
 * battle to its end. Tests of plain arithmetic, restrictions and saved teams need no Team.
 */
using BattleLib;
using Tarnwick.Client;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Xunit;
using SkillEffectData = Tarnwick.Records.SkillEffectData;

namespace Tarnwick.Tests.Client.Data;

/// Heroes: their curves, skills by level, strength, and values in battle.
public sealed class HeroTests
{
    /// <summary>
    /// Opens up members of the fixture for the tests, whose class does not derive from it. A Team
    /// must be disposed, and each test makes its own, because tests change the loaded records
    /// themselves.
    /// </summary>
    sealed class Team : RecordsFixture
    {
        public readonly PlayableUnitData dorabel;

        public Team(params string[] more)
        {
            Load([Heroes, .. more]);
            dorabel = Get<PlayableUnitData>("dorabel");
        }

        /// <summary>
        /// Calls the base explicitly, since a plain call would come back to this method. A hero
        /// starts at level 1 with one star unless a test says otherwise.
        /// </summary>
        public new PlayableUnitConfig Owns(string hero, int level = 1, int star = 1) => base.Owns(hero, level, star);

        public new T Get<T>(string name)
            where T : DataAsset => RecordsFixture.Get<T>(name);

        public List<string> Log => log;
        public TestPlayer Player => player;
    }

    /// <summary>
    /// With one star health grows by 10 a level: 100 + 10 × 19 = 290 at level 20. Stars outside the
    /// curves, here 0 and 11, give -1 instead of an exception.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 100)]
    [InlineData(2, 1, 110)]
    [InlineData(20, 1, 290)]
    [InlineData(21, 1, 300)]
    [InlineData(20, 2, 490)] // 300 + 390 × 19 ÷ 39
    [InlineData(1, 0, -1)]
    [InlineData(1, 11, -1)]
    public void Health_follows_the_curve_of_its_star(int level, int star, int health)
    {
        using var team = new Team();
        Assert.Equal(health, team.dorabel.ComputeHealth(level, star));
        // The message must appear for a missing curve and must be absent otherwise.
        Assert.Equal(health < 0, team.Log.Contains($"DORABEL: no health segment definition for star level {star}"));
    }

    /// <summary>
    /// The rows with tiny values watch the rounding: 1 and 1 give nothing at all, while going from
    /// 5 to 7 in both doubles the power from 2 to 4.
    /// </summary>
    [Theory]
    [InlineData(1000, 100, 3, 3, 186)]
    [InlineData(5000, 500, 10, 2, 1524)]
    [InlineData(12000, 1500, 12, 5, 6939)]
    [InlineData(100, 10, 0, 3, 14)]
    [InlineData(1, 1, 0, 3, 0)]
    [InlineData(5, 5, 0, 4, 2)]
    [InlineData(7, 7, 0, 4, 4)]
    public void Power(int hp, int attack, int skillLevels, int budget, int power) =>
        Assert.Equal(power, UnitStatsHelpers.ComputeUnitPower(hp, attack, skillLevels, budget));

    /// <summary>
    /// The tier counts from 1, and 0 means no skill yet. Level 65 has passed 1, 20 and 60 and so
    /// reaches tier 3, but a slot with only two skills stops at 2.
    /// </summary>
    [Theory]
    [InlineData(65, 4, 3)]
    [InlineData(65, 2, 2)]
    [InlineData(0, 4, 0)]
    public void A_skill_has_the_last_tier_whose_level_is_reached(int level, int skills, int tier) =>
        Assert.Equal(tier, UnitStatsHelpers.ComputeSkillLevel(level, [1, 20, 60, 140], new SkillData?[skills]));

    /// Each slot has as many skills as the tables have tiers, so that only the level decides.
    const string Full = """
        { "hero full": {
            "segments": { "health": [[1,2],[1,2],[1,2],[1,2],[1,2],[1,2],[1,2],[1,2],[1,2],[1,2]], "attack": [[1,2],[1,2],[1,2],[1,2],[1,2],[1,2],[1,2],[1,2],[1,2],[1,2]] },
            "skills": {
                "actions": [["bonk","bonk","bonk","bonk"], ["bonk","bonk","bonk","bonk"], ["bonk","bonk","bonk"], ["bonk","bonk","bonk"], ["bonk","bonk","bonk"]],
                "ultimate": ["roar","roar","roar","roar"],
                "passives": [["thick-skin","thick-skin","thick-skin"], ["thick-skin","thick-skin"], ["thick-skin"]],
            } } }
        """;

    [Fact]
    public void Tiers_follow_a_lent_level_but_upgrades_the_real_one()
    {
        using var team = new Team(Full);
        var hero = team.Owns("full", 59, 3);
        // The order is five action slots, the ultimate, then three passives. Level 59 is just
        // short of a threshold at 60. The tiers add up to the 12 checked next.
        Assert.Equal([2, 2, 2, 2, 1, 2, 1, 0, 0], [.. hero.actionsSkillLevel, hero.ultimateSkillLevel, .. hero.passiveSkillLevel]);
        Assert.Equal(12, hero.GetOverallSkillLevel());
        // The lent level of 120 outweighs the real one of 30 wherever skills are concerned, so the
        // tiers rise although the hero's own level falls from 59 to 30.
        hero.LinkedLvl = 120;
        hero.UpdateLevel(30);
        Assert.Equal([3, 3, 3, 3, 3, 3, 2, 1, 1], [.. hero.actionsSkillLevel, hero.ultimateSkillLevel, .. hero.passiveSkillLevel]);
        // The tiers add up to 6 × 3 + 2 + 1 + 1 = 22. GetLevel gives the lent level and the field
        // keeps the real one, which decides whether the hero can still be upgraded.
        Assert.Equal((22, 120, 30, true), (hero.GetOverallSkillLevel(), hero.GetLevel(), hero.level, hero.IsNotMaxLevel()));
    }

    [Fact]
    public void Gear_counts_for_power_and_in_battle()
    {
        using var team = new Team(
            """
            {
                "gear cap-1": { "slotType": "HEAD", "hpBonus": 10, "atkBonus": 1 }, "gear boots-1": { "slotType": "FEET", "hpBonus": 5 },
                "gear cap-2": { "slotType": "HEAD", "hpBonus": 100, "atkBonus": 10 }, "gear boots-2": { "slotType": "FEET", "hpBonus": 50 },
                "gear tier first": { "slots": ["HEAD 96", "FEET 98"], "costToNext": ["10 gold"] },
                "gear set usual": { "gears": [{ "tier": "first", "slots": ["HEAD cap-1", "FEET boots-1"] }, { "tier": "first", "slots": ["HEAD cap-2", "FEET boots-2"] }] },
            }
            """
        );
        team.dorabel.gearSet = team.Get<GearSetData>("usual");
        var hero = team.Owns("dorabel");
        (int, SlotType[], int, int)[] cases = [(0, [], 100, 10), (1, [SlotType.HEAD], 215, 21), (2, [SlotType.HEAD], 265, 21)];
        // Finished tiers count in full, the current one only by its worn slots. Tier 1 with a cap
        // has 100 + (10 + 5) + 100 = 215 health and 10 + 1 + 10 = 21 attack. Tier 2 has both tiers
        // in full, 100 + 15 + 150 = 265; its HEAD slot adds nothing because the set ends there.
        foreach (var (tier, slots, health, attack) in cases)
        {
            hero.UpdateStats(1, 1, tier, [.. slots], 0);
            hero.startingHpPercentage = 50;
            Assert.Equal((health, attack), (hero.GetHealth(), hero.GetAttack()));
            // Half of 215 is 107.5, and the starting health is cut to 107.
            Assert.Equal(new(health, attack, health / 2), hero.GetBattleLibBaseStats());
        }
        Assert.Equal(98, team.dorabel.gearSet[0][SlotType.FEET]!.requiredLvl);
        hero.UpdateStats(1, 1, 1, [SlotType.HEAD], 0);
        // Despite its name, the method answers whether the hero still needs the gear. The tier of
        // cap-1 is finished and cap-2 is already worn, so only boots-2 is left. It is asked of the
        // record but depends on the state of the owned hero.
        Assert.Equal(
            [false, false, true],
            new[] { "cap-1", "cap-2", "boots-2" }.Select(g => team.dorabel.ContainsGearInSet(new(team.Get<GearData>(g), 0)))
        );
    }

    /// <summary>
    /// 0.4 percent of 100 would be cut to 0 and the hero would start dead, so it is raised to 1. A
    /// true 0 stays 0.
    /// </summary>
    [Theory]
    [InlineData(0.4f, 1)]
    [InlineData(0, 0)]
    [InlineData(50, 50)]
    public void A_hero_with_little_health_starts_with_at_least_one_point(float percent, int hp)
    {
        using var team = new Team();
        var hero = team.Owns("dorabel");
        hero.startingHpPercentage = percent;
        Assert.Equal(hp, hero.GetBattleLibBaseStats().startingHp);
    }

    [Fact]
    public void Lists_show_mercenaries_first_and_excluded_heroes_last()
    {
        using var team = new Team(Full);
        var (strong, weak, hired) = (team.Owns("dorabel", 20), team.Owns("dorabel"), team.Owns("full"));
        // The hired hero has level 1, so its place at the top comes from being a mercenary and not
        // from its power.
        hired.InitMercenary(
            new(50, CastleUnitType.MERCENARY)
            {
                id = hired.unitData!.internalId,
                level = 1,
                starLevel = 1,
            }
        );
        List<PlayableUnitConfig?> list = [null, weak, strong, hired];
        Assert.Equal([hired, strong, weak, null], list.Order(PlayableUnitConfig.GetComparer(UnitSortingOrders.ORDER_BY_POWER_DESCENDING)!));
        // A locked battle version of the strongest hero takes its place and must drop behind the
        // weak one. Only the first two are compared, which leaves open how it stands to the null.
        list[2] = strong.ForBattle(locked: true);
        Assert.Equal([hired, weak], list.Order(PlayableUnitConfig.GetComparer(UnitSortingOrders.ORDER_BY_POWER_DESCENDING)!).Take(2));
        Assert.Null(PlayableUnitConfig.GetComparer(UnitSortingOrders.ORDER_DEFAULT));
        weak.battleCount = 2;
        List<UnitSortingOrders> orders = [UnitSortingOrders.ORDER_BY_BATTLE_COUNT, UnitSortingOrders.ORDER_BY_POWER_DESCENDING];
        // The first order puts weak in front with its two battles. The other two are equal there,
        // so the second order decides between them.
        Assert.Equal([weak, hired, strong], UnitManager.Sort(orders, [strong, weak, hired]));
    }

    /// Dorabel has more levels and shards, the other one more stars and battles.
    [Theory]
    [InlineData(UnitSortingOrders.ORDER_BY_INITIAL_STAR_ASCENDING, true)]
    [InlineData(UnitSortingOrders.ORDER_BY_INITIAL_STAR_DESCENDING, false)]
    [InlineData(UnitSortingOrders.ORDER_BY_SHARDS_AVAILABLE_ASCENDING, false)]
    [InlineData(UnitSortingOrders.ORDER_BY_SHARDS_AVAILABLE_DESCENDING, true)]
    [InlineData(UnitSortingOrders.ORDER_BY_LVL_ASCENDING, false)]
    [InlineData(UnitSortingOrders.ORDER_BY_LVL_DESCENDING, true)]
    [InlineData(UnitSortingOrders.ORDER_BY_BATTLE_COUNT, false)]
    public void Each_order_sorts_by_its_own_number(UnitSortingOrders order, bool isDorabelFirst)
    {
        using var team = new Team(Full);
        var (dorabel, other) = (team.Owns("dorabel", 20), team.Owns("full"));
        (dorabel.unitData!.initialStarLevel, other.unitData!.initialStarLevel) = (1, 3);
        // Shards are counted in the player's items under the shard's type and id, not on the hero.
        var shard = dorabel.unitData.shard!;
        team.Player.items[(shard.itemType, shard.internalId)] = 5;
        other.battleCount = 4;
        // Both input orders are tried, because a sort that finds the two equal could keep the
        // given order and pass one of them by luck.
        Assert.Equal(isDorabelFirst, UnitManager.Sort([order], [other, dorabel])[0] == dorabel);
        Assert.Equal(isDorabelFirst, UnitManager.Sort([order], [dorabel, other])[0] == dorabel);
    }

    [Fact]
    public void Skills_keep_their_chances_aims_and_cooldowns_in_battle()
    {
        using var team = new Team(
            """
            {
                "skill call": {
                    "canTargetEmptySlot": true, "moveToTarget": true,
                    "effects": [{ "startConditions": [{ "conditionType": "sourceHPBelowEq", "conditionValue": 50 }], "effect": { "type": "Invocation", "category": "Debuff, Blessing", "linkedUnit": { "kind": "summon", "unitData": "gnaw", "hp": 30, "attack": 5 } } }],
                },
                "effect answer": { "type": "Counter", "linkedSkill": { "effects": [] }, "triggerConditions": [{ "conditionType": "sourceHPBelowEq", "conditionValue": 30 }] },
            }
            """
        );
        // The second argument marks the skill as passive, and the mark is passed on to its
        // effects.
        var roar = SkillFactory.CreateSkill(team.Get<SkillData>("roar"), true)!;
        Assert.Equal([100, 35], roar.skillEffectDatas.Select(e => e.probabilty));
        Assert.All(roar.skillEffectDatas, e => Assert.True(e.isPassive));
        Assert.Same(team.Get<SkillEffectData>("sting"), roar.skillEffectDatas[1].clientRef);
        Assert.Equal(SkillInfoFlags.Distance, roar.flags);
        // The chance of 35 belongs to the use of sting within roar. Generated by itself, the same
        // effect has 100, so the shared record must not be changed by building a skill.
        Assert.Equal(100, team.Get<SkillEffectData>("sting").GenerateBattleLibSkillEffect().probabilty);
        Assert.Equal(2, SkillFactory.CreateSkill(team.Get<SkillData>("mend"), false)!.currentCooldownValue);
        var call = SkillFactory.CreateSkill(team.Get<SkillData>("call"), false)!;
        var effect = call.skillEffectDatas[0];
        // This skill moves to its target and so lacks the Distance flag that roar has. Blessing is
        // picked out of a category that lists two names.
        Assert.Equal(
            (SkillInfoFlags.CanTargetEmptySlot, true, 30f, "gnaw"),
            (call.flags, effect.isBlessing, effect.linkedUnitConfig!.baseStats.hp, effect.linkedUnitConfig!.nameReference)
        );
        Assert.Equal((1, 2), (effect.startConditions!.Count, effect.linkedUnitAI!.actionList.Count));
        var answer = team.Get<SkillEffectData>("answer").GenerateBattleLibSkillEffect();
        Assert.NotNull(answer.linkedSkill);
        Assert.Equal(30, Assert.Single(answer.triggerConditions!).conditionValue);
        // The linked skill is written in place and has no id of its own, so it is reported with
        // -1. That is only a log entry: the effect above was still built with its skill and
        // condition.
        Assert.Contains("[SKILL][ERROR] skill id is -1 on answer can have a problem with counter effect", team.Log);
    }

    [Fact]
    public void The_same_seed_gives_the_same_battle_with_units_of_the_content()
    {
        using var team = new Team(
            """
            { "battle first": {
                "fixedRandomSeedValue": 77,
                "enemy1": { "unit": "gnaw", "hp": 150, "attack": 12 },
                "enemy3": { "unit": "dorabel", "unitDataType": "PLAYABLE", "level": 5, "starLevel": 0 },
            } }
            """
        );
        var data = team.Get<BattleData>("first");
        // Each fight gets a new hero, so nothing can carry over from the first battle to the
        // second.
        var once = Fight(data, team.Owns("dorabel", 15));
        Assert.Equal(once, Fight(data, team.Owns("dorabel", 15)));
        // Two empty lists would be equal too, so this makes sure that something was fought.
        Assert.True(once.Count > 3);
        // A team's power is one and a half times the sum of its members. Empty places are left
        // out, and multiplying before the division keeps the whole-number result exact.
        Assert.Equal(
            UnitStatsHelpers.ComputeEnemyTeamPower(data.GetEnemyList()),
            data.GetEnemyList().Where(e => e.unitData != null).Sum(e => MobUnitConfig.Of(e).GetPower()) * 3 / 2
        );
    }

    /// <summary>
    /// Plays both sides by AI and returns the health of every slot after every turn, so two runs
    /// are equal only if they agree turn by turn.
    /// </summary>
    static List<float> Fight(BattleData data, PlayableUnitConfig hero)
    {
        var battle = new Battle();
        var (left, right) = (battle.CreatePlayer(), battle.CreatePlayer());
        left.CreateUnit(hero.GenerateBattleLibUnitConfig()).unit!.SetAI(hero.CreateUnitAI());
        foreach (var enemy in data.GetEnemyList())
        {
            // An empty place still takes its slot, with no unit in it, so the enemies behind it
            // keep their positions.
            var slot = right.CreateUnit(enemy.unitData == null ? null : MobUnitConfig.Of(enemy).GenerateBattleLibUnitConfig());
            // An AI given to this enemy in the battle goes before the usual one of its kind.
            slot.unit?.SetAI(UnitAIFactory.CreateUnitAI(enemy.ai ?? enemy.unitData!.defaultAI));
        }
        // The second argument differs from run to run. The battle can only repeat itself if the
        // fixed seed of the record wins over it.
        battle.Init(new() { fixedRandomSeedValue = data.fixedRandomSeedValue }, Environment.TickCount);
        var health = new List<float>();
        // The limit on turns ends a battle that neither side can win.
        while (battle.Turns < 100 && left.GetAliveUnitsCount() > 0 && right.GetAliveUnitsCount() > 0)
        {
            battle.StartTurn();
            foreach (var slot in battle.currentPlayerTurn!.GetUnitSlots())
                slot.unit?.PlayAI();
            // Empty slots count as -1, which keeps each slot at the same place in the list and
            // apart from a unit with 0 health.
            health.AddRange(left.GetUnitSlots().Concat(right.GetUnitSlots()).Select(s => s.unit?.currentHp ?? -1));
            battle.EndTurn(battle.currentPlayerTurn!);
        }
        return health;
    }

    /// <summary>
    /// A part left at None admits anyone. Several classes are alternatives, so Attacker or Defender
    /// admits an Attacker, but class, race and name must all agree.
    /// </summary>
    [Theory]
    [InlineData(ClassEnum.Attacker, RaceEnum.None, "gnaw", true)]
    [InlineData(ClassEnum.Attacker | ClassEnum.Defender, RaceEnum.None, "gnaw", true)]
    [InlineData(ClassEnum.Defender, RaceEnum.None, "gnaw", false)]
    [InlineData(ClassEnum.None, RaceEnum.Royal, "gnaw", false)]
    [InlineData(ClassEnum.None, RaceEnum.None, "other", false)]
    public void A_restriction_admits_units_that_match_all_its_parts(ClassEnum classes, RaceEnum races, string name, bool admitted) =>
        Assert.Equal(
            admitted,
            new Restriction
            {
                classes = classes,
                traits = races,
                names = [name],
            }.Validate(ClassEnum.Attacker, RaceEnum.Monster, "gnaw")
        );

    [Fact]
    public void Two_restrictions_combine_to_their_common_part()
    {
        // Despite its name, Substract keeps what both share: 3 and 6 have only the bit 2,
        // Attacker, in common, and the name lists only "b". The first has no traits, so God is
        // taken from the second.
        var both = Restriction.Substract(
            new() { classes = (ClassEnum)3, names = ["a", "b"] },
            new()
            {
                classes = (ClassEnum)6,
                names = ["b", "c"],
                traits = RaceEnum.God,
            }
        );
        Assert.Equal((ClassEnum.Attacker, RaceEnum.God, "b"), (both.classes, both.traits, Assert.Single(both.names)));
        // An empty restriction on the other side takes nothing away.
        Assert.Equal(["a"], Restriction.Substract(new() { names = ["a"] }, new()).names);
    }

    /// Events whose team was never saved leave no gap that two others could share.
    [Fact]
    public void Each_event_keeps_a_team_of_its_own()
    {
        // The ids 0 and 2 leave a gap, so the number of teams, 2, is already taken as an id.
        var saved = new TeamManager { teams = [new() { id = 0 }, new() { id = 2, slot = 5 }] };
        var created = saved.CreateTeamConfig(TeamType.MINING, 6);
        // A created team is not among the saved ones until UpdateTeam puts it there.
        Assert.Null(saved.GetTeamWithSlot(6, TeamType.MINING));
        created.AddUnit(7);
        saved.UpdateTeam(created);
        Assert.Equal([7], saved.GetTeamWithSlot(6, TeamType.MINING)!.teamUnitIds);
        // Had the new team received the id 2, saving it would have overwritten this one, which
        // must still be empty.
        Assert.Empty(saved.GetTeamWithSlot(5, TeamType.DEFAULT)!.teamUnitIds);
    }

    [Fact]
    public void The_list_of_heroes_follows_its_order_and_its_filters()
    {
        using var team = new Team(Full);
        var catalogue = GameDataManager.Current!;
        team.Owns("dorabel", 1).battleCount = 1;
        team.Owns("full", 1).battleCount = 9;
        List<UnitSortingOrders> orders = [UnitSortingOrders.ORDER_BY_BATTLE_COUNT];
        var filters = new FilterList();
        team.Get<PlayableUnitData>("full").classMask = ClassEnum.Support;
        Assert.Equal(["full", "dorabel"], catalogue.GetSortedPlayableUnitDataList(orders, filters).Select(h => h.name));
        // The order must follow a later change of the battle counts, so a list sorted once cannot
        // simply be kept. Dorabel was added first and is therefore at index 0.
        team.Player.heroes[0].battleCount = 100;
        Assert.Equal(["dorabel", "full"], catalogue.GetSortedPlayableUnitDataList(orders, filters).Select(h => h.name));
        filters.UpdateFilter(ClassEnum.Support);
        Assert.Equal(["full"], catalogue.GetSortedPlayableUnitDataList(orders, filters).Select(h => h.name));
    }
}
