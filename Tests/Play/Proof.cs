using Tarnwick.Engine;
using Tarnwick.Window;

namespace Tarnwick.Tests.Play;

/// Draws frames, and checks that the kept picture, of which only the changes are painted, is the same as one that is painted anew.
sealed class Proof(GameWindow window)
{
    const int Every = 10;

    int frames;

    public void Draw()
    {
        window.Draw();
        if (++frames % Every != 0)
            return;
        var (width, height, kept) = window.Capture();
        var anew = window.Capture(anew: true).Pixels;
        if (kept.AsSpan().SequenceEqual(anew))
            return;
        var wrong = Enumerable.Range(0, width * height).Where(i => !kept.AsSpan(i * 4, 4).SequenceEqual(anew.AsSpan(i * 4, 4))).ToList();
        var most = wrong.Max(i => Enumerable.Range(i * 4, 4).Max(at => Math.Abs(kept[at] - anew[at])));
        Console.WriteLine(
            $"        frame {frames}: {wrong.Count} pixels differ by up to {most}, from {wrong.Min(i => i % width)}, {wrong[0] / width} to {wrong.Max(i => i % width)}, {wrong[^1] / width}"
        );
        File.WriteAllBytes($"kept-{frames}.png", Png.Write(width, height, kept));
        File.WriteAllBytes($"anew-{frames}.png", Png.Write(width, height, anew));
    }
}
