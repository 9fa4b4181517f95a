using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// A few words and the faces that they are about.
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
