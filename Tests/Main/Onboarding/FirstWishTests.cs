/*
 * Checks how a step that wants one particular shop offer deals with a confirmation window that is
 * open already. The records teach three steps: accept the terms, press the offer wish in the shop,
 * press ConfirmButton. The test gets through the first with Tap and Accept, opens a window itself,
 * and then reads from Asked what the hand points at.
 */
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Xunit;

namespace Tarnwick.Tests.Main.Onboarding;

/// The first steps lead to an offer, while the player may tap faster than expected.
public sealed class FirstWishTests : LedGame
{
    protected override (string, string) Taught =>
        (
            "\"firstSteps\": \"evening\", \"shopMenuList\": [\"market\"]",
            """
            {
                "offer dip": { "id": 10, "prefabs": [{ "available": "shop/offer" }], "cost": { "kind": "items", "costs": ["1 gold"] }, "loots": ["1 milk"] },
                "offer wish": { "id": 11, "prefabs": [{ "available": "shop/offer" }], "cost": { "kind": "items", "costs": ["1 gold"] }, "loots": ["1 milk"] },
                "offer jug": { "id": 12, "prefabs": [{}], "cost": { "kind": "money", "IAPId": "jug", "androidItemId": "jug" }, "loots": ["1 milk"] },
                "store till": { "prices": { "jug": 1 } },
                "shop section stall": { "id": 1, "prefab": "shop/grid", "offers": ["dip", "wish", "jug"] },
                "shop tab all": { "sections": ["stall"] },
                "shop market": { "tabs": ["all"] },
                "first steps evening": { "steps": [
                    { "kind": "terms", "step": "terms", "at": "SPLASH NOTHING" },
                    { "kind": "press offer", "step": "wish", "isLoginRequired": true, "at": "MENU SHOP", "offer": "wish" },
                    { "kind": "press", "button": "ConfirmButton" },
                ] },
            }
            """
        );

    [Theory]
    [InlineData(10)]
    [InlineData(11)]
    public void A_wrong_offer_that_is_already_open_is_replaced_by_the_right_one(int opened)
    {
        Tap();
        Accept();
        Until(() => Navigation.CurrentMenu is MenuShop);
        Navigation.OpenPopup<PopupShopConfirmation>(new ShopPurchaseData(GameDataManager.Current!.GetShopDataList()[opened]));
        // With 10, dip, the window has to be gone and the hand points at something other than
        // ConfirmButton, which Obey then presses. With 11, wish, the step has what it wants, and
        // ConfirmButton is asked for without another press. Asked comes before the check of the
        // popup because it waits for the hand.
        if (opened == 10)
        {
            Assert.NotEqual("ConfirmButton", Asked());
            Assert.False(Navigation.IsPopupActive);
            Obey();
        }
        Assert.Equal("ConfirmButton", Asked());
        Assert.True(Popup<PopupShopConfirmation>()!.IsAbout(GameDataManager.Current!.GetShopDataList()[11]));
    }
}
