/*
 * Puts single parts into the real header and reads their words, places and colours after some time
 * has passed. The constructor sets empty game data, builds the screens and takes the header from
 * its static instance. Show adds a part and lets a frame pass so that it is laid out, and Hold
 * sets what the player owns. Currencies are counted in two steps: a change is noted first, and the
 * header plays it only when IncrementCurrencies is called.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Core;
using Xunit;

namespace Tarnwick.Tests.Main.UI;

/// The parts of the bar at the top.
public sealed class HeaderTests : WidgetFixture
{
    readonly Header header;

    public HeaderTests()
    {
        GameDataManager.Current = new();
        root.Add(SceneParts.Screens(out _));
        Pass(0.05f);
        header = Header.instance!;
    }

    /// <summary>
    /// The game data and the player's facts are static and would otherwise reach the next test.
    /// </summary>
    public override void Dispose()
    {
        (GameDataManager.Current, PlayerFacts.Current) = (null, null);
        base.Dispose();
    }

    /// <summary>
    /// The part is added at the left and searched only after a frame. A kind that does not belong
    /// to T would give null here, in spite of the exclamation mark.
    /// </summary>
    T Show<T>(HeaderEnum kind)
        where T : HeaderComponent
    {
        header.AddComponent(kind, HeaderSide.LEFT);
        header.Show();
        Pass(0.05f);
        return header.FindActiveHeaderComponent<T>()!;
    }

    static void Hold(CurrencyEnum currency, long amount) =>
        UserInfo.Get().CurrencyManager.SetCurrency(currency, amount, ReceivableSourceEnum.SHOP, ReceivableSourceEnum.SHOP);

    [Fact]
    public void Gems_count_up_to_what_the_player_has_now_whether_bought_or_won()
    {
        Hold(CurrencyEnum.HARD, 100);
        var gems = Show<CurrencyComponent>(HeaderEnum.HARD_CURRENCY);
        // Makes the 100 gems the starting point, so that only later gains are counted up.
        header.ShowAnew();
        Hold(CurrencyEnum.HARD_PAID, 400);
        header.IncrementCurrencies();
        // Nothing has moved yet at the moment of the call. The goal is 100 won and 400 bought
        // gems, 500 together, and after 0.2 seconds the number is on its way there.
        Assert.Equal("100", gems.owner.Words());
        Pass(0.2f);
        Assert.InRange(long.Parse(gems.owner.Words()), 150, 490);
        // The player has already spent a part of it.
        Hold(CurrencyEnum.HARD_PAID, 300);
        header.IncrementCurrencies();
        Pass(2);
        Assert.Equal("400", gems.owner.Words());
        // What has been shown is not shown again.
        header.IncrementCurrencies();
        Pass(0.1f);
        Assert.Equal("400", gems.owner.Words());
    }

    [Theory]
    [InlineData(5, 20, "5/20")]
    [InlineData(189412, 190000, "189,412/190000")]
    public void Energy_is_counted_against_its_maximum(long held, long most, string shown)
    {
        // The maximum is set before the amount. Only the amount held gets a comma between its
        // thousands; the maximum is written without one.
        UserInfo.Get().CurrencyManager.SetCurrencyMaxComponent(CurrencyEnum.ENERGY, most, true);
        Hold(CurrencyEnum.ENERGY, held);
        Assert.Equal(shown, Show<CurrencyComponent>(HeaderEnum.ENERGY).owner.Words());
    }

    [Fact]
    public void A_number_that_bounces_while_it_counts_comes_back_to_its_place()
    {
        var words = new Label("", 30);
        var count = new AnimatedCount { text = words, Text = "{0}/20" };
        root.Add(new SceneObject("Count", new RectTransform(), count) { new SceneObject("Number", new RectTransform(), words) });
        count.Increment = new(10, 20, true);
        count.StartAnim();
        List<float> heights = [];
        for (var i = 0; i < 4; i++)
        {
            Pass(0.02f);
            heights.Add(words.owner.rect!.anchoredPosition.Y);
        }
        // Two neighbouring heights multiplied give less than 0 only if one is above the place and
        // the other below, so the number changes sides with each frame.
        Assert.All(heights.Zip(heights.Skip(1)), pair => Assert.True(pair.First * pair.Second < 0, string.Join(' ', heights)));
        // Forget breaks the count off. The label must return to height 0 and show the goal, 20,
        // and not a number from the middle.
        count.Forget();
        Pass(0.1f);
        Assert.Equal((0f, "20/20"), (words.owner.rect!.anchoredPosition.Y, words.text));
        count.DisplayValue(-5);
        Assert.Equal("0/20", words.text);
    }

    [Fact]
    public void Rewards_fly_only_to_a_counter_that_is_visible()
    {
        var gold = new CurrencyItemData { currencyType = CurrencyEnum.GOLD, internalId = 7 };
        var counter = Show<CurrencyComponent>(HeaderEnum.GOLD);
        // The counter is known under the id 7 only while it is in the header. After Clear, Find
        // must give null, so that nothing flies to a place that is gone.
        counter.destination.SetDataId(gold);
        Assert.Same(counter.destination, ParticleForceFieldProvider.Find(7));
        header.Clear();
        Assert.Null(ParticleForceFieldProvider.Find(7));
    }

    /// <summary>
    /// Counts how often it is asked for the time, and lets the test set the answer. A null makes
    /// the place of the timer disappear.
    /// </summary>
    sealed class Countdown : HeaderTimer
    {
        public string? left = "5 s";
        public int ticks;
        public override bool IsValid => true;

        public override bool RefreshTimer()
        {
            ticks++;
            return Show(left);
        }
    }

    [Fact]
    public void A_remaining_time_is_read_each_second_while_it_is_visible()
    {
        var words = new Label("", 30);
        var place = new SceneObject("Place", new RectTransform()) { new SceneObject("Time", new RectTransform(), words) };
        var clock = new Countdown
        {
            timer = new() { timerText = words, container = place },
        };
        var part = new SceneObject("Clock", new RectTransform(), clock) { place };
        root.Add(part);
        Assert.Equal((true, "5 s"), (place.Active, words.text));
        clock.left = "4 s";
        Pass(1.1f);
        Assert.Equal("4 s", words.text);
        // Switching the part off and on starts its second anew. The counter is set to 0 after
        // that, so 3.1 seconds hold exactly three readings.
        part.Active = false;
        part.Active = true;
        clock.ticks = 0;
        Pass(3.1f);
        Assert.Equal(3, clock.ticks);
        clock.left = null;
        Pass(1);
        Assert.False(place.Active);
    }

    [Fact]
    public void A_title_makes_room_for_a_sign_only_where_it_has_one()
    {
        var title = Show<TitleComponent>(HeaderEnum.TITLE);
        (float, int) Look(AssetReference? icon)
        {
            header.SetTitle("Pond", icon);
            Pass(0.05f);
            Assert.Equal("Pond", title.owner.Words());
            return (title.title.owner.rect!.offsetMin.X, title.owner.GetAllBelow<LoadedImage>().Count);
        }
        // The plain look is taken first and compared with the last one, so a title that once had a
        // sign must give the room back. The left edge lies at 8 without a sign and at 92 with one.
        var plain = Look(null);
        Assert.Equal((92, 1), Look(new("pond")));
        Assert.Equal((8, 0), plain);
        Assert.Equal(plain, Look(null));
    }

    [Fact]
    public void The_places_of_a_team_fill_from_the_left()
    {
        var places = Show<TeamNumberComponent>(HeaderEnum.TEAM_NUMBER);
        header.SetTeamNumber(3);
        // There are four places. Three are filled and opaque, and the last stays faint at 0.3.
        Assert.Equal([1, 1, 1, 0.3f], places.owner.GetAllBelow<Piece>().Select(p => p.color.A));
    }

    [Fact]
    public void The_power_of_a_team_gives_way_to_what_stands_at_its_left()
    {
        float Place() => header.owner.GetBelow<TeamPowerComponent>()!.owner.rect!.anchoredPosition.X;
        Show<TeamNumberComponent>(HeaderEnum.TEAM_NUMBER);
        header.SetPowerTeamComponent(10, 20);
        Pass(0.05f);
        // The power stands at 0 as long as there is no title. The title then pushes it to the
        // right, and the wide range leaves room for the width of the words.
        Assert.Equal(0, Place());
        Show<TitleComponent>(HeaderEnum.TITLE);
        Assert.InRange(Place(), 50, 800);
    }

    /// This screen counts what was bought, after the window that shows it.
    [Theory]
    [InlineData(ReceivableSourceEnum.SHOP, ScreenType.SHOP_RESULT_POPUP, true)]
    [InlineData(ReceivableSourceEnum.SHOP, ScreenType.SETTINGS, false)]
    [InlineData(ReceivableSourceEnum.GIFT, ScreenType.SHOP_RESULT_POPUP, false)]
    public void Gains_are_counted_when_the_player_comes_back_from_their_screen(ReceivableSourceEnum source, ScreenType from, bool counts)
    {
        // The rule sees the window open in the first call and answers in the second, when the
        // player is home. A third call gives false, so a gain is counted only once.
        var rule = new ResultScreenIncrement([ReceivableSourceEnum.SHOP], ScreenType.SHOP_RESULT_POPUP);
        UserInfo.Get().CurrencyManager.SetCurrency(CurrencyEnum.GOLD, 50, source, source);
        Assert.False(rule.ShouldIncrement(from, true));
        Assert.Equal(counts, rule.ShouldIncrement(ScreenType.HOME, false));
        Assert.False(rule.ShouldIncrement(ScreenType.HOME, false));
        // Gains from elsewhere are forgotten.
        Assert.Equal(source == ReceivableSourceEnum.GIFT, CurrencyIncrementManager.instance!.GetIncrement(CurrencyEnum.GOLD) == null);
    }

    [Fact]
    public void A_profile_follows_a_new_name_and_shows_it_as_it_was_typed()
    {
        var profile = Show<ProfileComponent>(HeaderEnum.PLAYER_PROFILE);
        NotificationManager.Post(new RenameNotification("<b>Zoë</b>"));
        Pass(0.05f);
        var name = profile.owner.GetAllBelow<Label>().Find(l => l.text.Contains("Zoë"))!;
        // The label counts the signs it draws. All 10 of the name, 3 + 3 + 4, must be there; if
        // the tags were read as a style, only 3 would be left.
        Assert.Equal("<b>Zoë</b>".Length, name.characterCount);
        // There is no level to reach any more.
        Pass(1);
        Assert.Equal(1, profile.owner.GetBelow<ProgressBar>()!.Value);
    }
}
