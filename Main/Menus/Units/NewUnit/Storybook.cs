/*
 * Builds a paper scene in layers and makes its pieces stand up one after another. Create adds the
 * back scenery, the stage, the caller's objects and the front pieces in drawing order, and Cut
 * records each piece in things. When the component starts, StandUp flattens those pieces and
 * raises them in the same order. The stage and the caller's objects are not in that list and do
 * not pop up.
 */
using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Units;

/// An open book with paper scenery that pops up piece by piece.
public sealed class Storybook : Component
{
    const float first = 0.2f;
    /// <summary>
    /// Shorter than stands, so that neighbours rise together: the last of the nine pieces starts
    /// after about 0.2 + 8 * 0.06 = 0.68 seconds and stands at about 0.93.
    /// </summary>
    const float gap = 0.06f;
    const float stands = 0.25f;

    /// In a picture of 1600 by 900, from back to front.
    static readonly (string Piece, float X, float Foot, float Height, float Share, bool Turned)[] behind =
    [
        ("castle", 250, 640, 300, 1.1f, true),
        ("cottage-gold", 716, 642, 190, 1.05f, false),
        ("tree-pine", 838, 664, 190, 0.62f, false),
        ("tree-rose", 92, 668, 180, 0.81f, false),
        ("tree-round", 186, 690, 150, 0.81f, false),
        ("tree-gold", 768, 694, 140, 0.81f, false),
    ];
    static readonly (string Piece, float X, float Foot, float Height, float Share, bool Turned)[] before =
    [
        ("flowers", 196, 770, 60, 1.83f, false),
        ("mushroom", 752, 774, 66, 1, false),
        ("flowers", 838, 742, 54, 1.83f, false),
    ];

    readonly List<SceneObject> things = [];

    protected override void OnStart() => StartRoutine(StandUp());

    IEnumerator StandUp()
    {
        things.ForEach(t => t.localScale = new(1, 0));
        yield return Wait.Seconds(first);
        foreach (var thing in things)
        {
            _ = new Tween(this, 0, 1, stands, high => thing.localScale = new(1, high)) { ease = Ease.OutBack };
            yield return Wait.Seconds(gap);
        }
    }

    /// A piece with a white edge, like a paper cutout.
    SceneObject Cut((string Piece, float X, float Foot, float Height, float Share, bool Turned) thing)
    {
        const int copies = 8;
        const float edge = 6;
        // The middle of the 1600 by 900 picture is the origin: the castle is 330 wide and its foot
        // lands at -550, 190. The pivot at the foot makes it grow up from there.
        var place = Skin.Middle(thing.Height * thing.Share, thing.Height, thing.X - 800, thing.Foot - 450);
        place.pivot = new(0.5f, 0);
        // Mirrored on this inner object, because StandUp overwrites the scale of the outer one.
        var look = new SceneObject("Look", RectTransform.Fill()) { localScale = new(thing.Turned ? -1 : 1, 1) };
        for (var i = 0; i < copies; i++)
        {
            // The copies stand in a circle of radius 6: the first is shifted by (6, 0), the second
            // by about (4.2, 4.2).
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / copies);
            var rim = RectTransform.Fill();
            rim.anchoredPosition = new(edge * cos, edge * sin);
            look.Add(new SceneObject("Edge", rim, Cutout(thing.Piece, Color.Black, Color.Hex("#FFF8E6"))));
        }
        // Added last, so that it covers the copies and only their rim shows.
        look.Add(new SceneObject("Picture", RectTransform.Fill(), Cutout(thing.Piece, Color.White, Color.Clear)));
        var cut = new SceneObject(thing.Piece, place) { look };
        things.Add(cut);
        return cut;
    }

    static Piece Cutout(string piece, Color color, Color effect) =>
        new(piece)
        {
            raycastTarget = false,
            preserveAspect = true,
            color = color,
            effect = effect,
        };

    /// The hero is placed in front of the scenery and behind the flowers.
    public static SceneObject Create(params ReadOnlySpan<SceneObject?> between)
    {
        var book = new Storybook();
        var made = new SceneObject("Storybook", RectTransform.Fill(), book);
        foreach (var thing in behind)
            made.Add(book.Cut(thing));
        made.Add(Skin.Art("book-stage", Skin.Middle(980, 323, -340, 302)));
        made.With(between);
        foreach (var thing in before)
            made.Add(book.Cut(thing));
        return made;
    }
}
