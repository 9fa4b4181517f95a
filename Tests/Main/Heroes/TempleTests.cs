/*
 * Plays the temple, where a hero put into a bought niche gets the lowest level among the four
 * strongest. Enter sets the field temple and must come before Press. BuyNiche enters and leaves
 * the choice of a hero open, and FillNiche needs that choice. Later moves the time on, for the
 * four hours that a niche rests after its hero has left. Results are read from the client, and in
 * places from the server's account as well.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home.Temple;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Core;
using Xunit;

namespace Tarnwick.Tests.Main.Heroes;

/// The four strongest have the levels 100, 20, 18 and 10.
public sealed class TempleTests : HeroGame
{
    MenuLinkedLvl temple = null!;

    void Enter() => temple = Open<MenuLinkedLvl>(new(SceneType.MENU, ScreenType.LINKED_LVL_MENU));

    /// <summary>
    /// Niches count from 1, the children from 0. What a press does depends on the niche: it buys
    /// it, opens the choice, or asks about a hero or a rest.
    /// </summary>
    void Press(int niche)
    {
        robot.Press(temple.slotContainer.Children[niche - 1]).Wait(0.5f);
        Rest();
    }

    void Agree(string button)
    {
        robot.WaitFor(button).Press(button).Wait(0.5f);
        Rest();
    }

    /// Enters the temple, buys the first niche, and opens the choice of a hero for it.
    void BuyNiche()
    {
        Enter();
        Press(1);
        Press(1);
    }

    /// The first hero of the choice goes into the niche.
    void FillNiche()
    {
        // The four strongest lend and are not offered, so the first card is hero 4.
        robot.Press(Cards()[0].owner);
        Agree("UNIT_SELECTION_CHOOSE");
    }

    /// <summary>
    /// Looks through the whole world and not just the popup. Cards that are not active or have no
    /// config are left out.
    /// </summary>
    static List<UnitMiniItem> Cards() => World.All<UnitMiniItem>().FindAll(c => c.owner.ActiveInHierarchy && c.UnitConfig != null);

    static (int Level, int Attack, int Health) Of(int hero) => (Hero(hero).GetLevel(), Hero(hero).atk, Hero(hero).hp);

    static (int Level, int Attack, int Health) At(int level) =>
        (level, Record(6).ComputeAttack(level, 1), Record(6).ComputeHealth(level, 1));

    /// A new scene hears of the last change of the purse once more.
    [Fact]
    public void The_header_does_not_repeat_a_change_that_is_older_than_the_account()
    {
        EnterGame();
        UserInfo.Get().CurrencyManager.SetCurrency(CurrencyEnum.HARD, 50, ReceivableSourceEnum.SHOP, ReceivableSourceEnum.SHOP);
        User.instance.CatchUp();
        Rest();
        SceneFieldManager.instance.ReconstructScene(SceneType.MENU);
        Until(() => !SceneFieldManager.IsSceneLoading);
        Rest();
        Enter();
        robot.Wait(2);
        var gems = Header.instance!.owner.GetAllBelow<CurrencyComponent>().Find(c => c.currency == CurrencyEnum.HARD)!;
        Assert.Equal((0, "0"), (Purse(CurrencyEnum.HARD), gems.count.text.text));
    }

    [Fact]
    public void A_lent_level_follows_its_lenders_and_ends_when_the_hero_leaves()
    {
        EnterGame();
        Enter();
        Press(2);
        Assert.True(IsSaid("LINKED_LVL_UNLOCK_PREV"));
        // Niches filled, niches owned, and the price of the next. The first costs 100 and the
        // second 200, which makes the 300 missing from the gold below.
        Assert.EndsWith("0/0 | 100", temple.owner.Words());
        Press(1);
        Assert.EndsWith("0/1 | 200", temple.owner.Words());
        Press(2);
        Assert.Equal(50000 - 300, Purse(CurrencyEnum.GOLD));

        // All who do not lend a level. Another choice replaces the first.
        Press(1);
        var cards = Cards();
        Assert.Same(Hero(4), cards[0].UnitConfig);
        var heard = Ears.Open("link");
        robot.Press(cards[0].owner).Press(cards.First(c => c.UnitData == Record(6)).owner);
        Assert.Single(cards, c => c.owner.Has("chosen"));
        Agree("UNIT_SELECTION_CHOOSE");
        // Hero 1 has the lowest level among the lenders, 10. When it rises to 11, hero 6 follows.
        Assert.Equal(At(10), Of(6));
        Assert.Equal(9, Hero(4).GetLevel());
        Assert.Single(World.All<NicheHero>());
        Assert.Equal(["link"], heard);
        // The level of a lender increases.
        Open<UnitDetail>(new UnitDetailMenuData(Hero(1), Record(1)));
        robot.Press("UNIT_LEVEL_UP").Wait(0.5f);
        Rest();
        Assert.Equal(At(11), Of(6));

        // It is the same after the next start.
        User.instance.UserInfo.LinkedLvlManager.Init(StoredTemple());
        Assert.Equal(At(11), Of(6));

        Enter();
        Press(1);
        Agree("OK");
        Assert.Equal(At(1), Of(6));
        Assert.Empty(World.All<NicheHero>());
        // The niche has to wait now, or can be refreshed.
        var gold = Purse(CurrencyEnum.GOLD);
        Press(1);
        Agree("OK");
        Assert.Equal((gold - 50, gold - 50), (Purse(CurrencyEnum.GOLD), PurseOnServer(CurrencyEnum.GOLD)));
        Press(1);
        Assert.IsType<UnitSelectPopup>(Navigation.ActivePopup);
        FillNiche();
        // The end of the rest that was paid for changes nothing.
        Later(TimeSpan.FromHours(5));
        robot.Wait(2);
        // Five hours are longer than the rest of four, and its end must not empty the niche that
        // has been filled again.
        Assert.Single(World.All<NicheHero>());
    }

    [Fact]
    public void A_niche_shows_who_went_in_though_the_answer_is_lost()
    {
        EnterGame();
        BuyNiche();
        // The server carries out the request and only its answer is lost, so hero 4 is in the
        // niche although the player gives up.
        Fault("DropAnswer", "/accounts/celestial/", 2);
        robot.Press(Cards()[0].owner).Press("UNIT_SELECTION_CHOOSE");
        Question().OnCancel();
        Rest();
        Assert.Same(Hero(4), World.All<LinkedLvlSlot>()[0].UnitConfig);
    }

    [Fact]
    public void A_list_of_heroes_that_was_left_open_shows_the_lent_level()
    {
        EnterGame();
        var list = Open<UnitList>(new UnitListMenuData());
        BuyNiche();
        FillNiche();
        temple.Back();
        Assert.Same(list, Seen<UnitList>());
        // Hero 4 has level 9 without the temple; 10 is the lent one.
        Until(() => list.GetUnitButton(Record(4))!.owner.GetAbove<UnitItem>()!.lvl.text!.text == "UNIT_LIST_LEVEL10");
    }

    /// <summary>
    /// Takes the temple from the server's account through JSON into the type for the wire, so Init
    /// gets what was stored and not what the client remembers.
    /// </summary>
    Records.Wire.AccountLinkedLvlManager StoredTemple() =>
        Json.Read<Records.Wire.AccountLinkedLvlManager>(
            System.Text.Encoding.UTF8.GetBytes(Account["player"]!["accountCelestialTempleManager"]!.ToJsonString())
        )!;

    [Fact]
    public void A_niche_is_free_after_its_time()
    {
        EnterGame();
        BuyNiche();
        FillNiche();
        Press(1);
        Agree("OK");
        Assert.Contains("04:00", temple.slotContainer.Children[0].Words());
        // Also while the computer sleeps.
        Later(TimeSpan.FromHours(1.6));
        robot.Wait(2);
        // 1.6 hours are 1:36, so 2:24 are left; the last digit is open because the time runs on.
        // With 2.5 more it is 4.1 hours and the rest is over.
        Assert.Contains("02:2", temple.slotContainer.Children[0].Words());
        Later(TimeSpan.FromHours(2.5));
        robot.Wait(2);
        Press(1);
        Assert.IsType<UnitSelectPopup>(Navigation.ActivePopup);
    }

    /// <summary>
    /// Presses go to 4, 4, 2, 3, 1, and the second on 4 takes it back. With room for two, hero 1
    /// pushes out 2 and leaves 3 1, or is refused and leaves 2 3. A limit of -1 is none, so all
    /// three stay in order.
    /// </summary>
    [Theory]
    [InlineData(2, true, "3 1")]
    [InlineData(2, false, "2 3")]
    [InlineData(-1, false, "2 3 1")]
    public void A_choice_of_heroes_has_a_limit_beyond_which_the_oldest_one_goes_or_no_more_can_come(
        int most,
        bool replaces,
        string expected
    )
    {
        EnterGame();
        var chosen = "";
        void Choose(List<PlayableUnitConfig> picks) => chosen = string.Join(' ', picks.Select(p => p.unitData!.internalId - 100));
        Navigation.OpenPopup(new UnitSelectData("", most, replaces, Choose, [Hero(1), Hero(2), Hero(3), Hero(4)]));
        robot.Wait(1);
        // A double click counts once.
        foreach (var card in new[] { 4, 4, 2, 3, 1 }.Select(h => Cards().Single(c => c.UnitData == Record(h)).owner))
            robot.Press(card).Press(card).Wait(0.5f);
        robot.Press("UNIT_SELECTION_CHOOSE");
        Assert.Equal(expected, chosen);
    }

    [Fact]
    public void A_filter_hides_niches_with_other_heroes()
    {
        EnterGame();
        BuyNiche();
        FillNiche();
        // The fourth hero is an attacker.
        int Niches() => temple.slotContainer.Children.Count(n => n.Active);
        temple.owner.GetBelow<UnitFilter>()!.FilterButtonChange(ClassEnum.Defender);
        // The niche with hero 4 is hidden; the two without a hero stay under both filters.
        Assert.Equal(2, Niches());
        temple.owner.GetBelow<UnitFilter>()!.FilterButtonChange(ClassEnum.Attacker);
        Assert.Equal(3, Niches());
    }

    [Fact]
    public void A_refusal_in_the_temple_is_told()
    {
        EnterGame();
        BuyNiche();
        Fault("Error", "/celestial/slot/use", code: "BROKEN", status: 400);
        robot.Press(Cards()[0].owner).Press("UNIT_SELECTION_CHOOSE");
        Assert.Equal("LINKED_LVL_USE_SLOT_ERROR", Question().title.text);
    }

    [Fact]
    public void Whoever_has_too_little_gold_can_pay_a_niche_with_gems()
    {
        EnterGame();
        Give(5, "hard");
        Enter();
        Press(1);
        Press(2);
        // The currency is changed by a difference, so 10 less the present gold leaves exactly 10.
        InOneCall(c => c.Currency(CurrencyEnum.GOLD, 10 - Purse(CurrencyEnum.GOLD)));
        Press(3);
        Agree("OK");
        // The third niche took the 5 gems and left the gold alone.
        Assert.Equal((10, 0, 3), (Purse(CurrencyEnum.GOLD), Purse(CurrencyEnum.HARD), UserInfo.Get().LinkedLvlManager.Slots.Count));
    }
}
