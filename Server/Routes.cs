using System.Text.Json.Nodes;
using Tarnwick.Server.Rules;

namespace Tarnwick.Server;

/// Who may make a call: anybody, whoever runs an allowed version, a session, or the session that holds the account's lock.
enum Access
{
    Open,
    Version,
    Session,
    Account,
}

/// One kind of call and the rule that answers it.
sealed record Route(Access Access, Func<Call, JsonObject> Handle, string Argument = "", bool RawBody = false);

/// All calls by verb and path. A path that ends with a slash and a star takes the rest of the address as its argument.
sealed class Routes
{
    readonly Dictionary<string, Route> routes = new(StringComparer.Ordinal);
    readonly Dictionary<string, Route> developer = new(StringComparer.Ordinal);

    public Routes()
    {
        Discovery.AddTo(this);
        Identity.AddTo(this);
        Sessions.AddTo(this);
        Logins.AddTo(this);
        Inbox.AddTo(this);
        Profiles.AddTo(this);
        Schedule.AddTo(this);
        Uploads.AddTo(this);
        Battles.AddTo(this);
        Castles.AddTo(this);
        Units.AddTo(this);
        Idle.AddTo(this);
        Days.AddTo(this);
        Developer.AddTo(this);
    }

    public void Get(string path, Access access, Func<Call, JsonObject> handle) => routes["GET " + path] = new(access, handle);

    public void Post(string path, Access access, Func<Call, JsonObject> handle) => routes["POST " + path] = new(access, handle);

    public void Put(string path, Access access, Func<Call, JsonObject> handle, bool rawBody = false) =>
        routes["PUT " + path] = new(access, handle, RawBody: rawBody);

    public void ForDevelopers(string path, Func<Call, JsonObject> handle) => developer["POST " + path] = new(Access.Open, handle);

    public Route? Find(string method, string path, bool isDeveloper)
    {
        var key = $"{method} {path}";
        if (routes.TryGetValue(key, out var route) || isDeveloper && developer.TryGetValue(key, out route))
            return route;
        for (var slash = path.LastIndexOf('/'); slash > 0; slash = path.LastIndexOf('/', slash - 1))
            if (routes.TryGetValue($"{method} {path[..slash]}/*", out route))
                return route with { Argument = path[(slash + 1)..] };
        return null;
    }
}
