/*
 * Puts every lasting effect type, or chosen groups of them, through the same trials: attaching,
 * running out, being replaced, being held back by a condition and working by chance. Lasting
 * builds comparable data for each type, and Turns writes the remaining turns as short text, so
 * that a whole course of events can be compared as one string. The tests share no state: each
 * builds its own field and drives the turns itself. A type added to the library as lasting joins
 * the tests that run over AllLasting without being listed here.
 */
using BattleLib;
using Xunit;
using static BattleLib.SkillEffectType;
using static Tarnwick.Tests.Battles.Field;

namespace Tarnwick.Tests.Battles;

/// What all attached effects have in common: how long they last, what becomes of a second one, and what their conditions change.
public sealed class LastingTests
{
    /// <summary>
    /// Puts the value into the one field that counts for the type: dynamic for inflicted damage,
    /// secondary for received damage, hard for the rest. The linked skill, unit and AI are there
    /// for types that need one.
    /// </summary>
    static SkillEffectData Lasting(SkillEffectType type, int turns, float value) =>
        type switch
        {
            InflictedDamageModifier => Effect(type, dynamic: value, turns: turns),
            ReceivedDamageModifier => Effect(type, second: value, turns: turns),
            _ => Effect(type, hard: value, turns: turns, linked: Hit(), unit: Fighter(), ai: Ai()),
        };

    /// <summary>
    /// Two effects left with 1 and 2 turns give "1+2", so an effect too many can't go unnoticed;
    /// none gives "-".
    /// </summary>
    static string Turns(Unit unit) =>
        string.Join('+', unit.attachedSkillEffects.Select(effect => effect.remainingTurn)) is { Length: > 0 } turns ? turns : "-";

    /// <summary>
    /// Takes the types from the enum and leaves out instant ones. A type for which Facts returns
    /// null does not match the pattern and is left out too.
    /// </summary>
    static IEnumerable<SkillEffectType> AllLasting => Enum.GetValues<SkillEffectType>().Where(type => type.Facts() is { IsInstant: false });

    [Fact]
    public void Effects_of_different_kinds_stand_side_by_side_and_each_end_is_told_once()
    {
        // Runs through both orders, because an effect might push out another only when it comes
        // after it.
        foreach (var types in new[] { AllLasting, AllLasting.Reverse() })
        {
            var field = new Field([Fighter(), Fighter()], [Fighter()]);
            // The source needs a last target for effects that point to it, such as ReverseTaunt.
            field.R().lastTarget = field.L(1);
            foreach (var type in types)
                field.Attach(field.L(), Lasting(type, 2, 10), field.R());
            // The same types in the same order: none was refused, replaced or moved.
            Assert.Equal(types, field.L().attachedSkillEffects.Select(effect => effect.Type!.Value));
            var ended = new List<SkillEffect>();
            foreach (var effect in field.L().attachedSkillEffects)
                effect.OnSkillEffectEnd += result => ended.Add(result.source!);
            // A bonus of attack changes nothing that is shown.
            var expected = field
                .L()
                .attachedSkillEffects.Where(e => e is not SkillEffectStatChangeOnCount and not SkillEffectSteppedPassive)
                .ToList();
            // Takes the first one again and again, since removal changes the list and a foreach
            // over it would fail. The ends therefore come in the order of attaching, and an end
            // told twice or not at all breaks the comparison.
            while (field.L().attachedSkillEffects.Count > 0)
                field.L().RemoveSkillEffect(field.L().attachedSkillEffects[0]);
            Assert.Equal(expected, ended);
        }
    }

