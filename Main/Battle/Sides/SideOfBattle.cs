namespace Tarnwick.Main.Battle;

/// The constructor arguments of a side: the battle, its player in the simulation, the scene and its positions there.
public sealed record SideOfBattle(BattleRunner Battle, BattleLib.Player Player, BattleSceneManager Scene, BattleTeamSlot Places);
