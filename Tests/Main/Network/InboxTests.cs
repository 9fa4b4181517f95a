/*
 * Plays the inbox against a running test server: Send puts letters there by HTTP, Load fetches
 * them, and the tests then read, collect or delete them through Inbox or through the menu. Gold
 * and GoldOnServer are compared to see whether game and server agree about a present. EnterGame
 * has to come before Send, which takes the account's id from UserHelper. A letter of welcome is
 * there without being sent, so counts are often one higher than the letters of a test. The player
 * begins with 1000 gold, so 1010 means that a present of 10 has arrived.
 */
using System.Net.Http.Json;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Letters;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Tarnwick.Tests.Main.Core;
using Xunit;

namespace Tarnwick.Tests.Main.Network;

public sealed class InboxTests : OnlineGame
{
    /// <summary>
    /// Waits until the server has taken the letter, and throws if it refuses, so a test can ask for
    /// the letter right away. The expiry is counted from the server's clock, which tests move by
    /// its Offset; with 0 minutes the letter gets no expiry.
    /// </summary>
    void Send(string kind, string payload, int minutes = 0, string title = "HELLO", string from = "") =>
        new HttpClient()
            .PostAsJsonAsync(
                server.Address + "/developer/message",
                new
                {
                    account = int.Parse(UserHelper.GetAccountId()),
                    message = new
                    {
                        kind,
                        title,
                        content = "THERE",
                        from,
                        payload,
                        expirationTime = minutes > 0 ? server.Services.Clock.Now.AddMinutes(minutes).ToString("O") : "",
                    },
                }
            )
            .GetAwaiter()
            .GetResult()
            .EnsureSuccessStatusCode();

    [Fact]
    public void Presents_are_collected_once_and_an_invalid_letter_is_skipped()
    {
        EnterGame();
        // The experience brings a new level, which brings 500 gold.
        Send(
            "Gift",
            """{ "receivables": [{ "instanceId": 1, "quantity": 10 }, { "instanceId": 5, "quantity": 150 }, { "instanceId": 1, "quantity": 15 }] }"""
        );
        // The payload is no valid JSON. This letter must become null when read, without stopping
        // those after it.
        Send("GUILD", "{ broken");
        // A present without any things in it is read as a plain text.
        Send("gift", "{}");
        Send("GUILD", """{ "name": "Owls", "id": 3, "role": "OFFICER" }""");
        NotificationsLoadResponse? inbox = null;
        InboxNetworkHelper.LoadNotificationMessages(new() { outputStatus = true }, r => r.Succeeded(out inbox));
        Until(() => inbox != null);
        // The order of the server is kept, so places can be used below: 0 is the welcome, 1 the
        // present, 2 the broken letter and 4 the guild's.
        var letters = inbox!.notifications.ConvertAll(NotificationConverter.Read);
        // The server's own letter of welcome came first.
        Assert.Equal([Message.Type.TEXT, Message.Type.GIFT, null, Message.Type.TEXT, Message.Type.GUILD], letters.Select(m => m?.type));
        // The broken letter has a status like the others, though it cannot be shown.
        Assert.Equal(5, inbox.status.Count);
        // Letters about a new rank name the rank first, then the guild.
        var news = inbox.notifications[4];
        (news.title, news.content) = ("GUILD_PROMOTED_TITLE", "GUILD_PROMOTED_TEXT");
        var words = Assert.IsType<Message.LocaKeys>(NotificationConverter.Read(news)!.contentLoca);
        Assert.Equal(["GUILD_ROLE_OFFICER_TEXT", "Owls"], words.inputs!.Select(i => i.key));

        var answers = 0;
        // The same present is collected twice, without waiting for the first answer. Both calls
        // succeed and both answers are handed to TakeLoots, yet the gold may grow just once.
        for (var i = 0; i < 2; i++)
            InboxNetworkHelper.CollectNotificationMessagesItems(new() { notificationId = [letters[1]!.id] }, r =>
            {
                Assert.True(r.Succeeded(out BaseLootResponse? loot));
                UserInfo.Get().TakeLoots(loot);
                answers++;
            });
        Until(() => answers == 2);
        // 1000 at the start, 10 and 15 from the present and 500 for the new level make 1525.
        Assert.Equal((1525, 1525), (Gold, GoldOnServer));
    }

    static Inbox Letters => User.instance.Inbox;

