using Tarnwick.Records;
using Xunit;

namespace Tarnwick.Tests.Server;

/// What becomes of rewards that are neither money nor things. Little games give them.
public sealed class PresentTests()
    : SmallServer(
        """
        "shard ansel-shard": { "id": 40, "hero": "ansel" }, "hero ansel": { "id": 8, "shard": "ansel-shard", "numShardsReplacement": 20 },
        "hero item ansel-card": { "id": 41, "hero": "ansel" }, "idle hours nap": { "id": 42, "resources": "gold" },
        "max currency pail": { "id": 43, "currencyType": "MILK", "addedMaxValue": 50 },
        "offer parcel": { "id": 44, "cost": { "kind": "items", "free": true }, "loots": ["3 milk", "1 nap"] }, "shop item basket": { "id": 45, "shopData": "parcel" },
        "minigame first": { "id": 81, "loots": ["2 ansel-card"] }, "minigame second": { "id": 82, "loots": ["3 ansel-card"] },
        "minigame third": { "id": 83, "loots": ["2 nap"] }, "minigame fourth": { "id": 84, "loots": ["2 pail"] }, "minigame fifth": { "id": 85, "loots": ["2 basket"] },
        """,
        levels: "{ \"id\": 1, \"currenciesMax\": { \"CurrencyEnum.MILK\": 100 } }",
        idle: "{ \"id\": 1, \"loots\": [{ \"itemType\": 1, \"itemId\": 1, \"quantity\": 60, \"timeUnit\": \"PER_HOUR\" }] }"
    )
{
    [Fact]
    public async Task Cards_naps_pails_and_baskets_become_what_they_promise()
    {
        async Task<string> Play(int game)
        {
            await Ask("endMinigame", $$"""{ "minigameId": {{game}} }""");
            var own = server.Services.LoadAccount(long.Parse(player.Account))!.player;
            var shards = own.inventoryManager.Get(server.Services.World.Catalogue.names.Find<ItemData>("ansel-shard")!).quantity;
            var milk = own.currencies[(int)CurrencyEnum.MILK];
            return $"{own.unitInventory.content.Count} heroes, {shards} shards, {own.currencies[(int)CurrencyEnum.GOLD].currentValue} gold, "
                + $"{milk.currentValue} of {milk.GetMaxValue()} milk";
        }
        // The first card unlocks the hero; others are worth shards.
        Assert.Equal("2 heroes, 20 shards, 1000 gold, 0 of 100 milk", await Play(81));
        Assert.Equal("2 heroes, 80 shards, 1000 gold, 0 of 100 milk", await Play(82));
        Assert.Equal("2 heroes, 80 shards, 1120 gold, 0 of 100 milk", await Play(83));
        Assert.Equal("2 heroes, 80 shards, 1120 gold, 0 of 200 milk", await Play(84));
        Assert.Equal("2 heroes, 80 shards, 1240 gold, 6 of 200 milk", await Play(85));
    }
}
