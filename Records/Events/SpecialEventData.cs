/*
 * Gives events their own energy and a separate region for each difficulty, on top of the points
 * and blessings of RulesEventData. The content fills the fields, and the virtual properties hand
 * them to the screens through IEnergyEvent and IDifficultyEvent. The regional and seasonal events
 * at the end differ only in their text prefix and event type.
 */
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// The energy that an event's battles cost.
public sealed class EnergyConfig
{
    /// The item, its limit and its price.
    public RefreshItemConfig config = null!;

    /// Minutes to regain one unit.
    public int refillTime = 1;
    public ItemData? potion;

    public ItemData? Item => config.item;
    public int Limit => config.limit;
    /// <summary>
    /// Milliseconds, the unit of the times in BackSince. A refillTime of 5 gives 300,000, so 17
    /// minutes bring back 3 units, or 2 if only 2 are missing to the limit. The product is an int,
    /// so refillTime must not exceed 35,791.
    /// </summary>
    public int RefillTime => refillTime * 60_000;
    public long RefreshTime => config.Refresh;
    public int RefreshID => config.internalId;

    public List<Cost> GetRefreshCosts(int attempt) => config.GetCosts(attempt);

    /// What has come back by itself since a moment at which there was so much. Times are milliseconds.
    public long BackSince(long start, long now, long held) =>
        Math.Clamp((now - start) / Math.Max(1, RefillTime), 0, Math.Max(0, Limit - held));
}

public interface IEnergyEvent
{
    EnergyConfig Energy { get; }
    bool IsEnding { get; }
    int GetInternalId();
    AdsRefill? RefillAd { get; }
}

/// An event with its own energy, and its own region for each difficulty.
public abstract class SpecialEventData : RulesEventData, IEnergyEvent, IDifficultyEvent
{
    /// <summary>
    /// The two overrides feed IsNew of the base class: without an unlock condition a difficulty is
    /// available but does not count as new.
    /// </summary>
    public sealed class Difficulty : IDifficultyEvent.Difficulty
    {
        public GlobalUnlockCondition condition = new();

        /// Tells how to unlock the event.
        public TextProvider.LocaInfo conditionLoca = new();
        public RegionData region = null!;
        public TextProvider.LocaInfo power = new();
        public List<LongReward> rewards = [];

        public override bool Available => !condition.ConditionIsLocked();
        public override bool HasUnlockCondition => condition.unlockType != GlobalUnlockType.None;
    }

    public ItemData? scoreItem;
    public ItemData? gachaItem;

    [Key("energy")]
    public EnergyConfig energyConfig = new();
    public List<BlessingData> blessings = [];
    public List<Difficulty> difficulties = [];
    public AssetReference? difficultyBg;
    /// <summary>
    /// Null if energy cannot be refilled by an advert; both advert lists then leave it out.
    /// </summary>
    public AdsRefill? refillAd;

    public override ItemData? ScoreItem => scoreItem;
    public override ItemData? GachaItem => gachaItem;
    public override List<BlessingData> StartingBlessings => blessings;
    public override bool HeaderEventTimer => true;
    public override BattleModeEnum battleMode => BattleModeEnum.SPECIAL;
    public virtual EnergyConfig Energy => energyConfig;
    /// <summary>
    /// Just the opposite of IsCurrentGameplayRunning; the schedule is not consulted.
    /// </summary>
    public virtual bool IsEnding => !IsCurrentGameplayRunning();
    public virtual AdsRefill? RefillAd => refillAd;
    public virtual IReadOnlyList<IDifficultyEvent.Difficulty> Difficulties => difficulties;
    public virtual AssetReference? DifficultyBg => difficultyBg;

    /// <summary>
    /// Counts from 0 in the order of difficulties, and throws for a number outside the list.
    /// </summary>
    public RegionData GetRegion(int difficulty) => difficulties[difficulty].region;

    public override bool TutoEventIsVisible() => false;

    /// <summary>
    /// GetCurrentEventState depends on this one, IsEnding on IsCurrentGameplayRunning, which asks
    /// the player a different question.
    /// </summary>
    public override bool IsGameplayRunning() => Player.IsGameplayActive(internalId);

    /// <summary>
    /// An ID of -1 means that there is no boost advert. With neither advert the list is empty, not
    /// null.
    /// </summary>
    public override List<int> GetAdsIds()
    {
        var ids = new List<int>();
        if (boostAd.ID != -1)
            ids.Add(boostAd.ID);
        if (refillAd != null)
            ids.Add(refillAd.internalId);
        return ids;
    }

    public override List<string>? GetAdsPlacementIds() => With(base.GetAdsPlacementIds(), refillAd?.GetIdForCurrentPlatform());
}

public sealed class RegionalEventData : SpecialEventData
{
    public override string BaseLoca => "REGIONAL_" + eventKey;

    public override EventType GetEventType() => EventType.REGIONAL;
}

public sealed class SeasonalEventData : SpecialEventData
{
    public override string BaseLoca => "SEASONAL_" + eventKey;

    public override EventType GetEventType() => EventType.SEASONAL;
}
