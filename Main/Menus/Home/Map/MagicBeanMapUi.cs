using System.Numerics;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Map;

/// The map of the beanstalk, which goes up.
public sealed class MagicBeanMapUi : BaseMapUi
{
    BattleData? selectedBattle;

    public MagicBeanMapUi()
        : base(MapLook.World())
    {
        gameMode = BattleModeEnum.MAGIC_BEAN;
        cameraAllowedMoves = MapCameraAllowedDirections.Vertical;
    }

    /// Up, so that the stars and the level of the next leaf are visible below the header.
    protected override Vector2 LookAhead => new(0, 0.4f);

    protected override void CheckStartAnimations() => History.lastBeatenBattle = null;

    public override void SelectBattleNode(BattleNode? node)
    {
        if (node?.Get<UiBattleNode>() is { } view)
            switch (view.State)
            {
                case UiBattleNodeState.ONGOING or UiBattleNodeState.UNLOCKED:
                    base.SelectBattleNode(node);
                    selectedBattle = node.BattleData;
                    break;
                case UiBattleNodeState.COMPLETE:
                    playerTransform.position = new(view.GetCrownPosition(), playerTransform.position.Z);
                    break;
            }
        playerTransform.Active = SelectedBattleNode != null;
        stageLauncherObject.Active = SelectedBattleNode != null;
    }

    public override void OnBattleButton()
    {
        if (selectedBattle != null)
            TryOpenEditTeam(selectedBattle);
    }
}
