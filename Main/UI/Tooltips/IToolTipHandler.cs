using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Something that can explain itself in a tooltip.
public interface IToolTipHandler
{
    /// The icon to load. If it is null, <see cref="IconSprite"/> is shown.
    AssetReference? Icon { get; }
    Sprite? IconSprite => null;
    string NameKey { get; }
    string DescKey { get; }

    /// The rectangle of the icon.
    RectTransform IconTransform { get; }
    bool ToolTipCondition { get; }

    /// The tooltip to use, by default the one of the scene.
    UIToolTip? ToolTip => MenuManager.instance?.rewardDetail;
    bool HasOutline => false;
    Rarity Rarity => Rarity.COMMON;
}
