using Tarnwick.Engine;
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Onboarding;

/// The veil over a screen. From its first moment nothing below it can be pressed; it darkens once there is something to light up.
public sealed class FtueForceActionLayer : ForceActionLayerBase
{
    public required Canvas myCanvas;
    public required Button clickAnywhereButton;

    PointingHand? hand;

    public void InitWithUIConfig(UIForceActionConfig config)
    {
        Init(config);
        SetNoMaskVisible(true);
        clickAnywhereButton.owner.SetActive(config.clickAnywhere);
    }

    public void SetForceActionOverrideSorting(SortingLayer layer) => myCanvas.sortingLayer = layer;

    /// The hand leaves the last target and goes to this one.
    public void PointTo(SceneObject target, UIForceActionConfig config)
    {
        if (hand.IsAlive())
            hand.owner.DestroyNow();
        hand = PointTo(target);
        hand.shift = new(config.guide.arrowShiftX, config.guide.arrowShiftY);
        hand.owner.SetActive(false);
        if (config.guide.showArrow)
            Delay(() => hand.owner.SetActive(true), config.guide.arrowDelayInSeconds);
    }

    public static SceneObject Create()
    {
        var canvas = new Canvas
        {
            overrideSorting = true,
            sortingLayer = SortingLayer.AboveDefault,
            sortingOrder = 1,
        };
        var anywhere = Skin.Area("Anywhere", RectTransform.Fill(), static () => { });
        anywhere.SetActive(false);
        var layer = new FtueForceActionLayer
        {
            myCanvas = canvas,
            clickAnywhereButton = anywhere.Need<Button>(),
            defaultCharacterPrefab = Guide.Create,
            defaultTextBoxPrefab = SpeechBubble.Create,
        };
        var mask = Mask();
        mask.SetActive(false);
        return new("ForceAction", RectTransform.Fill(), canvas, new Image { color = Color.Clear }, layer) { mask, anywhere };
    }
}
