using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Tests.Play;

/// Finds texts that cannot be read well in the current window: small ones, and those that are cut off, covered, or larger than their
/// place or background.
static class Legibility
{
    /// For a window 720 pixels high.
    const float smallest = 14;

    /// What a text may be higher than its place.
    const float slack = 8;

    sealed record Text(Label Label, string Words, Area Ink, float Pixels);

    public static IEnumerable<string> Faults()
    {
        var window = new Area(Vector2.Zero, Screen.Size);
        var texts = World.All<Label>().Where(IsOnTop).Select(Measure).OfType<Text>().ToList();
        foreach (var text in texts)
        {
            if (text.Pixels < smallest * Math.Min(Screen.Size.Y / 720, Screen.Size.X / 1280) - 0.1f)
                yield return $"{text.Pixels:0.0} px high: {text.Words}";
            if (BreaksWord(text.Label))
                yield return $"breaks a word: {text.Words}";
            if (!IsScrolled(text.Label.owner) && !Holds(window, text.Ink, 1))
                yield return $"leaves the window: {text.Words}";
            if (text.Label.Ink.Size.Y > text.Label.owner.rect!.Area.Size.Y + slack && text.Label.owner.rect.Area.Size.Y > 0)
                yield return $"higher than its place: {text.Words}";
            // Words beside a picture do not belong to it.
            if (Ground(text.Label.owner) is { } ground && ground.Overlaps(text.Ink) && !Holds(ground, text.Ink, 2))
                yield return $"leaves its ground: {text.Words}";
        }
        for (var i = 0; i < texts.Count; i++)
        for (var j = i + 1; j < texts.Count; j++)
            if (Cover(texts[i], texts[j].Ink) && Cover(texts[j], texts[i].Ink))
                yield return $"lie over each other: {texts[i].Words} | {texts[j].Words}";
    }

    /// The letters of a text count, not the empty corner beside its short lines.
    static bool Cover(Text text, Area other) =>
        Common(text.Ink, other) is { X: > 3, Y: > 3 }
        && text.Label.CharacterAreas.Any(a => Common(OnScreen(text.Label.owner.rect!, a), other) is { X: > 3, Y: > 3 });

    /// How often a pixel may be repeated along one axis before the picture looks blurred.
    const float softest = 1.5f;

    static readonly string[] soft = ["glow", "shadow", "shade", "vignette", "light", "rays", "backdrop", "fog"];

    /// Pictures that are shown larger than they were drawn. Those without lines may be.
    public static IEnumerable<string> Blurred() =>
        World
            .All<Image>()
            .Where(i => i is { IsActiveAndEnabled: true, sprite: { border: { X: 0, Y: 0 } } drawn } && !soft.Any(drawn.name.Contains))
            .Select(i => (i.sprite!.name, Times: Stretch(i.sprite, OnScreen(i.owner.rect!, i.owner.rect!.Area).Size)))
            .Where(i => i.Times > softest)
            .Distinct()
            .Select(i => $"{i.Times:0.0} times its size: {i.name}");

    static float Stretch(Sprite drawn, Vector2 shown) =>
        Math.Min(shown.X / drawn.size.X, shown.Y / drawn.size.Y) * drawn.Covered.Size.X / drawn.source.Size.X;

    static bool BreaksWord(Label label) =>
        label
            .LineEnds()
            .Any(end => end > 0 && end < label.characterCount && !IsBreak(label.characters[end - 1]) && !IsBreak(label.characters[end]));

    /// Icons are characters of a text, too.
    static bool IsBreak(char letter) => char.IsWhiteSpace(letter) || letter is '-' or '–' or '/' or '\uFFFC';

    static Vector2 Common(Area a, Area b) => Vector2.Min(a.Max, b.Max) - Vector2.Max(a.Min, b.Min);

    static bool Holds(Area around, Area inner, float slack) =>
        inner.Min.X >= around.Min.X - slack
        && inner.Min.Y >= around.Min.Y - slack
        && inner.Max.X <= around.Max.X + slack
        && inner.Max.Y <= around.Max.Y + slack;

    static bool IsOnTop(Label label) =>
        label.IsActiveAndEnabled
        && !string.IsNullOrWhiteSpace(label.Words)
        && label.color.A > 0.01f
        && (Navigation.ActivePopup is not { } popup || IsIn(label.owner, popup.owner));

    static bool IsIn(SceneObject o, SceneObject above)
    {
        for (SceneObject? at = o; at != null; at = at.Parent)
            if (at == above)
                return true;
        return false;
    }

    static Text? Measure(Label label)
    {
        var ink = OnScreen(label.owner.rect!, label.Ink);
        if (Common(ink, new(Vector2.Zero, Screen.Size)) is not { X: > 0, Y: > 0 })
            return null;
        var alpha = 1f;
        for (SceneObject? o = label.owner; o != null; o = o.Parent)
        {
            if (o.Get<RectMask>() is { IsActiveAndEnabled: true } && Common(ink, OnScreen(o.rect!, o.rect!.Area)) is not { X: > 0, Y: > 0 })
                return null;
            if (o.Get<CanvasGroup>() is { } group)
                alpha *= group.alpha;
        }
        if (alpha < 0.05f || Canvas.Above(label.owner) is not { IsActiveAndEnabled: true })
            return null;
        var unit = ink.Size.Y / Math.Max(label.Ink.Size.Y, 0.01f);
        return new(label, label.Words.Replace('\n', ' '), ink, label.ShownSize * unit);
    }

    static Area OnScreen(RectTransform rect, Area area)
    {
        var (a, b) = (rect.LocalToScreen(area.Min), rect.LocalToScreen(area.Max));
        return new(Vector2.Min(a, b), Vector2.Abs(b - a));
    }

    /// Texts in a list may be partly out of sight.
    static bool IsScrolled(SceneObject o)
    {
        for (SceneObject? at = o; at != null; at = at.Parent)
            if (at.Get<ScrollView>() != null)
                return true;
        return false;
    }

    /// The nearest picture behind the words, or null if they are scrolled out of it.
    static Area? Ground(SceneObject o)
    {
        for (var at = o.Parent; at != null && at.Get<ScrollView>() == null; at = at.Parent)
            if (at.Get<Piece>() is { color.A: > 0.5f } && at.rect is { } rect)
                return OnScreen(rect, rect.Area);
        return null;
    }
}
