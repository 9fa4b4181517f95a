/*
 * Sets up a Battle from a team file in the constructor and runs it in Play: passive skills first,
 * then turns until a side has no living unit or the limit is reached. The left side follows the
 * listed choices as long as there are any, and otherwise the AI acts. Results go to the teller, if
 * there is one, right after they are made. A match holds the state of a single battle, so a
 * further battle needs a new Match.
 */
using BattleLib;

namespace Tarnwick.Battles;

/// Plays a battle to its end, by AI or by a list of choices, and reports each event to a teller.
public sealed class Match
{
    /// A battle without a winner ends after so many turns.
    public const int MostTurns = 200;

    readonly TeamFile teams;
    readonly Teller? teller;

    public readonly Battle battle;
    public readonly Player left;
    public readonly Player right;

    /// <summary>
    /// Counts each attempt to act, including those where the AI finds no skill or a choice is
    /// refused.
    /// </summary>
    public int Actions { get; private set; }

    /// Reports are printed immediately, so the battle may reuse its report objects.
    public Match(TeamFile teams, Teller? teller = null, int? token = null, bool reusesReports = true)
    {
        (this.teams, this.teller) = (teams, teller);
        battle = new() { ReusesReports = reusesReports };
        left = Create(teams.left);
        right = Create(teams.right);
        // Init comes after both teams are in place. A token from the caller takes precedence over
        // the one in the file.
        battle.Init(teams.rules, token ?? teams.token);
    }

    Player Create(List<UnitConfig?> units)
    {
        var player = battle.CreatePlayer();
        player.ultimateSkillGaugeSize = teams.gauge;
        foreach (var config in units)
        {
            // The battle works on a copy, so cooldowns and other changes stay out of the team
            // file, which can serve for further matches. A null config still creates a slot, so an
            // empty place keeps its position.
            var slot = player.CreateUnit(config?.Clone());
            // The AI is looked up by the config from the file, as the copy is not a key. For an
            // empty place, slot.unit is null and the argument is not evaluated, so no null key is
            // looked up.
            slot.unit?.SetAI(teams.ais.GetValueOrDefault(config!)?.Clone() ?? DefaultAi());
        }
        return player;
    }

    /// The ultimate when it is ready, otherwise the second skill on the weakest target, otherwise the first skill.
    public static UnitAI DefaultAi()
    {
        var ai = new UnitAI();
        Add(UnitAIActionType.LaunchUltimate, new UnitAITargetSelectorRandom(), new UnitAIConditionUltimateGaugeFull());
        Add(UnitAIActionType.LaunchActionB, new UnitAITargetSelectorLowestCurrentHp());
        Add(UnitAIActionType.LaunchActionA, new UnitAITargetSelectorRandom());
        return ai;

        void Add(UnitAIActionType type, UnitAITargetSelector selector, UnitAICondition? condition = null)
        {
            var action = new UnitAIAction();
            action.actionType = type;
            action.SetTargetSelector(selector);
            if (condition != null)
                action.AddCondition(condition);
            ai.AddAction(action);
        }
    }

    public bool IsOver => !left.HasAliveUnit() || !right.HasAliveUnit();

    /// Returns the side that won, or null if there was no winner.
    public Player? Play()
    {
        var passives = battle.ApplyPassivesEffects([teams.leftBlessings, teams.rightBlessings]);
        foreach (var passive in passives)
            teller?.Tell($"Before the battle: {Teller.Name(passive.skill)}", passive);
        // The queue is a copy, so taking choices out leaves the list of the team file whole.
        var choices = new Queue<(string Unit, SkillType Skill, string Target)>(teams.choices);
        while (!IsOver && battle.Turns <= MostTurns)
        {
            var start = battle.StartTurn();
            var side = battle.currentPlayerTurn!;
            teller?.Heading($"Turn {battle.Turns}, {(side == left ? "left" : "right")} side");
            teller?.Tell("Start of turn", start);
            if (choices.Count > 0 && side == left)
                Choose(choices);
            else
                PlayByAi(side);
            // Once a side has fallen, the turn is not ended, so no end-of-turn effects come after
            // the victory.
            if (IsOver)
                break;
            var end = battle.EndTurn(side);
            teller?.Tell("End of turn", end!);
        }
        var winner =
            !IsOver ? null
            : left.HasAliveUnit() ? left
            : right;
        var winnersSide = winner == left ? "left" : "right";
        teller?.Heading(winner == null ? $"Called off after {MostTurns} turns" : $"The {winnersSide} side wins in turn {battle.Turns}");
        return winner;
    }

    void PlayByAi(Player side)
    {
        // The unit is read anew before each try, because a skill may have replaced or killed it.
        // The limit of ten keeps a unit that never counts as having played from holding up the
        // battle.
        foreach (var slot in side.unitSlots)
            for (var most = 10; most > 0 && slot.unit is { } unit && !unit.IsDead() && !unit.HasPlayed() && !IsOver; most--)
            {
                var result = unit.PlayAI();
                Actions++;
                if (result.skillResult == null)
                    break;
                teller?.Tell(Teller.Use(slot, result.skillResult, result.target), result.skillResult);
                WelcomeSummons();
            }
    }

    readonly HashSet<Unit> welcomed = [];

    /// The passive skills of a summoned unit apply before the next unit acts.
    void WelcomeSummons()
    {
        // Add returns false for a unit that is already in the set, so its passive skills apply
        // once although this runs after each skill of the AI.
        foreach (var side in battle.players)
        foreach (var slot in side.unitSlots)
            if (slot.unit is { } unit && unit.IsSummon() && welcomed.Add(unit))
            {
                var passives = battle.ApplyPassiveOnSpecificUnit([slot]);
                foreach (var passive in passives)
                    teller?.Tell($"For {Teller.Name(slot)}: {Teller.Name(passive.skill)}", passive);
            }
    }

    /// Carries out one choice for each unit that can still act.
    void Choose(Queue<(string Unit, SkillType Skill, string Target)> choices)
    {
        // The choice is only peeked at first. If its unit has already played, it stays in the
        // queue for a later turn of the left side.
        while (!IsOver && choices.TryPeek(out var choice) && Find(choice.Unit)?.unit is { } unit && !unit.HasPlayed())
        {
            choices.Dequeue();
            var target = Find(choice.Target) ?? throw new FormatException($"No unit is called \"{choice.Target}\"");
            unit.UseSkill(choice.Skill, target, out var result);
            Actions++;
            // A refused skill gives no result, but its choice is used up all the same.
            if (result != null)
                teller?.Tell(Teller.Use(unit.unitSlot, result, target), result);
            else
                teller?.Heading($"{choice.Unit} cannot use {choice.Skill} now");
        }
    }

    /// <summary>
    /// The names compared are those the teller prints, so choices must use the same ones. Left
    /// slots are searched before right ones.
    /// </summary>
    UnitSlot? Find(string name) => left.GetUnitSlots().Concat(right.GetUnitSlots()).FirstOrDefault(s => Teller.Name(s) == name);
}
