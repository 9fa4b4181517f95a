namespace Tarnwick.BattleLib;

/// Scales the damage of an assisting unit. The assist attaches it for one attack and removes it again.
public sealed class SkillEffectAssistAttackModifier(SkillEffectData data, UnitSlot sender, UnitSlot target)
    : SkillEffect(data, sender, target)
{
    public override float ApplyInflictedDamageModifiers(float currentValue, float originalValue) =>
        TriggerConditionsHold() ? (float)(skillEffectData.hardValue.Exact() * currentValue) : currentValue;

    public override SkillEffectResult Apply(UnitSlot target) => Report(finalValue);
    public override SkillEffectResult? ApplyEndTurn(UnitSlot target) => null;
    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) => null;
    public override bool IsFinished() => false;
}
