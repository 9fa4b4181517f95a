/*
 * Demonstrates effect types one by one in a small fixed battle and writes what happens. The table
 * of scenes gives the effect, whether Wren aims it at the wolf or at herself, and an optional
 * follow-up that makes the effect visible. Tell looks up the row, sets up a new Stage, adds what a
 * few types need beforehand, lets Wren use a skill with only this effect and then runs the
 * follow-up. Stage owns the battle and its five named slots, and passes the results to a Teller.
 */
using BattleLib;
using static BattleLib.SkillEffectTarget;
using static BattleLib.SkillEffectType;

namespace Tarnwick.Battles;

/// A short scene for each kind of effect: Wren applies it, and the next events show how it works.
public static class Showcase
{
    const bool Yes = true;

    /// <summary>
    /// Keep one row per type: Tell takes the first row that matches, so a second row of the same
    /// type would only repeat the first scene. Enum values are cast because the effect stores its
    /// values as floats. The order of the rows is the order of the output.
    /// </summary>
    static readonly (SkillEffectData Effect, bool AtWolf, Action<Stage>? Then)[] scenes =
    [
        AtWolf(null, Damage, dynamic: 1),
        AtWren(null, Heal, hard: 10),
        AtWren(WrenStrikes, AttackModifier, dynamic: 0.5f, turns: 2),
        AtWren(TurnsPass, Regen, hard: 5, turns: 2),
        AtWolf(TurnsPass, Poison, hard: 7, turns: 2),
        AtWren(null, Resurrect, RandomDeadAlly, hard: 30),
        AtWolf(WolfDecides, Taunt, turns: 2),
        AtWren(WolfStrikes, Shield, hard: 15, turns: 2),
        AtWolf(null, Drain, dynamic: 1, second: 0.5f),
        AtWolf(TurnsPass, Bomb, hard: 40, turns: 1),
        AtWren(null, HpBuff, hard: 20, turns: 2),
        AtWren(null, Energize, hard: 1, second: 1, turns: 1),
        AtWolf(WolfDecides, Stun, turns: 2),
        AtWolf(WrenStrikes, ReceivedDamageModifier, second: 0.5f, turns: 2),
        AtWolf(null, Assist, hard: 0.5f),
        AtWolf(WolfDecides, LockActions, hard: (int)UnitActionTargetSide.Both, turns: 2),
        AtWolf(WolfStrikes, CategoryChanceModifier, hard: (int)SkillEffectCategory.Instant, second: -1, turns: 2),
        AtWren(WolfStrikes, CategoryResistanceModifier, hard: (int)SkillEffectCategory.Instant, second: 1, turns: 2),
        AtWolf(WolfStrikes, EffectTypeChanceModifier, hard: (int)Damage, second: -1, turns: 2),
        AtWren(WolfStrikes, EffectTypeResistanceModifier, hard: (int)Damage, second: 1, turns: 2),
        AtWren(WolfStrikes, Undying, hard: 60, turns: 2),
        AtWolf(null, DispelCategory, hard: (int)SkillEffectCategory.Buff, dynamic: 1),
        AtWolf(null, DispelType, hard: (int)SkillEffectCategory.Buff, second: (int)Regen, dynamic: 1),
        AtWren(WolfStrikes, Counter, hard: (int)UnitActionTargetSide.Opponent, second: 1, turns: 2, linked: Strike()),
        AtWren(WolfStrikes, CounterEffectType, hard: (int)Damage, second: 1, turns: 2, linked: Strike()),
        AtWren(WrenStrikes, AddEffects, hard: (int)SkillType.ActionA, turns: 2, linked: Strike("Second blow")),
        AtWolf(WolfStrikes, Polymorph, turns: 2, guest: Yes),
        AtWren(CrowFalls, SteppedPassive, hard: 0.2f, turns: 3),
        AtWren(WolfDecides, PreventTargeting, OtherAllyExceptSender, hard: (int)UnitActionTargetSide.Opponent, turns: 2),
        AtWolf(WolfDecides, ForcedAI, dynamic: 100, turns: 2, guest: Yes),
        AtWren(WolfStrikes, ReactionOnCondition, hard: 1, turns: 2, linked: Strike(), when: SkillEffectConditionType.sourceUnitRace),
        AtWren(WrenStrikes, InflictedDamageModifier, dynamic: 1.5f, hard: 10, turns: 2),
        AtWren(PipFalls, LaunchSkillOnAllyDeath, turns: 2, linked: Strike()),
        AtWren(WrenStrikes, StatBoostOnAllyCount, hard: 10, turns: 2),
        AtWren(TildaHeals, ReceivedHealModifier, second: 1, turns: 2),
        AtWren(CrowFalls, LaunchSkillOnEnemyDeath, turns: 2, linked: Cheer()),
        AtWolf(TildaDecides, ReverseTaunt, OtherAllyExceptSender, turns: 2),
        AtWolf(TurnsPass, Burn, hard: 7, turns: 2),
        AtWren(null, GaugeModifier, hard: 5),
        AtWren(WrenStrikes, GaugeBuff, hard: 1, second: 2, dynamic: (int)UnitActionTargetSide.Both, turns: 2),
        AtWren(WolfStrikes, DodgeAll, hard: 1, second: 1, turns: 2),
        AtWolf(WolfStrikes, Fear, second: 1, turns: 2),
        AtWolf(null, Steal, hard: 1, second: (int)SkillEffectCategory.Buff),
        AtWren(null, Invocation, FreeOrDeathAllyRandomSlot, hard: 60, dynamic: 10, guest: Yes),
        AtWolf(WrenStrikes, Freeze, second: 50, turns: 2),
        AtWren(
            WrenStrikes,
            StatChangeOnUnitCount,
            hard: 5,
            second: (int)(SkillEffectUnitCountRule.aliveUnit | SkillEffectUnitCountRule.bothSides),
            turns: 2
        ),
        AtWren(WrenStrikes, StatChangeOnBlessingBattleCount, hard: 5, turns: 2),
        AtWren(WrenStrikes, StatChangeOnBlessingRarityCount, hard: 5, second: 1, turns: 2),
        AtWolf(WrenStrikes, ReceivedDamageModifierOnCurrentEnemyCount, second: 0.5f, turns: 2),
    ];

