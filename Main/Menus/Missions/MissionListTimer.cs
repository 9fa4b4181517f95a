using Tarnwick.Client;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Missions;

/// The time that a mission list still runs. Without <c>loop</c> it stays with one calendar entry and ends with it.
public sealed class MissionListTimer : UiTimer
{
    bool loop = true;
    int currentId = -1;
    long previousTimer = -1;
    MissionListStatus? status;
    MissionListData? missionList;

    bool IsBound => missionList != null && status is { schedulerEventId: not 0 };

    public void SetMissionList(MissionListData? missionList, MissionListStatus? status, bool loop)
    {
        this.missionList = missionList;
        this.status = status;
        this.loop = loop;
        previousTimer = -1;
        Cancel(Refresh);
        if (IsBound)
            currentId = status!.schedulerEventId;
        else
            UpdateTimer("");
        if (HasOwner && owner.ActiveInHierarchy)
            OnEnable();
    }

    protected override void OnEnable()
    {
        if (!IsBound)
            return;
        Refresh();
        Repeat(Refresh, 1, 1);
    }

    protected override void OnDisable() => Cancel(Refresh);

    void Refresh()
    {
        var left = status!.MillisecondsBeforeEnd;
        if (!loop && currentId != status.schedulerEventId)
        {
            Say("SCHEDULED_MISSION_ENDED");
            Cancel(Refresh);
        }
        else if (!status.IsActiveAndRunning())
            Say(left >= 0 && loop ? "SCHEDULED_MISSION_NOT_STARTED" : "SCHEDULED_MISSION_ENDED");
        else if (left != previousTimer)
        {
            previousTimer = left;
            UpdateTimer(TimeSyncManager.GetTimeString(left, true));
        }
    }

    void Say(string key)
    {
        previousTimer = -1;
        UpdateTimer(TextProvider.GetText(key));
    }
}
