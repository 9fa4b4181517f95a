/*
 * Checks when counters, avengers and other reactions answer a blow, and when they must keep still.
 * Attack calculates a skill of the first unit on the right against the first on the left, and the
 * tests read either the linked skill results, which hold the answers, or the health that is left.
 * An answer made with Hit costs its target 20. Attack opens no action and spends none; tests about
 * actions, turns or other line-ups use the battle's own methods or build a second field.
 */
using BattleLib;
using Xunit;
using static BattleLib.SkillEffectType;
using static Tarnwick.Tests.Battles.Field;

namespace Tarnwick.Tests.Battles;

/// Which units react to an attack, against which target and how often.
public sealed class ReactionTests
{
    /// All units have 100 hit points and an attack of 20. The left side reacts, the right side attacks.
    readonly Field field = new([Fighter(), Fighter()], [Fighter(), Fighter()]);

    public ReactionTests() => field.battle.StartTurn();

    SkillResult Attack(params SkillEffectData[] effects) =>
        Skill(SkillType.ActionA, effects).CalculateEffect(field.R().unitSlot, field.L().unitSlot);

    /// <summary>
    /// Answers attacks from both sides, and a secondary value of 1 makes it certain. The skill id
    /// of the answer matters, as it decides whether two counters can stand together.
    /// </summary>
    static SkillEffectData CounterWith(Skill answer) =>
        Effect(Counter, hard: (int)UnitActionTargetSide.Both, second: 1, turns: 5, linked: answer);

    /// <summary>
    /// Builds new data at each access, so a test can change the flags of one counter without
    /// touching another.
    /// </summary>
    static SkillEffectData CounterOfDamage => Effect(CounterEffectType, hard: (int)Damage, second: 1, turns: 5, linked: Hit());

    [Theory]
    [InlineData(Counter, null, SkillEffectFlags.None, 80)]
    [InlineData(Counter, Stun, SkillEffectFlags.None, 100)]
    [InlineData(Counter, Freeze, SkillEffectFlags.None, 100)]
    [InlineData(Counter, Fear, SkillEffectFlags.None, 80)]
    [InlineData(CounterEffectType, null, SkillEffectFlags.None, 80)]
    [InlineData(CounterEffectType, null, SkillEffectFlags.IgnoreCounter, 100)]
    public void Units_that_can_act_strike_back_unless_the_hit_prevents_it(
        SkillEffectType reaction,
        SkillEffectType? state,
        SkillEffectFlags flags,
        float attackerHp
    )
    {
        field.Attach(field.L(), reaction == Counter ? CounterWith(Hit()) : CounterOfDamage);
        if (state is { } held)
            field.Attach(field.L(), Effect(held, turns: 5));
        // The flags sit on the blow itself: with IgnoreCounter the attacker keeps its 100 although
        // the holder could act.
        Attack(Effect(Damage, hard: 5, flags: flags));
        Assert.Equal(attackerHp, field.R().currentHp);
    }

    /// <summary>
    /// Plays the same two actions once by hand and once through the AI, since both ways must open a
    /// new action for each skill.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Each_action_is_answered_once_however_many_effects_it_has(bool byItself)
    {
        var curse = Skill(SkillType.ActionB, Effect(AttackModifier, hard: 1, turns: 1));
        // Lets the AI look for the target of this skill among the enemies.
        curse.targetSide = UnitActionTargetSide.Opponent;
        var twice = Skill(SkillType.ActionA, Effect(Damage, hard: 5), Effect(Damage, hard: 5));
        var duel = new Field([Fighter(a: twice, b: curse)], [Fighter()]);
        duel.Attach(duel.R(), CounterOfDamage);
        duel.battle.StartTurn();
        // Both skills have to fit into one turn.
        duel.L().AddAllowedActions(1);
        var order = new UnitAITargetSelectorInOrder();
        var ai = Ai((UnitAIActionType.LaunchActionB, order, null), (UnitAIActionType.LaunchActionA, order, null));
        // After one launch the AI passes on to ActionA. That gives the same order as by hand,
        // first the curse and then the double blow.
        ai.actionList[0].launchLimitations = 1;
        duel.L().SetAI(ai);
        var answers = new List<int>();
        // The type matters only when played by hand. The curse is no damage and gets 0 answers,
        // the two damage effects together get 1.
        foreach (var type in new[] { SkillType.ActionB, SkillType.ActionA })
            answers.Add((byItself ? duel.L().PlayAI().skillResult! : duel.Use(duel.L(), duel.R(), type)).linkedSkillResults.Count);
        Assert.Equal([0, 1], answers);
    }

