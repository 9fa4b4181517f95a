using System.Numerics;

namespace Tarnwick.Engine;

/// Where the keys lead.
public static partial class Focus
{
    const float ScrollSeconds = 0.15f;

    /// The steps of the arrow keys up to the current control. The opposite arrow takes the last one back.
    static readonly Stack<(Control From, Vector2 Way)> steps = [];

    /// The next or previous visible control in reading order.
    static void Go(int by)
    {
        Prepare();
        var reachable = InReadingOrder();
        if (reachable.Count == 0)
            return;
        Set(
            Current == null
                ? First(reachable) ?? reachable[0]
                : reachable[(reachable.IndexOf(Current) + by + reachable.Count) % reachable.Count],
            true
        );
    }

    /// To the next control in a direction, or back to the last one. A list is scrolled to its end before the focus leaves it there.
    static void Go(Vector2 way)
    {
        Prepare();
        if (Current == null)
        {
            var isUsed = byKeyboard;
            Go(1);
            // Where the player knows or guesses the start, the first arrow already leads on.
            var isKnown = isUsed && Current is not InputField;
            if (!isKnown && Current is not Button { isWayOut: true } and not Button { isMain: true } and not Button { isFirst: true })
                return;
        }
        if (Current is not { } from)
            return;
        if (way.X != 0)
            way.Y = 0;
        var list = ListsAround(from).FirstOrDefault(l => way.X != 0 ? l.horizontal : l.vertical);
        var isBack =
            steps.TryPeek(out var last) && last.Way == -way && last.From.IsAlive() && (CanReach(last.From) || CanScrollTo(last.From));
        var next = isBack ? last.From : Next(from, way, list);
        if (isBack)
            steps.Pop();
        else if (next != null)
            steps.Push((from, way));
        Move(next ?? from);
        Show(Current!, ScrollSeconds);
        // There may still be something to read.
        if (next == null)
            (list ?? LargestText)?.Turn(way);
    }

    /// The nearest control in a direction. A list that scrolls sideways is left upwards and downwards from any of its places.
    static Control? Next(Control from, Vector2 way, ScrollView? list) =>
        Next(from, null, way, list)
        ?? (way.Y != 0 && list == null && ListsAround(from).FirstOrDefault() is { } row ? Next(from, PlaceOf(row.View), way, null) : null);

    /// First within the same list, then in the same row or column, then beside it. The way begins at the control, or at the area around it.
    static Control? Next(Control from, Area? around, Vector2 way, ScrollView? list)
    {
        var counts = CountControls();
        var here = around ?? Cell(from, counts);
        var axis = way.X != 0 ? 0 : 1;
        var middle = Middle(from);
        var isInWorld = from.IsBehindInterface;
        return Control
            .All.Where(c => c != from && c.IsInteractable)
            .Select(c =>
            {
                var cell = Cell(c, counts);
                var between = Vector2.Max(Vector2.Max(cell.Min - here.Max, here.Min - cell.Max), default);
                var betweenMiddles = Vector2.Abs(Middle(c) - middle);
                return (
                    Control: c,
                    IsAhead: IsAhead(here, cell, axis, way[axis], Vector2.Dot(Middle(c) - middle, way)),
                    IsNear: list != null && IsWithin(c.owner, list.owner),
                    Ahead: between[axis],
                    Aside: between[1 - axis],
                    AsideOfMiddle: betweenMiddles[1 - axis],
                    // How much further it lies aside than ahead.
                    Slant: Math.Min(between[1 - axis] / between[axis], betweenMiddles[1 - axis] / betweenMiddles[axis])
                );
            })
            // A list is only left for what lies more ahead than aside.
            .Where(c => c.IsAhead && (c.IsNear || c.Aside == 0 || c.Slant <= (list == null ? 2 : 1)))
            // On a slider the way back would change something.
            .OrderBy(c => axis == 0 && c.Control is Slider)
            .ThenByDescending(c => c.IsNear)
            // Far above or below, a column is no longer seen as one.
            .ThenBy(c => c.Aside > 0 ? c.Slant > 1.5f : axis == 1 && c.Ahead > Screen.Size.Y / 2)
            // Places in the world behind the buttons lie in no rows. From there the next place comes first, from a button the next button.
            .ThenBy(c => isInWorld ? !c.Control.IsBehindInterface : c.Aside > 0)
            .ThenBy(c =>
                c.Ahead
                + 2 * c.Aside
                + 0.2f * c.AsideOfMiddle
                + (c.Control.IsBehindInterface || axis == 0 && c.Control.isAside ? Screen.Size[axis] / 2 : 0)
            )
            .Select(c => c.Control)
            .FirstOrDefault(c => CanReach(c) || CanScrollTo(c));
    }

    /// Whether a cell begins where the other ends. They may overlap a little. If one lies within the other, their middles decide.
    static bool IsAhead(Area from, Area cell, int axis, float sign, float wayOfMiddles)
    {
        if (IsInside(from, cell) || IsInside(cell, from))
            return wayOfMiddles > 1;
        var gap = sign > 0 ? cell.Min[axis] - from.Max[axis] : from.Min[axis] - cell.Max[axis];
        return gap >= -0.5f * Math.Min(from.Size[axis], cell.Size[axis]);
    }

    static bool IsInside(Area inner, Area outer) =>
        inner.Min.X >= outer.Min.X && inner.Min.Y >= outer.Min.Y && inner.Max.X <= outer.Max.X && inner.Max.Y <= outer.Max.Y;

    /// The place of a control on the screen. A button that is alone in its row of a list is as wide as the row.
    static Area Cell(Control control, Dictionary<SceneObject, int> counts)
    {
        var cell = control.owner;
        for (var o = control.owner; o.Parent is { } above && counts[o] == 1 && o.Get<ScrollView>() == null; o = above)
            if (above.Get<LayoutGroup>() != null)
                cell = o;
        return PlaceOf(cell.rect!);
    }

    static Area PlaceOf(RectTransform rect)
    {
        Vector2 a = rect.LocalToScreen(rect.Area.Min),
            b = rect.LocalToScreen(rect.Area.Max);
        return new(Vector2.Min(a, b), Vector2.Abs(b - a));
    }

    /// The number of controls within each object.
    static Dictionary<SceneObject, int> CountControls()
    {
        Dictionary<SceneObject, int> counts = [];
        foreach (var control in Control.All)
            for (var o = control.owner; o != null; o = o.Parent)
                counts[o] = counts.GetValueOrDefault(o) + 1;
        return counts;
    }

    static ScrollView? LargestList =>
        World.All<ScrollView>().Where(l => l.IsActiveAndEnabled && IsOnTop(l)).MaxBy(l => l.View.Size.X * l.View.Size.Y);

    /// The largest list, if there is nothing to press in it.
    static ScrollView? LargestText =>
        LargestList is { } list && !Control.All.Any(c => c.IsInteractable && IsWithin(c.owner, list.owner)) ? list : null;

    static void TurnPage(bool forwards)
    {
        Prepare();
        if ((ListsAround(Current).FirstOrDefault() ?? LargestList) is not { } list)
            return;
        var way = (list.vertical ? -Vector2.UnitY : Vector2.UnitX) * (forwards ? 1 : -1);
        if (Current == null || !IsWithin(Current.owner, list.owner))
        {
            list.Turn(way);
            return;
        }
        // The focus goes to the same place on the next page.
        var place = Middle(Current) + list.View.LocalToScreen(way * list.PageSize) - list.View.LocalToScreen(default);
        var there = NearestIn(list, place, static c => c.IsInteractable);
        Set(there, true);
        Show(there!, ScrollSeconds);
    }
}
