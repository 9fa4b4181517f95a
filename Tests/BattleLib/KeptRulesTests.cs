/*
 * Pins down battle rules whose results must stay the same, from whole seeded battles condensed
 * into one hash to single effects, conditions, reactions and summons. Each test case gets a fresh
 * field of three against two with the turn started; tests that need special skills or stats build
 * a duel or duo of their own and start its turn themselves. Some tests go through Use or PlayAI,
 * which respect actions and cooldowns, while others call CalculateEffect directly to look at the
 * effects alone. Expected healths mostly follow from units with 100 hit points whose plain hit
 * takes 20.
 */
using System.Security.Cryptography;
using System.Text;
using BattleLib;
using Tarnwick.Battles;
using Xunit;
using static BattleLib.SkillEffectType;
using static Tarnwick.Tests.Battles.Field;

namespace Tarnwick.Tests.Battles;

public sealed class KeptRulesTests
{
    readonly Field field = new([Fighter(), Fighter(), Fighter()], [Fighter(), Fighter()]);

    public KeptRulesTests() => field.battle.StartTurn(out _);

    /// <summary>
    /// Joins the records of battles with consecutive seeds and keeps the first 12 hex digits of
    /// their SHA-256 hash. One changed character in one battle changes the result, but the hash
    /// does not tell which seed is to blame; smaller ranges of seeds can narrow that down. It
    /// depends on RandomRun.Play giving the same text for the same seed.
    /// </summary>
    static string Told(int from, int count) =>
        Convert.ToHexStringLower(
            SHA256.HashData(Encoding.UTF8.GetBytes(string.Concat(Enumerable.Range(from, count).Select(seed => RandomRun.Play(seed)))))
        )[..12];

    /// Logged battles are played again by these rules.
    [Fact]
    public void Battles_of_long_ago_go_as_they_went() => Assert.Equal("f4f8f0d5e8b8", Told(1, 300));

    /// <summary>
    /// Compares a snapshot from before attaching with one from after removal. Each type listed must
    /// undo whatever it changed in the AI, the stats, the energy gain of the skill or the listeners
    /// of the battle.
    /// </summary>
    [Theory]
    [InlineData(Polymorph)]
    [InlineData(ForcedAI)]
    [InlineData(SteppedPassive)]
    [InlineData(Taunt)]
    [InlineData(GaugeBuff)]
    [InlineData(StatBoostOnAllyCount)]
    [InlineData(AttackModifier)]
    [InlineData(LaunchSkillOnAllyDeath)]
    public void An_effect_that_is_gone_leaves_everything_as_it_was(SkillEffectType type)
    {
        var unit = field.L();
        // The unit needs an AI of its own first, so that one replaced by an effect and not put
        // back shows up in the snapshot.
        unit.SetAI(Ai((UnitAIActionType.LaunchActionA, new UnitAITargetSelectorInOrder(), null)));
        var before = State();
        // One call serves all types: it fills in a linked skill, a unit and an AI together,
        // whichever the type at hand makes use of.
        field.Attach(
            unit,
            Effect(
                type,
                SkillEffectTarget.Self,
                hard: 1,
                dynamic: 100,
                second: 1,
                turns: 5,
                linked: Hit(),
                unit: Fighter(50, 50),
                ai: Ai()
            ),
            field.R()
        );
        // The effect just attached is the last in the list.
        unit.RemoveSkillEffect(unit.GetSkillEffects()[^1]);
        Assert.Equal(before, State());

        (UnitAI?, UnitAI?, float, float, float, int) State() =>
            (
                unit.unitAI,
                unit.forcedActionAI,
                unit.GetTotalStats().hp,
                unit.GetTotalStats().attack,
                unit.GetSkillFromType(SkillType.ActionA)!.ultimateSkillEnergyGain,
                Listeners()
            );
    }

    /// <summary>
    /// Counts the subscribers of the death event, so that an effect which leaves its handler behind
    /// is noticed. An event can't be read from outside its class, hence the reflection: a
    /// field-like event has a private field of the same name, which is null without subscribers and
    /// then counts as 0. If the event got its own add and remove accessors, that field would be
    /// missing and this would throw.
    /// </summary>
    int Listeners() =>
        (
            (Delegate?)
                typeof(Battle)
                    .GetField(
                        nameof(Battle.OnAnyUnitDeathEvent),
                        System.Reflection.BindingFlags.Instance | System.Reflection.BindingFlags.NonPublic
                    )!
                    .GetValue(field.battle)
        )
            ?.GetInvocationList()
            .Length ?? 0;

