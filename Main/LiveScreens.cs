/*
 * Answers the requests of the player's state and the network code with real popups, scenes and the
 * curtain. Game.Start installs it as the current Screens before it connects the events. Methods
 * that begin something lasting, such as CloseCurtain and AskForPayment, return an action with
 * which the caller ends it. The only state is the open offer to keep an account, which prevents a
 * second one.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Start;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main;

/// Shows what the player's state and its calls ask for.
public sealed class LiveScreens : Screens
{
    /// <summary>
    /// Inside this class the name means this manager, not the Scenes with which Game registers its
    /// scenes.
    /// </summary>
    static SceneFieldManager Scenes => SceneFieldManager.instance;

    /// The open question whether to keep an account that will be deleted.
    BasePopup? offer;

    /// <summary>
    /// Returns false if no popup could be opened; the caller then gets none of its callbacks.
    /// </summary>
    public override bool Ask(Question question)
    {
        if (GenericErrorPopup.ShowError(question.Title, question.Text, false, null) is not { } popup)
            return false;
        // A button appears only for an answer that the question provides.
        if (question.Ok is { } ok)
            popup.AddOkButton(_ => ok());
        if (question.Retry is { } retry)
            popup.AddRetryButton(_ => retry());
        if (question.Cancel is { } cancel)
            popup.AddCancelButton(_ => cancel());
        // Tells the asker when the popup goes away without an answer, so that it does not wait
        // forever.
        popup.onDestroyWithoutActionCallback = _ => question.Gone?.Invoke();
        popup.SetCanClickToClose(question.CanBeClosed);
        return true;
    }

    public override void Notify(string text)
    {
        // Without a place for notifications the text is dropped.
        if (PopupManager.instance?.notificationNode != null)
            PopupManager.NotifyUser(text);
    }

    public override bool IsAsking => MenuManager.GetPopupInChildren<GenericErrorPopup>() != null;

    public override bool IsChangingScene => SceneFieldManager.IsSceneLoading;

    public override Action RememberScreen() => Navigation.Remember();

    public override void ShowTitle(bool anew)
    {
        // If the title is already open and need not be built anew, only its account display is
        // refreshed.
        if (anew || Scenes.CurrentSceneType != SceneType.SPLASH)
            Scenes.OpenSplashScene();
        else
            (Navigation.CurrentMenu as MenuStart)?.ShowAccount();
    }

    public override void OfferToKeepAccount(Action keep, Action leave)
    {
        // While an offer is open, a further call is ignored along with its two actions.
        if (offer.IsAlive())
            return;
        // The one in which the player has asked for the deletion.
        MenuManager.GetPopupInChildren<ConfirmTextPopup>()?.Close();
        offer = Navigation.OpenPopup(
            new ConfirmTextPopup.ConfirmTextNavigationLayerData(
                () =>
                {
                    // Read when the button is pressed; by then the field holds the popup opened
                    // here.
                    offer?.Close();
                    keep();
                },
                leave,
                TextProvider.GetText("CANCEL_ACCOUNT_POPUP_TEXT"),
                TextProvider.GetText("CANCEL_ACCOUNT_POPUP_DESC"),
                TextProvider.GetText("CANCEL_ACCOUNT_CONFIRM_TEXT")
            )
            {
                confirmKey = "BUTTON_KEEP",
                cancelKey = "BUTTON_LET_GO",
                isSafe = true,
            }
        );
        // A click beside the popup must not close it, since the player has to decide.
        offer?.SetCanClickToClose(false);
    }

    /// <summary>
    /// Closes the curtain and returns the action that opens it again. Without a curtain that action
    /// does nothing, so callers need no check.
    /// </summary>
    public override Action CloseCurtain(bool showText)
    {
        if (Scenes.GetFadingTransition() is not { } curtain)
            return () => { };
        curtain.SetTransitionAnimation(AnimatedTransition.SCENE_TRANSITION, null);
        curtain.Transition(false, showText);
        // Asks for the curtain again, because it may be gone by the time the action runs.
        return () => Scenes.GetFadingTransition()?.Transition(true, showText);
    }

    public override void ShowRewards(IEnumerable<Receivable>? rewards, ReceivableSourceEnum source)
    {
        // The data works out which rewards can be shown; if there are none, no empty popup opens.
        var data = new ResultRewardsData(ScreenType.SHOP_RESULT_POPUP, rewards, source);
        if (data.shownLoots.Count > 0)
            Navigation.OpenPopup(data);
    }

    public override Action AskForPayment(IAPData product, string purse, bool isEnough, Action<StoreOutcome> chosen)
    {
        var window = StoreWindow.Open(product, purse, isEnough, chosen);
        return () =>
        {
            // The window may already have closed itself after the player's choice.
            if (window.IsAlive())
                window.owner.Destroy();
        };
    }

    public override string GetHistory(bool withoutLast) => Navigation.GetStringNavigation(withoutLast);

    public override bool IsEventOpen => Navigation.AnEventMenuIsOpen;
}
