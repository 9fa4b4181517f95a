using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Missions;

/// A reward cell that follows the state of its mission.
public sealed class MultiStateReward : Component
{
    /// The first ones have the numbers of the missions' states.
    public enum RewardState
    {
        CLASSIC,
        COLLECT,
        LOCKED,
        HIDDEN,
        CLAIMED,
    }

    public readonly UIReward reward;
    RewardState rewardState;

    public MultiStateReward(float size)
    {
        reward = UIReward.Create(size);
        reward.owner.Add(this);
    }

    public bool IsHidden => rewardState == RewardState.HIDDEN;

    public void Init(RewardState state, ItemData item, long quantity, bool popupAnim, long swapQuantity, string? key)
    {
        ChangeState(state);
        reward.Init(item, quantity, popupAnim, swapQuantity, key);
    }

    /// What has been given turns pale.
    public void ChangeState(RewardState state)
    {
        rewardState = state;
        owner.SetActive(!IsHidden);
        reward.canvasGroup!.alpha = state == RewardState.CLAIMED ? 0.5f : 1;
    }
}
