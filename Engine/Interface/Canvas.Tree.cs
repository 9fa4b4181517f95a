/*
 * Draws the objects of a canvas and finds the graphic under a point, with rules that must agree in
 * both directions. DrawTree paints an object's own graphics, then its children, then a focus ring,
 * and carries the alpha of the groups down. At goes through the canvases from front to back, and
 * Find looks at children before their parent, last ones first, so the first hit is what was
 * painted last. A canvas with its own sorting is left out of the outer canvas's walks and starts
 * its own.
 */
using System.Numerics;

namespace Tarnwick.Engine;

/// The two walks through the tree of a canvas: forwards to draw, backwards to find the topmost graphic.
public partial class Canvas
{
    bool HasOwnSorting => overrideSorting || Outer == null;

    public override void Draw(DrawList list)
    {
        // A nested canvas without its own sorting is painted by the walk of the canvas around it;
        // going on would paint it twice.
        if (!HasOwnSorting)
            return;
        // The walk starts with white light, and the earlier value is put back for whatever is
        // drawn next.
        var light = list.light;
        list.light = Color.White;
        DrawTree(owner, list, GroupsAbove().Alpha);
        list.light = light;
    }

    /// False while its camera is off.
    bool IsOnScreen => Viewer?.IsActiveAndEnabled ?? IsOverlay;

    /// The combined effect of all canvas groups above a canvas with its own sorting.
    (float Alpha, bool TakesPresses) GroupsAbove()
    {
        float alpha = 1;
        for (var o = owner.Parent; o != null; o = o.Parent)
        {
            if (CanvasGroup.On(o) is not { } group)
                continue;
            alpha *= group.alpha;
            if (!group.blocksRaycasts)
                return (alpha, false);
        }
        return (alpha, true);
    }

    /// <summary>
    /// Alpha is passed by value, so a group affects its own object and those below it, but not its
    /// siblings.
    /// </summary>
    void DrawTree(SceneObject o, DrawList list, float alpha)
    {
        Graphic? graphic = null;
        var (masked, several) = (false, false);
        // Collects the state of all components before painting, so a group or mask counts even if
        // it comes after the graphic in the list.
        foreach (var component in o.components)
        {
            if (component is RectTransform || !component.IsActiveAndEnabled)
                continue;
            switch (component)
            {
                case Graphic found:
                    several = graphic != null;
                    graphic ??= found;
                    break;
                case CanvasGroup group:
                    alpha *= group.alpha;
                    break;
                case RectMask:
                    masked = true;
                    break;
                // This subtree is painted when the inner canvas has its own turn. No mask has been
                // pushed yet, so returning leaves the list balanced.
                case Canvas { overrideSorting: true } inner when inner != this:
                    return;
            }
        }
        if (alpha <= 0)
            return;
        if (masked)
        {
            list.PushMask(Bounds(o.rect!.Area, o.World * list.view));
            // Nothing can show through an empty mask, so the subtree is skipped, but the mask must
            // still be popped.
            if (list.Mask is { Size: { X: <= 0 } or { Y: <= 0 } })
            {
                list.PopMask();
                return;
            }
        }
        // Only an object with more than one graphic needs a second pass over its components.
        if (several)
        {
            foreach (var component in o.components)
                if (component is Graphic { IsActiveAndEnabled: true } each)
                    Draw(each, list, alpha);
        }
        else if (graphic != null)
            Draw(graphic, list, alpha);
        foreach (var child in o.children)
            if (child.Active && !child.IsGone)
                DrawTree(child, list, alpha);
        // A control with its own sorting gets its ring at the end of its own walk. For any other
        // it waits until the parent has painted all children. The parent's mask still applies, as
        // it is popped afterwards.
        if (Focus.Current?.owner is { } control && (control == o || control.Parent == o) && IsSortedAlone(control) == (control == o))
            Focus.DrawRing(list, control);
        if (masked)
            list.PopMask();
    }

    /// The ring around any other control lies over what is beside it, such as the frame of a chosen one.
    static bool IsSortedAlone(SceneObject control) => control.Get<Canvas>() is { HasOwnSorting: true };

