namespace BattleLib;

/// How an effect is shown and described in logs. Nothing here influences the battle.
public abstract partial class SkillEffect
{
    public SkillEffectType? Type => skillEffectData?.type;

    public EffectKind Kind => skillEffectData?.type.Kind() ?? EffectKind.Marks;

    /// While the holder also has an effect of this type, this effect does nothing and is not shown.
    public virtual SkillEffectType? HiddenBy => null;

    /// It is shown each time it prevents another effect.
    public virtual bool ShowsWhenItResists => false;

    /// It can end before its turns are over.
    public virtual bool EndsEarly => false;

    /// Describes the result for a log, as the part of a sentence after the name of the target.
    public virtual string Tell(SkillEffectResult result) => $"feels {Type}: {LogText.Value(result.value)}";
}
