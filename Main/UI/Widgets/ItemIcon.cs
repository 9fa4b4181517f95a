/*
 * Init stores an item, shows or hides the object and loads the picture. The tooltip reads its
 * name, description and rarity from that stored item, and does not open while there is none.
 */
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// The icon of an item, which has a tooltip.
public class ItemIcon : Component, IToolTipHandler
{
    public LoadedImage? icon;
    ItemData? item;

    public void Init(ItemData? item)
    {
        // Set before the check for an icon, so the tooltip has its data even without one.
        this.item = item;
        if (icon == null)
            return;
        owner.Active = item != null;
        if (item != null)
            icon.LoadIcon(item.iconRef);
    }

    AssetReference? IToolTipHandler.Icon => item?.iconRef;
    string IToolTipHandler.NameKey => item?.nameLoca ?? "";
    string IToolTipHandler.DescKey => item?.descriptionLoca ?? "";
    RectTransform IToolTipHandler.IconTransform => owner.rect!;
    bool IToolTipHandler.ToolTipCondition => item != null;
    bool IToolTipHandler.HasOutline => item?.IconHasOutline() == true;
    Rarity IToolTipHandler.Rarity => item?.Rarity ?? Rarity.COMMON;
}
