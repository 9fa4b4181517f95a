using BattleLib;
using Tarnwick.Engine;
using static BattleLib.SkillEffectType;

namespace Tarnwick.Main.Battle;

/// What an effect does to the health that the player sees.
public enum EffectKind
{
    /// An icon, a look or a word, and no number.
    Marks,
    Hurts,
    Heals,

    /// Hurts its target and heals its sender.
    Drains,
    Revives,

    /// Marks its bearer when it lands; the number rises in the bearer's turns.
    HurtsInTurns,
    HealsInTurns,

    /// Health follows the greatest health, without a number.
    ChangesMaximum,
}

/// What each type of effect does to the health on the field. A new type needs a line here, or the game does not build.
/// What else a type sets off there (shields, ice, another shape) stands in `React` and `OnSkillEffectEnd` of Unit.Playback.cs.
public static class EffectKinds
{
    // A type that has no name never becomes an effect; only a missing name shall stop the build.
#pragma warning disable CS8524
    public static EffectKind Kind(this SkillEffectType type) =>
        type switch
        {
            Damage => EffectKind.Hurts,
            Heal => EffectKind.Heals,
            Drain => EffectKind.Drains,
            Resurrect => EffectKind.Revives,
            Poison or Burn or Bomb => EffectKind.HurtsInTurns,
            Regen => EffectKind.HealsInTurns,

            HpBuff or SteppedPassive or Polymorph => EffectKind.ChangesMaximum,
            StatBoostOnAllyCount or StatChangeOnUnitCount => EffectKind.ChangesMaximum,
            StatChangeOnBlessingBattleCount or StatChangeOnBlessingRarityCount => EffectKind.ChangesMaximum,

            Shield or Undying or DodgeAll => EffectKind.Marks,
            Stun or Freeze or Fear or LockActions or ForcedAI => EffectKind.Marks,
            Taunt or ReverseTaunt or PreventTargeting => EffectKind.Marks,
            Counter or CounterEffectType or ReactionOnCondition => EffectKind.Marks,
            LaunchSkillOnAllyDeath or LaunchSkillOnEnemyDeath => EffectKind.Marks,
            Assist or AddEffects or Invocation or Energize => EffectKind.Marks,
            GaugeModifier or GaugeBuff => EffectKind.Marks,
            DispelCategory or DispelType or Steal => EffectKind.Marks,
            AttackModifier or InflictedDamageModifier => EffectKind.Marks,
            ReceivedDamageModifier or ReceivedDamageModifierOnCurrentEnemyCount or ReceivedHealModifier => EffectKind.Marks,
            CategoryChanceModifier or CategoryResistanceModifier => EffectKind.Marks,
            EffectTypeChanceModifier or EffectTypeResistanceModifier => EffectKind.Marks,
            DefenseBuffDeprecated or MagBuffDeprecated => EffectKind.Marks,
        };
#pragma warning restore CS8524

    /// A lasting effect has no number yet when it is laid on somebody.
    public static EffectKind KindOnLanding(this SkillEffectType type) =>
        type.Kind() is var kind and not (EffectKind.HurtsInTurns or EffectKind.HealsInTurns) ? kind : EffectKind.Marks;

    public static bool HasNumber(this EffectKind kind) => kind is not (EffectKind.Marks or EffectKind.ChangesMaximum);

    public static bool GivesHealth(this EffectKind kind) => kind is EffectKind.Heals or EffectKind.HealsInTurns or EffectKind.Revives;

    /// An action shows these blow by blow, together with its movement.
    public static bool IsPaidByBlows(this EffectKind kind) => kind is EffectKind.Hurts or EffectKind.Heals or EffectKind.Drains;

    /// The number that rises over whoever is hurt.
    public static Func<SceneObject> NumberOf(SkillEffectType type, Hud hud) =>
        type switch
        {
            Burn => hud.burnTextTemplate,
            Poison => hud.poisonTextTemplate,
            _ => hud.damageTextTemplate,
        };

    /// While its bearer also has this one, an effect is no use and its look is not seen.
    public static SkillEffectType? HiddenBy(this SkillEffectType type) => type == ReverseTaunt ? Taunt : null;

    /// Shows itself each time it keeps something away.
    public static bool ShowsWhenItResists(this SkillEffectType type) => type == EffectTypeResistanceModifier;
}
