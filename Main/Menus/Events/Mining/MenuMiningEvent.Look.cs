/*
 * Builds the screen of a mine. The constructor creates the carousel, its points and the two
 * buttons, and ties the buttons to the methods that start battles; the template method then
 * arranges everything. The Levels object inside the carousel's container is filled later with one
 * entry for each battle. Both grounds and the cart are part of the tree, and Init shows those that
 * fit the mine.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Events;

public partial class MenuMiningEvent
{
    /// The distance between levels, so that neighbours are visible beside the large one.
    const float pageWidth = 458;

    readonly SceneObject ground = Skin.Ground("mine", true);
    readonly SceneObject field = Skin.Ground("clover-field", true);
    readonly SceneObject cart = Skin.Art("mine-cart", RectTransform.At(Anchor.LowerCenter, 610, 38, 270, 190));
    readonly SceneObject entriesContainer = new("Levels", RectTransform.Fill());
    readonly CarouselPoints points;
    public readonly CarouselView carouselView;
    readonly CostButton cost;
    public readonly CostButton instantFightButtonCost;

    MenuMiningEvent()
    {
        musicConfigAsset = new("music/event");
        increment = new([ReceivableSourceEnum.SOURCE_PLAYER_EVENT, ReceivableSourceEnum.INSTANT_REPLAY]);
        CarouselPoints.Create(Skin.Middle(240, 22, 0, 272), out points);
        carouselView = new()
        {
            container = new() { container = entriesContainer, space = 0 },
            points = points,
            // The level under "Battle" must not change while it is read.
            autoSwap = 0,
        };
        var place = Skin.Middle(380, 124, -110, 362);
        CostButton.Create("MINING_EVENT_ENTRY_LEVEL_TITLE", Tone.Honey, OnBattleButtonUnlocked, place, out cost, 52);
        // The callback given to Create starts the battle. A button in the state CAN_NOT_BUY gets
        // its own, which tells the player the reason instead.
        cost.states[(int)CostButton.State.CAN_NOT_BUY].onClick = OnBattleButtonLocked;
        cost.multiState!.button.isMain = true;
        place = Skin.Middle(204, 112, 198, 364);
        CostButton.Create("", Tone.Blue, OnInstantFightButton, place, out instantFightButtonCost, 54, icon: "sign-speed");
    }

    [Template("menu/MINING_EVENT_MENU")]
    static SceneObject Create()
    {
        var menu = new MenuMiningEvent();
        return new("Mine", RectTransform.Fill(), menu)
        {
            menu.ground,
            menu.field,
            Skin.Figure("tansy", RectTransform.At(Anchor.LowerCenter, -610, 54, 0, 0), 1),
            menu.cart,
            // Also catches swipes that begin between two levels.
            new SceneObject("Swipe", Skin.Middle(1400, 600, 0, -42), new Image { color = Color.Clear }, menu.carouselView)
            {
                // Levels lie 458 apart. The middle card, 480 wide, reaches 240 to the side, and a
                // neighbour shrunk to 0.76 begins at about 458 - 182 = 276, so a gap of 36
                // remains.
                new SceneObject("Window", Skin.Middle(pageWidth, 560), menu.carouselView.container) { menu.entriesContainer },
            },
            menu.points.owner,
            menu.cost.owner,
            menu.instantFightButtonCost.owner,
        };
    }
}
