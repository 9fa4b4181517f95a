namespace BattleLib;

/// Creates the reports of a battle. Usually each report is a new object and may be kept, as the battle scene does during playback. A battle
/// that reuses its reports overwrites those of the previous action.
sealed class Reports
{
    readonly Reused<SkillResult> skills = new();
    readonly Reused<UnitEffect> units = new();
    readonly Reused<SkillEffectResult> effects = new();

    // Most effects are hits and heals. They act once, and then only their report refers to them.
    readonly Reused<SkillEffect> hits = new();
    readonly Reused<SkillEffect> heals = new();
    readonly Reused<SkillEffect> drains = new();

    public bool areReused;

    public SkillResult Of(Skill? skill)
    {
        var result = areReused ? skills.Next() ?? skills.Add(new()) : new();
        result.Clear();
        result.skill = skill;
        return result;
    }

    public UnitEffect Of(UnitSlot slot)
    {
        var result = areReused ? units.Next() ?? units.Add(new(slot)) : new(slot);
        result.skillEffectResults.Clear();
        result.unitSlot = slot;
        return result;
    }

    public SkillEffectResult Of(SkillEffect effect)
    {
        var result = areReused ? effects.Next() ?? effects.Add(new()) : new();
        result.Clear();
        result.source = effect;
        return result;
    }

    /// Creates the effect of a record. Null for a type without a class.
    public SkillEffect? Build(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender)
    {
        if (!areReused || data.duration > 0 || ReusedFor(data.type) is not { } reused)
            return SkillEffectBuilder.Build(data, sender, target, baseSender);
        if (reused.Next() is not { } effect)
            return reused.Add(SkillEffectBuilder.Build(data, sender, target, baseSender)!);
        effect.Begin(data, sender, target, baseSender);
        return effect;
    }

    Reused<SkillEffect>? ReusedFor(SkillEffectType type) =>
        type switch
        {
            SkillEffectType.Damage => hits,
            SkillEffectType.Heal or SkillEffectType.Resurrect => heals,
            SkillEffectType.Drain => drains,
            _ => null,
        };

    /// Call this when an action or turn begins. The battle itself never reads older reports.
    public void Forget()
    {
        skills.TakeBack();
        units.TakeBack();
        effects.TakeBack();
        hits.TakeBack();
        heals.TakeBack();
        drains.TakeBack();
    }

    sealed class Reused<T>
        where T : class
    {
        readonly List<T> all = [];
        int used;

        /// Null if all are in use.
        public T? Next() => used < all.Count ? all[used++] : null;

        public T Add(T item)
        {
            all.Add(item);
            used++;
            return item;
        }

        public void TakeBack() => used = 0;
    }
}
