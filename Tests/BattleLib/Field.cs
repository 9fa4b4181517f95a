/*
 * Builds a two-sided battle that is ready to play and gives tests short calls to drive it. The
 * static factories make effects, skills, unit configs and AIs, which go into the constructor's two
 * teams or into Attach. The constructor fills both players and then initialises the battle. After
 * that, tests reach units through L and R and act on them with Use, Attach and PassRound, which
 * all work on the same live battle.
 */
using BattleLib;
using Xunit;
using static BattleLib.SkillEffectTarget;

namespace Tarnwick.Tests.Battles;

/// A small battle for tests, with short ways to create records, skills and units.
sealed class Field
{
    public readonly Battle battle = new();
    public readonly Player left;
    public readonly Player right;

    /// <summary>
    /// Both teams are filled before Init runs, left first, so the left player is always the first
    /// one created. Omitting token gives every test the same value, 42.
    /// </summary>
    public Field(UnitConfig?[] leftTeam, UnitConfig?[] rightTeam, int token = 42, BattleConfig? config = null)
    {
        left = battle.CreatePlayer();
        foreach (var unit in leftTeam)
            left.CreateUnit(unit);
        right = battle.CreatePlayer();
        foreach (var unit in rightTeam)
            right.CreateUnit(unit);
        battle.Init(config ?? new(), token);
    }

    /// <summary>
    /// The index is a slot position, not a count of living units. The "!" only silences the
    /// compiler, so an empty slot still yields null.
    /// </summary>
    public Unit L(int slot = 0) => left.GetUnitSlots()[slot].unit!;

    public Unit R(int slot = 0) => right.GetUnitSlots()[slot].unit!;

    public static SkillEffectData Effect(
        SkillEffectType type,
        SkillEffectTarget target = SelectedEnnemy,
        float hard = 0,
        float dynamic = 0,
        Stats stat = Stats.Attack,
        float second = 0,
        int turns = 0,
        int chance = 100,
        bool flag = false,
        SkillEffectFlags flags = SkillEffectFlags.None,
        SkillEffectCategory category = SkillEffectCategory.Other,
        Skill? linked = null,
        Source from = Source.Sender,
        UnitConfig? unit = null,
        UnitAI? ai = null
    ) =>
        new(category, target, type, hard, dynamic, stat, from, second, turns, flags, linked, boolValue: flag, probabilty: chance)
        {
            linkedUnitConfig = unit,
            linkedUnitAI = ai,
        };

    /// <summary>
    /// The first argument follows from the type alone, so two skills of one type on a unit share
    /// it. Only ActionA and ActionB give ultimate energy.
    /// </summary>
    public static Skill Skill(SkillType type, params SkillEffectData[] effects) =>
        new(100 + (int)type, effects)
        {
            skillType = type,
            targetSide = UnitActionTargetSide.ActionDefault,
            ultimateSkillEnergyGain = type is SkillType.ActionA or SkillType.ActionB ? 1 : 0,
        };

    public static Skill Hit(float factor = 1) => Skill(SkillType.ActionA, Effect(SkillEffectType.Damage, dynamic: factor));

    public static UnitConfig Fighter(
        float hp = 100,
        float attack = 20,
        Skill? a = null,
        Skill? b = null,
        Skill? ultimate = null,
        Skill? passive = null,
        uint classes = 1,
        string name = ""
    )
    {
        // hp is passed twice: Fighter(50) yields new(50, 20, 50). Leaving out a gives a plain Hit,
        // while leaving out b or passive keeps a null entry in its array.
        var config = new UnitConfig
        {
            baseStats = new(hp, attack, hp),
            ultimateSkill = ultimate,
            actionSkills = [a ?? Hit(), b],
            passiveSkills = [passive],
            classMask = classes,
            raceMask = 1,
            nameReference = name,
        };
        config.SortPassiveSkills();
        return config;
    }

    /// Attaches an effect as a skill would, without chance. By default it comes from a friend, if there is one.
    public SkillEffectResult? Attach(Unit holder, SkillEffectData data, Unit? sender = null)
    {
        // The sender is the given unit, else the first other unit on the holder's side, else the
        // holder. With units in slots 0 and 1, Attach(L(0), data) comes from slot 1.
        var from = sender?.unitSlot ?? holder.player.unitSlots.Find(s => s.unit != null && s.unit != holder) ?? holder.unitSlot;
        return holder.AttachSkillEffect(SkillEffectBuilder.Build(data, from, holder.unitSlot)!);
    }

    public SkillResult Use(Unit unit, Unit at, SkillType type = SkillType.ActionA)
    {
        // Fails the test early on a second action in one turn. Turns are not started here, so the
        // caller does that.
        Assert.False(unit.HasPlayed(), "This unit has already acted in this turn");
        unit.UseSkill(type, at.unitSlot, out var result);
        return result!;
    }

    /// Both sides start and end a turn without acting.
    public void PassRound()
    {
        for (var i = 0; i < 2; i++)
        {
            // currentPlayerTurn is read after StartTurn on each pass, so EndTurn receives the side
            // whose turn is open. Call this between turns.
            battle.StartTurn();
            battle.EndTurn(battle.currentPlayerTurn!);
        }
    }

    public static UnitAI Ai(params (UnitAIActionType Type, UnitAITargetSelector Selector, UnitAICondition? Condition)[] actions)
    {
        var ai = new UnitAI();
        foreach (var (type, selector, condition) in actions)
        {
            var action = new UnitAIAction();
            action.actionType = type;
            action.SetTargetSelector(selector);
            // A null condition is skipped, leaving the action without one.
            if (condition != null)
                action.AddCondition(condition);
            ai.AddAction(action);
        }
        return ai;
    }
}
