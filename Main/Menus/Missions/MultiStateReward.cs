using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Missions;

/// A reward cell that follows the state of its mission.
public sealed class MultiStateReward : MultiStateUI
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

    public required UIReward reward;

    /// By <see cref="RewardState"/>.
    public required State[] states;
    RewardState rewardState;

    public bool IsHidden => rewardState == RewardState.HIDDEN;

    public void Init(RewardState state, ItemData item, long quantity, bool popupAnim, long swapQuantity, string? key)
    {
        ChangeState(state);
        reward.Init(item, quantity, popupAnim, swapQuantity, key);
    }

    public void ChangeState(RewardState state)
    {
        rewardState = state;
        ChangeState(states[(int)state]);
    }

    /// A cell that pales once it has been given. What says that it is locked lies over it.
    public static SceneObject Create(float size, out MultiStateReward cell, SceneObject? padlock = null)
    {
        var reward = UIReward.Create(size);
        var made = reward.owner;
        State Look(bool seen, float alpha = 1, bool locked = false) =>
            new()
            {
                changes = () =>
                {
                    made.SetActive(seen);
                    reward.canvasGroup!.alpha = alpha;
                    NullCheck.SetActive(padlock, locked);
                },
            };
        cell = new() { reward = reward, states = [Look(true), Look(true), Look(true, locked: true), Look(false), Look(true, 0.5f)] };
        made.With(padlock).Add(cell);
        return made;
    }
}
