using System.Linq.Expressions;
using System.Reflection;

namespace BattleLib;

/// Creates the effect for a record. It finds the class of each type by its <see cref="EffectAttribute"/>.
public static class SkillEffectBuilder
{
    delegate SkillEffect Maker(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender);

    sealed class Entry(EffectAttribute facts, ConstructorInfo constructor)
    {
        Maker? make;

        public readonly EffectAttribute facts = facts;

        /// Compiled on first use, because reflection would be slower for every effect.
        public Maker Make => make ??= Compile(constructor);
    }

    /// By type; null for the two deprecated types.
    static readonly Entry?[] entries = FindClasses();

    /// The number of types.
    public static int Count => entries.Length;

    static Entry?[] FindClasses()
    {
        var found = new Entry?[Enum.GetValues<SkillEffectType>().Length];
        foreach (var effect in typeof(SkillEffect).Assembly.GetTypes())
        foreach (var facts in effect.GetCustomAttributes<EffectAttribute>())
            found[(int)facts.Type] = new(facts, effect.GetConstructors()[0]);
        return found;
    }

    static Maker Compile(ConstructorInfo constructor)
    {
        var given = Array.ConvertAll(constructor.GetParameters(), p => Expression.Parameter(p.ParameterType));
        return Expression.Lambda<Maker>(Expression.New(constructor, given), given).Compile();
    }

    static Entry? Find(SkillEffectType type) => (uint)type < entries.Length ? entries[(int)type] : null;

    /// Null for a type without a class.
    public static EffectAttribute? Facts(this SkillEffectType type) => Find(type)?.facts;

    public static EffectKind Kind(this SkillEffectType type) => Find(type)?.facts.Kind ?? EffectKind.Marks;

    public static SkillEffect? Build(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    {
        if (Find(data.type) is { } entry)
            return entry.Make(data, sender, target, baseSender);
        BattleWarnings.Once($"No effect exists for type {(int)data.type} ({data.type})");
        return null;
    }
}
