using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Guild;

/// The guild's hall: a wall, a floor and a fire at which somebody always sits.
static class GuildHallLook
{
    public static SceneObject Wall() => Skin.Ground("hall-wall");

    static RectTransform Across(float top, float height) =>
        new()
        {
            anchorMin = new(0, 1),
            anchorMax = new(1, 1),
            pivot = new(0, 1),
            anchoredPosition = new(0, -top),
            sizeDelta = new(0, height),
        };

    /// Everything that stands in the hall but its banner and its notice.
    public static SceneObject Room()
    {
        var room = new SceneObject("Room", RectTransform.Fill())
        {
            Wall(),
            new SceneObject("Floor", Across(630, 270), new Piece("hall-floor") { raycastTarget = false }),
            new SceneObject("Beam", Across(84, 116), new Piece("hall-beam") { raycastTarget = false }),
            Skin.Art("hall-fire", Skin.At(361, 432, 270, 220)),
            Skin.Art("hall-rug", Skin.At(0, 712, 640, 170)),
            new SceneObject("Light", Skin.At(286, 400, 420, 420), new Piece("glow") { raycastTarget = false }, new FireLight()),
        };
        foreach (
            var (who, x, y, size, looksBack) in (ReadOnlySpan<(string, float, float, float, bool)>)
                [
                    ("tuft", 92, 752, 0.94f, false),
                    ("tilda", 212, 764, 0.8f, false),
                    ("honk", 338, 762, 0.9f, false),
                    ("blot", 556, 762, 0.96f, true),
                ]
        )
            room.Add(Skin.Figure(who, Skin.At(x, y, 0, 0), size, looksBack));
        room.Add(Skin.Art("vignette", RectTransform.Fill()));
        return room;
    }

    /// A pencil for who may change what it sits on.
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

/// Fire never shines alike for long.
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
