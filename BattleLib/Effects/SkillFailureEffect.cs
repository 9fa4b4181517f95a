namespace Tarnwick.BattleLib;

/// Marks a record that failed to land although its own chance would have let it pass: a modifier or a resistance stopped it.
public sealed class SkillFailureEffect : SkillEffect
{
    readonly SkillEffect? failureCause;
    readonly UnitSlot? failureSource;
    readonly SkillEffectType originalSkillType;
    bool causeByOpposedEffect;

    public SkillFailureEffect(
        SkillEffect? failureCause, UnitSlot? failureSource, SkillEffectData failed, UnitSlot sender, UnitSlot target, bool causeByOpposer)
        : base(null, sender, target)
    {
        this.failureCause = failureCause;
        this.failureSource = failureSource;
        originalSkillType = failed.type;
        causeByOpposedEffect = causeByOpposer;
    }

    public SkillEffectType GetOriginalSkillType() => originalSkillType;
    public SkillEffect? GetFailureCause() => failureCause;
    /// The slot that holds the cause.
    public UnitSlot? GetFailureSource() => failureSource;
    public void SetCausedByOpposedEffect(bool value) => causeByOpposedEffect = value;
    public bool IsCausedByOpposedEffect() => causeByOpposedEffect;

    public override SkillEffectResult Apply(UnitSlot target) => new(this);
    public override SkillEffectResult? ApplyEndTurn(UnitSlot target) => null;
    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) => null;
}
