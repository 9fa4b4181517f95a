using Tarnwick.Engine;
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Onboarding;

/// The veil over a screen. From its first moment nothing below it can be pressed; it darkens once there is something to light up.
public sealed class FtueForceActionLayer : ForceActionLayerBase
{
    public readonly Canvas myCanvas = new()
    {
        overrideSorting = true,
        sortingLayer = SortingLayer.AboveDefault,
        sortingOrder = 1,
    };
    public readonly SceneObject clickAnywhereButton = Skin.Area("Anywhere", RectTransform.Fill(), static () => { }).Hidden();

    PointingHand? hand;

    public void InitWithUIConfig(UIForceActionConfig config)
    {
        Init(config);
        SetNoMaskVisible(true);
        clickAnywhereButton.SetActive(config.clickAnywhere);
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
        var layer = new FtueForceActionLayer();
        return new("ForceAction", RectTransform.Fill(), layer.myCanvas, new Image { color = Color.Clear }, layer)
        {
            Mask().Hidden(),
            layer.clickAnywhereButton,
        };
    }
}
