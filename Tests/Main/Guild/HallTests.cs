/*
 * Drives the guild screens through the running client and checks them against the state of
 * `server`, which the tests also change directly to play the part of other players or machines. A
 * test starts with `Hall`, which enters the game and opens the guild hall, or with `Found`, which
 * goes on from there to a guild led by the player. It then opens popups, writes into their checked
 * fields with `Write`, answers questions and confirmations, and waits with `Until` for the client
 * to catch up. Changes made straight on the server reach the client later, so many tests call
 * `Mine.Refresh` or provoke a refusal. `Rests` covers requests alone; where rows or popups still
 * move, frames are waited for as well.
 */
using System.Numerics;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Guild;
using Tarnwick.Main.Menus.Profile;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Core;
using Tarnwick.Tests.Main.Network;
using Xunit;
using static Tarnwick.Records.Guilds.GuildInfo;

namespace Tarnwick.Tests.Main.Guild;

/// The guild hall: searching, founding, joining and leading.
public sealed class HallTests : OnlineGame
{
    /// <summary>
    /// Two backgrounds, two fronts and two colours are the whole choice of emblems. Tests count on
    /// their order: index 1 is the last picture of its kind, and `#3060A0` is the second colour,
    /// while `#102030` is deliberately absent from the list.
    /// </summary>
    protected override SmallWorld.More More =>
        new(
            """{ "guild icons emblems": { "backgrounds": ["emblems/a", "emblems/b"], "fronts": ["emblems/c", "emblems/d"], "colors": ["#C04030", "#3060A0"] } }""",
            Game: "\"guildIcons\": \"emblems\""
        );

    /// <summary>
    /// Asked for anew at each use, so a test that has changed or lost its guild reads the present
    /// state and not one it took earlier.
    /// </summary>
    static GuildManager Mine => UserInfo.Get().GuildManager;

    /// <summary>
    /// `Hall` gives 1000 of these, so the sums in the tests follow from there: 500 are left after
    /// founding a guild and 300 after renaming it as well.
    /// </summary>
    static long Gems => UserInfo.Get().CurrencyManager.GetCurrency(CurrencyEnum.HARD);

    /// <summary>
    /// Ends only when the hall is the current menu, the fading is over and no request is under way.
    /// Without that wait a popup opened next could meet a screen that is still changing. Guilds
    /// that the first list should show have to be on the server before this call.
    /// </summary>
    void Hall()
    {
        EnterGame();
        Give(1000, "hard");
        Navigation.BasicMenuOpen(ScreenType.GUILD_HALL_MENU);
        Until(() => Navigation.CurrentMenu is GuildMenu && SceneFieldManager.instance.fading!.IsInStandBy() && Rests);
    }

    /// <summary>
    /// Says nothing about animations, nor about a request that has yet to start. Tests that must
    /// prove that nothing was sent let some frames pass first.
    /// </summary>
    static bool Rests => NetworkHelper.instance.IsIdle;

    /// <summary>
    /// `T` has to fit the screen type. The `!` checks nothing: if no popup comes back, the test
    /// fails where it first uses the result.
    /// </summary>
    static T Open<T>(ScreenType popup)
        where T : BasePopup => Navigation.OpenPopup<T>(new(SceneType.MENU, popup))!;

    /// <summary>
    /// Waits for a verdict and not for a good one: a refused text ends the wait through `error`
    /// just as an accepted one does through `ok`. The caller has to check which it was if that
    /// matters.
    /// </summary>
    void Write(ProfanityCheck field, string text)
    {
        field.Text = text;
        Until(() => field.ok.Active || field.error.Active);
    }

    /// The button that empties a field is there only while the field has words.
    static void Erase(ProfanityCheck field)
    {
        // Looked up at each call instead of being kept, because the same search has to find the
        // button before the click and nothing after it.
        Button? Eraser() => field.textField.owner.GetAllBelow<Button>().Find(b => b.owner.Has("sign-close"));
        Eraser()!.Click();
        Assert.Equal(("", null), (field.Text, Eraser()));
    }

    /// <summary>
    /// Leaves the player as master of "The Owls" with 500 gems. The name alone does not unlock the
    /// purchase; confirming an emblem does. The last wait also demands that no popup is left, so
    /// callers can open their own at once.
    /// </summary>
    void Found()
    {
        Hall();
        var popup = Open<GuildCreationPopup>(ScreenType.GUILD_CREATION_POPUP);
        Write(popup.profanity, "The Owls");
        Assert.Equal(CostButton.State.CAN_NOT_BUY, popup.confirm.CurrentState);
        popup.OpenIcon();
        Popup<GuildIconPopup>()!.OnConfirm();
        Until(() => popup.confirm.CurrentState == CostButton.State.CAN_BUY);
        popup.Create();
        Until(() => Mine.HasGuild && Rests && Popup<BasePopup>() == null);
    }

    /// <summary>
    /// 1000 gems less the price of 500 leave 500. The hall must also have changed sides: its own
    /// panel and all buttons for editing are there, and the search panel is gone.
    /// </summary>
    [Fact]
    public void A_guild_is_founded_with_a_name_an_emblem_and_500_gems()
    {
        Found();
        Assert.Equal(("The Owls", Role.MASTER, 500), (Mine.Guild!.name, Mine.Role, Gems));
        var hall = (GuildMenu)Navigation.CurrentMenu!;
        Assert.True(hall.hall.Active && hall.edit.All(e => e.Active) && !hall.searchPanel.owner.Active);
    }

    /// A guild with an emblem that is not founded yet.
    static GuildCreationPopup Draw()
    {
        // The hall has to be open already. The emblem is confirmed first, so that writing a good
        // name is the one step left before `Create`.
        var popup = Open<GuildCreationPopup>(ScreenType.GUILD_CREATION_POPUP);
        popup.OpenIcon();
        Popup<GuildIconPopup>()!.OnConfirm();
        return popup;
    }

    /// <summary>
    /// That a name is taken comes out only when `Create` is refused. The field has to remember that
    /// answer: another name unlocks the button, and the first one is marked wrong again without a
    /// second `Create`.
    /// </summary>
    [Fact]
    public void A_taken_name_stays_refused_when_it_is_typed_again()
    {
        Hall();
        // Taken from the server's own guilds, so it is sure to collide.
        var taken = server.Services.Company.Guilds[0].Text.Name.In("en");
        var popup = Draw();
        Write(popup.profanity, taken);
        popup.Create();
        Question().OnOk();
        Assert.True(popup.profanity.error.Active);
        Write(popup.profanity, "The Owls");
        Assert.Equal(CostButton.State.CAN_BUY, popup.confirm.CurrentState);
        Write(popup.profanity, taken);
        Assert.True(popup.profanity.error.Active);
        // A click on the blocked button has to give the reason, not just do nothing.
        popup.OnBlockedClick();
        Until(() => robot.Sees(TextProvider.GetText("ERR_USED_NAME")));
    }

