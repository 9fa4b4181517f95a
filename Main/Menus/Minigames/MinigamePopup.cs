/*
 * Shows the picture and title of a newly unlocked game in a popup. Create builds the window around
 * an empty label and image, and Init later fills both from the game carried by the navigation
 * data.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Minigames;

/// <summary>
/// Carries the game to the popup. The caller chooses the scene type, while the screen type is fixed
/// to the one for unlocked games.
/// </summary>
public sealed class MinigameNavigationLayerData(SceneType sceneType, MinigameData minigameData)
    : NavigationLayerData(sceneType, ScreenType.MINIGAME_UNLOCK)
{
    public readonly MinigameData minigameData = minigameData;
}

/// Announces a newly unlocked game.
public sealed class MinigamePopup : BasePopup
{
    readonly Label minigameTitle = Skin.Print("", 44, smallest: 28);
    readonly LoadedImage minigameImage = LoadedImage.CreateLarge(RectTransform.Fill());

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        // The popup has to be opened with MinigameNavigationLayerData; other navigation data makes
        // this cast throw.
        var minigame = ((MinigameNavigationLayerData)navigationData).minigameData;
        minigameTitle.text = TextProvider.GetText(minigame.minigameTitle);
        minigameImage.LoadIcon(minigame.minigameImageRepresentation);
    }

    [Template("popup/MINIGAME_UNLOCK")]
    static SceneObject Create()
    {
        // The popup comes first because its own label and image are placed in the tree below. Init
        // can then change what is shown without searching for them.
        var popup = new MinigamePopup();
        return new("NewGame", RectTransform.Fill(), popup)
        {
            new SceneObject("Rays", Skin.Middle(1300, 1300, 0, -20), new Piece("rays") { raycastTarget = false }, new SlowTurn()),
            Skin.Window("Paper", Skin.Middle(720, 540, 0, -20), Skin.Words(TextProvider.GetText("MINIGAME_UNLOCKED"), 46))
                .With(
                    Skin.Framed(Skin.Middle(600, 341, 0, -20), popup.minigameImage.owner),
                    Skin.Text(popup.minigameTitle, Skin.Middle(620, 70, 0, 204))
                ),
            Skin.CloseButton("BUTTON_OK", Tone.Green, Skin.Middle(380, 112, 0, 346), 54),
        };
    }
}
