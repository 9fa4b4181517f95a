using BattleLib;

namespace Tarnwick.Main.Battle;

/// The health that the player sees of one fighter. It follows the blows one by one and meets the library's when an action has been shown.
public sealed class UnitHealth(BattleLib.Unit fighter, Action<SkillEffect> onShieldSpent)
{
    /// What each shown shield still absorbs.
    readonly List<(SkillEffect Effect, float Left)> shields = [];
    float points = fighter.currentHp;

    /// Points do not fall below it.
    float floor;
    SkillEffect? floorEffect;

    /// What ended effects have changed in the library. It shows with their end.
    float changeAtEnd;

    float Most => fighter.GetTotalStats().hp;

    /// On the way through several changes the fighter may have more than it can keep.
    public float Points => Math.Min(points, Most);

    public float Percentage => Points / Most * 100;

    public float Shield => shields.Sum(s => s.Left);

    public bool IsGone => points <= 0;

    /// Whether shields took the whole hit.
    public bool Take(UnitDamageInfo hit)
    {
        var amount = MathF.Truncate(hit.damage);
        var softens = (hit.skillEffectFlags & SkillEffectFlags.IgnoreMitigations) == 0 && Shield > 0;
        var absorbed = softens && (hit.change is { } known ? known == 0 : amount <= Shield);
        var left = softens ? Absorb(amount - (hit.change ?? 0)) : amount;
        if ((hit.skillEffectFlags & SkillEffectFlags.BypassUndying) == 0 && floor > 0)
            left = Math.Min(left, Math.Max(0, points - floor));
        Change(-MathF.Truncate(hit.change ?? left));
        return absorbed;
    }

    /// What the shields leave of a hit.
    float Absorb(float amount)
    {
        while (amount > 0 && shields.Count > 0)
        {
            var (effect, left) = shields[0];
            if (amount < left)
            {
                shields[0] = (effect, left - amount);
                return 0;
            }
            amount -= left;
            onShieldSpent(effect);
        }
        return amount;
    }

    public void Give(UnitDamageInfo heal) =>
        points = heal.change is { } gained ? points + gained : Math.Min(points + MathF.Truncate(heal.damage), Most);

    public void Change(float value) => points = Math.Max(0, points + value);

    public void Begin(SkillEffect effect, float value)
    {
        if (effect.Kind == EffectKind.Shields)
        {
            shields.RemoveAll(s => s.Effect == effect);
            if (value > 0)
                shields.Add((effect, value));
        }
        else if (effect.Kind == EffectKind.KeepsAlive)
            (floor, floorEffect) = (value, effect);
    }

    /// Called by the library's end of an effect, which may show later.
    public void Prepare(SkillEffectResult end) => changeAtEnd += MathF.Truncate(end.targetHPChange);

    public void End(SkillEffect effect, bool atOnce)
    {
        shields.RemoveAll(s => s.Effect == effect);
        if (effect.Kind == EffectKind.KeepsAlive)
            (floor, floorEffect) = (atOnce ? 0 : floor, null);
        if (!effect.Kind.ChangesMaximum())
            return;
        Change(changeAtEnd);
        changeAtEnd = 0;
    }

    /// A floor that has ended still holds for the effects of the turn in which it did.
    public void EndTurn()
    {
        if (floorEffect == null)
            floor = 0;
    }

    /// Takes over what the library knows. False when it was the same.
    public bool Correct()
    {
        points = Points;
        if (Math.Abs(points - fighter.currentHp) < 1)
            return false;
        points = fighter.currentHp;
        return true;
    }
}
