/*
 * Groups the smaller parts of a player's state, mostly dictionaries by integer id wrapped in a
 * manager class. Boosts and missions add lookups and updates over their collections; the other
 * types only hold data. The collections start empty, so a missing entry means that nothing is
 * recorded for that id.
 */
namespace Tarnwick.Records.Wire;

public sealed class AccountBoostManager
{
    public Dictionary<int, PlayerBoost> boosts = [];

    /// <summary>
    /// Takes over the other manager's dictionary itself, so later changes through either manager
    /// show in both. Null leaves no boosts.
    /// </summary>
    public void Init(AccountBoostManager? other) => boosts = other?.boosts ?? [];

    public void UpdateBoost(int id, PlayerBoost boost) => boosts[id] = boost;

    public PlayerBoost? GetBoost(int id) => boosts.GetValueOrDefault(id);

    public void RemoveBoosts(IEnumerable<int> ids)
    {
        // Ids without a boost are passed over silently.
        foreach (var id in ids)
            boosts.Remove(id);
    }
}

public sealed class PlayerBoost
{
    public List<int> boostedFloors = [];
    public long endTime;
    public long cooldownStart;
}

public sealed class AccountMinigameManager
{
    public Dictionary<int, AccountMinigame> minigames = [];
}

public enum MinigameStatuses
{
    /// <summary>
    /// As the first value this is 0, so a new AccountMinigame is locked until its status is set.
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
    public Dictionary<int, CollectedValue> missionStatus = [];
    public Dictionary<int, CollectedValue> chestStatus = [];
    public int eventId;
    public DateTime startTime;
    public DateTime endTime;

    /// <summary>
    /// The parameters must agree in number and order: 1, 2 does not match 2, 1. Null means that no
    /// progress is recorded for the objective.
    /// </summary>
    public CriteriaValue? Find(MissionObjective objective) =>
        criteriaStatuses.Find(c => c.type == (int)objective.type && c.parameters.SequenceEqual(objective.parameters));
}

public sealed class CriteriaValue
{
    public int type;
    public int value;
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

public class AccountDailyLoginStatus
{
    public int eventId;
    public int totalCollected;
    public long lastDayCollected;
    public DateTime startTime;
    public DateTime endTime;
}
