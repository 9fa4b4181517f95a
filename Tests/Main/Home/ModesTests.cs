/*
 * Checks that places of the game stay locked until their own battle is won, and that a slot of the
 * temple must be bought before it can be filled. Win books a victory on both sides, Open leads to
 * a screen in such a way that its buttons are set up anew, and Arrive waits until a screen can be
 * used. The order matters: a victory shows on a button only after its screen has been opened
 * again.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Home.Temple;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Core;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Main.Home;

/// The modes at home and the rooms of the gatehouse that are unlocked by battles.
public sealed class ModesTests : OnlineGame
{
    /// <summary>
    /// The ids of the four battles in the records below, which stand for the places they unlock.
    /// </summary>
    static readonly int[] keys = [5, 8, 9, 12];

    protected override SmallWorld.More More =>
        new(
            """
            {
                "battle modes": { "id": 5, "enemy1": { "unit": "gnaw" } }, "battle crusher": { "id": 8, "enemy1": { "unit": "gnaw" } },
                "battle events": { "id": 9, "enemy1": { "unit": "gnaw" } }, "battle temple": { "id": 12, "enemy1": { "unit": "gnaw" } },
                "region gates": { "id": 3, "battles": ["battle modes", "battle crusher", "battle events", "battle temple"] },
                "temple temple": { "slots": [{ "id": 1, "costs": ["100 gold"] }], "refreshCost": ["50 gold"] },
            }
            """,
            "\"castle tower\": \"every Monday\"",
            "\"castleId\": \"castle tower\", \"linkedLvlData\": \"temple\""
        );

    /// In the game and on the server.
    void Win(int battle)
    {
        var history = UserInfo.Get().BattleHistoryManager;
        history.FinishBattle(GameDataManager.Current!.GetBattleDataList()[battle], new() { isVictory = true, star = 3 }, null);
        var account = server.Services.LoadAccount(long.Parse(UserHelper.GetAccountId()))!;
        // The summaries go through JSON, so the account gets objects of its own and shares none
        // with the game. This replaces the whole history on the server and not just one battle.
        account.player.accountBattleHistoryManager.battleHistorySummaries = Json.Read<Dictionary<int, RegionHistorySummary>>(
            Json.Write(history.battleHistorySummaries)
        )!;
        server.Services.SaveAccount(account);
    }

    /// <summary>
    /// The screen must be the right one, be ready, and have no fade running, as a press during the
    /// fade could be lost.
    /// </summary>
    void Arrive(ScreenType screen) =>
        Until(() =>
            Navigation.CurrentMenu is { IsReadyForDisplay: true } menu
            && menu.Data?.screenType == screen
            && SceneFieldManager.instance.fading!.IsInStandBy()
        );

    /// Buttons are locked or unlocked when their screen appears.
    void Open(ScreenType place)
    {
        // From home, another place is opened directly. Home itself cannot be opened from home, so
        // a detour leads through the list of units and back. From elsewhere the way goes home
        // first and then, by one more call, to the place.
        if (Navigation.CurrentMenu is Homepage)
        {
            var other = place == ScreenType.HOME ? ScreenType.UNIT_LIST : place;
            Navigation.BasicMenuOpen(other);
            Arrive(other);
            if (other == place)
                return;
        }
        Navigation.CurrentMenu!.Back();
        Arrive(ScreenType.HOME);
        if (place != ScreenType.HOME)
            Open(place);
    }

    [Theory]
    [InlineData(5, ScreenType.HOME, "GAMEMODE_CASTLE", ScreenType.CASTLE)]
    [InlineData(5, ScreenType.HOME, "GAMEMODE_MIRROR", ScreenType.MIRROR)]
    [InlineData(5, ScreenType.HOME, "GAMEMODE_MAGIC_BEAN", ScreenType.MAGIC_BEAN)]
    [InlineData(9, ScreenType.HOME, "MENU_EVENT_HOMEPAGE_BUTTON", ScreenType.EVENTS_MENU)]
    [InlineData(8, ScreenType.CONCIERGERIE, "CRUSH_MACHINE_HEADER", ScreenType.CRUSH_MACHINE_MENU)]
    [InlineData(12, ScreenType.CONCIERGERIE, "LINKED_LVL_TITLE", ScreenType.LINKED_LVL_MENU)]
    public void A_place_opens_after_its_own_battle(int key, ScreenType at, string tile, ScreenType screen)
    {
        isOneSided = true;
        EnterGame();
        // The other three battles are won first, so a place that listens to the wrong battle would
        // be open too early.
        foreach (var other in keys.Where(k => k != key))
            Win(other);
        Open(at);
        Frames(60);
        // Locked buttons at home show their condition in place of their name.
        if (new[] { tile, "LOCKED_MODE_BUTTON" }.FirstOrDefault(t => robot.Reaches(t)) is { } words)
            robot.Press(words);
        Frames(60);
        // Pressing the locked button must not lead anywhere.
        Assert.Equal(at, Navigation.CurrentMenu!.Data?.screenType);

        Win(key);
        // Listening begins before the screen opens, or a sound at its appearance would be missed.
        var heard = Ears.Open("crown");
        Open(at);
        Until(() => robot.Reaches(tile));
        // The padlock falls off.
        Until(() => !World.All<Piece>().Exists(p => p.Name == "sign-lock"));
        // At home only the present battle of the story unlocks something with an animation.
        Assert.Equal(at == ScreenType.CONCIERGERIE, heard.Contains("crown"));
        robot.Press(tile);
        Arrive(screen);
    }

    [Fact]
    public void A_temple_needs_four_heroes_who_lend_their_level_and_others_who_borrow_it()
    {
        EnterGame();
        Navigation.BasicMenuOpen(ScreenType.LINKED_LVL_MENU);
        Arrive(ScreenType.LINKED_LVL_MENU);
        // With too few heroes the temple has no level to show, and a question mark stands in its
        // place.
        Assert.StartsWith("?", Navigation.CurrentMenu!.owner.Words());
        Assert.True(robot.Sees("LINKED_LVL_COUNT_ERROR"));
        Write("LINKED_LVL_CHOOSE {0}");
        // The first press buys the slot and offers no choice of heroes; the second, on the same
        // slot, does.
        foreach (var isBought in new[] { false, true })
        {
            robot.Wait(0.5f).Press(World.First<LinkedLvlSlot>()!.owner).Wait(0.5f);
            Assert.Equal(isBought, robot.Sees("LINKED_LVL_CHOOSE ?"));
            // The purchase must be settled with the server before the slot is pressed again.
            Until(() => NetworkHelper.instance.IsIdle);
        }
    }
}
