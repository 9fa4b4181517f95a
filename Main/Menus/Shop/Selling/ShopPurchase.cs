/*
 * Carries one offer from the question to the reward, paid with game currency, store money or an
 * advert. Init must come first; Ask then opens the confirmation, whose callback
 * OnPurchaseConfirmed checks the offer and branches on the type of costConfig. Currency goes
 * through Draw, which sends the request and handles the answer; store money is passed on to
 * ShopManager. An advert uses StartAd, which reserves a token, and later AdFinished, which trades
 * that token for the reward. Draw and AdFinished both call Take, so the account is updated before
 * the loot is shown.
 */
using System.Globalization;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Shop;

/// Buys one offer, however it is paid. <see cref="OnPurchaseConfirmed"/> is called when the player has agreed.
public sealed class ShopPurchase
{
    const string dealTitle = "ERROR_SHOP_GACHA_TITLE";
    const string advertTitle = "ADS_ERROR_TITLE";

    ShopData shopData = null!;
    int shopSectionId = -1;
    IUIPurchaseHandler? purchaseHandler;
    UIShopUpdaterBasic? uiShopItem;
    ShopResponse? shopResponse;
    /// <summary>
    /// Set by StartAd, sent by AdFinished and zeroed once the reward has come. It is also 0 when
    /// the reservation brought no answer.
    /// </summary>
    int reservedToken;

    /// True while the server is asked. Further presses are ignored.
    bool purchaseRunning;

    /// For offers that are sold outside of the shop.
    public void Init(ShopData shopData, int shopSectionId) => (this.shopData, this.shopSectionId) = (shopData, shopSectionId);

    public void Init(ShopData shopData, UIShopUpdaterBasic? uiShopItem, IUIPurchaseHandler purchaseHandler)
    {
        this.shopData = shopData;
        this.uiShopItem = uiShopItem;
        this.purchaseHandler = purchaseHandler;
        shopSectionId = -1;
    }

    /// Called before a screen opens that shows what was drawn.
    public Action? MenuCallback { private get; set; }

    /// <summary>
    /// The stored number counts only without a handler: after Init(offer, 12) alone this is 12, but
    /// with a handler its answer is used, even if negative.
    /// </summary>
    int SectionId => purchaseHandler?.GetSectionId(shopData) ?? shopSectionId;

    static void Refuse(string title, string text) => GenericErrorPopup.ShowError(title, text, true, null);

    /// Asks the player whether to buy. False if that is not possible now.
    public bool Ask()
    {
        var question = Navigation.OpenPopup<PopupShopConfirmation>(new ShopPurchaseData(shopData));
        question?.SetValidationCallback(OnPurchaseConfirmed);
        return question != null;
    }

    /// The confirmation must be the active popup.
    public void OnPurchaseConfirmed()
    {
        // The order matters: TellRefusal opens messages itself, so it is not asked while a request
        // runs. The offer is checked at this point because it can sell out or expire while the
        // question is open.
        if (purchaseRunning || TellRefusal())
            return;
        // Kept now, because the answer arrives later, when another popup may be the active one.
        var confirmation = Navigation.ActivePopup;
        switch (shopData.costConfig)
        {
            case VirtualCurrencyConfig price:
                Draw(price, confirmation);
                break;
            case RealCurrencyConfig:
                confirmation?.OnReturnButton();
                ShopManager.instance.DoStorePurchase(shopData, SectionId);
                break;
            // While an advert is playing no case matches, so the press does nothing and the
            // confirmation stays open.
            case ShopAdsConfig ads when !AdsManager.instance.IsAdPlaying:
                confirmation?.OnReturnButton();
                if (ads.PlacementId.Length > 0)
                    AdsManager.instance.Show(ads.TrackingName, ads.PlacementId, StartAd, AdFinished);
                break;
        }
    }

