/*
 * Owns the status of every mission list and keeps it in step with three sources: the account at
 * loading, the server's changes and claims, and the calendar. SetMissionsStatus must run first,
 * since later updates skip lists without a status. Most changes only mark a status dirty and post
 * a notification; the number of claimable missions is computed when somebody asks for it.
 * Save-dependent lists are the exception and are recomputed at once by SetSaveDependentDirty.
 * Reset ends the listening to the calendar.
 */
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// The player's progress in all mission lists. Loaded from the account, then updated by the server's responses and by the calendar, which
/// opens and closes the lists.
public sealed partial class MissionsStatusManager
{
    readonly OrderedDictionary<int, MissionListStatus> missionListsStatus = [];
    /// <summary>
    /// Holds the same status objects as missionListsStatus, not copies, so both must be cleared and
    /// filled together.
    /// </summary>
    readonly OrderedDictionary<int, MissionListStatus> saveDependentMissionLists = [];
    readonly Dictionary<int, SaveUIMissionInfo> seasonPassSaved = [];
    readonly ScheduleFollower calendar;

    /// <summary>
    /// The calendar calls RefreshScheduledEvent with the id of a mission list.
    /// </summary>
    public MissionsStatusManager() => calendar = new(ScheduleKind.Mission, RefreshScheduledEvent);

    /// <summary>
    /// Empty while no game data is loaded, so lookups fail quietly instead of throwing.
    /// </summary>
    static IReadOnlyDictionary<int, MissionListData> Lists =>
        GameDataManager.Current?.GetMissionListDataList() ?? new Dictionary<int, MissionListData>();

    static void Tell(int missionListId) => NotificationManager.Post(new MissionListUpdateNotification(missionListId), true);

    /// <summary>
    /// The order matters: statuses are created from the game data, filled from the account, then
    /// tied to the calendar, and listeners are told last, when every list is complete.
    /// </summary>
    public void SetMissionsStatus(IReadOnlyDictionary<int, AccountMissionList>? missions)
    {
        missionListsStatus.Clear();
        saveDependentMissionLists.Clear();
        seasonPassSaved.Clear();
        foreach (var (id, list) in Lists)
        {
            var status = missionListsStatus[id] = new() { IsSideQuest = list.type == MissionListData.Type.SIDE_QUEST };
            // End time 0 makes the snapshot expired from the start, so GetSavedMissionInfo renews
            // it once the list runs. Take replaces it if the account knows the list.
            if (list.shopUnlockShortcut != null)
                seasonPassSaved[id] = GenerateSaveUIMissionInfo(list, 0);
            if (list.IsSaveDependent())
                saveDependentMissionLists[id] = status;
        }
        foreach (var (id, account) in missions ?? new Dictionary<int, AccountMissionList>())
            Take(id, account);
        // Not earlier: RefreshScheduledEvent works on the statuses, which must already hold the
        // account's entry and times.
        calendar.StartScheduleListening();
        foreach (var id in missionListsStatus.Keys)
            Tell(id);
    }

    void Take(int id, AccountMissionList account)
    {
        // The account may know a list that the game data lacks. It still gets a status, but is not
        // treated as a side quest or save-dependent.
        if (!missionListsStatus.TryGetValue(id, out var status))
            missionListsStatus[id] = status = new();
        account.criteriaStatuses.ForEach(status.SetCriteriaCurrentValue);
        foreach (var (mission, claim) in account.missionStatus)
            status.missionCollectedStatus[mission] = claim.collected;
        foreach (var (chest, claim) in account.chestStatus)
            status.chestCollectedStatus[chest] = claim.collected;
        status.Restore(account.eventId, account.startTime, account.endTime);
        // Has to come after the counters, claims and Restore, because the snapshot is made from
        // them and takes over the restored end time.
        if (seasonPassSaved.ContainsKey(id) && Lists.TryGetValue(id, out var list))
            seasonPassSaved[id] = GenerateSaveUIMissionInfo(list, status.endTimeTicks);
    }

    /// A mission list is open while one of its calendar entries runs.
    void RefreshScheduledEvent(int missionListId)
    {
        if (GetMissionListStatus(missionListId) is { } status)
        {
            // True from Follow means that the list's currencies must not be carried over either.
            if (status.Follow(calendar.GetEntries(missionListId)))
                ResetCurrencyFormMission(missionListId);
            status.SetDirty(true);
        }
        // Posted even without a status, so listeners must cope with an unknown id.
        Tell(missionListId);
    }

    static void ResetCurrencyFormMission(int missionListId)
    {
        if (Lists.TryGetValue(missionListId, out var list))
            list.ResetCurrencies();
    }