    /// The remaining turns after each turn of the holder's side.
    [Fact]
    public void An_effect_for_two_turns_ends_after_two_turns()
    {
        Assert.All(AllLasting, type =>
        {
            var field = new Field([Fighter(), Fighter()], [Fighter()]);
            field.battle.StartTurn();
            field.R().lastTarget = field.L(1);
            var data = Lasting(type, 2, 10);
            // It would be used up before.
            if (type == ReactionOnCondition)
                data.triggerConditions = [new() { conditionType = SkillEffectConditionType.sourceHPBelowEq }];
            // Attached after the left side's turn has started, so that start takes nothing off any
            // more.
            field.Attach(field.L(), data, field.R());
            var told = new List<string>();
            for (var turn = 0; turn < 3; turn++)
            {
                // Written down between the end of the left side's turn and its next start, which
                // is what separates effects that count down at the end from those that count down
                // at the start.
                field.battle.EndTurn(field.left);
                told.Add(Turns(field.L()));
                field.battle.StartTurn();
                field.battle.EndTurn(field.right);
                field.battle.StartTurn();
            }
            // Most lose a turn at the end of the holder's turn: 2 becomes 1 before the first note,
            // and the effect is gone before the second. Regen and Energize lose theirs at the next
            // start, so the first note still shows 2, the second 1, and the third nothing.
            var expected = type switch
            {
                Regen or Energize => "2 1 -", // they act at the start of turns
                InflictedDamageModifier => "2 2 2", // until somebody removes it
                _ => "1 - -",
            };
            Assert.Equal(expected, string.Join(' ', told));
        });
    }

    /// Each effect comes five times: for 3 turns with the value 10, for 1 turn with 10, for 2 turns with 5, for 5 turns with 5, and for 1
    /// turn with 20.
    [Theory]
    [InlineData( // a longer one or one with another value
        "3:10 3:10 2:5 5:5 1:20",
        Poison,
        Burn,
        Bomb,
        Regen,
        Shield,
        Undying,
        AttackModifier,
        HpBuff,
        InflictedDamageModifier,
        ReceivedDamageModifier,
        ReceivedHealModifier,
        LockActions,
        PreventTargeting
    )]
    [InlineData("3:10 3:10 3:10 5:5 5:5", Stun, Freeze, Fear, DodgeAll, Energize, GaugeBuff)] // only a longer one
    [InlineData("3:10 1:10 2:5 5:5 1:20", Taunt, ReverseTaunt, Polymorph, ForcedAI)] // always the newest
    [InlineData("3:10 3:10 3:10 3:10 1:20", SteppedPassive, ReactionOnCondition)] // only a stronger one
    [InlineData("3:10 3:10 3:10 3:10 3:10", EffectTypeChanceModifier, CategoryResistanceModifier, LaunchSkillOnAllyDeath)] // none
    public void A_second_effect_of_the_same_kind_never_stands_beside_the_first_but_may_replace_it(
        string expected,
        params SkillEffectType[] types
    ) => Assert.All(types, type =>
        {
            // A new field for each type, so that Assert.Single below sees effects of this type
            // alone.
            var field = new Field([Fighter(), Fighter()], [Fighter()]);
            field.R().lastTarget = field.L(1);
            var told = new List<string>();
            // For the first group: 1:10 is shorter with the same value and is refused; 2:5 brings
            // another value, 5:5 more turns and 1:20 another value again, so each of them takes
            // over. Where only length counts, 5:5 alone replaces the first; where only strength
            // counts, 1:20 alone does.
            foreach (var (turns, value) in new[] { (3, 10), (1, 10), (2, 5), (5, 5), (1, 20) })
            {
                field.Attach(field.L(), Lasting(type, turns, value), field.R());
                var data = Assert.Single(field.L().attachedSkillEffects).skillEffectData!;
                // Lasting fills just one of the three values, so the sum gives it back whichever
                // field it is in.
                told.Add($"{Turns(field.L())}:{data.hardValue + data.dynamicValue + data.secondaryValue}");
            }
            Assert.Equal(expected, string.Join(' ', told));
        });

