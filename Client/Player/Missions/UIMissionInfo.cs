using Tarnwick.Records;

namespace Tarnwick.Client;

/// What is displayed of a mission.
public class UIMissionInfoLite
{
    public MissionData? mission;
    public long currentValue = -1;
    public long goal = -1;

    public bool Completed => currentValue >= goal;
}

/// All data for an entry in a list of missions.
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

/// How a season pass was last displayed, so that the next display can animate the difference.
public sealed class SaveUIMissionInfo
{
    /// The goal of the last completed step.
    public long lastGoal;

    /// The number of completed steps, plus one.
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