    [Fact]
    public void A_hero_acts_once_a_turn_and_never_with_what_cools_down()
    {
        var hit = Hit();
        hit.cooldown = 2;
        var duel = new Field([Fighter(a: hit)], [Fighter()]);
        duel.battle.StartTurn(out _);
        duel.Use(duel.L(), duel.R());
        Assert.True(duel.L().HasPlayed());
        // Grants another action, so that only the cooldown can stop the second use. The target
        // then stands at 100 - 20 = 80 and not at 60.
        duel.L().AddAllowedActions(1);
        duel.Use(duel.L(), duel.R());
        Assert.Equal(80, duel.R().GetCurrentHp());
        // It is the left side's turn, so the right side can't end it.
        Assert.False(duel.battle.EndTurn(duel.right, out _));
        // Moves the battle past its first turn, since otherwise the count of 1 after the restart
        // would prove nothing.
        duel.PassRound();
        duel.battle.Restart(7);
        Assert.Equal(1, duel.battle.Turns);
    }

    /// The attacker has 80 left when it was answered.
    [Theory]
    [InlineData(Counter, null, SkillEffectFlags.None, 80)]
    [InlineData(Counter, Stun, SkillEffectFlags.None, 100)]
    [InlineData(Counter, Freeze, SkillEffectFlags.None, 100)]
    [InlineData(CounterEffectType, null, SkillEffectFlags.None, 80)]
    [InlineData(CounterEffectType, null, SkillEffectFlags.IgnoreCounter, 100)]
    public void Who_can_answer_answers(SkillEffectType type, SkillEffectType? state, SkillEffectFlags flags, float attacker)
    {
        // The hard value depends on the type: CounterEffectType takes the effect type that it
        // answers, Counter a target side.
        field.Attach(field.L(), Effect(type, hard: type == Counter ? 2 : (int)Damage, second: 1, turns: 5, linked: Hit()));
        if (state is { } held)
            field.Attach(field.L(), Effect(held, turns: 5));
        // The flags belong to the blow and not to the counter, so it is the attacker's effect that
        // forbids an answer.
        Skill(SkillType.ActionA, Effect(Damage, hard: 5, flags: flags)).CalculateEffect(field.R().unitSlot, field.L().unitSlot);
        Assert.Equal(attacker, field.R().GetCurrentHp());
    }

    [Theory]
    [InlineData(SkillEffectConditionType.skillTargetHPBelowEq, 50, true)]
    [InlineData(SkillEffectConditionType.skillTargetHPBelowEq, 40, false)]
    [InlineData(SkillEffectConditionType.skillTargetHPAboveEq, 60, false)]
    [InlineData(SkillEffectConditionType.effectTargetHPBelowEq, 50, false)]
    [InlineData(SkillEffectConditionType.sourceHPAboveEq, 90, true)]
    public void A_condition_looks_at_one_of_three(SkillEffectConditionType type, int value, bool holds)
    {
        // Only R(1) is hurt, at 50 of 100, so the rows tell who is looked at. The last argument of
        // the call below is the skill's target, the middle one the effect's target and the first
        // the source. The limits are inclusive: 50 passes for 50 or below.
        field.R(1).AddHp(-50);
        var effect = Effect(Damage);
        effect.startConditions = [new() { conditionType = type, conditionValue = value }];
        Assert.Equal(holds, effect.IsStartConditionValidated(field.L(), field.R(0), field.R(1)));
    }

    [Fact]
    public void Who_dodges_lets_friends_heal()
    {
        // The secondary value is the chance, so 1 dodges without fail. The heal must still land:
        // 100 - 50 + 10 = 60.
        field.Attach(field.L(), Effect(DodgeAll, hard: -1, second: 1, turns: 9));
        field.L().AddHp(-50);
        Skill(SkillType.ActionB, Effect(Heal, SkillEffectTarget.SelectedAlly, hard: 10))
            .CalculateEffect(field.L(1).unitSlot, field.L().unitSlot);
        Assert.Equal(60, field.L().GetCurrentHp());
    }

    [Fact]
    public void A_spell_takes_as_many_as_it_says()
    {
        field.Attach(field.R(), Effect(AttackModifier, hard: 5, turns: 5, category: SkillEffectCategory.Buff));
        field.Attach(field.R(), Effect(Regen, hard: 5, turns: 5, category: SkillEffectCategory.Buff));
        // The hard value names the category and the dynamic value how many effects go, so one of
        // the two buffs stays.
        Skill(SkillType.ActionA, Effect(DispelCategory, hard: (int)SkillEffectCategory.Buff, dynamic: 1))
            .CalculateEffect(field.L().unitSlot, field.R().unitSlot);
        Assert.Single(field.R().GetSkillEffects());
    }

