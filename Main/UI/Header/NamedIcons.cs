/*
 * Builds a glass panel with a label and an icon row in its constructor and attaches itself to it,
 * so a subclass has only to set its type and fill the two.
 */
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A few words with icons beside them.
public abstract class NamedIcons : HeaderComponent
{
    protected readonly Label text = Skin.Words("", 30, wrap: false);
    /// <summary>
    /// Assigned through the out argument while the constructor builds the tree.
    /// </summary>
    protected readonly IconRow icons;

    protected NamedIcons(string name) =>
        new SceneObject(
            name,
            Skin.Middle(328, 72),
            new Piece("panel-glass") { raycastTarget = false },
            new Row
            {
                spacing = 18,
                padding = new(24, 20, 4, 4),
                childAlignment = Anchor.MiddleLeft,
            },
            new SizeFitter { horizontalFit = FitMode.PreferredSize }
        )
        {
            new SceneObject("Label", Skin.Middle(160, 40), text),
            IconRow.Create(Skin.Middle(60, 60), out icons),
        }.Add(this);
}
