using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Start;

/// The title while the content is drawn: a bar shows the progress, and the stars come out one after the other.
public sealed class DrawingScreen
{
    const float length = 800;
    const int count = 90;

    readonly SceneObject texts = BareScreen.Texts();
    readonly List<SceneObject> stars = [.. Enumerable.Range(1, count).Select(Star)];
    readonly RectTransform bar = RectTransform.At(Anchor.MiddleLeft, 0, 0, 0, 10);

    public DrawingScreen()
    {
        BareScreen.Show(
            "Drawing",
            new SceneObject("Stars", RectTransform.Fill()).With([.. stars]),
            new SceneObject("Title", Skin.Middle(1400, 200, 0, -110), Skin.Print("Tarnwick", 170, Skin.Honey)),
            new SceneObject("What", Skin.Middle(1400, 70, 0, 90), Skin.Sentence(TextProvider.GetText("DRAWING_WORLD"), 36, Skin.Cream)),
            new SceneObject("Track", Skin.Middle(length, 10, 0, 160), new Image { color = Skin.Dusk })
            {
                new SceneObject("Fill", bar, new Image { color = Skin.Honey }),
            }
        );
        Show(0);
    }

    /// Multiples of irrational numbers scatter the stars evenly.
    static SceneObject Star(int i)
    {
        var size = 3 + i * 0.41f % 1 * 5;
        var place = new Vector2(i * 0.7549f % 1, i * 0.5698f % 1);
        var rect = RectTransform.At(0, 0, size, size);
        rect.anchorMin = rect.anchorMax = place;
        return new("Star", rect, new Image { color = Skin.Cream.WithAlpha(0.3f + size * 0.07f) }) { localRotation = 45 };
    }

    public void Show(float share)
    {
        bar.sizeDelta = new(length * share, bar.sizeDelta.Y);
        foreach (var (i, star) in stars.Index())
            star.Active = i < count * share;
    }

    /// The picture stays until the start screen is loaded, but the game has texts of its own.
    public void Leave() => texts.DestroyNow();
}
