using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A tooltip with a picture of <see cref="Pieces"/>, a name and a description.
public sealed class Explained(string picture, string nameKey, string descKey) : ClickToolTipOpener, IToolTipHandler
{
    public AssetReference Icon { get; } = new(picture);
    public string NameKey => nameKey;
    public string DescKey => descKey;
    public RectTransform IconTransform => owner.rect!;
    public bool ToolTipCondition => true;
}
