using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.UI;
using Tarnwick.Tests.Main.Network;
using Xunit;
using World = Tarnwick.Engine.World;

namespace Tarnwick.Tests.Main.Shop;

/// The market as the player sees it.
public sealed class StallTests : SmallMarket
{
    protected override void Publish(string revision) =>
        SmallWorld.Publish(
            Path.Combine(folder, "published"),
            "57a1157a1157",
            SmallWorld.Heroes,
            SmallWorld
                .Stalls.Replace("\"shop section stall\": {", "\"shop section stall\": { \"prefab\": \"shop/large\",")
                .Replace("\"prefabs\": [{}]", "\"prefabs\": [{ \"available\": \"shop/offer\", \"soldOut\": \"shop/offer-sold\" }]")
        );

    [Fact]
    public void A_card_opens_its_offer_and_is_marked_when_it_is_sold_out()
    {
        EnterGame();
        MenuLoader.instance!.OpenMenu(new MenuShopLayerData(Shop.GetMenuShop(0)!));
        Until(() => MenuManager.instance!.CurrentMenu is MenuShop { IsReadyForDisplay: true } && IsCalm, 10);
        Frames(60);
        UiShopItemBase Card(int offer) => World.All<UiShopItemBase>().Single(c => c.updater.ShopData.internalId == offer);
        Assert.Equal("100", Card(bread).priceText.text);
        for (var left = 2; left > 0; left--)
        {
            Card(bread).OnSelect();
            Until(() => Popup<PopupShopConfirmation>() != null, 5);
            Frames(30);
            Popup<PopupShopConfirmation>()!.OnClick();
            HearOut();
            Assert.Equal(1000 - (3 - left) * 100, Gold);
        }
        Card(bread).OnSelect();
        Frames(30);
        Assert.Null(Popup<PopupShopConfirmation>());
        // An offer that is too expensive cannot be confirmed.
        Card(19).OnSelect();
        Until(() => Popup<PopupShopConfirmation>() != null, 5);
        Frames(30);
        Popup<PopupShopConfirmation>()!.OnClick();
        Frames(30);
        Assert.Equal(2, Requests(2, "/accounts/gacha").Length);
    }
}
