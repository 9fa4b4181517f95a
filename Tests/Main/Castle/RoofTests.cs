/*
 * Walks through all rooms of a castle with a single floor and checks that the roof appears only
 * after the last one. The rooms are the upper path through the attic: two chests, then the chest
 * that ends the floor.
 */
using Tarnwick.Main.Menus.Castle;
using Tarnwick.Main.UI;
using Xunit;

namespace Tarnwick.Tests.Main.Castle;

/// A castle with one floor that contains only chests.
public sealed class RoofTests : CastleGame
{
    protected override string Floors => "\"attic\"";

    [Fact]
    public void On_the_last_floor_the_way_ends_at_the_roof()
    {
        EnterGame();
        Open();
        foreach (var (column, cell) in new[] { (1, 1), (2, 1), (3, 1) })
        {
            // Checked before each room, so neither the first nor the second chest may bring the
            // roof.
            Assert.False(Menu!.roof!.Active);
            Until(() => Menu!.CanInteract);
            Tap(Room(column, cell));
            Until(() => Popup<CastleCellDetailPopup>() != null);
            Popup<CastleCellDetailPopup>()!.OnPressGoButton();
            Until(() => Popup<PopupResultRewards>() != null);
            Popup<PopupResultRewards>()!.Close();
            Frames(100);
        }
        Assert.True(Menu!.roof!.Active);
    }
}
