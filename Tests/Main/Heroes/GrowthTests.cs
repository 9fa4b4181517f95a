/*
 * Plays the pages for levels, stars, unlocking, skills and gear with a scripted robot, and
 * compares what the client holds with what the test server holds. A test enters the game, opens a
 * page, presses or holds a button, and can read Hero, Purse and Shards at once to see the client's
 * early result. Rest then lets the answers arrive, after which OnServer, PurseOnServer or
 * BookDifferences shows whether both sides agree. A Fault has to be set before the press whose
 * request it should hit. The expected numbers follow from the world written by HeroGame.Content,
 * so changed costs, start levels or stock there change them here.
 */
using BattleLib;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Xunit;

namespace Tarnwick.Tests.Main.Heroes;

/// Levels, stars and new heroes. The screen may be ahead of the server, but never shows more than the player has.
public sealed class GrowthTests : HeroGame
{
    /// <summary>
    /// GetUnitConfig gives null for a hero the player does not own, such as 21 at the start, so
    /// this also opens the page of a locked hero. It returns only when the page accepts presses.
    /// </summary>
    UnitDetail Page(int number) =>
        Open<UnitDetail>(new UnitDetailMenuData(UserInfo.Get().UnitManager.GetUnitConfig(100 + number), Record(number)));

    [Fact]
    public void A_long_hold_is_one_request()
    {
        EnterGame();
        Page(1);
        long gold = Purse(CurrencyEnum.GOLD),
            milk = Purse(CurrencyEnum.MILK);
        robot.Hold(robot.Showing("UNIT_LEVEL_UP"), 2.5f);
        var level = Hero(1).level;
        // The range leaves the pace of a hold open. Its upper end is the ceiling for one star, the
        // level at which hero 2 is told that stars are required.
        Assert.InRange(level, 17, 20);
        // Reaching level l costs l * 10 gold and l milk, so the sums begin at 11. For level 17
        // that is 11 + ... + 17 = 98, hence 980 gold and 98 milk. This is read before Rest, so the
        // client must have paid without waiting for the answer.
        Assert.Equal(
            (gold - Enumerable.Range(11, level - 10).Sum(l => l * 10), milk - Enumerable.Range(11, level - 10).Sum()),
            (Purse(CurrencyEnum.GOLD), Purse(CurrencyEnum.MILK))
        );
        Rest();
        Assert.Single(Requests(1, "unitLevelUp"));
        Assert.Equal(
            (level, Purse(CurrencyEnum.GOLD), Purse(CurrencyEnum.MILK)),
            (OnServer(1)["level"]!.GetValue<int>(), PurseOnServer(CurrencyEnum.GOLD), PurseOnServer(CurrencyEnum.MILK))
        );
    }

    [Fact]
    public void A_second_press_on_a_hero_in_the_list_buys_no_level()
    {
        EnterGame();
        // Goes through Navigation directly, because Open would wait until presses count and so
        // hide the early press that is tested here.
        Navigation.OpenMenu(new UnitDetailMenuData(Hero(1), Record(1)));
        Until(() => SceneFieldManager.instance.fading!.IsFadingOut());
        // This press lands while the fade is still running and must be ignored. After a second of
        // waiting the same button works and leads from 10 to 11.
        robot.Press("UNIT_LEVEL_UP").Wait(1);
        Assert.Equal(10, Hero(1).level);
        robot.Press("UNIT_LEVEL_UP");
        Assert.Equal(11, Hero(1).level);
        Rest();
    }

    [Fact]
    public void Enter_alone_buys_no_level_for_the_next_hero()
    {
        EnterGame();
        var page = Open<UnitDetail>(new UnitDetailMenuData(Hero(1), Record(1)));
        // Puts the focus on the level button of the first page. If the focus passed on to the page
        // of hero 4, one of the five Enter presses below would buy level 10.
        Focus.Set(page.owner.GetAllBelow<RepeatButton>().First().owner.Need<Button>(), true);
        page.Back();
        Until(() => !page.IsAlive());
        Open<UnitDetail>(new UnitDetailMenuData(Hero(4), Record(4)));
        for (var i = 0; i < 5; i++)
            robot.Wait(0.8f).Press(Key.Enter);
        Assert.Equal(9, Hero(4).level);
    }