    /// <summary>
    /// Two rounds with the same number, because the second is the one that could fail: a search
    /// that remembers its last words might take them for nothing new.
    /// </summary>
    [Fact]
    public void The_same_guild_can_be_searched_again_after_the_search_was_cleared()
    {
        Hall();
        var panel = ((GuildMenu)Navigation.CurrentMenu!).searchPanel;
        int Listed() => panel.owner.GetAllBelow<GuildItem>().Count(g => g.IsActiveAndEnabled);
        for (var i = 0; i < 2; i++)
        {
            Until(() => Listed() > 1);
            // The field is empty here, in the first round as after `Clear`, so the button that
            // empties it must not be there.
            Assert.False(panel.owner.Has("sign-close"));
            // The number of a guild fits one guild, which makes the expected count exactly 1.
            panel.owner.GetBelow<InputField>()!.text = $"{server.Services.Company.Guilds[0].Id}";
            robot.Press("GUILD_SEARCH");
            Until(() => Rests && Listed() == 1);
            // The others were still appearing.
            Frames(60);
            // Counted a second time after the pause: the list may be right for a moment and then
            // fill up with rows from the earlier, longer list.
            Assert.Equal(1, Listed());
            // Brings the whole list back, which the first wait of the next round relies on.
            panel.Clear();
        }
    }

    /// <summary>
    /// With `DropAnswer` the founding takes effect on the server though the client hears nothing of
    /// it. After both questions are answered the client must find the guild by itself and close the
    /// popup.
    /// </summary>
    [Fact]
    public void A_new_guild_is_shown_though_the_answer_is_lost()
    {
        Hall();
        var popup = Draw();
        Write(popup.profanity, "The Owls");
        Fault("DropAnswer", "/guilds/create", 2);
        popup.Create();
        Question().OnCancel();
        Question().OnOk();
        Until(() => Mine.HasGuild && Popup<BasePopup>() == null);
    }

    /// <summary>
    /// Recovering from the lost answer replaces the hall by a new one. What the player had there,
    /// the chosen tab and the half-written line, has to be carried over to it.
    /// </summary>
    [Fact]
    public void After_a_lost_answer_the_hall_keeps_its_tab_and_what_is_being_typed()
    {
        Found();
        var hall = (GuildMenu)Navigation.CurrentMenu!;
        // Takes the hall as an argument because there are two in this test: the one that was typed
        // in and the one that takes its place.
        static InputField Line(GuildMenu of) => of.hall.GetAllBelow<InputField>().Single();
        hall.OnSelect(hall.owner.GetAllBelow<Tab>()[1]);
        robot.Wait(1).Press(Line(hall).owner).Type("Who has the");
        Fault("DropAnswer", "/guilds/announcement", 2);
        var notice = Open<GuildAnnouncementPopup>(ScreenType.GUILD_ANNOUNCEMENT_POPUP);
        Write(notice.owner.GetBelow<ProfanityCheck>()!, "Fair tonight");
        notice.OnConfirm();
        Question().OnCancel();
        Question().OnOk();
        // The old hall must really be gone. Otherwise the next check could read the old field and
        // prove nothing.
        Until(() => !hall.IsAlive() && SceneFieldManager.instance.fading!.IsInStandBy());
        // The notice did reach the server, so the new hall knows it, although its sending looked
        // like a failure.
        Assert.Equal(("Fair tonight", "Who has the"), (Mine.Guild!.announcement, Line((GuildMenu)Navigation.CurrentMenu!).text));
        // Nor does Escape throw it away.
        Assert.True(Line((GuildMenu)Navigation.CurrentMenu!).IsWritten);
    }

    /// <summary>
    /// Pressing Escape again and again while writing must not lead out of the hall. Going back on
    /// purpose must still work afterwards, with no unfinished line holding the player there.
    /// </summary>
    [Fact]
    public void Escape_leaves_no_line_behind_that_is_being_written()
    {
        Found();
        var hall = (GuildMenu)Navigation.CurrentMenu!;
        hall.OnSelect(hall.owner.GetAllBelow<Tab>()[1]);
        robot.Wait(1).Press(hall.hall.GetAllBelow<InputField>().Single().owner).Type("Who has the");
        // Half a second after each press lets the game act on it, so that five separate presses
        // are tested and not one.
        for (var i = 0; i < 5; i++)
            robot.Press(Key.Escape).Wait(0.5f);
        Assert.Same(hall, Navigation.CurrentMenu);
        BackButtonComponent.OnBack();
        Until(() => Navigation.CurrentMenu != hall);
    }

    /// <summary>
    /// The counterpart of the lost answer: with `Drop` the notice does not take effect, so the
    /// popup has to be there again with its words, ready for another try.
    /// </summary>
    [Fact]
    public void A_notice_that_did_not_arrive_stays_where_it_was_written()
    {
        Found();
        var notice = Open<GuildAnnouncementPopup>(ScreenType.GUILD_ANNOUNCEMENT_POPUP);
        Write(notice.owner.GetBelow<ProfanityCheck>()!, "Fair tonight");
        Fault("Drop", "/guilds/announcement", 2);
        notice.OnConfirm();
        Question().OnCancel();
        Question().OnOk();
        Until(() => SceneFieldManager.instance.fading!.IsInStandBy());
        // The popup is looked up again instead of using `notice`, which need not be the same
        // object after the recovery.
        Assert.Equal("Fair tonight", Popup<GuildAnnouncementPopup>()?.owner.GetBelow<ProfanityCheck>()!.Text);
    }

    /// <summary>
    /// The server has carried out the leaving, but its answer is lost. The player must read of a
    /// network error and not of a refusal, since the guild is in fact left.
    /// </summary>
    [Fact]
    public void Whoever_leaves_without_an_answer_is_not_told_to_be_still_here()
    {
        Found();
        var popup = Open<GuildManagePopup>(ScreenType.GUILD_MANAGE_POPUP);
        Fault("DropAnswer", "/guilds/leave", 2);
        popup.Leave();
        Popup<ConfirmPopup>()!.Confirm();
        Question().OnCancel();
        Assert.Equal(TextProvider.GetText("GENERIC_NETWORK_ERROR_TITLE"), Question().title.text);
        // This comes true while the question is still open: the state is put right without waiting
        // for the player to press OK.
        Until(() => !Mine.HasGuild);
        Question().OnOk();
        Until(() => Popup<BasePopup>() == null);
    }

    /// <summary>
    /// One failed reading must not block later ones. The new name exists on the server alone, so
    /// seeing it proves that the second `Refresh` has really asked again.
    /// </summary>
    [Fact]
    public void A_guild_that_could_not_be_read_is_read_again_later()
    {
        Found();
        server.Services.Guilds.Rename(Mine.Guild!.id, "The Crows");
        Fault("Error", "/guilds/player/status");
        Mine.Refresh();
        Question().OnCancel();
        Until(() => Rests);
        Mine.Refresh();
        Until(() => Mine.Guild!.name == "The Crows");
    }

    /// <summary>
    /// The given colour is the second of the two in the list, hence "- marked". `#102030` is not in
    /// the list, so a third button appears in front and takes the mark: "marked - -".
    /// </summary>
    [Fact]
    public void The_colour_of_an_emblem_is_marked_and_a_free_one_stands_first()
    {
        Hall();
        var popup = Navigation.OpenPopup<GuildIconPopup>(new GuildIconPopupData(_ => { }, new() { color = Color.Hex("#3060A0") }))!;
        // Buttons that are switched off are left out, so the string shows both how many colours
        // are offered and which one is marked.
        string Colours() =>
            string.Join(
                ' ',
                popup.owner.GetAllBelow<ColorButton>().Where(c => c.owner.Active).Select(c => c.selected.Active ? "marked" : "-")
            );
        Assert.Equal("- marked", Colours());
        popup.OnColorChanged(Color.Hex("#102030"));
        Assert.Equal("marked - -", Colours());
    }

