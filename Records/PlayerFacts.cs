using System.Diagnostics.CodeAnalysis;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// What records need to know about the player: whether a price can be paid, how far a mission is, whether an event runs. This class answers
/// for a player who has nothing; subclasses override what they know. There is one per thread, because the local server answers for its
/// accounts in the same process; there it is set for the time of one call.
public class PlayerFacts
{
    static readonly PlayerFacts nobody = new();

    [ThreadStatic]
    static PlayerFacts? current;

    [AllowNull]
    public static PlayerFacts Current
    {
        get => current ?? nobody;
        set => current = value;
    }

    /// Milliseconds since 1970 by the server's clock.
    public virtual long ServerTime => TimeSyncManager.GetCurrentServerTime();

    public long ServerTicks => DateTime.UnixEpoch.Ticks + ServerTime * TimeSpan.TicksPerMillisecond;

    public virtual int Level => 0;

    /// When the account was created, in server milliseconds.
    public virtual long CreationTime => 0;

    /// "guest", or the service with which the player signed in.
    public virtual string SessionProvider => "guest";

    public virtual long GetQuantityOfItem(ItemType type, int itemId) => 0;

    /// The quantity of any item, including currencies.
    public long GetQuantity(ItemData item) =>
        item is CurrencyItemData { itemType: ItemType.CURRENCY } currency
            ? GetCurrency(currency.currencyType)
            : GetQuantityOfItem(item.itemType, item.internalId);

    /// Whether the player has a stack of the item, even an empty one.
    public virtual bool HasItemStack(ItemType type, int itemId) => false;

    /// For `HARD`, gems that were given and gems that were paid for.
    public virtual long GetCurrency(CurrencyEnum currency) => 0;

    public virtual long GetCurrencyTotal(CurrencyEnum currency) => 0;

    /// Removes an item that is only valid for one period of a mission list: the points of its chest, or its ticket.
    public virtual void ClearMissionItem(ItemType type, int itemId) { }

    public virtual IReadOnlyList<PlayableUnitConfig> GetUnitList() => [];

    public virtual PlayableUnitConfig? GetUnitConfig(int heroId) => null;

    /// How often a battle was completed.
    public virtual int GetBattleCount(int battleId) => 0;

    public bool IsBattleFinished(int battleId) => GetBattleCount(battleId) > 0;

    /// Whether the history of the battle's own region contains a completion.
    public virtual bool IsBattleCompleted(BattleData battle) => GetBattleCount(battle.internalId) > 0;

    public virtual int GetTotalStars(int regionId) => 0;

    /// The number of regions from the first on whose last battle is completed.
    public virtual int GetCompletedRegionCount(RegionListData regions) =>
        regions.regionList.TakeWhile(r => IsBattleFinished(r.EndBattleId)).Count();

    /// The number of battles from the first on that were played.
    public virtual int GetLastBeatenBattleIndex(RegionListData regions) =>
        regions.regionList.SelectMany(r => r.battleDataIds).TakeWhile(IsBattleFinished).Count();

    public virtual int CompletedMinigames => 0;

    /// The stored count of a web mission.
    public virtual int GetGenericMissionDone(int webMissionId) => 0;

    public virtual long GetCriteriaCurrentValue(int missionListId, MissionObjective objective) => 0;

    public virtual int GetNumberOfClaimableMissions(int missionListId) => 0;

    public virtual bool IsMissionClaimed(int missionListId, int missionId) => false;

    public virtual int GetCompletedCountFormissionTag(CastleData.CastleMissionTag tag) => 0;

    /// Whether the player's run of a castle is still running; null without a run.
    public virtual bool? IsCastleRunning(int castleId) => null;

    /// Whether the castle is open and a run can be started.
    public virtual bool IsWaitingCastleRunning(int castleId) => false;

    public virtual int CurrentEventId => -1;

    public virtual EnteredEvent? GetEnteredEvent(int eventId) => null;

    public virtual bool IsGameplayActive(int eventId) => false;

    public virtual bool IsCurrentGameplayActive(int eventId) => false;

    public virtual long GetEventGameplayStart(int eventId) => 0;

    public virtual IReadOnlyList<BlessingData> GetScheduledBlessings(BattleModeEnum mode, int eventId) => [];

    public virtual AdBoost? GetBoost(int adId) => null;

    /// Counted from 0.
    public virtual int GetCastleFloor(int castleId) => 0;

    public virtual bool IsTutorialFinished(string sequence) => false;

    public virtual bool HasSeenDifficulty(int eventId, int difficulty) => false;

    public virtual bool HasSeenDifficultyPopup(int eventId, int difficulty) => false;
}

/// The player's part in an event: the schedule entries under which it was entered, and whether it still runs.
public readonly record struct EnteredEvent(
    int schedulerEventId,
    bool isActiveAndRunning,
    int castleId = 0,
    int gamePlayEventId = 0,
    bool madeAPurchase = false
);

/// The effect of an advert: until when it lasts (server milliseconds, −1 for ever), and in a castle on which floors, counted from 1.
public readonly record struct AdBoost(long endTime, IReadOnlyCollection<int> boostedFloors);
