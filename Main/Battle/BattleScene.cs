using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// Creates the battle scene. The runner waits for <see cref="BattleRunner.LoadBattle"/>.
static class BattleScene
{
    public static IEnumerable<SceneObject> Create() => Create(new BattleRunner());

    /// The scene for a replay of a logged battle.
    public static IEnumerable<SceneObject> CreateReplay() => Create(new BattleReplayRunner());

    static IEnumerable<SceneObject> Create(BattleRunner runner)
    {
        var cinematic = UltimateSkillCinematicController.Create(runner, out runner.ultimateSkillCinematicController);
        // Loads the texture page of the skill buttons, which are first needed in the first turn.
        Pieces.Get("skill-attack", _ => { });
        var screens = SceneParts.Screens(out _);
        // The bar with currencies and profile is hidden in battles.
        screens.Find("Bar")?.Active = false;
        return [new SceneObject("Battle", runner, new BattleBackKey(runner)) { cinematic }, screens];
    }

    /// The back key pauses the battle, unless a script is running.
    sealed class BattleBackKey(BattleRunner battle) : Component
    {
        bool IsScriptRunning() => battle.IsScriptRunning;

        protected override void OnStart()
        {
            var scenes = SceneFieldManager.instance;
            scenes.SceneReturn = () => battle.HumanController?.Hud.OnPauseButton();
            scenes.BlocksReturn += IsScriptRunning;
            WhenDestroyed(() => scenes.BlocksReturn -= IsScriptRunning);
        }
    }
}

public static class WaysToBattle
{
    extension(SceneFieldManager scenes)
    {
        /// Opens the scene of a battle.
        public void StartBattle(BattleLaunchConfig config, bool needOneOnHistory)
        {
            if (needOneOnHistory)
                Navigation.NeedWayHome();
            Navigation.TakeWayOfShortcut();
            scenes.LeaveMenus(new("Battle"), SceneType.BATTLE, () => BattleRunner.Instance!.LoadBattle(config));
        }

        public void WatchBattle(BattleRecord log) =>
            scenes.LeaveMenus(new("Replay"), SceneType.BATTLE, () => ((BattleReplayRunner)BattleRunner.Instance!).Watch(log));
    }
}
