using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Something that can explain itself in a tooltip.
public interface IToolTipHandler
{
    /// The icon to load; without one, <see cref="IconSprite"/> is shown.
    AssetReference? Icon { get; }
    Sprite? IconSprite => null;
    string NameKey { get; }
    string DescKey { get; }

    /// The rectangle in whose plane the press lies.
    RectTransform IconTransform { get; }
    bool ToolTipCondition { get; }

    /// The panel to use: the one of the scene if none is named.
    UIToolTip? ToolTip => MenuManager.instance?.rewardDetail;
    bool HasOutline => false;
    Rarity Rarity => Rarity.COMMON;
}
