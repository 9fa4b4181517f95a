/*
 * Runs the home screen while it is open: the check for a new day, the sound on arrival, the choice
 * of which currency gains are animated, and the way back. OnEnable starts the day check and the
 * sound routine, and IsReadyForDisplay holds the screen back until the map is loaded and the login
 * check is over. The sound routine waits for the same readiness and for the curtain. A repeated
 * call to GreetNewDay catches a day that changes while the screen stays open, with greetedDay
 * shared between both paths.
 */
using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Home.Map;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Home;

/// The home screen: the story's map, with buttons for everything else.
public sealed partial class Homepage : MenuWithUnlockButtons, IMapScreen
{
    /// Winning this battle unlocks the advert that doubles idle rewards.
    const int battleIdToUnlockIdleBoost = 11;

    /// Winning this battle unlocks the events.
    const int battleIdToUnlockEvents = 9;

    readonly MenuSound comebackSound = SoundAssets.Sound("comeback");

    /// Assets of the home screen that are loaded while the player is still at the title.
    public static AssetsAhead WayHome { get; } = new("home");

    readonly MapUi mapUi = new();
    BaseMapUi IMapScreen.Map => mapUi;
    Routine? appearSound;
    /// <summary>
    /// The screen given in the last call of ShouldIncrementCurrency, which needs it to tell what
    /// the player has just left.
    /// </summary>
    ScreenType previousScreen;
    long greetedDay;

    public Homepage()
    {
        (allowDLCUpdateCheck, disableDuringLoading) = (true, false);
        headers =
        [
            new(HeaderEnum.PLAYER_PROFILE, HeaderSide.LEFT),
            new(HeaderEnum.MILK, HeaderSide.RIGHT),
            new(HeaderEnum.GOLD, HeaderSide.RIGHT),
            new(HeaderEnum.HARD_CURRENCY, HeaderSide.RIGHT),
            new(HeaderEnum.SETTING_BUTTON, HeaderSide.RIGHT),
        ];
        musicConfigAsset = new("music/home");
    }

    static UserInfo Info => UserInfo.Get();

    protected override void OnStart()
    {
        base.OnStart();
        // OnEnable checks when the screen is enabled. This repetition covers a player who is still
        // here when the server's day changes.
        Repeat(GreetNewDay, 5, 5);
    }

    /// Checks for a new day while the player stays on this screen and nothing else is open.
    void GreetNewDay()
    {
        // While something blocks the check, greetedDay stays as it is, so a later repetition tries
        // again. After a check the first condition ends the method until the server reports
        // another day.
        if (
            greetedDay == TimeSyncManager.GetServerNewDayTime()
            || !owner.ActiveInHierarchy
            || Navigation.IsPopupActive
            || PopupManager.IsDialogRunning
            || ScreenInterruptionManager.instance.IsRunning
            || Info.Guidance.IsLessonRunning
        )
            return;
        CheckNewDay();
    }

    /// Once for each day and each visit, so that a lost connection does not block the screen again and again.
    void CheckNewDay()
    {
        // Set before the check starts, so the repetition does not ask again for the same day even
        // if the check fails. OnEnable does not look at this value and asks on each visit.
        greetedDay = TimeSyncManager.GetServerNewDayTime();
        Info.DailyLoginManager.CheckUpdateAccount();
    }

    /// <summary>
    /// CheckNewDay can delay the display, since a login check that is still running counts as not
    /// ready.
    /// </summary>
    public override bool IsReadyForDisplay => mapUi.readyAndLoaded && !Info.DailyLoginManager.Checking;
    public override bool AreActionsLocked => mapUi.actionsLocked;

    public override bool IsCurrentBattle(int battleId) =>
        Info.BattleHistoryManager.GetBattleProgress<StoryProgress>(BattleModeEnum.NORMAL)!.GetBattleId() == battleId;

