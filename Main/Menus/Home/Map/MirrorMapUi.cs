/*
 * Map for mirror battles that keeps its launcher and battle button in step with the selected node.
 */
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Map;

/// The map of the mirrors.
public sealed class MirrorMapUi : BaseMapUi
{
    public readonly BattleButton battleButton;

    public MirrorMapUi()
        : base(MapLook.FoggyWorld())
    {
        gameMode = BattleModeEnum.MIRROR;
        // The returned object is not kept here; MenuMirror reaches it through the button's owner
        // and places it in the launcher.
        BattleButton.Create(Skin.At(0, 70, 368, 128), out battleButton);
    }

    public override void SelectBattleNode(BattleNode? node)
    {
        base.SelectBattleNode(node);
        stageLauncherObject.Active = node != null;
        if (node?.BattleData is { } battle)
            battleButton.SelectBattle(battle);
    }
}
