using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Crusher;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Core;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Main.Shop;

/// A hat can be crushed into five gems. Crushing costs 100 gold, however many are crushed at once.
public sealed class CrusherTests : OnlineGame
{
    protected override SmallWorld.More More =>
        new(
            """
            {
                "gear hat": { "id": 30, "conversion": { "type": "CRUSH", "item": "hard", "amount": 5 } }, "gear rock": { "id": 31 },
                "conversion costs prices": { "costsPerType": [["100 gold"], []] },
            }
            """,
            Game: "\"conversionCosts\": \"prices\""
        );

    [Fact]
    public void The_slider_sets_how_many_are_crushed()
    {
        EnterGame();
        Give(12, "hat");
        Give(1, "rock");
        Navigation.BasicMenuOpen(ScreenType.CRUSH_MACHINE_MENU);
        Until(() => Navigation.CurrentMenu is MenuCrushMachine && SceneFieldManager.instance.fading!.IsInStandBy());
        var hat = GameDataManager.Current!.names.Find<ItemData>("hat")!;
        var popup = Navigation.OpenPopup<CrushMachinePopup>(new CrushMachineNavigationData(hat))!;
        popup.OnSliderChange(0);
        popup.OnCrushButton();
        Assert.Same(popup, Navigation.ActivePopup);
        popup.OnSliderChange(7);
        Assert.Equal("35 | 12 | 0 | 12 | CRUSH | 100", popup.owner.Words());
        var gold = Gold;
        popup.OnCrushButton();
        Popup<CrushMachineConfirmPopup>()?.OnOkButton();
        Until(() => !popup.IsAlive() && NetworkHelper.instance.IsIdle);
        var info = UserInfo.Get();
        Assert.Equal((5, 35), (hat.GetQuantity(), info.CurrencyManager.GetCurrency(CurrencyEnum.HARD)));
        Assert.Equal(gold - 100, Gold);
    }
}
