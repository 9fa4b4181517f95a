/*
 * Keeps a list of planned faults and a chance of random ones, and applies them to requests. Plan
 * and Clear change the state, Next picks and uses up a fault, and Strike acts on it or passes the
 * request on. The chat's endless answer calls Next by itself in each round, so it can be hit in
 * the middle of listening.
 */
using System.Text.Json.Nodes;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server;

/// Failures that developers and tests plan, to see how the game copes with them.
public sealed class Faults
{
    public enum Kind
    {
        /// <summary>
        /// Must stay first: its value is 0, so a default tuple from Next means no fault.
        /// </summary>
        None,
        Drop,
        DropAnswer,
        Error,

        /// Somebody else answers, such as a network's login page, with the code as the whole answer.
        Stranger,
        Expired,
        Locked,
        Hang,
        Slow,
    }

    /// <summary>
    /// Guards the planned list, the chance and the dice, because requests run side by side.
    /// </summary>
    readonly Lock gate = new();
    readonly List<(Kind Kind, string Path, int Left, string Code, int Status, double Seconds)> planned = [];
    double chance;
    Random dice = new(1);

    public bool Maintenance { get; set; }
    public List<string> AllowedVersions { get; set; } = [];

    public void Plan(JsonObject order)
    {
        lock (gate)
        {
            // A new share also brings new dice, so the same seed and the same order of requests
            // repeat the same faults. An order may hold only this part and no kind.
            if (order["random"]?.GetValue<double>() is { } share)
                (chance, dice) = (share, new(order["seed"]?.GetValue<int>() ?? 1));
            if (order["kind"]?.GetValue<string>() is not { } kind)
                return;
            if (!Enum.TryParse<Kind>(kind, true, out var parsed))
                throw new Refusal("UNKNOWN_FAULT");
            // An empty path is contained in any path, so a fault without one hits whichever
            // request comes next.
            planned.Add(
                (
                    parsed,
                    order["path"]?.GetValue<string>() ?? "",
                    order["count"]?.GetValue<int>() ?? 1,
                    order["code"]?.GetValue<string>() ?? "INTERNAL_ERROR",
                    order["status"]?.GetValue<int>() ?? 500,
                    order["seconds"]?.GetValue<double>() ?? 0.3
                )
            );
        }
    }

    public void Clear()
    {
        lock (gate)
        {
            planned.Clear();
            chance = 0;
            Maintenance = false;
            AllowedVersions = [];
        }
    }

    /// Applies the fault that is planned for a request.
    public async Task Strike(HttpContext context, RequestDelegate next)
    {
        var path = context.Request.Path.Value ?? "";
        // Developers' calls are spared and use up no fault, so plans can still be changed while
        // faults strike.
        var (kind, code, status, seconds) = path.StartsWith("/developer", StringComparison.Ordinal) ? default : Next(path);
        switch (kind)
        {
            case Kind.Drop:
                context.Abort();
                return;
            case Kind.DropAnswer:
                // The request is carried out and its changes stay, but the answer is thrown away
                // and the connection cut. The game cannot tell whether its call counted.
                context.Response.Body = Stream.Null;
                try
                {
                    await next(context);
                }
                finally
                {
                    context.Abort();
                }
                return;
            case Kind.Error:
                throw new Refusal(code, status);
            case Kind.Stranger:
                await context.Response.WriteAsync(code);
                return;
            case Kind.Expired:
                throw new Refusal(ServerError.TTL_ERROR, 401);
            case Kind.Locked:
                throw new Refusal(ServerError.LOCK_ERROR, 403);
            case Kind.Hang:
                await Task.Delay(TimeSpan.FromMinutes(5), context.RequestAborted);
                break;
            case Kind.Slow:
                await Task.Delay(TimeSpan.FromSeconds(seconds), context.RequestAborted);
                break;
        }
        // Requests without a fault get here, and also Hang and Slow once their delay is over.
        await next(context);
    }

    /// Takes the next fault for a path; None when there is none.
    public (Kind Kind, string Code, int Status, double Seconds) Next(string path)
    {
        lock (gate)
        {
            for (var i = 0; i < planned.Count; i++)
            {
                var fault = planned[i];
                if (!path.Contains(fault.Path, StringComparison.Ordinal))
                    continue;
                // The tuple is a copy, so the lowered count must be written back. With a count of
                // 2, the first hit stores 1 and the second removes the fault.
                if (--fault.Left <= 0)
                    planned.RemoveAt(i);
                else
                    planned[i] = fault;
                return (fault.Kind, fault.Code, fault.Status, fault.Seconds);
            }
            // Planned faults go first. With a chance of 0.2, a throw of 0.15 strikes and one of
            // 0.2 does not.
            if (chance <= 0 || dice.NextDouble() >= chance)
                return default;
            return (new[] { Kind.Drop, Kind.DropAnswer, Kind.Error, Kind.Slow }[dice.Next(4)], "SERVICE_UNAVAILABLE", 503, 0.3);
        }
    }
}
