using Tarnwick.Main.Player;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Counts the paths of the event on screen that have opened and were not looked at yet.
public sealed class EventDifficultyBadge : Badge
{
    protected override void OnEnable() => ComputeValue();

    public void ComputeValue() =>
        UpdateText(
            UserInfo.Get().EventHistoryManager.GetCurrentEventData() is { } current and IDifficultyEvent paths
                ? paths
                    .Difficulties.Index()
                    .Count(p =>
                        p.Item is { HasUnlockCondition: true, Available: true }
                        && !IDifficultyEvent.Difficulty.HasBeenSeen(current, p.Index)
                    )
                : 0
        );
}
