using Tarnwick.Records;

namespace Tarnwick.Main.Player;

/// A mission as it is shown.
public class UIMissionInfoLite
{
    public MissionData? mission;
    public long currentValue = -1;
    public long goal = -1;

    public bool Completed => currentValue >= goal;
}

/// All that an entry of a mission list needs.
public sealed class UIMissionInfo : UIMissionInfoLite
{
    public int missionListId = -1;
    public bool collectAllowed;
    public string trackingName = "";
    public MissionListData.Type missionListType;
    public bool isHighlighted;
    public bool claimed;

    public UIMissionInfo() { }

    public UIMissionInfo(UIMissionInfo other)
    {
        mission = other.mission;
        currentValue = other.currentValue;
        goal = other.goal;
        missionListId = other.missionListId;
        collectAllowed = other.collectAllowed;
        trackingName = other.trackingName;
        missionListType = other.missionListType;
        isHighlighted = other.isHighlighted;
        claimed = other.claimed;
    }
}

/// How a pass was last seen, so that the next look can move on from there.
public sealed class SaveUIMissionInfo
{
    /// The goal of the last finished step, and how many steps were reached, the present one included.
    public long lastGoal;
    public int currentLevel;
    public UIMissionInfoLite? missionInfo;
    public long endTime;

    public bool IsActive => PlayerFacts.Current.ServerTicks < endTime;

    public void UpdateSave(int level, long goal, UIMissionInfoLite? info)
    {
        currentLevel = level;
        lastGoal = goal;
        missionInfo = info;
    }
}
