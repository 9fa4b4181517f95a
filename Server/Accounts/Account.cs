/*
 * Holds one player's state as a tree of plain objects with public fields, whose initial values
 * describe a fresh account. Account is the root: player carries the progress in the game, split by
 * area, and server carries open battles and the inbox. There is little logic here: ItemInventories
 * finds and creates item stacks, and a few properties are derived from stored fields. Code such as
 * AccountFacts and MissionPages works on the fields directly, so rules that join several fields
 * must be kept there.
 */
using System.Text.Json.Serialization;

namespace Tarnwick.Server.Accounts;

/// A player's whole state, as it is stored and as it travels to the client.
public sealed class Account
{
    public long id;
    /// <summary>
    /// Tells OlderAccounts.Renew which conversions are still due: below 2 it exchanges battle
    /// numbers and adds victory counters, below 3 it may empty the name. A new object says 1, so
    /// one that is already in today's form needs the current version set, or Renew would exchange
    /// numbers that are right.
    /// </summary>
    public int ver = 1;
    public int rev;
    public AccountStats stats = new();
    public AccountAuth auth = new();
    public AccountConfig config = new();
    public AccountPlayer player = new();
    public PlayerProfile playerProfile = new();
    public bool toDelete;

    /// What the client need not know.
    public Secrets server = new();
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
    public string deviceId = "",
        UID = "";
}

public sealed class AccountConfig
{
    public string langKey = "en";
}

public sealed class PlayerProfile
{
    public int selectedProfilePicture;
}

/// Open battles and other things that only the server remembers.
public sealed class Secrets
{
    /// <summary>
    /// Null while no such battle is open. The castle has its own field, so that a battle there does
    /// not displace one elsewhere.
    /// </summary>
    public OpenBattle? battle,
        castleBattle;
    public long accountUpdateDay;
    public List<InboxMessage> inbox = [];
    public int nextMessage = 1;
    public HashSet<string> seenMinigames = [];
}

public sealed class OpenBattle
{
    public int token,
        battleId,
        castleId;
    public List<int> unitIds = [];
}

public sealed class AccountPlayer
{
    public string name = "";
    /// <summary>
    /// A nameChangedCount of 0 marks a name that the player did not choose; OlderAccounts.Renew
    /// relies on this when it empties names.
    /// </summary>
    public int level = 1,
        status,
        nameChangedCount;
    public bool hasCompletedTheFTUE;

    /// In the order of the currencies' numbers.
    public List<AccountCurrency> currencies = [.. Enumerable.Range(0, 8).Select(_ => new AccountCurrency())];
    public Inventory<AccountUnit> unitInventory = new();
    public ItemInventories inventoryManager = new();
    public TeamManager teamManager = new();
    public IdleManager idleManager = new();
    public ShopManager shopManager = new();
    public BattleHistory accountBattleHistoryManager = new();
    public TutorialState tutorialState = new();
    public MinigameManager accountMinigameManager = new();
    public MissionsManager accountMissionsManager = new();
    public CastleManager accountCastleManager = new();
    public DailyLoginManager accountDailyLoginManager = new();
    public EventManager accountEventManager = new();
    public TempleManager accountCelestialTempleManager = new();
    public BoostManager accountBoostManager = new();
}

public sealed class AccountCurrency
{
    /// <summary>
    /// The balance and the total are separate numbers: AccountFacts.GetCurrency reads currentValue
    /// and GetCurrencyTotal reads totalCurrency, and nothing here keeps them in step.
    /// </summary>
    public long currentValue,
        currentMaxValue = -1,
        extendedMaxValue,
        totalCurrency;
}

public sealed class Inventory<T>
{
    public List<T> content = [];
}

public sealed class AccountUnit
{
    /// <summary>
    /// The level is the unit's own. What the temple lends is worked out when a unit is shown or
    /// configured, and is not written back here.
    /// </summary>
    public int id,
        starLevel,
        level = 1,
        tier;
    public List<int> equippedSlots = [];
    public int battleCount;

    /// The same number under the name that some readers know.
    public int battlePlayed => battleCount;
}

public sealed class ItemInventories
{
    /// By item type.
    public Dictionary<int, Inventory<ItemStack>> itemInventories = [];

