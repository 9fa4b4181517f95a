namespace BattleLib;

/// Hands out the records in which a battle tells what has happened. Usually each is new, and whoever receives one may keep it, as the
/// battle scene does while it plays an action back. A battle that reuses its reports writes each action over the one before.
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

    /// To be called when something new begins. The battle itself never looks at older reports, so only its player could miss them.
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

/// A record that can be made as good as new.
interface IReport
{
    void Clear();
}
