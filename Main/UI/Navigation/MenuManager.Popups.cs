using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// The popups of the scene: the newest on top, a dark layer right behind it.
public sealed partial class MenuManager
{
    public BasePopup? ActivePopup => CurrentSceneHistory.CurrentPopup;
    public bool IsPopupActive => CurrentSceneHistory.IsPopupActive;

    public BasePopup CreatePopup(Template template)
    {
        var created = template.Create();
        var popup = created.Get<BasePopup>() ?? throw new InvalidOperationException($"\"{created.name}\" is no popup");
        popupContainer.Add(created);
        LetGrow(created);
        CurrentSceneHistory.Push(popup);
        // The dark is there at once, or a finger that is just lifted would still press what lies below.
        NullCheck.SetActive(popupOverlay, true);
        TransitionPopupOverlay();
        UpdateHeaderOrder(popup.isUnderHeader);
        return popup;
    }

    /// In high windows, until its paper is nearly as wide as the screen. One that lies beside the middle leaves room for something else.
    static void LetGrow(SceneObject popup)
    {
        const float high = 900;
        const float widest = 1500;
        if (popup.Children.FirstOrDefault(c => c.Get<WindowMotion>() != null)?.rect is { sizeDelta.X: > 0 and var wide } paper)
            popup.Add(new GrowsInHighWindows(high, Math.Max(1, widest / (wide + 2 * Math.Abs(paper.anchoredPosition.X)))));
    }

    internal void ClosePopup(BasePopup popup)
    {
        CurrentSceneHistory.Remove(popup);
        UpdateHeaderOrder(ActivePopup?.isUnderHeader == true);
        TransitionPopupOverlay();
    }

    /// One frame later, when closed popups have gone.
    public void TransitionPopupOverlay() => StartRoutine(PlaceOverlay());

    System.Collections.IEnumerator PlaceOverlay()
    {
        yield return null;
        if (!popupOverlay.IsAlive())
            yield break;
        popupOverlay.SetActive(IsPopupActive);
        if (ActivePopup is not { } top)
            yield break;
        popupOverlay.SiblingIndex = 0;
        popupOverlay.SiblingIndex = top.owner.SiblingIndex - 1;
    }

    /// The bar is seen above the top popup or lies under it.
    public void UpdateHeaderOrder(bool setAbove)
    {
        if (header.IsAlive())
            header.sortingLayer = setAbove ? SortingLayer.Popup : SortingLayer.AboveDefault;
    }

    public void OnBackgroundClicked()
    {
        if (ActivePopup is { } popup)
            popup.Dismiss();
        else
            popupOverlay?.SetActive(false);
    }

    public static T? GetPopupInChildren<T>()
        where T : class => instance is { } menus ? menus.CurrentSceneHistory.Popups.OfType<T>().FirstOrDefault() : null;
}
