using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Story;

/// Meg, who tells what is to be done. She looks in from a lower corner.
public sealed class Guide : Component
{
    public void Stand(HorizontalAlignment side)
    {
        var isLeft = side == HorizontalAlignment.Left;
        var place = owner.rect!;
        place.anchorMin = place.anchorMax = new(isLeft ? 0 : 1, 0);
        place.anchoredPosition = new(isLeft ? 216 : -216, -110);
        owner.localScale = new(isLeft ? 1 : -1, 1);
    }

    protected override void OnEnable() =>
        _ = new Tween(this, -120, 0, 0.3f, y => owner.Children[0].rect!.anchoredPosition = new(0, y)) { ease = Ease.OutBack };

    public static SceneObject Create()
    {
        var figure = LoadedSkeleton.Create("figures/meg", RectTransform.At(Anchor.LowerCenter, 0, 0, 0, 0), out var skeleton);
        var view = figure.Need<SkeletonGraphic>();
        view.scale = 2.1f;
        skeleton.whenThere = meg => (meg.hasShadow, meg.mood) = (false, "happy");
        skeleton.Play("Idle", true);
        var made = new SceneObject("Guide", RectTransform.At(Anchor.LowerLeft, 0, 0, 400, 600), new Guide()) { figure };
        made.rect!.pivot = new(0.5f, 0);
        made.Need<Guide>().Stand(HorizontalAlignment.Left);
        return made;
    }
}

/// What the guide says. It is as large as its words.
public sealed class SpeechBubble : Component
{
    const float margin = 48;

    /// For the words.
    public float widest = 620;

    /// Room for whoever speaks.
    const float beside = 460;

    public required Label words;
    public required SceneObject tail;

    /// From the lower edge of the screen: in a battle, below the fighters' heads.
    public float height = 142;

    HorizontalAlignment side = HorizontalAlignment.Left;
    SceneObject? target;
    string shown = "";

    /// Beside whoever speaks, and off what is spoken of.
    public void Stand(HorizontalAlignment where, SceneObject about) => (side, target, shown) = (where, about, "");

    protected override void OnAfterAnimation()
    {
        if (shown == words.text)
            return;
        shown = words.text;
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

    /// For the words. A target beside the page makes it narrower, as long as that is enough to speak.
    float Room(bool isLeft)
    {
        if (target?.rect is not { } other)
            return widest;
        var screen = owner.Parent!.rect!;
        float near = screen.ScreenToLocal(other.LocalToScreen(isLeft ? other.Area.Min : other.Area.Max)).X,
            room = (isLeft ? near - screen.Area.Min.X : screen.Area.Max.X - near) - beside - 2 * margin - 40;
        return room > 0.6f * widest ? Math.Min(room, widest) : widest;
    }

    /// Below the target, or above it where there is no room.
    float WayOff(float x, Vector2 size)
    {
        const float gap = 20;
        if (target?.rect is not { } other)
            return 0;
        var screen = owner.Parent!.rect!;
        Vector2 low = screen.ScreenToLocal(other.LocalToScreen(other.Area.Min)),
            high = screen.ScreenToLocal(other.LocalToScreen(other.Area.Max));
        var page = new Area(screen.Area.Min + new Vector2(x < 0 ? screen.Area.Width + x - size.X : x, height), size);
        if (!page.Overlaps(new(low, high - low)))
            return 0;
        var down = low.Y - gap - page.Max.Y;
        return page.Min.Y + down > screen.Area.Min.Y ? down : high.Y + gap - page.Min.Y;
    }

    protected override void OnEnable() => _ = new Tween(this, 0.6f, 1, 0.25f, size => owner.localScale = new(size)) { ease = Ease.OutBack };

    public static SceneObject Create()
    {
        var words = new Label("", 38)
        {
            typeface = Font.Text,
            color = Skin.Ink,
            wrap = true,
        };
        var tail = Skin.Art("speech-tail", Skin.Middle(64, 72));
        // The rings round what is to be touched never cross the words.
        var above = new Canvas
        {
            overrideSorting = true,
            sortingLayer = SortingLayer.AboveAll,
            sortingOrder = PointingHand.Order + 1,
            takesPresses = false,
        };
        return new("TextBox", Skin.AtBottom(460, 142, 600, 170), above, new SpeechBubble { words = words, tail = tail })
        {
            Skin.Art("shadow", RectTransform.Fill(-30, -30, -20, -40)),
            Skin.Art("panel-paper", RectTransform.Fill()),
            tail,
            new SceneObject("Text", RectTransform.Fill(margin, margin, 26, 36), words),
        };
    }
}

/// The reader's own finger: it taps on what is to be touched, and follows it.
public sealed class PointingHand : Component
{
    public const int Order = 102;
    const float beat = 0.9f;