    /// After two of its three turns comes another one for two turns.
    [Theory]
    [InlineData(Poison)]
    [InlineData(Burn)]
    [InlineData(Bomb)]
    [InlineData(Regen)]
    [InlineData(Shield)]
    [InlineData(Undying)]
    [InlineData(AttackModifier)]
    [InlineData(HpBuff)]
    [InlineData(ReceivedDamageModifier)]
    [InlineData(Stun)]
    [InlineData(Freeze)]
    [InlineData(Fear)]
    [InlineData(LockActions)]
    [InlineData(DodgeAll)]
    [InlineData(CategoryChanceModifier)]
    [InlineData(Energize)]
    [InlineData(GaugeBuff)]
    public void An_effect_that_has_nearly_ended_is_renewed_also_by_a_shorter_one(SkillEffectType type)
    {
        var field = new Field([Fighter(), Fighter()], [Fighter()]);
        field.Attach(field.L(), Lasting(type, 3, 10));
        // Two rounds take two turns off, leaving 1 of 3.
        field.PassRound();
        field.PassRound();
        Assert.Equal("1", Turns(field.L()));
        // The value is the same, so only the time can decide. It is compared with the 1 turn that
        // remains and not with the 3 of the beginning, hence 2 is longer and wins.
        field.Attach(field.L(), Lasting(type, 2, 10));
        Assert.Equal("2", Turns(field.L()));
    }

    [Theory]
    [InlineData(Regen, 10)]
    [InlineData(Poison, 10)]
    [InlineData(Burn, 10)]
    [InlineData(Bomb, 10)]
    [InlineData(Taunt)]
    [InlineData(ReverseTaunt)]
    [InlineData(AttackModifier, 10)]
    [InlineData(StatBoostOnAllyCount, 10)]
    [InlineData(StatChangeOnUnitCount, 10, (int)(SkillEffectUnitCountRule.allUnits | SkillEffectUnitCountRule.bothSides))]
    [InlineData(Stun)]
    [InlineData(Freeze)]
    [InlineData(Freeze, 0, 50)]
    [InlineData(Fear, 0, 1)]
    [InlineData(LockActions, (int)UnitActionTargetSide.Opponent)]
    [InlineData(PreventTargeting, (int)UnitActionTargetSide.Opponent)]
    [InlineData(ReceivedDamageModifier, 10)]
    [InlineData(ReceivedDamageModifier, 0, 1)]
    [InlineData(ReceivedDamageModifierOnCurrentEnemyCount, 10)]
    [InlineData(ReceivedHealModifier, 10)]
    [InlineData(InflictedDamageModifier, 10)]
    [InlineData(EffectTypeChanceModifier, (int)Damage, -1)]
    [InlineData(CategoryChanceModifier, (int)SkillEffectCategory.Other, -1)]
    [InlineData(EffectTypeResistanceModifier, (int)Damage, 1)]
    [InlineData(CategoryResistanceModifier, (int)SkillEffectCategory.Other, 1)]
    [InlineData(DodgeAll, -1, 1)]
    [InlineData(Energize, 1, 1)]
    [InlineData(Counter, (int)UnitActionTargetSide.Both, 1)]
    [InlineData(ReactionOnCondition, 1)]
    public void An_effect_does_nothing_while_its_condition_is_not_met(SkillEffectType type, float hard = 0, float second = 0)
    {
        // The second class as a bit mask. The bearer alone has it, so conditions on source and
        // target can be told apart.
        const int Bearer = 2;
        // The day without any effect is the measure: an unmet condition must give the same
        // numbers.
        var without = Day(null);
        Assert.Equal(without, Day(SkillEffectConditionType.sourceUnitClass, 4));
        Assert.Equal(without, Day(SkillEffectConditionType.effectTargetUnitClass, 1));
        // These two guard the ones above: if the effect left no trace in the numbers even when its
        // condition is met, equality would mean nothing.
        Assert.NotEqual(without, Day(SkillEffectConditionType.sourceUnitClass, 1));
        Assert.NotEqual(without, Day(SkillEffectConditionType.effectTargetUnitClass, Bearer));

        // A unit has the effect for a day on which it strikes, is healed, and is struck. All others are of the first class.
        string Day(SkillEffectConditionType? condition, int wantedClass = 0)
        {
            var heal = Skill(SkillType.ActionB, Effect(Heal, SkillEffectTarget.Self, hard: 10, category: SkillEffectCategory.Buff));
            var field = new Field([Fighter(b: heal, classes: Bearer), Fighter()], [Fighter(), Fighter()]);
            // Leaves room for the heal, which a full unit could not show.
            field.L().AddHp(-40);
            // The source of the effect points to itself, so a ReverseTaunt turns the bearer from
            // R(0), the first in order, to R(1).
            field.R(1).lastTarget = field.R(1);
            if (condition is { } wanted)
            {
                var data = Effect(
                    type,
                    hard: hard,
                    dynamic: type == InflictedDamageModifier ? 1 : 0,
                    second: second,
                    turns: 2,
                    linked: Hit()
                );
                data.triggerConditions = [new() { conditionType = wanted, conditionValue = wantedClass }];
                field.Attach(field.L(), data, field.R(1));
            }
            foreach (var unit in new[] { field.L(), field.R() })
                unit.SetAI(Ai((UnitAIActionType.LaunchActionA, new UnitAITargetSelectorInOrder(), null)));
            var told = new List<float>();
            for (var turn = 0; turn < 2; turn++)
            {
                field.battle.StartTurn();
                // Read right after the start of the turn; extra actions, as from Energize, would
                // not show in the healths.
                told.Add(field.L().nbAllowedActionsThisTurn);
                field.L().PlayAI();
                // The strike has used the action of this turn, and the heal needs another.
                field.L().AddAllowedActions(1);
                field.L().UseSkill(SkillType.ActionB, field.L().unitSlot, out _);
                field.battle.EndTurn(field.left);
                field.battle.StartTurn();
                field.R().PlayAI();
                field.battle.EndTurn(field.right);
                // All four units are noted, because an effect may change who is struck as well as
                // how hard.
                told.AddRange([field.L().currentHp, field.L(1).currentHp, field.R().currentHp, field.R(1).currentHp]);
            }
            return string.Join(' ', told);
        }
    }

