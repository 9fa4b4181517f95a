using System.Text.Json.Nodes;
using Tarnwick.Records;
using Tarnwick.Server.Accounts;

namespace Tarnwick.Server.Rules;

/// The switches of developers. They only exist on a server that was started with them.
static class Developer
{
    public static void AddTo(Routes routes)
    {
        routes.ForDevelopers("/developer/fault", call =>
        {
            call.Services.Faults.Plan(call.Body);
            return [];
        });
        routes.ForDevelopers("/developer/reset", call =>
        {
            call.Services.Faults.Clear();
            return [];
        });
        routes.ForDevelopers("/developer/maintenance", call =>
        {
            call.Services.Faults.Maintenance = call.Flag("on");
            return [];
        });
        routes.ForDevelopers("/developer/versions", call =>
        {
            call.Services.Faults.AllowedVersions = [.. (call.Optional("allowed") as JsonArray ?? []).Select(v => v!.GetValue<string>())];
            return [];
        });
        routes.ForDevelopers("/developer/clock", call =>
        {
            call.Services.Clock.Offset += TimeSpan.FromMinutes(call.Int("minutes"));
            return new() { ["now"] = Wire.Date(call.Now) };
        });
        routes.ForDevelopers("/developer/revision", call =>
        {
            call.Services.Store.SetSetting("revision", call.Optional("tag")?.GetValue<string>());
            return [];
        });
        routes.ForDevelopers("/developer/message", call =>
        {
            var account = call.Services.LoadAccount(call.Int("account")) ?? throw new Refusal("ACCOUNT_DOES_NOT_EXIST", 404);
            call.Begin(account);
            var message = call.Record<InboxMessage>("message") ?? throw new Refusal("BAD_REQUEST");
            (message.id, message.scheduledTime) = (account.server.nextMessage++, Wire.Date(call.Now));
            account.server.inbox.Add(message);
            return [];
        });
        routes.ForDevelopers("/developer/give", call =>
        {
            var account = call.Services.LoadAccount(call.Int("account")) ?? throw new Refusal("ACCOUNT_DOES_NOT_EXIST", 404);
            call.Begin(account);
            var items = call.Services.World.Catalogue.GetItemDataList().Values;
            call.Changes.Give(
                items.FirstOrDefault(i => i.name == call.Text("item")) ?? throw new Refusal("ITEM_NOT_FOUND"),
                call.Int("amount"),
                (int)ReceivableSourceEnum.GIFT
            );
            return call.Changes.Answer(ReceivableSourceEnum.GIFT);
        });
    }
}
