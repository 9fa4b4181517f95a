using BattleLib;

namespace Tarnwick.Battles;

/// Plays a battle to its end, by AI or by a list of choices, and tells a listener of everything that happens.
public sealed class Match
{
    /// A battle that nobody can win is called off.
    public const int MostTurns = 200;

    readonly TeamFile teams;
    readonly Teller? teller;

    public readonly Battle battle;
    public readonly Player left;
    public readonly Player right;

    public int Actions { get; private set; }

    /// Everything is told as it happens, so the battle may write its reports anew each time.
    public Match(TeamFile teams, Teller? teller = null, int? token = null, bool reusesReports = true)
    {
        (this.teams, this.teller) = (teams, teller);
        battle = new() { ReusesReports = reusesReports };
        left = Create(teams.left);
        right = Create(teams.right);
        battle.Init(teams.rules, token ?? teams.token);
    }

    Player Create(List<UnitConfig?> units)
    {
        var player = battle.CreatePlayer();
        player.SetRequiredUltimateSkillEnergy(teams.gauge);
        foreach (var config in units)
        {
            var slot = player.CreateUnit(config?.Clone());
            slot.unit?.SetAI(teams.ais.GetValueOrDefault(config!)?.Clone() ?? DefaultAi());
        }
        return player;
    }

    /// The great skill when it is ready, help for who needs it, else the usual strike.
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

    public bool IsOver => left.GetAliveUnitsCount() == 0 || right.GetAliveUnitsCount() == 0;

    /// The side that won, or none when the battle was called off.
    public Player? Play()
    {
        battle.ApplyPassivesEffects(out var passives, [teams.leftBlessings, teams.rightBlessings]);
        foreach (var passive in passives)
            teller?.Tell($"Before the battle: {Teller.Name(passive.skill)}", passive);
        var choices = new Queue<(string Unit, SkillType Skill, string Target)>(teams.choices);
        while (!IsOver && battle.Turns <= MostTurns)
        {
            battle.StartTurn(out var start);
            var side = battle.currentPlayerTurn!;
            teller?.Heading($"Turn {battle.Turns}, {(side == left ? "left" : "right")} side");
            teller?.Tell("Start of turn", start);
            if (choices.Count > 0 && side == left)
                Choose(choices);
            else
                PlayByAi(side);
            if (IsOver)
                break;
            battle.EndTurn(side, out var end);
            teller?.Tell("End of turn", end!);
        }
        var winner =
            !IsOver ? null
            : left.GetAliveUnitsCount() > 0 ? left
            : right;
        var winnersSide = winner == left ? "left" : "right";
        teller?.Heading(winner == null ? $"Called off after {MostTurns} turns" : $"The {winnersSide} side wins in turn {battle.Turns}");
        return winner;
    }

    void PlayByAi(Player side)
    {
        foreach (var slot in side.unitSlots)
            for (var most = 10; most > 0 && slot.unit is { } unit && !unit.IsDead() && !unit.HasPlayed() && !IsOver; most--)
            {
                unit.PlayAI(out var result);
                Actions++;
                if (result.skillResult == null)
                    break;
                teller?.Tell(Teller.Use(slot, result.skillResult, result.target), result.skillResult);
                WelcomeSummons();
            }
    }

    readonly HashSet<Unit> welcomed = [];

    /// Passives reach whoever was called before the next unit acts.
    void WelcomeSummons()
    {
        foreach (var slot in left.unitSlots.Concat(right.unitSlots).ToList())
            if (slot.unit is { } unit && unit.IsSummon() && welcomed.Add(unit))
            {
                battle.ApplyPassiveOnSpecificUnit(out var passives, [slot]);
                foreach (var passive in passives)
                    teller?.Tell($"For {Teller.Name(slot)}: {Teller.Name(passive.skill)}", passive);
            }
    }

    /// One choice for each unit that can still act.
    void Choose(Queue<(string Unit, SkillType Skill, string Target)> choices)
    {
        while (!IsOver && choices.TryPeek(out var choice) && Find(choice.Unit)?.unit is { } unit && !unit.HasPlayed())
        {
            choices.Dequeue();
            var target = Find(choice.Target) ?? throw new FormatException($"Nobody is called \"{choice.Target}\"");
            unit.UseSkill(choice.Skill, target, out var result);
            Actions++;
            if (result != null)
                teller?.Tell(Teller.Use(unit.unitSlot, result, target), result);
            else
                teller?.Heading($"{choice.Unit} cannot use {choice.Skill} now");
        }
    }

    UnitSlot? Find(string name) => left.GetUnitSlots().Concat(right.GetUnitSlots()).FirstOrDefault(s => Teller.Name(s) == name);
}