    /// Tells the player why the offer cannot be bought. False if it can.
    bool TellRefusal()
    {
        var check = ShopManager.instance.CanDoShop(shopData);
        // Only the first matching reason is told: at the pull limit, a lack of gold is not
        // mentioned. The test for special offers refuses one that has a handler but no card;
        // without a handler it does not apply.
        if (check.atMaxPull)
            Refuse(dealTitle, "ERROR_SHOP_MAX_PULL");
        else if (check.lackingResource is { } lacking)
            Refuse(dealTitle, LackingKey(lacking));
        else if (check.activeRefreshTime > 0 || shopData.IsSpecial && purchaseHandler != null && uiShopItem == null)
            Refuse(dealTitle, "ERROR_SHOP_NOT_REFRESHED");
        else if (uiShopItem?.IsExpired() == true)
        {
            PopupManager.NotifyUserLoca("SHOP_NOTIFICATION_EXPIRED");
            PopupManager.GoBack();
        }
        else
            return false;
        return true;
    }

    /// The message for a currency of which the player has too little.
    public static string LackingKey(ItemData item) =>
        "ERROR_NOT_ENOUGH_"
        + (item is CurrencyItemData { itemType: ItemType.CURRENCY } money ? money.currencyType.ToString() : item.nameLoca);

    // Payment with currencies of the game.

    void Draw(VirtualCurrencyConfig price, BasePopup? confirmation)
    {
        var trackingId = RandomHelper.GetNext().ToString(CultureInfo.InvariantCulture);
        // Tells a lost answer from a failed purchase. With 3 before and 4 after an error, the
        // offer was bought and Draw runs again. That run starts from 4, so if it fails too and the
        // count is still 4, the error is told and the repetition ends.
        var countBefore = Count;
        var request = new ShopGachaRequest
        {
            shopId = shopData.internalId,
            listId = SectionId,
            scope = (int)ShopData.Scope.GACHA,
        };
        purchaseRunning = true;
        Calls.BuyOffer.Send(request, result =>
        {
            // Cleared first, so that every way out of the callback allows a new press; a repeated
            // Draw sets it again.
            purchaseRunning = false;
            if (!result.Succeeded(out ShopResponse? answer))
            {
                // It may be bought, and gone from the stall.
                if (result.isAccountRead && confirmation.IsAlive())
                    confirmation.OnReturnButton();
                // It is bought, and asking again only brings the answer.
                if (result.isAccountRead && Count > countBefore)
                    Draw(price, confirmation);
                else
                    result.Tell(dealTitle);
                return;
            }
            // The player may have closed the popup in the meantime, or an earlier failed run of
            // Draw did, hence the test.
            if (confirmation.IsAlive())
                confirmation.OnReturnButton();
            Take(answer, new(shopData, answer, trackingId, ShopData.CurrencyMode.VIRTUAL));
            // Must be stored before Show, which may call OpenShopResult, and that reads this
            // field.
            shopResponse = answer;
            Show(answer, price);
            if (price.isFree)
                return;
            SoundAssets.Play(IsPurse(answer) ? "coins" : "purchase");
            TrackingManager.UseGemsEvent(price);
        });
    }

    /// How often the offer has been bought.
    int Count => UserInfo.Get().AccountShopManager.GetShopRecord(shopData.internalId)?.count ?? 0;

    void Take(ShopResponse answer, ShopTransactionData tracking)
    {
        UserInfo.Get().TakeLoots(answer, tracking);
        if (answer.shopRecord != null)
            UserInfo.Get().AccountShopManager.Update(shopData.internalId, answer.shopRecord);
        // Posted last, so that listeners who look up the record find the new count. Without a
        // record in the answer the stored one stays as it was.
        NotificationManager.Post(new ShopDoneNotification(shopData, answer.shopRecord));
    }

    /// Gold alone has a sound of its own.
    static bool IsPurse(ShopResponse answer) =>
        ResultOf(answer).allLoots
            is [
                {
                    // The list pattern wants exactly one loot. Gold together with a shard does not
                    // match and gets the ordinary purchase sound.
                    item: CurrencyItemData { currencyType: CurrencyEnum.GOLD }
                        or IdleHoursItem { resources: CurrencyItemData { currencyType: CurrencyEnum.GOLD } }
                },
            ];

