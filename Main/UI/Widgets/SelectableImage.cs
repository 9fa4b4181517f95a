/*
 * Shows a picture in a pressable cell, with a ring over it as the mark of selection. Create
 * connects the button once to OnClick, which passes on to the action from the latest Init, so a
 * reused view needs only another Init. A click does not move the ring itself: in a Selector the
 * action leads to Select, which calls OnSelect and OnDeselect.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.UI;

/// A picture that can be selected.
public sealed class SelectableImage : LoadedImage, ISelectable<AssetReference>
{
    readonly SceneObject selected = Ring();
    Action? onClick;

    public void Init(AssetReference reference, bool isSelected, Action onClick)
    {
        this.onClick = onClick;
        LoadIcon(reference);
        selected.Active = isSelected;
    }

    public void OnSelect() => selected.Active = true;

    public void OnDeselect() => selected.Active = false;

    public void OnClick() => onClick?.Invoke();

    /// The mark around a selected picture.
    public static SceneObject Ring() =>
        new("Chosen", RectTransform.Fill(-8, -8, -8, -8))
        {
            Skin.Art("chosen", RectTransform.Fill()),
            Skin.Art("badge-ok", RectTransform.At(Anchor.UpperRight, 6, 4, 44, 44)),
        };

    public static SelectableImage Create(float size = 128)
    {
        var made = new SelectableImage
        {
            icon = new Icon { raycastTarget = false, preserveAspect = true },
        };
        // At the default size of 128 the picture measures 89.6, which leaves 38.4 of the cell's
        // width around it.
        return new SceneObject(
            "Picture",
            Skin.Middle(size, size),
            new Piece("cell-empty"),
            new Button(made.OnClick),
            new GenericButtonSFX(GenericButtonSfxEnum.Action)
        )
        {
            new SceneObject("Icon", Skin.Middle(size * 0.7f, size * 0.7f), made.icon),
            made.selected,
        }.Add(made);
    }
}
