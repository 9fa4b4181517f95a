/*
 * Puts shop and popup records into known situations and checks what they then report. The records
 * read the outside world through the static ShopFacts.Current, which the constructor fills with a
 * Shop whose answers come from plain collections, while the player's battles, level and clock sit
 * in the fixture's player. A test loads records from JSON or builds them directly, changes one
 * fact and asks the same record again. The steps inside a test therefore build on each other, and
 * moving one changes what the later assertions mean.
 */
using Tarnwick.Records;
using Xunit;

namespace Tarnwick.Tests.Client.Data;

/// The shop's tabs and sections, and the popups that open by themselves.
public sealed class ShopTests : RecordsFixture
{
    sealed class Shop : ShopFacts
    {
        /// <summary>
        /// Section ids and scheduler ids share this one set, so a test must use different numbers
        /// for the two: 2 is a section and 60 a schedule. If they were equal, opening one would
        /// open the other.
        /// </summary>
        public readonly HashSet<int> open = [];
        /// <summary>
        /// Maps a popup's id to the moment it was last shown, in milliseconds on the same clock as
        /// player.now.
        /// </summary>
        public readonly Dictionary<string, long> shown = [];
        public readonly List<(BattleModeEnum, bool)> results = [];
        public readonly HashSet<PromoPopupData> seen = [];
        public ShopSchedulerBase? window;

        public override bool IsActive(int sectionId) => open.Contains(sectionId);

        public override bool IsScheduleRunning(int schedulerId) => open.Contains(schedulerId);

        public override int GetSectionByItemId(int offerId) => 1;

        /// <summary>
        /// A popup that was never shown gets -1, which differs from one shown at time 0.
        /// </summary>
        public override long GetPopupTime(string popupId) => shown.GetValueOrDefault(popupId, -1);

        /// <summary>
        /// The id is ignored: whatever scheduler is asked for, the answer is the one window, and
        /// null means that nothing is running.
        /// </summary>
        public override ShopSchedulerBase? GetPopupScheduler(int schedulerId) => window;

        public override bool HasBattleResult(BattleModeEnum mode, bool won) => results.Contains((mode, won));

        /// <summary>
        /// Drops victories and defeats of the mode alike, because the comparison looks at the first
        /// half of the pair alone.
        /// </summary>
        public override void RemoveBattleResult(BattleModeEnum mode) => results.RemoveAll(r => r.Item1 == mode);

        public override bool PopupSeen(PromoPopupData popup) => seen.Contains(popup);

        public override void SetOneTimePopupSeen(PromoPopupData popup) => seen.Add(popup);
    }

    readonly Shop shop = new();

    /// <summary>
    /// xUnit builds a new instance for each test, so each starts with empty facts, and the static
    /// reference left by the test before is replaced here.
    /// </summary>
    public ShopTests() => ShopFacts.Current = shop;

    [Fact]
    public void A_tab_is_visible_according_to_its_conditions_and_times()
    {
        // The two tabs are closed for different reasons: "heroes" by its hide flag, a missing hero
        // and a section that needs battle 9, "fairs" by a section and an offer that both wait for
        // a schedule.
        Load(
            Heroes,
            """
            {
                "battle gate": { "id": 9 },
                "offer daily": { "prefabs": [{}] }, "offer fair": { "promoType": "SCHEDULED", "promo": { "kind": "scheduled", "schedulerId": 60 } },
                "shop section days": { "id": 1, "offers": ["daily"], "requiredBattleId": "battle gate" },
                "shop section fairs": { "id": 2, "offers": ["fair"], "isScheduled": true },
                "shop tab heroes": { "sections": ["days"], "unlockConditions": [{ "hero": "dorabel" }], "hide": true },
                "shop tab fairs": { "sections": ["fairs"] },
                "shop main": { "tabs": ["heroes", "fairs"] },
            }
            """
        );
        var (heroes, fairs) = (Get<TabShopData>("heroes"), Get<TabShopData>("fairs"));
        var (daily, fair) = (Get<ShopData>("daily"), Get<ShopData>("fair"));
        // The heroes tab fails its unlock condition as well, so HIDDEN shows that hiding takes
        // precedence over being locked.
        Assert.Equal((TabShopData.State.HIDDEN, TabShopData.State.LOCKED), (heroes.GetState(), fairs.GetState()));
        heroes.hide = false;
        Assert.Equal(TabShopData.State.LOCKED, heroes.GetState());
        Owns("dorabel");
        // Owning the hero opens the tab, but its section still waits for battle 9. A tab can thus
        // be BASIC while an offer in it has no section to appear in, which is reported as null.
        Assert.Equal((TabShopData.State.BASIC, null), (heroes.GetState(), heroes.IsShopDataAvailable(daily)));
        player.battles[9] = 1;
        Assert.Equal(1, heroes.IsShopDataAvailable(daily)!.internalId);
        // While no section can show the offer, the search ends with -1 and not with null.
        Assert.Equal(-1, fair.FindSection());
        // Both are needed: 2 opens the section and 60 starts the schedule on which the offer
        // itself depends.
        shop.open.UnionWith([60, 2]);
        Assert.Equal(
            (TabShopData.State.BASIC, 2, 2),
            (fairs.GetState(), fairs.IsShopDataAvailable(fair, 2)!.internalId, fair.FindSection())
        );
        // The second argument restricts the search to one section. Section 1 belongs to the other
        // tab, so the offer is not found there although it is available in section 2.
        Assert.Null(fairs.IsShopDataAvailable(fair, 1));
    }

