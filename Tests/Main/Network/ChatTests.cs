/*
 * Tests the guild chat from the server's channel to the lines on the screen, with a second member
 * who has no game of their own and writes directly through the server's services. Enter comes
 * first in the tests: it founds a guild, starts listening and waits for the connection; Say then
 * writes as the other member. Open adds the chat panel where a test needs the screen, while other
 * tests ask ChatManager alone. Faults on the chat's addresses interrupt, delay or refuse calls,
 * and the tests check that lines are neither lost, doubled nor shown to the wrong player.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Guild;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;
using Tarnwick.Records.Guilds;
using Tarnwick.Tests.Main.Core;
using Xunit;

namespace Tarnwick.Tests.Main.Network;

/// A player in a guild's chat, and another one who writes there.
public sealed class ChatTests : OnlineGame
{
    const long other = 100_000_099;
    /// <summary>
    /// Texts of the messages that were announced in the game, the player's own as well as the other
    /// member's, in order of arrival. The test framework creates a new object for each test, so the
    /// list starts empty.
    /// </summary>
    readonly List<string> heard = [];
    /// <summary>
    /// Set by Enter, and replaced by a test that changes guilds; Say writes to whichever guild
    /// stands here.
    /// </summary>
    long guild;

    /// <summary>
    /// The order matters: the user's id exists only after entering the game, the guild must be
    /// complete before Refresh makes the game look for it, and the listener has to be there before
    /// the first line is said. Returns once the channel is connected, so a chat that does not open
    /// fails here.
    /// </summary>
    void Enter()
    {
        EnterGame();
        var guilds = server.Services.Guilds;
        guild = guilds.Found("Talkers", "", new() { verification = GuildInfo.VerificationMode.LOCKED });
        guilds.Add(guild, long.Parse(UserHelper.GetUserId()), GuildInfo.Role.MASTER, 0);
        guilds.Add(guild, other, GuildInfo.Role.MEMBER, 0);
        NotificationManager.instance!.AddListener(
            Notification.Type.RECEIVE_MESSAGE,
            n => heard.Add(((ReceiveMessageNotification)n).message.message),
            true
        );
        UserInfo.Get().GuildManager.Refresh();
        Until(() => ChatManager.instance.IsConnectToChannel);
    }

    /// The chat as in the guild hall, which is not open here.
    static SceneObject Open()
    {
        // Returns the panel, not the screen around it. To remove both, a test destroys the panel's
        // parent.
        var panel = new GuildChat(Skin.Middle(900, 700)).owner;
        Scenes.Persistent.Add(new SceneObject("Screen", new Canvas { sortingOrder = 900 }) { panel });
        return panel;
    }

    /// <summary>
    /// The text also serves as the id, so the lines that one test says here must differ from each
    /// other.
    /// </summary>
    void Say(string text) =>
        server.Services.Chat.Say(
            other,
            new()
            {
                guild = guild,
                text = text,
                id = text,
            }
        );

    [Fact]
    public void Lines_written_during_an_interruption_arrive_later_and_once()
    {
        Enter();
        Say("Is anybody there?");
        Until(() => heard.Count == 1);

        Fault("Drop", "/chat", count: 3);
        Until(() => Logged.Any(l => l.Contains("The chat is interrupted")));
        Say("Hello?");
        (bool, bool)? answer = null;
        ChatManager.instance.Send("I am here!", "mine", (sent, fine) => answer = (sent, fine));
        Until(() => answer != null);
        // The player's line may itself meet the interruption and fail. In that case it is sent
        // again, but only after "Hello?" has arrived, which proves that the channel is back.
        if (answer == (false, false))
        {
            answer = null;
            Until(() => heard.Contains("Hello?"));
            ChatManager.instance.Send("I am here!", "mine", (sent, fine) => answer = (sent, fine));
            Until(() => answer != null);
        }
        Assert.Equal((true, true), answer);
        Until(() => heard.Count == 3);
        // Leaves time for a line that is delivered twice to show up. The texts are then compared
        // sorted, because their order of arrival is not fixed; GetMessages below gives the newest
        // first.
        Frames(200);
        Assert.Equal(["Hello?", "I am here!", "Is anybody there?"], heard.Order());
        List<string>? shown = null;
        ChatManager.instance.GetMessages(page => shown = page?.ConvertAll(m => m.message));
        Assert.Equal(["I am here!", "Hello?", "Is anybody there?"], shown);
    }

    [Fact]
    public void A_chat_whose_first_call_has_failed_opens_a_little_later()
    {
        // Set before Enter, so that it meets the first request for a token. Enter waits for the
        // connection and is therefore the whole check.
        Fault("Error", "/chat/get_token");
        Enter();
    }

    [Fact]
    public void A_new_guild_does_not_show_lines_of_the_former_one()
    {
        Enter();
        var (me, guilds) = (long.Parse(UserHelper.GetUserId()), server.Services.Guilds);
        var panel = Open();
        Say("Among ourselves.");
        Fault("Error", "/chat/say");
        ChatManager.instance.Send("Shall we leave?", "mine", (_, _) => { });
        Until(() => robot.Sees("Among ourselves.") && ChatManager.instance.Unsent.Any());

        panel.Active = false;
        guilds.Remove(guilds.Of(me)!.Value);
        // The game must have noticed that it left before the new guild is founded. The panel is
        // inactive meanwhile, and on its return it must drop both the received line and the unsent
        // one of the former guild.
        Until(() => !UserInfo.Get().GuildManager.HasGuild);
        guild = guilds.Found("Others", "", new() { verification = GuildInfo.VerificationMode.LOCKED });
        guilds.Add(guild, me, GuildInfo.Role.MASTER, 0);
        guilds.Add(guild, other, GuildInfo.Role.MEMBER, 0);
        UserInfo.Get().GuildManager.Refresh();
        Until(() => ChatManager.instance.IsConnectToChannel);
        panel.Active = true;
        Say("Welcome.");
        Until(() => robot.Sees("Welcome."));
        Assert.False(robot.Sees("Among ourselves.") || robot.Sees("Shall we leave?"));
    }

    /// The channel may be faster than the answer.
    [Fact]
    public void A_line_that_arrives_before_its_answer_is_shown_once()
    {
        Enter();
        var chat = Open().Need<GuildChat>();
        Until(() => chat.owner.GetAllBelow<InputField>().Count > 0 && ChatManager.instance.IsConnectToChannel);
        Frames(30);
        // The answer to the call is held back while the notification below plays the part of the
        // channel. The line then exists as one being sent and as one received, and a single frame
        // later the screen may show it only once.
        Fault("Hang", "/chat/say");
        chat.owner.GetBelow<InputField>()!.text = "Good night!";
        chat.Send();
        NotificationManager.Post(
            new ReceiveMessageNotification(
                new()
                {
                    streamMessage = new() { id = "77" },
                    playerId = UserHelper.GetUserId(),
                    date = DateTime.Now,
                    message = "Good night!",
                }
            ),
            true
        );
        World.Frame(0);
        Assert.Single(chat.owner.Words().Split(" | "), "Good night!");
    }

    [Fact]
    public void A_line_that_could_not_be_sent_waits_for_its_author_only()
    {
        Enter();
        Fault("Error", "/chat/say");
        ChatManager.instance.Send("I am leaving!", "mine", (_, _) => { });
        Until(() => ChatManager.instance.Unsent.Any());

        UserHelper.FinishFtue(true);
        User.instance.ResetGuestAccount();
        // Not Enter, because that would found another guild. The new account joins the same guild,
        // so only the different author can explain why no unsent line is left.
        EnterGame();
        server.Services.Guilds.Add(guild, long.Parse(UserHelper.GetUserId()), GuildInfo.Role.MEMBER, 0);
        UserInfo.Get().GuildManager.Refresh();
        Until(() => ChatManager.instance.IsConnectToChannel);
        Assert.Empty(ChatManager.instance.Unsent);
    }

    [Fact]
    public void A_note_that_arrives_late_stands_at_its_own_time()
    {
        Enter();
        var panel = Open();
        Say("Is anybody there?");
        Until(() => heard.Count == 1);
        var asked = Requests().Count(r => r.Contains("/api/guilds/player/status"));
        // The note is dated one minute before the present and so before the line already shown. It
        // arrives second but has to stand first on the screen, where dates ascend, and last in
        // GetMessages, which starts with the newest.
        server.Services.Guilds.Note(guild, server.Services.Clock.Milliseconds - 60_000, "JOIN", other);
        Until(() => heard.Count == 2);
        List<string>? shown = null;
        ChatManager.instance.GetMessages(page => shown = page?.ConvertAll(m => m.message));
        Until(() => shown != null);
        Assert.Equal(["Is anybody there?", "GUILD_LOG_JOIN"], shown);
        var times = panel.GetAllBelow<ChatLog>().ConvertAll(l => l.Date);
        Assert.Equal(2, times.Count);
        Assert.Equal(times.Order(), times);
        // The guild has another member.
        Until(() => Requests().Count(r => r.Contains("/api/guilds/player/status")) > asked);
    }

    [Fact]
    public void The_next_account_on_this_machine_has_a_chat_of_its_own()
    {
        Enter();
        UserHelper.FinishFtue(true);
        User.instance.ResetGuestAccount();
        Enter();
        Say("Welcome.");
        // Enter has run twice and added a listener each time, so the test asks for the text and
        // not for a number of messages.
        Until(() => heard.Contains("Welcome."));
    }

    [Fact]
    public void A_new_notice_arrives_although_the_servers_clock_is_behind()
    {
        // Set back before the game starts, so that the notice is dated six minutes in the past by
        // the game's own clock and could be taken for an old one.
        server.Services.Clock.Offset -= TimeSpan.FromMinutes(6);
        Enter();
        server.Services.Guilds.Announce(guild, "Soup at nine");
        server.Services.Guilds.Note(guild, server.Services.Clock.Milliseconds, "ANNOUNCEMENT", 0);
        Until(() => UserInfo.Get().GuildManager.Guild!.announcement == "Soup at nine");
    }

    [Fact]
    public void The_newest_line_is_seen_though_the_chat_was_left_while_it_was_loading()
    {
        Enter();
        var panel = Open();
        panel.Active = false;
        // Stands for an empty page that is delivered while the panel is inactive. The twelve lines
        // follow before the panel returns, which then has to show the last one and keep it in view
        // for 30 frames.
        panel.Need<GuildChat>().Display([]);
        foreach (var i in Enumerable.Range(1, 12))
            Say($"Sheep number {i}");
        Until(() => heard.Count == 12);
        panel.Active = true;
        Until(() => robot.Sees("Sheep number 12"));
        Frames(30);
        Assert.True(robot.Sees("Sheep number 12"));
    }

    [Fact]
    public void Removed_members_receive_no_more_lines()
    {
        Enter();
        server.Services.Guilds.Remove(server.Services.Guilds.Of(long.Parse(UserHelper.GetUserId()))!.Value);
        Until(() => !UserInfo.Get().GuildManager.HasGuild && !ChatManager.instance.IsConnectToChannel);
        Say("Finally.");
        // Gives a line that was delivered by mistake the time to arrive; without the wait the
        // empty list would prove nothing.
        Frames(300);
        Assert.Empty(heard);
    }

    [Fact]
    public void Words_typed_during_a_ban_can_be_sent_after_it()
    {
        Enter();
        var panel = Open();
        var (me, chat) = (long.Parse(UserHelper.GetUserId()), server.Services.Chat);
        chat.Ban(me, server.Services.Clock.Milliseconds + 60_000);
        Until(() => ChatManager.instance.IsBanned);
        panel.GetBelow<InputField>()!.text = "I am sorry.";
        robot.Press(panel.GetBelow<MultiStateButton>()!.owner);
        Until(() => robot.Sees("GUILD_CHAT_BANNED_TMP"));
        server.Services.Clock.Offset += TimeSpan.FromMinutes(1);
        // Both sides must have ended the ban: the game, so that it lets the player send, and the
        // server, so that it accepts the line. The text is not entered again; the second press
        // sends what was left in the field.
        Until(() => !ChatManager.instance.IsBanned && chat.BannedUntil(me) == 0);
        robot.Press(panel.GetBelow<MultiStateButton>()!.owner);
        Until(() => heard.Contains("I am sorry."));
    }

    [Fact]
    public void No_line_is_lost_neither_while_it_is_typed_nor_when_it_could_not_be_sent()
    {
        Enter();
        var panel = Open();
        var field = panel.GetBelow<InputField>()!;
        void Send(string line)
        {
            field.text = line;
            robot.Press(panel.GetBelow<MultiStateButton>()!.owner);
        }
        Fault("Slow", "/chat/say");
        Send("The first line.");
        // Written while the slow answer to the first line is still outstanding. The success of
        // that line must not empty the field.
        field.text = "The second line.";
        Until(() => heard.Contains("The first line."));
        Frames(20);
        Assert.Equal("The second line.", field.text);

        Fault("Error", "/chat/say");
        Send("Where is everybody?");
        Until(() => ChatManager.instance!.Unsent.Any());
        // Destroys the whole screen along with the panel. The unsent line survives because
        // ChatManager holds it; the new panel shows it, and a press on it sends it again.
        panel.Parent!.Destroy();
        Frames(2);
        panel = Open();
        Until(() => robot.Sees("Where is everybody?"));
        Frames(10);
        robot.Press("Where is everybody?");
        Until(() => heard.Contains("Where is everybody?") && !ChatManager.instance!.Unsent.Any());
    }

    [Fact]
    public void Enter_comes_too_early_for_the_next_line_but_does_not_mark_it()
    {
        Enter();
        var field = Open().GetBelow<InputField>()!;
        Fault("Hang", "/chat/say");
        // The first Enter sends the line, whose answer hangs. The second comes too early and sends
        // nothing. Had it selected the text, typing " line." would have replaced "The second" and
        // the field would hold only " line.".
        robot.Press(field.owner).Type("The first line.").Press(Key.Enter).Type("The second").Press(Key.Enter).Type(" line.");
        Assert.Equal("The second line.", field.text);
    }

    [Fact]
    public void Deleted_lines_are_gone_when_the_chat_is_opened_again()
    {
        Enter();
        var chat = server.Services.Chat;
        Open();
        Say("Mine stays.");
        ChatManager.instance.Send("Oh dear.", "mine", (_, _) => { });
        Until(() => robot.Sees("Oh dear.") && robot.Sees("Mine stays."));
        var me = long.Parse(UserHelper.GetUserId());
        var theirs = chat.Before(guild, long.MaxValue, 100, me).lines.Find(l => l.text == "Mine stays.")!;
        // The server refuses to delete a line of somebody else, so "Mine stays." must still be
        // there at the end.
        Assert.False(chat.Delete(me, guild, theirs.id));

        ChatManager.instance.DeleteMessage(chat.Before(guild, long.MaxValue, 100, me).lines.Find(l => l.text == "Oh dear.")!);
        List<string>? shown = null;
        // The deletion takes effect some time later, so the page is requested anew in each round
        // until only the other line is left. The server is checked too: the line may not remain
        // there as an empty one.
        Until(() =>
        {
            ChatManager.instance.GetMessages(page => shown = page?.ConvertAll(m => m.message));
            return shown is ["Mine stays."];
        });
        Assert.DoesNotContain(chat.Before(guild, long.MaxValue, 100, me).lines, l => l.text is "Oh dear." or "");
    }

    [Fact]
    public void The_chat_comes_back_after_longer_and_longer_pauses()
    {
        Enter();
        Fault("Drop", "/chat", count: 1000);
        // The pauses are lower bounds in seconds of the game: the first interruption may come at
        // once, the following ones after at least 1, 2, 4 and 8. There is no upper bound, since
        // real answers take a varying time.
        foreach (var pause in new[] { 0, 1, 2, 4, 8 })
            Assert.InRange(UntilInterruption(1), pause, double.MaxValue);
        server.Services.Faults.Clear();
        Say("Good evening.");
        Until(() => heard.Contains("Good evening."));

        // The next interruption begins with a short pause again.
        Fault("Drop", "/chat", count: 2);
        // This result is dropped, because no pause precedes the first interruption. The second
        // call measures the pause after it, which would be longer than 8 if the earlier series
        // simply went on.
        UntilInterruption(16);
        Assert.InRange(UntilInterruption(16), 1, 8);
    }

    /// Returns how long it took in the game. Each frame takes some milliseconds, because the chat answers in real time.
    double UntilInterruption(int milliseconds)
    {
        var (attempts, begun) = (Interruptions, Clock.Real);
        Until(() =>
        {
            Thread.Sleep(milliseconds);
            return Interruptions > attempts;
        });
        return Clock.Real - begun;
    }

    /// <summary>
    /// Counts over the whole log, so a single new interruption shows only in comparison with an
    /// earlier count, as in UntilInterruption.
    /// </summary>
    int Interruptions => Logged.Count(l => l.Contains("The chat is interrupted"));

    [Fact]
    public void Only_the_latest_lines_are_kept()
    {
        Enter();
        for (var i = 0; i < 60; i++)
        {
            Say($"line {i}");
            // Who writes faster is stopped by the server.
            server.Services.Clock.Offset += TimeSpan.FromSeconds(10);
        }
        Until(() => heard.Count == 60);
        List<string>? shown = null;
        ChatManager.instance.GetMessages(page => shown = page?.ConvertAll(m => m.message));
        Assert.Equal(Enumerable.Range(50, 10).Reverse().Select(i => $"line {i}"), shown);
    }

    [Fact]
    public void A_ban_can_last_forever()
    {
        Enter();
        server.Services.Chat.Ban(long.Parse(UserHelper.GetUserId()), -1);
        Until(() => ChatManager.instance.IsBanned);
        // An end of -1 stands for a ban without end, so there is no date to give.
        Assert.Null(ChatManager.instance.GetBanExpires());
    }

    [Fact]
    public void A_chat_whose_new_token_has_failed_comes_back_all_the_same()
    {
        Enter();
        // Keeps the token but makes the game ask for a new one when it connects again. The dropped
        // live channel forces that connection, and the request for the token then fails.
        UserHelper.OpenChatSession(UserHelper.GetChatToken(), "0");
        Fault("Error", "/chat/get_token");
        Fault("Drop", "/chat/live");
        Until(() => Interruptions > 0);
        Say("Good evening.");
        Until(() => heard.Contains("Good evening."));
        // Nobody has asked for it, so nobody is disturbed.
        Assert.False(Navigation.IsPopupActive);
    }

    [Fact]
    public void A_line_that_fails_again_and_again_can_be_sent_at_last_and_stops_no_others()
    {
        Enter();
        var panel = Open();
        void Send(string line)
        {
            var button = panel.GetBelow<MultiStateButton>()!.owner;
            panel.GetBelow<InputField>()!.text = line;
            // It waits for the answer to the line before.
            Until(() => button.Get<Piece>()!.Name == "button-green");
            robot.Press(button);
        }
        int Sent() => Requests().Count(r => r.Contains("/chat/say"));
        Fault("Error", "/chat/say", 2);
        Send("Where is everybody?");
        Until(() => ChatManager.instance.Unsent.Any());
        Frames(10);
        robot.Press("Where is everybody?");
        Until(() => Sent() == 2);
        Frames(20);
        Assert.Single(ChatManager.instance.Unsent);
        Send("Hello?");
        Until(() => heard.Contains("Hello?"));
        Frames(10);
        Assert.Single(robot.Texts, "Where is everybody?");
        // A second tap does not send it twice.
        Fault("Slow", "/chat/say");
        robot.Press("Where is everybody?").Press("Where is everybody?");
        Until(() => heard.Contains("Where is everybody?"));
        LetServerFinish();
        Frames(10);
        // The four calls are the first attempt and the first tap, which both fail, then "Hello?",
        // and one for the last two taps together.
        Assert.Equal(4, Sent());
    }

    [Theory]
    [InlineData(false, "GUILD_CHAT_FLAG_DONE_TITLE")]
    [InlineData(true, "GUILD_CHAT_FLAG_ERROR")]
    public void A_line_can_be_reported(bool fails, string told)
    {
        Enter();
        Open();
        Say("Give me your gold!");
        Until(() => robot.Sees("Give me your gold!"));
        if (fails)
            Fault("Error", "/chat/flag");
        robot.Press("Give me your gold!").Press(TextProvider.GetText("GUILD_CHAT_REPORT"));
        Popup<ConfirmPopup>()!.Confirm();
        Assert.Equal(TextProvider.GetText(told), Question().title.text);
        // Holds for both cases: whether the report succeeds or fails, the cover over the screen
        // has to go away.
        Until(() => !NetworkHelper.instance.IsLoadingOverlayActive());
    }

    [Fact]
    public void Whoever_signs_out_while_the_chat_waits_for_its_token_has_a_chat_the_next_time()
    {
        Enter();
        UserHelper.OpenChatSession(UserHelper.GetChatToken(), "0");
        Fault("Hang", "/chat/get_token");
        Fault("Drop", "/chat/live");
        Until(() => Interruptions > 0);
        Frames(100);
        User.instance.RedirectToSplashScreen();
        // Not Enter, since the account is still a member of its guild. The request for a token
        // that hung before signing out must not keep the new session from asking for its own.
        EnterGame();
        Until(() => ChatManager.instance.IsConnectToChannel);
    }

    [Fact]
    public void Refused_words_go_back_to_where_they_were_typed()
    {
        Enter();
        var panel = Open();
        var field = panel.GetBelow<InputField>()!;
        field.text = "what a merde";
        robot.Press(panel.GetBelow<MultiStateButton>()!.owner);
        Question().OnOk();
        Frames(30);
        // Refused words return to the field and are not kept as unsent; a line goes there only if
        // the field is already in use, as with "Well" below.
        Assert.Equal(("what a merde", false), (field.text, ChatManager.instance.Unsent.Any()));
        field.text = "what a pity";
        robot.Press(panel.GetBelow<MultiStateButton>()!.owner);
        Until(() => heard.Contains("what a pity"));

        // The next line has already begun when the refusal comes.
        Frames(20);
        Fault("Slow", "/chat/say");
        field.text = "what a merde";
        robot.Press(panel.GetBelow<MultiStateButton>()!.owner);
        field.text = "Well";
        Question().OnOk();
        Frames(30);
        Assert.Equal("Well", field.text);
        // It waits among the others until the field is free.
        field.text = "";
        robot.Press("what a merde");
        Question().OnOk();
        Frames(30);
        Assert.Equal("what a merde", field.text);
    }

    [Fact]
    public void Whoever_reads_older_lines_is_not_disturbed_by_a_new_one_but_sees_what_was_written_here()
    {
        Enter();
        var panel = Open();
        foreach (var i in Enumerable.Range(1, 12))
            Say($"Sheep number {i}");
        Until(() => heard.Count == 12);
        Frames(30);
        Assert.True(robot.Sees("Sheep number 12"));
        // Scrolls to the end with the oldest lines. A line from the other member must leave the
        // view there, whereas the player's own lines bring it back to the newest.
        panel.GetBelow<ScrollView>()!.verticalNormalizedPosition = 1;
        Say("Sheep number 13");
        Until(() => heard.Count == 13);
        Frames(30);
        Assert.False(robot.Sees("Sheep number 13"));
        // After Enter the player goes on writing.
        robot.Press(panel.GetBelow<InputField>()!.owner);
        foreach (var line in new[] { "Good night.", "Sleep well." })
        {
            robot.Type(line).Press(Key.Enter);
            Until(() => heard.Contains(line));
            Frames(30);
            Assert.True(robot.Sees(line));
        }
        // The oldest lines make room.
        Assert.InRange(panel.GetAllBelow<ChatLog>().Count, 10, 11);
    }

    [Fact]
    public void An_author_who_could_not_be_looked_up_is_named_a_little_later()
    {
        Enter();
        Open();
        Say("Who am I?");
        Until(() => robot.Sees("???"));
        var services = server.Services;
        services.Store.Execute("INSERT INTO accounts (id) VALUES (99)");
        // The player's own account serves as a model: with its id and name changed it is saved as
        // account 99, which belongs to the other member's id 100000099. The name appears only
        // after a pause, because the lookup that failed has to be repeated.
        var author = services.LoadAccount(long.Parse(UserHelper.GetAccountId()))!;
        (author.id, author.player.name) = (99, "Ada");
        services.SaveAccount(author);
        robot.Wait(21);
        Until(() => robot.Sees("Ada"));
    }
}