    /// <summary>
    /// The letter lies above the window for managing when the guild is lost. Once the letter is
    /// closed, the window beneath must not come back for a guild the player has left.
    /// </summary>
    [Fact]
    public void Nobody_manages_a_guild_after_leaving_it()
    {
        Found();
        var manage = Open<GuildManagePopup>(ScreenType.GUILD_MANAGE_POPUP);
        manage.OpenPopup(new GuildMailData(null));
        var guilds = server.Services.Guilds;
        // Done on the server alone, as if somebody else had removed the player; the client learns
        // of it through the `Refresh` that follows.
        guilds.Remove(guilds.Of(long.Parse(UserHelper.GetUserId()))!.Value);
        Mine.Refresh();
        Until(() => !Mine.HasGuild && Rests);
        World.First<GuildMailPopup>()!.Close();
        Until(() => !manage.IsAlive());
    }

    /// <summary>
    /// The count belongs to those who may answer requests. One request turns the words into
    /// "GUILD_MANAGE | 1"; for a plain member the number disappears though the request still waits.
    /// </summary>
    [Fact]
    public void A_badge_tells_who_may_answer_how_many_want_to_join()
    {
        Found();
        // Reads all words on the button around the label, so a badge shows up as a second part
        // after the bar.
        string Manage() => robot.Showing("GUILD_MANAGE").GetAbove<Button>()!.owner.Words();
        Assert.Equal("GUILD_MANAGE", Manage());
        server.Services.Guilds.Apply(Mine.Guild!.id, 7);
        Mine.Refresh();
        Until(() => Manage() == "GUILD_MANAGE | 1");
        // Changes the role in the client only. The check follows without a wait, so the button has
        // to react to `Set` itself.
        Mine.Set(Mine.Guild, null, Role.MEMBER);
        Assert.Equal("GUILD_MANAGE", Manage());
    }

    /// <summary>
    /// The news is due once. A second `Refresh` finds the player without a guild again, but that is
    /// no longer a change and must stay silent.
    /// </summary>
    [Fact]
    public void Whoever_was_sent_away_is_told()
    {
        Found();
        var guilds = server.Services.Guilds;
        guilds.Remove(guilds.Of(long.Parse(UserHelper.GetUserId()))!.Value);
        Mine.Refresh();
        var news = TextProvider.GetText("GUILD_KICKED_TEXT", "The Owls");
        Until(() => robot.Sees(news));
        // Clears the message already shown; otherwise the last check would find the old one and
        // could not tell whether it was repeated.
        PopupManager.ForgetNotifications();
        Mine.Refresh();
        Until(() => Rests);
        Frames(5);
        Assert.False(robot.Sees(news));
    }

    /// <summary>
    /// Walks through the ways a letter can be incomplete: no title, a title with a bad word, words
    /// taken away again, and a title emptied by its button. The letter can be sent only when both
    /// fields hold an accepted text.
    /// </summary>
    [Fact]
    public void A_letter_to_all_needs_a_title_and_words()
    {
        Found();
        var popup = Open<GuildMailPopup>(ScreenType.GUILD_MAIL_POPUP);
        Write(popup.content, "See you at the fair");
        Assert.Equal(CostButton.State.CAN_NOT_BUY, popup.confirm.CurrentState);
        // The button is blocked, yet a click on it has to say what is missing: here the title,
        // which is still empty.
        popup.confirm.multiState!.button.Click();
        Until(() => robot.Sees("ERR_NAME_TOO_SHORT"));
        Write(popup.title, "what a merde");
        Assert.Equal(CostButton.State.CAN_NOT_BUY, popup.confirm.CurrentState);
        Write(popup.title, "Dear all");
        Assert.Equal(CostButton.State.CAN_BUY, popup.confirm.CurrentState);
        // Set directly and checked at once, without the wait in `Write`: taking the words away
        // must block the button immediately.
        popup.content.Text = "";
        Assert.Equal(CostButton.State.CAN_NOT_BUY, popup.confirm.CurrentState);
        Write(popup.content, "See you at the fair");
        Erase(popup.title);
        Assert.Equal(CostButton.State.CAN_NOT_BUY, popup.confirm.CurrentState);
        // With the title missing, this puts the cursor into the field that needs attention.
        popup.Notify();
        Assert.True(popup.title.textField.isFocused);
        Write(popup.title, "Dear all");
        popup.Send();
        Until(() => Popup<GuildMailPopup>() == null);
    }

    /// <summary>
    /// Both ways out of the failure are taken, first cancelling and then OK. Neither may close the
    /// letter, or the player's words would be lost.
    /// </summary>
    [Fact]
    public void A_letter_that_cannot_be_sent_stays()
    {
        Found();
        var popup = Open<GuildMailPopup>(ScreenType.GUILD_MAIL_POPUP);
        Write(popup.title, "Dear all");
        Write(popup.content, "See you at the fair");
        Fault("Error", "/guilds/mail", 9);
        popup.Send();
        Question().OnCancel();
        Until(() => Rests);
        Question().OnOk();
        Until(() => Rests);
        Assert.Same(popup, Navigation.ActivePopup);
    }

    /// Neither by Escape in the title, which is still empty, nor by a press beside the window.
    [Fact]
    public void What_is_written_is_only_thrown_away_by_the_cross()
    {
        // The first half has new words that must survive; the second has words that were there
        // before the window opened and need no protection.
        Found();
        var letter = Open<GuildMailPopup>(ScreenType.GUILD_MAIL_POPUP);
        // Ends in the title on purpose. The focused field is empty, so a rule that looked at that
        // field alone would let Escape throw the letter away.
        robot.Wait(1).Press(letter.content.textField.owner).Type("See you at the fair").Press(letter.title.textField.owner);
        // The first Escape may just end the typing, so a second one follows, and then a press near
        // the corner of the screen, outside the window.
        robot.Wait(0.5f).Press(Key.Escape).Wait(0.5f).Press(Key.Escape).Wait(0.5f).Press(new Vector2(20, 20)).Wait(0.5f);
        Assert.Same(letter, Navigation.ActivePopup);
        letter.Dismiss();
        // With a notice already published, the popup opens with text in it. Nothing is added to
        // it, so Escape may close it.
        UserInfo.Get().GuildManager.Announce("Fair tonight");
        var notice = Open<GuildAnnouncementPopup>(ScreenType.GUILD_ANNOUNCEMENT_POPUP);
        robot.Wait(1).Press(notice.owner.GetBelow<InputField>()!.owner).Press(Key.Escape).Wait(0.5f);
        Assert.Null(Navigation.ActivePopup);
    }

    /// <summary>
    /// Coming back with Shift and Tab must put the cursor behind the last letter. If it selected
    /// everything, the "!" would replace the words instead of following them.
    /// </summary>
    [Fact]
    public void Whoever_comes_back_to_a_letter_by_key_goes_on_writing_it()
    {
        Found();
        var letter = Open<GuildMailPopup>(ScreenType.GUILD_MAIL_POPUP);
        var words = letter.content.textField;
        robot.Wait(1).Press(words.owner).Type("See you at the fair").Press(Key.Tab);
        Assert.False(words.isFocused);
        robot.Press(Key.Tab, shift: true);
        Assert.True(words.isFocused);
        robot.Type("!");
        Assert.Equal("See you at the fair!", words.text);
    }

