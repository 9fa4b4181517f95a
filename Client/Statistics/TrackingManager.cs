/*
 * Turns what happens in the game into named events with a dictionary of parameters, which all
 * reach EventLog through RecordEvent. That method is the gate: until InitializeTracker has set
 * isInit, events are dropped, except that the last tutorial step and the opening of the app are
 * remembered and replayed. Interactions, transactions and progress build their parameters with
 * Parameters; most milestones go through SendEvent, which adds the account's ids. Milestones that
 * count once ask UserHelper first. Player data and screen history are read when an event is built.
 */
using System.Globalization;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// <summary>
/// The names are written to the log as text, so renaming a value changes the recorded data.
/// </summary>
public enum UiActionType
{
    OPEN,
    OK,
    CLOSE,
}

/// Statistics about the game: visited screens, gains and costs, progress. Nothing is recorded before the player has accepted the terms.
public static partial class TrackingManager
{
    /// <summary>
    /// Set once by InitializeTracker and never reset here; RecordEvent, TrackFtue and AppOpenEvent
    /// depend on it.
    /// </summary>
    internal static bool isInit;
    /// <summary>
    /// Holds one step only: if several are completed before initialization, the last replaces the
    /// others.
    /// </summary>
    static (FtueStepData Step, int Id)? missedFtue;
    static bool missedOpenEvent;

    public static void InitializeTracker()
    {
        // A second call must do nothing, or the remembered events could be replayed twice.
        if (isInit)
            return;
        // Set before the replay, because TrackFtue and AppOpenEvent check it and would otherwise
        // only remember their events again.
        isInit = true;
        if (missedFtue is { } missed)
            TrackFtue(missed.Step, missed.Id);
        if (missedOpenEvent)
            AppOpenEvent();
        (missedFtue, missedOpenEvent) = (null, false);
    }

    /// <summary>
    /// Collects the pairs in a new dictionary, which the caller may extend before it is recorded.
    /// </summary>
    static Dictionary<string, object?> Parameters(params ReadOnlySpan<(string Name, object? Value)> pairs)
    {
        var parameters = new Dictionary<string, object?>();
        // Assigned by index, so a repeated name does not throw; the last value wins.
        foreach (var (name, value) in pairs)
            parameters[name] = value;
        return parameters;
    }

    /// <summary>
    /// Also the way out for the battle events and for TrackingData, so the isInit check covers them
    /// too. EventLog.Write in turn does nothing while its path is empty.
    /// </summary>
    internal static void RecordEvent(string name, Dictionary<string, object?> parameters)
    {
        if (isInit)
            EventLog.Write(name, parameters);
    }

    static UserInfo Info => UserInfo.Get();
    static string History => Screens.Current.GetHistory();

    /// How far the player has come in the story; null before the first victory.
    static BattleData? LastOfStory =>
        GameDataManager.Current is { } catalogue && catalogue.GetRegionList(BattleModeEnum.NORMAL) is { } story
            ? catalogue.registryBattleData.Find(Info.BattleHistoryManager.GetLastBeatenBattleId(story))
            : null;

    public static void TrackScreenVisit(ScreenType screen, UiActionType action, string history) =>
        TrackInteraction($"Menu_{screen}", action, history);

    public static void TrackPopup(ScreenType screen, UiActionType action, string history) =>
        TrackInteraction($"Popup_{screen}", action, history);

    /// <summary>
    /// Screens and popups come here with a prefix, so that "Menu_" and "Popup_" tell them apart in
    /// uiLocation. The history is the caller's, whereas transactions read it from Screens
    /// themselves.
    /// </summary>
    public static void TrackInteraction(string name, UiActionType action, string history, string? uiName = null)
    {
        var parameters = Parameters(
            ("uiLocation", name),
            ("uiAction", action.ToString()),
            ("uiHistory", history),
            ("averageRequestTime", NetworkDebugLog.AverageDelta)
        );
        // AverageFPS is 0 until the first measuring period has ended. The entry is then left out,
        // so that a missing rate is not taken for a rate of zero.
        if (Framerate.AverageFPS is > 0 and var rate)
            parameters["averageFPS"] = rate;
        if (uiName != null)
            parameters["uiName"] = uiName;
        RecordEvent("uiInteraction", parameters);
    }

