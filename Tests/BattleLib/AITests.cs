/*
 * Checks which skill and which target a unit picks when its AI plays for it. A test usually builds
 * a Field, gives a unit on the left an AI made of rules (an action, a target selector and a
 * condition or null), and puts the units into the wanted state with effects and lost health. It
 * then either asks a condition or selector directly, or calls PlayAI and looks at the skill and
 * target in the result. Tests over several turns start and end the turns of both sides, since
 * limits, cooldowns and effects depend on them.
 */
using BattleLib;
using Tarnwick.Battles;
using Xunit;
using static BattleLib.SkillEffectType;
using static Tarnwick.Tests.Battles.Field;

namespace Tarnwick.Tests.Battles;

/// How units choose skills and targets by themselves.
public sealed class AITests
{
    /// <summary>
    /// Init sets the parameter after construction, so the theory data can list conditions that are
    /// ready for use.
    /// </summary>
    static T With<T>(int parameter)
        where T : UnitAICondition, new()
    {
        var condition = new T();
        condition.Init(parameter);
        return condition;
    }

    /// <summary>
    /// The text names the turns, from 1 to 6, in which the condition holds. Exactly half of the
    /// health satisfies both HpBelow(50) and HpAbove(50), so turn 4 stands in both rows. The gauge
    /// row begins with turn 5, after four additions of 2.5. An interval of zero holds in no turn.
    /// </summary>
    public static TheoryData<UnitAICondition, string> Conditions =>
        new()
        {
            { With<UnitAIConditionAfterXTurns>(2), "3 4 5 6" },
            { With<UnitAIConditionEveryXTurns>(2), "2 4 6" },
            { With<UnitAIConditionEveryXTurns>(0), "" },
            { With<UnitAIConditionHpBelow>(50), "4 5 6" }, // 20 points are lost in each turn: half of them are left in the fourth
            { With<UnitAIConditionHpAbove>(50), "1 2 3 4" },
            { new UnitAIConditionUltimateGaugeFull(), "5 6" },
            { new UnitAIConditionNever(), "" },
        };

    [Theory]
    [MemberData(nameof(Conditions))]
    public void A_condition_holds_in_its_turns(UnitAICondition condition, string turns)
    {
        // 20 of 120 hit points are a bonus.
        var field = new Field([Fighter(100)], [Fighter()]);
        // The bonus raises the current health as well as the maximum: the unit starts with 120 of
        // 120 and has 60 of 120 at the check in turn 4. If it raised just the maximum, half would
        // already be reached in turn 3.
        field.Attach(field.L(), Effect(HpBuff, hard: 20, turns: 99));
        var ai = Ai((UnitAIActionType.LaunchActionA, new UnitAITargetSelectorInOrder(), condition));
        field.L().SetAI(ai);
        var held = new List<int>();
        for (var turn = 1; turn <= 6; turn++)
        {
            // The condition is asked after the start of the turn but before the loss and the
            // energy, so turn 1 still sees full health, and what is changed in one turn counts
            // from the next.
            field.battle.StartTurn();
            if (ai.actionList[0].CanBeLaunched())
                held.Add(turn);
            field.L().AddHp(-20);
            field.left.AddUltimateSkillEnergy(2.5f);
            field.battle.EndTurn(field.left);
            // The other side's turn has to pass, too. The numbers in the data therefore count
            // rounds, not the turns of both sides added up.
            field.battle.StartTurn();
            field.battle.EndTurn(field.right);
        }
        Assert.Equal(turns, string.Join(' ', held));
    }

