using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A text with icons and links. The icons appear when they are loaded.
public sealed class AssetText : Component
{
    /// Folders in which icons are searched.
    static readonly string[] places = ["", "currencies/", "status/", "items/", "gear/", "classes/", "traits/"];

    public required Label text;
    public RectTransform RectTransform => text.owner.rect!;

    protected override void OnCreate() => AddIcons(text);

    public void SetText(string str) => text.text = str;

    /// The id of the link under a point of the screen.
    public string? FindIntersectingLink(Vector2 position) => text.FindLinkOnScreen(position);

    /// Lets a label show icons by tags such as <c>&lt;sprite name="GOLD"&gt;</c>. It holds each until it is destroyed.
    public static Label AddIcons(Label label)
    {
        var icons = new Dictionary<string, Sprite?>();
        label.icons = name =>
        {
            if (!icons.ContainsKey(name) && places.Select(place => place + name).FirstOrDefault(Assets.IsKnown) is { } piece)
                Load(piece, found => icons[name] = found);
            return icons.GetValueOrDefault(name);
        };
        // It may have been laid out before.
        label.Changed();
        return label;

        void Load(string piece, Action<Sprite?> show)
        {
            show(null);
            var isLate = false;
            if (Pieces.Get(piece, found =>
                {
                    show(found);
                    if (isLate && label.IsAlive())
                        label.Changed();
                }))
                label.WhenDestroyed(() => Pieces.GiveBack(piece));
            isLate = true;
        }
    }
}
