using System.Security.Cryptography;
using System.Text;
using Tarnwick.Engine;
using Tarnwick.Main.Data;
using Xunit;

namespace Tarnwick.Tests.Main.Network;

/// One hero, two battles and a purse: enough for a player and a server.
public static class SmallWorld
{
    const string Places = """
        {
            "game tarnwick": {
                "playerLevelJson": { "list": [{ "id": 1, "currenciesMax": { "CurrencyEnum.ENERGY": 20 } }] },
                "unitLevelingCostJson": { "list": [["1 gold"], ["100 gold"], ["100 gold"], ["100 gold"], ["100 gold"]] },
                "unitUpgradingCostJson": { "list": [{ "quantity": 1 }, { "quantity": 10 }] },
                "idleModeJson": { "list": [] },
                "starts": ["guest"],
            },
            "start guest": { "heroes": [{ "unitData": "dorabel" }], "items": ["1000 gold"] },
            "battle first": { "id": 3, "enemy1": { "unit": "gnaw" }, "loots": ["50 gold"], "costs": ["10 gold"] },
            "battle second": { "id": 4, "enemy1": { "unit": "gnaw" }, "loots": ["70 gold"] },
            "region kettledown": { "id": 2, "battles": ["battle first", "battle second"] },
            "region list story": { "regions": ["kettledown"] },
            "game mode normal": { "mode": "NORMAL", "regions": "story" },
            "blessing luck": { "skill": "thick-skin" },
            "blessing might": { "skill": "thick-skin" },
            "blessing calm": { "skill": "thick-skin" },
            "castle tower": { "id": 1, "blessingList": ["luck", "might", "calm"], "battlesGivingBlessings": "Standard", "floors": ["cellar"] },
            "castle floor cellar": { "mapString": "s bb b E", "lootEndChest": ["100 gold"], "battles": [{ "loots": ["30 gold"] }, {}, {}] },
        }
        """;

    /// Publishes it as the content pipeline would.
    public static void Publish(string target, string revision)
    {
        Directory.CreateDirectory(target);
        var ids = 1000;
        var loader = new ContentLoader { GiveId = (_, _) => ids++ };
        loader.Add("heroes", Encoding.UTF8.GetBytes(Data.World.Heroes));
        loader.Add("places", Encoding.UTF8.GetBytes(Places));
        loader.Load();
        Assert.Empty(loader.Errors);
        var bundle = Path.Combine(target, $"data-{revision}.bundle");
        Bundle.Write(bundle, [("catalogue", loader.Pack())]);
        var list = new Catalogue
        {
            Revision = revision,
            Bundles = [new($"data-{revision}.bundle", new FileInfo(bundle).Length, Convert.ToHexStringLower(SHA256.HashData(File.ReadAllBytes(bundle))), ["start", "data", "all"])],
            Assets = new() { ["catalogue"] = 0 },
        };
        File.WriteAllBytes(Path.Combine(target, $"catalog_{revision}.json"), list.Write());
        File.WriteAllText(Path.Combine(target, $"catalog_{revision}.hash"), revision);
        File.WriteAllText(Path.Combine(target, "current"), "A-" + revision);
    }
}