    /// <summary>
    /// A limit of -1 means none. The first rule is preferred as long as its limits allow it; once
    /// they are used up, the second one acts. With one launch in the battle, B comes first and
    /// three A follow. With one launch in a turn, B returns in the second turn.
    /// </summary>
    [Theory]
    [InlineData(1, -1, "B A | A A")] // once in the battle
    [InlineData(-1, 1, "B A | B A")] // once in each turn
    [InlineData(-1, -1, "B B | B B")]
    public void Limits_hold_for_the_battle_or_for_the_turn(int inBattle, int inTurn, string expected)
    {
        var field = new Field([Fighter(b: Skill(SkillType.ActionB, Effect(Heal, SkillEffectTarget.Self, hard: 1)))], [Fighter(1000)]);
        var ai = Ai(
            (UnitAIActionType.LaunchActionB, new UnitAITargetSelectorSelf(), null),
            (UnitAIActionType.LaunchActionA, new UnitAITargetSelectorRandom(), null)
        );
        ai.actionList[0].launchLimitations = inBattle;
        ai.actionList[0].perTurnLimitations = inTurn;
        field.L().SetAI(ai);
        var turns = new List<string>();
        for (var turn = 0; turn < 2; turn++)
        {
            field.battle.StartTurn();
            // The unit needs a second action in the turn, or a limit for the turn could not be
            // told from none.
            field.L().AddAllowedActions(1);
            turns.Add(
                string.Join(
                    ' ',
                    Enumerable
                        .Range(0, 2)
                        .Select(_ =>
                        {
                            var result = field.L().PlayAI();
                            return result.skillResult!.skill!.skillType == SkillType.ActionA ? "A" : "B";
                        })
                )
            );
            field.battle.EndTurn(field.left);
            field.battle.StartTurn();
            field.battle.EndTurn(field.right);
        }
        Assert.Equal(expected, string.Join(" | ", turns));
    }

    /// <summary>
    /// The special skill belongs to the AI alone, while the unit has an ActionA of its own for the
    /// second rule. A cooldown of 1 blocks the special for one of the unit's turns: used in the
    /// first, missing in the second, ready in the third.
    /// </summary>
    [Fact]
    public void A_skill_that_only_the_AI_has_is_back_after_its_cooldown()
    {
        var field = new Field([Fighter(b: Skill(SkillType.ActionB))], [Fighter(1000)]);
        var (special, target) = (Skill(SkillType.ActionA, Effect(Damage, hard: 5)), new UnitAITargetSelectorInOrder());
        special.cooldown = 1;
        var ai = Ai((UnitAIActionType.LaunchActionA, target, null), (UnitAIActionType.LaunchActionA, target, null));
        ai.actionList[0].skill = special;
        ai.sharedSkills = [special];
        field.L().SetAI(ai);
        var used = new List<bool>();
        for (var turn = 0; turn < 4; turn++)
        {
            field.battle.StartTurn();
            // Compares the object and not the type, because both skills are of the type ActionA.
            used.Add(field.L().PlayAI().skillResult!.skill == special);
            field.battle.EndTurn(field.left);
            field.battle.StartTurn();
            field.battle.EndTurn(field.right);
        }
        Assert.Equal([true, false, true, false], used);
        // It counts as a skill of its kind.
        field.Attach(field.L(), Effect(LockActions, hard: (int)UnitActionTargetSide.Opponent, turns: 3));
        // By its rhythm the special would be ready again in this fifth turn. That nothing is
        // played shows that the lock stops it as well as the unit's own ActionA.
        field.battle.StartTurn();
        Assert.Null(field.L().PlayAI().skillResult);
    }

    /// Six enemies: 40 of 100 with attack 30, 20 of 200 with attack 10, 20 of 50 with attack 20, a dead one, 40 of 200 with attack 30, and
    /// 20 of 50 with attack 10. Then come an empty place, another dead enemy, and another empty place. The first of equal ones counts.
    public static TheoryData<UnitAITargetSelector, int?> Selectors =>
        new()
        {
            { new UnitAITargetSelectorInOrder(), 0 },
            { new UnitAITargetSelectorLowestCurrentHp(), 1 },
            { new UnitAITargetSelectorHighestCurrentHp(), 0 },
            { new UnitAITargetSelectorLowestMaxHp(), 2 },
            { new UnitAITargetSelectorHighestMaxHp(), 1 },
            { new UnitAITargetSelectorLowestAtk(), 1 },
            { new UnitAITargetSelectorHighestAtk(), 0 },
            { new UnitAITargetSelectorFixedPosition2(), 2 },
            { new UnitAITargetSelectorFixedPosition3(), null },
            { new UnitAITargetSelectorDeadUnit(), 3 },
            { new UnitAITargetSelectorFreeSlot(), 6 },
        };

