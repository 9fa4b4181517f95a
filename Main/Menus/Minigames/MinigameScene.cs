/*
 * Builds the shared frame of the little games and opens the way into it. Register binds scene
 * names to the methods that build them: "Minigame" is the frame, the other names are rooms.
 * StartMinigame leaves the menus for the frame, and its callback then hands the chosen game to the
 * manager that Create has made.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Minigames.Rooms;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Minigames;

/// The scene that all little games share: back button, title and manager. Rooms are additional scenes.
static class MinigameScene
{
    public static void Register()
    {
        Scenes.Register("Minigame", Create);
        Scenes.Register("minigames/bedroom", Bedroom.Create);
        Scenes.Register("minigames/kitchen", Kitchen.Create);
        // Key and class differ here: "minigames/temple" builds the night sky, so a lookup has to
        // go by the key.
        Scenes.Register("minigames/temple", NightSky.Create);
    }

    static IEnumerable<SceneObject> Create()
    {
        var manager = new MinigameManager();
        manager.titleMinigame.raycastTarget = false;
        var screens = SceneParts.Screens(out var containers);
        screens.Find("Bar")?.Active = false;
        containers.menus.Add(
            new SceneObject("Frame", RectTransform.Fill())
            {
                Skin.Art(
                    "shade-top",
                    new()
                    {
                        anchorMin = new(0, 1),
                        anchorMax = new(1, 1),
                        pivot = new(0.5f, 1),
                        sizeDelta = new(0, 130),
                    }
                ),
                Skin.Text(manager.titleMinigame, RectTransform.At(Anchor.UpperCenter, 0, -18, 1200, 72)),
                manager.backButton,
            }
        );
        // The manager is looked up only when the return happens; if there is none by then, nothing
        // is closed.
        SceneFieldManager.instance.SceneReturn = () => MinigameManager.instance?.Close();
        return [manager.baseCamera, new SceneObject("Minigame", manager, manager.minigameController), screens];
    }
}

public static class WayToMinigame
{
    extension(SceneFieldManager scenes)
    {
        public void StartMinigame(MinigameData minigame, bool showVictoryScreen)
        {
            Navigation.NeedWayHome();
            // The launch waits in the callback because the manager must exist before it can be
            // given a game.
            scenes.LeaveMenus(new("Minigame"), SceneType.MINIGAME, () =>
                MinigameManager.instance!.LaunchMinigame(minigame, showVictoryScreen)
            );
        }
    }
}