    /// <summary>
    /// Skips a graphic whose reach lies outside the mask, or outside the target if there is no
    /// mask. One without a reach is not tested.
    /// </summary>
    static void Draw(Graphic graphic, DrawList list, float alpha)
    {
        if (graphic.Reach is { } reach)
        {
            var seen = Bounds(reach, graphic.owner.World * list.view);
            if (!seen.Overlaps(list.Mask ?? new(Vector2.Zero, list.targetSize)))
                return;
        }
        try
        {
            graphic.Draw(list, alpha);
        }
        catch (Exception error)
        {
            // Logged once, because every frame would fail in the same way.
            if (!graphic.hasFailed)
                Log.Error(graphic, error);
            // This only silences the log; the graphic is still tried in later frames.
            graphic.hasFailed = true;
        }
    }

    /// The bounding rectangle of an area transformed by a matrix.
    internal static Area Bounds(Area area, Matrix3x2 matrix)
    {
        var a = Vector2.Transform(area.Min, matrix);
        var b = Vector2.Transform(area.Max, matrix);
        // Without rotation or skew two opposite corners are enough. Min and Abs keep the size
        // positive when a negative scale swaps them.
        if (matrix.M12 == 0 && matrix.M21 == 0)
            return new(Vector2.Min(a, b), Vector2.Abs(b - a));
        var c = Vector2.Transform(new(area.Min.X, area.Max.Y), matrix);
        var d = Vector2.Transform(new(area.Max.X, area.Min.Y), matrix);
        var min = Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d));
        return new(min, Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)) - min);
    }

    /// The drawing order of canvases; those of later cameras and of the screen come last.
    static readonly Comparison<Canvas> backToFront = static (a, b) =>
    {
        Camera? first = a.Viewer,
            second = b.Viewer;
        if (first == second)
            return Picture.Compare(a, b);
        if (first == null)
            return 1;
        if (second == null)
            return -1;
        return first.order.CompareTo(second.order);
    };

    /// The topmost graphic at a point of the screen that takes presses, among all canvases.
    public static Graphic? At(Vector2 screen)
    {
        // Sorts the shared list in place, so the loop below can start with the canvas in front.
        if (all.Count > 1)
            all.Sort(backToFront);
        for (var i = all.Count - 1; i >= 0; i--)
        {
            var canvas = all[i];
            if (!canvas.takesPresses || !canvas.HasOwnSorting || !canvas.IsOnScreen || !canvas.GroupsAbove().TakesPresses)
                continue;
            if (canvas.Find(canvas.owner, canvas.ScreenToWorld(screen), true) is { } found)
                return found;
        }
        return null;
    }

    /// <summary>
    /// Returns the topmost hit in the subtree, or null. A point adjusted for a gesture is handed on
    /// to the children, so they too are tested at rest.
    /// </summary>
    Graphic? Find(SceneObject o, Vector2 world, bool takesPresses)
    {
        // A control that shrinks or shakes under a press is still pressed where it rests.
        if (o.rect is { gesture: { IsIdentity: false } gesture })
            world = o.ToWorld(Vector2.Transform(o.ToLocal(world), gesture));
        var masked = false;
        foreach (var component in o.components)
        {
            if (component is RectTransform || !component.IsActiveAndEnabled)
                continue;
            switch (component)
            {
                case CanvasGroup group:
                    // Once false it stays false for everything below; an inner group cannot turn
                    // presses on again.
                    takesPresses &= group.blocksRaycasts;
                    break;
                case RectMask:
                    masked = true;
                    break;
                // A canvas with its own sorting is searched in its own turn in At; one that takes
                // no presses hides its whole subtree from the search.
                case Canvas inner when inner != this && (inner.overrideSorting || !inner.takesPresses):
                    return null;
            }
        }
        // Tested before the children, because what the mask cuts off must not be pressed either.
        if (masked && !o.rect!.Area.Contains(o.ToLocal(world)))
            return null;
        for (var i = o.children.Count - 1; i >= 0; i--)
        {
            var child = o.children[i];
            if (child.Active && !child.IsGone && Find(child, world, takesPresses) is { } found)
                return found;
        }
        if (!takesPresses)
            return null;
        for (var i = o.components.Count - 1; i >= 0; i--)
        {
            if (o.components[i] is not Graphic { raycastTarget: true, IsActiveAndEnabled: true } graphic)
                continue;
            var point = o.ToLocal(world);
            var area = o.rect!.Area;
            // A margin of 8 makes an area of 100 by 40 react as 116 by 56, around the same centre.
            if (graphic.touchMargin != 0)
                area = new(area.Min - new Vector2(graphic.touchMargin), area.Size + new Vector2(graphic.touchMargin * 2));
            if (area.Contains(point) && graphic.Hits(point))
                return graphic;
        }
        return null;
    }
}