    /// <summary>
    /// The slots count from zero, and null means that no target is found. Three enemies have 20
    /// points left, in slots 1, 2 and 5, and the lowest current health yields slot 1.
    /// </summary>
    [Theory]
    [MemberData(nameof(Selectors))]
    public void A_selector_finds_its_target(UnitAITargetSelector selector, int? slot)
    {
        // Fighter takes health and attack. The unit in slot 3 has the highest values of both, 500
        // and 90, so it would win two of the rows if the dead were not passed over.
        var field = new Field(
            [Fighter()],
            [Fighter(100, 5), Fighter(20, 10), Fighter(50, 20), Fighter(500, 90), Fighter(200, 30), Fighter(50, 10), null, Fighter(), null]
        );
        // Bonuses count.
        field.Attach(field.R(0), Effect(AttackModifier, hard: 25, turns: 9));
        // This must happen before the losses: the unit has just 20 points of its own and would not
        // survive a loss of 180 without the bonus. With it, 20 of 200 are left.
        field.Attach(field.R(1), Effect(HpBuff, hard: 180, turns: 9));
        foreach (var (index, loss) in new[] { (0, 60), (1, 180), (2, 30), (3, 500), (4, 160), (5, 30), (7, 100) })
        {
            field.R(index).AddHp(-loss);
            field.R(index).DoNothingThisTurn();
        }
        // SelectTarget is given no unit, so the selector first has to be part of the AI of one.
        field.L().SetAI(Ai((UnitAIActionType.LaunchActionA, selector, null)));
        Assert.Same(slot == null ? null : field.right.unitSlots[slot.Value], selector.SelectTarget());
    }

    /// <summary>
    /// Slot 1 is wanted. The ban for its own side does not concern the opponent, so it is still
    /// found at first. Once opponents are banned, too, the search passes the dead unit in slot 2
    /// and comes round to slot 0. When that is banned as well, nobody is left and the result is
    /// null.
    /// </summary>
    [Fact]
    public void A_target_that_cannot_be_aimed_at_is_replaced_by_the_next()
    {
        var field = new Field([Fighter()], [Fighter(), Fighter(), Fighter()]);
        var selector = new UnitAITargetSelectorFixedPosition1();
        field.L().SetAI(Ai((UnitAIActionType.LaunchActionA, selector, null)));
        field.R(2).AddHp(-1000);
        field.Attach(field.R(1), Effect(PreventTargeting, hard: (int)UnitActionTargetSide.Self, turns: 3));
        Assert.Same(field.R(1).unitSlot, selector.SelectTarget());
        field.Attach(field.R(1), Effect(PreventTargeting, hard: (int)UnitActionTargetSide.Opponent, turns: 3));
        Assert.Same(field.R(0).unitSlot, selector.SelectTarget());
        field.Attach(field.R(0), Effect(PreventTargeting, hard: (int)UnitActionTargetSide.Both, turns: 3));
        Assert.Null(selector.SelectTarget());
    }

    /// <summary>
    /// Plays whole matches and compares all that they write. With a seed of 0 the token decides the
    /// course, so 12345 and 12346 differ. A fixed seed of 42 takes precedence over the token, and
    /// the two then give the same text.
    /// </summary>
    [Fact]
    public void The_same_token_gives_exactly_the_same_battle()
    {
        static string Tell(int token, int seed = 0)
        {
            var text = new StringWriter();
            var teams = TeamFile.Read("evening");
            teams.rules.fixedRandomSeedValue = seed;
            new Match(teams, new(text), token).Play();
            return text.ToString();
        }
        Assert.Equal(Tell(12345), Tell(12345));
        Assert.NotEqual(Tell(12345), Tell(12346));
        Assert.Equal(Tell(12345, 42), Tell(12346, 42));
    }

    /// <summary>
    /// Of 1000 draws, a chance of 25 should give about 250, and 30 more or fewer are accepted.
    /// Chances of 0 and 100 leave no room for luck and must be met exactly.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(25, 220, 280)]
    [InlineData(100, 1000, 1000)]
    public void A_random_condition_is_true_as_often_as_its_chance(int chance, int least, int most)
    {
        var condition = With<UnitAIConditionRandom>(chance);
        // The fixed seed makes the draws repeatable, so the test cannot fail by chance now and
        // then.
        RandomHelper.SetDetermenisticSeed(42);
        Assert.InRange(Enumerable.Range(0, 1000).Count(_ => condition.IsConditionValid(null)), least, most);
    }

