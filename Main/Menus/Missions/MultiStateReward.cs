using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Missions;

/// A reward cell that follows the state of its mission.
public sealed class MultiStateReward : Component
{
    /// The first values match <see cref="UIMissionBase.State"/>.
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

    /// Collected rewards are half transparent.
    public void ChangeState(RewardState state)
    {
        rewardState = state;
        owner.Active = !IsHidden;
        reward.canvasGroup!.alpha = state == RewardState.CLAIMED ? 0.5f : 1;
    }
}
