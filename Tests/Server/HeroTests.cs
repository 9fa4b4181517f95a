/*
 * Checks on a small server when a hero may be unlocked, given stars, dressed and merged into the
 * next gear tier, and which refusal code comes back otherwise. The constructor hands the world and
 * the starting items to the base class. The helpers built on Refusal send one call and return its
 * error code, or null when it is accepted. Scenarios are lists of label, call and expected code,
 * where a step builds on the account left by those before it, while Change edits that account
 * directly.
 */
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Xunit;

namespace Tarnwick.Tests.Server;

/// Upgrading heroes. Ansel is not unlocked; he begins with two stars, which cost 1 and 10 shards.
public sealed class HeroTests()
    : SmallServer(
        $$"""
        "shard ansel-shard": { "id": 40, "hero": "ansel" }, "hero ansel": { "id": 8, "initialStarLevel": 2, "shard": "ansel-shard", "gearSet": "set" },
        "gear hat": { "id": 30, "slotType": "HEAD" }, "gear coat": { "id": 31, "slotType": "CHEST" }, "gear crown": { "id": 32, "slotType": "HEAD" },
        "gear tier first": { "slots": ["HEAD 96", "CHEST 98"], "costToNext": ["500 gold"] }, "gear tier second": { "slots": ["HEAD 96"] },
        "gear set set": { "gears": [{ "tier": "first", "slots": ["HEAD hat", "CHEST coat"] }, { "tier": "second", "slots": ["HEAD crown"] }] },
        "battle gate": { "id": {{GameConstants.gearsBattleId}}, "enemy1": { "unit": "gnaw" } }, "region kettledown": { "id": 2, "battles": ["battle gate"] },
        "region list story": { "regions": ["kettledown"] }, "game mode normal": { "mode": "NORMAL", "regions": "story" },
        """,
        items: "\"1000 gold\", \"30 ansel-shard\", \"2 hat\", \"1 coat\", \"1 crown\""
    )
{
    /// <summary>
    /// Must equal the id of the hero in the world text above.
    /// </summary>
    const int ansel = 8;

    Task<string?> Star(int star) => Refusal("unitUpgrade", $$"""{ "unitId": {{ansel}}, "targetStarLevel": {{star}} }""");

    Task<string?> Wear(int gear) => Refusal("equipGear", $$"""{ "unitId": {{ansel}}, "gearId": {{gear}} }""");

    Task<string?> Merge() => Refusal("mergeGear", $$"""{ "unitId": {{ansel}} }""");

    Task<string?> Unlock() => Refusal("unitUnlock", $$"""{ "unitId": {{ansel}} }""");

    /// <summary>
    /// Sets level and stars without paying, so the shards and gold counted at the end come from
    /// real calls alone. Index 1 is Ansel because hero 7 holds index 0, so this works only after
    /// Unlock. The null result lets it stand among the steps like an accepted call.
    /// </summary>
    Task<string?> Grow(int level, int stars)
    {
        Change(p => (p.unitInventory.content[1].level, p.unitInventory.content[1].starLevel) = (level, stars));
        return Task.FromResult<string?>(null);
    }

    [Fact]
    public async Task Heroes_are_unlocked_upgraded_and_equipped_in_this_order()
    {
        // The order carries the rules. The fifth star is sold before the gate is won, the sixth is
        // not. Only gear of the current tier fits, so the crown waits for the merge, and the merge
        // waits for both hat and coat. HEAD asks for level 96 and CHEST for 98, which is why he
        // grows twice before the coat goes on.
        await Live(
            ("a star for a stranger", () => Star(3), "UNIT_NOT_OWNED"),
            ("Ansel", Unlock, null),
            ("with two stars", async () => $"{(await player.Load())["unitInventory"]!["content"]![1]!["starLevel"]}", "2"),
            ("and Ansel again", Unlock, "UNIT_ALREADY_OWNED"),
            ("two stars at once", () => Star(4), "BAD_STAR"),
            ("a hat for a beginner", () => Wear(30), "GEAR_LOCKED"),
            ("practice", () => Grow(96, 4), null),
            ("a fifth star", () => Star(5), null),
            ("a hat before the gate", () => Wear(30), "GEAR_LOCKED"),
            ("a second row of stars before the gate", () => Star(6), "BATTLE_LOCKED"),
            ("the gate", () => Fight(GameConstants.gearsBattleId), null),
            ("the crown of the next tier", () => Wear(32), "GEAR_NOT_ALLOWED"),
            ("a hat", () => Wear(30), null),
            ("a second hat", () => Wear(30), "GEAR_NOT_ALLOWED"),
            ("a coat for older heroes", () => Wear(31), "BAD_LEVEL"),
            ("the next tier without it", Merge, "GEAR_NOT_COMPLETE"),
            ("practice", () => Grow(98, 5), null),
            ("the coat", () => Wear(31), null),
            ("the next tier", Merge, null),
            ("the crown", () => Wear(32), null),
            ("a tier after the last", Merge, "GEAR_NOT_COMPLETE"),
            ("practice", () => Grow(98, 9), null),
            ("the last star", () => Star(10), null),
            ("one after it", () => Star(11), "BAD_STAR")
        );
        // The one accepted merge cost 500 of the 1000 gold.
        Assert.Equal(500, await Purse(CurrencyEnum.GOLD));
        var left =
            from bag in (await player.Load())["inventoryManager"]!["itemInventories"]!.AsObject()
            from stack in bag.Value!["content"]!.AsArray()
            select ((int)stack!["itemId"]!, (int)stack["quantity"]!);
        // Pairs of item id and quantity; emptied stacks stay in the list with 0. Of the 30 shards,
        // 11 went on unlocking (1 + 10) and 2 on the stars bought by call, the fifth and the
        // tenth.
        Assert.Equal([(30, 1), (31, 0), (32, 0), (40, 30 - 11 - 2)], left.Order());
        // Others see what he has become.
        var seen = (await player.Profile())["units"]!.AsArray().Single(u => (int)u!["id"]! == ansel)!;
        // Tiers count from 0, so 1 is the second. The merge emptied the slots of hat and coat,
        // which leaves the crown alone on HEAD.
        Assert.Equal(
            (10, 98, 1, (int)SlotType.HEAD),
            ((int)seen["star"]!, (int)seen["lvl"]!, (int)seen["tier"]!, (int)seen["equippedSlots"]!.AsArray().Single()!)
        );
    }

    /// The temple lends Ansel the level of four others.
    [Fact]
    public async Task Gear_fits_a_hero_with_a_lent_level()
    {
        await Live(
            ("Ansel", Unlock, null),
            ("the gate", () => Fight(GameConstants.gearsBattleId), null),
            ("a hat", () => Wear(30), "GEAR_LOCKED")
        );
        Change(p =>
        {
            // Four heroes at 96 lend exactly 96: enough for the hat, two levels short of the coat.
            p.unitInventory.content.AddRange(Enumerable.Range(21, 4).Select(id => new AccountPlayerUnit { id = id, level = 96 }));
            p.accountCelestialTempleManager.slots[1] = new() { unitId = ansel };
        });
        await Live(("a hat", () => Wear(30), null), ("a coat for older heroes", () => Wear(31), "BAD_LEVEL"));
        // Gear stays open for who has worn some.
        Change(p => p.accountCelestialTempleManager.slots.Clear());
        // The loan is gone, yet the code is BAD_LEVEL and not GEAR_LOCKED as it was before the
        // first hat.
        Assert.Equal("BAD_LEVEL", await Wear(31));
    }

    [Fact]
    public async Task Several_heroes_are_upgraded_together_or_not_at_all()
    {
        // The batches name hero 8, so he must be owned first. He arrives with two stars, so they
        // ask for no new star.
        await Unlock();
        static string Batch(int level) =>
            $$"""{ "units": [{ "id": 7, "starLevel": 1, "level": 3 }, { "id": 8, "starLevel": 2, "level": {{level}} }] }""";
        await Live(
            ("up to a level that is too dear", () => Refusal("unit/update/batch", Batch(90)), "BAD_LEVEL"),
            ("up to one that is not", () => Refusal("unit/update/batch", Batch(2)), null)
        );
        // Two levels for hero 7 and one for hero 8, at 100 gold each.
        Assert.Equal(1000 - 3 * 100, await Purse(CurrencyEnum.GOLD));
        // The star comes first: it allows the level.
        Change(p => p.currencies[(int)CurrencyEnum.GOLD].currentValue = 5000);
        // Gold and shards must both suffice, so that only the order of star and level can decide.
        // Level 21 is above the 20 that one star allows and within the 25 of two.
        Change(p => p.inventoryManager.Get(server.Services.World.Catalogue.names.Find<ItemData>("dorabel-shard")!).quantity = 10);
        Assert.Null(await Refusal("unit/update/batch", """{ "units": [{ "id": 7, "starLevel": 2, "level": 21 }] }"""));
    }

    [Theory]
    [InlineData(1, 20)]
    [InlineData(2, 25)]
    public async Task Each_star_allows_twenty_levels(int stars, int highest)
    {
        // With plenty of gold, only the star limit can refuse a level.
        Change(p => (p.unitInventory.content[0].starLevel, p.currencies[(int)CurrencyEnum.GOLD].currentValue) = (stars, 10_000));
        Task<string?> Raise(int level) => Refusal("unitLevelUp", $$"""{ "unitId": 7, "targetLevel": {{level}} }""");
        // The tuple is evaluated from left to right: one level too many is refused first, then the
        // highest itself must still be accepted.
        Assert.Equal(("BAD_LEVEL", null), (await Raise(highest + 1), await Raise(highest)));
    }
}
