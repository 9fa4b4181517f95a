using Tarnwick.Client;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Tests.Client;
using Xunit;

namespace Tarnwick.Tests.Main.Shop;

/// A market with an offer that pops up on each visit of the home screen.
public sealed class OfferPopupTests : SmallMarket
{
    protected override void Publish(string revision) =>
        SmallWorld.Publish(
            Path.Combine(folder, "published"),
            "0ffe50ffe50f",
            SmallWorld.Heroes,
            SmallWorld
                .Stalls.Replace("\"starts\":", "\"shopPopups\": \"popups\", \"starts\":")
                .Replace(
                    "\"prefabs\": [{}], \"maxPull\": 2",
                    "\"prefabs\": [{ \"available\": \"shop/popup-offer\", \"soldOut\": \"shop/popup-offer-sold\" }]"
                ),
            """{ "popups popups": { "popups": [{ "kind": "offer popup", "id": "fresh", "cd": 0, "offers": ["bread"] }] } }"""
        );

    bool HasOffer()
    {
        Frames(30);
        Until(() => !ScreenInterruptionManager.instance.IsRunning || Popup<PopupPromo>() != null);
        return Popup<PopupPromo>() != null;
    }

    void ComeHomeFromHeroes(Action? meanwhile = null)
    {
        Navigation.BasicMenuOpen(ScreenType.UNIT_LIST);
        Frames(60);
        meanwhile?.Invoke();
        SceneFieldManager.instance.OnReturnButton();
        Frames(60);
    }

    [Fact]
    public void Nothing_is_offered_between_two_pieces_of_the_story()
    {
        EnterGame();
        Assert.True(HasOffer());
        HearOut();
        ComeHomeFromHeroes(() => NotificationManager.Post(new BattleCompletedNotification(3, 1), true));
        Assert.False(HasOffer());
        ComeHomeFromHeroes();
        Assert.True(HasOffer());
    }

    [Fact]
    public void An_offer_that_was_seen_pauses_for_its_time()
    {
        EnterGame();
        GameDataManager.Current!.shopPopups.popups[0].cd = 60;
        Assert.True(HasOffer());
        HearOut();
        ComeHomeFromHeroes();
        Assert.False(HasOffer());
        server.Services.Clock.Offset += TimeSpan.FromMinutes(61);
        TimeSyncManager.Update(server.Services.Clock.Milliseconds);
        ComeHomeFromHeroes();
        Assert.True(HasOffer());
    }
}
