/*
 * Holds the slots of both teams in an environment and finds one by side and index.
 */
using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// Where everybody stands in an environment.
public sealed class BattleSceneManager : Component
{
    public enum TeamSide { Left, Right }

    public BattleTeamSlot? leftTeamSlot, rightTeamSlot;
    public List<BattleTeamSlot>? rightTeamSlots;

    /// <summary>
    /// On the right, an index past the end gets slot 0. Without a list, or with an empty one,
    /// rightTeamSlot stands in.
    /// </summary>
    public BattleTeamSlot? GetTeamSlot(TeamSide side, int index) =>
        side == TeamSide.Left ? leftTeamSlot
        : rightTeamSlots is { Count: > 0 } others ? others[index < others.Count ? index : 0] : rightTeamSlot;
}