    /// An action in a guild, with the player's progress in the story.
    public static void TrackGuildEvent(string action)
    {
        // Before the first victory this is null, and the event carries "stage_0" with -1 for both
        // the region and the position.
        var battle = LastOfStory;
        RecordEvent(
            "guild",
            Parameters(
                ("action", action),
                ("missionID", "stage_" + (battle?.internalId ?? 0)),
                ("regionID", battle?.regionDataId ?? -1),
                ("positionInRegion", battle == null ? -1 : PositionOf(battle)),
                ("userLevel", Info.Level)
            )
        );
    }

    /// Returns false if the rating could not be saved.
    public static bool TrackRating(int stars)
    {
        RecordEvent("gameRated", Parameters(("stars", stars)));
        // Read after the event is recorded, because EventLog.Write empties the path when writing
        // fails. Checked earlier, it would miss a failure of this very rating.
        return EventLog.Path.Length > 0;
    }

    public static void TrackLevelUp(int level) =>
        RecordEvent("levelUp", Parameters(("levelUpName", "Player_" + level), ("userLevel", level)));

    public static void TrackAdView(string trackingName, string placementId, AdsShowCompletionState state)
    {
        var parameters = Parameters(
            ("placementName", trackingName),
            ("placementId", placementId),
            ("status", state.ToString()),
            ("userLevel", Info.Level),
            ("uiHistory", History)
        );
        // Adds the balances at the time of the advert's end, as for battles, so the caller decides
        // by the moment of its call whether a reward is already included.
        AddCurrencies(parameters);
        RecordEvent("adView", parameters);
    }

    /// <summary>
    /// The unit must have its unitData, or this throws; the same holds for TrackUnitStarUp. The
    /// level is read now, so call it after the unit has changed.
    /// </summary>
    public static void TrackUnitLevelUp(PlayableUnitConfig unit) =>
        RecordEvent("unitLevelUp", Parameters(("unit_0_id", unit.unitData!.internalId), ("unit_0_level", unit.level)));

    public static void TrackUnitStarUp(PlayableUnitConfig unit) =>
        RecordEvent("unitStarUp", Parameters(("unit_0_id", unit.unitData!.internalId), ("unit_0_star", unit.star)));

    public static void TrackFtue(FtueStepData step, int stepId)
    {
        // Steps without saved progress have no name.
        var name = step.stepName.Length > 0 ? step.stepName : step.stepDataType.ToString();
        // Keeps the arguments and not the finished event, since InitializeTracker calls this
        // method again with them.
        if (!isInit)
            missedFtue = (step, stepId);
        else
            RecordEvent(
                "ftueStepCompleted",
                Parameters(("ftue_fileName", name), ("ftue_stepId", "ftue_" + stepId), ("ftue_stepName", name))
            );
    }

    /// Adds the player's currencies to events of battles.
    static void AddCurrencies(Dictionary<string, object?> parameters)
    {
        // Each currency gives two entries: "milk" becomes milkBalance and milkTotal. The gem
        // entries hold the currency HARD.
        foreach (
            var (name, currency) in ((string, CurrencyEnum)[])
                [("milk", CurrencyEnum.MILK), ("gold", CurrencyEnum.GOLD), ("gem", CurrencyEnum.HARD)]
        )
        {
            parameters[name + "Balance"] = Info.CurrencyManager.GetCurrency(currency);
            parameters[name + "Total"] = Info.CurrencyManager.GetCurrencyTotal(currency);
        }
    }

    /// Collected rewards, optionally of an event.
    public static void TrackTransaction(
        string name,
        ReceivableSourceEnum source,
        BaseLootResponse response,
        string transactionSource,
        EventData? eventData
    )
    {
        // The source only selects which loots are listed; transactionSource is free text that goes
        // into the event unchanged. The costs are an empty list, so that the event has the same
        // two product entries as transactions with a price.
        var parameters = Parameters(
            ("uiHistory", History),
            ("transactionName", name),
            ("transactionSource", transactionSource),
            ("transactionType", "VIRTUAL"),
            ("productsReceived", TrackedProduct.Received(response.loots, source)),
            ("productsSpent", Array.Empty<TrackedProduct>())
        );
        // Without an event both entries are missing, not null.
        if (eventData != null)
            (parameters["gameEventId"], parameters["gameEventName"]) = (eventData.internalId, eventData.EventName);
        RecordEvent("transaction", parameters);
    }

