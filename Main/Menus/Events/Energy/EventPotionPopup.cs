/*
 * Shows how much event energy the player holds and when it refills, and handles the potions, the
 * bought refill and the advert. Init fills the popup and starts CountDown, which redraws the
 * timers, the price and the advert button every second. Drink, Refill and AdRefill each send a
 * request, and a successful answer ends in ShowGains, which redraws the popup. The inherited
 * canClickToClose also serves as a busy flag: while it is false, none of the three starts
 * anything.
 */
using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Crusher;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Events;

/// Shows when the energy of an event refills, and three ways to get more: potions, buying, or an advert.
public sealed partial class EventPotionPopup : BasePopup
{
    const string transaction = "Instant_Replay_Refresh_Transaction";

    /// <summary>
    /// Null for an event without a refill advert. PlacementId is then empty and Init hides the
    /// advert part.
    /// </summary>
    AdsRefill? ad;

    /// The number of refills and the state that the buy button shows, to update it only after a change.
    (int, bool)? shownPrice;

    static UserInfo Info => UserInfo.Get();
    static string Mode => BattleModeEnum.SPECIAL.ToString();

    IEnergyEvent eventData => ((EnergyEventLayerData)data!).eventData;
    EnergyConfig Energy => eventData.Energy;
    string EnergyName => TextProvider.GetText(Energy.Item?.nameLoca ?? "");
    /// <summary>
    /// An event without a potion counts as having none, which leads to the offer to buy.
    /// </summary>
    long Potions => Energy.potion?.GetQuantity() ?? 0;

    /// Players who have bought something in the event need not watch adverts.
    bool Purchase => PlayerFacts.Current.GetEnteredEvent(eventData.GetInternalId())?.madeAPurchase == true;

