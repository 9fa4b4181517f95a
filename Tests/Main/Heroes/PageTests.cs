/*
 * Opens hero screens in a running game and compares the words on them with text written out here.
 * A test calls EnterGame, then Open with the data of a menu, and reads the words below an element
 * as one string with " | " between them. Heroes go by small numbers, which are their ids less 100.
 * Expected words are mostly text keys; Write comes before the screen under test, so that keys with
 * placeholders show their arguments too. Tests that change the account directly set isOneSided
 * before they do so.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Find;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Profile;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Core;
using Xunit;

namespace Tarnwick.Tests.Main.Heroes;

/// What the screens say about the player's heroes, and where their buttons lead.
public sealed class PageTests : HeroGame
{
    /// <summary>
    /// The player's hero is looked up by id and the record comes separately, so this also opens the
    /// page of hero 21, who has still to be freed.
    /// </summary>
    UnitDetail Page(int number) =>
        Open<UnitDetail>(new UnitDetailMenuData(UserInfo.Get().UnitManager.GetUnitConfig(100 + number), Record(number)));

    /// Opens a popup, and closes it after its words have been read.
    string Read(Action open)
    {
        open();
        robot.Wait(0.5f);
        var popup = Navigation.ActivePopup!;
        // Taken before Close, and the wait after it gives the popup time to go, so that the next
        // Read does not find it as ActivePopup again.
        var words = popup.owner.Words();
        popup.Close();
        robot.Wait(0.5f);
        return words;
    }

    [Fact]
    public void Cards_and_pages_say_what_a_hero_has_and_needs()
    {
        EnterGame();
        Write("MATERIALS_ERROR_STARS_REQUIRED {0}", "UNIT_TIER {0} {1}");
        (int Hero, string Card, string Level, string Stars, string Gear)[] expected =
        [
            // The first can get a level and a star, the second needs a star for more levels, the last one can be freed.
            (
                1,
                "H1 | 37 | 25/20 | UNIT_LIST_LEVEL10 | !",
                "UNIT_LEVEL | 10 | 11 | UNIT_LEVEL_UP | 11 | 110 | !",
                "25/20 | UNIT_STAR_EVOLVE | !",
                ""
            ),
            (
                2,
                "H2 | 63 | 0/20 | UNIT_LIST_LEVEL20",
                "UNIT_LEVEL | 20 | 21 | MATERIALS_ERROR_STARS_REQUIRED 2 | UNIT_LEVEL_UP",
                "0/20 | UNIT_STAR_FIND",
                ""
            ),
            (
                5,
                "H5 | 501 | 0/60 | UNIT_LIST_LEVEL100",
                "UNIT_LEVEL | 100 | 101 | MATERIALS_ERROR_STARS_REQUIRED 6 | UNIT_LEVEL_UP",
                "0/60 | UNIT_STAR_FIND",
                "UNIT_TIER 1 2 | 500 | ! | ! | GEAR_MERGE"
            ),
            (21, "H21 | 30/30 | !", "", "30/30 | UNIT_STAR_UNLOCK | !", ""),
        ];
        var list = Open<UnitList>(new UnitListMenuData());
        robot.Wait(3);
        Assert.Equal(expected.Select(e => e.Card), expected.Select(e => list.GetUnitButton(Record(e.Hero))!.owner.Words()));
        foreach (var (hero, _, level, stars, gear) in expected)
        {
            var page = Page(hero);
            page.UpdateUI();
            // A block that is missing or switched off counts as empty text. That is what the rows
            // expect of the gear of heroes 1, 2 and 21, and of the levels of hero 21 before he is
            // freed.
            string Part<T>()
                where T : Component => page.owner.GetBelow<T>(true) is { owner.ActiveInHierarchy: true } part ? part.owner.Words() : "";
            Assert.Equal((level, stars, gear), (Part<UnitLevelUp>(), Part<UnitEvolution>(), Part<UnitGearsDetails>()));
        }
    }

    [Fact]
    public void A_hidden_hero_counts_only_for_those_who_have_him()
    {
        isOneSided = true;
        EnterGame();
        var list = Open<UnitList>(new UnitListMenuData());
        string Count() => Header.instance!.FindActiveHeaderComponent<AvailableUnitComponent>()!.owner.Words();
        // Twenty of 22 heroes are the player's, and hidden hero 22 is in neither number. Once the
        // player has him he raises both, to 21/23.
        Assert.Equal("20/22", Count());
        UserInfo.Get().UnitManager.CreateUnitConfig(Record(22));
        list.Redraw(false);
        Assert.Equal("21/23", Count());
    }

    [Fact]
    public void A_page_tells_the_strength_and_the_skills_of_its_hero()
    {
        EnterGame();
        Write("UNIT_DETAIL_LEVEL {0} {1}", "UNIT_DETAIL_SKILL_LOCKED {0} {1}", "SKILL_TIER {0}", "SKILL_UNLOCK_LEVEL {0}");
        const string stats = "UNIT_POWER | {0} | UNIT_HEALTH | {1} | UNIT_ATTACK | {2} | UNIT_LEVEL | {3} | UNIT_STAR | {4}";
        foreach (var (hero, values) in ((int, object[])[])[(5, ["501", "1500", "150", "100", "5"]), (21, ["29", "200", "20", "1", "2"])])
        {
            // Descriptions are dropped from the split words before the rest is joined again, so
            // the stats stand next to each other and can be compared as one piece.
            var about = string.Join(" | ", Read(Page(hero).OnOpenMoreDetails).Split(" | ").Where(t => !t.EndsWith("_DESCRIPTION")));
            Assert.EndsWith(string.Format(stats, values), about);
        }
        // Skills are shown in the order in which they are learned.
        var page = Page(5);
        string Skill(int place) => page.owner.GetAllBelow<UnitDetailSkill>()[place].levelText.text.Replace("UNIT_SKILLTYPE_", "").Trim();
        Assert.Equal(
            ["UNIT_DETAIL_LEVEL ATTACK 2", "UNIT_DETAIL_LEVEL ULTIMATE 2", "UNIT_DETAIL_SKILL_LOCKED PASSIVE 120"],
            new[] { 0, 4, 8 }.Select(Skill)
        );
        string Card(int place) => Read(() => page.ShowUnitSkillDetails(page.owner.GetAllBelow<UnitDetailSkill>()[place]));
        Assert.EndsWith("SKILL_TIER 2", Card(0));
        Assert.EndsWith("SKILL_UNLOCK_LEVEL 120", Card(8));
        // A split gives one piece more than there are separators: nine tiers leave ten pieces.
        Assert.Equal(9, Read(page.OnOpenSkillList).Split("SKILL_TIER").Length - 1);
    }

    [Fact]
    public void Arrows_lead_to_the_next_weaker_and_stronger_hero()
    {
        isOneSided = true;
        EnterGame();
        var page = Page(3);
        List<int> seen = [];
        // By strength the neighbours are 5 with 501, 3 with 72 and 2 with 63. From 3 the next is
        // the weaker 2, then two steps back pass 3 and end at 5.
        foreach (var turn in (Action[])[page.OnNextUnitButtonClick, page.OnPreviousUnitButtonClick, page.OnPreviousUnitButtonClick])
        {
            turn();
            seen.Add(page.UnitData.internalId - 100);
        }
        Assert.Equal([2, 3, 5], seen);
        // A list of its own begins again after its end.
        page = Open<UnitDetail>(new UnitDetailMenuData(Hero(1), null, [Hero(2), Hero(4), Hero(1)]));
        // Hero 2 loses its races and gets one made-up skill before the page turns to it, because
        // anything left over from hero 1 then stands out.
        Record(2).raceMask = default;
        var skill = new SkillData { nameLoca = "JUGGLE" };
        Record(2).skills = new() { actionSkills = [new([skill])] };
        // Shows that the sign is there to begin with; otherwise its absence after the turn would
        // prove nothing.
        Assert.Contains("ROYAL", page.owner.Words());
        // Hero 1 stands last in the given list, so the next one is its first, hero 2. The step
        // back from there leads to the end again.
        page.OnNextUnitButtonClick();
        Assert.Same(Hero(2), page.Config);
        // The signs and skills of the hero before do not stay.
        Assert.DoesNotContain("ROYAL", page.owner.Words());
        Assert.Equal([skill], page.owner.GetAllBelow<UnitDetailSkill>().SelectMany(s => s.SkillDatas));
        page.OnPreviousUnitButtonClick();
        Assert.Same(Hero(1), page.Config);
        // Who has become the strongest comes first.
        Hero(4).UpdateLevel(60);
        // The flag has the given list put in order again at the next turn. In the old order 2, 4,
        // 1 hero 1 would lead to 2 once more; by strength, 4 comes first.
        page.CustomUnitListDirty = true;
        page.OnNextUnitButtonClick();
        Assert.Same(Hero(4), page.Config);
    }

    [Fact]
    public void The_choice_of_a_team_compares_both_sides_and_tells_what_training_brings()
    {
        EnterGame();
        Write("EDIT_TEAM_UPGRADE_LEVEL {0}-{1}", "EDIT_TEAM_UPGRADE_STARS {0}-{1}", "EDIT_TEAM_UPGRADE_HERO {0} {1}");
        var editor = Open<EditTeam>(new EditTeamMenuData(Battle("gate")));
        string Power() => Header.instance!.owner.GetBelow<TeamPowerComponent>()!.owner.Words();
        // Heroes 1 to 4 have the powers 37, 63, 72 and 29, together 201. The team counts for 502,
        // two and a half times as much without the fraction, so it is worth more than the sum of
        // its heroes.
        Assert.Equal("502 | vs | 3", Power());
        Assert.Contains("EDIT_TEAM_UPGRADE | 15k | 1,579", Read(() => robot.Press("EDIT_TEAM_UPGRADE")));
        // A click on the card of a member takes the hero out. The team loses 244 by it, far more
        // than the 72 of hero 3 alone.
        editor.GetUnitButton(Record(3))!.Click();
        Assert.Equal("258 | vs | 3", Power());
        // Of two equal blessings only the rarer one counts.
        var blessings = new[] { (1, BlessingRarity.Epic, 100), (1, BlessingRarity.Rare, 50), (2, BlessingRarity.Rare, 10) };
        // Blessings come in with the menu's data, so the screen is opened again. Two of them share
        // id 1: the Epic one with 100 counts, the Rare one with 50 does not, and id 2 counts
        // beside it.
        editor = Open<EditTeam>(
            new EditTeamMenuData(Battle("gate"))
            {
                blessings =
                [
                    .. blessings.Select(b => new BlessingData
                    {
                        blessingId = b.Item1,
                        rarity = b.Item2,
                        powerValue = b.Item3,
                        isStackable = false,
                    }),
                ],
            }
        );
        Assert.Equal("1,054 | vs | 3", Power());
        editor.unitFilter.FilterButtonChange(ClassEnum.Attacker);
        Assert.Equal([2, 4, 6], Enumerable.Range(0, 3).Select(i => editor.unitList[i].UnitData!.internalId - 100));
        Assert.Equal(10, editor.unitList.Count);
    }

    [Fact]
    public void Gear_tells_its_use_and_how_many_the_player_has()
    {
        EnterGame();
        var page = Page(5);
        string Info(int slot)
        {
            // A double tap opens one screen.
            for (var tap = 0; tap < 2; tap++)
                page.gearsBlock.slots[slot].OnClick();
            var words = Seen<MenuGearOverview>().owner.GetBelow<GearInfobox>()!.owner.Words();
            // If the second tap had opened another overview, one step back would end on the first
            // one and Seen<UnitDetail> would fail.
            Navigation.CurrentMenu!.Back();
            Seen<UnitDetail>();
            return words;
        }
        const string use = "UNIT_HEALTH | 10 | UNIT_ATTACK | 0 | GEAR_EQUIP";
        Assert.Equal(["2/1 | " + use, "1/1 | " + use], new[] { 0, 1 }.Select(Info));
        // Both pieces need level 96, and so does gear at all.
        isOneSided = true;
        foreach (var (level, isOpen) in new[] { (95, false), (96, true) })
        {
            Hero(5).UpdateLevel(level);
            page.UpdateUI();
            Assert.Equal((level, isOpen), (level, page.gearsBlock.owner.Active && page.gearsBlock.owner.Words().Contains('!')));
        }
    }

    [Fact]
    public void Each_tile_leads_to_its_own_screen()
    {
        EnterGame();
        Rest();
        (string Tile, ScreenType Screen)[] ways =
        [
            ("HEADER_HEROES", ScreenType.UNIT_LIST),
            ("MISSIONS_TITLE", ScreenType.MISSIONS),
            ("HOME_CONCIERGE", ScreenType.CONCIERGERIE),
            ("GUILD_HALL", ScreenType.GUILD_HALL_MENU),
            ("GATEHOUSE_INBOX", ScreenType.INBOX),
            ("MINIGAME_TITLE", ScreenType.MINIGAME_LIST),
        ];
        foreach (var (tile, screen) in ways)
        {
            Until(() => robot.Reaches(tile));
            robot.Press(tile);
            Until(() => Navigation.CurrentMenu?.Data?.screenType == screen && SceneFieldManager.instance.fading!.IsInStandBy());
            Rest();
            // The test stays in the concierge, so the tile after it is pressed from there. The
            // order of the rows matters for this reason, and Back may end there or at home.
            if (screen is ScreenType.CONCIERGERIE)
                continue;
            Navigation.CurrentMenu!.Back();
            Until(() => Navigation.CurrentMenu is Homepage or ConciergerieMenu && SceneFieldManager.instance.fading!.IsInStandBy());
            Rest();
        }
        // The crusher opens with a later battle.
        robot.Press("CRUSH_MACHINE_HEADER");
        Assert.True(IsSaid("LOCKED_MODE_BUTTON"));
    }

    [Fact]
    public void The_badge_at_home_counts_heroes_who_can_grow()
    {
        isOneSided = true;
        EnterGame();
        string Tile() => robot.Showing("HEADER_HEROES").Parent!.Words();
        Assert.Equal("HEADER_HEROES | 9+", Tile());
        // Without milk only the stars are left: one hero can get another, and one can be freed.
        var source = ReceivableSourceEnum.UNIT_DETAILS_SPENDING;
        UserInfo.Get().CurrencyManager.SetCurrency(CurrencyEnum.MILK, 0, source, source);
        robot.Wait(0.1f);
        Assert.Equal("HEADER_HEROES | 2", Tile());
        // Hero 21 needs 30 shards to be freed, so 29 take one from the count.
        UserInfo.Get().InventoryManager.SetShardQuantityForUnit(121, 29, source);
        robot.Wait(0.1f);
        Assert.Equal("HEADER_HEROES | 1", Tile());
        // It is right again when the player comes home.
        Open<UnitList>(new UnitListMenuData());
        // Changed while the list covers the home screen. Hero 1 drops out without shards, and
        // heroes 2 and 4 come in with the 20 they need for a star, which makes two.
        UserInfo.Get().InventoryManager.SetShardQuantityForUnit(101, 0, source);
        UserInfo.Get().InventoryManager.SetShardQuantityForUnit(102, 20, source);
        UserInfo.Get().InventoryManager.SetShardQuantityForUnit(104, 20, source);
        Navigation.CurrentMenu!.Back();
        Seen<Homepage>();
        Assert.Equal("HEADER_HEROES | 2", Tile());
    }

    [Fact]
    public void The_players_own_page_sums_up_the_account()
    {
        isOneSided = true;
        EnterGame();
        Write("PROFILE_LEVEL {0}");
        // The four strongest heroes, the level, their strength together, the way through the story, the mirrors, all heroes, and their
        // strength.
        var profile = ProfilePopup.Open(new())!;
        robot.Wait(0.5f);
        // Each power is followed by the number of battles begun. The four powers add up to 673,
        // and 1,682 is two and a half times that without the fraction.
        Assert.Contains(
            "501 | 0 | 72 | 0 | 63 | 0 | 37 | 0 | PROFILE_LEVEL 1 | BATTLE_TO_TEAM | 1,682 | 1/2 | 0/0 | 20/22 | 927",
            profile.owner.Words()
        );
        // Those who fight most come first, and hidden heroes count once they are there.
        Hero(4).BattleStarted();
        UserInfo.Get().UnitManager.CreateUnitConfig(Record(22));
        profile.ShowAnew();
        robot.Wait(0.5f);
        // One battle puts hero 4 with only 29 before hero 5 with 501, and hero 1 with 37 falls off
        // the end. Heroes with equally many battles stay in order of strength.
        Assert.Contains("29 | 1 | 501 | 0 | 72 | 0 | 63 | 0 | PROFILE_LEVEL", profile.owner.Words());
        Assert.Contains("21/23", profile.owner.Words());
    }

    [Fact]
    public void The_search_for_shards_leads_to_open_battles_and_names_locked_ones()
    {
        EnterGame();
        Write("UNIT_FIND {0}");
        // The key and its argument become the title UNIT_FIND H1. Of the battles, the open one
        // offers a shortcut, and the locked one shows FIND_SHARD_UNLOCK in its place.
        var search = Open<FindShortcutMenu>(new FindShortcutData(ScreenType.FIND_SHARD, ("UNIT_FIND", "H1"), null, [], [gate, 5, 7]));
        // The first battle is already won.
        Assert.Equal(
            "FIND_SOME | GAMEMODE_NORMAL | FIND_SHARD_STORY_STAGE | ACHIEVEMENT_SHORCUT | GAMEMODE_SPECIAL | FIND_SHARD_UNLOCK",
            search.owner.Words()
        );
        Assert.Equal("UNIT_FIND H1", Header.instance!.FindActiveHeaderComponent<TitleComponent>()!.title.text);
    }
}
