/*
 * Runs the game against the test server and checks how menus, popups and scenes follow one
 * another, and how a name field handles its server check. Begin logs in and reaches the home page,
 * and the tests call it before anything else because they rely on that menu and on the player's
 * data. Changes of screen take many frames, so a step that opens something is followed by Arrive
 * or Until before the state is read. Navigation, the menu manager and the header are reached
 * through static members, so later steps in a test build on the screens that earlier ones left.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Settings;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.Menus.Start;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Tarnwick.Tests.Main.Core;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Main.UI;

public sealed class NavigationTests : OnlineGame
{
    void Begin()
    {
        EnterGame();
        Arrive<Homepage>();
    }

    /// <summary>
    /// Builds new data at every read, from the first unit in the player's list, so it works only
    /// after Begin and with at least one unit.
    /// </summary>
    static UnitDetailMenuData Hero => new(UserInfo.Get().UnitManager.GetUnitListCopy()[0]);

    [Fact]
    public void Whoever_goes_home_from_the_pond_still_hears_what_he_has_won()
    {
        Begin();
        Navigation.BasicMenuOpen(ScreenType.SETTINGS);
        Arrive<MenuSettings>();
        var shard = Item("dorabel-shard");
        Navigation.OpenMenu(
            new ItemOpeningMenuData(
                ScreenType.MULTIPLE_GACHA_OPENING,
                [
                    new()
                    {
                        type = (int)shard.itemType,
                        instanceId = shard.internalId,
                        quantity = 5,
                        source = (int)ReceivableSourceEnum.SHOP,
                    },
                ],
                HeaderEnum.HARD_CURRENCY
            )
        );
        Arrive<MenuMultipleGachaOpening>();
        // Home is chosen on the opening screen without going through the rewards, so they must
        // appear as a popup on the home page.
        HomeButtonComponent.OnHome();
        Arrive<Homepage>();
        Assert.IsType<PopupResultRewards>(Navigation.ActivePopup);
    }

    /// The first change may be anywhere when the second begins.
    [Fact]
    public void After_two_changes_of_scene_at_once_the_game_waits_for_the_second()
    {
        Begin();
        // The gap between the two changes grows from 0 to 19 frames, so that the second meets the
        // first at different stages of its loading.
        for (var frames = 0; frames < 20; frames++)
        {
            SceneFieldManager.instance.OpenMenuScene();
            Frames(frames);
            SceneFieldManager.instance.OpenSplashScene();
            Until(() => !SceneFieldManager.IsSceneLoading);
            // The number of frames is on both sides so that a failure names the gap at which it
            // happened.
            Assert.Equal((frames, typeof(MenuStart)), (frames, Navigation.CurrentMenu?.GetType()));
        }
    }

    [Fact]
    public void From_two_steps_away_a_button_leads_home()
    {
        Begin();
        // Looks the button up anew at each call, because the header's active parts change with the
        // menu.
        bool HasShortcut() => Header.instance!.FindActiveHeaderComponent<HomeButtonComponent>() != null;
        // An errand has led here.
        Navigation.ReplacerNavigationScreen = [new(SceneType.MENU, ScreenType.MISSIONS)];
        Navigation.BasicMenuOpen(ScreenType.SETTINGS);
        // The back key does nothing while the curtain is closed.
        robot.Press(Key.Escape);
        Arrive<MenuSettings>();
        Assert.False(HasShortcut());
        Navigation.OpenMenu(Hero);
        Arrive<UnitDetail>();
        // Settings are one step from home and have no shortcut; the hero's page, opened from
        // there, is the second step and has one.
        Assert.True(HasShortcut());
        robot.Press(Header.instance!.FindActiveHeaderComponent<HomeButtonComponent>()!.owner);
        Arrive<Homepage>();
        // There is nothing to go back to.
        Navigation.NavigationGoBack();
        // Gives a mistaken change of screen time to show itself before the menu is checked.
        Frames(30);
        Assert.IsType<Homepage>(Navigation.CurrentMenu);
        robot.Press(Key.Escape);
        Assert.Equal(TextProvider.GetText("EXIT_TITLE"), Question().title.text);
    }

    [Fact]
    public void At_home_the_back_key_asks_before_the_game_ends()
    {
        Begin();
        NetworkHelper.instance.DisplayLoadingOverlay(true, true);
        robot.Press(Key.Escape);
        // While the loading overlay is up, the back key must not open the question.
        Assert.Null(Navigation.ActivePopup);
        NetworkHelper.instance.DisplayLoadingOverlay(false);
        Until(() => !NetworkHelper.instance.IsLoadingOverlayActive());
        // Staying comes first, because it has to leave the game running for the second round. The
        // answer is part of the comparison so that a failure names it.
        foreach (var (answer, ends) in new[] { ("BUTTON_STAY", false), ("BUTTON_LEAVE", true) })
        {
            robot.Press(Key.Escape);
            Assert.Equal(TextProvider.GetText("EXIT_TITLE"), Question().title.text);
            robot.Wait(0.5f).Press(TextProvider.GetText(answer)).Wait(0.5f);
            Assert.Equal((answer, ends), (answer, World.IsQuitting));
        }
    }

    /// The page of a hero without a hero, and a purchase of nothing.
    [Fact]
    public void A_screen_that_fails_while_it_opens_is_taken_back()
    {
        Begin();
        Navigation.OpenMenu(Hero);
        Arrive<UnitDetail>();
        var (menu, way) = (Navigation.CurrentMenu, Navigation.GetStringNavigation());
        // The page is opened without the data it needs. The failure must show a notification, open
        // the curtain again and leave both the menu and the way back as they were.
        Navigation.BasicMenuOpen(ScreenType.UNIT_DETAIL);
        Until(() => World.First<UiNotification>() != null && SceneFieldManager.instance.fading!.IsInStandBy());
        // A popup that fails gives null, and the overlay behind popups must not stay active, or it
        // would lie over the menu.
        Assert.Null(Navigation.OpenPopup(new(SceneType.MENU, ScreenType.SHOP_CONFIRMATION_POPUP)));
        Frames(2);
        Assert.Equal(
            (menu, way, false),
            (Navigation.CurrentMenu, Navigation.GetStringNavigation(), MenuManager.instance!.popupOverlay!.Active)
        );
    }

    [Fact]
    public void A_menu_covers_the_popups_below_until_the_player_comes_back()
    {
        Begin();
        var profile = Navigation.OpenPopup(new(SceneType.MENU, ScreenType.PROFILE_POPUP))!;
        Navigation.OpenMenu(Hero);
        Arrive<UnitDetail>();
        // The popup is hidden but kept: the back button brings back the same object, whereas
        // ForceBackMenu to the home page, further down, drops it.
        Assert.Equal((false, null), (profile.owner.Active, Navigation.ActivePopup));
        robot.Press(World.First<BackButtonComponent>()!.owner);
        Arrive<Homepage>();
        Assert.Equal((true, profile), (profile.owner.Active, Navigation.ActivePopup));
        Navigation.OpenMenu(Hero);
        Arrive<UnitDetail>();
        Navigation.ForceBackMenu(ScreenType.HOME);
        Arrive<Homepage>();
        Assert.Null(Navigation.ActivePopup);
    }

    [Fact]
    public void A_name_whose_check_has_failed_is_read_again_when_it_changes()
    {
        Begin();
        List<bool> told = [];
        MenuManager.instance!.popupContainer.Add(ProfanityCheck.Create(Skin.Middle(500, 80), out var name, 20));
        name.Init(null, told.Add);
        Fault("Error", "/api/profanity/query", code: "REFUSED", status: 400);
        // The clock sign on the text field is what tells that a check is still running.
        bool IsBeingRead() => name.textField.owner.Has("sign-clock");
        name.Text = "Tilda";
        Assert.True(IsBeingRead());
        Until(() => !IsBeingRead());
        // The failed check alone is not relied on to show a message; after Notify the error code
        // must become visible.
        name.Notify();
        Until(() => robot.Sees("REFUSED"));
        Assert.Equal((false, false), (IsBeingRead(), told.Contains(true)));
        (name.Text, name.Text) = ("Tild", "Tilda");
        // The text went over "Tild" back to the name that failed. The mark can appear only if that
        // name is sent again, so a failed check must not be kept as an answer.
        Until(() => name.ok.Active);
    }

    /// The player goes on writing while the server reads.
    [Fact]
    public void Only_the_answer_about_the_present_name_counts()
    {
        Begin();
        List<bool> told = [];
        var isNewRead = false;
        MenuManager.instance!.popupContainer.Add(ProfanityCheck.Create(Skin.Middle(500, 80), out var name, 20));
        name.Init(null, told.Add);
        name.Text = "Tilda";
        // The name is changed just as the answer about "Tilda" comes in, which makes that answer
        // outdated. The inner call then waits for the one about "Wick".
        WhenAnswered<ProfanityCheckResponse>(() =>
        {
            name.Text = "Wick";
            WhenAnswered<ProfanityCheckResponse>(() => isNewRead = true);
        });
        Until(() => told.Contains(true));
        Assert.True(isNewRead);
        // The single true comes last, and isNewRead was set by then, so it belongs to "Wick". Had
        // the answer about "Tilda" counted, true would have come too early.
        Assert.Equal([false, false, true], told);
        Assert.True(name.ok.Active);
    }
}
