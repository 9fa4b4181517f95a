/*
 * Feeds small JSON texts to the content reader and checks the records and errors that come out.
 * Reading.Read takes the texts as numbered files ("file 1", "file 2") and returns the catalogue
 * together with the list of errors, so a test can look at both after a faulty read. Later texts
 * may name records of earlier ones, which is why most tests begin with the shared Heroes text. The
 * last test works with ContentLoader directly: Add the sources, Load them, Pack them, then load
 * the pack in a second loader and compare.
 */
using System.Text;
using Tarnwick.Records;
using Xunit;
using SkillEffectData = Tarnwick.Records.SkillEffectData;

namespace Tarnwick.Tests.Client.Data;

/// How the content's text is read into records.
public sealed class ContentTextTests
{
    /// <summary>
    /// The test class does not derive from RecordsFixture, so this nested type passes on the two
    /// members it needs. Tests still create an instance with using, because the static Read relies
    /// on what the fixture sets up and its disposal clears up.
    /// </summary>
    sealed class Reading : RecordsFixture
    {
        public static new (GameDataManager Catalogue, List<ContentError> Errors) Read(params string[] files) => RecordsFixture.Read(files);

        public static new string Heroes => RecordsFixture.Heroes;
    }

    [Fact]
    public void Records_can_refer_to_each_other_and_are_one_instance_each()
    {
        using var world = new Reading();
        var (catalogue, errors) = Reading.Read(Reading.Heroes);
        Assert.Empty(errors);
        var hero = catalogue.names.Find<PlayableUnitData>("dorabel")!;
        // Hero and shard point at each other, so this goes around the circle and must end at the
        // very same object, not at an equal one.
        Assert.Same(hero, ((ShardItemData)hero.shard!).GetPlayableUnitData());
        Assert.Same(hero.GetActionSkill(0, 1), catalogue.names.Find<SkillData>("bonk"));
        Assert.Equal((7, true, Rarity.EPIC), (hero.internalId, hero.isLocked, hero.shard.Rarity));
        Assert.Same(hero, catalogue.GetPlayableUnitDataList()[7]);
    }

    [Fact]
    public void Short_forms_names_for_numbers_and_inner_records_are_read()
    {
        using var world = new Reading();
        // The second text leans on the first: gold, milk and gnaw come from Heroes. It also holds
        // a comment and trailing commas, which strict JSON forbids.
        var (catalogue, errors) = Reading.Read(
            Reading.Heroes,
            """
            {
                // A comment.
                "game tarnwick": {
                    "castleId": 3,
                    "unitLevelingCostJson": { "list": [["100 gold", "50 milk"], ["200 gold"]] },
                },
                "battle hollow-1": {
                    "id": 11, "costs": ["5 gold"], "fixedRandomSeedValue": 3,
                    "loots": ["10 gold", { "first": true, "nested": "pool" }, { "average": { "item": "milk", "min": 3, "max": 9 } }],
                    "enemy1": { "unit": "gnaw", "hp": 100, "attack": 20 },
                },
                "battle hollow-2": { "id": 12, "unlockConditions": ["hollow-1"], "battleModeConfig": { "kind": "mirror mode", "numPlaysPerDay": 2 } },
                "region hollow": { "battles": ["battle hollow-1", "battle hollow-2"] },
                "loot some-milk": { "item": "milk", "quantity": 2 },
                "loot group pool": { "groups": ["70 some-milk", { "group": "other-milk", "weight": 30, "title": "MORE" }] },
                "loot other-milk": { "item": "milk", "quantity": 4 },
                "effect weak": { "type": "Damage", "triggerConditions": [{ "conditionType": "effectTargetUnitClass", "conditionValue": "ClassEnum.Attacker, Support" }] },
                "offer eggs": { "scope": "SHOP", "published": false, "cost": { "kind": "items", "costs": ["3 hard"] }, "displayedLoca": ["PLAIN", ["WITH", "7"]] },
            }
            """
        );
        Assert.Empty(errors);
        // The kind in front of a name is not part of the name: "battle hollow-1" is found as
        // "hollow-1" among the BattleData.
        var (first, second) = (catalogue.names.Find<BattleData>("hollow-1")!, catalogue.names.Find<BattleData>("hollow-2")!);
        // The shape of a loot entry chooses its kind: the plain text "10 gold" is SIMPLE, an
        // object with "nested" is NESTED and one with "average" is AVERAGE.
        Assert.Equal([LootDropEnum.SIMPLE, LootDropEnum.NESTED, LootDropEnum.AVERAGE], first.loots.Select(l => l.dropCalculationType));
        Assert.Equal((10, 5), (first.loots[0].simpleLootDataV2!.quantity, first.costs[0].quantity));
        Assert.Equal([11, 12], catalogue.names.Find<RegionData>("hollow")!.battleDataIds);
        // The region's text has no id and the battle's text names no region, so both the id and
        // this link back are filled in while reading.
        Assert.Equal(catalogue.names.Find<RegionData>("hollow")!.internalId, second.regionDataId);
        Assert.Same(first, second.unlockConditions[0].GetBattle());
        Assert.Equal(2, second.GetInstantModeConfig()!.NumPlaysPerDay);
        // Flags are added up from their names, with or without the enum's name in front: Attacker
        // is 2 and Support is 4, which gives 6.
        Assert.Equal(6, catalogue.names.Find<SkillEffectData>("weak")!.triggerConditions![0].conditionValue);
        var offer = catalogue.names.Find<ShopData>("eggs")!;
        Assert.Equal(3, offer.GetConfig<VirtualCurrencyConfig>()!.costs[0].quantity);
        Assert.Equal(["PLAIN", "WITH"], offer.displayedLoca.Select(l => l.key));
        // An unpublished offer can still be found by name, as above, but stays out of the shop's
        // list.
        Assert.DoesNotContain(offer, catalogue.GetShopDataList().Values);
        catalogue.Init();
        var costs = catalogue
            .GetJsonGameData<UnitLevelingCostData>(JsonGameDataType.UNIT_LEVELING_COST)!
            .GetUnitLevelingCostsForLevel(1)!
            .costs;
        // Level 1 takes the first inner list, "100 gold" and "50 milk". Both are currencies, with
        // ids 1 and 2.
        Assert.Equal(
            [((int)ItemType.CURRENCY, 1, 100), ((int)ItemType.CURRENCY, 2, 50)],
            costs.Select(c => (c.costType, c.costId, c.quantity))
        );
    }

