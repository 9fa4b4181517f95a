/*
 * Shows the catch text, description and price of the offer that unlocks a mission list. Create
 * builds the objects and the looks, and Init picks a look through the base class and then fills in
 * the price and texts. A list that is unlocked or has no offer only gets its look.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Missions;

/// The offer above a locked mission list.
public sealed class MissionUnlockHeader : MissionUnlockButton
{
    readonly Label descText = Skin.Sentence("", 30, align: HorizontalAlignment.Left, smallest: 20);
    readonly Label catchText = Skin.Print("", 40, align: HorizontalAlignment.Left, wrap: false, smallest: 24);
    readonly UIShopCost cost;

    MissionUnlockHeader(UIShopCost cost) => this.cost = cost;

    public void Init(MissionListData list)
    {
        var unlocked = list.IsUnlocked();
        // An unlocked list is passed as hidden too, and hidden is tested first, so this header
        // doesn't reach the OWNED look.
        Init(list.shopUnlockShortcut, unlocked || list.shopUnlockShortcut == null, unlocked);
        if (unlocked || list.shopUnlockShortcut is not { } offer)
            return;
        cost.Init(offer, "MISSION_IAP_ERROR_ELITEREWARD");
        descText.text = TextProvider.GetText(list.unlockHeaderDescription);
        catchText.text = TextProvider.GetText(list.unlockHeaderCatchText);
    }

    public static MissionUnlockHeader Create(RectTransform rect, Action press)
    {
        var made = new SceneObject("Offer", rect);
        UIShopCost.Create(Skin.AtRight(28, 40, 290, 108), press, out var price, 50);
        var header = new MissionUnlockHeader(price)
        {
            button = price.button,
            states = [Look(true), Look(true, false), Look(false), Look(false)],
        };
        return made.With(
                Skin.Art("panel-ready", RectTransform.Fill()),
                Skin.Art("ticket", Skin.At(24, 22, 220, 144)),
                new SceneObject("Catch", RectTransform.Fill(268, 340, 28, 100), header.catchText),
                new SceneObject("Description", RectTransform.Fill(268, 340, 90, 24), header.descText),
                price.owner
            )
            .Add(header);

        // Switches the whole offer on or off, not just its button. With works false the offer
        // stays visible, but its price button can't be pressed.
        ButtonState Look(bool seen, bool works = true) =>
            new()
            {
                changes = () =>
                {
                    made.Active = seen;
                    price.button.interactable = works;
                },
            };
    }
}
