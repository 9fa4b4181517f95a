using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Missions;

/// How far the player is on the way to the next step. It moves on from where it was last seen.
public sealed class CurrentMission : Component
{
    public Label? desc;
    public required ItemIcon scoreIcon;
    public required UIProgressAnimatedBar progress;

    /// One floor and one goal for each step that was reached since.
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
        if (desc != null)
            desc.text = mission.GetDescriptionText();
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
}
