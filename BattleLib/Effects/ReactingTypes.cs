using System.Collections.Concurrent;

namespace BattleLib;

/// Knows which kinds of effect answer actions. Everybody is asked after every action, and most have nothing to say.
static class ReactingTypes
{
    static readonly ConcurrentDictionary<Type, bool> all = new();

    public static bool Has(SkillEffect effect) =>
        all.GetOrAdd(
            effect.GetType(),
            static type => type.GetMethod(nameof(SkillEffect.CheckSkillReactions))!.DeclaringType != typeof(SkillEffect)
        );
}
