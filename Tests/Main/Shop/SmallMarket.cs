using Tarnwick.Engine;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.Network;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Network;

namespace Tarnwick.Tests.Main.Shop;

/// The real game with a few stalls, for gold, adverts and money.
public abstract class SmallMarket : OnlineGame
{
    public const int bread = 10,
        wish = 11,
        advert = 12,
        gems = 13,
        chest = 14,
        fair = 15,
        stall = 1;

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
            "store till": { "prices": { "gems": 1, "chest": 5 } },

            "offer bread": { "id": 10, "prefabs": [{}], "maxPull": 2, "cost": { "kind": "items", "costs": ["100 gold"] }, "loots": ["10 hard"] },
            "offer wish": { "id": 11, "prefabs": [{}], "activeRefreshTime": 30, "cost": { "kind": "items", "free": true }, "loots": ["2 nap"] },
            "offer advert": {
                "id": 12, "prefabs": [{}], "loots": ["5 gold"],
                "cost": { "kind": "ad", "placementId": "ad", "mediationAdIds": { "androidAdId": "ad", "trackingName": "an_ad" }, "useLimit": 3, "refreshTimeUnit": "PER_HOUR", "refreshTime": 1 },
            },
            "offer gems": { "id": 13, "prefabs": [{}], "cost": { "kind": "money", "IAPId": "gems", "androidItemId": "gems" }, "loots": ["100 paid"] },
            "offer chest": { "id": 14, "prefabs": [{}], "maxPull": 1, "cost": { "kind": "money", "IAPId": "chest", "androidItemId": "chest" }, "loots": ["500 paid", "100 paid"] },
            "offer fair": { "id": 15, "prefabs": [{}], "maxPull": 1, "promoType": "SCHEDULED", "promo": { "kind": "scheduled", "schedulerId": 51 }, "cost": { "kind": "items", "costs": ["1 gold"] }, "loots": ["1 hard"] },
            "shop section stall": { "id": 1, "offers": ["bread", "wish", "advert", "gems", "chest", "fair"] },
            "shop tab all": { "sections": ["stall"] },
            "shop market": { "tabs": ["all"] },
            "timetable year": { "opens": { "offer fair": "every day" } },

            "battle first": { "id": 3, "enemy1": { "unit": "gnaw" } },
            "region kettledown": { "id": 2, "battles": ["battle first"] },
            "region list story": { "regions": ["kettledown"] },
            "game mode normal": { "mode": "NORMAL", "regions": "story" },
        }
        """;

    protected readonly Robot robot = new() { Rest = static () => Thread.Sleep(1) };

    protected override void Publish(string revision) =>
        SmallWorld.Publish(Path.Combine(folder, "published"), "5a1e5a1e5a1e", SmallWorld.Heroes, Stalls);

    protected static ShopManager Shop => ShopManager.instance!;

    protected static ShopData Offer(int id) => GameDataManager.Current!.GetShopDataList()[id];

    protected static long Purse(CurrencyEnum currency) => UserInfo.Get().CurrencyManager.GetAccountCurrency(currency).currentValue;

    protected static bool IsCalm => NetworkHelper.instance!.IsIdle && MenuManager.instance?.ActivePopup == null;

    /// As a stall does when the player has agreed.
    protected static ShopPurchase Buy(int id)
    {
        var purchase = new ShopPurchase();
        purchase.Init(Offer(id), stall);
        purchase.OnPurchaseConfirmed();
        return purchase;
    }

    /// Presses "OK" on whatever the player is told, and says what that was.
    protected List<string> HearOut()
    {
        List<string> told = [];
        for (var calm = 0; calm < 20; calm++)
        {
            Frames(1);
            if (!NetworkHelper.instance!.IsIdle)
                calm = 0;
            if (MenuManager.instance?.ActivePopup is not { } popup || !popup.CanClickToClose() && popup is not GenericErrorPopup)
                continue;
            calm = 0;
            if (popup is GenericErrorPopup error)
            {
                told.Add(error.description.text);
                error.OnOk();
            }
            else
            {
                told.Add(popup.GetType().Name);
                popup.OnReturnButton();
            }
            Frames(30);
        }
        return told;
    }
}
