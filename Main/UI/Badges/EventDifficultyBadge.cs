using Tarnwick.Client;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Counts the new paths of the present event that the player has not seen yet.
public sealed class EventDifficultyBadge : Badge
{
    protected override void OnEnable() => ComputeValue();

    public void ComputeValue() =>
        UpdateText(
            UserInfo.Get().EventHistoryManager.GetCurrentEventData() is { } current and IDifficultyEvent paths
                ? paths.Difficulties.Index().Count(p => p.Item.IsNew(current, p.Index))
                : 0
        );
}