    /// Heroes and shards are revealed on a screen of their own before the popup.
    void Show(ShopResponse answer, VirtualCurrencyConfig price)
    {
        // One loot to reveal takes the single opening screen, two or more the multiple one. With
        // none, for simple loot or without a prefab for the screen, the result popup opens
        // directly.
        var count = PopupItemOpeningUtility.ShouldDisplayItemOpening(answer.loots);
        var screen = count > 1 ? ScreenType.MULTIPLE_GACHA_OPENING : ScreenType.ITEM_OPENING;
        if (count == 0 || shopData.IsSimpleLoot() || MenuLoader.GetMenuPrefab(screen) == null)
        {
            OpenShopResult();
            return;
        }
        MenuCallback?.Invoke();
        // The header for event items needs a paid offer whose first cost is an EVENT item; later
        // costs are not looked at. A single reveal gets the frog skin "standard" when free and
        // "hero" when paid, several get none.
        Navigation.OpenMenu(
            new ItemOpeningMenuData(
                screen,
                answer.loots!,
                price is { isFree: false, costs: [{ item.itemType: ItemType.EVENT }, ..] }
                    ? HeaderEnum.EVENT_GACHA_ITEM
                    : HeaderEnum.HARD_CURRENCY
            )
            {
                skin = shopData.skin,
                frogSkin =
                    count > 1 ? null
                    : price.isFree ? "standard"
                    : "hero",
            }
        );
    }

    static ResultRewardsData ResultOf(ShopResponse answer) => new(ScreenType.SHOP_RESULT_POPUP, answer.loots, ReceivableSourceEnum.SHOP);

    public void OpenShopResult()
    {
        // Does nothing before a currency purchase was answered, or when the answer has no loot to
        // show. Advert rewards are not stored here; AdFinished opens their result itself.
        if (shopResponse != null && ResultOf(shopResponse) is { shownLoots.Count: > 0 } result)
            Navigation.OpenPopup(result);
    }

    // Payment by an advert.

    /// The server must agree before the advert starts.
    public void StartAd(Action<bool> launchAd) =>
        Calls.ReserveAdvert.Send(
            new()
            {
                shopId = shopData.internalId,
                listId = SectionId,
                placementId = ((ShopAdsConfig)shopData.costConfig).TrackingName,
                action = (int)ShopReservationAction.INIT,
            },
            result =>
            {
                var isAllowed = result.Succeeded(out ShopAdsPlayResponse? answer);
                reservedToken = answer?.reservedToken ?? 0;
                // Called for a refusal as well, so the advert side learns that it must not start,
                // and only then is the player told.
                launchAd(isAllowed);
                if (!isAllowed)
                    Refuse(advertTitle, "ADS_ERROR_NOT_ALLOWED");
            },
            canRetry: false
        );

    /// When the advert fails technically the player gets the reward all the same.
    public void AdFinished(AdsShowCompletionState state)
    {
        // Only a skipped advert ends here; any other state, UNKNOWN included, goes on to ask for
        // the reward.
        if (state == AdsShowCompletionState.SKIPPED)
        {
            Refuse(advertTitle, "ADS_ERROR_SKIPPED");
            return;
        }
        Calls.RewardAdvert.Send(
            new() { reservedToken = reservedToken },
            result =>
            {
                if (!result.Succeeded(out ShopResponse? answer))
                {
                    Refuse(advertTitle, result.isAccountRead ? NetworkResult.AnswerLost : "ADS_ERROR_REWARDED");
                    return;
                }
                if (state == AdsShowCompletionState.UNKNOWN)
                {
                    Log.Warning("The ad did not finish due to an error.");
                    PopupManager.NotifyUserLoca("NO_AD_ERROR");
                }
                Take(answer, new(shopData, answer, "", ShopData.CurrencyMode.ADS));
                Navigation.OpenPopup(ResultOf(answer));
                // Reached only after success; a failed request returns earlier and leaves the
                // token in place.
                reservedToken = 0;
            },
            canRetry: false
        );
    }
}
