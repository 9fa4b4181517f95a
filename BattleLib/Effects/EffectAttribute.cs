namespace BattleLib;

/// What the record of an effect must link to.
public enum EffectNeeds
{
    Nothing,
    Skill,
    Unit,
    AI,
}

/// Names the type that a class of effects carries out, and says what must be known of the type while there is no effect yet.
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public sealed class EffectAttribute(SkillEffectType type, EffectKind kind = EffectKind.Marks) : Attribute
{
    public SkillEffectType Type => type;

    public EffectKind Kind => kind;

    /// Acts once, when it lands. All others last for some turns.
    public bool IsInstant { get; init; }

    /// Does more to some classes of units and less to others.
    public bool IsElemental { get; init; }

    public EffectNeeds Needs { get; init; }

    /// Uses its skill on whoever has just acted, friend or foe.
    public bool AnswersAnybody { get; init; }
}