    [Fact]
    public void A_letter_to_one_member_goes_to_nobody_else()
    {
        Found();
        // This player has left the guild.
        var popup = Navigation.OpenPopup<GuildMailPopup>(new GuildMailData(new PlayerData { accountUserid = "7" }))!;
        // Title and words are both good, so the letter does go out and it is the server that
        // refuses it.
        Write(popup.title, "Dear Ada");
        Write(popup.content, "See you at the fair");
        popup.Send();
        // A letter to the whole guild would have no missing member to complain of. This refusal
        // shows that the addressee was sent along.
        Assert.Contains("ERR_MEMBER_NOT_FOUND", Question().description.text);
    }

    /// <summary>
    /// The first visit closes without confirming, and nothing may be kept of it. The second pushes
    /// the level past both ends, confirms, and compares what the server holds with the client's
    /// copy.
    /// </summary>
    [Fact]
    public void Guild_settings_are_stored_within_their_limits()
    {
        Found();
        var popup = Open<GuildSettingsPopup>(ScreenType.GUILD_SETTINGS_POPUP);
        popup.OnVerifSwap(true);
        popup.AddToQuantity(1);
        popup.Close();
        Until(() => Popup<BasePopup>() == null);
        Assert.Equal((VerificationMode.AUTO, 0), (Mine.Guild!.settings.verification, Mine.Guild.settings.minLvl));

        popup = Open<GuildSettingsPopup>(ScreenType.GUILD_SETTINGS_POPUP);
        popup.OnVerifSwap(false);
        // Going far below the lowest level stops there and switches the minus button off; adding
        // 99 does the same at the top with the plus button.
        popup.AddToQuantity(-5);
        Assert.False(popup.minusButton!.ButtonComp!.interactable);
        popup.AddToQuantity(99);
        Assert.False(popup.plusButton!.ButtonComp!.interactable);
        // The level can also be typed.
        foreach (var (typed, isMost) in new[] { ("1", false), ("7", true) })
        {
            // The first field is the one for the level. "1" leaves room above, so plus stays
            // usable; "7" is cut down to the highest level, 2, so plus is off.
            popup.owner.GetAllBelow<InputField>()[0].text = typed;
            // `typed` is on both sides only so that a failure names the case.
            Assert.Equal((typed, isMost), (typed, !popup.plusButton.ButtonComp!.interactable));
        }
        Write(popup.intro, "Come in");
        popup.OnConfirm();
        Until(() => Popup<GuildSettingsPopup>() == null);
        // Read from the server, to show that the settings were sent and not merely changed on the
        // screen.
        var kept = server.Services.Guilds.Find(Mine.Guild!.id, "en")!.settings;
        // The small world has two levels.
        Assert.Equal((VerificationMode.VERIFICATION, 2, "Come in"), (kept.verification, kept.minLvl, kept.introduction));
        Assert.False(kept.HasChanged(Mine.Guild.settings));
    }

    /// <summary>
    /// Covers refusing all, refusing one and accepting the rest, with the same three players
    /// knocking twice. They can do so because a refusal leaves no trace that would stop a new
    /// request.
    /// </summary>
    [Fact]
    public void Requests_to_join_are_accepted_or_rejected()
    {
        Found();
        var (guilds, id) = (server.Services.Guilds, Mine.Guild!.id);
        long[] knocking = [.. server.Services.Company.Free.Take(3).Select(r => (long)r.Id)];
        void Knock()
        {
            foreach (var reader in knocking)
                guilds.Apply(id, reader);
        }
        Knock();
        var popup = Open<GuildApplicationsPopup>(ScreenType.GUILD_APPLICATIONS_POPUP);
        // Rows without an ID hold no request, so they are not counted.
        int Rows() => World.All<GuildApplication>().Count(a => a.ID != null);
        Until(() => Rows() == 3 && robot.Reaches("GUILD_REFUSE_ALL"));
        robot.Press("GUILD_REFUSE_ALL");
        Until(() => Rows() == 0 && Rests);
        // The founder is still the only member.
        Assert.Single(guilds.Members(id));

        Knock();
        // Two readings in a row, the second before the first is awaited: their answers must not
        // add up to six rows.
        popup.Refresh();
        popup.Refresh();
        Until(() => Rows() == 3 && Rests);
        popup.UpdateApplications([$"{knocking[0]}"], false);
        Until(() => Rows() == 2 && robot.Reaches("GUILD_ACCEPT_ALL"));
        robot.Press("GUILD_ACCEPT_ALL");
        Until(() => Rows() == 0 && Rests);
        Assert.True(popup.noApp.Active);
        Assert.Equal(3, Mine.Guild.memberCount);
        // The members are sorted by number and the expected list is not, so it has to be written
        // in ascending order: the two accepted players, then the user, whose number is the
        // highest.
        Assert.Equal([.. knocking[1..], long.Parse(UserHelper.GetUserId())], guilds.Members(id).Select(m => m.Player).Order());
    }

    /// The player has level 1.
    [Theory]
    [InlineData(VerificationMode.AUTO, 1, 29, null)]
    [InlineData(VerificationMode.AUTO, 1, 30, "ERR_GUILD_IS_FULL")]
    [InlineData(VerificationMode.AUTO, 2, 5, "ERR_MIN_LVL")]
    [InlineData(VerificationMode.LOCKED, 1, 5, "ERR_GUILD_IS_CLOSED_TO_JOIN")]
    public void Closed_guilds_accept_no_requests_and_say_why(VerificationMode door, int level, int members, string? reason)
    {
        // The guild exists only in the client, so the verdict comes from what the popup is given.
        // With a limit of 30, 29 members leave a place and 30 do not; level 2 is one too many for
        // this player.
        Hall();
        GuildProfilePopup.Open(
            new(
                new()
                {
                    id = 7,
                    name = "Others",
                    memberCount = members,
                    settings = new() { verification = door, minLvl = level },
                }
            )
        );
        Popup<GuildProfilePopup>()!.join.multiState.button.Click();
        // Passes at once when no reason is expected. In the other cases the explanation must
        // appear although the button is blocked.
        Until(() => reason == null || robot.Sees(reason));
        // Gives a request time to start before `Rests` is asked; otherwise one sent by mistake
        // could be overlooked.
        Frames(20);
        Until(() => Rests);
        Assert.Equal(reason == null, Requests().Any(r => r.Contains("/guilds/join")));
    }

