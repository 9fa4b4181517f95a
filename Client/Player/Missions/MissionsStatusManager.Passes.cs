/*
 * Builds the display data of missions and remembers, for each season pass, what was last shown. A
 * snapshot is generated when the account is loaded, handed out by GetSavedMissionInfo and
 * overwritten by UpdateSavedMissionInfo after a display. Once its end time has passed, it is
 * replaced on the next request, provided the list is running again.
 */
using Tarnwick.Records;

namespace Tarnwick.Client;

/// Season passes store how they were last displayed. Their missions come in pairs: a free one and a paid one.
public sealed partial class MissionsStatusManager
{
    /// <summary>
    /// A claimed mission shows its goal as current value, so it counts as completed whatever its
    /// counter says.
    /// </summary>
    public UIMissionInfo GetInfo(MissionData mission, bool collectAllowed, MissionListData missionList)
    {
        var claimed = IsMissionClaimed(missionList.internalId, mission.id);
        return new()
        {
            mission = mission,
            goal = mission.Goal,
            currentValue = claimed ? mission.Goal : mission.CurrentValue(missionList.internalId),
            missionListId = missionList.internalId,
            collectAllowed = collectAllowed,
            trackingName = missionList.trackingName,
            missionListType = missionList.type,
            claimed = claimed,
        };
    }

    /// The level is that of the first unfinished step; the progress bar starts at the goal of the step before.
    public SaveUIMissionInfo GenerateSaveUIMissionInfo(MissionListData missionList, long endTime)
    {
        var save = new SaveUIMissionInfo { endTime = endTime };
        var missions = missionList.GetMissions();
        // Looks at indexes 0, 2, 4, one mission of each pair. With goals 10, 20, 30 and a value of
        // 15, the first step gives level 1; the second is unfinished, so lastGoal becomes 10 and
        // the level 2; the third is skipped.
        for (var (i, goOn) = (0, true); i < missions.Count; i += 2)
        {
            var step = GetInfo(missions[i], true, missionList);
            if (!goOn && !step.Completed)
                continue;
            if (!step.Completed)
                (save.lastGoal, goOn) = (save.missionInfo?.goal ?? 0, false);
            (save.missionInfo, save.currentLevel) = (step, save.currentLevel + 1);
        }
        return save;
    }

    public SaveUIMissionInfo? GetSavedMissionInfo(int key)
    {
        if (!seasonPassSaved.TryGetValue(key, out var saved))
            return null;
        // An expired snapshot is still returned if the list is unknown or has an infinite
        // scheduler, as neither is renewed by a calendar entry.
        if (!Lists.TryGetValue(key, out var list) || list.infinitScheduler || saved.IsActive)
            return saved;
        if (GetMissionListStatus(key) is not { } status || !status.IsActiveAndRunning())
            return null;
        // Stored with the new end time, so later calls return this same object until the entry
        // ends.
        return seasonPassSaved[key] = GenerateSaveUIMissionInfo(list, status.endTimeTicks);
    }

    public void UpdateSavedMissionInfo(int key, int nextLvl, long lastGoal, UIMissionInfoLite info)
    {
        // Changes existing snapshots only; endTime stays, so a display does not prolong them.
        if (seasonPassSaved.TryGetValue(key, out var saved))
            saved.UpdateSave(nextLvl, lastGoal, info);
    }

    /// <summary>
    /// Lists whose schedulerEventId is 0 have no calendar entry and are passed over before the
    /// schedule is asked. Null if no pass is active.
    /// </summary>
    public MissionListData? GetCurrentSeasonPass() =>
        Lists.Values.FirstOrDefault(l =>
            l.type == MissionListData.Type.SEASON_PASS
            && GetMissionListStatus(l.internalId) is { schedulerEventId: not 0 and var id }
            && ScheduleManager.instance.IsEventActive(id)
        );
}