    /// <summary>
    /// ExpectNews comes before the value is stored, so anything it resets cannot wipe the new
    /// value. The status is then marked dirty, and the claimable missions are counted at the next
    /// request.
    /// </summary>
    public void SetCriteriaNewValue(MissionCriteriaChangeTracer change)
    {
        if (GetMissionListStatus(change.missionListId) is { } status)
        {
            if (status.ExpectNews())
                ResetCurrencyFormMission(change.missionListId);
            status.SetCriteriaNewValue(change.type, change.parameters, change.oldValue, change.newValue);
            status.SetDirty(true);
        }
        Tell(change.missionListId);
    }

    /// <summary>
    /// Only adds claims. The dirty mark makes the next count leave these missions out; without it
    /// the badge would keep the old number.
    /// </summary>
    public void SetMissionsClaimed(int missionListId, List<int> missions)
    {
        if (GetMissionListStatus(missionListId) is not { } status)
            return;
        foreach (var mission in missions)
            status.missionCollectedStatus[mission] = true;
        status.SetDirty(true);
        Tell(missionListId);
    }

    /// <summary>
    /// Neither marks the list dirty nor posts a notification: the claimable count looks at missions
    /// alone, so chests cannot change it.
    /// </summary>
    public void SetChestClaimed(int missionListId, List<int> chests)
    {
        foreach (var chest in chests)
            if (GetMissionListStatus(missionListId) is { } status)
                status.chestCollectedStatus[chest] = true;
    }

    /// <summary>
    /// False for an unknown list as well as for a mission without an entry.
    /// </summary>
    public bool IsMissionClaimed(int missionListId, int missionId) =>
        GetMissionListStatus(missionListId)?.missionCollectedStatus.GetValueOrDefault(missionId) == true;

    public bool IsChestClaimed(int missionListId, int chestIndex) =>
        GetMissionListStatus(missionListId)?.chestCollectedStatus.GetValueOrDefault(chestIndex) == true;

    public long GetCriteriaCurrentValue(int missionListId, MissionObjective objective) =>
        GetMissionListStatus(missionListId)?.GetCurrentCriteriaValue(objective) ?? 0;

    public MissionListStatus? GetMissionListStatus(int id) => missionListsStatus.GetValueOrDefault(id);

    /// The number on the badge of the home screen.
    public int GetNumberOfClaimableMissions(bool includeSideQuest) =>
        missionListsStatus
            .Where(l => l.Value.IsActiveAndRunning() && (includeSideQuest || !l.Value.IsSideQuest))
            .Sum(l => GetNumberOfClaimableMissions(l.Key));

    /// <summary>
    /// The count is lazy: a dirty list is computed here, a clean one answers from the cache.
    /// </summary>
    public int GetNumberOfClaimableMissions(int missionListId)
    {
        if (GetMissionListStatus(missionListId) is not { } status)
            return 0;
        if (status.IsDirty())
            UpdateMissionListClaimableMissions(missionListId);
        // The lock only hides the cached number. Once the list is unlocked, the number shows
        // without a new count.
        return Lists.TryGetValue(missionListId, out var list) && !list.IsUnlocked() ? 0 : status.claimableMissionsCount;
    }

    /// Computes the number again. Lists that are not open stay marked, so that they are computed when they open.
    public bool UpdateMissionListClaimableMissions(int missionListId)
    {
        // Returns whether there is something to claim, not whether the number has changed.
        if (GetMissionListStatus(missionListId) is not { } status)
            return false;
        // Set to 0 before the check below, so a list that has closed does not keep its last
        // number.
        status.claimableMissionsCount = 0;
        if (!status.IsActiveAndRunning())
            return false;
        // A mission counts if it is open, completed and not yet claimed: of 5 completed and open
        // missions with 2 claimed, 3 remain. A list missing from the game data gives 0.
        if (Lists.TryGetValue(missionListId, out var list))
            status.claimableMissionsCount = list.GetMissions()
                .Count(m => m.IsOpen(missionListId) && !IsMissionClaimed(missionListId, m.id) && m.IsCompleted(missionListId));
        status.SetDirty(false);
        return status.claimableMissionsCount > 0;
    }

    /// To be called when the player's heroes, levels or victories have changed.
    public void SetSaveDependentDirty()
    {
        // Recomputes whatever the dirty mark says, because changes to heroes or victories do not
        // set it. Listeners are told of lists that have something to claim.
        foreach (var id in saveDependentMissionLists.Keys)
            if (UpdateMissionListClaimableMissions(id))
                Tell(id);
    }

    /// <summary>
    /// Statuses stay readable; the next SetMissionsStatus clears them and starts listening again.
    /// </summary>
    public void Reset() => calendar.EndScheduleListening();
}
