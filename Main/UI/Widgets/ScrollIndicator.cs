using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Arrows at the ends of a list say that it goes on there, and lead on as long as one is held.
public sealed class ScrollIndicator : Component
{
    public required ScrollView view;

    /// Towards the left or lower end, and towards the right or upper one.
    public required Arrow min,
        max;

    /// So near to an end nothing more is to be seen there.
    public float margin = 0.01f;

    /// In points a second.
    public float buttonScrollSpeed = 1100;

    int Axis => view.horizontal ? 0 : 1;

    /// What of the content lies outside the window, in points.
    float Hidden => view.content.Size[Axis] * view.content.owner.localScale[Axis] - view.View.Size[Axis];

    protected override void OnFrame()
    {
        var hidden = Hidden;
        var place = view.normalizedPosition[Axis];
        // A list that may not be moved yet does not invite anybody.
        var moves = hidden > 1 && (view.horizontal || view.vertical);
        min.owner.SetActive(moves && place > margin);
        max.owner.SetActive(moves && place < 1 - margin);
        var way =
            min.IsHeld ? -1
            : max.IsHeld ? 1
            : 0;
        if (way == 0)
            return;
        var next = Math.Clamp(place + way * buttonScrollSpeed * Clock.UnscaledStep / hidden, 0, 1);
        view.normalizedPosition = Axis == 0 ? new(next, view.normalizedPosition.Y) : new Vector2(view.normalizedPosition.X, next);
    }

    /// Puts the arrows over the ends of a list.
    public static void AddTo(SceneObject list, ScrollView view)
    {
        var (before, after) = view.horizontal ? (Anchor.MiddleLeft, Anchor.MiddleRight) : (Anchor.LowerCenter, Anchor.UpperCenter);
        var turn = view.horizontal ? 0 : 90;
        list.Add(Arrow.Create(before, turn + 180, out var min));
        list.Add(Arrow.Create(after, turn, out var max));
        list.Add(
            new ScrollIndicator
            {
                view = view,
                min = min,
                max = max,
            }
        );
    }

    /// One end of a list.
    public sealed class Arrow : Component, IPointerDown, IPointerUp
    {
        const float size = 52;

        public bool IsHeld { get; private set; }

        public void OnPointerDown(PointerEvent e) => IsHeld = true;

        public void OnPointerUp(PointerEvent e) => IsHeld = false;

        protected override void OnDisable() => IsHeld = false;

        internal static SceneObject Create(Anchor end, float turn, out Arrow arrow) =>
            new("More", RectTransform.At(end, 0, 0, size, size), new RoundImage { color = Skin.Night.WithAlpha(0.62f) }, arrow = new())
            {
                Skin.Art("sign-next", Skin.Middle(size * 0.7f, size * 0.7f)).Turned(turn),
            };
    }
}
