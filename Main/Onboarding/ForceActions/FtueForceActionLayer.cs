using Tarnwick.Engine;
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Onboarding;

/// The layer over a screen. It blocks presses at once, and becomes dark when there is a target.
public sealed class FtueForceActionLayer : ForceActionLayerBase
{
    public readonly Canvas myCanvas = new()
    {
        overrideSorting = true,
        sortingLayer = SortingLayer.AboveDefault,
        sortingOrder = 1,
    };
    public readonly SceneObject clickAnywhereButton = Skin.Area("Anywhere", RectTransform.Fill(), static () => { }).Hidden();

    /// What the hand points at when a press anywhere counts.
    readonly SceneObject middle = new("Middle", Skin.Middle(160, 160));

    PointingHand? hand;

    public void InitWithUIConfig(UIForceActionConfig config)
    {
        Init(config);
        SetNoMaskVisible(true);
        clickAnywhereButton.Active = config.clickAnywhere;
    }

    public void SetForceActionOverrideSorting(SortingLayer layer) => myCanvas.sortingLayer = layer;

    /// Moves the hand to another target.
    public void PointTo(SceneObject target, UIForceActionConfig config)
    {
        if (hand.IsAlive())
            hand.owner.DestroyNow();
        hand = PointTo(config.clickAnywhere ? middle : target);
        hand.shift = new(config.guide.arrowShiftX, config.guide.arrowShiftY);
        hand.owner.Active = false;
        if (config.guide.showArrow)
            Delay(() => hand.owner.Active = true, config.guide.arrowDelayInSeconds);
    }

    public static SceneObject Create()
    {
        var layer = new FtueForceActionLayer();
        return new("ForceAction", RectTransform.Fill(), layer.myCanvas, new Image { color = Color.Clear }, layer)
        {
            Mask().Hidden(),
            layer.clickAnywhereButton,
            layer.middle,
        };
    }
}

public static class LayerOverMenus
{
    extension(MenuManager menus)
    {
        /// The dark layer for a forced action.
        public FtueForceActionLayer DisplayForceActionLayer()
        {
            var layer = FtueForceActionLayer.Create();
            menus.owner.Add(layer);
            return layer.Need<FtueForceActionLayer>();
        }
    }
}
