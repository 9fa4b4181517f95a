using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Events;

/// Watches for the end of an event while its screen is open. It tells once that the battles are over. When the event itself has ended, or
/// its battles have started anew, it tells so and leads home.
public sealed class EventMenuInterrupt
{
    public string resetGameplayPopupTitle = "EVENT_INFO_POPUP_TITLE";
    public string resetGameplayPopupText = "EVENT_RESET_CASTLE_TITLE";
    public string endEventPopupTitle = "EVENT_INFO_POPUP_TITLE";
    public string endEventPopupText = "EVENT_IS_ALREADY_ENDED";
    public string endGameplayPopupTitle = "EVENT_INFO_POPUP_TITLE";
    public string endGameplayPopupText = "GAMEPLAY_END";

    BaseMenu? screen;
    EventData? eventData;

    /// True while a popup is open, and on the way home.
    bool closingPopup;

    /// The player has been told that the battles are over.
    bool endingPopupShown;

    /// Called when the battles are over, to disable what cannot be played any more.
    public event Action? onGameplayEnd;

    public void Init(BaseMenu owner, EventData? record)
    {
        (screen, eventData) = (owner, record);
        Check();
    }

    /// Call it in OnEnable of the screen. <paramref name="additionalNotifications"/> are other notifications after which the event may have
    /// ended.
    public void WatchWhileEnabled(Component owner, params ReadOnlySpan<Notification.Type> additionalNotifications)
    {
        Check();
        owner.ListenWhileEnabled(
            _ => Check(),
            [
                Notification.Type.EVENT_UPDATE,
                Notification.Type.GAMEPLAY_UPDATE,
                Notification.Type.APPLICATION_RESUME,
                .. additionalNotifications,
            ]
        );
    }

    void Check()
    {
        if (!CheckEndOfEvent())
            CheckEndOfGameplay();
    }

    public bool CheckEndOfEvent()
    {
        if (closingPopup)
            return true;
        if (eventData?.IsEventEnteredAndRunning() != false)
            return false;
        ShowPopup(endEventPopupTitle, endEventPopupText, true);
        return true;
    }

    public bool CheckEndOfGameplay()
    {
        if (closingPopup)
            return true;
        if (eventData?.IsCurrentGameplayRunning() != false)
            return false;
        if (eventData.IsGameplayRunning())
            ShowPopup(resetGameplayPopupTitle, resetGameplayPopupText, true);
        else if (!endingPopupShown)
            ShowPopup(endGameplayPopupTitle, endGameplayPopupText, false);
        return true;
    }

    void ShowPopup(string title, string text, bool forceBack)
    {
        // A hidden screen checks again when it is shown.
        if (screen is { IsActiveAndEnabled: true })
            screen.StartRoutine(WaitBeforeOpenPopup(title, text, forceBack));
    }

    /// Several notifications may come in one frame, so the popup opens in the next one.
    IEnumerator WaitBeforeOpenPopup(string title, string text, bool forceBack)
    {
        do yield return null;
        while (SceneFieldManager.IsSceneLoading || SceneFieldManager.instance.IsFadingInOrActive);
        if (closingPopup)
            yield break;
        closingPopup = endingPopupShown = true;
        onGameplayEnd?.Invoke();
        var popup = forceBack
            ? GenericErrorPopup.ShowError(title, text, true, null)
            : Navigation.OpenPopup(new RulesEventEndingLayerData(SceneType.MENU, ScreenType.HERO_EVENT_ENDING, eventData!));
        ScreenInterruptionManager.instance.Stop(ScreenInterruptionType.TUTORIAL);
        if (popup == null)
            OnPopupClosed(forceBack);
        else
            popup.AddOnPostCloseCallback(() => OnPopupClosed(forceBack));
    }

    void OnPopupClosed(bool forceBack)
    {
        // No other popup on the way home.
        closingPopup = forceBack;
        Navigation.ActivePopup?.Close();
        if (forceBack)
            ForceBackHome();
        else
            CheckEndOfEvent();
    }

    static void ForceBackHome()
    {
        Navigation.ClearNavigationReplacer();
        Navigation.ForceBackMenu(ScreenType.HOME);
    }
}
