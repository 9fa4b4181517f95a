/*
 * Checks the gold that towers gather while time passes: how it grows, how adverts double it, how
 * it is collected into a limited purse and what happens when the server fails. The tests enter the
 * game, move the clock with Later, open the popup with Open and boost it with Watch. They then
 * compare Shown, the amount held by the towers, with the gold in the game and on the server. Time
 * that passes between these steps counts, so the order of the calls decides the expected sums.
 */
using Tarnwick.Client;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Core;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Main.Home;

/// One unlocked tower makes 120 gold an hour.
public sealed class IdleTests : OnlineGame
{
    /// <summary>
    /// The tests rely on three things here: the purse holds 1000 gold at the first level, the won
    /// battle gives one tower, and WICK is a hero whom the guest does not start with.
    /// </summary>
    protected override void Publish(string revision) =>
        SmallWorld.Publish(
            Path.Combine(folder, "published"),
            "1d1e1d1e1d1e",
            SmallWorld.Heroes,
            """
            {
                "game tarnwick": {
                    "playerLevelJson": { "list": [{ "id": 1, "currenciesMax": { "1": 1000 } }] }, "unitLevelingCostJson": { "list": [["1 gold"]] }, "unitUpgradingCostJson": { "list": [{ "quantity": 1 }] }, "starts": ["guest"], "idleMediationAdsPlacementId": { "androidAdId": "towers" },
                    "idleModeJson": { "list": [{ "id": 1, "loots": [{ "itemType": 1, "itemId": 1, "quantity": 120, "timeUnit": "PER_HOUR" }] }] },
                },
                "start guest": { "heroes": [{ "unitData": "dorabel" }], "wonBattles": ["tower"] }, "hero wick": { "id": 8, "nameLoca": "WICK" },
                "battle tower": { "id": 11, "nodeType": "CASTLE", "enemy1": { "unit": "gnaw" } },
                "region kettledown": { "id": 2, "battles": ["battle tower"], "bossBattleSequenceIds": ["battle tower"] },
                "region list story": { "regions": ["kettledown"] }, "game mode normal": { "mode": "NORMAL", "regions": "story" },
            }
            """
        );

    /// <summary>
    /// Takes minutes instead of a TimeSpan, as the sums below are reckoned at 2 gold a minute.
    /// </summary>
    void Later(double minutes) => Later(TimeSpan.FromMinutes(minutes));

    /// <summary>
    /// Goes through the handler of the home button and gives the popup some frames to appear. A
    /// popup that failed to open is returned as null and only noticed when the caller uses it.
    /// </summary>
    IdlePopup Open()
    {
        // There are no adverts during the first steps.
        UserHelper.FinishFtue(true);
        new Homepage().OnIdleButton();
        Frames(60);
        return Popup<IdlePopup>()!;
    }

    /// <summary>
    /// Read from the manager and not from the popup, so it also works while no popup is open.
    /// Without rewards the sum is 0.
    /// </summary>
    static long Shown => UserInfo.Get().IdleManager.GetRewards().Sum(r => r.quantity);

    /// Watches an advert to its end, or closes it early.
    void Watch(IdlePopup popup, bool toTheEnd = true)
    {
        // Adverts are loaded in advance.
        Until(() => AdsManager.instance.IsAdsReady("towers"));
        popup.AdsButton();
        Assert.True(AdsManager.instance.IsAdPlaying);
        if (!toTheEnd)
            robot.Wait(0.5f).Press("ADS_CARD_LEAVE");
        // The reward of an advert is settled with the server, so callers may read rates and timers
        // only after both have come to rest.
        Until(() => !AdsManager.instance.IsAdPlaying && NetworkHelper.instance.IsIdle);
        Assert.False(robot.Sees("NO_AD_ERROR"));
        Frames(60);
    }

