using System.Text.Json.Nodes;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Rules;

/// The `/developer/…` calls. Only servers that were started for developers have them.
static class Developer
{
    /// The fields of all these calls.
    sealed class Order
    {
        public int account { get; set; }
        public int amount { get; set; }
        public int minutes { get; set; }
        public int before { get; set; }
        public int after { get; set; }
        public int unlock { get; set; }
        public int list { get; set; }
        public bool on { get; set; }
        public string item { get; set; } = "";
        public string? tag { get; set; }
        public List<string> allowed { get; set; } = [];
        public InboxMessage? message { get; set; }
    }

    [Rules]
    static void AddTo(Routes routes)
    {
        routes.ForDevelopers("/developer/fault", call =>
        {
            call.Services.Faults.Plan(JsonNode.Parse(call.Content)!.AsObject());
            return [];
        });
        routes.ForDevelopers("/developer/reset", call =>
        {
            call.Services.Faults.Clear();
            return [];
        });
        routes.ForDevelopers("/developer/maintenance", call =>
        {
            call.Services.Faults.Maintenance = call.Read<Order>().on;
            return [];
        });
        routes.ForDevelopers("/developer/versions", call =>
        {
            call.Services.Faults.AllowedVersions = call.Read<Order>().allowed;
            return [];
        });
        routes.ForDevelopers("/developer/clock", call =>
        {
            call.Services.Clock.Offset += TimeSpan.FromMinutes(call.Read<Order>().minutes);
            return new() { ["now"] = TimeSyncManager.ToServerTimeString(call.Now.Ticks) };
        });
        routes.ForDevelopers("/developer/revision", call =>
        {
            call.Services.Revisions.Choose(call.Read<Order>().tag);
            return [];
        });
        routes.ForDevelopers("/developer/message", call =>
        {
            var order = call.Read<Order>();
            var account = call.Services.LoadAccount(order.account) ?? throw new Refusal("ACCOUNT_DOES_NOT_EXIST", 404);
            call.Begin(account);
            var message = order.message ?? throw new Refusal("BAD_REQUEST");
            (message.id, message.scheduledTime) = (account.server.nextMessage++, TimeSyncManager.ToServerTimeString(call.Now.Ticks)!);
            account.server.inbox.Add(message);
            return [];
        });
        // Opens a section or a scheduled offer of the market for some minutes; 0 closes it. The list is the section's id, or the offer's
        // schedulerId.
        routes.ForDevelopers("/developer/market", call =>
        {
            var order = call.Read<Order>();
            call.Services.World.Timetable.OpenByHand(
                ScheduleKind.ShopRefresh,
                order.list,
                call.Now,
                call.Now + TimeSpan.FromMinutes(order.minutes)
            );
            return [];
        });
        // Announces an event now, opens it after some minutes, and shows it for a while after its end:
        // {"item": "lantern-fair", "before": 1, "minutes": 3, "after": 1}
        routes.ForDevelopers("/developer/event", call =>
        {
            var order = call.Read<Order>();
            var happening = call.Catalogue.names.Find<EventData>(order.item) ?? throw new Refusal("EVENT_NOT_FOUND");
            var start = call.Now + TimeSpan.FromMinutes(order.before);
            var end = start + TimeSpan.FromMinutes(order.minutes);
            call.Services.World.Timetable.OpenByHand(happening, call.Now, start, end, end + TimeSpan.FromMinutes(order.after));
            return [];
        });
        // Opens offers for some minutes, as a victory does. The game learns of it at the next login.
        routes.ForDevelopers("/developer/unlock", call =>
        {
            var order = call.Read<Order>();
            call.Begin(call.Services.LoadAccount(order.account) ?? throw new Refusal("ACCOUNT_DOES_NOT_EXIST", 404));
            Market.Unlock(call, order.unlock, TimeSpan.FromMinutes(order.minutes));
            return [];
        });
        // The last battle log that a player has sent. As a file in the folder BattleRecords it can be watched.
        routes.ForDevelopers("/developer/log", call =>
            call.Store.Scalar("SELECT body FROM files WHERE name LIKE 'upload/%' AND body IS NOT NULL ORDER BY time DESC LIMIT 1")
                is byte[] sent
            && JsonNode.Parse(sent)?["battle"] is JsonObject log
                ? (JsonObject)log.DeepClone()
                : throw new Refusal("FILE_NOT_FOUND", 404)
        );
        routes.ForDevelopers("/developer/give", call =>
        {
            var order = call.Read<Order>();
            var account = call.Services.LoadAccount(order.account) ?? throw new Refusal("ACCOUNT_DOES_NOT_EXIST", 404);
            call.Begin(account);
            var items = call.Catalogue.GetItemDataList().Values;
            call.Changes.Give(
                items.FirstOrDefault(i => i.name == order.item) ?? throw new Refusal("ITEM_NOT_FOUND"),
                order.amount,
                (int)ReceivableSourceEnum.GIFT
            );
            return (JsonObject)JsonNode.Parse(Json.WriteBytes(call.Changes.Answer(ReceivableSourceEnum.GIFT)))!;
        });
    }
}
