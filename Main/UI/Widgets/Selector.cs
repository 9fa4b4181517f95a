/*
 * Fills a container with one view for each value and moves the mark between them. Init can run
 * again with another list: it takes the views it has from the front, creates more when they run
 * out and hides those left over. A click on a view leads to Select, which moves the mark first and
 * then reports the value.
 */
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Shows one value of a <see cref="Selector{T, U}"/>.
public interface ISelectable<T>
{
    void Init(T t, bool selected, Action onClick);
    void OnSelect();
    void OnDeselect();
}

/// A list of values of which one can be selected. Its views are reused.
public class Selector<T, U> : Component
    where U : Component, ISelectable<T>
{
    public required Func<U> prefab;
    public required SceneObject container;
    readonly List<U> items = [];
    U? selected;
    Action<T, U>? onSelect;

    public IReadOnlyList<U> Items => items;

    /// Without a valid <paramref name="selectedId"/> no value is marked.
    public void Init(IEnumerable<T> list, int selectedId, Action<T, U> onSelect, Action<T, U>? onInit = null)
    {
        this.onSelect = onSelect;
        var count = 0;
        foreach (var (i, value) in list.Index())
        {
            // With 3 views and 5 values, only the indexes 3 and 4 create one.
            if (i == items.Count)
            {
                items.Add(prefab());
                container.Add(items[i].owner);
            }
            var view = items[i];
            view.owner.Active = true;
            // The action captures this value, so a reused view needs a new one, or its click would
            // report an old value.
            view.Init(value, i == selectedId, () => Select(value, view));
            onInit?.Invoke(value, view);
            if (i == selectedId)
                selected = view;
            count++;
        }
        foreach (var view in items.Skip(count))
            view.owner.Active = false;
    }

    public void Select(T t, U u)
    {
        // A click on the marked view is not reported again.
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
