using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

public static partial class Skin
{
    /// The background of a screen. It grows in windows that are not 16:9.
    public static SceneObject Ground(string piece, bool standsBelow = false) => Ground(piece, out _, standsBelow);

    /// With <paramref name="standsBelow"/> it grows upwards, for screens with things that stand on its ground.
    public static SceneObject Ground(string piece, out Piece picture, bool standsBelow = false)
    {
        var place = RectTransform.Fill();
        place.pivot = new(0.5f, standsBelow ? 0 : 0.5f);
        return new("Ground", RectTransform.Fill())
        {
            new SceneObject(
                "Picture",
                place,
                picture = new(piece),
                new AspectFitter { aspectMode = AspectMode.EnvelopeParent, aspectRatio = 16 / 9f }
            ),
        };
    }

    /// A figure with its feet at the given place.
    public static SceneObject Figure(string who, RectTransform feet, float size, bool looksBack = false)
    {
        var figure = LoadedSkeleton.Create("figures/" + who, feet, out var skeleton);
        figure.Need<SkeletonGraphic>().scale = size;
        if (looksBack)
            figure.localScale = new(-1, 1);
        skeleton.PlayOutOfStep("Idle");
        return figure;
    }

    /// A figure that looks over the upper edge of a window. Null before the content is there.
    public static SceneObject? Onlooker(string who, float x, float feet, bool looksBack = false) =>
        Assets.IsKnown("figures/" + who)
            ? new("Onlooker", Middle(0, 0, x, feet), new WindowMotion()) { Figure(who, Middle(0, 0), 0.9f, looksBack) }
            : null;
}