    void Load()
    {
        Letters.LoadNotifications();
        // Waits for the inbox and for the whole network, since a loaded letter can lead to further
        // requests, as one of a guild does.
        Until(() => !Letters.HasRequestRunning() && NetworkHelper.instance.IsIdle);
    }

    /// Presses "Collect" until it succeeds. The fault lasts for so many calls.
    [Theory]
    [InlineData("Drop", 9)]
    [InlineData("DropAnswer", 1)]
    [InlineData("DropAnswer", 9)]
    [InlineData("Error", 1)]
    [InlineData("DropAnswer", 9, "other")]
    [InlineData("DropAnswer", 9, "restart")]
    public void A_present_is_given_once_despite_lost_calls(string fault, int calls, string meanwhile = "")
    {
        EnterGame();
        var gold = Gold;
        Send("Gift", """{ "receivables": [{ "instanceId": 1, "quantity": 25 }] }""");
        Load();
        var gift = Letters.messages.Values.OfType<GiftMessage>().Single();
        Fault(fault, "collectGift", calls);
        // Stays null until the callback has come. Its value is not checked, because the faults may
        // end either way; what counts is the gold at the end.
        bool? failed = null;
        Letters.CollectRewards(gift, isError => failed = isError);
        Until(() => failed != null);
        // The present is there, but nobody can say which one it was.
        if (fault == "DropAnswer" && calls > 1)
            Assert.Equal("ANSWER_LOST", Question().description.text);
        // What is left of the fault has to go, or it would hit the second attempt as well.
        server.Services.Faults.Clear();
        if (meanwhile == "restart")
        {
            // The new run knows of the present just what the server and the saved files tell it.
            Start();
            EnterGame();
            Load();
        }
        else if (meanwhile == "other")
        {
            // The player earns something else before the second attempt.
            Send("Gift", """{ "receivables": [{ "instanceId": 1, "quantity": 5 }] }""");
            Letters.CheckUpdateStats();
            Until(() => !Letters.HasRequestRunning());
            Load();
            // The second present is collected together with the first below, so the sum expected
            // there grows by its 5: from 1000 to 1030.
            gold += 5;
        }
        // Collects whatever is still open instead of naming the gift from above, which belongs to
        // the former run after a restart. If the first attempt did succeed, nothing more may be
        // added here.
        Letters.CollectAllRewards(null);
        Until(() => !Letters.HasRequestRunning() && NetworkHelper.instance.IsIdle);
        // A present that was given twice would show as 50 more, and a lost one as none. Both sides
        // are checked, since the game could be wrong while the server is right.
        Assert.Equal((gold + 25, gold + 25), (Gold, GoldOnServer));
        Assert.All(Letters.messages.Values.OfType<GiftMessage>(), g => Assert.Equal(Message.State.COLLECTED, g.state));
    }

    [Theory]
    [InlineData(null, true)]
    [InlineData("[null]", false)]
    [InlineData("{ not even", false)]
    [InlineData("""[{ "type": 7 }]""", false)]
    public void Read_letters_are_remembered_and_a_damaged_file_is_loaded_again(string? damage, bool isStillRead)
    {
        EnterGame();
        Send("GUILD", """{ "name": "Owls", "id": 3, "role": "OFFICER" }""");
        Load();
        // The welcome and the guild's letter.
        Assert.Equal(2, Letters.numUnRead);
        var guild = Letters.messages.Values.OfType<GuildMessage>().Single();
        Letters.MarkMessageRead(guild);
        // The file is damaged after the letter was marked and before the new start, so the next
        // run finds the damage when it reads the file.
        var file = Inbox.GetInboxFileName();
        if (damage != null)
            File.WriteAllText(file, damage);

        Start();
        EnterGame();
        // With a new letter all are loaded again.
        Send("TEXT", "{}");
        Letters.CheckUpdateStats();
        Until(() => !Letters.HasRequestRunning());
        Load();
        // Three letters are there now. If the mark was kept, the welcome and the new text are
        // unread, which makes 2; if the file was lost, the guild's letter counts again, which
        // makes 3.
        Assert.Equal(isStillRead ? 2 : 3, Letters.numUnRead);
        var again = Letters.messages.Values.OfType<GuildMessage>().Single();
        // Apart from the mark, the letter must be the same as before the start, whether it came
        // from the file or from the server.
        Assert.Equal((isStillRead, guild.guildName, guild.sentAt), (again.isRead, again.guildName, again.sentAt));
    }

