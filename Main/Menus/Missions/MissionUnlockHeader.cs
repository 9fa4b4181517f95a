using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Missions;

/// Stands above a list that must be opened, and says what for.
public sealed class MissionUnlockHeader : MissionUnlockButton
{
    public required Label descText;
    public required Label catchText;
    public required UIShopCost cost;

    public void Init(MissionListData list)
    {
        var unlocked = list.IsUnlocked();
        Init(list.shopUnlockShortcut, unlocked || list.shopUnlockShortcut == null, unlocked);
        if (unlocked || list.shopUnlockShortcut is not { } offer)
            return;
        cost.Init(offer, "MISSION_IAP_ERROR_ELITEREWARD");
        descText.text = TextProvider.GetText(list.unlockHeaderDescription);
        catchText.text = TextProvider.GetText(list.unlockHeaderCatchText);
    }

    public static SceneObject Create(RectTransform rect, Action press, out MissionUnlockHeader header)
    {
        Label catching = Skin.Print("", 40, align: HorizontalAlignment.Left, wrap: false, smallest: 24),
            description = Skin.Sentence("", 30, align: HorizontalAlignment.Left, smallest: 20);
        var buy = UIShopCost.Create(Skin.AtRight(28, 40, 290, 108), press, out var price, 50);
        var made = new SceneObject("Offer", rect)
        {
            Skin.Art("panel-ready", RectTransform.Fill()),
            Skin.Art("ticket", Skin.At(24, 22, 220, 144)),
            new SceneObject("Catch", RectTransform.Fill(268, 340, 28, 100), catching),
            new SceneObject("Description", RectTransform.Fill(268, 340, 90, 24), description),
            buy,
        };
        ButtonState Look(bool seen, bool works = true) =>
            new()
            {
                changes = () =>
                {
                    made.SetActive(seen);
                    price.button.interactable = works;
                },
            };
        header = new()
        {
            button = price.button,
            states = [Look(true), Look(true, false), Look(false), Look(false)],
            descText = description,
            catchText = catching,
            cost = price,
        };
        made.Add(header);
        return made;
    }
}
