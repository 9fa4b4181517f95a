/*
 * Lets the player restore the heroes of the current castle run, with a free cup, sometimes after
 * an advert, or with one from the stock. Init and OnEnable fill the list through ShowHeroes, and
 * UpdateTimer keeps the button, timer and stock up to date. A tap goes from DrinkButton, perhaps
 * through an advert, to Drink, which asks the server; a good answer leads to MakeChanges, which
 * animates the bars and closes the popup. The flag waitingAnim spans that whole path. Most
 * properties read the user's live data on each access, so nothing here has to be refreshed by
 * hand.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Castle;

/// Heals all heroes in a castle with a potion. Some castles give a free one every few hours.
public sealed partial class CastlePotionPopup : BasePopup
{
    const float durationAnimRegen = 0.9f;
    const float waitingTimeBeforeClose = 0.2f;

    static readonly List<UnitSortingOrders> defaultSortingOrder = [UnitSortingOrders.ORDER_BY_POWER_DESCENDING];

    /// With their health in this castle.
    readonly List<PlayableUnitConfig> units = [];
    /// <summary>
    /// Set only in an event castle. When it is null, PlacementId is empty and a free cup needs no
    /// advert.
    /// </summary>
    AdsConfig? potionAd;
    /// <summary>
    /// True from an accepted tap until the animation ends, or until the advert or the request
    /// fails. Meanwhile a second cup and the heroes' pages are blocked.
    /// </summary>
    bool waitingAnim;

    static UnitManager Heroes => UserInfo.Get().UnitManager;

    static CastleData castleData => GameDataManager.Current!.registryCastleData.Find(UserInfo.Get().CastleHistoryManager.currentCastleId)!;

    string PlacementId => potionAd?.GetIdForCurrentPlatform() ?? "";
    long numberPotion => castleData.regenUnitsItemData?.GetQuantity() ?? 0;

    /// <summary>
    /// Needs a run in the current castle. Code that can be called after the session has ended
    /// checks IsRunning first.
    /// </summary>
    AccountCastle Run => UserInfo.Get().CastleHistoryManager.GetAccountCastle(castleData.internalId)!;
    static bool IsRunning =>
        UserInfo.Get().CastleHistoryManager is var castles && castles.GetAccountCastle(castles.currentCastleId) != null;
    /// <summary>
    /// Needs both a castle that gives free cups and a refresh time in the run. Otherwise the
    /// timer's panel stays hidden.
    /// </summary>
    bool HasFreePotion => castleData.freeRegenTimer > 0 && Run.freePotionRefreshTime > 0;
    /// <summary>
    /// Compared with the server's time, not the device's clock.
    /// </summary>
    bool IsFree => Run.IsFreePotionAvailable(castleData, TimeSyncManager.GetCurrentServerTime());

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        potionAd = (Event as HeroEventData)?.potionAd;
        AdsManager.instance.Load(PlacementId);
        ShowHeroes();
        freePotionContainer.Active = HasFreePotion;
        // Without a free cup nothing counts down, so the single call below is enough to set the
        // button and the stock.
        if (HasFreePotion)
            Repeat(UpdateTimer, 1, 1);
        UpdateTimer();
    }

    static EventData? Event => castleData.castleType == CastleType.EVENT ? UserInfo.Get().EventHistoryManager.GetCurrentEventData() : null;

    void ShowHeroes()
    {
        // In an event the boosts come from the event, otherwise from the castle.
        IBoostConfig boosts = Event is { } favours ? favours : castleData;
        units.Clear();
        foreach (var hero in Heroes.GetFilteredUnits(defaultSortingOrder, null, true))
        {
            // The list shows a version of the hero with the run's health and boost. MakeChanges
            // later finds the cell by this same object, so units and cells must be refilled
            // together.
            var unit = hero.ForBattle(Run.GetUnitHp(hero.unitData!.internalId), boosts.IsUnitBoosted(hero.unitData));
            units.Add(unit);
            unitList.Create().Init(unit, false, () => SelectUnit(unit));
        }
    }

    /// Heroes may have grown while their pages covered the popup.
    protected override void OnEnable()
    {
        if (data == null || !IsRunning)
            return;
        // Clearing the list loses the scroll position. The layout is rebuilt before the position
        // is put back, because it depends on the height of the new content.
        var place = unitList.ScrollValue;
        unitList.Clear();
        ShowHeroes();
        Layout.Rebuild(unitList.scroll.content);
        unitList.ScrollValue = place;
        UpdateTimer();
    }

    void UpdateTimer()
    {
        // The session has ended, and the title screen is being loaded.
        if (!IsRunning)
            return;
        // Read once, so that text, clock, advert sign and colour agree even if the cup becomes
        // ready during this call.
        var isFree = IsFree;
        freePotionTimer.text = isFree
            ? TextProvider.GetText("CASTLE_POTION_READY")
            : TimeSyncManager.GetRemainingTimeString(Run.freePotionRefreshTime) ?? "";
        waiting.Active = !isFree;
        clock.Active = !isFree;
        adOnly.Active = isFree && PlacementId.Length > 0;
        potionNumber.text = TextProvider.BigNumbers(numberPotion);
        Skin.Dress(drinkButton.Get<Button>()!, drinkButton.Get<Piece>()!, isFree || numberPotion > 0 ? Tone.Green : Tone.Off);
    }

    public void DrinkButton()
    {
        if (waitingAnim || isClosing)
            return;
        // Checked before waitingAnim is set, so a refused tap does not lock the popup.
        if (numberPotion == 0 && !IsFree)
        {
            Notify("CASTLE_NO_TEA");
            return;
        }
        waitingAnim = true;
        // A cup from the stock, or a free one without a placement, is drunk at once. With an
        // advert, Drink runs as its callback, and the other callback unlocks the button.
        if (!IsFree || PlacementId.Length == 0)
            Drink();
        else
            AdsManager.instance.Watch(potionAd!.GetTrackingName(), PlacementId, Drink, () => waitingAnim = false);
    }

    void Drink()
    {
        // The popup may have been closed during the advert.
        if (!this.IsAlive())
            return;
        // Only the castle's id is sent; the request does not say whether the cup is free or from
        // the stock.
        Calls.UsePotion.Send(
            new() { castleId = castleData.internalId },
            result =>
            {
                if (result.Succeeded(out BaseLootResponse? answer))
                {
                    answer.baseSource = ReceivableSourceEnum.CASTLE_POTION;
                    // The loot is taken even if the popup has been closed by now; only the
                    // animation depends on it. It must come before MakeChanges, which reads the
                    // new stock and health.
                    UserInfo
                        .Get()
                        .TakeLoots(
                            answer,
                            new CastlePotionTransactionData("Castle_Potion_Transaction", ReceivableSourceEnum.CASTLE_POTION, answer.changes)
                        );
                    if (this.IsAlive())
                        MakeChanges();
                    return;
                }
                // Unlocks the button, so that the player can try again by hand after the message.
                waitingAnim = false;
                result.Tell("CASTLE_ERROR_TITLE");
            },
            canRetry: false
        );
    }

    /// Animates the health bars.
    void MakeChanges()
    {
        UpdateTimer();
        SoundAssets.Play("tea");
        light.Active = true;
        foreach (var unit in units)
        {
            // Takes the health after the potion from the run, then lets the cell's bar move to it.
            unit.startingHpPercentage = Run.GetUnitHp(unit.unitData!.internalId);
            unitList.GetUnitItem(unit)?.GetUpdater<UnitMiniItem.HPUpdater>()?.RegenUnit(unit, durationAnimRegen);
        }
        // Runs after 0.9 + 0.2 = 1.1 seconds, when the bars are full length in time and have
        // rested briefly. If another popup is on top by then, this one stays open and usable.
        Delay(
            () =>
            {
                waitingAnim = false;
                if (Navigation.ActivePopup == this)
                    Close();
            },
            durationAnimRegen + waitingTimeBeforeClose
        );
    }

    /// Opens the hero's page. The way back leads here.
    void SelectUnit(PlayableUnitConfig unit)
    {
        // The page gets the account's own heroes, not the battle versions shown here. The whole
        // list goes along in the same order as on screen.
        if (!waitingAnim && !isClosing)
            Navigation.OpenMenu(new UnitDetailMenuData(Own(unit), null, units.ConvertAll(Own)));

        static PlayableUnitConfig Own(PlayableUnitConfig shown) => Heroes.GetUnitConfig(shown.unitData!)!;
    }
}