    [Fact]
    public void The_counter_follows_expired_and_deleted_letters()
    {
        EnterGame();
        // The letter of welcome comes with the end of the first steps.
        Until(() => Letters.numUnRead == 1);
        Start();
        var rings = 0;
        // Subscribed after Start and before EnterGame, so that a ring for the old letter while
        // entering would be counted.
        User.instance.LetterArrived += () => rings++;
        EnterGame();
        // It is not new any more.
        Assert.Equal((1, 0), (Letters.numUnRead, rings));
        Send("Gift", "{}", 1);
        Send("TEXT", "{}");
        Load();
        // Two letters that arrive with one load ring once.
        Assert.Equal((3, 1), (Letters.numUnRead, rings));
        var account = server.Services.LoadAccount(long.Parse(UserHelper.GetAccountId()))!;
        // Takes the last letter, the text, away on the server without telling the game. The next
        // question about the number has to find that out, so 3 becomes 2.
        account.server.inbox.RemoveAt(account.server.inbox.Count - 1);
        server.Services.SaveAccount(account);
        Letters.CheckUpdateStats();
        Until(() => !Letters.HasRequestRunning());
        Assert.Equal(2, Letters.numUnRead);

        // The gift expires by itself.
        server.Services.Clock.Offset += TimeSpan.FromSeconds(58);
        Letters.CheckUpdateStats();
        // The game is not asked to check again here. The number has to fall from 2 to 1 while the
        // frames pass.
        Until(() => Letters.numUnRead == 1);
        Navigation.BasicMenuOpen(ScreenType.INBOX);
        Until(() => robot.Sees("LETTER_WELCOME_TITLE"));
        // Both letters sent above bear this title: one was deleted and the other has expired.
        Assert.False(robot.Sees("HELLO"));
    }

    [Fact]
    public void Collected_letters_are_listed_until_all_are_deleted()
    {
        EnterGame();
        Send("Gift", """{ "receivables": [{ "instanceId": 1, "quantity": 10 }] }""");
        Navigation.BasicMenuOpen(ScreenType.INBOX);
        Until(() => robot.Sees("HELLO") && SceneFieldManager.instance.fading!.IsInStandBy());
        robot.Wait(0.5f).Press("HELLO").Wait(0.5f).Press(TextProvider.GetText("BUTTON_COLLECT"));
        Until(() => Gold == 1010 && NetworkHelper.instance.IsIdle);
        // Several windows may lie on each other after collecting. Each is closed by itself, with
        // time to vanish before the next one is looked for.
        while (Navigation.ActivePopup is { } popup)
        {
            popup.Close();
            robot.Wait(0.5f);
        }
        // The list of new letters no longer has the collected one, which is found under the other
        // tab.
        Assert.False(robot.Sees("HELLO"));
        robot.Press("INBOX_TAB_READ").Wait(0.5f);
        Assert.True(robot.Sees("HELLO"));

        // The letter of welcome has not been read.
        void Throw(string answer)
        {
            ((MenuInbox)Navigation.CurrentMenu!).OnDeleteAllPressed();
            robot.Wait(0.5f).Press(TextProvider.GetText(answer));
            Until(() => !Navigation.IsPopupActive && NetworkHelper.instance.IsIdle);
            robot.Wait(0.5f);
        }
        // Refusing the question must leave the letters as they are; the same steps with the other
        // answer then delete them.
        Throw("BUTTON_KEEP");
        Assert.True(robot.Sees("HELLO"));
        Throw("BUTTON_DELETE");
        Assert.False(robot.Sees("HELLO"));
        // Unread texts are deleted as well, so the server has nothing left, not even the welcome.
        Assert.Empty(Account["server"]!["inbox"]!.AsArray());
    }

    [Theory]
    [InlineData("Drop", 1)]
    [InlineData("DropAnswer", 0)]
    public void After_a_lost_deletion_the_letters_are_left_that_the_server_has(string fault, int left)
    {
        EnterGame();
        Load();
        Fault(fault, "inbox/delete", 2);
        bool? failed = null;
        Letters.DeleteAllNotifications(isError => failed = isError);
        Until(() => failed != null);
        // With "Drop" the server never got the request: the letter stays and the callback reports
        // a failure. With "DropAnswer" the letters are gone on the server, so the game must report
        // success and empty its own list, though it got no answer to those calls.
        Assert.Equal((left > 0, left), (failed, Letters.messages.Count));
        Assert.Equal(left, Account["server"]!["inbox"]!.AsArray().Count);
    }