    /// <summary>
    /// The friend has 50 points left and the healer all of its own, so the friend has the lowest
    /// health. A taunt or a marked enemy points to the other side, where this skill has no target.
    /// </summary>
    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void A_healer_heals_friends_although_it_is_taunted_or_an_enemy_is_marked(bool isTaunted, bool isMarked)
    {
        var heal = Skill(SkillType.ActionB, Effect(Heal, SkillEffectTarget.SelectedAlly, hard: 10));
        var field = new Field([Fighter(b: heal), Fighter()], [Fighter()]);
        field.battle.StartTurn();
        field.L(1).AddHp(-50);
        field.L().SetAI(Ai((UnitAIActionType.LaunchActionB, new UnitAITargetSelectorLowestCurrentHp(), null)));
        if (isTaunted)
            field.Attach(field.L(), Effect(Taunt, turns: 5), field.R());
        field.L().PlayAI(isMarked ? field.R().unitSlot : null);
        // 50 and the 10 of the heal: the skill was played, and on the friend.
        Assert.Equal(60, field.L(1).currentHp);
    }

    /// In auto mode a player may lock a skill to keep it for the right moment.
    [Fact]
    public void Auto_mode_does_not_use_locked_skills()
    {
        var field = new Field([Fighter()], [Fighter()]);
        field.battle.StartTurn();
        field.L().SetAI(Ai((UnitAIActionType.LaunchActionA, new UnitAITargetSelectorInOrder(), null)));
        // No rule uses the ultimate skill, so this lock must not keep the unit from its ActionA.
        field.L().LockSkillFromAI(SkillType.Ultimate);
        Assert.NotNull(field.L().PlayAI().skillResult);
        field.L().AddAllowedActions(1);
        field.L().LockSkillFromAI(SkillType.ActionA);
        var result = field.L().PlayAI();
        // With its one usable skill locked, the unit plays nothing but still counts as having
        // played. Otherwise the turn would wait for it.
        Assert.Null(result.skillResult);
        // The battle goes on without it.
        Assert.True(field.L().HasPlayed());
        // The lock is not final: after unlocking, the same rule finds its skill again.
        field.L().UnlockSkillFromAI(SkillType.ActionA);
        field.L().AddAllowedActions(2);
        Assert.NotNull(field.L().PlayAI().skillResult);
        // Nor does it wait for a unit that can do nothing.
        field.L().AddAllowedActions(1);
        field.Attach(field.L(), Effect(Stun, turns: 2));
        field.L().PlayAI();
        Assert.True(field.L().HasPlayed());
    }

    /// <summary>
    /// With three living units and no empty place there is no target at first. When the second unit
    /// falls, its place becomes free for the guest. An empty place comes before that of a fallen
    /// unit, as the selector test shows, where slot 6 is chosen although a dead unit lies in slot
    /// 3.
    /// </summary>
    [Fact]
    public void Without_an_empty_place_a_guest_is_called_to_that_of_a_fallen_friend()
    {
        var field = new Field([Fighter(b: Skill(SkillType.ActionB)), Fighter(), Fighter()], [Fighter()]);
        var selector = new UnitAITargetSelectorFreeSlot();
        field.L().SetAI(Ai((UnitAIActionType.LaunchActionB, selector, null)));
        Assert.Null(selector.SelectDefaultTarget());
        field.L(1).AddHp(-1000);
        Assert.Same(field.L(1).unitSlot, selector.SelectDefaultTarget());
    }

