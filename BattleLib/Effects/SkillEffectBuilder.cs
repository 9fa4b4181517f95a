namespace Tarnwick.BattleLib;

/// Makes the effect that carries out a record.
public static class SkillEffectBuilder
{
    /// Nothing for the retired types.
    public static SkillEffect? Build(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null) => data.type switch
    {
        SkillEffectType.Taunt => new SkillEffectTaunt(data, sender, target, baseSender),
        SkillEffectType.ReverseTaunt => new SkillEffectReverseTaunt(data, sender, target, baseSender),
        _ => null,
    };
}
