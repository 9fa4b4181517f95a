using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

public static partial class Skin
{
    /// A picture of 1600 by 900 behind everything. It reaches to the edges of wider and higher windows.
    public static SceneObject Ground(string piece, bool standsBelow = false) => Ground(piece, out _, standsBelow);

    /// It grows around its middle, or upwards where things stand on the ground in it.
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

    /// Somebody who stands there, the feet at the rectangle's place.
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
