using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Arrows at the ends of a list show that it continues, and scroll it while they are held. When the list rests, they move to a place where
/// they cover no text, if there is one.
public sealed class ScrollIndicator : Component
{
    public required ScrollView view;

    /// At the left or lower end.
    public required Arrow min;

    /// At the right or upper end.
    public required Arrow max;

    /// The arrow is hidden within this distance from the end.
    const float margin = 0.01f;

    /// In points per second.
    const float buttonScrollSpeed = 1100;

    /// Seconds without a movement until the arrows look for a free place.
    const float calm = 0.12f;

    /// Seconds until they look again, because the texts may have changed.
    const float glance = 0.7f;

    (float Place, float Hidden)? before;
    float untilLook;

    int Axis => view.horizontal ? 0 : 1;

    /// The length of the content outside the visible area, in points.
    float Hidden => view.content.Size[Axis] * view.content.owner.localScale[Axis] - view.View.Size[Axis];

    protected override void OnFrame()
    {
        var hidden = Hidden;
        var place = view.normalizedPosition[Axis];
        // No arrows while the list cannot be scrolled.
        var moves = hidden > 1 && (view.horizontal || view.vertical);
        min.owner.Active = moves && place > margin;
        max.owner.Active = moves && place < 1 - margin;
        if (!moves)
            return;
        MakeWay((place, hidden));
        var way =
            min.IsHeld ? -1
            : max.IsHeld ? 1
            : 0;
        if (way == 0)
            return;
        var next = Math.Clamp(place + way * buttonScrollSpeed * Clock.UnscaledStep / hidden, 0, 1);
        view.normalizedPosition = Axis == 0 ? new(next, view.normalizedPosition.Y) : new Vector2(view.normalizedPosition.X, next);
    }

    void MakeWay((float Place, float Hidden) now)
    {
        var last = before ?? now;
        before ??= now;
        if (Math.Abs(now.Place - last.Place) * now.Hidden > 0.5f || Math.Abs(now.Hidden - last.Hidden) > 0.5f)
            (before, untilLook) = (now, calm);
        else if ((untilLook -= Clock.UnscaledStep) <= 0)
        {
            untilLook = glance;
            min.Settle(view, Axis, false);
            max.Settle(view, Axis, true);
        }
    }

    public static void AddTo(SceneObject list, ScrollView view)
    {
        var (before, after) = view.horizontal ? (Anchor.MiddleLeft, Anchor.MiddleRight) : (Anchor.LowerCenter, Anchor.UpperCenter);
        var turn = view.horizontal ? 0 : 90;
        list.Add(Arrow.Create(before, turn + 180, out var min).Hidden());
        list.Add(Arrow.Create(after, turn, out var max).Hidden());
        list.Add(
            new ScrollIndicator
            {
                view = view,
                min = min,
                max = max,
            }
        );
    }

    /// The arrow at one end of a list.
    public sealed class Arrow : Component, IPointerDown, IPointerUp
    {
        const float size = 44;
        const float step = 22;

        readonly List<Area> taken = [];

        public bool IsHeld { get; private set; }

        public void OnPointerDown(PointerEvent e) => IsHeld = true;

        public void OnPointerUp(PointerEvent e) => IsHeld = false;

        protected override void OnDisable() => IsHeld = false;

        /// Moves to the free place nearest to the middle of this end, or to the middle if there is none.
        internal void Settle(ScrollView view, int axis, bool isUpper)
        {
            if (!owner.Active || IsHeld)
                return;
            var window = owner.Parent!.rect!.Area;
            var end = window.Min;
            end[axis] = isUpper ? window.Max[axis] - size : window.Min[axis];
            var strip = window.Size;
            strip[axis] = size;
            taken.Clear();
            Collect(view.content.owner, new(end, strip));
            var (middle, most) = (end[1 - axis] + (strip[1 - axis] - size) / 2, (strip[1 - axis] - size) / 2);
            var rect = owner.rect!;
            var now = rect.anchoredPosition;
            if (IsFree(now[1 - axis]))
                return;
            now[1 - axis] = 0;
            for (var away = step; away <= most && !IsFree(now[1 - axis]); away += step)
                now[1 - axis] =
                    IsFree(away) ? away
                    : IsFree(-away) ? -away
                    : 0;
            rect.anchoredPosition = now;

            bool IsFree(float at)
            {
                var corner = end;
                corner[1 - axis] = middle + at;
                foreach (var words in taken)
                    if (words.Overlaps(new(corner, new(size))))
                        return false;
                return true;
            }
        }

        /// Collects texts and small buttons, which must not be covered.
        void Collect(SceneObject thing, Area strip)
        {
            for (var i = 0; i < thing.Children.Count; i++)
            {
                var child = thing.Children[i];
                if (!child.Active || child.rect is not { } rect)
                    continue;
                var isButton = rect.Size is { X: < 400, Y: < 150 } && child.Get<Button>() != null;
                if (isButton)
                    Take(child, rect.Area, strip);
                else if (child.Get<Label>() is { characterCount: > 0 } label)
                    Take(child, label.Ink, strip);
                if (!isButton)
                    Collect(child, strip);
            }
        }

        void Take(SceneObject thing, Area area, Area strip)
        {
            var list = owner.Parent!;
            Vector2 a = list.ToLocal(thing.ToWorld(area.Min)),
                b = list.ToLocal(thing.ToWorld(area.Max));
            var seen = new Area(Vector2.Min(a, b), Vector2.Abs(b - a));
            if (seen.Overlaps(strip))
                taken.Add(seen);
        }

        internal static SceneObject Create(Anchor end, float turn, out Arrow arrow)
        {
            arrow = new();
            return new("More", RectTransform.At(end, 0, 0, size, size), new RoundImage { color = Skin.Night.WithAlpha(0.62f) }, arrow)
            {
                Skin.Art("sign-next", Skin.Middle(size * 0.7f, size * 0.7f)).Turned(turn),
            };
        }
    }
}
