using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Events;

public partial class MenuMiningEvent
{
    /// From one level to the next, so that neighbours stand beside the large one.
    const float pageWidth = 458;

    [Template("menu/MINING_EVENT_MENU")]
    static SceneObject Create()
    {
        MenuMiningEvent menu = null!;
        var strip = new SceneObject("Levels", RectTransform.Fill());
        var pages = new CarouselContainer { container = strip, space = 0 };
        var row = CarouselPoints.Create(Skin.Middle(240, 22, 0, 272), out var points);
        var view = new CarouselView
        {
            container = pages,
            points = points,
            autoSwap = 0,
        };
        SceneObject fight = CostButton.Create(
                "MINING_EVENT_ENTRY_LEVEL_TITLE",
                Tone.Honey,
                () => menu.OnBattleButtonUnlocked(),
                Skin.Middle(380, 124, -110, 362),
                out var cost,
                52
            ),
            atOnce = CostButton.Create(
                "",
                Tone.Blue,
                () => menu.OnInstantFightButton(),
                Skin.Middle(204, 112, 198, 364),
                out var instantCost,
                54,
                icon: "sign-speed-2"
            );
        cost.states[(int)CostButton.State.CAN_NOT_BUY].onClick = () => menu.OnBattleButtonLocked();
        menu = new()
        {
            entriesContainer = strip,
            carouselView = view,
            cost = cost,
            instantFightButtonCost = instantCost,
        };
        return new("Mine", RectTransform.Fill(), menu)
        {
            Skin.Ground("mine", true),
            Skin.Figure("tansy", RectTransform.At(Anchor.LowerCenter, -610, 54, 0, 0), 1),
            Skin.Art("mine-cart", RectTransform.At(Anchor.LowerCenter, 610, 38, 270, 190)),
            // Between two levels the finger finds the row, too.
            new SceneObject("Swipe", Skin.Middle(1400, 600, 0, -42), new Image { color = Color.Clear }, view)
            {
                new SceneObject("Window", Skin.Middle(pageWidth, 560), pages) { strip },
            },
            row,
            fight,
            atOnce,
        };
    }
}
