/*
 * Edits an emblem made of a ground, a symbol and a colour, and hands it to whoever opened the
 * popup. Init builds a working icon from the one in GuildIconPopupData and fills three selectors
 * from the icon library. Each selection writes to the working icon and redraws the banner from it.
 * The ground tiles show the symbol and the colour as well, so a change of either is also passed on
 * to them. Confirming gives the working icon to the callback.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Guilds;

namespace Tarnwick.Main.Menus.Guild;

/// <summary>
/// Carries the emblem to start from, which may be null, and the receiver of the result. The
/// receiver runs on each confirming press, since confirming alone does not close the popup.
/// </summary>
public sealed class GuildIconPopupData(Action<GuildInfo.Icon> callback, GuildInfo.Icon? icon)
    : NavigationLayerData(SceneType.MENU, ScreenType.GUILD_ICON_POPUP)
{
    public readonly Action<GuildInfo.Icon> callback = callback;
    public readonly GuildInfo.Icon? icon = icon;
}

public sealed class GuildBackgroundSelector : Selector<AssetReference, UIGuildBackground>;

/// Chooses the ground, the symbol and the colour of an emblem. The caller closes the popup.
public sealed class GuildIconPopup : BasePopup
{
    readonly GuildBackgroundSelector bgSelector = new()
    {
        container = new("Grounds", Skin.At(438, 62, 900, 150), new Row { spacing = 9 }),
        prefab = UIGuildBackground.Create,
    };
    readonly ImageSelector frontSelector = new()
    {
        container = new("Symbols", Skin.At(438, 232, 900, 250), new GridLayout { cellSize = new(120, 120), spacing = new(8, 8) }),
        prefab = Symbol,
    };
    readonly ColorSelector colorSelector = new()
    {
        container = new("Colours", Skin.At(438, 496, 900, 76), new Row { spacing = 7 }),
        prefab = () => ColorButton.Create(75),
    };
    readonly ColorField free;
    readonly SceneObject hanging;
    readonly UIGuildIcon banner;

    /// <summary>
    /// The working icon. Its front and bg are positions in the library's lists, but its color is
    /// the colour itself, which is why a colour from outside the library can be kept.
    /// </summary>
    GuildInfo.Icon icon = new();
    Action<GuildInfo.Icon>? onConfirm;

    GuildIconPopup()
    {
        ColorField.Create(Skin.At(438, 592, 440, 140), out free);
        free.onValueChanged.Add(OnColorChanged);
        hanging = UIGuildIcon.CreateBanner(Skin.At(54, 116, 342, 502), out banner, out _);
    }

    static GuildIconLibrary library => GameDataManager.Current!.guildIcons;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var record = (GuildIconPopupData)navigationData;
        onConfirm = record.callback;
        // Selections write to this new object and not to the one in the record, so closing without
        // confirming leaves the caller's emblem as it was.
        icon = new(record.icon);
        InitColors();
        frontSelector.Init(library.fronts, icon.front, (front, _) =>
        {
            // The position is stored, not the picture: the third symbol of the library becomes 2.
            // The number has a meaning only together with the library's order.
            icon.front = library.fronts.IndexOf(front);
            foreach (var ground in bgSelector.Items)
                ground.SetPreview(front);
            banner.Init(icon);
        });
        // The last callback gives a tile the tint and the symbol of the working icon when it is
        // set up. Later changes reach the tiles through Paint and the symbol's callback above.
        bgSelector.Init(
            library.backgrounds,
            icon.bg,
            (ground, _) =>
            {
                icon.bg = library.backgrounds.IndexOf(ground);
                banner.Init(icon);
            },
            (_, view) =>
            {
                view.SetTint(icon.color);
                view.SetPreview(library.GetFront(icon.front));
            }
        );
        // Drawn explicitly, so that the first picture does not depend on the selectors reporting
        // their starting choice.
        banner.Init(icon);
    }

    /// A colour that is not in the library is shown first.
    public void InitColors()
    {
        var known = library.colors.IndexOf(icon.color);
        // IndexOf gives -1 for a colour of the player's own. The list then starts with that
        // colour, and Max(0, -1) = 0 selects it. A library colour at position 3 leaves the list as
        // it is and selects 3.
        colorSelector.Init(known < 0 ? library.colors.Prepend(icon.color) : library.colors, Math.Max(0, known), (color, _) => Paint(color));
    }

    /// <summary>
    /// The colour row and the free field both end here, so tiles, banner and working icon change
    /// together whichever was used.
    /// </summary>
    void Paint(Color color)
    {
        icon.color = color;
        foreach (var ground in bgSelector.Items)
            ground.SetTint(color);
        banner.Init(icon);
    }

    /// Any colour is allowed. One that is not in the library is shown before the library's.
    public void OnColorChanged(Color color)
    {
        // Paint has to come first, because InitColors reads icon.color to build the row and to
        // find the selected place. The other way round, the row would show the previous colour.
        Paint(color);
        InitColors();
    }

    public void OnConfirm() => onConfirm?.Invoke(icon);

    [Template("popup/GUILD_ICON_POPUP")]
    static SceneObject Create()
    {
        var popup = new GuildIconPopup();
        return new("Emblem", RectTransform.Fill(), popup)
        {
            new SceneObject("Selectors", popup.bgSelector, popup.frontSelector, popup.colorSelector),
            Skin.Window("Window", Skin.Middle(1380, 782, 0, 31), Skin.Words(TextProvider.GetText("GUILD_EMBLEM"), 50), closes: true)
                .With(
                    Skin.Art("warm-glow", Skin.At(0, 100, 450, 480)),
                    popup.hanging,
                    popup.bgSelector.container,
                    popup.frontSelector.container,
                    popup.colorSelector.container,
                    popup.free.owner,
                    Skin.Button("GUILD_CHOOSE", Tone.Green, popup.OnConfirm, Skin.At(902, 606, 436, 116), 54)
                ),
        };
    }

    /// Cream symbols are visible on the dark ground only.
    static SelectableImage Symbol()
    {
        var view = SelectableImage.Create(120);
        view.owner.Need<Piece>().Name = "panel-dusk";
        return view;
    }
}

/// One ground with the current symbol and colour.
public sealed class UIGuildBackground : LoadedImage, ISelectable<AssetReference>
{
    readonly SceneObject selected = SelectableImage.Ring();
    readonly LoadedImage colored = Create(Skin.Middle(112, 112));
    readonly LoadedImage preview = Create(Skin.Middle(69, 69, 0, 2));
    Action? onClick;

    UIGuildBackground() => icon = new Icon { raycastTarget = false, preserveAspect = true };

    public void Init(AssetReference reference, bool isSelected, Action click)
    {
        onClick = click;
        LoadIcon(reference);
        // The part that takes the colour is a second image, found by adding "-tint" to the key:
        // "oak" needs a partner "oak-tint". A new ground in the library therefore needs both
        // images.
        colored.LoadIcon(new(reference.Key + "-tint"));
        selected.Active = isSelected;
    }

    public void OnSelect() => selected.Active = true;

    public void OnDeselect() => selected.Active = false;

    /// <summary>
    /// A press only calls the delegate from Init. The ring is switched separately, through OnSelect
    /// and OnDeselect.
    /// </summary>
    public void OnClick() => onClick?.Invoke();

    /// <summary>
    /// Both are set in one step so that the colour shown and the colour kept in originalColor stay
    /// equal.
    /// </summary>
    public void SetTint(Color color) => (colored.icon!.color, colored.originalColor) = (color, color);

    public void SetPreview(AssetReference? front) => preview.LoadIcon(front);

    public static UIGuildBackground Create()
    {
        var ground = new UIGuildBackground();
        return new SceneObject(
            "Ground",
            Skin.Middle(140, 140),
            new Piece("panel-inset"),
            new Button(ground.OnClick),
            new GenericButtonSFX(GenericButtonSfxEnum.Select)
        )
        {
            ground.colored.owner,
            new SceneObject("Shape", Skin.Middle(112, 112), ground.icon),
            ground.preview.owner,
            ground.selected,
        }.Add(ground);
    }
}
