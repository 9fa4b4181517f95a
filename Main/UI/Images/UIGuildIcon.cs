using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Guilds;

namespace Tarnwick.Main.UI;

/// A guild's emblem: a ground in the guild's colour, its golden frame, and a symbol.
public sealed class UIGuildIcon : Component
{
    public required LoadedImage colored;
    public required LoadedImage bg;
    public required LoadedImage front;
    public GuildIconLibrary? library;

    /// The banner on which it hangs.
    public Image? cloth;

    public void Init(GuildInfo.Icon icon)
    {
        Init(icon.bg, icon.front, icon.color);
        if (cloth != null)
            cloth.color = icon.color;
    }

    /// The shape and the symbol are places in the library's lists; a place that is not there leaves its layer empty.
    public void Init(int shape, int symbol, Color color)
    {
        library ??= GameDataManager.Current!.GuildIcons;
        var ground = library.GetBackground(shape);
        (colored.icon!.color, colored.originalColor) = (color, color);
        colored.LoadIcon(ground is { IsSet: true } ? new(ground.Key + "-tint") : null);
        bg.LoadIcon(ground);
        front.LoadIcon(library.GetFront(symbol));
    }

    public static SceneObject Create(RectTransform rect, out UIGuildIcon icon)
    {
        var size = rect.sizeDelta.X;
        SceneObject ground = LoadedImage.Create(RectTransform.Fill(), out var colored),
            frame = LoadedImage.Create(RectTransform.Fill(), out var bg),
            symbol = LoadedImage.Create(Skin.Middle(size * 0.62f, size * 0.62f, 0, -size * 0.015f), out var front);
        icon = new()
        {
            colored = colored,
            bg = bg,
            front = front,
        };
        return new("Emblem", rect, icon) { ground, frame, symbol };
    }

    /// Hung out on a banner in its own colour. The banner is one and a half times as high as it is wide.
    public static SceneObject CreateBanner(RectTransform rect, out UIGuildIcon icon, out Image cloth)
    {
        var wide = rect.sizeDelta.X;
        cloth = new Piece("guild-banner-tint") { raycastTarget = false };
        var emblem = Create(RectTransform.At(Anchor.UpperCenter, 0, -wide * 0.35f, wide * 0.62f, wide * 0.62f), out icon);
        icon.cloth = cloth;
        return new("Banner", rect)
        {
            new SceneObject("Cloth", RectTransform.Fill(), cloth),
            Skin.Art("guild-banner", RectTransform.Fill()),
            emblem,
        };
    }
}
