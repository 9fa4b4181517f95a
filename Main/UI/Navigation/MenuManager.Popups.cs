using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// The popups of the scene, with a dark layer behind the top one.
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
        // Shown at once, so that a press that has begun does not reach the screen below.
        NullCheck.SetActive(popupOverlay, true);
        TransitionPopupOverlay();
        UpdateHeaderOrder(popup.isUnderHeader);
        return popup;
    }

    /// Scales popups up in high windows, until they are nearly as wide as the screen. Popups that are not centred keep their size.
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

    /// Waits one frame, until closed popups are removed.
    public void TransitionPopupOverlay() => StartRoutine(PlaceOverlay());

    System.Collections.IEnumerator PlaceOverlay()
    {
        yield return null;
        if (!popupOverlay.IsAlive())
            yield break;
        popupOverlay.Active = IsPopupActive;
        if (ActivePopup is not { } top)
            yield break;
        popupOverlay.SiblingIndex = 0;
        popupOverlay.SiblingIndex = top.owner.SiblingIndex - 1;
    }

    /// Draws the header above or below the top popup.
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
            popupOverlay?.Active = false;
    }

    public static T? GetPopupInChildren<T>()
        where T : class => instance is { } menus ? menus.CurrentSceneHistory.Popups.OfType<T>().FirstOrDefault() : null;
}
