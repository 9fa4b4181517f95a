/*
 * Fights battles without a display, in two ways. Fight and the first Play run a battle record
 * through BattleRunnerInstant, with its scripts and blessings. The second Play sets two bare teams
 * against each other and drives the turns itself, using the rules built here from the world's
 * battle configuration. Both ways take a seed and report an Outcome.
 */
using BattleLib;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Content.Builder.World;

/// Plays a battle of the world many times, as auto mode would in the game.
sealed class Arena(GameDataManager world)
{
    /// Longer battles count as lost.
    const int MostTurns = 60;

    /// <param name="Left">The remaining health of the enemies, as a share of 1.</param>
    public readonly record struct Outcome(bool Won, int Turns, int Fallen, double Left = 0);

    /// <summary>
    /// Read when the arena is created, so the world needs its defaultBattleConfig by then.
    /// </summary>
    readonly BattleConfig rules = new()
    {
        elementalModifierGrid = world.defaultBattleConfig!.GetElementalModifiers(),
        effectsPriority = world.defaultBattleConfig.effectsPriority,
        incompatibleEffects = world.defaultBattleConfig.GetEffectsOpposition(),
        ultimateEnergyOnDeathForPlayer = GameConstants.ultimateSkillPointPerDeath,
        ultimateEnergyOnDeathForOpponents = GameConstants.ultimateSkillPointPerKill,
    };

    /// The result if the player leaves everything to automatic play.
    public BattleRunnerInstant Fight(InstantBattleLaunchConfig battle, out BattleExecutionResult result)
    {
        // This changes the caller's object.
        battle.hasAutoTarget = true;
        var runner = new BattleRunnerInstant();
        runner.LoadBattle(battle, world.defaultBattleConfig!);
        runner.ExecuteBattle(out result);
        return runner;
    }

    /// With the battle's scripts.
    public Outcome Play(IReadOnlyList<PlayableUnitConfig> team, BattleData battle, int seed, List<BlessingData>? blessings = null)
    {
        var runner = Fight(
            new()
            {
                battle = battle,
                playerUnitList = team,
                blessings = blessings ?? [],
                battleToken = seed,
            },
            out var result
        );
        // Side 0 is the player and side 1 the enemies. Empty slots are dropped here. Health below
        // zero counts as none in the share, so that one enemy's overkill does not hide what the
        // others have left.
        var enemies = runner.GetPlayers()[1].GetUnitSlotList().Select(s => s.unit).OfType<Unit>().ToList();
        return new(
            result.victory,
            runner.Battle.Turns,
            runner.GetPlayers()[0].GetUnitSlotList().Count(s => s.unit?.IsDead() == true),
            result.victory ? 0 : enemies.Sum(e => Math.Max(0, e.currentHp)) / enemies.Sum(e => e.GetTotalStats().hp)
        );
    }

    /// <summary>
    /// Left keeps its default of 0 here, even after a loss.
    /// </summary>
    public Outcome Play(IEnumerable<AbstractUnitConfig?> heroes, IEnumerable<AbstractUnitConfig?> enemies, int seed)
    {
        var battle = new Battle { ReusesReports = true };
        var (own, other) = (Enter(battle, heroes), Enter(battle, enemies));
        battle.Init(rules, seed);
        battle.ApplyPassivesEffects([
            [],
            [],
        ]);
        // Kept across turns, so that the own side strikes one enemy until it is dead.
        UnitSlot? target = null;
        while (own.HasAliveUnit() && other.HasAliveUnit() && battle.Turns <= MostTurns)
        {
            battle.StartTurn();
            var side = battle.currentPlayerTurn!;
            // A unit may act several times before it counts as played. The limit of ten ends the
            // loop if that never happens.
            foreach (var slot in side.unitSlots)
                for (var most = 10; most > 0 && slot.unit is { } unit && !unit.IsDead() && !unit.HasPlayed(); most--)
                {
                    if (!own.HasAliveUnit() || !other.HasAliveUnit())
                        break;
                    // True without a target, with an emptied slot or with a dead unit. Then the
                    // first living enemy in slot order is next.
                    if (target?.unit?.IsDead() != false)
                        target = other.unitSlots.Find(s => s.unit?.IsDead() == false);
                    var result = unit.PlayAI(side == own ? target : null);
                    if (result.skillResult == null)
                        break;
                }
            battle.EndTurn(side);
        }
        // Running out of turns leaves enemies alive and so counts as lost. If both sides die
        // together, it is a win.
        return new(!other.HasAliveUnit(), battle.Turns, own.unitSlots.Count(s => s.unit?.IsDead() == true));
    }

    /// <summary>
    /// A null unit leaves an empty slot, which gets no AI. The rest is filled up with empty slots
    /// to the full team size.
    /// </summary>
    static Player Enter(Battle battle, IEnumerable<AbstractUnitConfig?> units)
    {
        var player = battle.CreatePlayer();
        player.ultimateSkillGaugeSize = GameConstants.ultimateSkillGaugeSize;
        foreach (var unit in units)
            player.CreateUnit(unit?.GenerateBattleLibUnitConfig()).unit?.SetAI(unit!.CreateUnitAI() ?? UnitAIFactory.CreateUnitAI(null));
        while (player.unitSlots.Count < GameConstants.maxUnitsPerTeam)
            player.CreateUnit(null);
        return player;
    }
}
