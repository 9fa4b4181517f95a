using System.Diagnostics.CodeAnalysis;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// What the records ask about the player: a price whether it can be paid, a mission how far it is, an event whether it runs.
/// This class answers for somebody who has nothing and has done nothing; the player state overrides what it knows.
/// Each thread has its own, for the local server answers for its accounts in the same process. There it is set for the time of one call.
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

    /// Milliseconds since 1970, by the server's clock.
    public virtual long ServerTime => TimeSyncManager.GetCurrentServerTime();

    public long ServerTicks => DateTime.UnixEpoch.Ticks + ServerTime * TimeSpan.TicksPerMillisecond;

    public virtual int Level => 0;

    /// Of the account, in server milliseconds.
    public virtual long CreationTime => 0;

    /// "guest", or who vouches for the player.
    public virtual string SessionProvider => "guest";

    public virtual long GetQuantityOfItem(ItemType type, int itemId) => 0;

    /// How much the player has of any item, money too.
    public long GetQuantity(ItemData item) =>
        item is CurrencyItemData { itemType: ItemType.CURRENCY } currency
            ? GetCurrency(currency.currencyType)
            : GetQuantityOfItem(item.itemType, item.internalId);

    /// Whether there is a stack of the item, be it an empty one.
    public virtual bool HasItemStack(ItemType type, int itemId) => false;

    /// `HARD` counts what was given and what was paid.
    public virtual long GetCurrency(CurrencyEnum currency) => 0;

    public virtual long GetCurrencyTotal(CurrencyEnum currency) => 0;

    /// Takes what was only good for one window of a mission list: the points of its chest, and its ticket.
    public virtual void ClearMissionItem(ItemType type, int itemId) { }

    public virtual IReadOnlyList<PlayableUnitConfig> GetUnitList() => [];

    public virtual PlayableUnitConfig? GetUnitConfig(int heroId) => null;

    /// Completions of a battle.
    public virtual int GetBattleCount(int battleId) => 0;

    public bool IsBattleFinished(int battleId) => GetBattleCount(battleId) > 0;

    /// Whether the history of the battle's own region holds a completion of it.
    public virtual bool IsBattleCompleted(BattleData battle) => GetBattleCount(battle.internalId) > 0;

    public virtual int GetTotalStars(int regionId) => 0;

    /// Leading regions whose last battle is completed.
    public virtual int GetCompletedRegionCount(RegionListData regions) =>
        regions.regionList.TakeWhile(r => IsBattleFinished(r.EndBattleId)).Count();

    /// Battles played before the first one never played.
    public virtual int GetLastBeatenBattleIndex(RegionListData regions) =>
        regions.regionList.SelectMany(r => r.battleDataIds).TakeWhile(IsBattleFinished).Count();

    public virtual int CompletedMinigames => 0;

    /// The stored count of a web mission.
    public virtual int GetGenericMissionDone(int webMissionId) => 0;

    public virtual long GetCriteriaCurrentValue(int missionListId, MissionObjective objective) => 0;

    public virtual int GetNumberOfClaimableMissions(int missionListId) => 0;

    public virtual bool IsMissionClaimed(int missionListId, int missionId) => false;

    public virtual int GetCompletedCountFormissionTag(CastleData.CastleMissionTag tag) => 0;

    /// Whether the player's run of a castle is going on; none without a run.
    public virtual bool? IsCastleRunning(int castleId) => null;

    /// Whether a run of the castle waits to be started and is open.
    public virtual bool IsWaitingCastleRunning(int castleId) => false;

    public virtual int CurrentEventId => -1;

    public virtual EnteredEvent? GetEnteredEvent(int eventId) => null;

    public virtual bool IsGameplayActive(int eventId) => false;

    public virtual bool IsCurrentGameplayActive(int eventId) => false;

    public virtual long GetEventGameplayStart(int eventId) => 0;

    public virtual IReadOnlyList<BlessingData> GetScheduledBlessings(BattleModeEnum mode, int eventId) => [];

    public virtual AdBoost? GetBoost(int adId) => null;

    /// From 0.
    public virtual int GetCastleFloor(int castleId) => 0;

    public virtual bool IsTutorialFinished(string sequence) => false;

    public virtual bool HasSeenDifficulty(int eventId, int difficulty) => false;

    public virtual bool HasSeenDifficultyPopup(int eventId, int difficulty) => false;
}

/// The player's part in an event: under which schedule entries it was entered, and whether it still goes on.
public readonly record struct EnteredEvent(
    int schedulerEventId,
    bool isActiveAndRunning,
    int castleId = 0,
    int gamePlayEventId = 0,
    bool madeAPurchase = false
);

/// What an ad gave for a while: until when (server milliseconds, −1 for ever), and in a castle on which floors, counted from 1.
public readonly record struct AdBoost(long endTime, IReadOnlyCollection<int> boostedFloors);