    /// <summary>
    /// Only looks, and adds nothing. Null means that either the type has no inventory or the
    /// inventory has no such stack; a stack with quantity 0 is still found.
    /// </summary>
    public ItemStack? Find(int type, int itemId) => itemInventories.GetValueOrDefault(type)?.content.Find(s => s.itemId == itemId);

    /// <summary>
    /// Returns the stored stack itself, so the caller's changes count. It adds an empty stack if
    /// there is none, after which AccountFacts.HasItemStack answers true; use Find for mere
    /// questions.
    /// </summary>
    public ItemStack Get(int type, int itemId)
    {
        if (Find(type, itemId) is { } known)
            return known;
        // The new inventory goes into both the map and the local variable, so the stack added next
        // is stored. On an empty account Get(3, 7) makes inventory 3 with one stack; Get(3, 8)
        // then reuses that inventory and adds a second.
        if (!itemInventories.TryGetValue(type, out var inventory))
            itemInventories[type] = inventory = new();
        inventory.content.Add(new() { itemId = itemId });
        return inventory.content[^1];
    }
}

public sealed class ItemStack
{
    public int itemId;
    /// <summary>
    /// Using up the quantity need not touch the total: AccountFacts.ClearMissionItem sets only the
    /// first to 0.
    /// </summary>
    public long quantity,
        total;
}

public sealed class TeamManager
{
    public List<Team> teams = [];
}

public sealed class Team
{
    public int id,
        teamType,
        slot;
    public List<int> teamUnitIds = [];
}

public sealed class IdleManager
{
    /// By item id.
    public Dictionary<int, IdleStatus> statusMap = [];
    public List<IdleBoost> idleBoosts = [];
    public int? nextTowerCount;
}

public sealed class IdleStatus
{
    public long startTime;
    public Dictionary<int, List<IdleState>> stateList = [];
    public int towerCount,
        towerOnHold;
}

public sealed class IdleState
{
    public int type,
        towerCount;
    public long startTime,
        endTime;
}

public sealed class IdleBoost
{
    public long startTime,
        endTime;
}

public sealed class ShopManager
{
    public Dictionary<int, ShopRecord> shopRecords = [];
    /// <summary>
    /// MarketFacts.IsUnlockKnown goes by unlockId alone, so an entry that is used or past its
    /// endTimestamp still counts as known while it is in the list.
    /// </summary>
    public List<UnlockExpireItems> shopUnlockRecordList = [];
    public int totalIap;
    public Dictionary<int, int> iapRewardsCount = [];
}

public sealed class ShopRecord
{
    public int type = 1,
        count;
    public long lastBuyTimestamp;
    public int? countDuringScheduler;
    public string? endTime;
}

public sealed class UnlockExpireItems
{
    public int id,
        unlockId;
    public long endTimestamp;
    public bool used;
}

public sealed class BattleHistory
{
    /// <summary>
    /// Battle numbers, which must be renumbered together with the keys of the regions' histories,
    /// as OlderAccounts.ExchangeBattles does.
    /// </summary>
    public HashSet<int> takenTowers = [];

    /// By region.
    public Dictionary<int, RegionHistory> battleHistorySummaries = [];
    public int mirrorInstantRefreshedToday;
    public long mirrorInstantRefreshedTime;
}

public sealed class RegionHistory
{
    public Dictionary<int, BattleSummary> regionBattleHistories = [];
    public int totalStars;
}

public sealed class BattleSummary
{
    /// The battle's mode; it selects the record that the client makes.
    public int type,
        count;
    public BestBattle? bestBattle;
    public int? instantsCount,
        dailyCount;
    public long? startTime;
    public List<int>? team;
}

public sealed class BestBattle
{
    public bool isVictory;
    public int star,
        gameMode;
}

public sealed class TutorialState
{
    public HashSet<string> finishedSequences = [];
    public Dictionary<string, TutorialStep> sequenceStates = [];
}

public sealed class TutorialStep
{
    public string sequenceName = "",
        stepName = "";
}

public sealed class MinigameManager
{
    public Dictionary<int, Minigame> minigames = [];
}

