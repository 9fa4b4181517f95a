using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Main.Screens;

/// Offers for gold, adverts and money, and the search for things that they contain.
public sealed class MarketTests : ScreenGame
{
    protected override void Publish(string revision) =>
        SmallWorld.Publish(
            Path.Combine(folder, "published"),
            "5a1e5a1e5a1f",
            SmallWorld.Heroes,
            SmallWorld
                .Stalls.Replace("\"shop section stall\": {", "\"shop section stall\": { \"prefab\": \"shop/large\",")
                .Replace("\"weekly\": 1000", "\"weekly\": 1000, \"priceLoca\": \"{0} nuts\"")
                .Replace("\"prefabs\": [{}]", "\"prefabs\": [{ \"available\": \"shop/offer\", \"soldOut\": \"shop/offer-sold\" }]")
        );

    [Fact]
    public void The_market_and_its_offers_read_as_in_their_book()
    {
        Begin();
        var content = GameDataManager.Current!;
        ShopData Offer(int id) => content.GetShopDataList()[id];
        Until(() => ShopManager.instance!.IsIAPDataLoaded);
        Read(() => new MenuShopLayerData(ShopManager.instance!.GetMenuShop(0)!));
        Read(() =>
            new FindShortcutData(
                ScreenType.FIND_GEAR,
                "GOLD",
                null,
                [new PurchaseShortcutData { menuShopId = 0, shopDatas = [Offer(10), Offer(19)] }],
                [3]
            )
        );
        Compare("market");
    }
}
