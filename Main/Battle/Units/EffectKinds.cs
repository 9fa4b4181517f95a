using BattleLib;

namespace Tarnwick.Main.Battle;

/// How the field shows each kind of effect.
public static class EffectKinds
{
    /// An effect that acts at each turn shows no number when it is applied.
    public static EffectKind OnLanding(this EffectKind kind) =>
        kind is EffectKind.HurtsInTurns or EffectKind.HealsInTurns ? EffectKind.Marks : kind;

    public static bool HasNumber(this EffectKind kind) =>
        kind is EffectKind.Hurts or EffectKind.Drains or EffectKind.HurtsInTurns || kind.GivesHealth();

    public static bool GivesHealth(this EffectKind kind) => kind is EffectKind.Heals or EffectKind.HealsInTurns or EffectKind.Revives;

    /// Effects whose value is split over the hits of an animation.
    public static bool IsPaidByBlows(this EffectKind kind) => kind is EffectKind.Hurts or EffectKind.Heals or EffectKind.Drains;

    public static bool ChangesMaximum(this EffectKind kind) => kind is EffectKind.ChangesMaximum or EffectKind.Transforms;
}
