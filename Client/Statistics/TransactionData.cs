/*
 * Prepares "transaction" events ahead of time. A constructor fills gameEvent with the screen
 * history, the name, the event and the products, and RecordEvent later hands it to
 * TrackingManager. The subclasses differ in where their products come from: the loots and changes
 * of a response, or a price known beforehand. They set productsReceived and productsSpent first
 * and then call SetupProducts, which puts both into the event.
 */
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// An event of the statistics. It is created in advance and only sent if it takes place.
public class TrackingData(string eventName)
{
    /// <summary>
    /// Filled by the constructors and written as it stands, so it describes the moment of creation
    /// and not that of recording.
    /// </summary>
    protected readonly Dictionary<string, object?> gameEvent = [];

    /// <summary>
    /// Nothing marks the event as sent: each call records it again, so call it once.
    /// </summary>
    public void RecordEvent() => TrackingManager.RecordEvent(eventName, gameEvent);
}

/// The gains and costs of one response. Recorded by the code that applies the response.
public class TrackingTransactionData : TrackingData
{
    protected const string VIRTUAL = nameof(ShopData.CurrencyMode.VIRTUAL);

    /// <summary>
    /// Null stands for no products; SetupProducts turns it into an empty list.
    /// </summary>
    protected List<TrackedProduct>? productsSpent;
    protected List<TrackedProduct>? productsReceived;

    /// Belongs to the event whose menu is open, if any.
    protected TrackingTransactionData(string transactionName, string? transactionType)
        : this(transactionName, transactionType, Screens.Current.IsEventOpen ? CurrentEvent : null) { }

    /// <summary>
    /// Uses exactly the event it is given, and null means none. Only the shorter constructor looks
    /// for an open event menu.
    /// </summary>
    protected TrackingTransactionData(string transactionName, string? transactionType, EventData? eventData)
        : base("transaction")
    {
        // Read at creation, so it shows where the player acted even if another screen is open when
        // the answer arrives.
        gameEvent["uiHistory"] = Screens.Current.GetHistory();
        gameEvent["transactionName"] = transactionName;
        if (eventData != null)
            (gameEvent["gameEventId"], gameEvent["gameEventName"]) = (eventData.internalId, eventData.EventName);
        // A missing type leaves the entry out and does not write null.
        if (transactionType != null)
            gameEvent["transactionType"] = transactionType;
    }

    static EventData? CurrentEvent => UserInfo.Get().EventHistoryManager.GetCurrentEventData();

    /// <summary>
    /// Call it after both lists are assigned: a list that is assigned later does not reach the
    /// event.
    /// </summary>
    protected void SetupProducts()
    {
        gameEvent["productsReceived"] = productsReceived ?? [];
        gameEvent["productsSpent"] = productsSpent ?? [];
    }
}

/// All gains and costs for the response's main reason.
public class BaseTransactionData : TrackingTransactionData
{
    /// <summary>
    /// Passes eventData on even if it is null, so an open event menu is not considered here;
    /// callers must name the event themselves.
    /// </summary>
    public BaseTransactionData(string transactionName, BaseLootResponse? response, string? mode = null, EventData? eventData = null)
        : base(transactionName, VIRTUAL, eventData)
    {
        if (mode != null)
            gameEvent["gameMode"] = mode;
        // Without a response both product lists are still written, but empty.
        if (response != null)
        {
            // One reason filters gains and costs alike; without it the enum's zero value is used.
            // Changed also accepts changes whose source is -1.
            var source = response.baseSource ?? default;
            productsReceived = TrackedProduct.Received(response.loots, source);
            productsSpent = TrackedProduct.Changed(response.changes, source);
        }
        SetupProducts();
    }
}

public sealed class MissionTransactionData : BaseTransactionData
{
    /// <summary>
    /// The base constructor has already set up the products, so only the mission's id is left to
    /// add.
    /// </summary>
    public MissionTransactionData(
        string transactionName,
        string missionId,
        string gameMode,
        BaseLootResponse response,
        EventData? eventData = null
    )
        : base(transactionName, response, gameMode, eventData) => gameEvent["missionID"] = missionId;

    /// <summary>
    /// Forms the id as TrackBattleStatus does, so that the transaction and the battle's events
    /// share the same missionID.
    /// </summary>
    public MissionTransactionData(string transactionName, BattleData battle, BaseLootResponse response, EventData? eventData = null)
        : this(transactionName, "stage_" + battle.internalId, battle.mode.ToString(), response, eventData) { }
}

/// <summary>
/// Copies the unit's values at creation; whether they are those before or after a change depends on
/// when the caller creates it.
/// </summary>
public sealed class UnitTransactionData : BaseTransactionData
{
    public UnitTransactionData(string transactionName, AccountPlayerUnit unit, BaseLootResponse response)
        : base(transactionName, response) =>
        (gameEvent["unit_0_id"], gameEvent["unit_0_level"], gameEvent["unit_0_star"]) = (unit.id, unit.level, unit.starLevel);
}

/// Several heroes were levelled up at once. Lists no products.
public sealed class MultipleUnitTransactionData(string transactionName) : TrackingTransactionData(transactionName, VIRTUAL);

/// <summary>
/// Lists gains only; productsSpent stays null and becomes an empty list.
/// </summary>
public sealed class CastleChestTransactionData : TrackingTransactionData
{
    public CastleChestTransactionData(IEnumerable<Receivable> receivables)
        : base("Castle_Chest_Transaction", VIRTUAL)
    {
        productsReceived = TrackedProduct.Received(receivables, ReceivableSourceEnum.CASTLE_CHEST);
        SetupProducts();
    }
}

/// <summary>
/// The counterpart of the chest: costs only, with an empty list of gains.
/// </summary>
public sealed class CastlePotionTransactionData : TrackingTransactionData
{
    public CastlePotionTransactionData(string transactionName, ReceivableSourceEnum source, List<ChangeTracer>? changes)
        : base(transactionName, VIRTUAL)
    {
        productsSpent = TrackedProduct.Changed(changes, source);
        SetupProducts();
    }
}

/// Instant battles, or the price of more of them.
public sealed class InstantReplayTransactionData<T> : TrackingTransactionData
    where T : ILongItemReward
{
    /// <summary>
    /// For a price that is known beforehand: Items lists the costs as given, without filtering them
    /// by source. Without a battle, both the mode and the mission are left out.
    /// </summary>
    public InstantReplayTransactionData(
        string transactionName,
        ReceivableSourceEnum source,
        IEnumerable<Receivable>? receivables,
        IEnumerable<T> changeTracers,
        BattleData? battle
    )
        : base(transactionName, VIRTUAL)
    {
        if (battle != null)
            (gameEvent["gameMode"], gameEvent["missionID"]) = (battle.mode.ToString(), "stage_" + battle.internalId);
        productsReceived = TrackedProduct.Received(receivables, source);
        productsSpent = TrackedProduct.Items(changeTracers);
        SetupProducts();
    }

    /// <summary>
    /// For costs that the response reports: only the quantities that fell for this source are
    /// listed. It knows the mode but no single battle, so there is no missionID.
    /// </summary>
    public InstantReplayTransactionData(
        string transactionName,
        ReceivableSourceEnum source,
        IEnumerable<Receivable>? receivables,
        List<ChangeTracer>? changeTracers,
        BattleModeEnum mode
    )
        : base(transactionName, VIRTUAL)
    {
        gameEvent["gameMode"] = mode.ToString();
        productsReceived = TrackedProduct.Received(receivables, source);
        productsSpent = TrackedProduct.Changed(changeTracers, source);
        SetupProducts();
    }
}