    /// <summary>
    /// Each row puts one faulty field into an enemy. The message is compared by its start only,
    /// since the row with half a surrogate pair gives just the first words of its error.
    /// </summary>
    [Theory]
    [InlineData("\"ai\": \"cleverr\"", "there is no ai \"cleverr\" (did you mean \"clever\"?)")]
    [InlineData("\"shard\": \"bonk\"", "there is no item \"bonk\"")]
    [InlineData("\"positionPriority\": \"high\"", "a whole number is expected here, not \"high\"")]
    [InlineData("\"forwardSpead\": 3", "an enemy has no \"forwardSpead\" (did you mean \"forwardSpeed\"?)")]
    [InlineData("\"classes\": \"Baker\"", "one of None, Defender, Attacker, Support is expected here, not \"Baker\"")]
    [InlineData("\"actionSkills\": { }", "a list is expected here, not an object")]
    [InlineData("\"nameLoca\": \"\\ud800\"", "Cannot read")]
    [InlineData("\"id\": 1000", "\"enemy oddity\" and \"gnaw\" have the same id 1000; the newer one needs none")]
    public void An_error_is_reported_with_its_line_and_affects_only_its_field(string field, string message)
    {
        using var world = new Reading();
        // Giving gnaw the id 1000 matters for the last row only, which claims the same id. The
        // replaced text must match the one in Heroes exactly, or that row finds no clash.
        var (catalogue, errors) = Reading.Read(
            Reading.Heroes.Replace("\"enemy gnaw\": {", "\"enemy gnaw\": { \"id\": 1000,"),
            $$"""
            {
                "enemy oddity": {
                    {{field}},
                    "cameraSize": 3,
                },
            }
            """
        );
        var error = Assert.Single(errors);
        Assert.StartsWith(message, error.Message);
        Assert.Equal("file 2", error.File);
        Assert.InRange(error.Line, 2, 3);
        // This field comes after the faulty one, so it shows that reading went on within the same
        // record.
        Assert.Equal(3, catalogue.names.Find<MobUnitData>("oddity")!.cameraSize);
    }

    [Fact]
    public void All_errors_are_reported_together_including_those_of_an_invalid_file()
    {
        using var world = new Reading();
        // The first file has one error on each of its three lines, the second breaks off in the
        // middle of a record, and the third is valid JSON but a list. None of them may hide the
        // errors of the others.
        var (_, errors) = Reading.Read(
            "{ \"skill a\": { \"coolDown\": [] },\n\"skil b\": {},\n\"skill a\": {} }",
            "{\n\"skill c\": {\n",
            "[]"
        );
        // Errors come in the order of files and lines. The split cuts off the detail after "not
        // readable", so the test does not hang on its wording.
        Assert.Equal(
            [
                "file 1:1: a whole number is expected here, not a list",
                "file 1:2: \"skil b\" names no kind of record (did you mean \"skill\"?)",
                "file 1:3: the name \"a\" is taken by a skill in file 1",
                "file 2:3: not readable",
                "file 3:1: a file holds one object with records in it",
            ],
            errors.Select(e => e.ToString().Split(": Expected")[0])
        );
    }

    [Fact]
    public void The_packed_catalogue_is_the_same_content_with_numbers()
    {
        using var world = new Reading();
        var ids = 1;
        // The heroes' skills need numbers before packing, so this hands out 1, 2, 3 and so on. The
        // second loader gets no such function: equal ids below must have come out of the pack.
        var sources = new ContentLoader { GiveId = (_, _) => ids++ };
        sources.Add("heroes", Encoding.UTF8.GetBytes(Reading.Heroes));
        var before = sources.Load();
        var loader = new ContentLoader();
        loader.Add("catalogue", sources.Pack());
        var after = loader.Load();
        Assert.Empty(loader.Errors);
        Assert.Equal(
            before.names.All<SkillData>().Select(s => (s.name, s.internalId, s.coolDown, s.skillEffectDatas.Count)),
            after.names.All<SkillData>().Select(s => (s.name, s.internalId, s.coolDown, s.skillEffectDatas.Count))
        );
        Assert.Equal(before.GetPlayableUnitDataList().Keys, after.GetPlayableUnitDataList().Keys);
        // Places remembers where a record was written. Single also fails if milk were listed
        // twice.
        Assert.Equal(("heroes", 3), sources.Places.Where(p => p.Asset.name == "milk").Select(p => (p.File, p.Line)).Single());
    }
}