    [Fact]
    public void The_shown_amount_is_collected_and_an_advert_doubles_the_production()
    {
        EnterGame();
        Later(30.5);
        var popup = Open();
        // Half an hour at 120 an hour makes 60, and the odd half minute adds nothing. The text
        // goes on with the unit of time, so only its first four characters are compared.
        Assert.Equal((60, "+120"), (Shown, popup.rates[CurrencyEnum.GOLD].text[..4]));

        // Closing it early brings no reward, and a message says so.
        Watch(popup, false);
        Question().OnOk();
        Assert.Equal(0, UserInfo.Get().IdleManager.GetTimers().boostLeft);

        Watch(popup);
        Assert.Equal("+240", popup.rates[CurrencyEnum.GOLD].text[..4]);
        Assert.EndsWith("IDLE_BOOST_TEXT | 04:00 | IDLE_ADS_BUTTON", popup.owner.Words());
        Later(30);
        // The 60 from before the advert stay as they are, and half an hour at 240 adds 120.
        Assert.Equal(60 + 120, Shown);
        var before = Gold;
        popup.OnButtonCollect();
        Until(() => Popup<IdlePopup>() == null && NetworkHelper.instance.IsIdle);
        // The 180 gold must have arrived in the game and on the server alike, and have left the
        // towers.
        Assert.Equal((before + 180, before + 180, 0), (Gold, GoldOnServer, Shown));
        UntilHeaderShowsGold();
        // Two more fill the boost; then some of it must run out first.
        popup = Open();
        Watch(popup);
        Watch(popup);
        var (left, untilUsable) = UserInfo.Get().IdleManager.GetTimers();
        // The first advert gave 4 hours, of which half an hour is used up. With two more that
        // makes 3.5 + 8 = 11.5 hours, and the lower bound leaves room for the time the adverts
        // take.
        Assert.InRange(left, 11.4 * TimeUnit.HOUR_IN_MS, 12 * TimeUnit.HOUR_IN_MS);
        Assert.True(untilUsable > 0);
        // Another 4 hours fit under the limit of 12 once the boost has fallen to 8 hours, which is
        // 11:30 - 8:00 = 03:30 from now.
        Assert.EndsWith("IDLE_BOOST_TEXT | 11:30 | 03:30", popup.owner.Words());
        // During the pause the button brings a question instead of an advert.
        popup.AdsButton();
        Assert.False(AdsManager.instance.IsAdPlaying);
        Question().OnOk();
        // Four hours are longer than the pause of 03:30, so the next advert is accepted.
        Later(4 * 60);
        Frames(60);
        Watch(popup);
    }

    [Fact]
    public void A_screen_hears_whether_its_advert_was_watched_to_the_end()
    {
        EnterGame();
        var told = "";
        // The first round leaves the advert early and the second lets it end, which gives the
        // order of the words expected below.
        foreach (var isLeft in new[] { true, false })
        {
            AdsManager.instance.Load("towers");
            Until(() => AdsManager.instance.IsAdsReady("towers"));
            AdsManager.instance.Watch("", "towers", () => told += "seen ", () => told += "left ");
            // A second tap changes nothing.
            AdsManager.instance.Watch("", "towers", () => told += "seen twice ", () => told += "left twice ");
            if (isLeft)
                robot.Wait(0.5f).Press("ADS_CARD_LEAVE");
            Until(() => !AdsManager.instance.IsAdPlaying);
            if (isLeft)
                Question().OnOk();
        }
        // One word for each round shows that just one of the two callbacks ran, and that those of
        // the second tap were dropped.
        Assert.Equal("left seen ", told);
    }

    [Fact]
    public void Towers_keep_what_does_not_fit_into_the_purse()
    {
        EnterGame();
        // Leaves room for exactly 50 gold in the purse.
        Give((int)(1000 - Gold - 50), "gold");
        Later(30);
        var popup = Open();
        Watch(popup);
        Later(6 * 60);
        // Half an hour brings 60. Of the six hours after the advert four are boosted, 4 * 240 =
        // 960, and two are not, 2 * 120 = 240, together 1200.
        Assert.Equal(60 + 1200, Shown);
        popup.OnButtonCollect();
        Until(() => Popup<IdlePopup>() == null && NetworkHelper.instance.IsIdle);
        // Of the 1260 gold 50 fit into the purse, and 1210 stay in the towers.
        Assert.Equal((1000, 1000, 1210), (Gold, GoldOnServer, Shown));

        // Towers stop after twelve hours. Now nothing can be collected.
        Later(10 * 60);
        // Ten more hours would lead to 1210 + 1200 = 2410, but the towers hold no more than 12 *
        // 120 = 1440.
        Assert.Equal(1440, Shown);
        popup = Open();
        Assert.False(popup.collectButton.Active);
        // The handler is called directly, past the inactive button. It must close the popup and
        // leave both amounts as they were.
        popup.OnButtonCollect();
        Until(() => Popup<IdlePopup>() == null && NetworkHelper.instance.IsIdle);
        Assert.Equal((1000, 1440), (GoldOnServer, Shown));
    }

    [Fact]
    public void Gold_that_remains_in_the_towers_is_not_doubled_again()
    {
        EnterGame();
        Give((int)(1000 - Gold - 10), "gold");
        Later(30);
        var popup = Open();
        Watch(popup);
        Later(60);
        popup.OnButtonCollect();
        Until(() => Popup<IdlePopup>() == null && NetworkHelper.instance.IsIdle);
        // 60 from before the advert and 240 from the boosted hour, less the 10 that fitted into
        // the purse, leave 290. Reckoning the remainder with the boost once more would give a
        // higher sum.
        Assert.Equal((1000, 60 + 240 - 10), (GoldOnServer, Shown));
    }

