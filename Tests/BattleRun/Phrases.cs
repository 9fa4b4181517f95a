/*
 * Words a single SkillEffectResult for the battle report, such as "takes 12.5 damage". Of is the
 * main entry: it hands failures to Failure and words other results by their effect type. InVain
 * gives a separate ending for a hit or heal that did not fully reach the hit points. The helpers
 * below them turn numbers, shares and counts into text with the invariant culture, so a report
 * reads the same on each machine.
 */
using System.Globalization;
using BattleLib;

namespace Tarnwick.Battles;

/// Describes in plain words what an effect did to its unit.
static class Phrases
{
    /// <summary>
    /// The phrase has no subject, so the caller has to put the name of the unit before it. The
    /// result must have a source and, unless that is a failure, the source must have its data.
    /// </summary>
    public static string Of(SkillEffectResult result)
    {
        // A failure is worded by what was stopped and what stopped it, not by a value, so it
        // leaves before the data is read.
        if (result.source is SkillFailureEffect failure)
            return Failure(failure);

        var data = result.source!.skillEffectData!;
        // Both texts are made before the type is looked at, and many phrases use only one of them
        // or neither. Where the value is a share, the phrase goes back to the number: a Fear of
        // 0.25 "fails 25 %".
        string value = Text(result.value),
            answer = Teller.Name(data.linkedSkill);
        // For some types the numbers decide between two phrases. Poison, Burn and Regen tell the
        // amount that was lost or regained if the value is above 0, and otherwise the amount to
        // expect each turn. A bomb is carried while turns remain and has gone off at 0. Where an
        // effect concerns another type, category or side, a number from its data is cast to that
        // enum. A type without its own phrase falls through to the last one, which prints its name
        // and value instead of throwing.
        var phrase = data.type switch
        {
            SkillEffectType.Damage or SkillEffectType.Drain => $"takes {value} damage",
            SkillEffectType.Poison or SkillEffectType.Burn => result.value > 0
                ? $"loses {value} to {data.type}"
                : $"suffers {data.type}, {Text(result.source.finalValue)} a turn",
            SkillEffectType.Bomb => result.remainingTurn > 0 ? $"carries a bomb of {value}" : $"loses {value} to a bomb",
            SkillEffectType.Heal => $"is healed by {value}",
            SkillEffectType.Resurrect => $"comes back to life with {value}",
            SkillEffectType.Regen => result.value > 0 ? $"regains {value}" : $"will regain {Text(result.secondaryValue)} a turn",
            SkillEffectType.AttackModifier => $"has {Signed(result.value)} attack",
            SkillEffectType.HpBuff => $"has {Signed(result.value)} maximum hit points",
            SkillEffectType.Taunt => $"must aim at {Teller.Name(result.source.sender)}",
            SkillEffectType.ReverseTaunt => $"must aim at {Teller.Name(result.source.sender?.unit?.lastTarget?.unitSlot)}",
            SkillEffectType.Shield => $"has a shield of {value}",
            SkillEffectType.Energize => $"has {Signed(result.value)} actions this turn",
            SkillEffectType.Stun => "is stunned",
            SkillEffectType.Freeze => $"is frozen and takes {Signed(data.secondaryValue)} % damage",
            SkillEffectType.Fear => $"is afraid and fails {Share(result.value)} of its skills",
            SkillEffectType.ReceivedDamageModifier => $"takes {Change(result)} damage",
            SkillEffectType.ReceivedDamageModifierOnCurrentEnemyCount => $"takes {Change(result)} damage for each enemy",
            SkillEffectType.ReceivedHealModifier => $"receives {Change(result)} from heals",
            SkillEffectType.InflictedDamageModifier => $"deals {Text(data.dynamicValue)} times its damage, {Signed(data.hardValue)}",
            SkillEffectType.Assist => "draws an assist",
            SkillEffectType.LockActions => $"cannot use skills for {Side(data)}",
            SkillEffectType.PreventTargeting => $"cannot be aimed at by skills for {Side(data)}",
            SkillEffectType.CategoryChanceModifier =>
                $"lands {(SkillEffectCategory)data.hardValue} effects {SignedShare(data.secondaryValue)}",
            SkillEffectType.CategoryResistanceModifier =>
                $"resists {(SkillEffectCategory)data.hardValue} effects {SignedShare(data.secondaryValue)}",
            SkillEffectType.EffectTypeChanceModifier => $"lands {(SkillEffectType)data.hardValue} {SignedShare(data.secondaryValue)}",
            SkillEffectType.EffectTypeResistanceModifier => $"resists {(SkillEffectType)data.hardValue} {SignedShare(data.secondaryValue)}",
            SkillEffectType.Undying => $"cannot fall below {value}",
            SkillEffectType.DodgeAll => $"may dodge {(data.hardValue < 0 ? "all" : Text(data.hardValue))} skills",
            SkillEffectType.DispelCategory or SkillEffectType.DispelType => $"loses {Count(result.removedSkillEffects.Count, "effect")}",
            SkillEffectType.Steal => $"is robbed of {Count(result.removedSkillEffects.Count, "effect")}",
            SkillEffectType.Counter => $"will counter with {answer}",
            SkillEffectType.CounterEffectType => $"will counter {(SkillEffectType)data.hardValue} with {answer}",
            SkillEffectType.ReactionOnCondition => $"will react with {answer}",
            SkillEffectType.LaunchSkillOnAllyDeath => $"will avenge fallen allies with {answer}",
            SkillEffectType.LaunchSkillOnEnemyDeath => $"will follow the fall of enemies with {answer}",
            SkillEffectType.AddEffects => $"adds {answer} to its skills",
            SkillEffectType.Polymorph =>
                $"is turned into {data.linkedUnitConfig?.nameReference}{(result.value == 0 ? "" : $", {Signed(result.value)} hit points")}",
            SkillEffectType.ForcedAI => $"acts by another will {Text(data.dynamicValue)} % of the time",
            SkillEffectType.Invocation => "appears",
            SkillEffectType.GaugeModifier => $"changes the gauge by {Signed(result.value)}",
            SkillEffectType.GaugeBuff => $"changes the gauge by {Signed(result.value)}, and by {Signed(data.secondaryValue)} more "
                + $"with each skill for {(UnitActionTargetSide)data.dynamicValue}",
            SkillEffectType.SteppedPassive => $"stands at step {value}",
            SkillEffectType.StatBoostOnAllyCount or SkillEffectType.StatChangeOnUnitCount =>
                $"gets more {data.dynamicStat} for a count of {value}",
            SkillEffectType.StatChangeOnBlessingBattleCount or SkillEffectType.StatChangeOnBlessingRarityCount =>
                $"gets more {data.dynamicStat} for a count of {value}",
            _ => $"feels {data.type}: {value}",
        };
        // The duration is added only while turns remain: a stun with 2 reads "is stunned (2
        // turns)", and one with 0 just "is stunned".
        return result.remainingTurn > 0 ? $"{phrase} ({Count(result.remainingTurn, "turn")})" : phrase;
    }

