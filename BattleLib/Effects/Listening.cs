using System.Collections.Concurrent;

namespace BattleLib;

/// What an effect wants to hear of. Everybody is asked before and after every action, and most effects have nothing to say:
/// while nobody listens, nobody is asked.
readonly record struct Listening(bool ToBeginnings, bool ToActions)
{
    static readonly ConcurrentDictionary<Type, Listening> all = new();

    public static Listening Of(SkillEffect effect) =>
        all.GetOrAdd(effect.GetType(), static type =>
            new(IsOwn(type, nameof(SkillEffect.ClearUnitSkillEffect)), IsOwn(type, nameof(SkillEffect.CheckSkillReactions)))
        );

    static bool IsOwn(Type type, string hook) => type.GetMethod(hook)!.DeclaringType != typeof(SkillEffect);
}
