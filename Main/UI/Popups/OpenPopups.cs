using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// The open popups of one kind, such as profiles. A popup that is already open is not opened again.
public sealed class OpenPopups<T, TKey>(Func<T, TKey> about)
    where T : BasePopup
{
    readonly List<T> open = [];

    public void Add(T popup) => open.Add(popup);

    public void Remove(T popup) => open.Remove(popup);

    /// Closes the popups above the wanted one. Null if it is not open.
    public T? ComeBackTo(TKey wanted)
    {
        open.RemoveAll(p => !p.IsAlive());
        if (open.Find(p => EqualityComparer<TKey>.Default.Equals(about(p), wanted)) is not { } popup)
            return null;
        while (Navigation.ActivePopup is { } top && top != popup)
            top.Close();
        return popup;
    }
}