    public required SceneObject target,
        hand,
        light;
    public required Piece[] rings;

    /// What must stay legible.
    public SceneObject? words;

    /// From the middle of the target.
    public Vector2 shift;

    protected override void OnAfterAnimation()
    {
        if (!target.IsAlive() || target.rect is not { } area)
            return;
        var layer = owner.Parent!.rect!;
        var place = layer.ScreenToLocal(area.LocalToScreen(area.Area.Center)) + shift;
        owner.rect!.anchoredPosition = place - layer.Area.Center;
        // Of something long the rings show the middle.
        var size = Math.Min(Math.Max(area.Size.X, area.Size.Y), 1.6f * Math.Min(area.Size.X, area.Size.Y));
        light.rect!.sizeDelta = new(size * 3.4f);
        // The hand comes from the middle of the screen, so that it never covers the edge that it points to. Long things have words: it comes from the side.
        var from = Vector2.Normalize(layer.Area.Center - place + new Vector2(0, 1));
        if (area.Size.X > 1.6f * area.Size.Y)
            from = Vector2.Normalize(new(place.X < layer.Area.Center.X - 1 ? 1 : -1, 0.2f * MathF.Sign(from.Y)));
        if (
            words is { ActiveInHierarchy: true, rect: { } page }
            && page.Area.Contains(page.ScreenToLocal(layer.LocalToScreen(place + from * (Edge(area.Size, from) + 100))))
        )
            from = Vector2.Normalize(new(page.ScreenToLocal(layer.LocalToScreen(place)).X < page.Area.Center.X ? -1 : 1, 0.4f));
        var time = (float)(Clock.UnscaledNow % beat) / beat;
        var away = Edge(area.Size, from) + 24 * (0.5f + 0.5f * MathF.Cos(time * MathF.Tau));
        hand.rect!.anchoredPosition = from * away;
        hand.localRotation = MathF.Atan2(from.Y, from.X) * (180 / MathF.PI) + 47;
        foreach (var (i, ring) in rings.Index())
        {
            var share = (time + i * 0.5f) % 1;
            ring.owner.rect!.sizeDelta = new(size * (0.9f + share));
            ring.color = Color.White.WithAlpha(1 - share);
        }
    }

    /// How far from the middle of a thing its border is, less the tip of a finger.
    static float Edge(Vector2 size, Vector2 towards) =>
        Math.Min(size.X / Math.Abs(towards.X), size.Y / Math.Abs(towards.Y)) / 2 - 0.25f * Math.Min(size.X, size.Y);

    public static SceneObject Create(SceneObject target)
    {
        // Its tip is the point round which it turns.
        const float size = 190,
            tip = 22;
        var hand = Skin.Art("finger", Skin.Middle(size, size * 240 / 220));
        hand.rect!.pivot = new(tip / size, 1 - tip / (size * 240 / 220));
        var light = new SceneObject(
            "Light",
            Skin.Middle(0, 0),
            new Piece("glow") { raycastTarget = false, color = Skin.Honey.WithAlpha(0.8f) }
        );
        Piece[] rings = [Ring(), Ring()];
        return new(
            "Hand",
            Skin.Middle(0, 0),
            new PointingHand
            {
                target = target,
                hand = hand,
                light = light,
                rings = rings,
            }
        )
        {
            light,
            new SceneObject(
                "Over",
                Skin.Middle(0, 0),
                new Canvas
                {
                    overrideSorting = true,
                    sortingLayer = SortingLayer.AboveAll,
                    sortingOrder = Order,
                    takesPresses = false,
                }
            )
            {
                new SceneObject("Ring", Skin.Middle(0, 0), rings[0]),
                new SceneObject("Ring", Skin.Middle(0, 0), rings[1]),
                hand,
            },
        };

        static Piece Ring() => new("touch-ring") { raycastTarget = false };
    }
}