    [Fact]
    public void Screens_keep_their_heroes_when_the_account_is_reloaded()
    {
        EnterGame();
        Page(1);
        // Reloads the account under the open page. Hero looks the hero up anew, so level 11 at the
        // end means that the press reached the reloaded hero, not an object kept from before.
        User.instance.CatchUp();
        Requests(1, "accounts/load");
        Rest();
        robot.Press("UNIT_LEVEL_UP").Wait(0.5f);
        Rest();
        Assert.Equal(11, Hero(1).level);
    }

    [Fact]
    public void A_change_whose_answer_got_lost_is_shown_after_the_next_connection()
    {
        EnterGame();
        Page(1);
        Fault("DropAnswer", "unitLevelUp", 2);
        // With the reload failing as well, the client cannot learn the server's level after the
        // cancel, and goes back to 10.
        Fault("Drop", "accounts/load", 2);
        robot.Press("UNIT_LEVEL_UP");
        Question().OnCancel();
        Rest();
        Assert.Equal(10, Hero(1).level);
        // The server already has level 11, and refuses.
        robot.Press("UNIT_LEVEL_UP");
        // The press itself can already show 11 before the server refuses. The purses are therefore
        // compared only after Rest, when they must agree on a single payment.
        Until(() => Hero(1).level == 11);
        Rest();
        Assert.Equal(
            (PurseOnServer(CurrencyEnum.GOLD), PurseOnServer(CurrencyEnum.MILK)),
            (Purse(CurrencyEnum.GOLD), Purse(CurrencyEnum.MILK))
        );
        // This time no new fault is set for the reload, so after the cancel the client must arrive
        // at the server's level 12 without another press.
        Fault("DropAnswer", "unitLevelUp", 2);
        // The page has been made anew.
        robot.Wait(Button.NoticeSeconds).Press("UNIT_LEVEL_UP");
        Question().OnCancel();
        Until(() => Hero(1).level == 12);
        BarTellsWhatTheServerKnows();
    }

    [Fact]
    public void A_refusal_is_seen_though_the_page_of_the_hero_was_left()
    {
        EnterGame();
        var list = Open<UnitList>(new UnitListMenuData());
        // Kept for the comparison at the end, when neither the hero's page nor the question may
        // have left a text on the list.
        var before = robot.Wait(4).Texts;
        Page(1);
        Fault("Error", "unitLevelUp", 9);
        // Down without Up keeps the button held while the page is left. The pointer is released
        // only after the list is back, so the refusal has to reach the player there.
        robot.Down(Robot.Middle(robot.Showing("UNIT_LEVEL_UP"))).Wait(0.1f);
        SceneFieldManager.instance.OnReturnButton();
        Until(() => list.owner.ActiveInHierarchy);
        robot.Wait(0.6f).Up();
        Question().OnCancel();
        robot.Wait(2);
        Assert.Equal(before, robot.Texts);
    }

    /// The levels belong to the hero for whom they were bought.
    [Fact]
    public void The_next_hero_waits_until_the_levels_are_bought()
    {
        EnterGame();
        var page = Page(1);
        // The hold buys levels on the client, and the next hero is asked for while the pointer is
        // still down. A page that turned at once could book them for the wrong hero.
        robot.Down(Robot.Middle(robot.Showing("UNIT_LEVEL_UP"))).Wait(0.7f);
        page.OnNextUnitButtonClick();
        robot.Up().Wait(0.1f);
        Rest();
        Assert.Equal([], BookDifferences);
    }

    /// Waits for running counters first.
    void BarTellsWhatTheServerKnows()
    {
        robot.Wait(2);
        // The server's amount goes through the same formatting as the bar's text, so the two
        // strings can be compared directly.
        var bar = Header.instance!.owner.GetAllBelow<CurrencyComponent>();
        foreach (var currency in (CurrencyEnum[])[CurrencyEnum.GOLD, CurrencyEnum.MILK])
            Assert.Equal(TextProvider.BigNumbers(PurseOnServer(currency)), bar.Find(c => c.currency == currency)!.count.text.text);
    }

