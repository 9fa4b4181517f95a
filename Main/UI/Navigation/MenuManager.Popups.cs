using System.Collections;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// The popups of the scene, with a dark layer behind the top one.
public sealed partial class MenuManager
{
    /// Also true for popups that a new menu will cover as soon as the curtain is closed, but not for messages.
    internal bool ShowsPopup =>
        popupContainer.Children.Any(c => c.Active && c.IsAlive() && c.Get<BasePopup>() is not (null or GenericErrorPopup));

    public BasePopup CreatePopup(Template template, NavigationLayerData place)
    {
        var created = template.Create();
        var popup = created.Get<BasePopup>() ?? throw new InvalidOperationException($"\"{created.name}\" is no popup");
        place.Screen = popup;
        popupContainer.Add(created);
        LetGrow(created);
        // Each popup is a little closer to the camera than the one below.
        created.localPosition -= new System.Numerics.Vector3(0, 0, Navigation.Popups.Count() + 1);
        // Shown at once, so that a press that has begun does not reach the screen below. Shown anew, it ignores the rest of a double click.
        NullCheck.SetActive(popupOverlay, false);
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

    /// Adapts the header and the dark layer to the popups that are left.
    internal void ClosePopup()
    {
        UpdateHeaderOrder(Navigation.ActivePopup?.isUnderHeader == true);
        TransitionPopupOverlay();
    }

    /// Hides the popups of the menus below, and shows those of the current one again.
    void UncoverPopups()
    {
        var seen = Navigation.Popups.ToHashSet();
        var hasChanged = false;
        foreach (var popup in popupContainer.Children.Select(c => c.Get<BasePopup>()).OfType<BasePopup>().ToList())
        {
            if (popup.Data?.Screen != popup || popup.owner.Active == seen.Contains(popup))
                continue;
            popup.owner.Active = !popup.owner.Active;
            hasChanged = true;
        }
        if (hasChanged)
            BasePopup.FilterMusic(Navigation.ActivePopup);
        ClosePopup();
    }

    /// Waits one frame, until closed popups are removed.
    public void TransitionPopupOverlay() => StartRoutine(PlaceOverlay());

    IEnumerator PlaceOverlay()
    {
        yield return null;
        if (!popupOverlay.IsAlive())
            yield break;
        popupOverlay.Active = Navigation.IsPopupActive;
        if (Navigation.ActivePopup is not { } top)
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
        if (Navigation.ActivePopup is not { } popup)
            popupOverlay?.Active = false;
        // A press beside a question is no answer, unless it has a cross.
        else if (popup is not GenericErrorPopup { canClickToClose: false })
            popup.GoBack();
    }

    public static T? GetPopupInChildren<T>()
        where T : class => Navigation.Popups.OfType<T>().FirstOrDefault();
}
