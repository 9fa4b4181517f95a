/*
 * Tests what stays with an account over time: the chosen name and picture, the letters in the
 * inbox and the lessons begun. Some tests send requests, others write letters straight into the
 * stored account to get an exact starting point. Later moves the clock, and a load afterwards
 * gives the server the occasion to send what has become due. As letters expire after an hour, an
 * inbox looked at days later holds what was sent since, and the counts rely on that.
 */
using Xunit;

namespace Tarnwick.Tests.Server;

/// What a player has chosen or been given, and what happens to it later. Letters expire after an hour.
public sealed class ProfileAndLetterTests()
    : SmallServer(
        """
        "picture crown": { "id": 12, "objectives": [{ "type": "UP_PLAYER_LEVEL", "goal": 2 }] },
        "battle first": { "id": 3, "enemy1": { "unit": "gnaw" } }, "region kettledown": { "id": 2, "battles": ["battle first"] },
        "battle last": { "id": 4, "enemy1": { "unit": "gnaw" } }, "region inkspill": { "id": 5, "battles": ["battle last"] },
        "region list story": { "regions": ["kettledown", "inkspill"] }, "game mode normal": { "mode": "NORMAL", "regions": "story" },
        "lessons later": { "sequences": [{ "name": "munch" }, { "name": "stars" }] },
        "missions season": { "id": 6, "type": "SEASON_PASS" }, "timetable year": { "opens": { "missions season": "every 4 weeks" } },
        """
    )
{
    [Fact]
    public async Task A_chosen_name_stays_in_another_language_and_pictures_must_be_earned()
    {
        // Sent twice with the same body: refused at first, accepted once the level meets the
        // picture's goal of 2.
        Task<string?> Wear() => Refusal("changeProfilePicture", """{ "pictureId": 12 }""");
        await Ask("changeName", """{ "newName": "Wren" }""");
        Assert.Equal("FORBIDDEN", await Wear());
        Change(p => p.level = 2);
        Assert.Null(await Wear());
        // Loading in French must not replace the chosen name by a default one. The public profile
        // is asked as well, since others read that.
        var account = (await Ask("load", """{ "langKey": "fr" }"""))["account"]!;
        Assert.Equal(("Wren", 12), ((string)account["player"]!["name"]!, (int)account["playerProfile"]!["selectedProfilePicture"]!));
        var seen = await player.Profile();
        Assert.Equal(("Wren", 12), ((string)seen["friendlyName"]!, (int)seen["pictureId"]!));
    }

    [Theory]
    [InlineData("  Wren ", "Wren")]
    [InlineData("Jean-Luc d'Or 2.", null, "ERR_NAME_HAS_TAG")]
    [InlineData("Jean-Luc d'Or 2", "Jean-Luc d'Or 2")]
    [InlineData("L’Été", "L’Été")]
    [InlineData("Encre & Becs", null, "ERR_NAME_HAS_TAG")]
    [InlineData("Nіght Owl", null, "ERR_NAME_HAS_TAG")] // with a Cyrillic і
    [InlineData("Ночной Ёж 7", "Ночной Ёж 7")]
    [InlineData("Al", null)]
    [InlineData("A name of 20 letters", "A name of 20 letters")]
    [InlineData("A name of 21 letters1", null)]
    [InlineData("Shit happens", null)]
    [InlineData("<b>Wren</b>", null, "ERR_NAME_HAS_TAG")]
    public async Task A_name_is_short_polite_and_plain(string wanted, string? name, string refusal = "ERR_NAME_IS_BAD")
    {
        Assert.Equal(name == null ? refusal : null, await Refusal("changeName", $$"""{ "newName": "{{wanted}}" }"""));
        // After a refusal the stored name is still empty, which stands for the default name.
        Assert.Equal(name ?? "", (string?)(await player.Load())["name"]);
        // Others read the default name in their own language.
        Assert.Equal(
            [name ?? "Somebody", name ?? "Quelqu’un"],
            new[] { "en", "fr" }.Select(language => server.Services.NameOf(long.Parse(player.Account), language))
        );
    }

    [Fact]
    public async Task Letters_expire_but_presents_stay_until_their_own_date()
    {
        var account = server.Services.LoadAccount(long.Parse(player.Account))!;
        account.server.inbox.Clear();
        var now = server.Services.Clock.Now;
        // Hours count from now to a letter's own end; 0 leaves that date empty, so the general
        // hour applies.
        foreach (var (kind, hours) in new[] { ("TEXT", 0), ("Gift", 0), ("Gift", 3) })
            account.server.inbox.Add(
                new()
                {
                    id = account.server.nextMessage++,
                    kind = kind,
                    title = $"{kind} {hours}",
                    payload = "{}",
                    scheduledTime = now.ToString("O"),
                    expirationTime = hours == 0 ? "" : now.AddHours(hours).ToString("O"),
                }
            );
        server.Services.SaveAccount(account);
        async Task<IEnumerable<string>> Titles() => (await player.Letters()).Select(l => (string)l!["title"]!);
        Assert.Equal(["TEXT 0", "Gift 0", "Gift 3"], await Titles());
        // After 1.1 hours the letters without a date are gone, the present among them. Two more
        // hours make 3.1, past the three of the last one.
        await Later(1.1);
        Assert.Equal(["Gift 3"], await Titles());
        await Later(2);
        Assert.Empty(await Titles());
    }

    [Fact]
    public async Task A_full_inbox_loses_its_oldest_letter_but_no_present()
    {
        var account = server.Services.LoadAccount(long.Parse(player.Account))!;
        account.server.inbox.Clear();
        // Fills the inbox with 200 letters, the oldest of them a present.
        for (var i = 0; i < 200; i++)
            account.server.inbox.Add(
                new()
                {
                    id = account.server.nextMessage++,
                    kind = i == 0 ? "Gift" : "TEXT",
                    title = $"{i}",
                    payload = "{}",
                }
            );
        server.Services.SaveAccount(account);
        // Brings one letter more. The count stays at 200 and the second title is "2", so "1", the
        // oldest that is no present, made room for it.
        await Ask("completeFtue");
        var letters = await player.Letters();
        Assert.Equal((200, "0", "2"), (letters.Count, (string)letters[0]!["title"]!, (string)letters[1]!["title"]!));
        await Later(1.1);
        // One letter is gone after the hour. Those put in by hand have neither a scheduled nor an
        // expiration time.
        Assert.Equal(199, (await player.Letters()).Count);
    }

    [Theory]
    [InlineData(20, true, false)]
    [InlineData(22, true, true)]
    [InlineData(22, false, false)]
    public async Task Who_was_away_for_three_weeks_finds_a_present(int days, bool hasPlayedTheFirstEvening, bool isMissed)
    {
        if (hasPlayedTheFirstEvening)
            await Ask("completeFtue");
        // Two absences in a row: after 22 days each brings a present of its own, while twice 20
        // days don't add up to one.
        for (var absence = 0; absence < 2; absence++)
        {
            await Later(24 * days);
            await Ask("load");
            var letters = (await player.Letters()).Select(l => (string)l!["title"]!);
            Assert.Equal(isMissed, letters.Contains("LETTER_FOUND_TITLE"));
        }
    }

    [Fact]
    public async Task Each_season_brings_one_letter()
    {
        await Ask("completeFtue");
        var letters = 0;
        for (var week = 0; week < 8; week++)
        {
            await Later(24 * 7);
            await Ask("load");
            // The second load in the same week must not bring the letter again.
            await Ask("load");
            var inbox = await player.Letters();
            // The weeks can be added up, because last week's letters have expired. Eight weeks
            // with a season every four make two letters.
            letters += inbox.Count(l => (string?)l!["title"] == "LETTER_SEASON_TITLE");
        }
        Assert.Equal(2, letters);
    }

    [Fact]
    public async Task The_last_page_of_the_story_brings_one_letter()
    {
        await Ask("completeFtue");
        // Battle 4 ends the last region of the story. It is won twice, and no time passes between,
        // so the one letter is still there and a second would be counted.
        foreach (var (battle, letters) in new[] { (3, 0), (4, 1), (4, 1) })
        {
            await Fight(battle);
            await Ask("load");
            var inbox = await player.Letters();
            Assert.Equal((battle, letters), (battle, inbox.Count(l => (string?)l!["title"] == "LETTER_LAST_PAGE_TITLE")));
        }
    }

    [Fact]
    public async Task A_lesson_is_continued_until_it_is_finished()
    {
        // Builds the body for both requests; to finish a lesson the step is left empty.
        static string Step(string lesson, string step) => $$"""{ "tutorialSequenceName": "{{lesson}}", "tutorialStepName": "{{step}}" }""";
        await Ask("saveTutorialStep", Step("munch", "first"));
        await Ask("saveTutorialStep", Step("munch", "second"));
        await Ask("saveTutorialStep", Step("stars", "first"));
        await Ask("saveTutorialStep", Step("unknown", "first"));
        await Ask("saveTutorialSequence", Step("unknown", ""));
        await Ask("saveTutorialSequence", Step("stars", ""));
        var lessons = (await player.Load())["tutorialState"]!;
        // Just the lesson that was begun and not finished is left, with its latest step. "stars"
        // has moved to the finished ones, and "unknown", which isn't among the world's lessons,
        // appears in neither.
        Assert.Equal("second", (string?)Assert.Single(lessons["sequenceStates"]!.AsObject()).Value!["stepName"]);
        Assert.Equal(["stars"], lessons["finishedSequences"]!.AsArray().Select(s => (string?)s));
    }
}
