/*
 * Shows the idle rewards gathered so far, the time left and the rate of each currency, and sends
 * the request that collects them. OnStart fills the rates once and then repeats Refresh, which
 * updates the timer and the boost and has RefreshRewards compare the current list with the one
 * last shown. Only a changed list rebuilds the cells, the buttons and the note on what the purse
 * cannot hold. OnButtonCollect books the answer into the user's data and closes the popup.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Home;

/// The idle rewards that have been gathered, and the rate of each currency.
public sealed partial class IdlePopup : BasePopup
{
    List<Receivable>? currentRewards;

    static IdleManager Idle => UserInfo.Get().IdleManager;

    protected override void OnStart()
    {
        GameManager.PreloadAds();
        InitRateDisplay();
        Repeat(Refresh, 0, 1);
    }

    void Refresh()
    {
        // An end time of 0 stands for a run that was not started, and picks the text below when no
        // remaining time comes back.
        var endTime = Idle.IsStarted() ? Idle.endTime : 0;
        timerText.text = TimeSyncManager.GetRemainingTimeString(endTime)
            ?? TextProvider.GetText(endTime != 0 ? "IDLE_MODE_FINISHED" : "IDLE_MODE_NOT_STARTED");
        RefreshBoost();
        RefreshRewards();
    }

    void RefreshRewards()
    {
        var rewards = Idle.GetRewards();
        // The list is null before the first pass, so even an empty list is drawn once and sets the
        // buttons.
        if (
            currentRewards != null
            && currentRewards
                .Select(r => (r.type, r.instanceId, r.quantity))
                .SequenceEqual(rewards.Select(r => (r.type, r.instanceId, r.quantity)))
        )
            return;
        foreach (var cell in rewardContainer.Children.ToList())
            cell.Destroy();
        foreach (var reward in rewards)
            if (GameDataManager.Current?.GetItemDataList().GetValueOrDefault(reward.instanceId) is { } item)
                RewardUtils.Create(true, item, reward.quantity, rewardContainer, () => UIReward.Create(156), false, false);
        // Shrinks the row to fit its place.
        var size = Math.Min(1, 652f / (rewards.Count * 166 - 10));
        // A cell is 156 wide with a gap of 10: four cells need 654 and are scaled to 0.997, five
        // need 820 and get 0.795. With no cells the divisor is -10, and the lower limit of 0.1
        // replaces the negative result.
        rewardContainer.localScale = new(Math.Max(0.1f, size));
        currentRewards = rewards;
        var canTake = ShowWhatStays(rewards);
        collectButton.Active = canTake;
        emptyButton.Active = !canTake;
        nothingYet.Active = rewards.Count == 0;
        munch.Play(rewards.Count > 0 ? "much" : "empty", true);
    }

    /// Lists what the purse has no room for; it stays here until later. False when nothing can be collected.
    bool ShowWhatStays(List<Receivable> rewards)
    {
        var purse = UserInfo.Get().CurrencyManager;
        var canTake = false;
        var staying = new List<string>();
        foreach (var reward in rewards)
        {
            var item = GameDataManager.Current?.GetItemDataList().GetValueOrDefault(reward.instanceId) as CurrencyItemData;
            var most = item != null ? purse.GetCurrencyMax(item.currencyType) : -1;
            // With a maximum of 100, a balance of 90 and a reward of 30, 20 stay and 10 can be
            // taken; at a balance of 100 all 30 stay. A negative maximum, also used for items that
            // are not currencies, means that nothing stays.
            var tooMuch = most < 0 ? 0 : Math.Clamp(purse.GetCurrency(item!.currencyType) + reward.quantity - most, 0, reward.quantity);
            canTake |= tooMuch < reward.quantity;
            if (tooMuch > 0)
                staying.Add($"{TextProvider.BigNumbers(tooMuch)}\u00A0<sprite name=\"{item!.txtSprite}\">");
        }
        noRoomText.owner.Active = staying.Count > 0;
        noRoomText.text = TextProvider.GetText("IDLE_NO_ROOM", string.Join(", ", staying));
        return canTake;
    }

    void InitRateDisplay()
    {
        var towers = Idle.GetCurrentTowerCount();
        titleText.text = TextProvider.GetText("IDLE_TOWER_COUNT", towers.ToString());
        if (GameDataManager.Current?.GetJsonGameData<IdleModeLootData>(JsonGameDataType.IDLE_MODE)?.GetIdleModeLoot(towers) is not { } loot)
        {
            if (towers > 0)
                Log.Warning($"No IdleModeLoot : {towers} tower(s)");
            return;
        }
        foreach (var (currency, rate) in rates)
        {
            rate.color = boost ? boosted : Skin.Gain;
            var line = GameDataManager.Current.GetCurrencyItemData(currency) is { } item
                ? loot.GetLoot((int)ItemType.CURRENCY, item.internalId)
                : null;
            // The cast drops the fraction, so 25 at a factor of 1.5 shows as 37.
            rate.text =
                line == null
                    ? "0"
                    : "+"
                        + TextProvider.BigNumbers((long)(line.quantity * Idle.FactorAt(PlayerFacts.Current.ServerTime)))
                        + TimeUnit.GetText(line.timeUnit);
        }
    }

    public void OnButtonCollect()
    {
        if (!canClickToClose)
            return;
        // Doubles as the lock against a second request while one is under way. The answer lifts it
        // before success is checked, so a failed request can be repeated.
        canClickToClose = false;
        Calls.CollectIdle.Send(new(), result =>
        {
            canClickToClose = true;
            if (!result.Succeeded(out CollectIdleRewardsResponse? answer))
                return;
            var info = UserInfo.Get();
            if (answer.idleManager != null)
                info.SetIdleManager(answer.idleManager);
            info.TakeLoots(answer, new BaseTransactionData("Idle_Transaction", answer), true);
            NotificationManager.Post(new IdleLootCollectedNotification(answer.changes ?? []), true);
            Header.instance?.Show();
            // The popup may be gone when the answer arrives; the rewards are booked all the same.
            if (this.IsAlive())
                Close();
        });
    }
}
