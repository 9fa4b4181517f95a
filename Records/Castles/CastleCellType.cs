namespace Tarnwick.Records;

/// The kinds of rooms in a castle. Runs are saved with their numbers, so a new one stands at the end.
public enum CastleCellType
{
    [Room('s', IsClosed = true)]
    START_NODE,

    [Room('b', "castle-battle", 148, CastleBattleType.Standard)]
    STANDARD_BATTLE,

    [Room('e', "castle-elite", 160, CastleBattleType.Elite)]
    ELITE_BATTLE,

    [Room('B', "castle-boss", 197, CastleBattleType.Boss, NeverHidden = true)]
    BOSS_BATTLE,

    [Room('c', "chest-closed", 112, Sound = "chest-open")]
    CHEST,

    [Room('f', "castle-fire", 146, NeverHidden = true, Sound = "campfire")]
    CAMP_FIRE,

    [Room('a', "castle-circle", 150, NeverHidden = true, Sound = "alchemy")]
    ALCHEMIC_CIRCLE,

    [Room('m', "castle-camp", 160, NeverHidden = true, IsClosed = true)]
    MERCENARY_CAMP,

    [Room('E', "castle-chest-end", 150, NeverHidden = true, Sound = "chest-open")]
    FLOOR_END_CHEST,

    /// A hole in a column.
    [Room('.', IsClosed = true)]
    EMPTY,
}
