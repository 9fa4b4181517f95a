namespace BattleLib;

/// What an effect does to whom it lands on, in general terms. The game decides how each kind looks.
public enum EffectKind
{
    /// An icon, a look or a word, and no number.
    Marks,
    Hurts,
    Heals,

    /// Hurts its target and heals its sender.
    Drains,
    Revives,

    /// Marks its holder when it lands; the number comes in the holder's turns.
    HurtsInTurns,
    HealsInTurns,

    /// Health follows the greatest health, without a number.
    ChangesMaximum,

    /// The same, and the holder looks and acts like another unit.
    Transforms,

    /// Takes hits up to its value.
    Shields,

    /// Health does not fall below its value.
    KeepsAlive,
    Freezes,
    GivesActions,
    ChangesGauge,
    Summons,
}