    [Theory]
    [InlineData(Counter)]
    [InlineData(CounterEffectType)]
    public void A_counter_is_not_countered(SkillEffectType type)
    {
        field.Attach(field.L(), CounterWith(Hit()));
        field.Attach(field.R(), type == Counter ? CounterWith(Hit()) : CounterOfDamage);
        Attack(Effect(Damage, hard: 5));
        // The blow takes 5 and the one answer 20. If that were countered in turn, the left unit
        // would stand at 75.
        Assert.Equal((95, 80), (field.L().currentHp, field.R().currentHp));
    }

    /// Not even if the counter is kept after death.
    [Theory]
    [InlineData(Counter)]
    [InlineData(CounterEffectType)]
    public void Who_falls_does_not_strike_back(SkillEffectType type)
    {
        var counter = type == Counter ? CounterWith(Hit()) : CounterOfDamage;
        // Keeps the counter attached to the fallen unit, so its silence comes from the death and
        // not from a missing effect.
        counter.flags = SkillEffectFlags.KeepAfterDeath;
        field.Attach(field.L(), counter);
        Attack(Effect(Damage, hard: 500));
        Assert.Equal(100, field.R().currentHp);
    }

    [Fact]
    public void A_unit_does_not_counter_itself()
    {
        // The attacker holds both kinds of counter and is then the target of its own damage.
        field.Attach(field.R(), CounterWith(Hit()));
        field.Attach(field.R(), CounterOfDamage);
        Assert.Empty(Attack(Effect(Damage, SkillEffectTarget.Self, hard: 5)).linkedSkillResults);
    }

    /// The holder's own attack is locked.
    [Theory]
    [InlineData(SkillEffectFlags.None, SkillInfoFlags.None, 1)]
    [InlineData(SkillEffectFlags.FollowIncapacitatedRules, SkillInfoFlags.None, 0)]
    [InlineData(SkillEffectFlags.FollowIncapacitatedRules, SkillInfoFlags.Distance, 1)]
    public void A_lock_can_also_stop_counters_at_close_range(SkillEffectFlags flags, SkillInfoFlags skill, int answers)
    {
        // The lock forbids attacks on opponents, yet a counter ignores it by default. With
        // FollowIncapacitatedRules it obeys, unless the answer is a skill for a distance: 1, 0 and
        // 1 answers.
        var answer = Hit();
        answer.flags = skill;
        var counter = CounterWith(answer);
        counter.flags = flags;
        field.Attach(field.L(), counter);
        field.Attach(field.L(), Effect(LockActions, hard: (int)UnitActionTargetSide.Opponent, turns: 3));
        Assert.Equal(answers, Attack(Effect(Damage, hard: 5)).linkedSkillResults.Count);
    }

    [Theory]
    [InlineData(false, 100)]
    [InlineData(true, 80)]
    public void The_blow_of_a_helper_is_countered_only_if_the_assist_says_so(bool isCountered, float helpersHp)
    {
        field.Attach(field.L(), CounterOfDamage);
        // The helper R(1) deals the 20 that the left unit loses, so an answer falls on the helper
        // and not on R(0), who called it.
        Attack(Effect(Assist, hard: 1, flag: isCountered));
        Assert.Equal((80, helpersHp), (field.L().currentHp, field.R(1).currentHp));
    }

