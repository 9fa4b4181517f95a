using System.Globalization;
using System.Text.Json.Nodes;
using Tarnwick.Records;
using Tarnwick.Server.Accounts;

namespace Tarnwick.Server.Rules;

/// Letters and presents.
static class Inbox
{
    public static void AddTo(Routes routes)
    {
        routes.Post("/api/notification/inbox/read", Access.Account, call =>
            new() { ["notifications"] = new JsonArray([.. Open(call).Select(m => (JsonNode)m.id)]) }
        );
        routes.Post("/api/notification/inbox/read/full", Access.Account, call => new()
            {
                ["notifications"] = new JsonArray([.. Open(call).Select(Wire.ToNode)]),
                ["status"] = new JsonArray([
                    .. Open(call)
                        .Select(m =>
                            (JsonNode)
                                new JsonObject
                                {
                                    ["delivered"] = true,
                                    ["consumed"] = m.consumed,
                                    ["deliveryTime"] = m.scheduledTime,
                                }
                        ),
                ]),
            });
        routes.Post("/api/notification/inbox/delete", Access.Account, call =>
        {
            var ids = call.Ints("ids");
            call.Account.server.inbox.RemoveAll(m => ids.Contains(m.id));
            return [];
        });
        routes.Post("/accounts/inbox/collectGift", Access.Account, call =>
        {
            var ids = call.Ints("notificationId");
            foreach (var gift in Open(call).Where(m => ids.Contains(m.id) && m is { IsGift: true, consumed: false }))
            {
                gift.consumed = true;
                foreach (var present in JsonNode.Parse(gift.payload)?["receivables"]?.AsArray() ?? [])
                    if (
                        call.Services.World.Catalogue.GetItemDataList().GetValueOrDefault(present!["instanceId"]!.GetValue<int>()) is
                        { } item
                    )
                        call.Changes.Give(item, present["quantity"]!.GetValue<long>(), (int)ReceivableSourceEnum.GIFT);
            }
            return call.Changes.Answer(ReceivableSourceEnum.GIFT);
        });
    }

    static List<InboxMessage> Open(Call call) =>
        call.Account.server.inbox.FindAll(m =>
            !DateTime.TryParse(m.expirationTime, CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal, out var end)
            || end > call.Now
        );
}