    /// <summary>
    /// Gives "nothing" for a null effect as well as for one without data, so callers need not
    /// check.
    /// </summary>
    public static string Type(SkillEffect? effect) => effect?.skillEffectData?.type.ToString() ?? "nothing";

    /// <summary>
    /// Keeps at most two decimals and drops trailing zeros: 3 gives "3" and 2.456 gives "2.46".
    /// </summary>
    public static string Text(float value) => value.ToString("0.##", CultureInfo.InvariantCulture);

    /// <summary>
    /// The sections are for positive, negative and zero: 5 gives "+5", -2.5 gives "-2.5" and 0
    /// gives "+0". The minus has to be written out, because a separate section for negative numbers
    /// drops the sign.
    /// </summary>
    public static string Signed(float value) => value.ToString("+0.##;-0.##;+0", CultureInfo.InvariantCulture);

    /// <summary>
    /// A resisted stun reads "escapes Stun thanks to EffectTypeResistanceModifier of", followed by
    /// the name of the unit with that modifier. Without a cause, the phrase ends after the type.
    /// </summary>
    static string Failure(SkillFailureEffect failure)
    {
        var escape = $"escapes {failure.GetOriginalSkillType()}";
        if (failure.GetFailureCause() is not { } cause)
            return escape;
        return $"{escape} thanks to {Type(cause)} of {Teller.Name(failure.GetFailureSource())}";
    }

    /// The part of a hit that was absorbed, or a heal of a healthy unit.
    public static string InVain(SkillEffectResult result)
    {
        // A heal is in vain only if it had an amount but changed no hit points at all. One that
        // was partly used gets no remark, nor does a Regen with a value of 0, which only announces
        // later healing.
        if (result.source?.skillEffectData?.type is SkillEffectType.Heal or SkillEffectType.Regen)
            return result.value > 0 && result.targetHPChange == 0 ? ", in vain" : "";
        // A bomb counts only with no turns left, because before that its value is still to come
        // and no hit points are lost.
        var isHit = result.source is SkillEffectDamage or SkillEffectDrain or SkillEffectPoison or SkillEffectBomb { remainingTurn: 0 };
        // A loss is a negative targetHPChange, so the sum is what did not arrive: a hit of 30 with
        // a change of -20 leaves 10. Rests below 1 are ignored, since hit points move by whole
        // numbers and a hit of 10.7 leaves 0.7 just from that.
        return isHit && result.value + result.targetHPChange is >= 1 and var kept ? $", {Text(kept)} of it in vain" : "";
    }

    /// <summary>
    /// The value is a fixed amount and the secondary value a share, so 5 and -0.2 give "+5 and -20
    /// %". A part that is 0 is left out, and if both are 0 the text is "+0 %".
    /// </summary>
    static string Change(SkillEffectResult result) =>
        result.value == 0 ? SignedShare(result.secondaryValue)
        : result.secondaryValue == 0 ? Signed(result.value)
        : $"{Signed(result.value)} and {SignedShare(result.secondaryValue)}";

    /// <summary>
    /// A number without a name in the enum is printed as the number itself.
    /// </summary>
    static string Side(SkillEffectData data) => ((UnitActionTargetSide)data.hardValue).ToString();

    /// <summary>
    /// Shares are fractions of 1, so 0.125 gives "12.5 %".
    /// </summary>
    static string Share(float share) => Text(MathF.Round(share * 100, 2)) + " %";

    static string SignedShare(float share) => Signed(MathF.Round(share * 100, 2)) + " %";

    /// <summary>
    /// Only 1 takes the singular, so 0 gives "0 turns". The plural just adds an s, so the noun has
    /// to be a regular one.
    /// </summary>
    static string Count(int count, string what) => $"{count} {what}{(count == 1 ? "" : "s")}";
}
