using System.Collections.Concurrent;

namespace BattleLib;

/// The events that an effect listens to. Most effects need none, so units are only asked before and after actions if there is a listener.
readonly record struct Listening(bool ToBeginnings, bool ToActions)
{
    static readonly ConcurrentDictionary<Type, Listening> all = new();

    public static Listening Of(SkillEffect effect) =>
        all.GetOrAdd(effect.GetType(), static type =>
            new(IsOwn(type, nameof(SkillEffect.ClearUnitSkillEffect)), IsOwn(type, nameof(SkillEffect.CheckSkillReactions)))
        );

    static bool IsOwn(Type type, string hook) => type.GetMethod(hook)!.DeclaringType != typeof(SkillEffect);
}
