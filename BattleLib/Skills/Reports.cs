namespace BattleLib;

/// Creates the reports of a battle. Usually each report is a new object and may be kept, as the battle scene does during playback. A battle
/// that reuses its reports overwrites those of the previous action.
sealed class Reports
{
    readonly Reused<SkillResult> skills = new(static () => new());
    readonly Reused<UnitEffect> units = new(static () => new(null!));
    readonly Reused<SkillEffectResult> effects = new(static () => new());

    public bool areReused;

    public SkillResult Of(Skill? skill)
    {
        var result = areReused ? skills.Next() : new();
        result.skill = skill;
        return result;
    }

    public UnitEffect Of(UnitSlot slot)
    {
        var result = areReused ? units.Next() : new(slot);
        result.unitSlot = slot;
        return result;
    }

    public SkillEffectResult Of(SkillEffect effect)
    {
        var result = areReused ? effects.Next() : new();
        result.source = effect;
        return result;
    }

    /// Call this when an action or turn begins. The battle itself never reads older reports.
    public void Forget()
    {
        skills.TakeBack();
        units.TakeBack();
        effects.TakeBack();
    }

    sealed class Reused<T>(Func<T> make)
        where T : IReport
    {
        readonly List<T> all = [];
        int used;

        public T Next()
        {
            if (used == all.Count)
                all.Add(make());
            else
                all[used].Clear();
            return all[used++];
        }

        public void TakeBack() => used = 0;
    }
}

/// A report that can be reset and used again.
interface IReport
{
    void Clear();
}