    [Fact]
    public void A_taunted_healer_heals_friends()
    {
        var heal = Skill(SkillType.ActionB, Effect(Heal, SkillEffectTarget.SelectedAlly, hard: 10));
        var duo = new Field([Fighter(b: heal), Fighter()], [Fighter()]);
        duo.battle.StartTurn(out _);
        duo.L(1).AddHp(-50);
        duo.L().SetAI(Ai((UnitAIActionType.LaunchActionB, new UnitAITargetSelectorLowestCurrentHp(), null)));
        // The taunt points at an enemy, but the skill is meant for an ally. The AI must still
        // choose the hurt friend, who rises from 50 to 60.
        duo.Attach(duo.L(), Effect(Taunt, turns: 5), duo.R());
        duo.L().PlayAI(out _);
        Assert.Equal(60, duo.L(1).GetCurrentHp());
    }

    /// Two rows more for A_condition_holds_in_its_turns.
    [Theory]
    [InlineData(0, false)]
    [InlineData(100, true)]
    public void Now_and_then_has_its_bounds(int chance, bool holds)
    {
        var condition = new UnitAIConditionRandom();
        condition.Init(chance);
        // Repeated because a single draw could give the right answer by luck. The condition does
        // not look at the unit, so null will do.
        for (var i = 0; i < 20; i++)
            Assert.Equal(holds, condition.IsConditionValid(null));
    }

    [Fact]
    public void The_gauge_holds_what_it_holds()
    {
        // The gauge stops at 10, so 15 - 1 leaves 9; without the limit it would be 14.
        field.left.AddUltimateSkillEnergy(15);
        field.left.AddUltimateSkillEnergy(-1);
        Assert.Equal(9, field.left.GetCurrentUltimateSkillEnergy());
    }

    [Fact]
    public void What_the_player_keeps_for_one_nobody_else_spends()
    {
        field.L().SetAI(Ai((UnitAIActionType.LaunchActionA, new UnitAITargetSelectorInOrder(), null)));
        // The AI has nothing else in its list, so with ActionA locked it launches no skill at all.
        field.L().LockSkillFromAI(SkillType.ActionA);
        field.L().PlayAI(out var result);
        Assert.Null(result.skillResult);
    }

    [Fact]
    public void A_summon_begins_with_its_own_passives_once_and_may_be_brought_back()
    {
        // The two effects show different things: the modifier stays visible in the list, while the
        // damage costs 5 hit points each time the passive is applied.
        var strength = Skill(
            SkillType.Passive1,
            Effect(AttackModifier, SkillEffectTarget.Self, hard: 5, turns: 99),
            Effect(Damage, SkillEffectTarget.Self, hard: 5)
        );
        var call = Skill(
            SkillType.ActionB,
            Effect(Invocation, SkillEffectTarget.FreeOrDeathAllyRandomSlot, hard: -1, dynamic: -1, unit: Fighter(50, 50, passive: strength))
        );
        var duo = new Field([Fighter(400, 60, b: call), Fighter()], [Fighter()]);
        duo.battle.StartTurn(out _);
        // Stays on the fallen unit even after death. The summoned one takes over that slot and
        // must not inherit it, which the list of effects below confirms.
        duo.Attach(duo.L(1), Effect(Regen, turns: 9, flags: SkillEffectFlags.KeepAfterDeath));
        duo.L(1).AddHp(-100);
        duo.Use(duo.L(), duo.L(), SkillType.ActionB);
        // Has to be read after the skill was used, since the slot now holds the summoned unit and
        // no longer the fallen one.
        var guest = duo.L(1);
        var health = guest.GetCurrentHp();
        duo.battle.ApplyPassiveOnSpecificUnit(out _, [guest.unitSlot]);
        Assert.Equal(health - 5, guest.GetCurrentHp());
        Assert.Equal([AttackModifier], guest.GetSkillEffects().Select(e => e.GetSkillEffectData()!.type));

        // The guest falls and is raised with 10 hit points before the check for deaths runs, so
        // the check must leave it in its slot.
        guest.AddHp(-1000);
        guest.AddHp(10);
        duo.battle.VerifyDeathOfNoSkeletonUnits();
        Assert.Same(guest, duo.left.GetUnitSlots()[1].GetUnit());
    }

    [Fact]
    public void Each_action_is_answered_once()
    {
        var twice = Skill(SkillType.ActionA, Effect(Damage, hard: 5), Effect(Damage, hard: 5));
        var sting = Skill(SkillType.ActionB, Effect(Poison, hard: 1, turns: 3));
        var duel = new Field([Fighter(a: twice, b: sting)], [Fighter()]);
        duel.Attach(duel.R(), Effect(CounterEffectType, hard: (int)Damage, second: 1, turns: 9, linked: Hit()));
        duel.battle.StartTurn(out _);
        duel.L().AddAllowedActions(1);
        // Poison is no damage effect for this counter, so it draws no answer and must not use up
        // the one for the next action. That deals 5 + 5 and is answered once with 20, hence 90 and
        // 80.
        duel.Use(duel.L(), duel.R(), SkillType.ActionB);
        duel.Use(duel.L(), duel.R());
        Assert.Equal((80, 90), (duel.L().GetCurrentHp(), duel.R().GetCurrentHp()));
    }
}
