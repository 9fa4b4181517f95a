/*
 * Holds a small set of game records as text and publishes it to a folder as downloadable content.
 * The two constants form one world: the places name the hero, enemy, currency and skill that the
 * heroes' text defines, so they are loaded together. Publish feeds the texts to one ContentLoader,
 * stops at a load error, packs the result into a bundle and then writes the catalogue, the hash
 * file and the pointer to the current revision. Each later file depends on an earlier one, so the
 * order of the writes matters.
 */
using System.Security.Cryptography;
using System.Text;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Tests.Main.Network;

/// One hero, two battles and a purse: enough for a player and a server.
public static class SmallWorld
{
    /// <summary>
    /// Records point to each other by the name after their kind: "ai": "clever" in the hero leads
    /// to "ai clever", and "shard": "dorabel-shard" to "shard dorabel-shard". A renamed record must
    /// be renamed wherever it is mentioned, in the other text too. Tests look the hero up by its id
    /// 7.
    /// </summary>
    public const string Heroes = """
        {
            "currency gold": { "id": 1, "currencyType": "GOLD", "txtSprite": "gold", "nameLoca": "GOLD" },
            "currency milk": { "id": 2, "currencyType": "MILK", "txtSprite": "milk" },
            "currency hard": { "id": 3, "currencyType": "HARD", "txtSprite": "gem" },

            "skill bonk": { "moveToTarget": true, "effects": [{ "effect": { "type": "Damage", "dynamicValue": 1, "dynamicStat": "Attack" } }] },
            "skill mend": { "effects": [{ "effect": { "type": "Heal", "target": "SelectedAlly", "dynamicValue": 0.5 } }], "coolDown": 2, "initialCoolDown": 1 },
            "skill mend-2": { "effects": [{ "effect": { "type": "Heal", "target": "SelectedAlly", "dynamicValue": 0.7 } }] },
            "skill roar": { "effects": [{ "effect": { "type": "Damage", "target": "AllEnnemyTeam", "dynamicValue": 2 } }, { "chance": 35, "effect": "sting" }] },
            "skill thick-skin": { "effects": [{ "effect": { "type": "HpBuff", "category": "Passive", "target": "Self", "dynamicValue": 0.1, "duration": 100 } }] },
            "effect sting": { "type": "Poison", "category": "Debuff", "dynamicValue": 0.2, "duration": 3, "nameLoca": "STING" },

            "ai clever": {
                "rules": [
                    { "action": "LaunchUltimate", "target": "LowestCurrentHp", "conditions": ["UltimateGaugeFull"] },
                    "LaunchActionA LowestCurrentHp",
                ],
            },

            "shard dorabel-shard": { "hero": "dorabel" },
            "hero dorabel": {
                "id": 7, "nameLoca": "DORABEL", "unitNameReference": "dorabel", "classes": "Defender", "races": "Royal", "rarity": "EPIC", "shard": "dorabel-shard", "ai": "clever",
                "skills": {
                    "actions": [["bonk"], ["mend", "mend-2"], ["bonk"], ["bonk"], ["bonk"]],
                    "ultimate": ["roar", "roar"],
                    "passives": [["thick-skin"], ["thick-skin"], ["thick-skin"]],
                },
                "segments": {
                    "health": [[100, 290], [300, 690], [1, 1], [1, 1], [1, 1], [1, 1], [1, 1], [1, 1], [1, 1], [1, 1]],
                    "attack": [[10, 29], [30, 69], [1, 1], [1, 1], [1, 1], [1, 1], [1, 1], [1, 1], [1, 1], [1, 1]],
                },
            },
            "enemy gnaw": { "unitNameReference": "gnaw", "classes": "Attacker", "races": "Monster", "actionSkills": ["bonk", "mend"], "passiveSkill": "thick-skin", "ultimateSkill": "roar", "ai": "clever" },
        }
        """;

