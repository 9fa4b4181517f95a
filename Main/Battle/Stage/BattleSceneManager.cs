using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// Where everybody stands in an environment, and from where it is seen.
public sealed class BattleSceneManager : Component
{
    public enum TeamSide
    {
        Left,
        Right,
    }

    public required BattleTeamSlot leftTeamSlot;
    public required BattleTeamSlot rightTeamSlot;

    /// Other ways for the enemies to stand; a battle picks one.
    public List<BattleTeamSlot>? rightTeamSlots;

    /// Only marks the place.
    public required Camera mainCameraPlacement;
    public required BattleUnitScaler battleUnitScaler;

    protected override void OnCreate() => mainCameraPlacement.owner.SetActive(false);

    public BattleTeamSlot GetTeamSlot(TeamSide side, int index) =>
        side == TeamSide.Left ? leftTeamSlot
        : rightTeamSlots is { Count: > 0 } others ? others[index < others.Count ? index : 0]
        : rightTeamSlot;
}
