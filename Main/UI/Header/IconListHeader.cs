using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// Shows the heroes that an event favours.
public sealed class IconListHeader : NamedIcons
{
    public IconListHeader()
        : base("Favoured") => type = HeaderEnum.ICON_LIST;

    public void SetComponent(IReadOnlyList<AssetReference> pictures, string loca)
    {
        text.text = TextProvider.GetText(loca);
        icons.Show(pictures);
    }
}
