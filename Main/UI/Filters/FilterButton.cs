/*
 * A toggle button that shows a filter's icon or text and reports presses through a callback.
 * Create builds the scene object, and Init later gives the button its filter and callback. A press
 * runs ChangeValueToggle, which flips the state and then calls back, while Activate and DeActivate
 * set the state silently. The owning bar depends on that difference to correct buttons without
 * starting another round of callbacks.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// One button of a filter bar. A long press explains its icon.
public sealed class FilterButton : Component, IToolTipHandler
{
    readonly LoadedImage iconFilter = LoadedImage.Create(Skin.Middle(62, 62, 0, -5));

    /// Shown for filters without an icon.
    readonly Label textOnIcon = Skin.Words("", 34, wrap: false, smallest: 20);

    /// Shown while the filter is on.
    readonly SceneObject activeImage = new SceneObject(
        "On",
        RectTransform.Fill(),
        new Piece("button-blue") { raycastTarget = false }
    ).Hidden();

    Action? callbackFilter;
    /// <summary>
    /// Null for a button that stands for no filter; the tooltip then has empty keys and is not
    /// offered.
    /// </summary>
    FilterData? entry;

    AssetReference? IToolTipHandler.Icon => entry?.icon;
    string IToolTipHandler.NameKey => entry?.NameKey ?? "";
    string IToolTipHandler.DescKey => entry?.DescKey ?? "";
    RectTransform IToolTipHandler.IconTransform => owner.rect!;
    bool IToolTipHandler.ToolTipCondition => entry is { NameKey.Length: > 0 };

    public bool IsOn { get; private set; }

    /// Without an entry it keeps its size and text.
    public void Init(FilterData? entry, Action callback, Vector2 defaultSize)
    {
        (this.entry, callbackFilter) = (entry, callback);
        // The branch below reads the entry without a null check, so this may be true only when
        // there is an entry.
        var hasIcon = Assets.IsKnown(entry?.icon);
        iconFilter.owner.Active = hasIcon;
        if (hasIcon)
        {
            iconFilter.LoadIcon(entry!.icon);
            // A scale of zero or less counts as not set and becomes 1, otherwise the icon would
            // vanish or be mirrored.
            iconFilter.owner.localScale = new(entry.scaleIcon > 0 ? entry.scaleIcon : 1);
            owner.rect!.sizeDelta = defaultSize;
        }
        else if (entry != null)
        {
            textOnIcon.text = TextProvider.GetText(entry.text);
            // Words need more room than an icon: a default of 96 by 88 becomes 288 by 88.
            owner.rect!.sizeDelta = defaultSize * new Vector2(3, 1);
        }
    }

    public void ChangeValueToggle()
    {
        // The state changes before the callback runs, so the callback reads the new value from
        // IsOn.
        Set(!IsOn);
        callbackFilter?.Invoke();
    }

    public void Activate() => Set(true);

    public void DeActivate() => Set(false);

    /// <summary>
    /// Keeps IsOn and the highlight in step; change the state through here and not by setting
    /// either alone.
    /// </summary>
    void Set(bool on)
    {
        IsOn = on;
        activeImage.Active = on;
    }

    /// <summary>
    /// With a key the text is set by a localizer; without one it stays empty until Init fills it.
    /// </summary>
    public static FilterButton Create(string key = "")
    {
        // Made before its scene object because the press handler needs the instance.
        var made = new FilterButton();
        return new SceneObject(
            "Filter",
            Skin.Middle(96, 88),
            new Piece("panel-dusk"),
            new Button(made.ChangeValueToggle),
            new HoldToolTipOpener { holdTime = 0.6f },
            new GenericButtonSFX(GenericButtonSfxEnum.Select)
        )
        {
            made.activeImage,
            made.iconFilter.owner,
            new SceneObject("Text", RectTransform.Fill(18, 18, 0, 10), made.textOnIcon, key.Length > 0 ? new TextLocalizer(key) : null),
        }.Add(made);
    }
}
