using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Missions;

/// The progress to the next step of a pass. It starts where the player last saw it.
public sealed class CurrentMission : Component
{
    public required ItemIcon scoreIcon;
    public required UIProgressAnimatedBar progress;

    /// Floors and goals have one entry for each step reached since then.
    public void Init(
        UIMissionInfoLite? current,
        List<long> floors,
        long currentValue,
        long currentLastGoal,
        List<long> goals,
        int baseLevel,
        int missionTotal
    )
    {
        if (current?.mission is not { } mission || goals.Count == 0)
            return;
        var item = mission.GetItemData();
        scoreIcon.Init(item);
        progress.RefreshAnimated(
            floors,
            currentValue,
            currentLastGoal,
            goals,
            baseLevel,
            item == null ? "" : TextProvider.GetText(item.nameLoca),
            missionTotal
        );
    }

    /// Animates from the last seen step and points to the current ones, as soon as the screen is visible.
    public void GoOn(MissionListData list, SaveUIMissionInfo seen, List<UIMissionInfo> steps, int reached)
    {
        long GoalBefore(int step) => step == 0 ? 0 : steps[step - 1].goal;
        var level = Math.Min(Math.Max(1, seen.currentLevel), reached);
        var goals = Enumerable.Range(level - 1, reached - level + 1).Select(i => steps[i].goal - GoalBefore(i)).ToList();
        var (current, before) = (steps[reached - 1], GoalBefore(reached - 1));
        var start = (seen.missionInfo?.currentValue ?? 0) - seen.lastGoal;
        void Show(long until, List<long> on) => Init(current, on.ConvertAll(_ => 0L), start, until, on, level, steps.Count);
        StopRoutines();
        Show(start, goals[..1]);
        StartRoutine(WaitUntilSeen(() => Show(current.currentValue - before, goals)));
        UserInfo.Get().MissionsStatusManager.UpdateSavedMissionInfo(list.internalId, reached, before, current);
    }

    static IEnumerator WaitUntilSeen(Action show)
    {
        while (Navigation.CurrentMenu?.IsReadyForDisplay != true || SceneFieldManager.instance.IsFadingInOrActive)
            yield return null;
        yield return null;
        show();
    }
}
