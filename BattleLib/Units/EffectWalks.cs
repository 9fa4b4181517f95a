using System.Runtime.InteropServices;

namespace BattleLib;

/// Copies of effect lists, for loops during which effects are added or removed. Nested loops share one array as a stack, so that they
/// allocate no memory.
sealed class EffectWalks
{
    SkillEffect[] stack = new SkillEffect[64];
    int top;

    public Walk Over(List<SkillEffect> effects)
    {
        var end = top + effects.Count;
        // Loops that have already begun keep the old array.
        if (end > stack.Length)
            Array.Resize(ref stack, end * 2);
        var copy = stack.AsSpan(top, effects.Count);
        CollectionsMarshal.AsSpan(effects).CopyTo(copy);
        top = end;
        return new(this, copy);
    }

    public readonly ref struct Walk(EffectWalks walks, ReadOnlySpan<SkillEffect> effects)
    {
        readonly ReadOnlySpan<SkillEffect> effects = effects;

        public ReadOnlySpan<SkillEffect>.Enumerator GetEnumerator() => effects.GetEnumerator();

        public void Dispose() => walks.top -= effects.Length;
    }
}