    /// <summary>
    /// Searches by name, joins from the list and then checks the members' order. Opening the hall
    /// may ask for the list just once, and fewer than three letters are not searched for, while a
    /// number may be as short as "7".
    /// </summary>
    [Fact]
    public void A_guild_is_found_by_its_name_and_joined_once()
    {
        Hall();
        var panel = ((GuildMenu)Navigation.CurrentMenu!).searchPanel;
        // Within this test the name means the guilds on show and hides the method that founds one.
        List<string> Found() => [.. World.All<GuildItem>().Where(g => g.owner.ActiveInHierarchy).Select(g => g.nameTxt.text)];
        Until(() => Found().Count > 5);
        Assert.Single(Requests(), r => r.Contains("/guilds/search"));
        Assert.Equal((false, true, true), (panel.CanSearch("ow"), panel.CanSearch("owl"), panel.CanSearch("7")));
        // Waits for the loading sign and the network, then for some frames more, because rows
        // still come and go after the answer.
        void Search(string words)
        {
            panel.OnValueChanged(words);
            panel.Search();
            Until(() => !panel.loading.Active && Rests);
            Frames(30);
        }
        Search("nobody has this name");
        Assert.True(panel.nobody.Active);
        // Chosen so that joining is sure to succeed: open without a request, fit for level 1 and
        // with a place left.
        var open = server.Services.Company.Guilds.First(g =>
            g.Text is { verification: "AUTO", minLvl: <= 1 } && g.Members.Count < GameConstants.guildMemberLimit
        );
        Search(open.Text.Name.In("en"));
        Assert.Single(Found());
        robot.Wait(0.5f).Press(open.Text.Name.In("en")).Wait(0.5f);
        Popup<GuildProfilePopup>()!.JoinButton();
        Until(() => Mine.HasGuild && Rests);
        // `Members` still counts the guild without the player, hence the one more.
        Assert.Equal((open.Id, Role.MEMBER, open.Members.Count + 1), (Mine.Guild!.id, Mine.Role, Mine.Guild.memberCount));
        Assert.Equal(open.Id, server.Services.Guilds.Of(long.Parse(UserHelper.GetUserId()))!.Value.Guild);

        // After the master and the officers the strongest members come first.
        List<long> Powers() =>
            [
                .. World
                    .All<GuildMemberPanel>()
                    .Where(m => m.owner.ActiveInHierarchy)
                    .OrderBy(m => m.owner.SiblingIndex)
                    .Skip(1 + open.Officers)
                    .Select(m => m.Power),
            ];
        // The powers arrive bit by bit, so it waits until all are known. At least two must differ,
        // since equal numbers would pass as sorted in any order.
        Until(() =>
            Powers() is var powers
            && powers.TrueForAll(p => p > 0)
            && powers.Distinct().Count() > 1
            && powers.SequenceEqual(powers.OrderDescending())
        );
    }

    /// <summary>
    /// First lets a second member in through a request, then changes that member's role from the
    /// profile. One promotion fails on purpose because the server is already ahead of the client.
    /// </summary>
    [Fact]
    public void A_master_promotes_demotes_and_removes_members()
    {
        Found();
        var (guilds, id) = (server.Services.Guilds, Mine.Guild!.id);
        var reader = (long)server.Services.Company.Free.First().Id;
        guilds.Apply(id, reader);
        var requests = Open<GuildApplicationsPopup>(ScreenType.GUILD_APPLICATIONS_POPUP);
        Until(() => World.All<GuildApplication>().Any(a => a.ID != null));
        requests.UpdateAll(true);
        Until(() => Mine.Guild.memberCount == 2 && Rests);
        requests.Close();
        var hall = ((GuildMenu)Navigation.CurrentMenu!).hall;
        // Two rows must show a power before the sum in the heading is compared with them.
        Until(() => World.All<GuildMemberPanel>().Count(m => m.owner.ActiveInHierarchy && m.Power > 0) == 2);
        Frames(60);
        List<GuildMemberPanel> rows = [.. World.All<GuildMemberPanel>().Where(m => m.owner.ActiveInHierarchy)];
        Assert.Contains($"2/30 | {TextProvider.BigNumbers(rows.Sum(m => m.Power))} | ", hall.Words());
        Assert.All(rows, m => Assert.Contains("ONLINE_TIME", m.owner.Words()));

        // Opens the profile of the last member in the list unless one is open already, presses the
        // button and confirms. The frames before `Rests` let the request begin; those after it let
        // the screen follow the answer.
        void Do(string button)
        {
            if (Popup<ProfilePopup>() == null)
                World.All<GuildMemberPanel>().Last(m => m.owner.ActiveInHierarchy).OnClick();
            Until(() => Popup<ProfilePopup>() != null && robot.Reaches(button) && Rests);
            robot.Wait(0.5f).Press(button).Wait(0.5f);
            Popup<ConfirmPopup>()!.Confirm();
            Frames(30);
            Until(() => Rests);
            Frames(30);
        }
        // An array and not a single role, so that a removed member simply gives an empty one.
        Role[] Now() => [.. guilds.Members(id).Where(m => m.Player == reader).Select(m => m.Role)];
        // Somebody else has already done it.
        guilds.SetRole(reader, Role.OFFICER);
        // The client still offers the promotion to a plain member, but the server has an officer.
        // After the refusal the profile must show the true role, or there would be no button to
        // demote with next.
        Do("GUILD_PROMOTE_BUTTON");
        Assert.Contains("ERR_ROLE_EQ_CURRENT", Question().description.text);
        Question().OnOk();
        Until(() => Popup<ProfilePopup>() != null);
        Do("GUILD_DEMOTE_BUTTON");
        Do("GUILD_PROMOTE_BUTTON");
        Assert.Equal([Role.OFFICER], Now());
        Do("GUILD_DEMOTE_BUTTON");
        Assert.Equal([Role.MEMBER], Now());
        Do("GUILD_KICK");
        Assert.Empty(Now());
        Until(() => hall.Words().Contains("1/30"));
    }

    /// A guild that is led by somebody else and answers each request.
    long Door(string name)
    {
        // Works on the server alone, so it can be called before the game is entered. The master's
        // number is built from the guild's, which keeps the leaders of several guilds apart.
        var guilds = server.Services.Guilds;
        var door = guilds.Found(name, "", new() { verification = VerificationMode.VERIFICATION });
        guilds.Add(door, 100_000_000 + door, Role.MASTER, 0);
        return door;
    }

    /// <summary>
    /// A player waits for one guild at a time. Knocking at the second changes nothing until it is
    /// confirmed: the requests stand at 1 and 0, and then at 0 and 1.
    /// </summary>
    [Fact]
    public void Whoever_waits_for_one_guild_is_asked_before_turning_to_another_and_is_let_in_at_home()
    {
        Hall();
        var (guilds, first, second) = (server.Services.Guilds, Door("The Crows"), Door("The Jays"));
        void Knock(long door) =>
            Navigation
                .OpenPopup<GuildProfilePopup>(new GuildProfileNavigationData(guilds.Find(door, "en")!))!
                .join.multiState.button.Click();
        Knock(first);
        Until(() => Mine.Application?.guildId == first && Rests);
        Popup<ConfirmPopup>()!.Confirm();
        Knock(second);
        Until(() => Rests);
        Assert.Equal([1, 0], new[] { first, second }.Select(d => guilds.Applicants(d).Count));
        Popup<ConfirmPopup>()!.Confirm();
        Until(() => Mine.Application?.guildId == second && Rests);
        Assert.Equal([0, 1], new[] { first, second }.Select(d => guilds.Applicants(d).Count));
        // The other guild lets the player in on the server. No `Refresh` follows: the client has
        // to notice it by itself while the player stays in the hall.
        guilds.Add(second, long.Parse(UserHelper.GetUserId()), Role.MEMBER, 0);
        Until(() => Mine.Guild?.id == second);
    }