    [Fact]
    public void The_header_shows_a_new_limit_without_a_gain()
    {
        isOneSided = true;
        EnterGame();
        Page(1);
        // Only the limit changes and the amount stays, so the bar must refresh its text although
        // there is nothing to count up.
        UserInfo.Get().CurrencyManager.SetCurrencyMaxComponent(CurrencyEnum.MILK, 777_000, true);
        Header.instance!.IncrementCurrencies();
        var milk = Header.instance.owner.GetAllBelow<CurrencyComponent>().Find(c => c.currency == CurrencyEnum.MILK)!;
        Assert.EndsWith("/777000", milk.count.text.text);
    }

    [Fact]
    public void A_refused_upgrade_is_reverted_on_the_screen()
    {
        EnterGame();
        var page = Page(1);
        // One snapshot serves both rounds, since the first refusal must be undone completely
        // before the star is tried. Item3 is the power, which shows below that a press took effect
        // before its answer came.
        var before = (Hero(1).level, Hero(1).star, Hero(1).GetPower(), Purse(CurrencyEnum.GOLD), Purse(CurrencyEnum.MILK), Shards(1));
        foreach (
            var (path, press) in (IEnumerable<(string, Action)>)
                [
                    ("unitLevelUp", () => robot.Hold(robot.Showing("UNIT_LEVEL_UP"), 0.7f)),
                    ("unitUpgrade", () => robot.Press("UNIT_STAR_EVOLVE")),
                ]
        )
        {
            // Here the server does answer, with a refusal. The client has to take the change back
            // without any popup, unlike a lost answer, which raises a question.
            Fault("Error", path, code: "BAD_LEVEL", status: 400);
            press();
            Assert.NotEqual(before.Item3, Hero(1).GetPower());
            Rest();
            Assert.False(Navigation.IsPopupActive);
            Assert.Equal(
                before,
                (Hero(1).level, Hero(1).star, Hero(1).GetPower(), Purse(CurrencyEnum.GOLD), Purse(CurrencyEnum.MILK), Shards(1))
            );
            Assert.False(page.HasPendingOrRunningLevelUp);
            BarTellsWhatTheServerKnows();
        }
        Assert.Equal([], BookDifferences);
        // The next attempt succeeds.
        robot.Press("UNIT_STAR_EVOLVE");
        Rest();
        // The second star costs 20 of the 25 shards, which leaves 5.
        Assert.Equal((2, 2, 5), (Hero(1).star, OnServer(1)["starLevel"]!.GetValue<int>(), Shards(1)));
    }

    [Fact]
    public void New_tiers_are_shown_card_by_card()
    {
        EnterGame();
        // Hero 4 goes from level 9 to 10, where ActionD and the ultimate begin. Hero 3 starts at
        // 18 and passes 20, where ActionA gets its second tier. The last value tells whether the
        // skill had an earlier tier.
        Assert.Equal([(SkillType.ActionD, 1, false), (SkillType.Ultimate, 1, false)], CardsAfter(4, 0.1f));
        Assert.Equal([(SkillType.ActionA, 2, true)], CardsAfter(3, 1));
        // The hold went on after the new tier.
        Assert.True(Hero(3).level > 20);

        List<(SkillType, int, bool)> CardsAfter(int number, float hold)
        {
            var page = Page(number);
            robot.Hold(robot.Showing("UNIT_LEVEL_UP"), hold);
            // Rest says nothing about cards, so the page must first have noticed the new skills.
            Until(() => page.HasPendingOrRunningSkillUp);
            Rest();
            var cards = new List<(SkillType, int, bool)>();
            while (Popup<PopupSkillUp>() is { } popup)
            {
                var shown = (SkillUpPopupData)popup.Data!;
                cards.Add((shown.skillType, shown.tier, shown.previousTierSkill != null));
                // A tap that was meant for the button below must not close it.
                Tap();
                Assert.Same(popup, Popup<PopupSkillUp>());
                // After this pause the same tap counts. The next turn of the loop finds either
                // another popup or none, which ends it.
                robot.Wait(2);
                Tap();
                robot.Wait(0.1f);
                Assert.NotSame(popup, Popup<PopupSkillUp>());
            }
            Assert.False(page.HasPendingOrRunningSkillUp);
            return cards;

            // The first hero's cards are closed with the pointer, those of the other one with a key.
            void Tap() => _ = number == 4 ? robot.Press(new System.Numerics.Vector2(100, 100)) : robot.Press(Key.Enter);
        }
    }

