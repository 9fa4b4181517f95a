/*
 * Flattens the game's account and the server's into two dictionaries from path to text and reports
 * the paths whose texts differ. Differences hands each pair of values to Spread, which goes
 * through JSON, so both sides need the same serialized shape but not the same type. What is over
 * is dropped or counted as zero beforehand, because the two sides remove it at different moments.
 * The game's side is read from global managers, so its content and user must be loaded before the
 * call.
 */
using System.Text.Json;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Tests.Play;

/// Compares the account in the game with that on the server.
static class Ledger
{
    /// Values that only one side has, or that both count differently.
    static readonly string[] ownAffairs = ["battles.-1.", ".shopUnlockRecordList"];

    /// <summary>
    /// Gives one sorted line for each path that differs; an empty list means that both sides agree.
    /// </summary>
    public static List<string> Differences(AccountPlayer account)
    {
        var (own, known) = (new Dictionary<string, string>(), new Dictionary<string, string>());
        var user = UserInfo.Get();
        // Null, zero, false and the empty string leave no entry, so a value that is missing on one
        // side equals a zero on the other.
        void Both(string name, object? mine, object? theirs)
        {
            Spread(name, mine, own);
            Spread(name, theirs, known);
        }
        Both("name", user.NameChangedCount == 0 ? "" : user.Name, account.name);
        Both("level", user.Level, account.level);
        foreach (var currency in Enum.GetValues<CurrencyEnum>())
            Both("currency " + currency, user.CurrencyManager.GetAccountCurrency(currency), account.currencies[(int)currency]);
        // The server's heroes lead the loop. Both sides are put into the same record, so that
        // their paths match, and the slots are sorted, so that the order of equipping does not
        // count. A hero that the game lacks shows up as "nothing" in its fields.
        foreach (var hero in account.unitInventory.content)
            Both(
                $"hero {hero.id}",
                user.UnitManager.GetUnitConfig(hero.id) is { } mine
                    ? new AccountPlayerUnit(hero.id, mine.star, mine.level, mine.tier, mine.equippedSlots.Order())
                    : null,
                new AccountPlayerUnit(hero.id, hero.starLevel, hero.level, hero.tier, hero.equippedSlots.Order())
            );
        // Things that end are removed by the game immediately, and by the server with the next call.
        var now = TimeSyncManager.GetCurrentServerTimeAsUTCDateTime();
        // An end that was never set is the default date and would lie before now, so it has to be
        // ruled out first. An end exactly now counts as over.
        bool IsOver(DateTime end) => end != default && end <= now;
        var lists = GameDataManager.Current!.GetMissionListDataList();
        // Collects the window items of lists whose page on the server is over while the game has
        // the list running. A list without a page or without a status adds nothing.
        var passed = lists
            .Where(l =>
                account.accountMissionsManager.missions.GetValueOrDefault(l.Key) is { } page
                && IsOver(page.endTime)
                && user.MissionsStatusManager.GetMissionListStatus(l.Key)?.IsActiveAndRunning() == true
            )
            .SelectMany(l => l.Value.WindowItems.Select(i => i.internalId))
            .ToHashSet();
        // A quantity of 0 is left out by Spread, so a stack in gone compares like one that does
        // not exist. Its total is still compared.
        void Items(ItemInventories inventories, HashSet<int> gone, Dictionary<string, string> into)
        {
            foreach (var (type, inventory) in inventories.itemInventories)
            foreach (var stack in inventory.content)
                Spread(
                    $"item {(ItemType)type} {stack.itemId}",
                    new { quantity = gone.Contains(stack.itemId) ? 0 : stack.quantity, stack.total },
                    into
                );
        }
        // Only the server can still hold items of ended lists, so the game's inventory is read
        // with an empty set.
        Items(user.InventoryManager, [], own);
        Items(account.inventoryManager, passed, known);
        Both("idle", user.IdleManager, account.idleManager);
        Both("shop", user.AccountShopManager, account.shopManager);
        Both("teams", user.TeamManager, account.teamManager);
        var history = account.accountBattleHistoryManager;
        Both("battles", user.BattleHistoryManager.battleHistorySummaries, history.battleHistorySummaries);
        // The server keeps finished runs until the next one begins.
        Dictionary<int, T> Going<T>(Dictionary<int, T> runs, Func<T, bool> goes) => runs.Where(r => goes(r.Value)).ToDictionary();
        // Each side is filtered by its own state. A run that goes on in the game and is over on
        // the server therefore remains a difference.
        void BothGoing<T>(string name, Dictionary<int, T> mine, Dictionary<int, T> theirs, Func<T, bool> goes) =>
            Both(name, Going(mine, goes), Going(theirs, goes));
        BothGoing("castles", user.CastleHistoryManager.castles, account.accountCastleManager.accountCastleMap, r => r.IsActiveAndRunning());
        BothGoing("events", user.EventHistoryManager.enteredEvents, account.accountEventManager.enteredEvents, r => r.IsActiveAndRunning());
        Both("temple", user.LinkedLvlManager.Slots, account.accountCelestialTempleManager.slots);
        Both("boosts", user.BoostManager.boosts, account.accountBoostManager.boosts);
        Both("refresh", user.RefreshItemManager.stateMap, account.refreshItemManager?.stateMap);
        // Only completion is compared; two other statuses that differ give no line.
        foreach (var (id, game) in account.accountMinigameManager.minigames)
            Both(
                $"little game {id}",
                user.MinigameStatusManager.GetMinigameStatuses(id) == MinigameStatuses.COMPLETED,
                game.minigameStatus == MinigameStatuses.COMPLETED
            );
        foreach (var (id, calendar) in account.accountDailyLoginManager.dailyCalendarMap.Where(c => !IsOver(c.Value.endTime)))
            Both($"calendar {id}", user.DailyLoginManager.GetDailyLoginStatus(id)?.totalCollected, calendar.totalCollected);
        // A list that the content does not know is compared by its event alone. Missing claims
        // count as false and missing progress as 0, so a mission that nobody touched gives no
        // line.
        foreach (var (id, list) in account.accountMissionsManager.missions.Where(l => !IsOver(l.Value.endTime)))
        {
            var mine = user.MissionsStatusManager.GetMissionListStatus(id);
            Both($"missions {id} event", mine?.schedulerEventId, list.eventId);
            foreach (var mission in lists.GetValueOrDefault(id)?.GetMissions() ?? [])
            {
                Both(
                    $"mission {id} {mission.id} claimed",
                    user.MissionsStatusManager.IsMissionClaimed(id, mission.id),
                    list.missionStatus.GetValueOrDefault(mission.id)?.collected == true
                );
                foreach (var objective in mission.objectives)
                    Both(
                        $"mission {id} {mission.id} {objective.type}",
                        mine?.GetCurrentCriteriaValue(objective),
                        list.Find(objective)?.value ?? 0
                    );
            }
        }
        // The union of the keys also finds paths that only one side has. The exceptions match
        // anywhere in a path, so "battles.-1." hides all below that entry.
        return
        [
            .. from key in own.Keys.Union(known.Keys).Order()
            where !Array.Exists(ownAffairs, key.Contains)
            let pair = (own.GetValueOrDefault(key, "nothing"), known.GetValueOrDefault(key, "nothing"))
            where pair.Item1 != pair.Item2
            select $"{key} is {pair.Item1} in the game and {pair.Item2} on the server",
        ];
    }

