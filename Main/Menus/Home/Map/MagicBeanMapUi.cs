using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Map;

/// The map of the beanstalk, which goes up.
public sealed class MagicBeanMapUi : BaseMapUi
{
    BattleData? selectedBattle;

    /// Stands in place of the button when the last leaf is won.
    public readonly SceneObject top = new SceneObject(
        "Top",
        Skin.AtBottomRight(24, 32, 620, 92),
        new Piece("panel-glass") { raycastTarget = false }
    )
    {
        Skin.Text(Skin.Words("", 34, smallest: 22), RectTransform.Fill(28, 28, 6, 8), "MAGIC_BEAN_TOP"),
    }.Hidden();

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
        top.Active = SelectedBattleNode == null;
    }

    public override void OnBattleButton()
    {
        if (selectedBattle != null)
            TryOpenEditTeam(selectedBattle);
    }
}