    /// The attacker has a chance of 25 % in 400 attempts.
    [Theory]
    [InlineData(Fear)]
    [InlineData(DodgeAll, -1)]
    [InlineData(Counter, (int)UnitActionTargetSide.Both)]
    public void An_effect_with_a_chance_works_as_often_as_it_says(SkillEffectType type, float hard = 0)
    {
        // With so much health and an attack of 1, nobody falls in 400 attempts.
        var field = new Field([Fighter(100_000, 1)], [Fighter(100_000, 1)]);
        // Fear hinders its holder from acting, so it belongs on the attacker; dodging and
        // countering belong on the one attacked.
        var bearer = type == Fear ? field.R() : field.L();
        field.Attach(bearer, Effect(type, hard: hard, second: 0.25f, turns: 2, linked: Hit()));
        var worked = 0;
        for (var i = 0; i < 400; i++)
        {
            var (left, right) = (field.L().currentHp, field.R().currentHp);
            // Each attempt must be an action of its own, or a counter would answer the first one
            // and then keep still.
            field.battle.StartAction();
            field.R().UseSkill(SkillType.ActionA, field.L().unitSlot, out _);
            // Keeps the attacker able to act within one and the same turn. No turn ends in this
            // loop, so the effect does not run out.
            field.R().AddAllowedActions(2);
            // A counter has worked when the attacker lost health, fear or a dodge when the target
            // lost none.
            worked += type == Counter ? (field.R().currentHp < right ? 1 : 0) : (field.L().currentHp == left ? 1 : 0);
        }
        // 400 attempts at 25 % give 100 on average, with a standard deviation of about 8.7.
        Assert.InRange(worked, 80, 125);
    }
}
