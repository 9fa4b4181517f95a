/*
 * Draws an ally into the sender's attack and scales that ally's damage. Apply settles on a helper
 * and an enemy, depending on which side the target belongs to, and then has the helper launch its
 * assist. The outcome is linked to the result; if no helper or no enemy is found, the result has
 * no link.
 */
namespace BattleLib;

/// An ally attacks together with the sender: the target of the skill, or a random ally that has not assisted in this action yet.
[Effect(SkillEffectType.Assist, IsInstant = true)]
public sealed class SkillEffectAssist(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffect(data, sender, target, false, baseSender)
{
    public override SkillEffectResult? Apply(UnitSlot target)
    {
        var result = new SkillEffectResult { source = this };
        var own = sender!.player;
        var enemy = target.player != own ? target : null;
        // A target on the other side is the enemy, so the helper is drawn. An ally helps in person
        // unless it is the sender, has already assisted or its slot is empty; then a draw decides
        // too.
        var helper = enemy == null && target != sender && target.unit?.HasAssisted() == false ? target : DrawHelper(own);
        if (helper == null)
            return result;
        sender.unit!.SetAsAssistSource();
        // The effect now points at the helper, so the result's source names who assists.
        this.target = helper;
        if (enemy == null)
        {
            var side = own.GetOpponent()!;
            // A target forced on the helper goes before the random choice among living enemies.
            enemy = helper.unit!.GetForcedTargetForPlayerTeam(side)
                ?? RandomPick.From(side.unitSlots, static s => s.unit?.IsDead() == false);
            if (enemy == null)
                return result;
        }
        var assist = helper.unit!.LaunchAssist(sender, enemy, this);
        result.linkedSkillResults.Add(
            new()
            {
                unitSlot = helper,
                target = enemy,
                skillResult = assist,
                linkedSkillType = LinkedSkillType.Assist,
            }
        );
        return result;
    }

    UnitSlot? DrawHelper(Player side)
    {
        var candidates = side.unitSlots.FindAll(s =>
            s.unit is { } unit && s != sender && !unit.IsDead() && !unit.HasAssisted() && !unit.IsSkillLocked(SkillType.ActionA)
        );
        // With 3 candidates, a draw of 7 picks index 1. No number is drawn for an empty list,
        // which matters for replaying a seed.
        return candidates.Count > 0 ? candidates[RandomHelper.GetNextDeterministic() % candidates.Count] : null;
    }

    public override string Tell(SkillEffectResult result) => "draws an assist";
}

/// Scales the damage of the helper during one assist.
public sealed class SkillEffectAssistAttackModifier(SkillEffectData data, UnitSlot sender, UnitSlot target)
    : SkillEffect(data, sender, target, false, null)
{
    public override SkillEffectResult? Apply(UnitSlot target) => Report(finalValue);

    public override SkillEffectResult? ApplyEndTurn(UnitSlot target) => null;

    /// <summary>
    /// It does not run out by itself, as the end of a turn does nothing either, so it lasts until
    /// it is removed.
    /// </summary>
    public override bool IsFinished() => false;

    /// <summary>
    /// The value is a factor, not a percentage: 0.5 turns a current 200 into 100.
    /// </summary>
    public override float ApplyInflictedDamageModifiers(float currentValue, float originalValue) =>
        IsTriggered ? (float)(Exact.Widen(Data.hardValue) * currentValue) : currentValue;
}
