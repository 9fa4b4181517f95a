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

    /// Lets a label show icons by tags such as <c>&lt;sprite name="GOLD"&gt;</c>.
    public static Label AddIcons(Label label)
    {
        label.icons = name => Find(name, label);
        // It may have been laid out before.
        label.Changed();
        return label;
    }

    static Sprite? Find(string name, Label label)
    {
        foreach (var place in places)
        {
            if (!Assets.IsKnown(place + name))
                continue;
            Sprite? found = null;
            var late = false;
            Pieces.Get(place + name, sprite =>
            {
                found = sprite;
                if (late && label.IsAlive())
                    label.Changed();
            });
            late = true;
            return found;
        }
        return null;
    }
}
