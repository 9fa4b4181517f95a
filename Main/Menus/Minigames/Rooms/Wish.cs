using Tarnwick.Engine;

namespace Tarnwick.Main.Menus.Minigames.Rooms;

/// A thought bubble whose tail points down to the left. A trigger with the name of a wish shows it, "Gone" hides the bubble.
static class Wish
{
    const float popping = 0.34f;

    /// <paramref name="shown"/> is the wish that is visible at first; empty for none.
    public static SceneObject Create(
        string name,
        float x,
        float y,
        string shown,
        params ReadOnlySpan<(string Wish, string Piece, float Width)> wishes
    )
    {
        var bubble = new SceneObject("Bubble") { new SceneObject("Cloud", new Prop("wish") { anchor = new(138 / 260f, 1 - 88 / 230f) }) };
        List<(string Wish, Prop Picture)> pictures = [];
        foreach (var (wish, piece, width) in wishes)
        {
            var picture = new Prop(piece, width) { anchor = new(0.5f) };
            pictures.Add((wish, picture));
            bubble.Add(new SceneObject("Picture", picture));
        }
        Show(shown);
        bubble.localScale = new(shown.Length > 0 ? 1 : 0);
        Action<float> appear = Track.Scale(bubble, new((0, 0), (0.2f, 1.14f), (popping, 1))),
            disappear = Track.Scale(bubble, new((0, 1), (0.1f, 1.1f), (0.24f, 0)));
        return new SceneObject(
            name,
            Room.Acts([
                .. pictures.Select(p => Room.Act(p.Wish, popping, "thought", _ => Show(p.Wish), appear)),
                Room.Act("Gone", 0.24f, "", disappear),
            ])
        )
        {
            bubble,
        }.Put(Room.At(x, y));

        void Show(string wish)
        {
            foreach (var (own, picture) in pictures)
                picture.color = Color.White.WithAlpha(own == wish ? 1 : 0);
        }
    }
}
