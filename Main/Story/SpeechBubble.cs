using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Story;

/// The words of the guide, in a bubble that is as large as they need.
public sealed class SpeechBubble : Component
{
    const float margin = 48;

    /// The largest width of the words.
    public float widest = 620;

    /// The distance from the edge of the screen, for the speaker.
    const float beside = 460;

    /// The distance from the target.
    const float gap = 20;

    readonly Label words = new("", 38)
    {
        typeface = Font.Text,
        color = Skin.Ink,
        wrap = true,
    };
    readonly SceneObject tail = Skin.Art("speech-tail", Skin.Middle(64, 72));

    /// The distance from the lower edge of the screen.
    public float height = 142;

    HorizontalAlignment side = HorizontalAlignment.Left;
    SceneObject? target;
    Area targetArea;
    string shown = "";

    /// Moves to one side of the screen, without covering <paramref name="about"/>.
    public void Stand(HorizontalAlignment where, SceneObject about)
    {
        side = where;
        target = about;
        shown = "";
    }

    protected override void OnAfterAnimation()
    {
        // The target moves while its window opens.
        var there = AreaOfTarget();
        if (shown == words.text && (there.Min - targetArea.Min).Length() + (there.Max - targetArea.Max).Length() < gap)
            return;
        shown = words.text;
        targetArea = there;
        var isLeft = side == HorizontalAlignment.Left;
        var size = words.Measure(Math.Min(Room(isLeft), words.Measure().X + 2)) + new Vector2(2 * margin + 4, 66);
        var place = owner.rect!;
        place.anchorMin = place.anchorMax = place.pivot = new(isLeft ? 0 : 1, 0);
        place.sizeDelta = size;
        var x = isLeft ? beside : 28 - beside;
        place.anchoredPosition = new(x, height + WayOff(x, size));
        tail.rect!.anchorMin = tail.rect.anchorMax = new(isLeft ? 0 : 1, 0.5f);
        tail.rect.anchoredPosition = new(isLeft ? -27 : 27, 4);
        tail.localScale = new(isLeft ? 1 : -1, 1);
    }

    /// The target's area within the screen of the bubble.
    Area AreaOfTarget()
    {
        if (!target.IsAlive() || target.rect is not { } other)
            return targetArea;
        var screen = owner.Parent!.rect!;
        Vector2 low = screen.ScreenToLocal(other.LocalToScreen(other.Area.Min)),
            high = screen.ScreenToLocal(other.LocalToScreen(other.Area.Max));
        return new(low, high - low);
    }

    /// The width for the words. It shrinks so as not to cover the target, but not below 60 %.
    float Room(bool isLeft)
    {
        const float taken = beside + 2 * margin + 40;
        var screen = owner.Parent!.rect!.Area;
        var whole = Math.Min(widest, screen.Width - taken);
        if (target == null)
            return whole;
        var room = (isLeft ? targetArea.Min.X - screen.Min.X : screen.Max.X - targetArea.Max.X) - taken;
        return room > 0.6f * widest ? Math.Min(room, widest) : whole;
    }

    /// The vertical offset that keeps the bubble off the target: below it, or above if there is no room.
    float WayOff(float x, Vector2 size)
    {
        var screen = owner.Parent!.rect!.Area;
        var page = new Area(screen.Min + new Vector2(x < 0 ? screen.Width + x - size.X : x, height), size);
        var around = new Area(targetArea.Min - new Vector2(gap), targetArea.Size + new Vector2(2 * gap));
        if (target == null || !page.Overlaps(around))
            return 0;
        var down = targetArea.Min.Y - gap - page.Max.Y;
        return page.Min.Y + down > screen.Min.Y ? down : targetArea.Max.Y + gap - page.Min.Y;
    }

    protected override void OnEnable()
    {
        // Made at the end of a frame, it is drawn once before it has the size of its words.
        owner.localScale = default;
        _ = new Tween(this, 0.6f, 1, 0.25f, size => owner.localScale = new(size)) { ease = Ease.OutBack };
    }

    public static SceneObject Create()
    {
        var bubble = new SpeechBubble();
        // Above the rings of <see cref="PointingHand"/>.
        var above = new Canvas
        {
            overrideSorting = true,
            sortingLayer = SortingLayer.AboveAll,
            sortingOrder = PointingHand.Order + 1,
            takesPresses = false,
        };
        return new("TextBox", Skin.AtBottom(460, 142, 600, 170), above, bubble)
        {
            Skin.Art("shadow", RectTransform.Fill(-30, -30, -20, -40)),
            Skin.Art("panel-paper", RectTransform.Fill()),
            bubble.tail,
            new SceneObject("Text", RectTransform.Fill(margin, margin, 26, 36), bubble.words),
        };
    }
}
