using Tarnwick.Engine;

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
