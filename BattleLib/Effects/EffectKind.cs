namespace BattleLib;

/// How an effect shows on its target, in general terms. The game decides how each kind looks.
public enum EffectKind
{
    /// An icon, a visual effect or a word, but no number.
    Marks,
    Hurts,
    Heals,

    /// Hurts its target and heals its sender.
    Drains,
    Revives,

    /// Like `Marks` when it is applied; the numbers appear during the holder's turns.
    HurtsInTurns,
    HealsInTurns,

    /// Changes the maximum health. The health changes with it, without a number.
    ChangesMaximum,

    /// The same, but the holder also looks and acts like another unit.
    Transforms,

    /// Absorbs damage up to its value.
    Shields,

    /// The health cannot fall below its value.
    KeepsAlive,
    Freezes,
    GivesActions,
    ChangesGauge,
    Summons,
}
