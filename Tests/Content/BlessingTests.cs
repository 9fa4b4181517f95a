/*
 * Checks blessings, and some passive skills, by running battles and comparing numbers. Begin loads
 * a battle without playing it, so a test can read the units at once or advance with PlayTurn, one
 * side at a time. Most effects are judged against a battle with the same seed but without the
 * blessing; where chance matters, Losses averages over many seeds. The tests share one static
 * catalogue.
 */
using BattleLib;
using Tarnwick.Content.Builder.World;
using Tarnwick.Records;
using Xunit;

namespace Tarnwick.Tests.Content;

/// Each blessing has the effect in battle that its card describes.
public sealed class BlessingTests
{
    static readonly WorldBuilder world = new(Path.Combine(ArtTests.Sources, "..", "World"));

    /// <summary>
    /// xUnit creates a new instance for each test case, so this runs before every one. The current
    /// catalogue is static and other test classes set it too.
    /// </summary>
    public BlessingTests()
    {
        GameDataManager.Current = world.Catalogue;
        world.Catalogue.Init();
    }

    static T Find<T>(string name)
        where T : DataAsset => world.Catalogue.names.Find<T>(name)!;

    /// <summary>
    /// Health is a percentage of the maximum. The hero has one star at any level.
    /// </summary>
    static PlayableUnitConfig Hero(string name, float health = 100, int level = 20)
    {
        var hero = new PlayableUnitConfig { startingHpPercentage = health };
        hero.Init(Find<PlayableUnitData>(name), 1, level, 0, [], 0);
        return hero;
    }

