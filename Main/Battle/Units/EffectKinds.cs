using BattleLib;

namespace Tarnwick.Main.Battle;

/// What the field makes of the kinds of effects.
public static class EffectKinds
{
    /// What acts in turns has no number yet when it is laid on somebody.
    public static EffectKind OnLanding(this EffectKind kind) =>
        kind is EffectKind.HurtsInTurns or EffectKind.HealsInTurns ? EffectKind.Marks : kind;

    public static bool HasNumber(this EffectKind kind) =>
        kind is EffectKind.Hurts or EffectKind.Drains or EffectKind.HurtsInTurns || kind.GivesHealth();

    public static bool GivesHealth(this EffectKind kind) => kind is EffectKind.Heals or EffectKind.HealsInTurns or EffectKind.Revives;

    /// An action shows these blow by blow, together with its movement.
    public static bool IsPaidByBlows(this EffectKind kind) => kind is EffectKind.Hurts or EffectKind.Heals or EffectKind.Drains;

    public static bool ChangesMaximum(this EffectKind kind) => kind is EffectKind.ChangesMaximum or EffectKind.Transforms;
}
