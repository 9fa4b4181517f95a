/*
 * Checks when letters expire, which can be collected, when deleting them all calls for a warning,
 * how they are sorted and how a prize notification becomes a letter. The inbox belongs to the User
 * that PlayerFixture creates for the test. Most outcomes hang on the server's clock, so a test
 * first moves it with SetTime to a chosen distance from noon and only then asks the letter or the
 * inbox.
 */
using Tarnwick.Client;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Xunit;

namespace Tarnwick.Tests.Client.Player;

public sealed class LetterTests()
    : PlayerFixture(
        """{ "region meadow": { "mode": "SPECIAL" }, "regional event fair": { "id": 2, "schedulerId": 20, "eventKey": "FAIR", "difficulties": [{ "region": "meadow" }] } }"""
    )
{
    /// Only presents have a date of their own; everything else is thrown away after some hours.
    [Theory]
    [InlineData(true, 0, 48)]
    [InlineData(true, 5, 5)]
    [InlineData(false, 5, 48)]
    public void Letters_expire(bool isGift, int ownHours, int hours)
    {
        GameDataManager.Current!.hourAutoExpire = 48;
        var letter = isGift ? new GiftMessage() : new Message();
        letter.sentAt = noon.Ticks;
        // Zero means no date. The third case gives a plain message a date five hours away and
        // still expects 48 hours, so that date must count for presents only.
        letter.expiredAt = ownHours == 0 ? 0 : noon.AddHours(ownHours).Ticks;
        // One minute before the expected end: with ownHours 5 the clock stands at 16:59 and the
        // end is 17:00, which leaves 60,000 ms.
        SetTime(noon.AddHours(hours).AddMinutes(-1));
        Assert.Equal(TimeUnit.MIN_IN_MS, letter.GetRemainingTime());
    }

    /// An inbox with a present that can be collected for an hour.
    static Inbox WithPresent()
    {
        var inbox = User.instance.Inbox;
        inbox.messages[1] = new GiftMessage
        {
            id = 1,
            sentAt = noon.Ticks,
            expiredAt = noon.AddHours(1).Ticks,
        };
        return inbox;
    }

    [Fact]
    public void A_present_can_be_collected_until_its_time_is_over()
    {
        var inbox = WithPresent();
        // The end itself is already too late, one millisecond earlier is not. The late moment is
        // tried first, because a request that had been started would hide the result of the other
        // call.
        SetTime(noon.AddHours(1));
        inbox.CollectAllRewards(null);
        Assert.False(inbox.HasRequestRunning());
        SetTime(noon.AddHours(1).AddMilliseconds(-1));
        inbox.CollectAllRewards(null);
        Assert.True(inbox.HasRequestRunning());
    }

    [Fact]
    public void Who_throws_all_letters_away_is_warned_of_unread_news_but_not_of_an_expired_present()
    {
        var inbox = WithPresent();
        SetTime(noon.AddHours(1));
        Assert.False(inbox.WouldDeleteUnread);
        // The present is still in the inbox but expired, so the answer now hangs on this letter
        // alone.
        var news = inbox.messages[2] = new() { id = 2, sentAt = noon.Ticks };
        Assert.True(inbox.WouldDeleteUnread);
        news.isRead = true;
        Assert.False(inbox.WouldDeleteUnread);
    }

    [Fact]
    public void The_oldest_letter_comes_first()
    {
        var letters = new[] { 3, 1, 2 }.Select(day => new Message { id = day, sentAt = noon.AddDays(day).Ticks }).ToList();
        letters.Sort(new MessageComparer());
        Assert.Equal([1, 2, 3], letters.Select(l => l.id));
    }

    [Theory]
    [InlineData("""{ "eventId": 2, "top": 3, "topType": 0 }""", "3")]
    [InlineData("""{ "eventId": 2, "top": 3, "topType": 1 }""", "3%")]
    [InlineData("""{ "eventId": 2, "rankRange": [11, 50] }""", "50")]
    public void A_letter_with_a_prize_names_the_event_and_the_rank(string payload, string rank)
    {
        var letter = NotificationConverter.Read(
            new()
            {
                kind = "LEADERBOARD_REWARD",
                title = "PRIZE",
                content = "WON",
                payload = payload,
            }
        )!;
        // The event's name comes first, then the rank: topType 1 adds a percent sign, and a range
        // of 11 to 50 is told by its upper end.
        Assert.Equal(
            [Get<EventData>("fair").EventName, rank],
            Assert.IsType<Message.LocaKeys>(letter.contentLoca).inputs!.Select(i => i.key)
        );
    }
}