    [Fact]
    public void A_disabled_button_explains_why()
    {
        isOneSided = true;
        EnterGame();
        var page = Page(2);
        // Hero 2 has level 20 and one star, so the missing star is the reason.
        Says("MATERIALS_ERROR_STARS_REQUIRED");
        page = Page(1);
        // Level 11 needs 11 milk, so 3 is too little although there is plenty of gold.
        UserInfo.Get().CurrencyManager.SetCurrency(CurrencyEnum.MILK, 3, ReceivableSourceEnum.BATTLE, ReceivableSourceEnum.BATTLE);
        page.UpdateUI();
        Says("MATERIALS_ERROR_INSUFFICIENT");
        // The milk is still short here, so a linked level must be named ahead of missing
        // materials.
        Hero(1).LinkedLvl = 50;
        page.UpdateUI();
        Says("LINKED_LVL_BLOCK_LVL_UP");
        Hero(1).LinkedLvl = null;
        Assert.Empty(Requests(0, "unitLevelUp"));

        void Says(string reason)
        {
            robot.Press("UNIT_LEVEL_UP");
            Assert.True(IsSaid(reason), reason);
        }
    }

    /// Each further row of stars is unlocked by a battle.
    [Theory]
    [InlineData(4, false, false)]
    [InlineData(5, false, true)]
    [InlineData(5, true, false)]
    [InlineData(10, true, true)]
    public void Higher_stars_are_unlocked_by_their_battles(int star, bool gateIsWon, bool isAtTheTop)
    {
        isOneSided = true;
        EnterGame();
        // The guest start counts the gate as won, so the cases without it empty the history. That
        // changes nothing at star 4 but makes star 5 the top.
        if (!gateIsWon)
            UserInfo.Get().BattleHistoryManager.battleHistorySummaries.Clear();
        Hero(1).UpdateStarLevel(star);
        // A star costs 100 shards at the most, so with 500 only the battle and the last star can
        // decide the result.
        UserInfo.Get().InventoryManager.SetShardQuantityForUnit(101, 500, ReceivableSourceEnum.BATTLE);
        var status = new UnitItemUtils(Record(1), Hero(1));
        Assert.Equal((isAtTheTop, !isAtTheTop), (status.maxedOut, status.upgradeAvailable));
    }

    [Fact]
    public void Enough_shards_unlock_a_hero()
    {
        EnterGame();
        var page = Page(21);
        Fault("Error", "unitUnlock", code: "BAD_STAR", status: 400);
        robot.Press("UNIT_STAR_UNLOCK");
        Question().OnOk();
        // A refused unlock must leave no hero behind and take no shards.
        Assert.Equal((null, 30), (Hero(21), Shards(21)));

        robot.Wait(0.5f).Press("UNIT_STAR_UNLOCK");
        Seen<MenuNewUnit>();
        robot.Press("OK");
        Assert.Same(page, Seen<UnitDetail>());
        // Hero 21 begins with two stars and is paid for both at once: 10 + 20 = 30 shards, exactly
        // the player's stock.
        Assert.Equal((1, 2, 0, 2), (Hero(21).level, Hero(21).star, Shards(21), OnServer(21)["starLevel"]!.GetValue<int>()));
        // The page was opened without a config and must have taken up the new hero by itself.
        Assert.Same(Hero(21), page.Config);
        SceneFieldManager.instance.OnReturnButton();
        Until(() => Navigation.CurrentMenu != page);
    }

    [Fact]
    public void A_double_click_on_a_slot_neither_crafts_nor_puts_on_the_piece()
    {
        EnterGame();
        robot.Press(Page(5).gearsBlock.slots[0].owner);
        Until(() => SceneFieldManager.instance.fading!.IsFadingOut());
        // Stands for the second half of the double click: it hits the button of the overview
        // during the fade and must do nothing.
        robot.Press("GEAR_EQUIP").Wait(1);
        Assert.Empty(Hero(5).equippedSlots);
        robot.Press("GEAR_EQUIP");
        Rest();
        Assert.Equal([SlotType.HEAD], Hero(5).equippedSlots);
    }