    /// <summary>
    /// Tests the waiting time after leaving in two situations: the client knows it and refuses by
    /// itself, or it does not and learns it from the server's refusal.
    /// </summary>
    [Fact]
    public void Whoever_has_left_a_guild_reads_when_the_next_one_can_be_joined()
    {
        Found();
        Open<GuildManagePopup>(ScreenType.GUILD_MANAGE_POPUP).Leave();
        Popup<ConfirmPopup>()!.Confirm();
        Until(() => !Mine.HasGuild && Mine.JoinTime > 0 && Rests && Popup<BasePopup>() == null);
        // Gives the message a place for the time. Without `{0}` the text would stay the same and
        // the countdown could not be seen.
        Write("ERR_JOIN_ON_COOLDOWN {0}");
        void IsRefused(Action wish)
        {
            wish();
            var told = Question().description.text;
            Assert.StartsWith("ERR_JOIN_ON_COOLDOWN ", told);
            // The question stays open while a minute passes, and its text must change: the time is
            // counted down, not written once.
            Later(TimeSpan.FromMinutes(1));
            Until(() => Question().description.text != told);
            Question().OnOk();
            Until(() => Popup<GuildCDRelatedPopup>() != null);
            Popup<GuildCDRelatedPopup>()!.Close();
        }
        void Join() => Profile(Door("The Crows")).Join();
        void Create()
        {
            var popup = Draw();
            Write(popup.profanity, "The Jays");
            popup.Create();
        }
        IsRefused(Join);
        // The time was known from leaving, so there was no need to ask the server.
        Assert.DoesNotContain(Requests(), r => r.Contains("/guilds/join"));
        foreach (var wish in (Action[])[Join, Create])
        {
            // Another machine has left it, so this one does not know the time yet.
            Mine.Set(null, null, Role.KICK, 0);
            // With the time set to 0 the client lets the wish through, and the refusal must bring
            // the time along, for joining as for founding.
            IsRefused(wish);
            Assert.True(Mine.JoinTime > 0);
        }
    }

    /// <summary>
    /// The row has to return to "1/30" after the player has joined and left again; a list kept from
    /// the time in between would say "2/30".
    /// </summary>
    [Fact]
    public void The_list_of_guilds_counts_nobody_who_has_left()
    {
        var door = Door("The Crows");
        // The default settings let anybody in at once, where a guild from `Door` would only take a
        // request. Both steps come before `Hall`, so the first list already has them.
        server.Services.Guilds.Set(door, new());
        Hall();
        bool IsListed() => World.All<GuildItem>().Exists(g => g.owner.Words() == "The Crows | 1/30");
        Until(IsListed);
        Profile(door).Join();
        Until(() => Mine.HasGuild && Rests && Popup<BasePopup>() == null);
        Open<GuildManagePopup>(ScreenType.GUILD_MANAGE_POPUP).Leave();
        Popup<ConfirmPopup>()!.Confirm();
        Until(() => !Mine.HasGuild && IsListed());
    }

    /// <summary>
    /// Takes the guild from the server, so the popup starts with its true state. The guild has to
    /// exist there.
    /// </summary>
    GuildProfilePopup Profile(long guild) =>
        Navigation.OpenPopup<GuildProfilePopup>(new GuildProfileNavigationData(server.Services.Guilds.Find(guild, "en")!))!;

    /// <summary>
    /// Both popups were opened while the player had no guild. The server then makes the player a
    /// member elsewhere, so founding and joining must end in the same refusal and lead to the guild
    /// that is really there.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_has_joined_a_guild_on_another_machine_is_led_into_it(bool founds)
    {
        Hall();
        var (crows, jays) = (Door("The Crows"), Door("The Jays"));
        var popup = founds ? Draw() : (BasePopup)Profile(jays);
        if (popup is GuildCreationPopup { profanity: var name })
            Write(name, "The Owls");
        server.Services.Guilds.Add(crows, long.Parse(UserHelper.GetUserId()), Role.MEMBER, 0);
        (popup as GuildCreationPopup)?.Create();
        (popup as GuildProfilePopup)?.JoinButton();
        Assert.Contains("ERR_PLAYER_HAS_GUILD", Question().description.text);
        Question().OnOk();
        Until(() => Mine.Guild?.id == crows && Rests);
        // All 1000 gems are left: the refused founding has cost nothing.
        Assert.Equal((1000, true), (Gems, ((GuildMenu)Navigation.CurrentMenu!).hall.Active));
        Assert.False(robot.Reaches("GUILD_JOIN") || robot.Reaches("GUILD_CREATE"));
    }

    /// <summary>
    /// Each bad name blocks the button, and a click on it must tell the reason that fits. A plain
    /// "&amp;" is treated like a tag.
    /// </summary>
    [Fact]
    public void A_name_that_will_not_do_says_why()
    {
        Hall();
        // With the placeholder the message also shows the least length, so "ow" must give
        // "ERR_NAME_TOO_SHORT 3".
        Write("ERR_NAME_TOO_SHORT {0}");
        var popup = Draw();
        foreach (
            var (name, reason) in new[]
            {
                ("ow", "ERR_NAME_TOO_SHORT 3"),
                ("<b>Owls</b>", "ERR_NAME_HAS_TAG"),
                ("The damn Owls", "ERR_NAME_IS_BAD"),
                ("Owls & Mice", "ERR_NAME_HAS_TAG"),
            }
        )
        {
            Write(popup.profanity, name);
            popup.confirm.multiState!.button.Click();
            Until(() => robot.Sees(reason));
        }
    }

    /// <summary>
    /// Confirming the colour the guild already has sends nothing; a new colour sends one request.
    /// In both cases client and server must agree afterwards.
    /// </summary>
    [Fact]
    public void Only_a_changed_emblem_is_sent()
    {
        Found();
        foreach (var (color, requests) in new[] { (Mine.Guild!.icon.color, 0), (Color.Hex("#102030"), 1) })
        {
            GuildMenu.OpenIcon();
            Popup<GuildIconPopup>()!.OnColorChanged(color);
            Popup<GuildIconPopup>()!.OnConfirm();
            Until(() => Popup<GuildIconPopup>() == null && Rests);
            Assert.Equal((color, color), (Mine.Guild.icon.color, server.Services.Guilds.Find(Mine.Guild.id, "en")!.icon.color));
            Assert.Equal(requests, Requests(requests, "/guilds/icon").Length);
        }
    }

    /// <summary>
    /// A search that failed is not one without results, so the sign for "nobody" must stay away.
    /// The same words must then be sent again when asked for, though they have not changed.
    /// </summary>
    [Fact]
    public void A_failed_search_can_be_repeated_and_an_erased_one_shows_all_guilds()
    {
        Hall();
        var panel = ((GuildMenu)Navigation.CurrentMenu!).searchPanel;
        // Counts the rows on show and hides the method of the same name that founds a guild.
        int Found() => World.All<GuildItem>().Count(g => g.owner.ActiveInHierarchy);
        Until(() => Found() > 5);
        Fault("Error", "/guilds/search", code: "BROKEN", status: 400);
        panel.OnValueChanged("nobody has this name");
        panel.Search();
        Until(() => Rests);
        Assert.False(panel.nobody.Active);
        panel.Search();
        Until(() => panel.nobody.Active);
        panel.Clear();
        Until(() => Found() > 5);
        Assert.False(panel.nobody.Active);
    }

    [Theory]
    [InlineData("leave", "ERR_MEMBER_NOT_FOUND", true)]
    [InlineData("leave", "BROKEN", false)]
    [InlineData("announcement", "ERR_FORBIDDEN_BY_ROLE", true)]
    [InlineData("announcement", "BROKEN", false)]
    public void A_refusal_closes_the_popup_only_for_those_who_may_no_longer_use_it(string call, string error, bool closes)
    {
        // The fault answers in place of the server. A code which says that the player is no
        // member, or lacks the role, makes the popup pointless and closes it; `BROKEN` says
        // nothing of the kind, so the popup stays.
        Found();
        Fault("Error", "/guilds/" + call, code: error, status: 400);
        BasePopup popup;
        if (call == "leave")
        {
            popup = Open<GuildManagePopup>(ScreenType.GUILD_MANAGE_POPUP);
            ((GuildManagePopup)popup).Leave();
            Popup<ConfirmPopup>()!.Confirm();
        }
        else
        {
            popup = Open<GuildAnnouncementPopup>(ScreenType.GUILD_ANNOUNCEMENT_POPUP);
            Write(popup.owner.GetBelow<ProfanityCheck>()!, "Fair tonight");
            ((GuildAnnouncementPopup)popup).OnConfirm();
        }
        Question().OnOk();
        // Time enough for the popup to close, so that one still alive has really stayed.
        Frames(60);
        Assert.Equal(closes, !popup.IsAlive());
    }

