using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Guilds;

namespace Tarnwick.Main.UI;

/// The emblem of a guild: a shape in its colour, a frame and a symbol.
public sealed class UIGuildIcon : Component
{
    readonly LoadedImage colored = LoadedImage.Create(RectTransform.Fill());
    readonly LoadedImage bg = LoadedImage.Create(RectTransform.Fill());
    readonly LoadedImage front;

    /// The banner behind the emblem.
    public Image? cloth;

    public void Init(GuildInfo.Icon icon)
    {
        Init(icon.bg, icon.front, icon.color);
        if (cloth != null)
            cloth.color = icon.color;
    }

    /// Shape and symbol are indices in <see cref="GuildIconLibrary"/>. An unknown index leaves its layer empty.
    public void Init(int shape, int symbol, Color color)
    {
        var library = GameDataManager.Current!.guildIcons;
        var ground = library.GetBackground(shape);
        (colored.icon!.color, colored.originalColor) = (color, color);
        colored.LoadIcon(ground is { IsSet: true } ? new(ground.Key + "-tint") : null);
        bg.LoadIcon(ground);
        front.LoadIcon(library.GetFront(symbol));
    }

    UIGuildIcon(float size) => front = LoadedImage.Create(Skin.Middle(size * 0.62f, size * 0.62f, 0, -size * 0.015f));

    public static UIGuildIcon Create(RectTransform rect)
    {
        var icon = new UIGuildIcon(rect.sizeDelta.X);
        return new SceneObject("Emblem", rect) { icon.colored.owner, icon.bg.owner, icon.front.owner }.Add(icon);
    }

    public static SceneObject Create(RectTransform rect, out UIGuildIcon icon) => (icon = Create(rect)).owner;

    /// An emblem on a banner in the colour of the guild. The height of the banner is 1.5 times its width.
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
