namespace Tarnwick.Main.Battle;

/// What a side of a battle is made with: its part in the simulation, the scene, and its places there.
public sealed record SideOfBattle(BattleRunner Battle, BattleLib.Player Player, BattleSceneManager Scene, BattleTeamSlot Places);
