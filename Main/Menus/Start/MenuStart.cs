/*
 * Builds the start screen and turns taps into a start, a reset or a visit to the settings. Create
 * puts the parts together, with an area over the whole screen that calls Go. Go leaves the work to
 * ServerListManager, which also shows the prompt, the settings button and the guests' part once it
 * knows a server. OnStart drops content left over from a game, unless it is still needed, and then
 * follows the download. IsLeaving keeps taps and buttons from acting while a start is under way.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Start;

/// The start screen, which belongs to its scene.
public sealed class MenuStart : BaseMenu
{
    static readonly MusicConfigAssetReference music = new("music/title");

    /// Hidden once the player has tapped.
    public readonly SceneObject tapToStartObject = Skin.Text(
        Skin.Words("", 64, wrap: false, smallest: 40),
        RectTransform.At(Anchor.LowerCenter, 70, 70, 390, 90),
        "TAP_TO_START"
    );

    /// The progress of the first download, until the first steps can begin. Later downloads have a screen of their own.
    readonly Label progress = Skin.Words("", 64, wrap: false);
    readonly Label settingsText = Skin.Words("", 27, align: HorizontalAlignment.Right);
    public readonly SceneObject settingsButton;
    readonly SceneObject resetButton;
    public readonly SceneObject forGuests;

    MenuStart()
    {
        tapToStartObject.Add(new Breathing());
        settingsButton = Skin.Button("SPLASH_SETTINGS_GO", Tone.Blue, OnSettingButton, Skin.AtRight(24, 24, 254, 92), 38, "sign-settings");
        // Not where the settings, which a change of language closes, had their way back.
        resetButton = Skin.Button("SPLASH_RESET", Tone.Blue, OnResetButton, Skin.AtRight(24, 180, 254, 80), 32, "sign-retry");
        // Two switches decide over the reset button: ServerListManager shows this parent when the
        // server is known, and ShowAccount shows the button itself for guests. With a single
        // object, one would undo the other.
        forGuests = new("For guests", RectTransform.Fill()) { resetButton };
    }

    public static MenuStart Create()
    {
        var start = new MenuStart();
        var anywhere = Skin.Area("Tap", RectTransform.Fill(), start.Go);
        anywhere.Need<Button>().isMain = true;
        return new SceneObject("Start", RectTransform.Fill())
        {
            Dawn.Create(),
            anywhere,
            Skin.Art("logo", RectTransform.At(Anchor.UpperCenter, 0, -24, 980, 400)),
            start.tapToStartObject,
            Skin.Text(start.progress, RectTransform.At(Anchor.LowerCenter, 0, 70, 480, 90)),
            start.settingsButton,
            new SceneObject("Account", Skin.AtRight(34, 124, 520, 40), start.settingsText),
            start.forGuests,
        }.Add(start);
    }

    protected override void OnStart()
    {
        var record = new NavigationLayerData(SceneType.SPLASH, ScreenType.START);
        MenuManager.RePushMenu(this, record);
        InitHeader();
        SoundManager.instance.PlayMusic(music);
        AddressableAssetManager.instance.ReleaseAllCachedUnits();
        AddressableAssetManager.instance.ReleaseAllCachedultiPortraits();
        // The first steps are a part of the content.
        var needsContent = SceneFieldManager.preventCleaningDuringNextLoad || UserInfo.Get().Guidance.AreFirstStepsRunning;
        // With an account loaded, or with content that the next steps use, nothing is unloaded.
        // ServerListManager sets the flag when it returns here from the download scene, as the
        // fresh content would otherwise be dropped just before the game enters.
        if (!User.instance.IsAccountLoaded() && !needsContent)
        {
            AdsManager.instance.Forget();
            GameManager.instance.UnloadAddressableContent();
        }
        // The flag counts for one load only, so it is cleared after it has been read above.
        SceneFieldManager.preventCleaningDuringNextLoad = false;
        FollowDownload(DLCManager.instance);
    }

    void FollowDownload(DLCManager content)
    {
        content.OnDlcUpdatePercentChange += Show;
        content.OnDlcStepDownloadCompleted += Clear;
        content.OnDlcUpdateEnd += End;
        // The events hold references to these handlers. Without the removal, the content manager
        // would go on writing to the label of a destroyed screen.
        WhenDestroyed(() =>
        {
            content.OnDlcUpdatePercentChange -= Show;
            content.OnDlcStepDownloadCompleted -= Clear;
            content.OnDlcUpdateEnd -= End;
        });

        // The percentage is cut and not rounded, so a share of 0.257 shows 25. Once the "data" tag
        // is there, the label stays empty even if other content still reports progress.
        void Show(float share) => progress.text = content.IsTagDownloaded("data") ? "" : TextProvider.Percent($"{(int)(share * 100)}");
        void Clear() => progress.text = "";
        void End(bool success) => Clear();
    }

    /// <summary>
    /// The account may have changed in the settings, so its texts are renewed whenever the screen
    /// is enabled again.
    /// </summary>
    protected override void OnEnable()
    {
        base.OnEnable();
        ShowAccount();
    }

    /// Shows whether the player is signed in. Only guests can start over, because their story is only on this machine.
    public void ShowAccount()
    {
        resetButton.Active = UserHelper.IsGuest;
        settingsText.text = TextProvider.GetText(
            UserHelper.IsUnknown || UserHelper.IsGuest ? "SPLASH_SETTINGS_NO_ACCOUNT" : "SPLASH_SETTINGS_ACCOUNT"
        );
        settingsButton.GetBelow<TextLocalizer>(true)!.UpdateKey(UserHelper.IsUnknown ? "SPLASH_SETTINGS_LOGIN" : "SPLASH_SETTINGS_GO");
    }

    /// There is no header here.
    public override void InitHeader() => Header.instance?.owner.Active = false;

    public override void OnReturnButton()
    {
        // Without a manager the comparison holds and the popup may come, unlike in IsLeaving,
        // where a missing manager blocks.
        if (ServerListManager.instance?.IsLoadingServer() != true)
            GameManager.instance.ShowQuitPopupIfSupported();
    }

    public void Go()
    {
        if (IsLeaving)
            return;
        ServerListManager.instance!.GoToServer();
        // GoToServer returns without starting while no server is known. The prompt then stays,
        // because the player has to tap again.
        if (ServerListManager.instance.IsLoadingServer())
            tapToStartObject.Active = false;
    }

    /// <summary>
    /// A missing manager gives null, which is not false, and so counts as leaving. Callers that
    /// have passed this check can therefore use the instance without testing it for null.
    /// </summary>
    static bool IsLeaving => UserInfo.Get().Guidance.AreFirstStepsRunning || ServerListManager.instance?.IsLoadingServer() != false;

    public void OnResetButton()
    {
        if (IsLeaving)
            return;
        // The account is reset only in the callback. ShowAccount follows, because the screen stays
        // enabled and OnEnable does not run again.
        var popup = GenericErrorPopup.ShowError("LOGIN_RESET_GUEST_TITLE", "LOGIN_RESET_GUEST_TEXT", true, _ =>
        {
            ServerListManager.instance!.ResetAccount();
            ShowAccount();
        });
        popup?.AddCancelButton(null).NameButtons("BUTTON_FORGET_STORY", "BUTTON_KEEP");
    }

    public static void OnSettingButton()
    {
        if (!IsLeaving)
            Navigation.OpenMenu(new(SceneType.SPLASH, ScreenType.SETTINGS));
    }
}