    [Fact]
    public void Letters_that_were_deleted_on_another_machine_go_with_the_next_list_that_has_any()
    {
        EnterGame();
        Load();
        void Count(int expected)
        {
            // Asks for the number alone and does not load the letters, which makes a difference
            // for the steps below.
            Letters.CheckUpdateStats();
            Until(() => !Letters.HasRequestRunning());
            Assert.Equal(expected, Letters.numUnRead);
        }
        void Delete(int letters)
        {
            var account = server.Services.LoadAccount(long.Parse(UserHelper.GetAccountId()))!;
            // The oldest letters go first. The account is changed on the server directly, as if
            // another machine had done it.
            account.server.inbox.RemoveRange(0, letters);
            server.Services.SaveAccount(account);
        }
        Delete(1);
        // The server has no letters now, and an empty list changes nothing here: the welcome stays
        // and still counts.
        Count(1);
        Assert.Single(Letters.messages);

        Send("TEXT", "{}");
        Send("GUILD", "{ broken");
        // The server now lists the text and the broken letter, which makes 2. The welcome is
        // missing from a list that has entries, so it is dropped from the messages.
        Count(2);
        Assert.Empty(Letters.messages);
        // The same goes for letters that were only counted here. One that cannot be read counts until it was loaded.
        Delete(1);
        // The text was deleted, so the broken letter is the one that counts. Loading shows that it
        // cannot be read, and the number falls to 0.
        Count(1);
        Load();
        Count(0);

        // Nobody opens the letters before the last one has gone.
        Send("TEXT", "{}");
        Count(1);
        // The server's list is empty again, so the number stays at 1 as before. It takes a load of
        // the letters to bring it to 0.
        Delete(2);
        Count(1);
        Load();
        Count(0);
    }

    [Fact]
    public void Letters_move_to_the_other_tab_when_they_were_read_or_emptied()
    {
        EnterGame();
        Send("Gift", """{ "receivables": [{ "instanceId": 1, "quantity": 10 }, { "instanceId": 5, "quantity": 15 }] }""", 60);
        Navigation.BasicMenuOpen(ScreenType.INBOX);
        // The titles of the visible rows from top to bottom. The words of a row are joined by " |
        // " and the title comes first.
        string List() =>
            string.Join(
                ", ",
                World
                    .All<MenuInboxItem>()
                    .Where(i => i.owner.ActiveInHierarchy)
                    .OrderBy(i => i.owner.SiblingIndex)
                    .Select(i => i.owner.Words().Split(" | ")[0])
            );
        Until(() => List() == "LETTER_WELCOME_TITLE, HELLO");
        Until(() => SceneFieldManager.instance.fading!.IsInStandBy());
        // The 60 minutes until the expiry are shown as 01:00, followed by the quantities of the
        // two things.
        Assert.EndsWith("01:00 | 10 | 15", World.All<MenuInboxItem>().Single(i => i.owner.Words().StartsWith("HELLO")).owner.Words());
        robot.Press("HELLO").Wait(0.5f);
        Assert.Equal("HELLO | THERE | 01:00 | 10 | 15 | Collect", Popup<MenuInboxPopup>()!.owner.Words());
        Popup<MenuInboxPopup>()!.OnCollectButtonClick();
        Until(() => Popup<PopupResultRewards>() != null);
        Frames(60);
        Popup<PopupResultRewards>()!.Close();
        // The letter is still open behind the window with the rewards, and now says that it was
        // claimed.
        Until(() => Popup<MenuInboxPopup>() != null);
        Assert.EndsWith("| CLAIMED", Popup<MenuInboxPopup>()!.owner.Words());
        while (Navigation.ActivePopup is { } popup)
        {
            popup.Close();
            Frames(30);
        }
        // The emptied present has left this tab, while the welcome, still unread, remains.
        Assert.Equal("LETTER_WELCOME_TITLE", List());
        UntilHeaderShowsGold();
        robot.Press("INBOX_READ_ALL").Wait(0.5f);
        Assert.Equal("", List());
        robot.Press("INBOX_TAB_READ").Wait(0.5f);
        // The tab for read letters has both: one was read, the other emptied.
        Assert.Equal("LETTER_WELCOME_TITLE, HELLO", List());
    }

