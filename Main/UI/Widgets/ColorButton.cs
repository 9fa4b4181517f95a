/*
 * Draws a round swatch from stacked circles and passes presses to the action given to Init. A
 * press does not move the selection mark by itself; that takes OnSelect, OnDeselect or another
 * Init. Before the first Init a press does nothing.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.UI;

/// A round button with a colour.
public sealed class ColorButton : Component, ISelectable<Color>
{
    public readonly SceneObject selected = new(
        "Selected",
        RectTransform.Fill(-7, -7, -7, -7),
        new RoundImage { color = Skin.Honey, raycastTarget = false }
    );
    readonly Image image = new RoundImage { raycastTarget = false };
    Action? onClick;

    public void Init(Color color, bool isSelected, Action onClick)
    {
        (image.color, this.onClick) = (color, onClick);
        selected.Active = isSelected;
    }

    public void OnSelect() => selected.Active = true;

    public void OnDeselect() => selected.Active = false;

    public void OnClick() => onClick?.Invoke();

    public static ColorButton Create(float size = 84)
    {
        var made = new ColorButton();
        return new SceneObject(
            "Colour",
            Skin.Middle(size, size),
            new Image { color = Color.Clear },
            new Button(made.OnClick),
            new GenericButtonSFX(GenericButtonSfxEnum.Action)
        )
        {
            // Comes first so that the other circles are drawn over it. It is 7 larger on each
            // side, so only a ring around the rim shows.
            made.selected,
            new SceneObject("Rim", RectTransform.Fill(), new RoundImage { color = Skin.Outline, raycastTarget = false }),
            new SceneObject("Dot", RectTransform.Fill(5, 5, 5, 5), made.image),
        }.Add(made);
    }
}
