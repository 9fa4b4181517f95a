/*
 * Builds the two covers that lie over the scenes: the curtain for transitions and the layer shown
 * while waiting for the server. Both use the same sorting layer, where the curtain has the higher
 * order and so covers the waiting sign. Curtain hands its parts to a FadingTransition, which the
 * caller receives to run the fading.
 */
using Tarnwick.Client;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// What lies over all scenes.
static partial class SceneParts
{
    /// Covers the screen while screens and scenes change.
    public static SceneObject Curtain(out FadingTransition fading)
    {
        // Both start fully transparent. The cloth is no target for the pointer, so blocking input
        // is left to the shield.
        Image cloth = new() { color = Color.Clear, raycastTarget = false },
            shield = new() { color = Color.Clear };
        var layer = new Canvas { overrideSorting = true };
        var text = new SceneObject(
            "Hint",
            RectTransform.At(Anchor.LowerCenter, 0, 80, 1400, 70),
            Skin.Words("", 40),
            new RandomText("LOADING_HINT_", 8, "LOADING_TEXT") { isWanted = () => UserInfo.Get().Guidance.AreFirstStepsDone },
            new TextDotsAnimation()
        );
        text.Active = false;
        AnimatedTransitionConfig[] looks =
        [
            AnimatedTransitionConfig.Create("things/starlight", Color.White),
            AnimatedTransitionConfig.Create("things/curtain", Skin.Plum),
            AnimatedTransitionConfig.Create("things/page", Skin.Cream),
        ];
        // The last look has no picture and a greatest alpha of 0. It is added here and not to the
        // list above, because the code below reads the curtain of each look in that list.
        fading = new()
        {
            image = cloth,
            shield = shield,
            layer = layer,
            textObject = text,
            animatedConfigs = [.. looks, new() { maxAlpha = 0 }],
        };
        var made = new SceneObject("Curtain", new Canvas { sortingLayer = SortingLayer.AboveAll, sortingOrder = 10 }, fading)
        {
            new SceneObject("Cloth", RectTransform.Fill(), layer, cloth),
            new SceneObject("Shield", RectTransform.Fill(), shield),
            looks.Select(l => l.curtain!.owner),
            text,
        };
        // Loading starts once the curtains are part of the object built above.
        foreach (var look in looks)
            look.curtain!.Load();
        return made;
    }

    /// Shown while the player waits for the server.
    public static SceneObject LoadingLayer() =>
        new(
            "Loading",
            new Canvas { sortingLayer = SortingLayer.AboveAll, sortingOrder = 5 },
            new NetworkLoadingLayer(),
            new Image { color = Color.Clear }
        )
        {
            new SceneObject("Wait", RectTransform.Fill(), new Image { color = Skin.Night.WithAlpha(0.45f) }) { TurningPage.Create() },
        };
}
