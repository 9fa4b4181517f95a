using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home.Instant;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Home.Map;

/// Starts a battle that can be played a few times a day, with a button beside it for instant fights.
/// When the day's fights are used up it sells another round and shows the time until the next day.
public sealed partial class BattleButton : Component
{
    static readonly Notification.Type[] purse = [Notification.Type.CURRENCY_VISUAL_UPDATE, Notification.Type.ITEM_VISUAL_UPDATE];

    /// Shown and told when no further round can be bought today.
    const float refreshCapAlpha = 0.7f;
    const string refreshCapNotif = "MIRROR_TIRED";

    /// What a press does when the battle can start.
    public Action<BattleData> begin = BaseMapUi.OpenEditTeam;

    /// In a search the button tells by a message what is missing. When the day's fights are used up, it leads to instant fights, and there
    /// is no second button for them.
    public bool isInSearch;

    BattleData? battle;

    /// Whether the price of another round is shown. Null forces a redraw.
    bool? refresh;
    bool canRefresh = true;
    bool hasAllStars;
    int playsLeft;
    long day;
    LocalTimeScheduler? localTimeScheduler;

    static BattleHistoryManager History => UserInfo.Get().BattleHistoryManager;

    protected override void OnEnable()
    {
        this.ListenWhileEnabled(OnNotification, purse);
        Repeat(Refresh, 0, 1);
    }

    protected override void OnDisable() => Cancel(Refresh);

    void OnNotification(Notification notification) => ForceRefresh();

    public void SelectBattle(BattleData chosen)
    {
        battle = chosen;
        ForceRefresh();
    }

    public void ForceRefresh()
    {
        refresh = null;
        Refresh();
    }

    void Refresh()
    {
        if (battle == null)
            return;
        var today = TimeSyncManager.GetServerNewDayTime();
        if (day != today)
            NotificationManager.Post(new Notification(Notification.Type.DAILY_REMAINING_BATTLE), true);
        day = today;
        var summary =
            History.GetBattleHistorySummaryIfBattleCompleted(battle.regionDataId, battle.internalId) as MirrorBattleHistorySummary;
        playsLeft = History.PlaysLeft(battle);
        hasAllStars = summary?.GetBestBattleStarCount() == 3;
        var tomorrow = TimeSyncManager.GetLocalTimeByOffset(today + (long)TimeSyncManager.Day.TotalMilliseconds);
        // The instant-fight popup uses the same scheduler.
        (localTimeScheduler ??= new(tomorrow)).UpdateScheduleTime(tomorrow);
        var isRefresh = playsLeft <= 0;
        if (refresh != isRefresh)
            SwitchUI(isRefresh);
        instant.ChangeState(hasAllStars ? MultiStateButton.CommonState.BASIC : MultiStateButton.CommonState.LOCKED);
        // Unlimited battles show no count, and battles without instant mode no second button.
        remainingText.owner.Active = playsLeft <= InstantReplayPopup.Unlimited;
        instant.owner.Active = battle.GetInstantModeConfig() != null && !(isRefresh && isInSearch);
        remainingText.text = isRefresh
            ? TextProvider.GetText("MIRROR_FIGHTS_BACK_IN", localTimeScheduler.ToString())
            : TextProvider.GetText("MIRROR_FIGHTS_LEFT", $"{playsLeft}");
    }

    void SwitchUI(bool isRefresh)
    {
        var mode = GameDataManager.Current?.registryGameModeConfig.GetGameModeConfigData(battle!.mode);
        var costs = isRefresh ? mode?.GetCost(History.GetCurrentMirrorRefreshCount()) ?? [] : battle!.costs;
        (refresh, canRefresh) = (isRefresh, !isRefresh || costs.Count > 0);
        cost.label!.Get<TextLocalizer>()!.UpdateKey(isRefresh ? "MIRROR_POLISH" : "BUTTON_BATTLE");
        cost.ButtonUpdateUI(costs);
        canvasGroup.alpha = canRefresh ? 1 : refreshCapAlpha;
        refreshCap.Active = !canRefresh;
        if (isRefresh && cost.label.owner.Parent is { } face)
            _ = new Tween(this, 0.6f, 1, 0.25f, size => face.localScale = new(size)) { ease = Ease.OutBack };
        error.Reset("");
    }

    void OnClick()
    {
        if (battle == null)
            return;
        if (!canRefresh)
            PopupManager.NotifyUserLoca(refreshCapNotif);
        else if (refresh == true)
            OpenInstantFights(0, isInSearch && hasAllStars);
        else if (!History.IsUnlocked(battle))
            Log.Error($"Cannot start battle:{battle.internalId}");
        else
            Start(battle);
    }

    /// The strip tells what is missing, except in a search, and except for the energy of an event, which can be bought.
    void Start(BattleData chosen)
    {
        var isTold = cost.LackingEnergy || isInSearch && cost.Notif != null;
        error.Reset(isTold ? "" : cost.Notif ?? "");
        if (isTold)
            cost.Notify();
        else if (cost.Notif == null && History.CanStart(chosen))
            begin(chosen);
    }

    void OnInstantReplayButton()
    {
        if (!canRefresh)
            PopupManager.NotifyUserLoca(refreshCapNotif);
        else if (battle != null)
            OpenInstantFights(refresh == true ? 0 : History.InstantsLeft(battle), true);
    }

    void OpenInstantFights(long remaining, bool instantAfterRefresh)
    {
        var paying =
            battle!.mode == BattleModeEnum.SPECIAL ? UserInfo.Get().EventHistoryManager.GetCurrentEventData() as IEnergyEvent : null;
        Navigation.OpenPopup(new InstantFightData(battle, remaining, localTimeScheduler, instantAfterRefresh, ForceRefresh, paying));
    }

    void OnInstantLocked() => PopupManager.NotifyUserLoca("MAP_STARS_FIRST", battle?.GetNameLoca() ?? "");
}
