using System.Net.Http.Json;
using Tarnwick.Main.Network;
using Tarnwick.Main.Player;
using Tarnwick.Records.Wire;
using Xunit;

namespace Tarnwick.Tests.Main.Network;

public sealed class InboxTests : OnlineGame
{
    void Send(string kind, string payload) =>
        new HttpClient()
            .PostAsJsonAsync(
                server.Address + "/developer/message",
                new
                {
                    account = int.Parse(UserHelper.GetAccountId()),
                    message = new
                    {
                        kind,
                        title = "HELLO",
                        content = "THERE",
                        payload,
                    },
                }
            )
            .GetAwaiter()
            .GetResult()
            .EnsureSuccessStatusCode();

    [Fact]
    public void A_present_is_unpacked_once_and_a_broken_letter_harms_nobody()
    {
        EnterGame();
        // The experience brings a new level, and that brings 500.
        Send(
            "Gift",
            """{ "receivables": [{ "instanceId": 1, "quantity": 10 }, { "instanceId": 5, "quantity": 150 }, { "instanceId": 1, "quantity": 15 }] }"""
        );
        Send("GUILD", "{ broken");
        Send("gift", "{}");
        Send("GUILD", """{ "name": "Owls", "id": 3, "role": "OFFICER" }""");
        NotificationsLoadResponse? inbox = null;
        InboxNetworkHelper.LoadNotificationMessages(new() { outputStatus = true }, r => r.Succeeded(out inbox));
        Until(() => inbox != null);
        var letters = inbox!.notifications.ConvertAll(NotificationConverter.Read);
        // The house has written first, to say good evening.
        Assert.Equal([Message.Type.TEXT, Message.Type.GIFT, null, Message.Type.TEXT, Message.Type.GUILD], letters.Select(m => m?.type));
        Assert.Equal(5, inbox.status.Count);

        var answers = 0;
        for (var i = 0; i < 2; i++)
            InboxNetworkHelper.CollectNotificationMessagesItems(new() { notificationId = [letters[1]!.id] }, r =>
            {
                Assert.True(r.Succeeded(out BaseLootResponse? loot));
                UserInfo.Get().TakeLoots(loot);
                answers++;
            });
        Until(() => answers == 2);
        Assert.Equal((1525, 1525), (Gold, GoldOnServer));
    }
}
