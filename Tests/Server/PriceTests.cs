/*
 * Goes through requests that cost something and checks each price from both sides. Free actions
 * come first, so that the later ones have to be paid for and are possible at all. For each case
 * the loop sets the player's stock one short of each part of the price in turn and expects a
 * refusal, then sets it exactly and expects success with nothing left. Hold and Held write and
 * read that stock, and Item finds the thing behind a name.
 */
using Tarnwick.Records;
using Xunit;

namespace Tarnwick.Tests.Server;

/// Everything that has a price, in one small world. Tilda, whom nobody has to unlock, wears a coat; the first niche of the temple rests.
public sealed class PriceTests()
    : SmallServer(
        """
        "shard ansel-shard": { "id": 40, "hero": "ansel" }, "hero ansel": { "id": 8, "initialStarLevel": 2, "shard": "ansel-shard" },
        "hero tilda": { "id": 9, "shard": "ansel-shard", "gearSet": "set" },
        "gear hat": { "id": 30, "slotType": "HEAD", "conversion": { "type": "CRUSH", "item": "hard", "amount": 5 } },
        "gear coat": { "id": 31, "slotType": "CHEST" }, "gear tea": { "id": 32 },
        "gear ladle": { "id": 33, "recipe": { "ingredients": ["2 hat"], "costs": ["400 gold"] } },
        "gear tier first": { "slots": ["HEAD 1", "CHEST 1"], "costToNext": ["500 gold", "3 tea"] }, "gear tier second": { "slots": ["HEAD 1"] },
        "gear set set": { "gears": [{ "tier": "first", "slots": ["HEAD hat", "CHEST coat"] }, { "tier": "second", "slots": ["HEAD hat"] }] },
        "conversion costs prices": { "costsPerType": [["100 gold"], []] },
        "temple temple": {
            "slots": [{ "id": 1 }, { "id": 2, "costs": ["20 gold"], "hardCosts": ["6 hard"] }, { "id": 3, "costs": ["30 gold"], "hardCosts": ["5 hard"] }],
            "refreshCost": ["50 gold"],
        },
        "offer sack": { "id": 21, "prefabs": [{}], "cost": { "kind": "items", "costs": ["3 gold", "2 hat"] }, "loots": ["1 milk"] },
        "mirror mode glass": { "mode": "MIRROR", "numPlaysPerDay": 11, "numInstantFightPossible": [1, 10] },
        "battle mirror": { "id": 3, "mode": "MIRROR", "battleModeConfig": "glass", "enemy1": { "unit": "gnaw" }, "costs": ["10 gold", "1 hat"] },
        "region glassmere": { "id": 2, "mode": "MIRROR", "battles": ["battle mirror"] },
        "game mode mirror": { "mode": "MIRROR", "regions": ["glassmere"], "instantReplayConfig": { "instantReplayCostsLists": [["20 hard"]] } },
        "castle tower": { "id": 1, "floors": ["cellar"], "regenUnitsItemData": "tea", "freeRegenTimer": 60 },
        "castle floor cellar": { "mapString": "s b E", "battles": [{}, {}, {}] },
        "timetable year": { "opens": { "castle tower": "every Monday" } },
        """,
        items: "\"10 gold\", \"1 hat\"",
        game: "\"linkedLvlData\": \"temple\", \"conversionCosts\": \"prices\","
    )
{
    [Fact]
    public async Task A_price_is_taken_exactly_and_nothing_is_sold_for_less()
    {
        // Tilda gets her coat here because the next tier asks for coat and hat, and the hat is put
        // on by a later case. The niche's rest ends at the largest possible time, so it can't run
        // out by itself before somebody pays for it.
        Change(p =>
        {
            p.unitInventory.content.Add(
                new()
                {
                    id = 9,
                    level = 5,
                    equippedSlots = { SlotType.CHEST },
                }
            );
            p.accountCelestialTempleManager.slots[1] = new() { refreshEndTime = long.MaxValue };
        });
        // These use up what is free: the first name and the first tea. The victory and the castle
        // also prepare the cases below, which replay battle 3 and drink in castle 1.
        await Live(
            ("the first name is free", () => Refusal("changeName", """{ "newName": "Wren" }"""), null),
            ("a victory in the mirror", () => Fight(3), null),
            ("the castle", () => Refusal("castle/startCastle", """{ "castleId": 1 }"""), null),
            ("the free tea", () => Refusal("castle/usePotion", """{ "castleId": 1 }"""), null)
        );
        (string What, string Path, string Body, string Price)[] cases =
        [
            ("another name", "changeName", """{ "newName": "Robin" }""", "200 hard"),
            ("two levels", "unitLevelUp", """{ "unitId": 7, "targetLevel": 3 }""", "200 gold"),
            ("a star", "unitUpgrade", """{ "unitId": 7, "targetStarLevel": 2 }""", "10 dorabel-shard"),
            ("a hero", "unitUnlock", """{ "unitId": 8 }""", "11 ansel-shard"),
            ("two heroes", "unit/update/batch", """{ "units": [{ "id": 7, "level": 4 }, { "id": 8, "level": 3 }] }""", "300 gold"),
            ("a ladle", "craftGear", """{ "itemId": 33 }""", "2 hat, 400 gold"),
            ("a hat", "equipGear", """{ "unitId": 9, "gearId": 30 }""", "1 hat"),
            ("the next tier", "mergeGear", """{ "unitId": 9 }""", "500 gold, 3 tea"),
            ("twelve hats for gems", "item/exchange", """{ "itemId": 30, "quantity": 12 }""", "12 hat, 100 gold"),
            ("a niche", "celestial/slot/unlock", """{ "slotId": 2 }""", "20 gold"),
            ("a niche for gems", "celestial/slot/unlock", """{ "slotId": 3, "useGems": true }""", "5 hard"),
            ("a niche that need not rest", "celestial/slot/refresh", """{ "slotId": 1 }""", "50 gold"),
            ("an offer", "gacha", """{ "shopId": 21, "listId": -1 }""", "3 gold, 2 hat"),
            ("tea", "castle/usePotion", """{ "castleId": 1 }""", "1 tea"),
            ("a battle", "startBattle", """{ "battleId": 3, "unitIds": [7] }""", "10 gold, 1 hat"),
            ("ten battles at once", "instantReplay", """{ "battleId": 3, "countReplayId": 1 }""", "100 gold, 10 hat"),
            ("another round of them", "instantReplayRefresh", """{ "battleId": 3 }""", "20 hard"),
        ];
        foreach (var (what, path, body, price) in cases)
        {
            // Turns "2 hat, 400 gold" into amounts by name.
            var parts = price.Split(", ").Select(p => p.Split(' ')).ToDictionary(p => p[1], p => long.Parse(p[0]));
            // For "2 hat, 400 gold" this tries 1 hat with 400 gold and then 2 hats with 399. The
            // same request has to succeed afterwards, so a refused one must not have moved the
            // account on.
            foreach (var missing in parts.Keys)
            {
                Hold(parts.ToDictionary(p => p.Key, p => p.Key == missing ? p.Value - 1 : p.Value));
                Assert.Equal((what, missing, true), (what, missing, (await Refusal(path, body))?.Contains("NOT_ENOUGH") == true));
            }
            Hold(parts);
            Assert.Equal((what, null), (what, await Refusal(path, body)));
            // The stock was exactly the price, so zero is left if each part was taken in full.
            Assert.Equal((what, 0), (what, parts.Keys.Sum(Held)));
        }
    }

    // Sets the named amounts and doesn't add to them. Things that aren't named keep what earlier
    // cases left.
    void Hold(Dictionary<string, long> amounts) =>
        Change(p =>
        {
            foreach (var (name, amount) in amounts)
                if (Item(name) is CurrencyItemData purse)
                    p.currencies[(int)purse.currencyType].currentValue = amount;
                else
                    p.inventoryManager.Get(Item(name)).quantity = amount;
        });

    long Held(string name)
    {
        // Loaded anew each time, so it sees what the request has saved.
        var owner = server.Services.LoadAccount(long.Parse(player.Account))!.player;
        return Item(name) is CurrencyItemData purse
            ? owner.currencies[(int)purse.currencyType].currentValue
            : owner.inventoryManager.Get(Item(name)).quantity;
    }

    // The name must be in the catalogue, either from the text above or from what SmallServer
    // brings along, such as gold, hard and dorabel-shard.
    ItemData Item(string name) => server.Services.World.Catalogue.names.Find<ItemData>(name)!;
}
