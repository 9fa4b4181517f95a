using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Onboarding;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Events;

/// Watches for the end of an event while its screen is open. When the play is over it says so, once; when the event itself is, or
/// when its play has begun anew, it says so and leads home.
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

    /// A popup of this watch is open.
    bool closingPopup;

    /// The player knows that the play is over.
    bool endingPopupShown;

    /// A popup is about to open: what cannot be played any more can be switched off.
    public event Action? onGameplayEnd;

    public void Init(BaseMenu owner, EventData? record)
    {
        (screen, eventData) = (owner, record);
        Check();
    }

    /// For the `OnEnable` of the screen, which may know of more news that can end an event.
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
        // A hidden screen looks again when it is shown.
        if (screen is { IsRunning: true })
            screen.StartRoutine(WaitBeforeOpenPopup(title, text, forceBack));
    }

    /// News come in swarms: the first of them opens the popup in the next frame, the others find it there.
    IEnumerator WaitBeforeOpenPopup(string title, string text, bool forceBack)
    {
        do yield return null;
        while (SceneFieldManager.IsSceneLoading || SceneFieldManager.instance?.IsFadingInOrActive == true);
        if (closingPopup)
            yield break;
        closingPopup = endingPopupShown = true;
        onGameplayEnd?.Invoke();
        var popup = forceBack
            ? GenericErrorPopup.ShowError(title, text, true, null)
            : PopupManager.OpenPopup(new RulesEventEndingLayerData(SceneType.MENU, ScreenType.HERO_EVENT_ENDING, eventData!));
        TutorialManager.instance?.StopCurrentTutorial();
        if (popup == null)
            OnPopupClosed(forceBack);
        else
            popup.AddOnPostCloseCallback(() => OnPopupClosed(forceBack));
    }

    void OnPopupClosed(bool forceBack)
    {
        // News that come on the way home open no other.
        closingPopup = forceBack;
        MenuManager.instance?.ActivePopup?.Close();
        if (forceBack)
            ForceBackHome();
        else
            CheckEndOfEvent();
    }

    static void ForceBackHome()
    {
        SceneFieldManager.instance!.ClearNavigationReplacer();
        MenuLoader.instance!.ForceBackMenu(new(SceneType.MENU, ScreenType.HOME));
    }
}