    /// <summary>
    /// Blessings are names separated by spaces; a repeated name is given twice, and an empty text
    /// gives none. The health applies to the team only, while the enemies start unhurt. The energy
    /// starts at 0, so a difference in it comes from the blessings.
    /// </summary>
    static BattleRunnerInstant Begin(
        string blessings,
        string[] team,
        string[] enemies,
        int seed = 1,
        float health = 100,
        int enemyLevel = 20,
        int level = 20
    )
    {
        // The enemies are set on a copy, so the next battle starts from an unchanged one.
        var battle = Find<BattleData>("castle-fight").Copy();
        battle.SetEnemies([.. enemies.Select(e => Hero(e, level: enemyLevel))]);
        var runner = new BattleRunnerInstant();
        runner.LoadBattle(
            new()
            {
                battle = battle,
                playerUnitList = [.. team.Select(h => Hero(h, health, level))],
                blessings = [.. blessings.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Find<BlessingData>)],
                battleToken = seed,
                initialUltimateGauge = 0,
            },
            world.Catalogue.defaultBattleConfig!
        );
        return runner;
    }

    /// <summary>
    /// The order matters, because the expected values below are listed by place.
    /// </summary>
    static readonly string[] everybody = ["dorabel", "wren", "thimble", "dimity"];
    static readonly string[] foes = ["dorabel", "wren", "thimble", "dimity"];

    /// The same holds for passive skills, also for Murk's, which has a second effect.
    [Theory]
    [InlineData("dorabel")]
    [InlineData("murk")]
    public void A_blessing_lasts_for_the_whole_battle_even_after_a_resurrection(string name)
    {
        var hero = Begin("strength", [name], foes, level: 150).GetPlayers()[0].GetUnitSlotList()[0].unit!;
        // Attack and number of effects are noted before the death, so the test finds both effects
        // that are lost and effects that are attached a second time.
        var (attack, effects) = (hero.GetTotalStats().attack, hero.attachedSkillEffects.Count);
        // The huge loss kills the hero, and the single point brings it back.
        hero.AddHp(-100_000);
        hero.AddHp(1);
        Assert.Equal((attack, effects), (hero.GetTotalStats().attack, hero.attachedSkillEffects.Count));
    }

    /// Attack and health at the beginning of the battle, in percent of those without the blessing: of Dorabel (Defender, Royal), Wren
    /// (Attacker, Outlander), Thimble (Monster), Dimity (Support), and of the enemies. Then the energy.
    [Theory]
    [InlineData("strength", "110/100 110/100 110/100 110/100", "100/100", 0)]
    [InlineData("vigour", "100/112 100/112 100/112 100/112", "100/100", 0)]
    [InlineData("collector", "100/100 100/100 100/100 100/100", "100/100", 1)]
    [InlineData("embers", "100/100 125/100 100/100 100/100", "100/100", 0)]
    [InlineData("swiftness", "100/100 100/100 100/100 100/100", "100/100", 3)]
    [InlineData("company luck luck", "108/100 109/100 109/100 108/100", "100/100", 0)]
    [InlineData("long-road luck luck", "100/106 100/106 100/106 100/106", "100/100", 0)]
    [InlineData("dawn", "115/100 115/100 115/100 115/100", "100/100", 0)]
    [InlineData("strength-of-many strength-of-many", "100/100 100/100 100/100 100/100", "80/100", 0)]
    [InlineData("moonlight", "100/100 100/100 100/100 150/150", "100/100", 0)]
    [InlineData("lantern-light", "100/100 100/100 100/100 120/100", "100/100", 0)]
    [InlineData("market-day", "100/100 100/120 100/100 100/100", "100/100", 0)]
    public void A_blessing_applies_from_the_first_turn(string blessings, string team, string enemies, float energy)
    {
        // Both battles have the same seed, team and enemies, so only the blessings can make a
        // difference.
        var (plain, blessed) = (Begin("", everybody, foes).GetPlayers(), Begin(blessings, everybody, foes).GetPlayers());
        Assert.Equal(team, string.Join(' ', Enumerable.Range(0, 4).Select(i => Compare(0, i))));
        Assert.All(Enumerable.Range(0, 4), i => Assert.Equal(enemies, Compare(1, i)));
        Assert.Equal(energy, Energy(blessed) - Energy(plain));

        string Compare(int side, int place)
        {
            var (before, after) = (Stats(plain), Stats(blessed));
            // Attack that rises from 200 to 220 with unchanged health gives "110/100".
            return $"{Math.Round(after.attack / before.attack * 100)}/{Math.Round(after.hp / before.hp * 100)}";
            UnitStats Stats(IReadOnlyList<InstantPlayerController> players) => players[side].GetUnitSlotList()[place].unit!.GetTotalStats();
        }
        static float Energy(IReadOnlyList<InstantPlayerController> players) => players[0].BattleLibPlayer.ultimateSkillEnergy;
    }

    /// Tansy has a permanent attack bonus, and another one for two turns after her shout. The same with Wren's chance to dodge.
    [Theory]
    [InlineData("tansy", SkillEffectType.AttackModifier)]
    [InlineData("wren", SkillEffectType.DodgeAll)]
    public void A_permanent_bonus_remains_after_a_temporary_one_of_its_kind(string name, SkillEffectType type)
    {
        var runner = Begin("", [name], foes, level: 150);
        var slot = runner.GetPlayers()[0].GetUnitSlotList()[0];
        runner.Battle.StartTurn();
        slot.unit!.UseSkill(SkillType.ActionB, slot, out _);
        // The permanent effect and the new temporary one.
        Assert.Equal(2, Count());
        runner.Battle.EndTurn(runner.Battle.currentPlayerTurn!);
        // The sides take turns, so four turns are two for each side, enough for the temporary
        // bonus to run out. Nobody acts, so no skill adds another.
        for (var turn = 0; turn < 4; turn++)
            PlayTurn(runner.Battle, false);
        Assert.Equal(1, Count());

        int Count() => slot.unit.attachedSkillEffects.Count(e => e.skillEffectData!.type == type);
    }

    /// Fang protects her whole team a little.
    [Fact]
    public void Units_that_join_later_get_the_bonuses_of_their_team_and_nobody_gets_them_twice()
    {
        var runner = Begin("", ["fang", "meg"], foes, level: 200);
        var side = runner.GetPlayers()[0];
        // Two guests, because the second arrival could give the bonus again to those who already
        // have it.
        for (var guest = 0; guest < 2; guest++)
            runner.AddUnit(0, Hero("wick"), null);
        var fang = side.GetUnitSlotList()[0];
        // Without Fang herself this leaves Meg and the two guests, and each must have exactly one
        // effect from her.
        Assert.Equal([1, 1, 1], side.GetUnitSlotList().Skip(1).Select(s => s.unit!.attachedSkillEffects.Count(e => e.sender == fang)));
    }

    /// <summary>
    /// Plays the turn of the side whose turn it is. Without acting, the turn still starts and ends,
    /// so effects tied to that take place.
    /// </summary>
    static void PlayTurn(Battle battle, bool acts)
    {
        battle.StartTurn();
        var side = battle.currentPlayerTurn!;
        // A unit may need several actions, and it can die during its own, so its state is checked
        // before each one. The limit of 10 keeps a unit that never finishes from blocking the
        // test.
        foreach (var slot in side.unitSlots)
            for (var most = acts ? 10 : 0; most > 0 && slot.unit is { } unit && !unit.IsDead() && !unit.HasPlayed(); most--)
                unit.PlayAI();
        battle.EndTurn(side);
    }

    /// <summary>
    /// Health below zero counts as 0, so a blow that does more than kill adds no loss.
    /// </summary>
    static float HealthOf(BattleRunnerInstant runner, int side) =>
        runner.GetPlayers()[side].GetUnitSlotList().Sum(s => Math.Max(0, s.unit!.currentHp));

    /// The average health that both sides lose in the enemies' first turn.
    static (float Own, float Enemies) Losses(string blessings, string[] team)
    {
        // Every call uses the same seeds, so the averages with and without a blessing come from
        // comparable battles.
        const int battles = 1500;
        var (own, enemies) = (0f, 0f);
        for (var seed = 1; seed <= battles; seed++)
        {
            var runner = Begin(blessings, team, ["wren", "tansy", "ansel", "cinderjaw"], seed, enemyLevel: 5);
            PlayTurn(runner.Battle, false);
            // Measured only after the team's idle turn, so what that turn heals does not distort
            // the loss.
            var before = (HealthOf(runner, 0), HealthOf(runner, 1));
            PlayTurn(runner.Battle, true);
            own += before.Item1 - HealthOf(runner, 0);
            enemies += before.Item2 - HealthOf(runner, 1);
        }
        return (own / battles, enemies / battles);
    }

    /// Armour does not add up; the better one counts.
    [Theory]
    [InlineData("luck", 0.92)]
    [InlineData("armour", 0.92)]
    [InlineData("armour armour", 0.92)]
    [InlineData("armour fine-armour", 0.84)]
    public void Protective_blessings_reduce_damage(string blessings, double share) =>
        Assert.Equal(share, Losses(blessings, everybody).Own / Losses("", everybody).Own, 0.02);

    [Fact]
    public void Thorns_hurt_units_that_attack_monsters()
    {
        string[] monsters = ["grumbald", "mirelle", "fang", "tuft"],
            others = ["ambrose", "wren", "quill", "meg"];
        // The margin of 10 health per battle excludes a difference by mere rounding.
        Assert.True(Losses("thorns", monsters).Enemies > Losses("", monsters).Enemies + 10);
        // Exactly equal, because without monsters the blessing must change nothing, and the same
        // seeds then give the same battles.
        Assert.Equal(Losses("", others).Enemies, Losses("thorns", others).Enemies);
    }

    [Fact]
    public void Feast_and_wisdom_improve_healing()
    {
        // At half health there is room to heal; at full health nothing could be gained.
        var lunch = Begin("feast", everybody, foes, health: 50);
        var (before, most) = (HealthOf(lunch, 0), lunch.GetPlayers()[0].GetUnitSlotList().Sum(s => s.unit!.GetTotalStats().hp));
        PlayTurn(lunch.Battle, false);
        // The gain is compared with the maximum health of the team: 120 of 4000 would be the
        // expected 0.03.
        Assert.Equal(0.03, (HealthOf(lunch, 0) - before) / most, 0.002);

        Assert.Equal(1.5, Healed("wisdom") / Healed(""), 0.05);
        static float Healed(string blessings)
        {
            // The team acts in the first turn, before any enemy has, so the change in health shows
            // its healing.
            var runner = Begin(blessings, ["ambrose", "tilda", "meg", "moira"], foes, health: 30);
            var wounded = HealthOf(runner, 0);
            PlayTurn(runner.Battle, true);
            return HealthOf(runner, 0) - wounded;
        }
    }

    [Fact]
    public void With_dawn_no_hero_dies_in_the_first_turn()
    {
        // With dawn all four stand after the first round, but not after the second, so the
        // protection ends.
        Assert.Equal((4, true), (Standing("dawn", 1), Standing("dawn", 2) < 4));
        // Without dawn someone falls in the first round already. This proves that the enemies are
        // strong enough for the check above to mean something.
        Assert.True(Standing("", 1) < 4);
        // One turn here is a whole round: the team passes, then the enemies act. The heroes start
        // with one percent of their health.
        static int Standing(string blessings, int turns)
        {
            var runner = Begin(blessings, everybody, foes, health: 1);
            for (; turns > 0; turns--)
            {
                PlayTurn(runner.Battle, false);
                PlayTurn(runner.Battle, true);
            }
            return runner.GetPlayers()[0].GetUnitSlotList().Count(s => !s.unit!.IsDead());
        }
    }
}