    protected override void OnEnable()
    {
        // With an update pending, greetedDay stays unchanged too, so GreetNewDay can make up for
        // the check later.
        if (!DLCManager.instance.HasPendingDLCRevisionUpdate())
            CheckNewDay();
        UserGeneratedContentHelper.UploadHourly();
        // The field is null unless the routine is running, so enabling twice does not play the
        // sound twice. OnDisable stops and clears it, and the next visit starts anew.
        appearSound ??= StartRoutine(WaitFadeToPlaySound());
        base.OnEnable();
    }

    protected override void OnDisable()
    {
        appearSound?.Stop();
        appearSound = null;
    }

    IEnumerator WaitFadeToPlaySound()
    {
        // Waits while the screen is not ready, or while a curtain is neither in standby nor fading
        // out. Without a curtain, readiness alone decides.
        var curtain = SceneFieldManager.instance.GetFadingTransition();
        while (!IsReadyForDisplay || curtain != null && !curtain.IsInStandBy() && !curtain.IsFadingOut())
            yield return null;
        WayHome.Arrive();
        SoundManager.instance.PlayMenuSound(comebackSound);
        appearSound = null;
    }

    public override bool GreetsItself => true;
    public override bool RenewsItself => true;

    public override void BeforeDestroyed() => mapUi.BeforeDestroyed();

    public override bool ShouldIncrementCurrency(ScreenType currentScreen, bool isPopup)
    {
        // Stored before the early return, so that popups are remembered as well. Example: a call
        // for SHOP_RESULT_POPUP returns false but is noted; the next call, for the home screen,
        // finds it in before and lets a SHOP gain count up.
        var before = previousScreen;
        previousScreen = currentScreen;
        if (isPopup || CurrencyIncrementManager.instance is not { } increments)
            return false;
        switch (increments.latestIncrementSource)
        {
            case ReceivableSourceEnum.BATTLE
            or ReceivableSourceEnum.PLAYER_LEVEL_REWARD
            or ReceivableSourceEnum.IDLE_MODE_REWARD
            or ReceivableSourceEnum.GIFT:
                return true;
            case ReceivableSourceEnum.SHOP or ReceivableSourceEnum.IAP:
                // A false here keeps the increments for a later call, unlike the default case,
                // which resets them.
                return before == ScreenType.SHOP_RESULT_POPUP;
            case ReceivableSourceEnum.DAILY_LOGIN:
                return before == ScreenType.DAILY_LOGIN_POPUP;
            default:
                increments.ResetIncrements();
                return false;
        }
    }

    /// Returns to where a shortcut came from; otherwise offers to quit.
    public override void OnReturnButton()
    {
        if (AreActionsLocked)
            return;
        if (Navigation.CanGoBack)
            Back();
        else if (Navigation.LastNavigationReplacer != null)
        {
            // The route is read before the replacer is cleared, then its places are opened in
            // their order.
            var way = Navigation.ReplacerNavigationScreen;
            Navigation.ClearNavigationReplacer();
            foreach (var place in way)
                Navigation.OpenMenu(place);
        }
        else
            GameManager.instance.ShowQuitPopupIfSupported();
    }

    /// <summary>
    /// A missing castle is logged and gives null. Both callers use ?. and then do nothing.
    /// </summary>
    static MapCastle? GetCastleSkeleton()
    {
        var castle = World.Find(MapCastle.SkeletonCastle)?.Get<MapCastle>();
        if (castle == null)
            Log.Error("There is no castle on this part of the map");
        return castle;
    }

    public static void SetCastleAnimationOpen() => GetCastleSkeleton()?.Open();

    public static void SetCastleAnimationClose() => GetCastleSkeleton()?.Close();

    public static void OnHeroesButton() => Navigation.OpenMenu(new UnitListMenuData());

    public void OnIdleButton()
    {
        // If the call yields no IdlePopup, the boost rule is skipped. Otherwise the popup hides
        // its boost until battle 11 has been won.
        if (Navigation.OpenPopup(new(SceneType.MENU, ScreenType.IDLE_POPUP)) is IdlePopup popup)
            popup.SetHideBattle(battleIdToUnlockIdleBoost);
    }

    /// Called by lessons.
    public static void ShowRatingPopup() => Story.RatingPopup.ShowIfUnrated();
}