    /// <summary>
    /// Read from the table, so a new row shows up here and in the full output without further
    /// changes.
    /// </summary>
    public static IReadOnlyCollection<SkillEffectType> Types => [.. scenes.Select(scene => scene.Effect.type)];

    public static void Tell(TextWriter output)
    {
        foreach (var type in Types)
            Tell(type, output);
    }

    /// <summary>
    /// Plays one scene on its own stage, so damage and effects on the units of one scene do not
    /// reach the next. A type without a row makes First throw.
    /// </summary>
    public static void Tell(SkillEffectType type, TextWriter output)
    {
        var (effect, atWolf, then) = scenes.First(scene => scene.Effect.type == type);
        var stage = new Stage(output);
        output.WriteLine(type);
        // Pip enters with 20 hit points, so this takes the last of them and gives RandomDeadAlly
        // somebody to bring back.
        if (type == Resurrect)
            stage.pip.unit!.AddHp(-20);
        // These effects need something to take away. The wolf gets a Regen in the Buff category
        // for three turns, which matches both the category and the type that the rows name.
        if (type is DispelCategory or DispelType or Steal)
            stage.wolf.unit!.AttachSkillEffect(
                new SkillEffectRegen(new(SkillEffectCategory.Buff, Self, Regen, 3, duration: 3), stage.wolf, stage.wolf)
            );
        // The blessing object itself is dropped; what counts is what its constructor does with the
        // effect, so this must come before the effect is used.
        if (type == StatChangeOnBlessingBattleCount)
            _ = new Blessing(new(9, [effect]), battleCount: 4);
        // The side is Both because the same skill is aimed at Wren in some scenes and at the wolf
        // in others.
        var skill = new Skill(5, [effect])
        {
            skillType = SkillType.ActionB,
            targetSide = UnitActionTargetSide.Both,
            clientRef = type,
        };
        stage.Use(stage.wren, skill, atWolf ? stage.wolf : stage.wren);
        // Scenes without a follow-up show their effect in the use itself, as Damage and Heal do.
        then?.Invoke(stage);
    }

    /// <summary>
    /// No turn passes first, so Wren strikes in the same turn in which she applied the effect.
    /// </summary>
    static void WrenStrikes(Stage stage) => stage.Use(stage.wren, stage.StrikeOf(stage.wren), stage.wolf);

    /// <summary>
    /// The crow's 20 hit points equal Wren's attack of 20, and a strike is worth the full attack,
    /// so one blow is meant to be enough.
    /// </summary>
    static void CrowFalls(Stage stage) => stage.Use(stage.wren, stage.StrikeOf(stage.wren), stage.crow);

    /// <summary>
    /// The target is SelectedAlly, as the default Self would heal Tilda. Wren has lost 30 hit
    /// points at the start, so the heal has room.
    /// </summary>
    static void TildaHeals(Stage stage) => stage.Use(stage.tilda, Cheer(SelectedAlly), stage.wren);

