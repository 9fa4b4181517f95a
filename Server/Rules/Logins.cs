using System.Text.Json;
using System.Text.Json.Nodes;
using Tarnwick.Records;
using Tarnwick.Server.Accounts;

namespace Tarnwick.Server.Rules;

/// Making, loading and deleting accounts, and the marks of the first steps.
static class Logins
{
    public static void AddTo(Routes routes)
    {
        routes.Post("/accounts/create", Access.Account, call =>
        {
            // A creation whose answer was lost gives the same account again.
            if (!call.Services.HasState(call.AccountId))
                Create(call);
            return Snapshot(call);
        });
        routes.Post("/accounts/load", Access.Account, call =>
        {
            var stats = call.Account.stats;
            (stats.previousLoginTime, stats.loginTime) = (stats.loginTime, call.Services.Clock.Milliseconds);
            return Snapshot(call);
        });
        routes.Post("/accounts/completeFtue", Access.Account, call =>
        {
            call.Account.player.hasCompletedTheFTUE = true;
            return [];
        });
        routes.Post("/accounts/saveTutorialSequence", Access.Account, call =>
        {
            call.Account.player.tutorialState.finishedSequences.Add(Name(call, "tutorialSequenceName"));
            return [];
        });
        routes.Post("/accounts/saveTutorialStep", Access.Account, call =>
        {
            var sequence = Name(call, "tutorialSequenceName");
            call.Account.player.tutorialState.sequenceStates[sequence] = new()
            {
                sequenceName = sequence,
                stepName = Name(call, "tutorialStepName"),
            };
            return [];
        });
        routes.Get("/api/delete/user/config", Access.Session, _ => new() { ["days"] = 30 });
        routes.Post("/api/delete/user/*", Access.Account, call => MarkForDeletion(call, true));
        routes.Put("/api/delete/user/cancel/*", Access.Account, call => MarkForDeletion(call, false));
    }

    static string Name(Call call, string field) =>
        call.Text(field) is { Length: > 0 and < 100 } name ? name : throw new Refusal("BAD_REQUEST");

    /// Nobody asks for somebody else.
    static JsonObject MarkForDeletion(Call call, bool delete)
    {
        if (call.Argument != call.UserId)
            throw new Refusal("FORBIDDEN", 403);
        call.Account.toDelete = delete;
        return [];
    }

    static JsonObject Snapshot(Call call)
    {
        var account = (JsonObject)Wire.ToNode(call.Account)!;
        account.Remove("server");
        return new() { ["account"] = account };
    }

    static void Create(Call call)
    {
        var now = call.Services.Clock.Milliseconds;
        var account = new StoredAccount
        {
            id = call.AccountId,
            stats =
            {
                createTime = now,
                signupTime = now,
                loginTime = now,
            },
            auth = { deviceId = call.Text("deviceId"), UID = call.UserId },
        };
        call.Begin(account);
        var catalogue = call.Services.World.Catalogue;
        var player = account.player;
        player.name = "Traveller " + call.AccountId;
        player.accountBattleHistoryManager.takenTowers = [];
        account.playerProfile.selectedProfilePicture = 1;
        if (catalogue.GetJsonGameData<PlayerLevelData>(JsonGameDataType.PLAYER_LEVEL)?.Get(1) is { } level)
            foreach (var (currency, cap) in level.currenciesMax)
                player.currencies[currency].currentMaxValue = cap;
        var name = call.Optional("desiredPlayerTemplate")?.GetValue<string>();
        if ((catalogue.starts.Find(s => s.name == name) ?? catalogue.starts.FirstOrDefault()) is { } start)
            Grant(call, start);
        Idle.Restart(call);
    }

    static void Grant(Call call, StartData start)
    {
        var player = call.Account.player;
        player.level = start.playerLevel;
        foreach (var gift in start.items)
            call.Changes.Give(gift.item, gift.quantity, -1, false);
        foreach (var hero in start.heroes)
        {
            var unit = call.Changes.Unit(hero.unitData!);
            (unit.level, unit.starLevel, unit.tier) = (Math.Max(1, hero.level), Math.Max(hero.star, unit.starLevel), hero.tier);
        }
        player.teamManager.teams.Add(new() { teamUnitIds = [.. start.heroes.Take(4).Select(h => h.unitData!.internalId)] });
        foreach (var battle in start.wonBattles)
        {
            Battles.Record(call, battle, 3, []);
            Battles.TakeTower(call, battle);
        }
    }
}