    /// <summary>
    /// The costs come from the quantities that fell in the response: a currency that goes from 500
    /// to 380 is listed with 120. If the response has no unit, the three unit entries are present
    /// but null.
    /// </summary>
    public static void TrackTransactionWithUnitLevelUp(string name, UnitLevelUpResponse response, ReceivableSourceEnum source) =>
        RecordEvent(
            "transaction",
            Parameters(
                ("uiHistory", History),
                ("transactionName", name),
                ("transactionType", "VIRTUAL"),
                ("source", source.ToString()),
                ("unit_0_id", response.unit?.id),
                ("unit_0_level", response.unit?.level),
                ("unit_0_star", response.unit?.starLevel),
                ("productsReceived", Array.Empty<TrackedProduct>()),
                ("productsSpent", TrackedProduct.Changed(response.changes, source))
            )
        );

    /// One day of a calendar. Without loots, the calendar is unknown.
    public static void TrackTransactionWithDailyLoginCollect(string name, int day, IEnumerable<Loot>? loots) =>
        RecordEvent(
            "transaction",
            Parameters(
                ("uiHistory", History),
                ("transactionName", name),
                ("transactionType", "VIRTUAL"),
                ("transactionSource", "Daily_Login_Transaction"),
                ("missionID", "day_" + day),
                (
                    "productsReceived",
                    TrackedProduct.Received(
                        from loot in loots ?? []
                        let simple = loot.GetLootData() as SimpleLootData
                        where simple is { quantity: > 0, itemData: not null }
                        select new Receivable
                        {
                            // The loots are rewritten as receivables with the source DAILY_LOGIN,
                            // because Received drops those of any other source. Loots that are not
                            // SimpleLootData, have no item or have no positive quantity were
                            // filtered out before.
                            type = simple.Type,
                            instanceId = simple.ID,
                            quantity = simple.quantity,
                            source = (int)ReceivableSourceEnum.DAILY_LOGIN,
                        },
                        ReceivableSourceEnum.DAILY_LOGIN
                    )
                ),
                ("productsSpent", Array.Empty<TrackedProduct>())
            )
        );

    /// <summary>
    /// The rewards are known beforehand, so Items reads them directly, without a response or a
    /// source. It skips rewards without an item or with an empty name. The level is the caller's
    /// and is not read from Info.
    /// </summary>
    public static void TrackTransactionPlayerUp<T>(string name, IEnumerable<T> rewards, int level)
        where T : ILongItemReward =>
        RecordEvent(
            "transaction",
            Parameters(
                ("uiHistory", History),
                ("transactionName", name),
                ("transactionType", "VIRTUAL"),
                ("userLevel", level),
                ("productsReceived", TrackedProduct.Items(rewards)),
                ("productsSpent", Array.Empty<TrackedProduct>())
            )
        );

    // Milestones. Some are only reported once.

    static void SendEvent(string name, params ReadOnlySpan<(string, object?)> pairs)
    {
        // The ids go in first, so a pair of the same name would replace them.
        var parameters = Parameters(("open_id", UserHelper.GetOpenId()), ("account_id", UserHelper.GetAccountId()));
        foreach (var (key, value) in pairs)
            parameters[key] = value;
        RecordEvent(name, parameters);
    }

    public static void AppOpenEvent()
    {
        // Remembered as a flag, so several openings before initialization are replayed as one.
        if (!isInit)
        {
            missedOpenEvent = true;
            return;
        }
        // Stands behind the isInit check, so that the milestone is not taken for an event that
        // RecordEvent would drop. On a first start "app launch" is therefore written before "app
        // open".
        if (UserHelper.TakeFirst(UserHelper.Milestone.Interaction))
            RecordEvent("app launch", []);
        RecordEvent("app open", []);
    }

    public static void ExtraDownloadCompletionEvent()
    {
        // The end of the download has a milestone of its own, separate from its start in
        // LoadPrepareEvent, so each can be reported without the other.
        if (UserHelper.TakeFirst(UserHelper.Milestone.DownloadCompleted))
            RecordEvent("extra download completion", Parameters(("event_value_1", "1")));
    }

