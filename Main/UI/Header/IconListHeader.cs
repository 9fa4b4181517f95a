/*
 * Fills the panel of NamedIcons with round faces: the constructor sets the kind and the crop, and
 * SetComponent supplies words and pictures.
 */
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// Shows the heroes that an event favours.
public sealed class IconListHeader : NamedIcons
{
    public IconListHeader()
        : base("Favoured")
    {
        type = HeaderEnum.ICON_LIST;
        // Only the faces.
        icons.image = () => new RoundImage { raycastTarget = false, part = new(new(0.14f, 0.4f), new(0.72f, 0.5867f)) };
    }

    /// <summary>
    /// The loca argument is a text key, not the words themselves.
    /// </summary>
    public void SetComponent(IReadOnlyList<AssetReference> pictures, string loca)
    {
        text.text = TextProvider.GetText(loca);
        icons.Show(pictures);
    }
}
