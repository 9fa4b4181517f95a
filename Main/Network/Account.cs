/*
 * Holds a player's state as plain records with public fields, from currencies and units to
 * purchases, boosts, missions and lessons. Account is the root, and AccountPlayer gathers further
 * state in nested managers. Some of these are created with the object, while the nullable ones
 * stay null until somebody sets them, so test them before use. The few methods look up or replace
 * entries by key, derive a value or merge one state into another.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Player;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Network;

/// A player's whole state as the server sends it at each login. The records of this file travel in other answers too.
public sealed class Account
{
    public long id;
    public int ver,
        rev;
    public AccountStats? stats;
    public AccountAuth? auth;
    public AccountConfig? config;
    public AccountPlayer? player;
    public Dictionary<string, double>? scores;
    public PlayerProfile? playerProfile;

    /// The player has asked for the account to be deleted and may still think better of it.
    public bool toDelete;
}

public sealed class AccountStats
{
    public long createTime,
        signupTime,
        loginTime,
        previousLoginTime;
}

public sealed class AccountAuth
{
    public string? deviceId,
        token,
        UID;
    public bool hasLinkedEmail,
        hasLinkedFacebook;
}

public sealed class AccountConfig
{
    public string? langKey;
}

public sealed class PlayerProfile
{
    public int selectedProfilePicture;
}

public sealed class AccountPlayer
{
    public List<AccountCurrency> currencies = [];
    public TeamManager teamManager = new();
    public Inventory<AccountPlayerUnit> unitInventory = new();
    public IdleManager idleManager = new();
    public AccountShopManager shopManager = new();
    public BattleHistoryManager? accountBattleHistoryManager;
    public InventoryManager inventoryManager = new();
    public int level,
        status,
        nameChangedCount;
    public string name = "";
    public long banExpiration;
    public bool toWarn,
        hasCompletedTheFTUE;
    public TutorialState? tutorialState;
    public AccountMinigameManager? accountMinigameManager;
    public AccountMissionsManager? accountMissionsManager;
    public AccountCastleManager? accountCastleManager;
    public AccountDailyLoginManager? accountDailyLoginManager;
    public AccountEventManager? accountEventManager;
    public AccountLinkedLvlManager? accountCelestialTempleManager;
    public RefreshItemManager? refreshItemManager;
    public AccountBoostManager? accountBoostManager;
}

/// An amount, its cap, and what the player sees of it.
public sealed class AccountCurrency
{
    /// <summary>
    /// currentMaxValue starts at −1, which GetMaxValue takes as no cap before it looks at
    /// extendedMaxValue. With 100 and 20 the cap is 120, but with −1 and 20 it stays −1 and does
    /// not become 19.
    /// </summary>
    public long currentValue,
        currentMaxValue = -1,
        extendedMaxValue,
        totalCurrency,
        visualValue;

    /// −1 for no cap.
    public long GetMaxValue() => currentMaxValue == -1 ? -1 : currentMaxValue + extendedMaxValue;
}

public sealed class Inventory<T>
{
    public List<T> content = [];
}

public class AccountPlayerUnit
{
    public int id,
        starLevel,
        level,
        tier,
        battleCount;
    public List<SlotType> equippedSlots = [];

    public AccountPlayerUnit() { }

    /// <summary>
    /// Copies the slots into a list of its own, so later changes to the given sequence do not reach
    /// the unit. battleCount is not a parameter and stays 0.
    /// </summary>
    public AccountPlayerUnit(int id, int starLevel, int level, int tier, IEnumerable<SlotType> slots) =>
        (this.id, this.starLevel, this.level, this.tier, equippedSlots) = (id, starLevel, level, tier, [.. slots]);
}

/// A unit as it stands in a castle run: with the health that it has left.
public sealed class AccountCastlePlayerUnit : AccountPlayerUnit
{
    public float currentHp = 100;
    public CastleUnitType unitType;
    PlayableUnitConfig? config;

    public AccountCastlePlayerUnit() { }

    /// <summary>
    /// Sets only the health and the kind. The id, levels and tier stay 0 until the caller fills
    /// them, as AccountPlayerUnitConverter does.
    /// </summary>
    public AccountCastlePlayerUnit(float currentHp, CastleUnitType unitType) => (this.currentHp, this.unitType) = (currentHp, unitType);

    /// <summary>
    /// Builds the config on the first call and hands out the same object afterwards. Fill id,
    /// level, starLevel, currentHp and unitType before that call: if currentHp goes from 100 to 40
    /// later, the kept config was still set up with 100.
    /// </summary>
    public PlayableUnitConfig GetPlayableUnitConfig()
    {
        if (config != null)
            return config;
        config = new();
        config.InitMercenary(id, level, starLevel, currentHp, unitType);
        return config;
    }
}

public sealed class AccountShopManager
{
    public Dictionary<int, AccountShopRecord> shopRecords = [];
    public List<UnlockExpireItems> shopUnlockRecordList = [];
    public Dictionary<string, Reservation> iapReservations = [];
    public int totalIap;
    public Dictionary<int, int> iapRewardsCount = [];

    public AccountShopRecord? GetShopRecord(int shopId) => shopRecords.GetValueOrDefault(shopId);

    /// <summary>
    /// Replaces the whole record and merges nothing, so the new one must carry the counts that are
    /// to last.
    /// </summary>
    public void Update(int shopId, AccountShopRecord record) => shopRecords[shopId] = record;

    /// <summary>
    /// The key alone decides: an entry with a count of 0 also counts as collected.
    /// </summary>
    public bool IsIapRewardCollected(int id) => iapRewardsCount.ContainsKey(id);
}

/// A purchase in the store that is not settled yet.
public sealed class Reservation
{
    public int shopId,
        shopSectionId;
    public string iapId = "",
        reservationId = "";
}

public class AccountShopBaseRecord
{
    public int type = 1,
        count;
    public long lastBuyTimestamp;
}

public class AccountShopRecord : AccountShopBaseRecord
{
    public AccountShopAdsRecord? adsRecord;
}

public sealed class AccountShopAdsRecord : AccountShopBaseRecord
{
    public int currentCount;
}

/// <summary>
/// AccountShopRecordConverter.Finish works out endTimeTick from the text endTime. A record made by
/// hand keeps 0 and so runs without end.
/// </summary>
public sealed class AccountShopScheduledRecord : AccountShopRecord
{
    public int countDuringScheduler;

    /// Date ticks in UTC; 0 is no end.
    [NotOnWire]
    public long endTimeTick;

    /// <summary>
    /// The end itself is excluded: with an end at tick 500 the record runs at 499 and not at 500.
    /// An end of 0 is answered before the clock is asked.
    /// </summary>
    public bool IsRunning() => endTimeTick == 0 || TimeSyncManager.GetCurrentServerTimeAsUTCDateTimeTicks() < endTimeTick;
}

public sealed class AccountBoostManager
{
    public Dictionary<int, PlayerBoost> boosts = [];

    /// <summary>
    /// Takes over the other manager's dictionary itself and not a copy, so a boost changed through
    /// one shows in the other. Null drops the boosts held before and leaves an empty dictionary.
    /// </summary>
    public void Init(AccountBoostManager? other) => boosts = other?.boosts ?? [];

    public void UpdateBoost(int id, PlayerBoost boost) => boosts[id] = boost;

    public PlayerBoost? GetBoost(int id) => boosts.GetValueOrDefault(id);

    public void RemoveBoosts(IEnumerable<int> ids)
    {
        foreach (var id in ids)
            boosts.Remove(id);
    }
}

public sealed class PlayerBoost
{
    public List<int> boostedFloors = [];
    public long endTime,
        cooldownStart;
}

public sealed class AccountMinigameManager
{
    public Dictionary<int, AccountMinigame> minigames = [];
}

public enum MinigameStatuses
{
    /// <summary>
    /// This is 0, so a new AccountMinigame starts out locked. The numbers follow from the order,
    /// and a member put in between shifts those after it.
    /// </summary>
    LOCKED,
    UNLOCKED,
    COMPLETED,
    NEW,
}

public sealed class AccountMinigame
{
    public int id;
    public MinigameStatuses minigameStatus;
}

public sealed class AccountCastleManager
{
    public Dictionary<int, AccountCastle> accountCastleMap = [];
}

public sealed class AccountEventManager
{
    public Dictionary<int, AccountEvent> enteredEvents = [];
}

public sealed class AccountMissionsManager
{
    public Dictionary<int, AccountMissionList> missions = [];
}

public sealed class AccountMissionList
{
    public List<CriteriaValue> criteriaStatuses = [];
    public Dictionary<int, CollectedValue> missionStatus = [],
        chestStatus = [];
    public int eventId;
    public DateTime startTime,
        endTime;
}

public sealed class CriteriaValue
{
    public int type,
        value;
    public List<int> parameters = [];
}

public sealed class CollectedValue
{
    public bool collected;
}

public sealed class AccountDailyLoginManager
{
    public Dictionary<int, AccountDailyLoginStatus> dailyCalendarMap = [];
}

public sealed class AccountDailyLoginStatus
{
    public int eventId,
        totalCollected;
    public long lastDayCollected;
    public DateTime startTime,
        endTime;
}

/// The temple's places, where weak heroes borrow the level of strong ones.
public sealed class AccountLinkedLvlManager
{
    public Dictionary<int, AccountLinkedLvlSlot> slots = [];
}

public sealed class AccountLinkedLvlSlot
{
    public int unitId = -1;
    public long refreshEndTime;
}

/// How far the player has come in the lessons.
public sealed class TutorialState
{
    public HashSet<string> finishedSequences = [];
    public Dictionary<string, TutorialSequenceState> sequenceStates = [];

    /// <summary>
    /// Merges and never takes away: with a and b finished here and b and c there, a, b and c are
    /// finished afterwards. A sequence state of the same name gives way to the other's, which is
    /// taken over as the same object. Null changes nothing.
    /// </summary>
    public void Update(TutorialState? other)
    {
        finishedSequences.UnionWith(other?.finishedSequences ?? []);
        foreach (var (name, state) in other?.sequenceStates ?? [])
            sequenceStates[name] = state;
    }

    /// <summary>
    /// Creates the state at a sequence's first step and only moves the step later. It does not
    /// touch finishedSequences.
    /// </summary>
    public void UpdateSequenceState(string sequenceName, string stepName)
    {
        if (!sequenceStates.TryGetValue(sequenceName, out var state))
            sequenceStates[sequenceName] = state = new() { sequenceName = sequenceName };
        state.stepName = stepName;
    }

    public override string ToString() => Json.Write(this);

    /// <summary>
    /// A text that reads as null gives a fresh state; an exception from the reader goes on to the
    /// caller.
    /// </summary>
    public static TutorialState FromString(string json) => Json.Read<TutorialState>(json) ?? new();
}

public sealed class TutorialSequenceState
{
    public string sequenceName = "",
        stepName = "";

    public override string ToString() => Json.Write(this);
}