    [Fact]
    public void A_present_that_runs_out_while_it_is_looked_at_cannot_be_collected_any_more()
    {
        EnterGame();
        // Four things, the first and last of the same kind. They must not be merged, so each is
        // counted by its own "10".
        var items = string.Join(", ", new[] { 1, 2, 3, 1 }.Select(i => $$"""{ "instanceId": {{i}}, "quantity": 10 }"""));
        Send("Gift", $$"""{ "receivables": [{{items}}] }""", 2);
        Navigation.BasicMenuOpen(ScreenType.INBOX);
        Until(() => robot.Sees("HELLO") && SceneFieldManager.instance.fading!.IsInStandBy());
        // The row has room for three of the four things, and a sign for more.
        var row = World.All<MenuInboxItem>().Single(i => i.owner.Words().StartsWith("HELLO"));
        // Splitting at "| 10" gives one piece more than there are matches, hence the 1 that is
        // taken off.
        Assert.Equal(3, row.owner.Words().Split("| 10").Length - 1);
        Assert.True(row.owner.Has("sign-plus"));
        robot.Wait(0.5f).Press("HELLO").Wait(0.5f);
        var popup = Popup<MenuInboxPopup>()!;
        Assert.Equal(4, popup.owner.Words().Split("| 10").Length - 1);
        // Three minutes are more than the two that the present has, so it runs out while its
        // window is open.
        Later(TimeSpan.FromMinutes(3));
        robot.Wait(1.5f);
        Assert.EndsWith("INBOX_TOO_LATE", popup.owner.Words());
        // Calls the handler directly, so that it is tested even if the button can no longer be
        // pressed. Afterwards no request may be running and the gold must still be 1000.
        popup.OnCollectButtonClick();
        Frames(10);
        Assert.True(NetworkHelper.instance.IsIdle);
        popup.Close();
        robot.Wait(0.5f);
        Assert.False(robot.Sees("HELLO"));
        Assert.Equal(1000, Gold);
    }

    [Fact]
    public void Many_letters_are_listed_from_the_oldest_on_and_name_their_writers()
    {
        EnterGame();
        string[] titles = [.. Enumerable.Range(1, 11).Select(i => $"LETTER {i}"), "<b>BOLD</b>"];
        foreach (var title in titles)
        {
            Send("TEXT", "{}", title: title, from: "Odo");
            // Each letter is sent a minute after the one before, so their order by time is
            // certain.
            server.Services.Clock.Offset += TimeSpan.FromMinutes(1);
        }
        Navigation.BasicMenuOpen(ScreenType.INBOX);
        Until(() => robot.Sees("LETTER 1") && SceneFieldManager.instance.fading!.IsInStandBy());
        Frames(10);
        var rows = World.All<MenuInboxItem>().Where(i => i.owner.ActiveInHierarchy).OrderBy(i => i.owner.SiblingIndex).ToList();
        // The first row is the welcome, which is older than the others. By time "LETTER 10" comes
        // after "LETTER 9"; sorted by title it would not.
        Assert.Equal(titles, rows.Select(r => r.owner.GetBelow<Label>()!.text).Skip(1));
        // Tags in the words of others are not applied.
        rows[^1].OnMenuInboxItemClick();
        Write("GUILD_MAIL_FROM {0}");
        // The last row but one is "LETTER 11"; its window must name the writer below the content.
        rows[^2].OnMenuInboxItemClick();
        Assert.StartsWith("LETTER 11 | THERE | GUILD_MAIL_FROM Odo", Popup<MenuInboxPopup>()!.owner.Words());
        // Looks at each label that shows the title with tags, wherever it is, and not just at the
        // row.
        Assert.All(World.All<Label>().Where(l => l.text == titles[^1]), l => Assert.False(l.richText));
    }

