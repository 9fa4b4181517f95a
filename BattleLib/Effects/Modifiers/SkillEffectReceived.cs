namespace BattleLib;

/// Changes the damage or heals that the holder receives by a fixed part (the final value) and by a share of the original value.
public abstract class SkillEffectReceived(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender)
    : SkillEffect(data, sender, target, true, baseSender)
{
    /// How many times both parts are added.
    protected virtual int Times => 1;

    public override SkillEffectResult? Apply(UnitSlot target) =>
        Report(Exact.Ceiling(Exact.Widen(finalValue) * Times), Data.secondaryValue);

    protected float Change(float currentValue, float originalValue, bool ignoreMitigation)
    {
        var isSkipped = ignoreMitigation && (Data.flags & SkillEffectFlags.CannotByPass) == 0;
        if (currentValue < 0 || isSkipped || !IsTriggered)
            return currentValue;
        var flat = Exact.Ceiling(Exact.Widen(finalValue) * Times);
        var share = Exact.Ceiling(originalValue * Exact.Widen(Data.secondaryValue) * Times);
        return (float)Math.Max(0, flat + currentValue + share);
    }

    protected static string Change(SkillEffectResult result) =>
        result.value == 0 ? LogText.PercentChange(result.secondaryValue)
        : result.secondaryValue == 0 ? LogText.Change(result.value)
        : $"{LogText.Change(result.value)} and {LogText.PercentChange(result.secondaryValue)}";

    /// Changes the value by a percentage, but not below 1.
    public static float AddPercent(float currentValue, float originalValue, float percent)
    {
        var changed = (float)(Exact.Ceiling(originalValue * Exact.Widen(percent) / 100) + currentValue);
        return changed <= 0 ? 1 : changed;
    }

    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) =>
        newEffect.GetType() == GetType() && newEffect is SkillEffectReceived other
            ? Absorb(
                other,
                remainingTurn < other.remainingTurn || finalValue != other.finalValue || Data.secondaryValue != other.Data.secondaryValue
            )
            : null;
}