    /// <summary>
    /// Tests count on these amounts. A guest starts with "1000 gold", which is the 1000 that they
    /// expect in the client and on the server after the first login. Gold, gnaw, dorabel and
    /// thick-skin come from the other text, so this one does not stand alone.
    /// </summary>
    public const string Places = """
        {
            "game tarnwick": {
                "playerLevelJson": { "list": [
                    { "id": 1, "currenciesMax": { "CurrencyEnum.ENERGY": 20 }, "upgrade": { "upgradePlayerXP": 100 } },
                    { "id": 2, "upgrade": { "rewards": ["500 gold"] } },
                ] },
                "unitLevelingCostJson": { "list": [["1 gold"], ["100 gold"], ["100 gold"], ["100 gold"], ["100 gold"]] },
                "unitUpgradingCostJson": { "list": [{ "quantity": 1 }, { "quantity": 10 }] },
                "idleModeJson": { "list": [] },
                "starts": ["guest", "generous"],
            },
            "start guest": { "heroes": [{ "unitData": "dorabel" }], "items": ["1000 gold", "5 spoon"] },
            "currency experience": { "id": 5, "currencyType": "PLAYER_XP" },
            "start generous": { "heroes": [{ "unitData": "dorabel" }], "items": ["500000 gold"] },
            "gear spoon": { "id": 420 },
            "gear ladle": { "id": 421, "recipe": { "ingredients": ["1 spoon"], "costs": ["400 gold"] } },
            "battle first": { "id": 3, "enemy1": { "unit": "gnaw" }, "loots": ["50 gold"], "costs": ["10 gold"] },
            "battle second": { "id": 4, "enemy1": { "unit": "gnaw", "hp": 40, "attack": 1 }, "loots": ["70 gold"] },
            "region kettledown": { "id": 2, "battles": ["battle first", "battle second"] },
            "region list story": { "regions": ["kettledown"] },
            "game mode normal": { "mode": "NORMAL", "regions": "story" },
            "blessing luck": { "skill": "thick-skin" },
            "blessing might": { "skill": "thick-skin" },
            "blessing calm": { "skill": "thick-skin" },
            "castle tower": { "id": 1, "blessingList": ["luck", "might", "calm"], "battlesGivingBlessings": "Standard", "floors": ["cellar"] },
            "timetable year": { "opens": { "castle tower": "every Monday" } },
            "castle floor cellar": { "mapString": "s bb b E", "lootEndChest": ["100 gold"], "battles": [{ "loots": ["30 gold"] }, {}, {}] },
        }
        """;

    /// Publishes it as the content pipeline would.
    public static void Publish(string target, string revision) => Publish(target, revision, Heroes, Places);

    /// The same with other records.
    public static void Publish(string target, string revision, params string[] files)
    {
        // Does nothing if the folder is there already, so a second revision can be published
        // beside the first.
        Directory.CreateDirectory(target);
        // One counter serves all texts of a call, so no two records get the same number from it.
        // It begins at 1000, above the ids written in the two texts, of which 421 is the highest,
        // and it begins there again with each call.
        var ids = 1000;
        var loader = new ContentLoader { GiveId = (_, _) => ids++ };
        foreach (var (i, file) in files.Index())
            loader.Add($"file {i}", Encoding.UTF8.GetBytes(file));
        // Comes after the last Add, because a record may name one from a later text.
        loader.Load();
        // Only the first error is reported. It is thrown before anything is written, so a faulty
        // text leaves the revision that was current in place.
        if (loader.Errors.Count > 0)
            throw new InvalidDataException(loader.Errors[0].ToString());
        // The bundle must be on disk before the catalogue is built, since its length and its
        // SHA-256 are taken from the finished file. The name contains the revision, so two
        // revisions do not overwrite each other.
        var bundle = Path.Combine(target, $"data-{revision}.bundle");
        Bundle.Write(bundle, [("catalogue", loader.Pack())]);
        var list = new Catalogue
        {
            Revision = revision,
            Bundles =
            [
                new(
                    $"data-{revision}.bundle",
                    new FileInfo(bundle).Length,
                    Convert.ToHexStringLower(SHA256.HashData(File.ReadAllBytes(bundle))),
                    ["data", "all"]
                ),
            ],
            Assets = new() { ["catalogue"] = 0 },
        };
        File.WriteAllBytes(Path.Combine(target, $"catalog_{revision}.json"), list.Write());
        File.WriteAllText(Path.Combine(target, $"catalog_{revision}.hash"), revision);
        // Written last: when this file names the revision, the bundle, the catalogue and the hash
        // file of that revision are complete.
        File.WriteAllText(Path.Combine(target, "current"), "A-" + revision);
    }
}