    /// <summary>
    /// Left alone, Tilda's AI would go for the crow with its 20 hit points, so another choice shows
    /// the effect.
    /// </summary>
    static void TildaDecides(Stage stage) => stage.Decide(stage.tilda);

    /// <summary>
    /// The turn has to pass to the wolf's side before it strikes, which also lets the start and end
    /// of turns act on the effect.
    /// </summary>
    static void WolfStrikes(Stage stage)
    {
        stage.PassTurn();
        stage.Use(stage.wolf, stage.StrikeOf(stage.wolf), stage.wren);
    }

    /// <summary>
    /// The wolf's attack of 20 equals Pip's 20 hit points, so he falls and triggers what waits for
    /// the death of an ally.
    /// </summary>
    static void PipFalls(Stage stage)
    {
        stage.PassTurn();
        stage.Use(stage.wolf, stage.StrikeOf(stage.wolf), stage.pip);
    }

    /// <summary>
    /// The wolf's AI looks for the lowest hit points, which would be Pip with 20. Being unable to
    /// act, or choosing somebody else, shows the effect.
    /// </summary>
    static void WolfDecides(Stage stage)
    {
        stage.PassTurn();
        stage.Decide(stage.wolf);
    }

    /// <summary>
    /// Passing twice plays the end and start of a turn for both sides, so an effect that ticks on
    /// either side gets its moment.
    /// </summary>
    static void TurnsPass(Stage stage)
    {
        stage.PassTurn();
        stage.PassTurn();
    }

    /// <summary>
    /// Deals exactly the attack of whoever uses it. It is the ActionA skill of the fighters and
    /// also serves as a linked skill, where another name tells the two apart in the output.
    /// </summary>
    static Skill Strike(string name = "Strike") =>
        new(1, [new(SkillEffectCategory.Instant, SelectedEnnemy, Damage, dynamicValue: 1, dynamicStat: Stats.Attack)])
        {
            skillType = SkillType.ActionA,
            targetSide = UnitActionTargetSide.Opponent,
            clientRef = name,
        };

    /// <summary>
    /// Heals a fixed 5 hit points. As a linked skill it keeps the target Self, so it helps the unit
    /// that launches it.
    /// </summary>
    static Skill Cheer(SkillEffectTarget target = Self) =>
        new(2, [new(SkillEffectCategory.Instant, target, Heal, hardValue: 5)])
        {
            skillType = SkillType.ActionB,
            targetSide = UnitActionTargetSide.Self,
            clientRef = "Cheer",
        };

    /// <summary>
    /// Builds a row of the table; AtWolf uses it too. The category is Buff in both cases, also for
    /// harmful effects, and dynamic values refer to the attack.
    /// </summary>
    static (SkillEffectData, bool, Action<Stage>?) AtWren(
        Action<Stage>? then,
        SkillEffectType type,
        SkillEffectTarget target = Self,
        float hard = 0,
        float dynamic = 0,
        float second = 0,
        int turns = 0,
        Skill? linked = null,
        bool guest = false,
        SkillEffectConditionType? when = null
    )
    {
        var effect = new SkillEffectData(
            SkillEffectCategory.Buff,
            target,
            type,
            hard,
            dynamic,
            Stats.Attack,
            secondaryValue: second,
            duration: turns,
            linkedSkill: linked
        );
        // The value is the race of the wolf and the crow, so the condition is about them and not
        // about Wren's side.
        if (when != null)
            effect.triggerConditions = [new() { conditionType = when.Value, conditionValue = Stage.Beast }];
        if (guest)
        {
            // The guest goes for the highest hit points while the fighters go for the lowest, so
            // its AI can be recognised by its choice of target.
            effect.linkedUnitConfig = Stage.Fighter("Guest", 50, 50);
            effect.linkedUnitAI = Stage.Ai(new UnitAITargetSelectorHighestCurrentHp());
        }
        return (effect, false, then);
    }

    /// <summary>
    /// Differs from AtWren in the default target and in the second item, which tells Tell to aim
    /// the skill at the wolf.
    /// </summary>
    static (SkillEffectData, bool, Action<Stage>?) AtWolf(
        Action<Stage>? then,
        SkillEffectType type,
        SkillEffectTarget target = SelectedEnnemy,
        float hard = 0,
        float dynamic = 0,
        float second = 0,
        int turns = 0,
        bool guest = false
    ) => AtWren(then, type, target, hard, dynamic, second, turns, null, guest) with { Item2 = true };