    /// Collects all values by their paths; empty ones are left out.
    static void Spread(string name, object? record, Dictionary<string, string> into)
    {
        using var document = JsonDocument.Parse(Json.Write(record));
        Spread(name, document.RootElement, into);
    }

    static void Spread(string name, JsonElement element, Dictionary<string, string> into)
    {
        switch (element.ValueKind)
        {
            case JsonValueKind.Object:
                foreach (var member in element.EnumerateObject())
                    Spread($"{name}.{member.Name}", member.Value, into);
                break;
            case JsonValueKind.Array:
                // Items are named by their position, as in "teams[0]", but those with currentHp by
                // their id. A unit with 40 becomes "NAME 7.currentHp" for id 7, while one with 100
                // is skipped, and its absence does not shift the others.
                foreach (var (i, item) in element.EnumerateArray().Index())
                    // Units with full health may be missing on one side.
                    if (item.ValueKind != JsonValueKind.Object || !item.TryGetProperty("currentHp", out var health))
                        Spread($"{name}[{i}]", item, into);
                    else if (health.GetSingle() < 100)
                        Spread($"{name} {item.GetProperty("id")}", item, into);
                break;
            default:
                // Values are compared as text: null becomes "" and false "False", which are
                // dropped, while "0.0" stays and differs from "0".
                if (element.ToString() is not ("" or "0" or "False") and var text)
                    into[name] = text;
                break;
        }
    }
}