    [Fact]
    public void A_popup_appears_once_or_again_after_its_delay()
    {
        // Each popup stands for one rule: "once" has no delay, "often" may return after 30
        // minutes, "hero" introduces a hero, and "lost" needs a level from 5 to 10 together with a
        // battle result.
        Load(
            Heroes,
            """
            { "popups all": { "popups": [
                { "kind": "offer popup", "id": "once", "prio": 900 }, { "kind": "offer popup", "id": "often", "cd": 30 }, { "kind": "hero popup", "id": "hero", "prio": 5, "hero": "dorabel" },
                { "kind": "offer popup", "id": "lost", "cd": 0, "condition": { "kind": "all of", "conditions": [{ "kind": "level", "lvl": 5, "until": 10 }, { "kind": "battle result", "mode": "NORMAL" }] } },
            ] } }
            """
        );
        var popups = Get<PromoPopupList>("all").popups;
        // The hero popup comes first although its prio is 5 and that of "once" is 900, so Prio is
        // not simply the number in the record.
        Assert.Equal(["hero", "once"], popups.OrderByDescending(p => p.Prio).Take(2).Select(p => p.id));
        Assert.Equal([true, true, true, false], popups.Select(p => p.IsAvailable()));
        // The time of showing and OnSeen are separate facts, and both are set here. The fourth
        // popup is left out because it has not been available yet.
        foreach (var popup in popups.Take(3))
        {
            shop.shown[popup.id] = player.now;
            popup.OnSeen();
        }
        // 29 minutes are 1,740,000 ms, one minute short of the delay of 30, so "often" is still
        // held back.
        player.now += 29 * 60_000;
        Assert.Equal([false, false, false, false], popups.Select(p => p.IsAvailable()));
        // Now exactly 30 minutes have passed, and "often" returns: the delay includes its last
        // moment. The two popups without a delay stay away.
        player.now += 60_000;
        Assert.Equal([false, true, false, false], popups.Select(p => p.IsAvailable()));
        // The condition names a mode only, and a defeat is what fulfils it. From here on the level
        // alone decides.
        shop.results.Add((BattleModeEnum.NORMAL, false));
        // Both limits belong to the range: 5 and 10 are accepted, 4 and 11 are not.
        foreach (var (level, there) in new[] { (4, false), (5, true), (10, true), (11, false) })
        {
            player.level = level;
            Assert.Equal(there, popups[3].IsAvailable());
        }
        // The loop ended at level 11, which would refuse the popup anyway. Back at 5 it is
        // available again, so the refusal below can only come from OnSeen.
        player.level = 5;
        popups[3].OnSeen();
        Assert.False(popups[3].IsAvailable());
    }

    [Fact]
    public void A_hero_is_also_introduced_to_those_who_have_him()
    {
        Load(Heroes, """{ "popups all": { "popups": [{ "kind": "hero popup", "id": "hero", "hero": "dorabel" }] } }""");
        var introduction = Get<PromoPopupList>("all").popups[0];
        Assert.True(introduction.IsAvailable());
        // Ownership changes nothing for this kind of popup. OnSeen is not called in between, since
        // that would end its availability for another reason.
        Owns("dorabel");
        Assert.True(introduction.IsAvailable());
    }

    [Fact]
    public void Conditions_depend_on_the_account_its_battles_and_the_schedule()
    {
        Load("""{ "battle a": { "id": 1 }, "battle b": { "id": 2 } }""");
        // Makes the account zero minutes old. The condition is an upper limit on age: 0 lies below
        // 60, but without a number of minutes even a brand-new account is refused.
        player.created = player.ServerTime;
        Assert.True(new PopupCondition.SeniorityCondition { minutes = 60 }.IsValidated(""));
        Assert.False(new PopupCondition.SeniorityCondition().IsValidated(""));
        // Holds from the victory in battle 1 until the victory in battle 2, so it is false, true
        // and false again as the two are won in turn.
        var stage = new PopupCondition.StageCondition { id = 1, unitl = 2 };
        Assert.False(stage.IsValidated(""));
        player.battles[1] = 1;
        Assert.True(stage.IsValidated(""));
        player.battles[2] = 1;
        Assert.False(stage.IsValidated(""));

        var scheduled = new PopupCondition.ScheduledCondition { id = 3, onePerScheduler = true };
        Assert.False(scheduled.IsValidated("p"));
        // The window opened an hour ago. Its start is in ticks, whereas the times of showing are
        // in milliseconds, so the condition has to bring the two to one unit.
        shop.window = new() { schedulerEventId = 1, startTimeTicks = player.ServerTicks - TimeSpan.TicksPerHour };
        shop.shown["p"] = player.now - 2 * 3_600_000; // during the previous window
        Assert.True(scheduled.IsValidated("p"));
        // One minute ago lies inside the window that opened an hour ago, so this popup has had its
        // one showing and must wait for the next window.
        shop.shown["p"] = player.now - 60_000;
        Assert.False(scheduled.IsValidated("p"));
    }

    [Fact]
    public void A_section_is_empty_until_one_of_its_offers_can_be_shown()
    {
        Load(Heroes);
        // The two offers depend on unrelated facts, a battle and a schedule, so each can be made
        // available without the other.
        var late = new ShopData { requiredBattleId = 9 };
        var fair = new ShopData
        {
            promoType = ShopPromoType.SCHEDULED,
            shopDataSpecialParameters = new ShopDataScheduledParameters { schedulerId = 60 },
        };
        var section = new ShopSectionData { shopDatas = [late, fair] };
        Assert.True(section.IsEmpty());
        shop.open.Add(60);
        Assert.False(section.IsEmpty());
        // Ends the fair before the battle is won. Otherwise the last assertion would hold because
        // of the fair and say nothing about the other offer.
        shop.open.Clear();
        player.battles[9] = 1;
        Assert.False(section.IsEmpty());
    }
}