    /// <summary>
    /// The former master becomes a plain member: the server has the other as master, the buttons
    /// for editing are gone and the lead cannot be given away twice.
    /// </summary>
    [Fact]
    public void The_lead_can_be_given_to_another_member()
    {
        Found();
        var (guilds, other) = (server.Services.Guilds, (long)server.Services.Company.Free.First().Id);
        guilds.Add(Mine.Guild!.id, other, Role.MEMBER, 0);
        Mine.Refresh();
        Until(() => World.All<GuildMemberPanel>().Count(m => m.owner.ActiveInHierarchy && m.Power > 0) == 2);
        Frames(60);
        // The master comes first in the list, so the last row is the other member.
        World.All<GuildMemberPanel>().Last(m => m.owner.ActiveInHierarchy).OnClick();
        Until(() => Popup<ProfilePopup>() != null && robot.Reaches("GUILD_GIVE_LEAD") && Rests);
        robot.Wait(0.5f).Press("GUILD_GIVE_LEAD").Wait(0.5f);
        Popup<ConfirmPopup>()!.Confirm();
        Until(() => Mine.Role == Role.MEMBER && Rests);
        Assert.Equal(Role.MASTER, guilds.Of(other)!.Value.Role);
        Assert.DoesNotContain(((GuildMenu)Navigation.CurrentMenu!).edit, e => e.Active);
        Assert.False(robot.Reaches("GUILD_GIVE_LEAD"));
    }

    /// <summary>
    /// The popup was opened while the guild took requests. The refusal must refresh both the popup,
    /// which then refuses by itself, and the row in the list behind it, which shows the new name.
    /// </summary>
    [Fact]
    public void A_guild_that_has_closed_meanwhile_is_shown_so_after_a_refusal()
    {
        Hall();
        var (guilds, door) = (server.Services.Guilds, Door("The Crows"));
        var panel = ((GuildMenu)Navigation.CurrentMenu!).searchPanel;
        panel.owner.GetBelow<InputField>()!.text = "The Crows";
        panel.Search();
        Until(() => Rests && World.All<GuildItem>().Count(g => g.owner.ActiveInHierarchy) == 1);
        robot.Wait(0.5f).Press("The Crows").Wait(0.5f);
        var popup = Popup<GuildProfilePopup>()!;
        // Changed behind the client's back after the profile was opened, so the first click still
        // sends a request.
        guilds.Rename(door, "The Ravens");
        guilds.Set(door, new() { verification = VerificationMode.LOCKED });
        popup.join.multiState.button.Click();
        Assert.Contains("ERR_GUILD_IS_CLOSED_TO_JOIN", Question().description.text);
        Question().OnOk();
        Until(() => Popup<GuildProfilePopup>() == popup && Rests);
        Frames(30);
        popup.join.multiState.button.Click();
        Frames(30);
        // Two clicks but one request: the second was answered from what the popup had learned.
        Assert.Single(Requests(1, "/guilds/join"));
        popup.Close();
        Until(() => Popup<BasePopup>() == null);
        Assert.True(robot.Sees("The Ravens"));
    }

    /// <summary>
    /// The player has to be in a guild. The role changes on the server first and the client reads
    /// it from there, as it would if a master had changed it.
    /// </summary>
    void Become(Role role)
    {
        server.Services.Guilds.SetRole(long.Parse(UserHelper.GetUserId()), role);
        Mine.Refresh();
        Until(() => Mine.Role == role && Rests);
    }

    [Fact]
    public void What_can_be_managed_follows_the_role_and_whoever_leaves_reads_what_becomes_of_the_guild()
    {
        Found();
        var popup = Open<GuildManagePopup>(ScreenType.GUILD_MANAGE_POPUP);
        // Ordered by the rights they need: an officer may use the first three, a master all four
        // and a plain member none.
        string[] actions = ["ANNOUNCEMENT", "GUILD_WRITE_ALL", "GUILD_REQUESTS", TextProvider.GetText("SETTINGS_TITLE")];
        // The officer comes twice, so that buttons must return after they were hidden and not just
        // disappear.
        foreach (var (role, allowed) in new[] { (Role.OFFICER, 3), (Role.MEMBER, 0), (Role.OFFICER, 3), (Role.MASTER, 4) })
        {
            Become(role);
            Assert.Equal(actions[..allowed], popup.owner.Words().Split(" | ").Intersect(actions));
        }

        // Gives the addition for masters words that can be recognised. A master must read them
        // before leaving and an officer must not, since the guild keeps its leader then.
        Write("GUILD_LEAVE_DESC_MASTER_ADD Another one leads.");
        foreach (var (role, hasHeir) in new[] { (Role.MASTER, true), (Role.OFFICER, false) })
        {
            Become(role);
            popup.Leave();
            Assert.Equal(hasHeir, Popup<ConfirmPopup>()!.owner.Words().Contains("Another one leads."));
            Popup<ConfirmPopup>()!.Close();
            Until(() => Popup<ConfirmPopup>() == null);
        }
    }

    [Fact]
    public void An_officer_removes_only_plain_members_and_a_demoted_one_answers_no_requests()
    {
        Found();
        Become(Role.OFFICER);
        // An officer may remove those below, but neither an equal nor the master.
        foreach (var (role, canRemove) in new[] { (Role.MEMBER, true), (Role.OFFICER, false), (Role.MASTER, false) })
        {
            var profile = ProfilePopup.Open(new(new PlayerData { accountUserid = "7" }, new ProfilePopupData.Guild(Mine.Guild!, role)))!;
            robot.Wait(0.5f);
            Assert.Equal((role, canRemove), (role, robot.Reaches("GUILD_KICK")));
            profile.Close();
            Until(() => !profile.IsAlive());
        }
        // Nor anybody from another guild.
        var others = server.Services.Guilds.Find(Door("The Crows"), "en")!;
        ProfilePopup.Open(new(new PlayerData { accountUserid = "8" }, new ProfilePopupData.Guild(others, Role.MEMBER)));
        robot.Wait(0.5f);
        // The other guild's name shows that the page is filled, so the missing button is no matter
        // of time.
        Assert.True(robot.Sees("The Crows") && !robot.Sees("GUILD_KICK"));
        Popup<ProfilePopup>()!.Close();
        Until(() => Popup<BasePopup>() == null);
        var requests = Open<GuildApplicationsPopup>(ScreenType.GUILD_APPLICATIONS_POPUP);
        Until(() => Rests);
        // The role is lost while the window with the requests is open. The next reading is
        // refused, and the window must close after the message.
        Become(Role.MEMBER);
        requests.Refresh();
        Until(() => robot.Sees("ERR_FORBIDDEN_BY_ROLE"));
        Question().OnOk();
        Until(() => !requests.IsAlive());
    }

