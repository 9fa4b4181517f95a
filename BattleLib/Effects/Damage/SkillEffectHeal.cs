/*
 * Restores health once, for both heals and revivals; the type in the record decides between them.
 * The sender's modifiers come first, then the target's for an ordinary heal, and the result is
 * rounded up before it is added.
 */
namespace BattleLib;

/// Heals a living unit or revives a dead one. Modifiers of received heals do not apply to a revival.
[Effect(SkillEffectType.Heal, EffectKind.Heals, IsInstant = true)]
[Effect(SkillEffectType.Resurrect, EffectKind.Revives, IsInstant = true)]
public sealed class SkillEffectHeal(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffect(data, sender, target, true, baseSender)
{
    public override SkillEffectResult? Apply(UnitSlot target)
    {
        var heal = sender!.unit!.ApplyInflictedHealModifiers(finalValue);
        if (Data.type != SkillEffectType.Resurrect)
            heal = target.unit!.ApplyReceivedHealModifiers(heal, Data.IsIgnoringMitigations());
        var result = Report(Exact.Ceiling(heal));
        // The report keeps the computed heal in its value, while this field takes what AddHp
        // returns for the actual change.
        result.targetHPChange = AddHp(target.unit!, result.value);
        return result;
    }

    public override SkillEffectResult? ApplyEndTurn(UnitSlot target) => null;

    public override string Tell(SkillEffectResult result) =>
        Data.type == SkillEffectType.Resurrect
            ? $"comes back to life with {LogText.Value(result.value)}"
            : $"is healed by {LogText.Value(result.value)}";
}
