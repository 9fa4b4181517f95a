/*
 * Runs the castle screen: it sets up header, music and map, opens the popups for blessings and
 * tea, and watches for the end of the run. Three sources lead to VerifyReset: a check every
 * second, a castle notification, and the return to a screen that was covered when one came. If the
 * run is over, ShowPopupReset starts TellAndGoHome, which tells the player, waits for the popup to
 * go and returns to the home screen. Derived screens can change the conditions and the message
 * through the virtual members.
 */
using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Castle;

/// The screen of a castle. When the castle closes, it leads home.
public partial class MenuCastle : BaseMenu
{
    public enum LoadState
    {
        NotLoaded,
        Loaded,
        NeedToReload,
        IsReloading,
    }

    public readonly CastleMapUi mapUi;

    /// <summary>
    /// A notification that comes while the screen is inactive sets NeedToReload; OnEnable acts on
    /// it and sets Loaded again.
    /// </summary>
    LoadState loadState = LoadState.Loaded;
    /// <summary>
    /// Keeps the check that runs every second from starting the farewell again while the first is
    /// still under way.
    /// </summary>
    bool resetPopupAlreadyOpened;

    public MenuCastle()
    {
        mapUi = new(this);
        // The floor must be active to load.
        disableDuringLoading = false;
        allowDLCUpdateCheck = true;
        headers =
        [
            new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT),
            new(HeaderEnum.CASTLE_TIME, HeaderSide.LEFT),
            new(HeaderEnum.TITLE, HeaderSide.LEFT),
            new(HeaderEnum.CASTLE_CURRENCY, HeaderSide.RIGHT),
        ];
        musicConfigAsset = new("music/castle");
        increment = new(
            [ReceivableSourceEnum.CASTLE_CHEST, ReceivableSourceEnum.PLAYER_LEVEL_REWARD],
            ScreenType.CASTLE_DETAIL_POPUP,
            ScreenType.LEVEL_UP_POPUP
        );
    }

    static CastleHistoryManager History => UserInfo.Get().CastleHistoryManager;

    CastleMapView Map => mapUi.castleMapView;

    public override bool CanInteract => Map.UserCanInteract;
    /// <summary>
    /// The "or" belongs to the pattern, so both states count as loaded, and the map and the
    /// pictures must be ready in either case.
    /// </summary>
    public override bool IsReadyForDisplay => loadState is LoadState.Loaded or LoadState.NeedToReload && Map.IsReady && !Pieces.AreComing;

    /// False in an event that is not being played at the moment.
    public virtual bool UserCanInteractWithCastle => true;

    /// How much of the map the buttons at its right cover, in world units.
    public virtual float TilesWidth => 0;

    /// Whether the run is over, or gone. Nothing is known of it once the session has ended.
    public virtual bool CanAppearPopup =>
        User.instance.IsAccountLoaded() && History.castles.GetValueOrDefault(History.currentCastleId)?.IsActiveAndRunning() != true;

    protected override void OnCreate() => this.Listen(OnNotification, Notification.Type.CASTLE_UPDATE);

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        navigationData.within ??= new();
        // The door is heard only on entering from outside, not when moving about within a castle.
        arrivalSound = navigationData is WithinCastle ? "" : "door";
    }

    /// No notification tells when the run's time is over.
    protected override void OnStart()
    {
        VerifyReset();
        // The first check is made at once, the others a second apart. They may go on after the
        // popup is up, because ShowPopupReset ignores repeats.
        Repeat(VerifyReset, 1, 1);
    }

    public override void InitHeader()
    {
        base.InitHeader();
        headerInstance?.SetTitle(CastleMapView.GetHeaderTitle());
    }

    public override void BeforeDestroyed()
    {
        base.BeforeDestroyed();
        mapUi.BeforeDestroyed();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        // Another screen may have covered this one before the player was told.
        resetPopupAlreadyOpened = false;
        // Leaves loadState as it is, so a postponed check is still due the next time the screen is
        // enabled.
        if (DLCManager.instance.HasPendingDLCRevisionUpdate())
            return;
        if (loadState == LoadState.NeedToReload)
        {
            loadState = LoadState.Loaded;
            VerifyReset();
        }
    }

    protected virtual void OnNotification(Notification notification)
    {
        // A covered screen only notes that something changed. A visible one checks as soon as it
        // is ready.
        if (!owner.ActiveInHierarchy)
            loadState = LoadState.NeedToReload;
        else
            StartRoutine(VerifyWhenReady());
    }

    IEnumerator VerifyWhenReady()
    {
        // Tries again each frame, so that the popup does not appear over a map that is still
        // loading.
        while (!IsReadyForDisplay)
            yield return null;
        VerifyReset();
    }

    public void VerifyReset()
    {
        // By default a run that is missing from the history counts as over too: its lookup gives
        // null, which differs from true.
        if (CanAppearPopup)
            ShowPopupReset();
    }

    public void ShowPopupReset()
    {
        // Tests the condition again because this method is public and can be reached without
        // VerifyReset.
        if (resetPopupAlreadyOpened || !owner.ActiveInHierarchy || !CanAppearPopup)
            return;
        // Set before the routine starts, since the routine may wait for a long time before any
        // popup is visible.
        resetPopupAlreadyOpened = true;
        StartRoutine(TellAndGoHome());
    }

    /// Waits until the screen is visible.
    IEnumerator TellAndGoHome()
    {
        while (SceneFieldManager.IsSceneLoading || SceneFieldManager.instance.IsFadingInOrActive)
            yield return null;
        // An override may return null to show no popup; the way home then follows at once.
        if (AppearClosePopup() is { } popup)
            while (popup.IsAlive())
                yield return null;
        // The replacer is cleared first, so that it cannot take part in the forced return.
        Navigation.ClearNavigationReplacer();
        Navigation.ForceBackMenu(ScreenType.HOME);
    }

    public virtual GenericErrorPopup? AppearClosePopup() =>
        GenericErrorPopup.ShowError("CASTLE_RESET_TITLE", "CASTLE_IS_ALREADY_ENDED", true, null);

    public void OnBlessingInventoryButton()
    {
        if (Map.UserCanInteract)
            Navigation.OpenPopup(new(SceneType.MENU, ScreenType.CASTLE_BLESSING_LIST_POPUP));
    }

    public void OnPotionButton()
    {
        // Stricter than the blessings, which need only a responsive map: the tea is also refused,
        // with a notice, in a castle that cannot be played now.
        if (!Map.UserCanInteract || !UserCanInteractWithCastle)
            Notify("PREVENT_POTION_USE");
        else
            Navigation.OpenPopup(new(SceneType.MENU, ScreenType.CASTLE_POTION_POPUP));
    }

    public override bool ShouldIncrementCurrency(ScreenType currentScreen, bool isPopup) =>
        currentScreen == ScreenType.PROMO_POPUP || base.ShouldIncrementCurrency(currentScreen, isPopup);
}