public sealed class Minigame
{
    public int id,
        minigameStatus;
}

public sealed class MissionsManager
{
    public Dictionary<int, MissionList> missions = [];
}

public sealed class MissionList
{
    public List<Criteria> criteriaStatuses = [];
    public Dictionary<int, Collected> missionStatus = [],
        chestStatus = [];
    /// <summary>
    /// The timetable window to which this progress belongs. When it differs from the present
    /// window's id, MissionPages.Of replaces the whole list, counters and collected marks included.
    /// </summary>
    public int eventId;
    public string startTime = "",
        endTime = "";
}

public sealed class Criteria
{
    public int type;
    /// <summary>
    /// MissionPages.Count compares only the first parameter with what the deed was about: [5]
    /// counts deeds about 5, and an empty list counts deeds about anything.
    /// </summary>
    public List<int> parameters = [];
    public int value;
}

public sealed class Collected
{
    public bool collected;
}

public sealed class CastleManager
{
    public Dictionary<int, CastleRun> accountCastleMap = [];
}

public sealed class CastleRun
{
    public int baseLvl = -1,
        difficulty = -1,
        castleId,
        castleSeed,
        playerPowerAtStart;
    public string castleCode = "";
    public int eventId;
    public bool potionUsed;
    public long freePotionRefreshTime;
    public int victoryCount;
    public string endTime = "";
    public CastlePosition currentPosition = new();
    public List<int> selectedCellHistory = [],
        chooseOneBlessingList = [],
        blessingList = [];
    public List<CastleUnit> unitList = [],
        team = [];
    public LastCastleBattle lastCastleBattle = new();
}

public sealed class CastlePosition
{
    public int floor = 1,
        cell = 1,
        line = 1;
}

/// <summary>
/// Has its own level, tier and slots instead of pointing to the AccountUnit, so a change to one
/// does not reach the other by itself.
/// </summary>
public sealed class CastleUnit
{
    public int id,
        starLevel,
        level,
        tier,
        unitType;
    public List<int> equippedSlots = [];
    public float currentHp = 100;
}

public sealed class LastCastleBattle
{
    public bool lastBattleUnfinished;
    /// <summary>
    /// Starts at -1 because a new OpenBattle has token 0; two untouched records therefore do not
    /// match.
    /// </summary>
    public int battleToken = -1;
    public Dictionary<int, float> mapEnemyHp = [];
    public float ultimate;
}

public sealed class DailyLoginManager
{
    public Dictionary<int, DailyLoginStatus> dailyCalendarMap = [];
}

public sealed class DailyLoginStatus
{
    public int eventId;
    public long lastDayCollected;
    public int totalCollected;
    public string startTime = "",
        endTime = "";
}

public sealed class EventManager
{
    public Dictionary<int, EventRun> enteredEvents = [];
}

public sealed class EventRun
{
    public long startTimeTick,
        endTimeTick;
    public int castleId,
        schedulerEventId,
        gamePlayEventId;
    public string? leaderboardKey,
        guildLb;
    public long guildId;
    public Dictionary<int, Energy> energyItemMap = [];
    public bool madeAPurchase;
}

public sealed class Energy
{
    public long startTime;
}

public sealed class TempleManager
{
    public Dictionary<int, TempleSlot> slots = [];
}

public sealed class TempleSlot
{
    public int unitId = -1;
    public long refreshEndTime;
}

public sealed class BoostManager
{
    public Dictionary<int, PlayerBoost> boosts = [];
}

public sealed class PlayerBoost
{
    public List<int> boostedFloors = [];
    public long endTime,
        cooldownStart;
}

public sealed class InboxMessage
{
    public int id;
    public string kind = "",
        title = "",
        content = "",
        payload = "";
    public string scheduledTime = "",
        expirationTime = "";
    public long deliveryTime;
    public bool delivered,
        consumed;

    /// <summary>
    /// Derived from kind, so it is not written to JSON. The comparison is exact, including upper
    /// and lower case.
    /// </summary>
    [JsonIgnore]
    public bool IsGift => kind is "Gift" or "HERO_EVENT" or "LEADERBOARD_REWARD" or "IAP_PURCHASE_GIFT";
}
