using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Map;

/// The story's map, behind the home screen.
public sealed class MapUi : BaseMapUi
{
    public MapUi() => (gameMode, addPartialAccessibilityNextRegion) = (BattleModeEnum.NORMAL, true);
}

/// The map of the mirrors.
public sealed class MirrorMapUi : BaseMapUi
{
    public required BattleButton battleButton;

    public MirrorMapUi() => gameMode = BattleModeEnum.MIRROR;

    public override void SelectBattleNode(BattleNode? node)
    {
        base.SelectBattleNode(node);
        // As long as no mirror is open there is nobody to fight.
        stageLauncherObject?.SetActive(node != null);
        if (node?.GetBattleData() is { } battle)
            battleButton.SelectBattle(battle, currentRegion!);
    }
}

/// The map that goes up.
public sealed class MagicBeanMapUi : BaseMapUi
{
    BattleData? selectedBattle;

    public MagicBeanMapUi() =>
        (gameMode, cameraAllowedMoves, worldMapTemplate) = (BattleModeEnum.MAGIC_BEAN, MapCameraAllowedDirections.Vertical, MapLook.World);

    protected override void CheckStartAnimations() => History.lastBeatenBattle = null;

    public override void SelectBattleNode(BattleNode? node)
    {
        if (node?.Get<UiBattleNode>() is { } view)
            switch (view.GetState())
            {
                case UiBattleNodeState.ONGOING or UiBattleNodeState.UNLOCKED:
                    base.SelectBattleNode(node);
                    selectedBattle = node.GetBattleData();
                    break;
                case UiBattleNodeState.COMPLETE:
                    playerTransform.position = new(view.GetCrownPosition(), playerTransform.position.Z);
                    break;
            }
        playerTransform.SetActive(selectedBattleNode != null);
        stageLauncherObject?.SetActive(selectedBattleNode != null);
    }

    public override void OnBattleButton()
    {
        if (selectedBattle != null)
            TryOpenEditTeam(selectedBattle);
    }
}