    [Fact]
    public void Gear_is_crafted_equipped_and_merged()
    {
        EnterGame();
        var page = Page(5);
        var slots = page.gearsBlock.slots;
        // A lesson may hide the gear once.
        UnitGearsDetails.StopShowGears = true;
        // The first UpdateUI uses the flag up, so the gear is hidden once and is back after the
        // second.
        foreach (var isShown in new[] { false, true })
        {
            page.UpdateUI();
            Assert.Equal(isShown, slots[0].owner.ActiveInHierarchy);
        }
        page.gearsBlock.OnLockedButton();
        Assert.True(IsSaid("GEAR_FUSE_EQUIP_NOTIFICATION"));
        // The first tier has a head and a chest slot, filled with the hat and the coat. One of the
        // two hats remains as an ingredient for the crown.
        foreach (var slot in slots.Take(2))
        {
            robot.Press(slot.owner);
            Seen<MenuGearOverview>();
            robot.Press("GEAR_EQUIP");
            Rest();
            Assert.Contains("GEAR_WORN", robot.Texts);
            Navigation.CurrentMenu!.Back();
            Seen<UnitDetail>();
        }
        // Measured with both pieces worn. The merge empties the slots but must keep this power.
        var power = Hero(5).GetPower();
        // A double click on the hero in the list only opens this page.
        Navigation.CurrentMenu!.Back();
        Navigation.OpenMenu(new UnitDetailMenuData(Hero(5), Record(5)));
        Until(() => SceneFieldManager.instance.fading!.IsFadingOut());
        robot.Press("GEAR_MERGE").Wait(1);
        Assert.Equal(0, Hero(5).tier);
        // The page was opened anew, so the slots of the earlier page object can no longer be used.
        slots = Seen<UnitDetail>().gearsBlock.slots;
        robot.Press("GEAR_MERGE");
        Rest();
        // The equipped gear is now part of the hero.
        Assert.Equal((1, 0, power), (Hero(5).tier, Hero(5).equippedSlots.Count, Hero(5).GetPower()));

        var gold = Purse(CurrencyEnum.GOLD);
        // Leaves 99 gold, one less than the crown costs. The opposite amount is booked back before
        // the real attempt.
        InOneCall(c => c.Currency(CurrencyEnum.GOLD, 99 - gold));
        robot.Press(slots[0].owner);
        Seen<MenuGearOverview>();
        robot.Press("GEAR_CRAFT");
        Assert.True(IsSaid("GEAR_FUSE_GOLD_NOTIFICATION"));
        Navigation.CurrentMenu!.Back();
        Seen<UnitDetail>();
        InOneCall(c => c.Currency(CurrencyEnum.GOLD, gold - 99));
        robot.Press(slots[0].owner);
        Seen<MenuGearOverview>();
        robot.Press("GEAR_CRAFT");
        Until(() => Popup<PopupResultRewards>() != null);
        Popup<PopupResultRewards>()!.Close();
        Assert.Equal((gold - 100, gold - 100), (Purse(CurrencyEnum.GOLD), PurseOnServer(CurrencyEnum.GOLD)));
        robot.Wait(0.3f).Press("GEAR_EQUIP");
        Rest();
        Assert.Equal([SlotType.HEAD], Hero(5).equippedSlots);
        Assert.True(Hero(5).GetPower() > power);
        var crown = GameDataManager.Current!.names.Find<ItemData>("crown")!;
        // The crafted crown went from the stock into the slot, so none is left over.
        Assert.Equal(0, UserInfo.Get().InventoryManager.GetQuantityOfItem(crown.itemType, crown.internalId));
        Assert.Equal([], BookDifferences);
    }

