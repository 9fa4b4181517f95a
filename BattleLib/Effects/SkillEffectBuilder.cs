using System.Linq.Expressions;
using System.Reflection;

namespace BattleLib;

/// Knows the classes of effects by their <see cref="EffectAttribute"/>, and makes the effect that carries out a record.
public static class SkillEffectBuilder
{
    delegate SkillEffect Maker(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender);

    sealed class Entry(EffectAttribute facts, ConstructorInfo constructor)
    {
        Maker? make;

        public readonly EffectAttribute facts = facts;

        /// Compiled when it is first needed: reflection would be slower each time.
        public Maker Make => make ??= Compile(constructor);
    }

    /// By type. The two deprecated types have no class.
    static readonly Entry?[] entries = FindClasses();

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

    /// None for a type that nothing carries out.
    public static EffectAttribute? Facts(this SkillEffectType type) => Find(type)?.facts;

    public static EffectKind Kind(this SkillEffectType type) => Find(type)?.facts.Kind ?? EffectKind.Marks;

    public static SkillEffect? Build(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    {
        if (data is { type: SkillEffectType.DispelCategory, boolValue: true })
            return new SkillEffectDispel(data, sender, target, baseSender);
        if (Find(data.type) is { } entry)
            return entry.Make(data, sender, target, baseSender);
        BattleWarnings.Once($"No effect exists for type {(int)data.type} ({data.type})");
        return null;
    }
}
