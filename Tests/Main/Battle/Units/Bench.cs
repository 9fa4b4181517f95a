using System.Runtime.CompilerServices;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Records;
using Unit = Tarnwick.Main.Battle.Unit;

namespace Tarnwick.Tests.Main.Fights;

/// A real battle without menus and server, whose units are controlled by tests and exhibits.
public sealed class Bench
{
    public const float Step = 1 / 60f;

    public readonly BattleRunner runner;

    /// The units in the order in which they finished their actions.
    public readonly List<Unit> finished = [];

    public Bench(
        IReadOnlyList<PlayableUnitConfig?> heroes,
        IReadOnlyList<BattleData.Enemy> foes,
        int token = 1,
        string stage = "",
        List<List<BlessingData>>? blessings = null,
        params BattleScriptData[] scripts
    )
    {
        var battle = new BattleData
        {
            battleSceneRef = new(stage),
            battleScripts = [.. scripts],
            enemy1 = At(0),
            enemy2 = At(1),
            enemy3 = At(2),
            enemy4 = At(3),
        };
        foreach (var root in BattleScene.Create())
            Scenes.Active.Add(root);
        runner = BattleRunner.Instance!;
        runner.OnUnitActionFinishedEvent += finished.Add;
        runner.LoadBattle(new(battle, heroes, token, () => true, blessingsList: blessings) { offlineMode = true, disableRecord = true });

        BattleData.Enemy At(int place) => foes.ElementAtOrDefault(place) ?? new();
    }

    public IEnumerable<Unit> Units =>
        runner.GetPlayers().SelectMany(p => p.GetUnitList()).Select(s => s.unitOnSpot).Where(u => u.IsAlive())!;

    public Unit Hero(int index = 0) => runner.GetPlayers()[0].GetUnitList()[index].unitOnSpot!;

    public Unit Foe(int index = 0) => runner.GetPlayers()[1].GetUnitList()[index].unitOnSpot!;

    /// The opening is over, and the first hero can act.
    public bool WaitsForOrder =>
        runner.HumanController?.SelectedUnit is { } unit && unit.IsAlive() && unit.IsIdle() && unit.Activity == UnitActivity.Waiting;

    /// All units are idle, and no effects are waiting to be shown.
    public bool IsStill => Units.All(u => u.IsIdleOrDeath() && u.Activity == UnitActivity.Waiting && !u.HasDelayedEffectsInQueue());

    /// Runs the game frame by frame.
    public static void Until(Func<bool> condition, float seconds = 30, [CallerArgumentExpression(nameof(condition))] string name = "")
    {
        for (var passed = 0f; !condition(); passed += Step)
        {
            if (passed > seconds)
                throw new InvalidOperationException($"Waited in vain for {name}");
            World.Frame(Step);
            Pace.Keep();
        }
    }

    /// Lets a unit use a skill, even if it has already acted in this turn.
    public void Act(Unit who, SkillType type, Unit at)
    {
        if (who.HasPlayed())
            who.BattleLibUnit.AddAllowedActions(1 - who.BattleLibUnit.nbAllowedActionsThisTurn);
        if (who.BattleLibUnit.GetSkillFromType(type) is { } skill)
            skill.currentCooldownValue = 0;
        who.UseSkill(type, at.SlotSelecter);
    }

    /// Describes what each unit is doing, to explain why a battle is stuck.
    public string Explain() =>
        string.Join(
            "; ",
            Units.Select(u =>
                $"{u.UnitConfig.GetUnitData()!.unitNameReference} {u.CurrentState} {u.GetVisibleHP():0} {u.Activity}{(u.HasDelayedEffectsInQueue() ? " has effects to show" : "")}{(u.IsStillAssisted() ? " waits for help" : "")}{(u.WillCounter() ? " will counter" : "")}"
            )
        );
}
