using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Guild;

/// The scenery of the guild's screens: a hall with a wall, a floor and a fire.
static class GuildHallLook
{
    public static SceneObject Wall() => Skin.Ground("hall-wall");

    static RectTransform Across(float edge, float y, float height) =>
        new()
        {
            anchorMin = new(0, edge),
            anchorMax = new(1, edge),
            pivot = new(0, edge),
            anchoredPosition = new(0, y),
            sizeDelta = new(0, height),
        };

    /// Holds what stands on the floor, at the lower edge of the window. Places in it are those of a screen of 1600 by 900.
    public static SceneObject Floor(Anchor side, params ReadOnlySpan<SceneObject?> things) =>
        new SceneObject("Low", RectTransform.At(side, 0, 0, 1600, 900)).With(things);

    /// The hall with its fire, a rug and figures: name, position of the feet, size, and whether it looks to the left.
    public static SceneObject Room(
        Anchor side,
        float fire,
        float rug,
        params ReadOnlySpan<(string Who, float X, float Y, float Size, bool LooksBack)> company
    )
    {
        var low = Floor(
            side,
            Skin.Art("hall-fire", Skin.At(fire, 432, 270, 220)),
            Skin.Art("hall-rug", Skin.At(rug, 712, 640, 170)),
            new SceneObject("Light", Skin.At(fire - 75, 400, 420, 420), new Piece("warm-glow") { raycastTarget = false }, new FireLight())
        );
        foreach (var (who, x, y, size, looksBack) in company)
            low.Add(Skin.Figure(who, Skin.At(x, y, 0, 0), size, looksBack));
        return new("Room", RectTransform.Fill())
        {
            Wall(),
            new SceneObject("Floor", Across(0, 0, 270), new Piece("hall-floor") { raycastTarget = false }),
            new SceneObject("Beam", Across(1, -84, 116), new Piece("hall-beam") { raycastTarget = false }),
            low,
            Skin.Art("vignette", RectTransform.Fill()),
        };
    }

    /// The hall of one's own guild, with those who are always there.
    public static SceneObject Home() =>
        Room(
            Anchor.LowerLeft,
            361,
            0,
            ("tuft", 92, 752, 0.94f, false),
            ("tilda", 212, 764, 0.8f, false),
            ("honk", 338, 762, 0.9f, false),
            ("blot", 556, 762, 0.96f, true)
        );

    /// The page at the right of the hall.
    public static SceneObject Page(params ReadOnlySpan<SceneObject?> content) =>
        new SceneObject(
            "Page",
            new RectTransform
            {
                anchorMin = new(0, 0),
                anchorMax = new(1, 1),
                offsetMin = new(640, 20),
                offsetMax = new(-24, -188),
            }
        )
        {
            Skin.Art("shadow", RectTransform.Fill(-36, -36, -24, -48)),
            new SceneObject("Paper", RectTransform.Fill(), new Piece("panel-page")),
        }.With(content);

    /// A button with a pencil, for players who may edit the thing below it.
    public static SceneObject Pencil(float x, float y, Action press) =>
        new(
            "Edit",
            Skin.At(x - 30, y - 30, 60, 60),
            new Piece("badge-level"),
            new Button(press),
            new GenericButtonSFX(GenericButtonSfxEnum.Open)
        )
        {
            Skin.Art("sign-edit", Skin.Middle(32, 32, 0, -2)),
        };
}

/// Makes light flicker.
sealed class FireLight : Component
{
    Graphic? light;

    protected override void OnFrame()
    {
        light ??= owner.Need<Graphic>();
        var now = (float)Clock.UnscaledNow;
        light.color = Color.White.WithAlpha(0.55f + 0.06f * MathF.Sin(now * 7.3f) + 0.04f * MathF.Sin(now * 17.1f));
    }
}
