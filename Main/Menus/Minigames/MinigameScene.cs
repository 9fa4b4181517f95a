using Tarnwick.Engine;
using Tarnwick.Main.Menus.Minigames.Rooms;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Minigames;

/// What all little games share: the way back, the title, and whoever keeps count of what was done. The rooms are scenes beside it.
static class MinigameScene
{
    public static void Register()
    {
        Scenes.Register("Minigame", Create);
        Scenes.Register("minigames/bedroom", Bedroom.Create);
        Scenes.Register("minigames/kitchen", Kitchen.Create);
        Scenes.Register("minigames/temple", NightSky.Create);
    }

    static IEnumerable<SceneObject> Create()
    {
        var camera = SceneParts.MainCamera();
        var screens = SceneParts.Screens(out var containers);
        screens.Find("Bar")?.SetActive(false);
        var title = Skin.Words("", 50);
        title.raycastTarget = false;
        var back = Skin.Button("", Tone.Blue, () => MinigameManager.instance?.Close(), Skin.At(24, 12, 96, 88), 52, "sign-back");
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
                Skin.Text(title, RectTransform.At(Anchor.UpperCenter, 0, -18, 1200, 72)),
                back,
            }
        );
        var controller = new MinigameController();
        if (SceneFieldManager.instance is { } scenes)
            scenes.SceneReturn = () => MinigameManager.instance?.Close();
        return
        [
            camera,
            new SceneObject(
                "Minigame",
                new MinigameManager
                {
                    baseCamera = camera,
                    backButton = back,
                    minigameController = controller,
                    titleMinigame = title,
                },
                controller
            ),
            screens,
        ];
    }
}
