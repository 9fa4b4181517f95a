using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Battle;

/// The scene in which battles are fought. Its runner waits for a <see cref="BattleLaunchConfig"/>.
static class BattleScene
{
    public static IEnumerable<SceneObject> Create() => Create(new BattleRunner());

    /// The same field for a battle that was logged.
    public static IEnumerable<SceneObject> CreateReplay() => Create(new BattleReplayRunner());

    static IEnumerable<SceneObject> Create(BattleRunner runner)
    {
        var cinematic = UltimateSkillCinematicController.Create(runner, out runner.ultimateSkillCinematicController);
        // Skills appear with the first turn, from a page that nothing before them draws.
        Pieces.Get("skill-attack", _ => { });
        var screens = SceneParts.Screens(out _);
        // Purse and profile have no place in a battle.
        screens.Find("Bar")?.SetActive(false);
        return [new SceneObject("Battle", runner, new BattleBackKey(runner)) { cinematic }, screens];
    }

    /// Pauses the battle, unless a script has the word.
    sealed class BattleBackKey(BattleRunner battle) : Component
    {
        bool IsScriptRunning() => battle.IsScriptRunning;

        protected override void OnStart()
        {
            if (SceneFieldManager.instance is not { } scenes)
                return;
            scenes.SceneReturn = () => battle.HumanController?.Hud.OnPauseButton();
            scenes.BlocksReturn += IsScriptRunning;
            WhenDestroyed(() => scenes.BlocksReturn -= IsScriptRunning);
        }
    }
}