    /// <summary>
    /// Both ways must lead to the same skill object: PlayAI by a rule that names the action, and
    /// ForceAIPlaySkill by the type. Each side has four units, so that there is a third place to
    /// aim at on either.
    /// </summary>
    [Theory]
    [InlineData(UnitAIActionType.LaunchActionA, SkillType.ActionA)]
    [InlineData(UnitAIActionType.LaunchActionB, SkillType.ActionB)]
    [InlineData(UnitAIActionType.LaunchUltimate, SkillType.Ultimate)]
    [InlineData(UnitAIActionType.LaunchActionC, SkillType.ActionC)]
    [InlineData(UnitAIActionType.LaunchActionD, SkillType.ActionD)]
    [InlineData(UnitAIActionType.LaunchActionE, SkillType.ActionE)]
    public void Each_skill_can_be_chosen_by_a_rule_or_forced_by_a_script(UnitAIActionType rule, SkillType type)
    {
        static Skill Blow(SkillType type) => Skill(type, Effect(Damage, hard: 1));
        var config = Fighter(ultimate: Blow(SkillType.Ultimate));
        config.actionSkills =
        [
            .. new[] { SkillType.ActionA, SkillType.ActionB, SkillType.ActionC, SkillType.ActionD, SkillType.ActionE }.Select(Blow),
        ];
        var field = new Field([config, Fighter(), Fighter(), Fighter()], [Fighter(), Fighter(), Fighter(), Fighter()]);
        field.battle.StartTurn();
        field.L().SetAI(Ai((rule, new UnitAITargetSelectorInOrder(), null)));
        // For ActionA, ActionB and the ultimate skill, the others are put on a cooldown of 9 and
        // the wanted one on 0, so it has to be playable while nothing else is ready. For C, D and
        // E the cooldowns stay as they are.
        var skill = field.L().GetSkillFromType(type)!;
        // One skill is enough.
        if (type is SkillType.ActionA or SkillType.ActionB or SkillType.Ultimate)
            foreach (var other in config.actionSkills.Append(config.ultimateSkill))
                other!.currentCooldownValue = other == skill ? 0 : 9;
        Assert.Same(skill, field.L().PlayAI().skillResult!.skill);

        // A script needs no rule and names the target.
        field.L().SetAI(Ai());
        // The unit has already acted in this turn and needs another action for the forced skill.
        field.L().AddAllowedActions(1);
        // ActionB is aimed at the own side here and the others at the enemy. The third place is
        // one that the in-order selector would not pick, since it takes the first living unit.
        var chosen = (type == SkillType.ActionB ? field.left : field.right).unitSlots[2];
        var forced = field.L().ForceAIPlaySkill(type, chosen);
        Assert.Equal((skill, chosen), (forced.skillResult!.skill, forced.target));
    }