    /// The friends who fall are of the first and of the second class.
    [Theory]
    [InlineData(0b01, 1)]
    [InlineData(0b11, 2)]
    [InlineData(0b11, 0, true)]
    public void An_avenger_reacts_only_to_those_it_cares_for_and_only_while_it_lives(int classes, int answers, bool falls = false)
    {
        // The classes are bits: a condition of 0b01 covers only the first friend, 0b11 covers
        // both.
        var trio = new Field([Fighter(), Fighter(classes: 1), Fighter(classes: 2)], [Fighter()]);
        var data = Effect(LaunchSkillOnAllyDeath, turns: 5, linked: Hit(), flags: SkillEffectFlags.KeepAfterDeath);
        data.triggerConditions = [new() { conditionType = SkillEffectConditionType.sourceUnitClass, conditionValue = classes }];
        trio.Attach(trio.L(), data);
        // When the avenger is to fall, it goes first, so that it is already down when its friends
        // die.
        foreach (var unit in falls ? new[] { 0, 1, 2 } : [1, 2])
            trio.L(unit).AddHp(-500);
        // Who gets up again does not avenge what happened meanwhile.
        if (falls)
            trio.L().AddHp(50);
        // Gives the avenger a skill calculation in which to react. The heal has no value, so the
        // health of the right unit shows the answers alone, 20 for each.
        Skill(SkillType.ActionB, Effect(Heal, SkillEffectTarget.Self)).CalculateEffect(trio.R().unitSlot, null);
        Assert.Equal(100 - 20 * answers, trio.R().currentHp);
    }

    [Theory]
    [InlineData(Counter, (int)UnitActionTargetSide.Both)]
    [InlineData(CounterEffectType, (int)Damage)]
    [InlineData(ReactionOnCondition, 1)]
    public void Only_answers_with_different_skills_work_together(SkillEffectType type, int value)
    {
        // The second and third answer share the skill id 2, so they count as one and the blow
        // draws two answers instead of three.
        foreach (var answer in new[] { 1, 2, 2 })
            field.Attach(field.L(), Effect(type, hard: value, second: 1, turns: 5, linked: new(answer, [Effect(Damage, hard: 1)])));
        Assert.Equal(2, Attack(Effect(Damage, hard: 5)).linkedSkillResults.Count);
    }

    [Fact]
    public void A_reaction_with_a_cooldown_returns_after_its_turns()
    {
        var answer = Hit();
        answer.cooldown = 2;
        field.Attach(field.L(), CounterWith(answer));
        var answered = new List<int>();
        for (var turn = 0; turn < 4; turn++)
        {
            // Without a new action the zeros below could come from the rule of one answer per
            // action instead of the cooldown.
            field.battle.StartAction();
            answered.Add(Attack(Effect(Damage, hard: 5)).linkedSkillResults.Count);
            field.battle.EndTurn(field.left);
            field.battle.StartTurn();
            field.battle.EndTurn(field.right);
            field.battle.StartTurn();
        }
        // The first answer sets the cooldown to 2. One round later 1 is left and the counter is
        // silent; after another it is at 0, answers again and starts over.
        Assert.Equal([1, 0, 1, 0], answered);
    }

    [Fact]
    public void A_unit_that_dodges_everything_can_still_be_healed()
    {
        field.Attach(field.L(), Effect(DodgeAll, hard: -1, second: 1, turns: 9));
        field.L().AddHp(-50);
        // Has to miss completely: the unit stays at 50, and the heal of 10 brings it to 60. A blow
        // that landed would leave 40.
        Attack(Effect(Damage, hard: 20));
        Skill(SkillType.ActionB, Effect(Heal, SkillEffectTarget.SelectedAlly, hard: 10))
            .CalculateEffect(field.L(1).unitSlot, field.L().unitSlot);
        Assert.Equal(60, field.L().currentHp);
    }
}
