/*
 * Holds a small game content as text and publishes it as files in the form that a client
 * downloads. Heroes is the base, to which either Places or Stalls is added; those two define some
 * of the same records and are not meant to be joined. The overloads of Publish lead into each
 * other: additions are put into the text, the text is loaded and packed, and the last one writes
 * the bundle, the catalogue and finally the pointer to the current revision.
 */
using System.Security.Cryptography;
using System.Text;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Tests.Client;

/// The content of a small world: one hero, two battles and a purse.
public static class SmallWorld
{
    /// <summary>
    /// Each key is a kind and a name, and records refer to each other by name, such as
    /// \"dorabel-shard\" or \"clever\". PlayerFixture.Twin cuts this text at the shard and at the
    /// enemy gnaw and replaces the id 7, so their order, spelling and spacing have to stay.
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
    /// The amounts are matched to each other: a guest's 1000 gold and 5 spoons are enough for two
    /// ladles at 400 gold and one spoon each, and the first battle gives 50 gold for 10. Publish
    /// searches this text for \"starts\" and for the castle's line in the timetable, so both have
    /// to keep their exact form.
    /// </summary>
    public const string Places = """
        {
            "game tarnwick": {
                "playerLevelJson": { "list": [
                    { "id": 1, "currenciesMax": { "CurrencyEnum.ENERGY": 20 }, "upgrade": { "upgradePlayerXP": 100, "rewards": ["500 gold"] } },
                    { "id": 2, "upgrade": {} },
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
            "gear ladle": { "id": 421, "nameLoca": "LADLE", "recipe": { "ingredients": ["1 spoon"], "costs": ["400 gold"] } },
            "battle first": { "id": 3, "enemy1": { "unit": "gnaw" }, "loots": ["50 gold"], "costs": ["10 gold"] },
            "battle second": { "id": 4, "enemy1": { "unit": "gnaw", "hp": 40, "attack": 1 }, "enemy2": { "unit": "gnaw", "hp": 40, "attack": 1 }, "loots": ["70 gold"] },
            "region kettledown": { "id": 2, "battles": ["battle first", "battle second"] },
            "region list story": { "regions": ["kettledown"] },
            "game mode normal": { "mode": "NORMAL", "regions": "story" },
            "minigame nap": { "id": 8, "unlockCondition": { "item": "ladle", "unlockText": "MINIGAME_UNLOCK_HERO" }, "loots": ["25 gold"] },
            "minigame song": { "id": 9, "unlockCondition": { "hero": "dorabel" }, "loots": ["25 gold"] },
            "picture crown": { "id": 12, "objectives": [{ "type": "UP_PLAYER_LEVEL", "goal": 2 }] },
            "blessing luck": { "skill": "thick-skin" },
            "blessing might": { "skill": "thick-skin" },
            "blessing calm": { "skill": "thick-skin" },
            "castle tower": { "id": 1, "blessingList": ["luck", "might", "calm"], "battlesGivingBlessings": "Standard", "floors": ["cellar"] },
            "timetable year": { "opens": { "castle tower": "every Monday" } },
            "castle floor cellar": { "mapString": "s bb b E", "lootEndChest": ["100 gold"], "battles": [{ "loots": ["30 gold"] }, {}, {}] },
        }
        """;

    /// Instead of places: a market that sells for gold, adverts and money.
    public const string Stalls = """
        {
            "game tarnwick": {
                "playerLevelJson": { "list": [{ "id": 1 }] }, "unitLevelingCostJson": { "list": [["1 gold"]] }, "unitUpgradingCostJson": { "list": [{ "quantity": 1 }] },
                "idleModeJson": { "list": [{ "id": 1, "loots": [{ "itemType": 1, "itemId": 1, "quantity": 120, "timeUnit": "PER_HOUR" }] }] },
                "starts": ["guest"], "shopMenuList": ["market"],
            },
            "start guest": { "heroes": [{ "unitData": "dorabel" }], "items": ["1000 gold"] },
            "currency paid": { "id": 4, "currencyType": "HARD_PAID", "txtSprite": "gem", "nameLoca": "GEMS" },
            "idle hours nap": { "id": 20, "resources": "gold" },
            "hero item dorabel-card": { "hero": "dorabel" },
            "store till": { "weekly": 1000, "prices": { "gems": 1, "chest": 5, "castle": 1000 } },

            "offer bread": { "id": 10, "prefabs": [{}], "maxPull": 2, "cost": { "kind": "items", "costs": ["100 gold"] }, "loots": ["10 hard"] },
            "offer wish": { "id": 11, "prefabs": [{}], "activeRefreshTime": 30, "cost": { "kind": "items", "free": true }, "loots": ["2 nap"] },
            "offer advert": {
                "id": 12, "prefabs": [{}], "loots": ["5 gold"],
                "cost": { "kind": "ad", "placementId": "ad", "mediationAdIds": { "androidAdId": "ad", "trackingName": "an_ad" }, "useLimit": 3, "refreshTimeUnit": "PER_HOUR", "refreshTime": 1 },
            },
            "offer gems": { "id": 13, "prefabs": [{}], "cost": { "kind": "money", "IAPId": "gems", "androidItemId": "gems" }, "loots": ["100 paid"] },
            "offer chest": { "id": 14, "prefabs": [{}], "maxPull": 1, "cost": { "kind": "money", "IAPId": "chest", "androidItemId": "chest" }, "loots": ["500 paid", "100 paid"] },
            "offer fair": { "id": 15, "prefabs": [{}], "maxPull": 1, "promoType": "SCHEDULED", "promo": { "kind": "scheduled", "schedulerId": 51 }, "cost": { "kind": "items", "costs": ["1 gold"] }, "loots": ["1 hard"] },
            "offer gift": { "id": 16, "prefabs": [], "cost": { "kind": "items", "free": true }, "loots": ["100 gold"] },
            "offer thanks": { "id": 17, "prefabs": [{}], "promoType": "UNLOCK", "promo": { "kind": "unlock", "unlockId": 1, "battle": "first" }, "cost": { "kind": "items", "costs": ["1 gold"] }, "loots": ["1 hard"] },
            "offer relic": { "id": 18, "prefabs": [{}], "cost": { "kind": "items", "costs": ["1 gold"] }, "loots": ["1 hard"] },
            "offer pearl": { "id": 19, "prefabs": [{}], "cost": { "kind": "items", "costs": ["5000 gold"] }, "loots": ["1 hard"] },
            "shop section stall": { "id": 1, "offers": ["bread", "wish", "advert", "gems", "chest", "fair", "gift", "thanks", "pearl"] },
            "shop section cellar": { "id": 2, "requiredBattleId": 3, "offers": ["relic"] },
            "offer old-wish": { "id": 20, "prefabs": [{}], "activeRefreshTime": 30, "cost": { "kind": "items", "free": true }, "loots": ["1 gold"] },
            "shop section attic": { "isUsed": false, "offers": ["old-wish"] },
            "shop tab all": { "sections": ["stall", "cellar"] },
            "shop market": { "tabs": ["all"] },
            "timetable year": { "opens": { "offer fair": "every day" } },

            "battle first": { "id": 3, "enemy1": { "unit": "gnaw" } },
            "region kettledown": { "id": 2, "battles": ["battle first"] },
            "region list story": { "regions": ["kettledown"] },
            "game mode normal": { "mode": "NORMAL", "regions": "story" },
        }
        """;

