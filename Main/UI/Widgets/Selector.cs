using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.UI;

/// A view of one value in a list of which one is chosen.
public interface ISelectable<T>
{
    void Init(T t, bool selected, Action onClick);
    void OnSelect();
    void OnDeselect();
}

/// Offers values of which one is chosen. Views that are not needed wait for the next list.
public class Selector<T, U> : Component
    where U : Component, ISelectable<T>
{
    public required Func<U> prefab;
    public required SceneObject container;
    readonly List<U> items = [];
    U? selected;
    Action<T, U>? onSelect;

    public IReadOnlyList<U> Items => items;

    /// Without a valid <paramref name="selectedId"/> nothing is marked; a view that was chosen before stays so.
    public void Init(IEnumerable<T> list, int selectedId, Action<T, U> onSelect, Action<T, U>? onInit = null)
    {
        this.onSelect = onSelect;
        var count = 0;
        foreach (var (i, value) in list.Index())
        {
            if (i == items.Count)
            {
                items.Add(prefab());
                container.Add(items[i].owner);
            }
            var view = items[i];
            view.owner.SetActive(true);
            view.Init(value, i == selectedId, () => Select(value, view));
            onInit?.Invoke(value, view);
            if (i == selectedId)
                selected = view;
            count++;
        }
        foreach (var view in items.Skip(count))
            view.owner.SetActive(false);
    }

    public void Select(T t, U u)
    {
        if (u == selected)
            return;
        selected?.OnDeselect();
        selected = u;
        u.OnSelect();
        onSelect?.Invoke(t, u);
    }
}

public sealed class ColorSelector : Selector<Color, ColorButton>;

public sealed class ImageSelector : Selector<AssetReference, SelectableImage>;

/// A dot of colour.
public sealed class ColorButton : Component, ISelectable<Color>
{
    public required SceneObject selected;
    public required Image image;
    Action? onClick;

    public void Init(Color color, bool isSelected, Action onClick)
    {
        (image.color, this.onClick) = (color, onClick);
        selected.SetActive(isSelected);
    }

    public void OnSelect() => selected.SetActive(true);

    public void OnDeselect() => selected.SetActive(false);

    public void OnClick() => onClick?.Invoke();

    public static ColorButton Create(float size = 84)
    {
        ColorButton made = null!;
        SceneObject ring = new(
            "Selected",
            RectTransform.Fill(-7, -7, -7, -7),
            new RoundImage { color = Skin.Honey, raycastTarget = false }
        );
        var image = new RoundImage { raycastTarget = false };
        made = new() { selected = ring, image = image };
        return new SceneObject(
            "Colour",
            Skin.Middle(size, size),
            new Image { color = Color.Clear },
            new Button(() => made.OnClick()),
            new GenericButtonSFX(GenericButtonSfxEnum.Action)
        )
        {
            ring,
            new SceneObject("Rim", RectTransform.Fill(), new RoundImage { color = Skin.Outline, raycastTarget = false }),
            new SceneObject("Dot", RectTransform.Fill(5, 5, 5, 5), image),
        }.Add(made);
    }
}

/// A picture of the content in a frame.
public sealed class SelectableImage : LoadedImage, ISelectable<AssetReference>
{
    public required SceneObject selected;
    Action? onClick;

    public void Init(AssetReference reference, bool isSelected, Action onClick)
    {
        this.onClick = onClick;
        LoadIcon(reference);
        selected.SetActive(isSelected);
    }

    public void OnSelect() => selected.SetActive(true);

    public void OnDeselect() => selected.SetActive(false);

    public void OnClick() => onClick?.Invoke();

    /// Lies round what is chosen.
    public static SceneObject Ring() =>
        new("Chosen", RectTransform.Fill(-8, -8, -8, -8))
        {
            Skin.Art("chosen", RectTransform.Fill()),
            Skin.Art("badge-ok", RectTransform.At(Anchor.UpperRight, 6, 4, 44, 44)),
        };

    public static SelectableImage Create(float size = 128)
    {
        SelectableImage made = null!;
        var icon = new Icon { raycastTarget = false, preserveAspect = true };
        var chosen = Ring();
        made = new() { icon = icon, selected = chosen };
        return new SceneObject(
            "Picture",
            Skin.Middle(size, size),
            new Piece("cell-empty"),
            new Button(() => made.OnClick()),
            new GenericButtonSFX(GenericButtonSfxEnum.Action)
        )
        {
            new SceneObject("Icon", Skin.Middle(size * 0.7f, size * 0.7f), icon),
            chosen,
        }.Add(made);
    }
}