    /// <summary>
    /// The same request is accepted three times from the player's page: refused as full by the
    /// server, then stopped by the client without a request, and finally let through when a place
    /// is free.
    /// </summary>
    [Fact]
    public void A_request_is_answered_from_the_players_page_unless_the_guild_is_full()
    {
        Found();
        var reader = (long)server.Services.Company.Free.First().Id;
        server.Services.Guilds.Apply(Mine.Guild!.id, reader);
        Open<GuildApplicationsPopup>(ScreenType.GUILD_APPLICATIONS_POPUP);
        void Accept()
        {
            Until(() => Popup<GuildApplicationsPopup>() != null && World.All<GuildApplication>().Any(a => a.ID != null) && Rests);
            World.All<GuildApplication>().First(a => a.ID != null).OnClick();
            Until(() => Popup<ProfilePopup>() != null && robot.Reaches("GUILD_ACCEPT") && Rests);
            robot.Wait(0.5f).Press("GUILD_ACCEPT");
        }
        // The guild has in fact one member, so the refusal has to be staged.
        Fault("Error", "/application/accept", code: "ERR_GUILD_IS_FULL", status: 400);
        Accept();
        Assert.Contains("ERR_GUILD_IS_FULL", Question().description.text);
        Question().OnOk();
        // Nobody left it, so it is still full for this player.
        Accept();
        Frames(30);
        // The second attempt has sent nothing; the one request is that of the first.
        Assert.Single(Requests(1, "/application/accept"));
        Popup<ProfilePopup>()!.Close();
        // Lowers the count the client remembers, as if somebody had left, which opens the way
        // again.
        Mine.Guild.memberCount = 1;
        Accept();
        Until(() => Mine.Guild.memberCount == 2);
        Assert.Equal(Mine.Guild.id, server.Services.Guilds.Of(reader)!.Value.Guild);
    }

    [Fact]
    public void Of_two_who_knock_one_gets_the_last_place()
    {
        Found();
        var (guilds, id) = (server.Services.Guilds, Mine.Guild!.id);
        // Runs from 2 to 29 and so adds 28 members; with the founder there are 29, one short of
        // the limit of 30.
        for (var i = 2; i < GameConstants.guildMemberLimit; i++)
            guilds.Add(id, 100_000_100 + i, Role.MEMBER, 0);
        foreach (var reader in server.Services.Company.Free.Take(2))
            guilds.Apply(id, reader.Id);
        Mine.Refresh();
        Until(() => Mine.Guild.memberCount == 29 && Rests);
        Open<GuildApplicationsPopup>(ScreenType.GUILD_APPLICATIONS_POPUP);
        int Rows() => World.All<GuildApplication>().Count(a => a.ID != null);
        Until(() => Rows() == 2 && robot.Reaches("GUILD_ACCEPT_ALL"));
        robot.Press("GUILD_ACCEPT_ALL");
        // One of the two got in and the other's request stays in the list instead of being
        // dropped.
        Until(() => Rows() == 1 && robot.Sees("30/30") && Rests);
        robot.Wait(0.5f).Press("GUILD_ACCEPT_ALL");
        Until(() => robot.Sees("ERR_GUILD_IS_FULL"));
        // The second press is answered by the client, which knows that the guild is full, so one
        // request was sent in all.
        Assert.Single(Requests(1, "/application/accept"));
    }

    [Fact]
    public void A_guild_that_was_full_can_be_joined_as_soon_as_its_list_shows_a_free_place()
    {
        Hall();
        var known = server.Services.Guilds.Find(Door("The Crows"), "en")!;
        // Makes the client believe that the guild is full, while the server has one member.
        known.memberCount = GameConstants.guildMemberLimit;
        Navigation.OpenPopup(new GuildProfileNavigationData(known));
        // Opening the profile reads the members and corrects the count on this very object, from
        // 30 to 1. Only then can the button be used.
        Until(() => known.memberCount == 1 && Rests);
        robot.Wait(0.5f).Press("GUILD_JOIN");
        Until(() => Mine.HasApplication);
    }

    /// <summary>
    /// Follows an emblem from the missing one, shown as "?", to what the server stores. Opening the
    /// choice again and confirming must keep it, and closing without confirming must drop what was
    /// tried.
    /// </summary>
    [Fact]
    public void An_emblem_keeps_what_was_chosen_and_forgets_what_was_only_tried()
    {
        Hall();
        var popup = Open<GuildCreationPopup>(ScreenType.GUILD_CREATION_POPUP);
        Write(popup.profanity, "The Owls");
        Assert.Contains("?", popup.owner.Words());
        popup.confirm.multiState!.button.Click();
        Until(() => robot.Sees("GUILD_EMPTY_ICON_ERR"));
        popup.OpenIcon();
        var wall = Popup<GuildIconPopup>()!;
        wall.owner.GetAllBelow<UIGuildBackground>()[1].OnClick();
        wall.owner.GetAllBelow<SelectableImage>()[1].OnClick();
        // The third button is the second colour, `#3060A0`, because the first one is kept for a
        // colour outside the list.
        wall.owner.GetAllBelow<ColorButton>()[2].OnClick();
        wall.OnConfirm();
        Until(() => Popup<GuildCreationPopup>() != null);
        Assert.DoesNotContain("?", popup.owner.Words());
        // A second look changes nothing.
        popup.OpenIcon();
        Popup<GuildIconPopup>()!.OnConfirm();
        Until(() => Popup<GuildCreationPopup>() != null);
        popup.Create();
        Until(() => Mine.HasGuild && Rests && Popup<BasePopup>() == null);
        void IsAsChosen(Records.Guilds.GuildInfo.Icon emblem) =>
            Assert.Equal((1, 1, Color.Hex("#3060A0")), (emblem.bg, emblem.front, emblem.color));
        IsAsChosen(server.Services.Guilds.Find(Mine.Guild!.id, "en")!.icon);

        GuildMenu.OpenIcon();
        Popup<GuildIconPopup>()!.OnColorChanged(Color.Hex("#102030"));
        Popup<GuildIconPopup>()!.Close();
        IsAsChosen(Mine.Guild.icon);
    }

    /// <summary>
    /// 500 gems are left after founding, and the new name costs 200, which makes 300. The name
    /// written first and erased must leave nothing behind in the field.
    /// </summary>
    [Fact]
    public void A_new_name_costs_gems_and_stands_in_the_hall_at_once()
    {
        Found();
        var popup = Open<GuildRenamePopup>(ScreenType.GUILD_RENAME_POPUP);
        Write(popup.profanity, "The Rooks");
        Erase(popup.profanity);
        Write(popup.profanity, "The Jays");
        popup.Rename();
        Until(() => Popup<BasePopup>() == null && Rests);
        Assert.Equal(("The Jays", 300, true), (Mine.Guild!.name, Gems, robot.Sees("The Jays")));
    }

    [Fact]
    public void The_players_new_name_stands_in_the_list_of_members_at_once()
    {
        Found();
        // The list must be filled before the renaming, so that the new name has to replace one
        // already on show.
        Until(() => World.All<GuildMemberPanel>().Exists(m => m.Power > 0));
        Navigation.OpenPopup<ProfileRenamePopup>(new ProfileRenameNavigationLayerData())!.RenameUser("Maren");
        Until(() => Popup<BasePopup>() == null && Rests);
        Assert.True(robot.Sees("Maren"));
    }
}