    /// Wren (hurt), Tilda and little Pip with a free place beside them, against the wolf and a crow. The AI of all of them chooses the
    /// weakest target.
    sealed class Stage
    {
        /// <summary>
        /// The race mask of the right side; the left side has 1, so the two share no bit.
        /// </summary>
        public const int Beast = 2;

        public readonly UnitSlot wren;
        public readonly UnitSlot tilda;
        public readonly UnitSlot pip;
        public readonly UnitSlot wolf;
        public readonly UnitSlot crow;
        readonly Battle battle = new();
        readonly Teller teller;

        /// <summary>
        /// The order matters: the units and the blessing counts are in place before Init, and the
        /// first turn is started before anybody acts. Wren is hurt last, going from 100 to 70 hit
        /// points.
        /// </summary>
        public Stage(TextWriter output)
        {
            teller = new(output);
            var (left, right) = (battle.CreatePlayer(), battle.CreatePlayer());
            // Reads the local variable right to choose the race, so a fighter's side alone decides
            // whether it is a beast.
            UnitSlot Enter(Player side, string name, float hp, float attack)
            {
                var slot = side.CreateUnit(Fighter(name, hp, attack, side == right ? (uint)Beast : 1));
                slot.unit!.SetAI(Ai(new UnitAITargetSelectorLowestCurrentHp()));
                return slot;
            }
            wren = Enter(left, "Wren", 100, 20);
            tilda = Enter(left, "Tilda", 100, 10);
            pip = Enter(left, "Pip", 20, 10);
            wolf = Enter(right, "Wolf", 100, 20);
            crow = Enter(right, "Crow", 20, 10);
            // The empty place on the left, which Invocation can fill.
            left.CreateUnit(null);
            // Needed by the scene of StatChangeOnBlessingRarityCount; without it there would be no
            // count to build on.
            left.blessingrarityCount = [0, 3];
            battle.Init(new(), 42);
            battle.StartTurn();
            wren.unit!.AddHp(-30);
        }

        /// <summary>
        /// Hit points are given twice so that the fighter starts unhurt. The strike comes first,
        /// followed by an empty second slot.
        /// </summary>
        public static UnitConfig Fighter(string name, float hp, float attack, uint race = 1) =>
            new()
            {
                nameReference = name,
                baseStats = new(hp, attack, hp),
                raceMask = race,
                classMask = 1,
                actionSkills = [Strike(), null],
                passiveSkills = [null],
            };

        /// <summary>
        /// One action is enough here: only its choice of target differs between the AIs.
        /// </summary>
        public static UnitAI Ai(UnitAITargetSelector selector)
        {
            var (ai, action) = (new UnitAI(), new UnitAIAction());
            action.SetTargetSelector(selector);
            ai.AddAction(action);
            return ai;
        }

        /// <summary>
        /// Asks the unit for its skill instead of making a new one, so the strike is the one that
        /// the unit holds at this moment. The slot must hold a unit.
        /// </summary>
        public Skill StrikeOf(UnitSlot slot) => slot.unit!.GetSkillFromType(SkillType.ActionA)!;

        /// <summary>
        /// Adds an allowed action before the use, because a scene can let Wren act twice in one
        /// turn: first to apply the effect, then to strike.
        /// </summary>
        public void Use(UnitSlot slot, Skill skill, UnitSlot target)
        {
            battle.StartAction();
            slot.unit!.AddAllowedActions(1);
            slot.unit.UseSkill(skill, target, out var result);
            Tell(slot, target, result);
        }

        /// <summary>
        /// Leaves skill and target to the AI and adds no allowed action, so effects that stop the
        /// unit remain visible.
        /// </summary>
        public void Decide(UnitSlot slot)
        {
            var result = slot.unit!.PlayAI();
            Tell(slot, result.target, result.skillResult);
        }

        /// <summary>
        /// A missing result means that nothing was used, and gets a line of its own so that the
        /// scene does not end in silence.
        /// </summary>
        void Tell(UnitSlot slot, UnitSlot? target, SkillResult? result)
        {
            if (result == null)
                teller.Heading($"  {Teller.Name(slot)} can do nothing");
            else
                teller.Tell(Teller.Use(slot, result, target), result);
        }

        /// <summary>
        /// Ends the running turn before it starts the next one and tells both results, so the text
        /// keeps the order of events. It needs a current player, which the constructor provides by
        /// starting the first turn.
        /// </summary>
        public void PassTurn()
        {
            var end = battle.EndTurn(battle.currentPlayerTurn!);
            teller.Tell("End of turn", end!);
            var start = battle.StartTurn();
            teller.Tell("Start of turn", start);
        }
    }
}