    [Fact]
    public void A_page_shows_what_the_server_has_done_though_its_answer_is_lost()
    {
        EnterGame();
        // The player has turned to this hero from another one.
        for (var page = Page(2); page.UnitData != Record(1); )
            page.OnNextUnitButtonClick();
        Lose("unitUpgrade", "UNIT_STAR_EVOLVE");
        Assert.Equal(Record(1), Seen<UnitDetail>().UnitData);
        Assert.Equal((2, 5), (Hero(1).star, Shards(1)));

        Page(21);
        Lose("unitUnlock", "UNIT_STAR_UNLOCK");
        Seen<MenuNewUnit>();
        robot.Press("OK");
        Assert.Equal((2, 0), (Seen<UnitDetail>().Config!.star, Shards(21)));

        robot.Press(Page(5).gearsBlock.slots[0].owner);
        Seen<MenuGearOverview>();
        Lose("equipGear", "GEAR_EQUIP");
        // The loss is told in a question. Once that is dismissed, the overview below must already
        // show the piece as worn.
        Assert.Equal("ANSWER_LOST", Question().description.text);
        Question().OnOk();
        Assert.Contains("GEAR_WORN", robot.Texts);

        // The server carries out the change but its answer does not arrive. After the cancel, the
        // client must have fetched the result by the time Rest returns.
        void Lose(string path, string button)
        {
            Fault("DropAnswer", path, 2);
            robot.Press(button);
            Question().OnCancel();
            Rest();
        }
    }

    [Fact]
    public void The_list_of_skills_includes_future_tiers()
    {
        EnterGame();
        // The number of tiers follows from the hero's skill lists: ActionA has two entries and so
        // two tiers, ActionC just one. The cards are in order of their unlock level. Hero 1 has
        // level 10, so those from 20 on are still ahead.
        var cards = PopupSkillList.CardsOf(Record(1), 1);
        Assert.Equal(
            [
                (SkillType.ActionA, 1, -1),
                (SkillType.ActionB, 1, -1),
                (SkillType.ActionC, 1, 5),
                (SkillType.ActionD, 1, 10),
                (SkillType.Ultimate, 1, 10),
                (SkillType.ActionA, 2, 20),
                (SkillType.ActionB, 2, 30),
                (SkillType.Ultimate, 2, 40),
            ],
            cards.Take(8).Select(c => (c.skillType, c.tier, c.unlockLevel))
        );
    }

    [Fact]
    public void Closing_the_screen_of_a_new_hero_calls_back_once()
    {
        EnterGame();
        // A counter instead of a flag, so that a second call would be noticed.
        var closed = 0;
        // Changes the game data itself, and does so before the page is built from it. Epic stands
        // for three pips.
        Record(1).rarity = Rarity.EPIC;
        var page = Open<MenuNewUnit>(new NewUnitMenuData(Record(1), () => closed++));
        Assert.Equal(3, page.owner.GetAllBelow<Piece>().Count(p => p.Name == "rarity-pip"));
        page.Back();
        Until(() => closed > 0);
        Assert.Equal(1, closed);
    }

    [Fact]
    public void The_limit_of_a_lesson_holds_for_one_hero_only()
    {
        EnterGame();
        var page = Page(1);
        // With the limit at 11 the second press must change nothing. Turning to the next hero and
        // back drops the limit, so the third press reaches 12.
        page.SetLevelUpCeil(11);
        void Press(int level)
        {
            robot.Press("UNIT_LEVEL_UP");
            Rest();
            Assert.Equal(level, Hero(1).level);
        }
        Press(11);
        Press(11);
        page.OnNextUnitButtonClick();
        page.OnPreviousUnitButtonClick();
        Press(12);
    }

    [Fact]
    public void Only_one_star_is_celebrated_at_a_time_and_none_on_the_page_of_another_hero()
    {
        EnterGame();
        // With the 25 of the start this makes 125 shards, enough for the second star at 20 and the
        // third at 30.
        Give(100, "h1-shard");
        var page = Page(1);
        for (var star = 2; star < 4; star++)
        {
            robot.Press("UNIT_STAR_EVOLVE");
            Until(() => Hero(1).star == star && NetworkHelper.instance.IsIdle);
            Rest();
            // In the second round this fails if the celebration of the first star is still on the
            // page.
            Assert.Single(page.owner.GetAllBelow<UnitDetailUIStarUp>());
        }
        page.OnNextUnitButtonClick();
        Frames(2);
        Assert.Empty(page.owner.GetAllBelow<UnitDetailUIStarUp>());
        // The start gives shards only for heroes 1 and 21, so the neighbour cannot evolve and
        // offers to find shards instead.
        Assert.True(robot.Sees("UNIT_STAR_FIND"));
    }
}
