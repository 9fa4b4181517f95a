namespace BattleLib;

/// What else the record of an effect must name.
public enum EffectNeeds
{
    Nothing,
    Skill,
    Unit,
    AI,
}

/// Assigns an effect type to the class that implements it, with those properties that are needed before an effect exists.
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public sealed class EffectAttribute(SkillEffectType type, EffectKind kind = EffectKind.Marks) : Attribute
{
    public SkillEffectType Type => type;

    public EffectKind Kind => kind;

    /// Acts once, when it is applied. All other types last for some turns.
    public bool IsInstant { get; init; }

    /// Its value depends on the classes of attacker and target.
    public bool IsElemental { get; init; }

    /// Its value is a number of actions, effects or energy, not a share. Texts show 2 as "2", not as "200%".
    public bool IsCounted { get; init; }

    public EffectNeeds Needs { get; init; }

    /// Uses its skill on the unit that has just acted, on either side.
    public bool AnswersAnybody { get; init; }
}
