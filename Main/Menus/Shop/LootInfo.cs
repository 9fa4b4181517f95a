/*
 * Builds one row for a reward: its picture at the left, its name beside it and at the right an
 * amount, whose wording depends on the quantity and the kind of item.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Shop;

/// One reward in the list of what an offer contains.
static class LootInfo
{
    public static SceneObject Create(ItemData item, long quantity)
    {
        var cell = UIReward.Create(106);
        cell.Init(item, 0, popupAnim: true);
        // A quantity of 0 leaves the amount blank, whatever the item. Idle hours get a phrase
        // whose key itself depends on the quantity; other items show the bare number.
        var amount =
            quantity == 0 ? ""
            : item is IdleHoursItem ? TextProvider.GetText(RewardUtils.GetIdleHoursKey(quantity), TextProvider.BigNumbers(quantity))
            : TextProvider.BigNumbers(quantity);
        return new("Reward", Skin.Middle(736, 114), new Piece("panel-inset") { raycastTarget = false })
        {
            new SceneObject("Picture", Skin.At(10, 4, 106, 106)) { cell.owner },
            Skin.Text(
                Skin.Print(TextProvider.GetText(item.nameLoca), 42, wrap: false, smallest: 24, align: HorizontalAlignment.Left),
                Skin.At(140, 26, 420, 62)
            ),
            Skin.Text(Skin.Print(amount, 46, wrap: false, smallest: 24, align: HorizontalAlignment.Right), Skin.At(540, 26, 176, 62)),
        };
    }
}