    /// Publishes the world in the form of the content pipeline.
    public static void Publish(string target, string revision) => Publish(target, revision, Heroes, Places);

    /// Additions of a test: records, what the calendar opens instead of the castle, and fields of the game's own record.
    public sealed record More(string Records, string? Opens = null, string? Game = null);

    /// Revisions are identified by their names, so another world needs another one.
    public static void Publish(string target, string revision, More more)
    {
        // Replace gives a new string, so the constant is the same for the next test.
        var places = Places;
        // The text replaces the whole entry, key and time together. If the entry were not found,
        // Replace would change nothing and give no error.
        if (more.Opens != null)
            places = places.Replace("\"castle tower\": \"every Monday\"", more.Opens);
        // The fields are put before \"starts\" and the comma is added here, so Game must not end
        // with one.
        if (more.Game != null)
            places = places.Replace("\"starts\":", more.Game + ", \"starts\":");
        // The heroes are left out because they are the same for each world of this kind.
        var hash = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(places + more.Records)));
        // The published revision is not the one that was passed: it has its first 4 characters and
        // 8 of the hash, 12 in all. A revision of less than 4 characters fails. The same additions
        // lead to the same name, so publishing them again overwrites the same files.
        Publish(target, revision[..4] + hash[..8], Heroes, places, more.Records);
    }

    public static void Publish(string target, string revision, params string[] files)
    {
        // Counting starts again at 1000 with each call, so ids do not depend on what was published
        // before.
        var ids = 1000;
        var loader = new ContentLoader { GiveId = (_, _) => ids++ };
        foreach (var (i, file) in files.Index())
            loader.Add($"file {i}", Encoding.UTF8.GetBytes(file));
        // The returned content is not needed here. The call is made for the errors it collects and
        // for what Pack then writes.
        loader.Load();
        // Stops before anything is written, so a world with mistakes leaves the target as it was.
        // Only the first error is told.
        if (loader.Errors.Count > 0)
            throw new InvalidDataException(loader.Errors[0].ToString());
        Publish(target, revision, loader.Pack());
    }

    public static void Publish(string target, string revision, byte[] catalogue)
    {
        Directory.CreateDirectory(target);
        // The final name contains the checksum, which is known only once the file is complete, so
        // it is first written under another name.
        var bundle = Path.Combine(target, "new");
        Bundle.Write(bundle, [("catalogue", catalogue)]);
        // Both are taken from the finished file and not from the catalogue's bytes, since they
        // have to describe the bundle as it is downloaded.
        var (sum, length) = (Convert.ToHexStringLower(SHA256.HashData(File.ReadAllBytes(bundle))), new FileInfo(bundle).Length);
        var name = BundleInfo.NameFor("data-" + revision, sum);
        // Overwrites, because the same content published twice under one revision gets the same
        // name.
        File.Move(bundle, Path.Combine(target, name), overwrite: true);
        var list = new Catalogue
        {
            Revision = revision,
            Bundles = [new(name, length, sum, ["data", "all"])],
            Assets = new() { ["catalogue"] = 0 },
        };
        File.WriteAllBytes(Path.Combine(target, $"catalog_{revision}.json"), list.Write());
        // Contains the revision itself and not a checksum, in spite of the ending.
        File.WriteAllText(Path.Combine(target, $"catalog_{revision}.hash"), revision);
        // Written last: whoever follows this pointer finds the bundle and the catalogue of the
        // revision already in place. Publishing another revision leaves the older files there and
        // only moves the pointer.
        File.WriteAllText(Path.Combine(target, "current"), "A-" + revision);
    }
}
