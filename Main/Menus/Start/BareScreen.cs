using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Start;

/// A screen for the time before there is any content. It only needs the fonts and texts that are built into the program.
static class BareScreen
{
    /// The object with the texts. The game brings its own, so remove this one before the game starts.
    public static SceneObject Texts()
    {
        var texts = new SceneObject("Texts", new TextProvider { defaultLoca = StartTexts.Read() });
        Scenes.Active.Add(texts);
        return texts;
    }

    /// Stays until the next scene is loaded.
    public static void Show(string name, params ReadOnlySpan<SceneObject?> parts)
    {
        Scenes.Active.Add(SceneParts.MainCamera());
        Scenes.Active.Add(
            new SceneObject(name, new Canvas { sortingLayer = SortingLayer.AboveAll, sortingOrder = 20 })
            {
                new SceneObject("Night", RectTransform.Fill(), new Image { color = Skin.Night }),
            }.With(parts)
        );
    }
}