    [Fact]
    public void Reading_all_letters_leaves_the_presents_and_the_number_is_asked_for_every_few_minutes()
    {
        EnterGame();
        Send("Gift", """{ "receivables": [{ "instanceId": 1, "quantity": 10 }] }""");
        Send("TEXT", "{}");
        Letters.CheckUpdateStats();
        Until(() => !Letters.HasRequestRunning());
        // Together with the letter of welcome.
        Assert.Equal(3, Letters.numUnRead);
        Load();
        Letters.MarkAllAsRead();
        // The welcome and the text are read now. The present still counts, because it has not been
        // collected.
        Assert.Equal(1, Letters.numUnRead);

        // The space at the end leaves out calls whose path goes on after "read".
        int Asked() => Requests().Count(r => r.Contains("inbox/read "));
        // Without a pause no question may be sent; after 361 seconds one is due; and right after
        // it none again, so the waiting time has to begin anew with each question.
        foreach (var (pause, more) in new[] { (0, 0), (361, 1), (0, 0) })
        {
            var before = Asked();
            World.Frame(pause);
            Letters.UpdateStatRegularly();
            Until(() => !Letters.HasRequestRunning() && NetworkHelper.instance.IsIdle);
            Frames(10);
            // The server writes its log a little later.
            Until(() => Asked() >= before + more);
            // The wait above ends as soon as there are enough calls. This line finds one too many.
            Assert.Equal(before + more, Asked());
        }
        Letters.DeleteAllNotifications(null);
        Until(() => !Letters.HasRequestRunning());
        // Deleting all letters spares a present that was not collected. Once it has been, the same
        // call removes it too.
        Assert.IsType<GiftMessage>(Assert.Single(Letters.messages.Values));
        Letters.CollectAllRewards(null);
        Until(() => Gold == 1010 && NetworkHelper.instance.IsIdle);
        Letters.DeleteAllNotifications(null);
        Until(() => Letters.messages.Count == 0);
        Assert.Equal((0, 0), (Letters.numUnRead, Letters.total));
    }

    /// This machine still shows the present that the other one has emptied.
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_was_collected_on_another_machine_arrives_here_too(bool isPressed)
    {
        EnterGame();
        Send("Gift", """{ "receivables": [{ "instanceId": 1, "quantity": 25 }] }""");
        Load();
        var gift = Letters.messages.Values.OfType<GiftMessage>().Single();
        // Calls the server past the inbox and ignores the answer. The server has given the gold,
        // while this game still has 1000 and shows the present as open.
        InboxNetworkHelper.CollectNotificationMessagesItems(new() { notificationId = [gift.id] }, _ => { });
        Until(() => GoldOnServer == 1025 && NetworkHelper.instance.IsIdle);
        if (isPressed)
            Letters.CollectRewards(gift, null);
        else
        {
            // Without a press, loading the letters has to bring the gold by itself.
            World.Frame(31);
            Letters.LoadNotifications();
        }
        Until(() => Gold == 1025);
    }

    [Fact]
    public void A_letter_of_a_guild_brings_its_news()
    {
        EnterGame();
        var guilds = server.Services.Guilds;
        // The player joins on the server alone, so the game can learn of the guild just through
        // the letter.
        guilds.Add(guilds.Found("Owls", "", new()), long.Parse(UserHelper.GetUserId()), Records.Guilds.GuildInfo.Role.MEMBER, 0);
        Send("GUILD", """{ "name": "Owls", "id": 3, "role": "MEMBER" }""");
        Load();
        Until(() => UserInfo.Get().GuildManager.Guild?.name == "Owls");
    }

    [Theory]
    [InlineData("collectGift", "INBOX_ERROR_COLLECT_ALL")]
    [InlineData("inbox/delete", "INBOX_ERROR_DELETE_ALL")]
    public void A_refusal_in_the_inbox_is_told_and_the_press_can_be_repeated(string call, string told)
    {
        EnterGame();
        Send("Gift", """{ "receivables": [{ "instanceId": 1, "quantity": 10 }] }""");
        Navigation.BasicMenuOpen(ScreenType.INBOX);
        Until(() => robot.Sees("HELLO") && SceneFieldManager.instance.fading!.IsInStandBy());
        Letters.MarkAllAsRead();
        // The server answers with a refusal, so the request is not lost but denied.
        Fault("Error", call, code: "BROKEN", status: 400);
        var menu = (MenuInbox)Navigation.CurrentMenu!;
        Action press = call == "collectGift" ? menu.OnCollectAllPressed : menu.OnDeleteAllPressed;
        press();
        Assert.Equal(TextProvider.GetText(told), Question().description.text);
        Question().OnOk();
        Until(() => !Navigation.IsPopupActive && !Letters.HasRequestRunning());
        // The fault is not removed in between, so it must be used up by the first press, and the
        // menu must accept the second.
        press();
        // Collecting brings the 10 gold. Deleting removes the welcome and leaves the present,
        // which makes one letter.
        Until(() => call == "collectGift" ? Gold == 1010 : Letters.messages.Count == 1);
    }
}
