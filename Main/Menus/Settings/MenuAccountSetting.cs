/*
 * Builds the rows of the account page and shows or hides them by the state of the session.
 * InitializeUI makes that decision, and runs at the start, after a failed sign-in, after signing
 * out and after a guest reset. A sign-in goes through FederatedLogin, which asks for the account
 * with ProviderPopup.Ask; meanwhile IsSNSSignInRunning makes MenuSettings ignore the return
 * button. Signing out, resetting and deleting each ask for confirmation first.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Settings;

/// Account settings: name and number, sign-in, and deletion.
public sealed class MenuAccountSetting : Component
{
    readonly Label accountIdText;
    readonly SceneObject signedContainer;
    readonly SceneObject signinContainer;
    readonly SceneObject resetGuestButton;
    readonly SceneObject deleteAccountButton;

    public MenuAccountSetting()
    {
        // This component sits on the row of the account number, so owner means that row alone. The
        // other rows are separate objects, which reach the page through Rows; hiding owner does
        // not hide them.
        SettingRows.Choice("menus/Profile", "SETTINGS_ACCOUNT_ID", MenuSettings.Line(), "", CopyIdToClipboard, out accountIdText).Add(this);
        signedContainer = Choice("menus/Confirm", "SETTINGS_SIGNED", "BUTTON_SIGN_OUT", AskToSignOut, Tone.Rose);
        // It contains the name as the player has typed it.
        var signed = signedContainer.GetBelow<Label>(true)!;
        (signed.richText, signed.wrap) = (false, true);
        signinContainer = Choice("menus/Home", "SETTINGS_SIGN_IN", "BUTTON_SIGN_IN", OnGoogleSigninButton, Tone.Green);
        resetGuestButton = Choice("menus/Retry", "SETTINGS_RESET_GUEST", "SPLASH_RESET", OnResetAccountButton, Tone.Rose);
        deleteAccountButton = Choice("menus/Close", "SETTINGS_DELETE_ACCOUNT", "BUTTON_DELETE", OnDeleteAccountButton, Tone.Rose);
    }

    public SceneObject[] Rows => [owner, signedContainer, signinContainer, resetGuestButton, deleteAccountButton];
    public bool IsSNSSignInRunning { get; private set; }

    protected override void OnStart()
    {
        var login = FederatedLogin.instance;
        // The login object is shared and can outlive this row. Without the removal on destruction,
        // a later failure would still call InitializeUI on rows that are gone.
        login.SignInFailed += OnSNSSignInFail;
        WhenDestroyed(() => login.SignInFailed -= OnSNSSignInFail);
        login.ChooseAccount = ProviderPopup.Ask;
        InitializeUI();
    }

    /// The player may have been signed out.
    void OnSNSSignInFail()
    {
        IsSNSSignInRunning = false;
        InitializeUI();
    }

    public void InitializeUI()
    {
        var provider = UserHelper.GetSessionProvider();
        signedContainer.Active = provider is FederatedProvider.Google or "GOOGLE";
        // A null or empty name leaves the text of the row as it was.
        if (FederatedLogin.instance.Name is { Length: > 0 } name)
            signedContainer.GetBelow<TextLocalizer>(true)!.UpdateKey("SETTINGS_SIGNED_AS", name);
        resetGuestButton.Active = UserHelper.IsGuest;
        // An unknown user is asked to sign in again and gets the button without further
        // conditions. A guest gets it once the lessons are finished or the first steps are done;
        // with another provider the row stays hidden.
        signinContainer.GetBelow<TextLocalizer>(true)!.UpdateKey(UserHelper.IsUnknown ? "SETTINGS_SIGN_IN_AGAIN" : "SETTINGS_SIGN_IN");
        // Accounts cannot be linked during the first lessons.
        signinContainer.Active =
            UserHelper.IsUnknown
            || provider == FederatedProvider.Guest && (UserHelper.IsFtueFinished() || UserInfo.Get().Guidance.AreFirstStepsDone);
        deleteAccountButton.Active = User.instance.IsAccountLoaded();
        accountIdText.text = UserHelper.LoadAccountUid();
        // The row of the account number, which new players do not have yet.
        owner.Active = accountIdText.text.Length > 0;
    }

    public static void CopyIdToClipboard()
    {
        Input.WriteClipboard(UserHelper.LoadAccountUid());
        PopupManager.NotifyUserLoca("ACCOUNT_ID_COPIED");
    }

    public void OnGoogleSigninButton()
    {
        IsSNSSignInRunning = true;
        FederatedLogin.instance.TriggerGoogleLogin();
    }

    /// Only the name and the secret word lead back.
    void AskToSignOut() =>
        GenericErrorPopup
            .ShowError("LOGOUT_TITLE", "LOGOUT_TEXT", true, _ => OnLogoutButton())
            ?.AddCancelButton(null)
            .NameButtons("BUTTON_SIGN_OUT", "BUTTON_STAY");

    public void OnLogoutButton()
    {
        User.instance.Logout(true);
        InitializeUI();
    }

    public void OnResetAccountButton()
    {
        var popup = GenericErrorPopup.ShowError("LOGIN_RESET_GUEST_TITLE", "LOGIN_RESET_GUEST_TEXT", true, _ =>
        {
            // The reset runs whenever it is confirmed, but the rows are refreshed only while this
            // component exists, as it may have been destroyed by then.
            User.instance.ResetGuestAccount();
            if (this.IsAlive())
                InitializeUI();
        });
        popup?.AddCancelButton(null).NameButtons("BUTTON_FORGET_STORY", "BUTTON_KEEP");
    }

    /// Asks to confirm by typing a word. The deletion can be cancelled for some days.
    public static void OnDeleteAccountButton() => Calls.GetDeletionRules.Send(new(), result =>
        {
            // Without the rules from the server there is no delay to show, so a failed call opens
            // no popup and nothing can be confirmed.
            if (!result.Succeeded(out DeleteAccountConfigResponse? answer))
                return;
            Navigation.OpenPopup(
                new ConfirmTextPopup.ConfirmTextNavigationLayerData(
                    User.instance.DeleteRequest,
                    null,
                    TextProvider.GetText("DELETE_ACCOUNT_POPUP_TEXT"),
                    TextProvider.GetText("DELETE_ACCOUNT_POPUP_DESC", $"{answer.delay / 1440}"),
                    TextProvider.GetText("DELETE_ACCOUNT_CONFIRM_TEXT")
                )
            );
        });

    static SceneObject Choice(string icon, string key, string button, Action press, Tone tone) =>
        SettingRows
            .Row(icon, key, MenuSettings.Line(), 342)
            .With(Skin.Button(button, tone, press, RectTransform.At(Anchor.MiddleRight, -30, 0, 300, 92), 32));
}