    string PlacementId => ad?.GetIdForCurrentPlatform() ?? "";

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        // Must be set before PlacementId is read below.
        ad = eventData.RefillAd;
        title.text = EnergyName;
        energyIcon.LoadIcon(Energy.Item?.iconRef);
        refillIcon.LoadIcon(Energy.potion?.iconRef);
        adPart.Active = PlacementId.Length > 0;
        AdsManager.instance.Load(PlacementId);
        RefreshPotion();
        StartRoutine(CountDown());
    }

    /// In real time, because the popup can be opened in a paused battle.
    IEnumerator CountDown()
    {
        while (true)
        {
            // Refreshes before the first wait, so the popup does not open with empty timers.
            RefreshTimer();
            yield return Wait.RealSeconds(1);
        }
    }

    /// Milliseconds until the advert can be watched again.
    long GetCD() =>
        ad != null && Info.BoostManager.GetBoost(ad.internalId) is { } boost
            ? boost.cooldownStart + ad.CD - PlayerFacts.Current.ServerTime
            : 0;

    void RefreshTimer()
    {
        var (held, next) = EventEnergy.Get(eventData);
        var isFull = held >= Energy.Limit;
        // The cast avoids whole-number division, and the lower bound of 1 avoids dividing by a
        // limit of 0.
        gauge.Value = held / (float)Math.Max(1, Energy.Limit);
        amount.text = $"{held}/{Energy.Limit}";
        nextTimer.text = isFull ? TextProvider.GetText("ENERGY_POTION_POPUP_NEXT_TIMER_FULL") : Time(next);
        // The time to the next point already covers one of the missing points. With 7 of 10 held,
        // 60,000 ms to the next and 300,000 ms per point, it is 60,000 + 2 × 300,000 = 660,000 ms.
        fullTimer.text = isFull
            ? TextProvider.GetText("ENERGY_POTION_POPUP_FULL_TIMER_FULL")
            : Time(next + (Energy.Limit - held - 1) * Energy.RefillTime);
        // Checked every second, because the price can also change when the running refill period
        // ends.
        UpdateRefillCost(isFull);
        // A start at 1,000,000 with a cooldown of 600,000 leaves 400,000 ms at server time
        // 1,200,000. Zero or less means ready, which is also the result without a boost on record.
        var wait = GetCD();
        // Full energy comes before everything else, even a running cooldown.
        ShowAd(
            isFull ? AdRefillState.FULL
                : wait <= 0 ? (Purchase ? AdRefillState.FREE : AdRefillState.AD)
                : Purchase ? AdRefillState.FREE_CD
                : AdRefillState.AD_CD,
            Time(wait)
        );

        static string Time(long milliseconds) => TimeSyncManager.GetTimeString(milliseconds, true) ?? "";
    }

    /// Shows the potions, or without any the offer to buy a refill.
    void RefreshPotion()
    {
        // Closed for a moment, so that the second of two quick presses on "Drink" does not take all that the first one has left.
        usePanel.Active = false;
        usePanel.Active = Potions > 0;
        buyRefill.Active = Potions <= 0;
        if (Potions <= 0 || Energy.potion is not { } potion)
            return;
        potionCell.Init(potion, Potions);
        potionName.text = TextProvider.GetText(potion.nameLoca);
        worth.Init(Energy.Item, TextProvider.GetText("EVENT_ENERGY_EACH", $"{potion.conversion?.amount ?? 0}"));
        slider.Init(0, Potions, Potions);
        drinkButton.ButtonUpdateUI(DrinkCosts);
        // Called by hand so that the button fits the slider's value even if setting it raised no
        // change.
        OnSliderChange(slider.Value);
    }

    /// <summary>
    /// Empty when there is no potion or it has no conversion.
    /// </summary>
    IReadOnlyList<Cost> DrinkCosts =>
        Energy.potion?.conversion is { } conversion ? GameDataManager.Current!.conversionCosts.GetCosts(conversion.type) : [];

    void OnSliderChange(float value) => drinkButton.Interactable = value > 0;

    /// Each refill within <see cref="EnergyConfig.RefreshTime"/> costs more than the one before.
    void UpdateRefillCost(bool isFull)
    {
        // No running period counts as 0 refills bought, which gives the starting price.
        var bought = Info.RefreshItemManager.GetRunning(
            Energy.Item?.internalId ?? -1,
            Energy.RefreshTime,
            PlayerFacts.Current.ServerTime
        )?.count
            ?? 0;
        // The timer comes here every second, but the button is rebuilt only when the count or the
        // full state differs.
        if (shownPrice == (bought, isFull))
            return;
        shownPrice = (bought, isFull);
        // With full energy the button gets a text that says so; otherwise null is passed in its
        // place.
        refillCost.ButtonUpdateUI(
            Energy.GetRefreshCosts(bought),
            isFull ? TextProvider.GetText("SEASONAL_REFILL_BUY_FULL", EnergyName) : null
        );
    }

    public void Refill()
    {
        if (!canClickToClose)
            return;
        Calls.RefillEnergy.Send(new() { configId = Energy.RefreshID }, result =>
        {
            if (!result.Succeeded(out RefillResponse? answer))
            {
                result.Tell("ENERGY_REFILL_FAIL");
                return;
            }
            // Stored before Take, because Take redraws the price from this count and would
            // otherwise show the old one.
            Info.RefreshItemManager.Update(Energy.Item!.internalId, answer.state);
            Take(answer, ReceivableSourceEnum.REFRESH_ITEM);
        });
    }

    void Take(BaseLootResponse answer, ReceivableSourceEnum source)
    {
        // The source is set first, so that the transaction data built from the answer can carry
        // it.
        answer.baseSource = source;
        Info.TakeLoots(answer, new BaseTransactionData(transaction, answer, Mode));
        ShowGains();
    }

    void ShowGains()
    {
        SoundAssets.Play("tea");
        Header.instance?.IncrementCurrencies();
        // The answer may arrive after the popup is gone. The sound and the header still respond,
        // but its own parts are left alone.
        if (!this.IsAlive())
            return;
        RefreshPotion();
        RefreshTimer();
    }

    /// <summary>
    /// Tells the player when the event is ending, and returns true so that the caller stops.
    /// </summary>
    bool CheckEnding()
    {
        if (eventData.IsEnding)
            Notify("EVENT_ENDING_NOTIF");
        return eventData.IsEnding;
    }

    public void Drink()
    {
        // A slider value above 0 implies that potions are held, so the potion is not null here.
        // The ending is checked last, so its notice appears only for a press that would otherwise
        // count.
        if (canClickToClose && slider.Value > 0 && !CheckEnding())
            CrushNetworkHelper.Crush(Energy.potion!.internalId, slider.Value, _ => ShowGains(), "ENERGY_POTION_FAIL", transaction, Mode);
    }

    public void AdRefill()
    {
        if (!canClickToClose || CheckEnding())
            return;
        // Blocks closing and further requests until an answer comes. Each way out has to set it
        // back: success, failure, and an advert that does not lead to a reward.
        canClickToClose = false;
        // After a purchase in the event the request is sent at once, without an advert.
        if (Purchase)
            AdRefillRequest();
        else
            AdsManager.instance.Watch(ad!.GetTrackingName(), PlacementId, AdRefillRequest, () => canClickToClose = true);
    }

    /// <summary>
    /// Reached directly or after the advert. The popup is unlocked before the loot is taken, so an
    /// error there cannot leave it locked.
    /// </summary>
    void AdRefillRequest() =>
        AdsNetworkHelper.RequestBoost(
            ad!.internalId,
            answer =>
            {
                canClickToClose = true;
                Take(answer, ReceivableSourceEnum.ADS);
            },
            () => canClickToClose = true
        );
}
