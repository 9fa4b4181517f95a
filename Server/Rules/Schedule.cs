using System.Text.Json;
using System.Text.Json.Nodes;
using Tarnwick.Records;

namespace Tarnwick.Server.Rules;

/// The calendar. Windows repeat by themselves, so that something always runs; their numbers follow from their dates.
static class Schedule
{
    public sealed record Window(int Id, string Kind, DateTime Start, DateTime End, JsonObject Data);

    static readonly DateTime first = new(2026, 1, 5, 0, 0, 0, DateTimeKind.Utc);

    public static void AddTo(Routes routes) => routes.Get("/api/scheduler/search", Access.Open, call =>
        {
            var kinds = call.Query.GetValueOrDefault("kinds")?.Split(',').ToHashSet();
            var (from, to) = (Date(call, "start") ?? call.Now.AddDays(-1), Date(call, "end") ?? call.Now.AddDays(1));
            var events = All(call.Services, from, to)
                .Where(w => kinds == null || kinds.Contains(w.Kind))
                .Select(w =>
                    (JsonNode)
                        new JsonObject
                        {
                            ["id"] = w.Id,
                            ["recurringId"] = w.Id / 1000,
                            ["instanceId"] = w.Id % 1000,
                            ["kind"] = w.Kind,
                            ["startTime"] = Wire.Date(w.Start),
                            ["endTime"] = Wire.Date(w.End),
                            ["data"] = w.Data.ToJsonString(),
                        }
                );
            return new()
            {
                ["events"] = new JsonObject { ["content"] = new JsonArray([.. events]), ["last"] = true },
            };
        });

    static DateTime? Date(Call call, string name) =>
        call.Query.GetValueOrDefault(name) is { } text
        && DateTime.TryParse(
            text,
            System.Globalization.CultureInfo.InvariantCulture,
            System.Globalization.DateTimeStyles.AdjustToUniversal,
            out var date
        )
            ? date
            : null;

    static IEnumerable<Window> All(Services services, DateTime from, DateTime to)
    {
        var number = 0;
        foreach (var calendar in services.World.Catalogue.GetDailyLoginList().Values)
        foreach (var window in Repeat(++number, "DailyLogin", 28, from, to, new() { ["dailyListId"] = calendar.internalId }))
            yield return window;
        foreach (var castle in services.World.Catalogue.GetRegistryCastleData().Records.Where(c => c.castleType == CastleType.NORMAL))
        foreach (var window in Repeat(1000 + castle.internalId, "Castle", 7, from, to, new() { ["castleId"] = castle.internalId }))
            yield return window;
    }

    /// One window after the other, each so many days long.
    static IEnumerable<Window> Repeat(int rule, string kind, int days, DateTime from, DateTime to, JsonObject data)
    {
        for (var turn = Math.Max(0, (int)((from - first).TotalDays / days)); first.AddDays(turn * days) < to; turn++)
            yield return new(
                rule * 1000 + turn % 1000,
                kind,
                first.AddDays(turn * days),
                first.AddDays((turn + 1) * days),
                (JsonObject)data.DeepClone()
            );
    }

    /// The window in which something runs now.
    public static Window? Running(Services services, string kind, int id) =>
        All(services, services.Clock.Now, services.Clock.Now.AddTicks(1))
            .FirstOrDefault(w => w.Kind == kind && w.Data.First().Value!.GetValue<int>() == id);
}
