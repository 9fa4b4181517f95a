using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.Story;

/// Makes things look like cut out of paper: with a white edge and a shadow.
static class Paper
{
    const float edge = 5;
    const int copies = 10;

    /// The copies of a shape that are drawn behind it, back to front.
    public static readonly (Matrix3x2 Moved, Color Color)[] Layers =
    [
        (Matrix3x2.CreateTranslation(0.01f * (edge + 8), -0.01f * (edge + 3)), Color.Hex("#8C5A4E80")),
        .. Enumerable
            .Range(0, copies)
            .Select(i => MathF.SinCos(i * MathF.Tau / copies))
            .Select(at => (Matrix3x2.CreateTranslation(0.01f * edge * at.Cos, 0.01f * edge * at.Sin), Color.Hex("#FFFDF4"))),
    ];
}

/// Drawn behind the figure on the same object.
sealed class PaperEdge : Renderer
{
    public required SkeletonRenderer figure;

    public override void Draw(DrawList list)
    {
        if (figure.Skeleton is not { } skeleton || figure.color.A <= 0)
            return;
        var place = Matrix3x2.CreateScale(figure.scale) * owner.World;
        foreach (var (moved, color) in Paper.Layers)
            skeleton.DrawSilhouette(list, place * moved, color.WithAlpha(color.A * figure.color.A));
    }
}
