namespace BattleLib;

/// What others see of an effect, and how a log tells it. Nothing here changes a battle.
public abstract partial class SkillEffect
{
    public SkillEffectType? Type => skillEffectData?.type;

    public EffectKind Kind => skillEffectData?.type.Kind() ?? EffectKind.Marks;

    /// While its holder also has this one, the effect does nothing and its look is hidden.
    public virtual SkillEffectType? HiddenBy => null;

    /// Its look appears each time it keeps something away.
    public virtual bool ShowsWhenItResists => false;

    /// Ends by itself although turns are left.
    public virtual bool EndsEarly => false;

    /// What it did to its target, in plain words.
    public virtual string Tell(SkillEffectResult result) => $"feels {Type}: {LogText.Value(result.value)}";
}
