using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

public static partial class Skin
{
    /// A picture of 1600 by 900 behind everything. It reaches to the edges of wider and higher windows.
    public static SceneObject Ground(string piece) => Ground(piece, out _);

    public static SceneObject Ground(string piece, out Piece picture) =>
        new("Ground", RectTransform.Fill())
        {
            new SceneObject(
                "Picture",
                RectTransform.Fill(),
                picture = new(piece),
                new AspectFitter { aspectMode = AspectMode.EnvelopeParent, aspectRatio = 16 / 9f }
            ),
        };

    /// Somebody who stands there, the feet at the rectangle's place.
    public static SceneObject Figure(string who, RectTransform feet, float size, bool looksBack = false)
    {
        var figure = LoadedSkeleton.Create("figures/" + who, feet, out var skeleton);
        figure.Need<SkeletonGraphic>().scale = size;
        if (looksBack)
            figure.localScale = new(-1, 1);
        skeleton.Play("Idle", true);
        return figure;
    }
}
