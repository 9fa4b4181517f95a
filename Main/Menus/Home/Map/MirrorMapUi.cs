using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Map;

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
        if (node?.BattleData is { } battle)
            battleButton.SelectBattle(battle);
    }
}