    public static void LoadPrepareEvent()
    {
        if (UserHelper.TakeFirst(UserHelper.Milestone.DownloadStarted))
            RecordEvent("AppLoadPrepare", []);
    }

    /// <summary>
    /// The size is text with three decimals in the player's culture: 12.5 becomes "12.500" or
    /// "12,500".
    /// </summary>
    public static void AppCheckUpdate(float megabytes) =>
        RecordEvent(
            "AppCheckUpdate",
            Parameters(
                ("apk_version", Versioning.GetGameVersion()),
                ("update_pkg_size", megabytes.ToString("n3", CultureInfo.CurrentCulture))
            )
        );

    public static void AppSuccessUpdate() => RecordEvent("AppSuccessUpdate", Parameters(("apk_version", Versioning.GetGameVersion())));

    public static void AppStartLogin() => SendEvent("AppStartLogin", ("app_start_login", "1"));

    public static void RegistrationEvent(string loginType) =>
        SendEvent("registration", ("event_value_1", loginType), ("region", "IE"), ("event_value_2", "1"));

    public static void LoginEvent(string loginType) => SendEvent("login", ("event_value_1", loginType));

    public static void AppLogout() => SendEvent("AppLogout");

    /// <summary>
    /// Before the first victory in the story the stage is given as "01", here and in
    /// TrackFirstRealPurchase.
    /// </summary>
    public static void Level5Event() => SendEvent("Reach level 5", ("stage", LastOfStory?.GetNodeText() ?? "01"));

    /// <summary>
    /// The price is written in the invariant culture, so that 4.99 has a point on every machine.
    /// The currency code goes in under two names.
    /// </summary>
    public static void TrackRealPurchase(string priceCode, int gems, string storeId, double price) =>
        SendEvent(
            "purchase",
            ("currency_type", priceCode),
            ("event_value_2", gems),
            ("af_revenue", price.ToString(CultureInfo.InvariantCulture)),
            ("af_currency", priceCode),
            ("af_content_id", storeId)
        );

    /// <summary>
    /// Records only the player's progress at the first purchase. The price is left to
    /// TrackRealPurchase, which must be called separately.
    /// </summary>
    public static void TrackFirstRealPurchase()
    {
        if (UserHelper.TakeFirst(UserHelper.Milestone.Purchase))
            SendEvent("stage of 1st purchase", ("event_value_1", Info.Level), ("event_value_2", LastOfStory?.GetNodeText() ?? "01"));
    }

    /// Ignores prices without gems.
    public static void UseGemsEvent(VirtualCurrencyConfig price)
    {
        // Takes the first cost in HARD. The pattern also proves that its item is not null, which
        // the access to internalId below relies on.
        if (price.costs.Find(c => c.item is CurrencyItemData { currencyType: CurrencyEnum.HARD }) is { } gems)
            SendEvent(
                "Diamond Purchase",
                ("event_value_1", gems.quantity),
                ("event_value_2", "gems"),
                ("event_value_3", gems.item.internalId)
            );
    }

    /// Reported once per placement.
    public static void ClickAdsEvent(string placement)
    {
        if (UserHelper.TakeFirstAdvert(placement))
            SendEvent("First Time Click Ads", ("ad placement", placement));
    }

    /// A minigame of the first steps was completed.
    public static void FirstMiniGameCompletedEvent() => SendEvent("cg completion", ("cg completion", "1"));

    public static void TrackEngineAdWatched() => SendEvent("ad_revenue_unity");

    /// <summary>
    /// The history leaves out its last entry, unlike in the other events.
    /// </summary>
    public static void TrackProductViewed(ShopData offer) =>
        RecordEvent(
            "productViewed",
            Parameters(
                ("viewedProductID", offer.GetIapPackage()),
                ("viewedProductName", offer.name),
                ("userLevel", Info.Level),
                ("uiHistory", Screens.Current.GetHistory(withoutLast: true))
            )
        );

    /// <summary>
    /// Deletes the current log and the older one beside it. Neither isInit nor the log's path
    /// changes, so the next event starts a new file.
    /// </summary>
    public static void DeleteTracking() => EventLog.Clear();

    public static void RestartTracking() => EventLog.Clear();
}
