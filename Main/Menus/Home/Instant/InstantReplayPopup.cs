/*
 * Lets the player win a battle repeatedly without fighting, and sells another round when too few
 * fights are left. Init picks one of two views, the fights or the offer, and SecondInit fills it
 * and starts UpdateVisuals, which keeps prices and timer current. After a request the remaining
 * fights are counted again, and that count decides whether the fights stay or the offer takes
 * their place. isAsking is shared by both kinds of request and holds back the repeated update
 * until the answer is in.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Home.Instant;

/// The battle, and how often it can still be fought today. <paramref name="refreshCallback"/> is called when that has changed.
public class InstantFightData(
    BattleData data,
    long remaining,
    LocalTimeScheduler? scheduler,
    bool instantAfterRefresh,
    Action? refreshCallback,
    IEnergyEvent? energyEvent,
    ScreenType screen = ScreenType.INSTANT_FIGHT_POPUP
) : NavigationLayerData(SceneType.MENU, screen)
{
    public readonly BattleData data = data;
    public readonly long remaining = remaining;

    /// Time until the next day.
    public readonly LocalTimeScheduler? scheduler = scheduler;

    /// After buying another round the popup shows the fights; otherwise it closes.
    public readonly bool instantAfterRefresh = instantAfterRefresh;
    public readonly Action? refreshCallback = refreshCallback;

    /// The event whose energy pays for the fights.
    public readonly IEnergyEvent? energyEvent = energyEvent;
}

/// Wins a battle again without fighting it. When the day's fights are used up it sells another round.
/// Subclasses that count fights differently have a template of their own: `static SceneObject Create() => new OtherPopup().Look();`
public partial class InstantReplayPopup : BasePopup
{
    /// Higher numbers of fights are not shown.
    public const long Unlimited = 10000;

    /// Whether another round can be bought.
    public bool canBeRefresh = true;

    bool inRefresh;
    /// <summary>
    /// Set while a request for fights or for another round is under way; UpdateVisuals and
    /// OnRefreshButton return early then.
    /// </summary>
    bool isAsking;
    List<Cost> replayCost = [];
    InstantModeConfig? instantModeConfig;

    protected InstantFightData Record => (InstantFightData)data!;
    protected BattleData BattleData => Record.data;

    static BattleHistoryManager History => UserInfo.Get().BattleHistoryManager;

    /// <summary>
    /// A null result is not kept, so the lookup runs again at the next access.
    /// </summary>
    InstantModeConfig? Mode => instantModeConfig ??= BattleData.GetInstantModeConfig();

    /// The numbers of fights for which there is a button.
    protected virtual List<int> NumberInstantFightPossible => Mode?.numInstantFightPossible ?? [];

    protected virtual long GetRemainingFights() => History.InstantsLeft(BattleData);

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        titlePopup.text = BattleData.GetNameLoca();
        SetRemainingBattleText(Record.remaining);
        // The view is set here because SecondInit reads inRefresh to choose what to fill.
        SetRelativeActive(canBeRefresh && Record.remaining <= 0);
    }

    public override void SecondInit()
    {
        if (inRefresh)
            DisplayRefresh();
        else
            DisplayInstantFight(Record.remaining);
        Repeat(UpdateVisuals, 0, 1);
    }

    void SetRelativeActive(bool refresh)
    {
        inRefresh = refresh;
        refreshObject.Active = refresh;
        replayObject.Active = !refresh;
    }

    void SetRemainingBattleText(long left)
    {
        var counts = left <= Unlimited;
        remainingBattleContent.Active = counts;
        // Without the counter panel the buttons move up by 46 to use its place.
        replayObject.rect!.anchoredPosition = new(48, counts ? -192 : -146);
        numberOfRemainingBattle.text = left.ToString();
    }

    void DisplayInstantFight(long remaining)
    {
        var options = NumberInstantFightPossible;
        foreach (var (i, button) in instantFightButtons.Index())
        {
            button.owner.Active = i < options.Count;
            if (i < options.Count)
                button.Init(BattleData, i, options[i], remaining, LockButtons, CallBackDisplay, Record.energyEvent);
        }
    }

    void LockButtons()
    {
        isAsking = true;
        foreach (var button in instantFightButtons)
            button.ChangeState(MultiStateButton.CommonState.LOCKED);
    }

    void CallBackDisplay()
    {
        isAsking = false;
        var left = GetRemainingFights();
        // The first entry counts as the smallest number on offer: with 3 as the first and 2 left,
        // the round is over. An empty list gives 0, and a count of 0 or more then does not end the
        // round.
        var isOver = left < NumberInstantFightPossible.FirstOrDefault();
        if (!this.IsAlive() || isClosing)
            return;
        // The owner is told here because SwitchToRefresh, which does so otherwise, is skipped on
        // this path.
        if (LevelUpPopupManager.instance is { IsWaiting: true })
        {
            // The level-up popup opens on the screen behind.
            if (isOver)
                Record.refreshCallback?.Invoke();
            Close();
        }
        else if (isOver)
            SwitchToRefresh();
        else
        {
            SetRemainingBattleText(left);
            DisplayInstantFight(left);
        }
    }

    void SwitchToRefresh()
    {
        Record.refreshCallback?.Invoke();
        // Shows 0 even when some fights are left that are too few for the first button.
        SetRemainingBattleText(0);
        SetRelativeActive(true);
        DisplayRefresh();
    }

    void SwitchToReplay()
    {
        SetRelativeActive(false);
        var left = GetRemainingFights();
        SetRemainingBattleText(left);
        DisplayInstantFight(left);
    }

    /// Each further round of a day has its own price. After the last one the popup closes.
    void DisplayRefresh()
    {
        var mode = GameDataManager.Current?.registryGameModeConfig.GetGameModeConfigData(BattleData.mode);
        // The price is chosen by the count of earlier refreshes. No price, or canBeRefresh being
        // off, gives an empty list, which closes the popup.
        replayCost = canBeRefresh ? mode?.GetCost(History.GetCurrentMirrorRefreshCount()) ?? [] : [];
        if (replayCost.Count == 0)
        {
            Close();
            return;
        }
        uiTimer.UpdateTimer(Record.scheduler?.ToString());
        refreshButton.ButtonUpdateUI(replayCost);
    }

    void UpdateVisuals()
    {
        if (isAsking)
            return;
        if (!inRefresh)
        {
            foreach (var button in instantFightButtons)
                button.UpdateCost();
            return;
        }
        if (refreshButton.CurrentState == CostButton.State.CAN_NOT_BUY)
            refreshButton.ButtonUpdateUI(replayCost);
        uiTimer.UpdateTimer(Record.scheduler?.ToString());
        // The count can grow while the offer is open; the fights come back once it reaches the
        // number on the first button.
        if (GetRemainingFights() >= NumberInstantFightPossible.FirstOrDefault())
            SwitchToReplay();
    }

    public void OnRefreshButton()
    {
        if (isAsking)
            return;
        isAsking = true;
        Calls.RefreshInstantReplay.Send(
            new() { battleId = BattleData.internalId },
            result =>
            {
                // Released for both outcomes, so that after a failure the button works again.
                isAsking = false;
                if (result.Succeeded(out InstantFightRequestResponse? answer))
                    OnReceiveRefreshResponse(answer);
                else
                    result.Tell("ERROR");
            },
            canRetry: false
        );
    }

    void OnReceiveRefreshResponse(InstantFightRequestResponse answer)
    {
        answer.baseSource = ReceivableSourceEnum.INSTANT_REPLAY;
        // The history has to be current before SwitchToReplay, which by default counts the
        // remaining fights from it.
        if (answer.battleHistorySummary != null)
            History.UpdateBattleHistorySummary(answer.battleHistorySummary, BattleData, false);
        UserInfo
            .Get()
            .TakeLoots(
                answer,
                new InstantReplayTransactionData<Cost>(
                    "Instant_Replay_Refresh_Transaction",
                    ReceivableSourceEnum.INSTANT_REPLAY,
                    answer.loots,
                    replayCost,
                    BattleData
                )
            );
        // Moves the next offer on to its own price, since DisplayRefresh looks the price up by
        // this count.
        History.IncrementMirrorRefreshCount();
        if (this.IsAlive() && Record.instantAfterRefresh)
            SwitchToReplay();
        else
            Close();
        Record.refreshCallback?.Invoke();
    }
}
