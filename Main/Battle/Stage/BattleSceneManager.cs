using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// The positions of units and camera in an environment.
public sealed class BattleSceneManager : Component
{
    public enum TeamSide
    {
        Left,
        Right,
    }

    public required BattleTeamSlot leftTeamSlot;
    public required BattleTeamSlot rightTeamSlot;

    /// Alternative positions for the enemies. The battle's record selects one.
    public List<BattleTeamSlot>? rightTeamSlots;

    /// A placeholder for the position of the camera.
    public required Camera mainCameraPlacement;
    public required BattleUnitScaler battleUnitScaler;

    protected override void OnCreate() => mainCameraPlacement.owner.Active = false;

    public BattleTeamSlot GetTeamSlot(TeamSide side, int index) =>
        side == TeamSide.Left ? leftTeamSlot
        : rightTeamSlots is { Count: > 0 } others ? others[index < others.Count ? index : 0]
        : rightTeamSlot;
}