    /// The other will may strike once a turn, and begins to count anew in each.
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(50, 80, 120)]
    [InlineData(100, 200, 200)]
    public void Another_will_takes_over_as_often_as_its_chance(int chance, int least, int most)
    {
        // The enemy has enough health to outlive 200 strikes; without a living target there would
        // be no skill result to look into.
        var field = new Field([Fighter()], [Fighter(100_000)]);
        static UnitAI Striker() => Ai((UnitAIActionType.LaunchActionA, new UnitAITargetSelectorInOrder(), null));
        field.L().SetAI(Striker());
        var will = Striker();
        // Were this count not reset in each turn, the other AI could strike once in the whole
        // battle, and the rows for 50 and 100 would fail.
        will.actionList[0].perTurnLimitations = 1;
        field.battle.StartTurn();
        // The effect must outlast the 200 rounds of the loop, hence 999 turns. The chance is
        // passed as the dynamic value.
        field.Attach(field.L(), Effect(ForcedAI, dynamic: chance, turns: 999, ai: will));
        var forced = 0;
        for (var turn = 0; turn < 200; turn++)
        {
            // Both AIs strike with the same skill, so the effect noted in the result is what tells
            // them apart. At a chance of 50 about 100 of the 200 strikes are forced, and 20 more
            // or fewer are accepted.
            if (field.L().PlayAI().skillResult!.forcedActionSourceEffect is SkillEffectForcedAI)
                forced++;
            field.battle.EndTurn(field.left);
            field.battle.StartTurn();
            field.battle.EndTurn(field.right);
            // The first turn is started before the loop because the effect is attached within it,
            // so each pass ends by starting the next one.
            field.battle.StartTurn();
        }
        Assert.InRange(forced, least, most);
    }

    /// The unit has the first place and the given health, the others 0, 50 and 100.
    [Theory]
    [InlineData(10, SkillInfoFlags.None, 0)]
    [InlineData(10, SkillInfoFlags.CannotTargetSelf, 2)]
    [InlineData(90, SkillInfoFlags.None, 2)]
    [InlineData(90, SkillInfoFlags.CannotTargetOthers, 0)]
    public void A_healer_heals_only_whom_its_skill_allows(int health, SkillInfoFlags flags, int healed)
    {
        // With 10 points the healer is the weakest and picks itself, unless its skill forbids
        // that; then the unit with 50 is next. With 90 it picks the unit with 50, unless others
        // are forbidden. The unit with 0 is dead and is not chosen, although its number is the
        // lowest.
        var heal = Skill(SkillType.ActionB, Effect(Heal, SkillEffectTarget.SelectedAlly, hard: 1));
        heal.flags = flags;
        var field = new Field([Fighter(b: heal), Fighter(), Fighter(), Fighter()], [Fighter()]);
        // The units start with 100 points, so a wanted 10 becomes a loss of 90. The fourth unit is
        // left untouched.
        foreach (var (index, left) in new[] { (0, health), (1, 0), (2, 50) })
            field.L(index).AddHp(left - 100);
        field.L().SetAI(Ai((UnitAIActionType.LaunchActionB, new UnitAITargetSelectorLowestCurrentHp(), null)));
        field.battle.StartTurn();
        Assert.Same(field.L(healed).unitSlot, field.L().PlayAI().target);
    }

    /// The rules: a special skill once in the battle, one strike a turn below half of the health, and otherwise a rest.
    [Fact]
    public void Units_that_got_the_same_AI_follow_its_rules_independently()
    {
        // Both units get this one skill and the one AI object below, so a use counted in a shared
        // place would show: the second unit would then find the special already spent in the first
        // turn.
        var special = Skill(SkillType.ActionB, Effect(Heal, SkillEffectTarget.Self));
        var mind = Ai(
            (UnitAIActionType.LaunchActionB, new UnitAITargetSelectorSelf(), null),
            (UnitAIActionType.LaunchActionA, new UnitAITargetSelectorInOrder(), With<UnitAIConditionHpBelow>(50)),
            (UnitAIActionType.SkipTurn, new UnitAITargetSelectorSelf(), null)
        );
        mind.actionList[0].skill = special;
        mind.actionList[0].launchLimitations = 1;
        mind.actionList[1].perTurnLimitations = 1;
        var field = new Field([Fighter(), Fighter()], [Fighter(1000)]);
        foreach (var unit in new[] { field.L(0), field.L(1) })
        {
            // Their own AI does not matter while they are transformed.
            unit.SetAI(Ai());
            // The AI comes with the transformation, which lasts 9 turns and so covers the three
            // rounds played here.
            field.Attach(unit, Effect(Polymorph, turns: 9, unit: Fighter(100, 100, b: Hit()), ai: mind));
        }
        var told = new List<string>();
        for (var turn = 0; turn < 3; turn++)
        {
            field.battle.StartTurn();
            foreach (var unit in new[] { field.L(0), field.L(1) })
            {
                unit.AddAllowedActions(1);
                // In the first turn a unit has full health, so after the special the rule for the
                // strike fails and it rests. With 40 of 100 points it later strikes once, and the
                // limit for the turn leads to a rest again.
                for (var action = 0; action < 2; action++)
                    told.Add(
                        unit.PlayAI().skillResult?.skill is not { } used ? "rest"
                        : used.skillId == special.skillId ? "special"
                        : "strike"
                    );
                Assert.True(unit.HasPlayed());
                // The loss comes after both actions of the first turn, so that the strike begins
                // with the second.
                if (turn == 0)
                    unit.AddHp(-60);
            }
            field.battle.EndTurn(field.left);
            field.battle.StartTurn();
            field.battle.EndTurn(field.right);
        }
        // Two units with two actions in three turns give twelve words, in pairs by unit.
        Assert.Equal("special rest special rest strike rest strike rest strike rest strike rest", string.Join(' ', told));
    }

    /// The player has chosen a target, which the AI prefers.
    [Fact]
    public void A_taunt_by_a_hidden_unit_leaves_the_chosen_target()
    {
        // Three enemies keep the possible answers apart: the taunting unit is in slot 0, the
        // chosen one in slot 2, and slot 1 would be the next in order.
        var field = new Field([Fighter()], [Fighter(), Fighter(), Fighter()]);
        var (selector, chosen) = (new UnitAITargetSelectorInOrder(), field.R(2).unitSlot);
        field.L().SetAI(Ai((UnitAIActionType.LaunchActionA, selector, null)));
        field.Attach(field.L(), Effect(Taunt, turns: 3), field.R());
        // While the taunting unit can be aimed at, the taunt outweighs the player's choice.
        Assert.Same(field.R().unitSlot, selector.SelectTarget(chosen));
        field.Attach(field.R(), Effect(PreventTargeting, hard: (int)UnitActionTargetSide.Opponent, turns: 3));
        // Once it is hidden from opponents the taunt has no hold, and the choice counts again
        // before the order of the selector.
        Assert.Same(chosen, selector.SelectTarget(chosen));
    }
}
