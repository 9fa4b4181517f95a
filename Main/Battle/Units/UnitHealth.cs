using BattleLib;

namespace Tarnwick.Main.Battle;

/// The visible health of one unit. It changes with each hit and equals the library's value when an action has been shown.
public sealed class UnitHealth(BattleLib.Unit fighter, Action<SkillEffect> onShieldSpent)
{
    /// The remaining strength of each visible shield.
    readonly List<(SkillEffect Effect, float Left)> shields = [];
    float points = fighter.currentHp;

    /// The health cannot fall below this value while <see cref="floorEffect"/> lasts.
    float floor;
    SkillEffect? floorEffect;

    /// Changes by ended effects that the library has already made. They are shown when the end of the effect is shown.
    float changeAtEnd;

    float Most => fighter.GetTotalStats().hp;

    /// During several changes the health may exceed the maximum for a moment.
    public float Points => Math.Min(points, Most);

    public float Percentage => Points / Most * 100;

    public float Shield => shields.Sum(s => s.Left);

    public bool IsGone => points <= 0;

    /// Returns whether shields absorbed the whole hit.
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

    /// Returns what remains of a hit after the shields.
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

    /// Called when an effect ends in the library, which may be before this is shown.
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

    /// A limit that has ended still applies to the effects of the same turn.
    public void EndTurn()
    {
        if (floorEffect == null)
            floor = 0;
    }

    /// Adopts the library's values. Returns false if they were equal.
    public bool Correct()
    {
        points = Points;
        if (Math.Abs(points - fighter.currentHp) < 1)
            return false;
        points = fighter.currentHp;
        return true;
    }
}