    [Fact]
    public void Towers_can_be_collected_after_a_refused_call()
    {
        EnterGame();
        Later(30);
        var popup = Open();
        Fault("Error", "/accounts/collectIdleRewards");
        popup.OnButtonCollect();
        // Declining the question must leave the popup usable, as the second attempt is made with
        // the same one.
        Question().OnCancel();
        Frames(30);
        popup.OnButtonCollect();
        Until(() => Popup<IdlePopup>() == null && NetworkHelper.instance.IsIdle);
        Assert.Equal(0, Shown);
    }

    [Fact]
    public void Gold_that_comes_after_a_lost_answer_is_collected_anew()
    {
        EnterGame();
        var before = Gold;
        foreach (var hour in new[] { 1, 2 })
        {
            Later(60);
            var popup = Open();
            if (hour == 1)
                Fault("DropAnswer", "/accounts/collectIdleRewards", 2);
            popup.OnButtonCollect();
            if (hour == 1)
                Question().OnCancel();
            // The wait needs the exact amount, 120 more in the first hour and 240 in the second.
            // Gold that was lost with the answer, or credited a second time, would not match.
            Until(() => Gold == before + hour * 120 && NetworkHelper.instance.IsIdle);
            Frames(60);
            // The popup may or may not have survived the cancelled question, so it is closed only
            // if it is still there.
            Popup<IdlePopup>()?.Close();
            Until(() => Popup<IdlePopup>() == null);
        }
        Assert.Equal(Gold, GoldOnServer);
    }

    [Fact]
    public void The_towers_tell_what_they_hold_and_bring_and_when_they_are_full()
    {
        EnterGame();
        Write("IDLE_TOWER_COUNT {0}");
        Later(60);
        var popup = Open();
        // After one hour the towers hold 120 and have 11:00 left until they are full at twelve
        // hours.
        Assert.StartsWith("IDLE_TOWER_COUNT 1 | 11:00 | 120 | Collect | +120TIME_UNIT_PER_HOUR | 0", popup.owner.Words());
        foreach (
            var (hours, words) in new[]
            {
                (5, "IDLE_TOWER_COUNT 1 | 06:00 | 720 |"),
                (6, "IDLE_TOWER_COUNT 1 | IDLE_MODE_FINISHED | 1,440 |"),
            }
        )
        {
            // The hours are added to those before: 1 + 5 = 6 hours make 720, and 6 more make the
            // full 1,440.
            Later(hours * 60);
            Frames(60);
            Assert.StartsWith(words, popup.owner.Words());
        }
    }

    [Fact]
    public void Adverts_show_heroes_whom_the_player_can_get_and_does_not_have_yet()
    {
        EnterGame();
        var heroes = GameDataManager.Current!.GetPlayableUnitDataList();
        Assert.Null(AdsManager.Choose());
        // Only heroes with a figure can perform. Any asset will do, as it is not loaded here.
        foreach (var hero in heroes.Values)
            hero.prefabAssetReference = new("catalogue");
        // One draw could name WICK by chance even if DORABEL were allowed too, so twenty are made.
        Assert.All(Enumerable.Range(0, 20), _ => Assert.Equal("WICK", AdsManager.Choose()?.nameLoca));
        // With WICK hidden nobody new is left, and the choice falls back on DORABEL, whom the
        // player has.
        heroes[8].hideInUnitList = true;
        Assert.Equal("DORABEL", AdsManager.Choose()?.nameLoca);
    }

    [Fact]
    public void An_advert_that_cannot_be_loaded_is_tried_three_times_with_growing_pauses()
    {
        EnterGame();
        var (ads, hero) = (AdsManager.instance, GameDataManager.Current!.GetPlayableUnitDataList().Values.First());
        // There is such an asset, but it is no figure.
        hero.prefabAssetReference = new("catalogue");
        List<int> seconds = [];
        ads.Load("other");
        for (var frame = 0; frame < 50 * 12; frame++)
        {
            // Fifty frames count as one second. A loading phase is noted once for the second in
            // which it is seen, and the frames spent in the wait below are not counted.
            if (ads.IsAdsLoading("other") && (seconds.Count == 0 || seconds[^1] != frame / 50))
                seconds.Add(frame / 50);
            Until(() => !ads.IsAdsLoading("other"));
            Frames(1);
        }
        // The pauses grow from 2 to 4 seconds, and no fourth attempt follows within the 12
        // seconds.
        Assert.Equal([0, 2, 6], seconds);
        // Without a figure there is nothing to load, so the advert is ready at once, with no frame
        // in between.
        hero.prefabAssetReference = null;
        ads.Load("other");
        Assert.True(ads.IsAdsReady("other"));
    }
}
