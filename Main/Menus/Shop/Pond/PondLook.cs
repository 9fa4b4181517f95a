using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Shop;

/// Scenery that all screens of the pond share.
static class PondLook
{
    /// A place in a picture of 1600 by 900 around the middle of the window.
    public static RectTransform Spot(float x, float y, float width = 0, float height = 0) => Skin.Middle(width, height, x - 800, y - 450);

    /// What stands on the far bank. <c>Share</c> is the width divided by the height.
    static readonly (string Piece, float X, float Foot, float Height, float Share)[] bank =
    [
        ("tree-pine", 60, 168, 120, 0.62f),
        ("tree-round", 142, 172, 104, 0.81f),
        ("cottage-gold", 250, 170, 104, 1.05f),
        ("tree-gold", 338, 172, 96, 0.81f),
        ("lantern", 430, 184, 120, 0.41f),
        ("lantern", 1150, 176, 120, 0.41f),
        ("tree-pine", 1270, 166, 112, 0.62f),
        ("tree-round", 1344, 168, 100, 0.81f),
        ("cottage-rose", 1452, 164, 100, 1.05f),
        ("tree-pine", 1544, 162, 124, 0.62f),
    ];

    public static SceneObject Water()
    {
        var pond = new SceneObject("Pond", RectTransform.Fill()) { Skin.Ground("pond") };
        foreach (var (piece, x, foot, height, share) in bank)
        {
            var isLamp = piece == "lantern";
            if (isLamp)
                pond.Add(Skin.Art("warm-glow", Spot(x + 16, foot - height + 30, 160, 160)));
            pond.Add(
                new SceneObject(
                    piece,
                    Spot(x, foot - height / 2, height * share, height),
                    new Piece(piece) { raycastTarget = false, color = isLamp ? Color.White : Color.Hex("#8F80BC") }
                )
            );
        }
        return pond;
    }

    public static SceneObject Reeds() =>
        new("Reeds", RectTransform.Fill())
        {
            Skin.Art("pond-reeds", Skin.AtBottom(-70, -20, 360, 360)),
            new SceneObject("Right", Skin.AtBottomRight(220, -20, 300, 300), new Piece("pond-reeds") { raycastTarget = false })
            {
                localScale = new(-1, 1),
            },
            Skin.Art("vignette", RectTransform.Fill()),
        };

    /// The background for offers that are paid with moonlight.
    [Template("shop/moonlit-pond")]
    static SceneObject MoonlitPond()
    {
        var pond = new SceneObject("Moonlit pond", RectTransform.Fill()) { Skin.Ground("pond", out var water) };
        water.color = Color.Hex("#8FA4F0");
        pond.Add(Skin.Art("warm-glow", Spot(800, 40, 900, 900)));
        pond.Add(new SceneObject("Moon", Spot(800, 44, 150, 150), new RoundImage { color = Color.Hex("#F6F3E2"), raycastTarget = false }));
        // The moon's reflection on the water.
        for (var i = 0; i < 7; i++)
            pond.Add(
                new SceneObject(
                    "Shine",
                    Spot(800 + (i % 2 == 0 ? -14 : 18), 244 + i * i * 11, 200 + i * 74, 34 + i * 9),
                    new Piece("flower-light") { raycastTarget = false, color = Color.Hex("#E9EEFF").WithAlpha(0.5f - i * 0.045f) }
                )
            );
        return pond;
    }

    /// The foreground for offers that are paid with moonlight.
    [Template("shop/moonlit-reeds")]
    static SceneObject MoonlitReeds() => new("Moonlit reeds", RectTransform.Fill()) { Reeds(), Falling.Create("star", 22, 10, 24) };

    /// A figure with its feet at a point.
    public static LoadedSkeleton Frog(float x, float y, float size, string key)
    {
        var frog = LoadedSkeleton.Create(key, Spot(x, y, 10, 10));
        frog.owner.Need<SkeletonGraphic>().scale = size;
        frog.Play("Idle", true);
        return frog;
    }
}
