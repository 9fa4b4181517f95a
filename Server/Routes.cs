using System.Reflection;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using Tarnwick.Engine;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server;

/// Marks a method that adds rules. The server calls all of them at its start.
[AttributeUsage(AttributeTargets.Method)]
sealed class RulesAttribute : Attribute;

/// <param name="Begin">does what changes nothing, such as reading the request; what it returns answers the call when its turn comes</param>
sealed record Route(Access Access, Func<Call, Task<Func<byte[]>>> Begin, string Argument = "");

/// The rules by verb and path. Where the path of the contract has {0}, that part of the address becomes the call's argument.
sealed class Routes
{
    sealed record Pattern(string Start, string End, Route Route)
    {
        public Route? Match(string path) =>
            path == Start + End ? Route
            : path.Length > Start.Length + End.Length
            && path.StartsWith(Start + "/", StringComparison.Ordinal)
            && path.EndsWith(End, StringComparison.Ordinal)
                ? Route with
                {
                    Argument = path[(Start.Length + 1)..^End.Length],
                }
            : null;
    }

    readonly Dictionary<string, Route> routes = new(StringComparer.Ordinal);
    readonly Dictionary<string, Route> developer = new(StringComparer.Ordinal);
    static readonly JsonSerializerOptions plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
    List<Pattern> patterns = [];

    public Routes()
    {
        foreach (var type in typeof(Routes).Assembly.GetTypes().Where(t => t is { IsAbstract: true, IsSealed: true }))
        foreach (var method in type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic))
            if (method.IsDefined(typeof(RulesAttribute)))
                method.CreateDelegate<Action<Routes>>()(this);
        patterns = [.. patterns.OrderByDescending(p => p.Start.Length + p.End.Length)];
    }

    /// Adds the rule for a call of the contract. Requests that cannot be read are refused before it runs.
    public void On<TRequest, TResponse>(Call<TRequest, TResponse> call, Access access, Func<Call, TRequest, TResponse> rule)
        where TRequest : BaseRequest, new()
        where TResponse : BaseResponse => Add(call.Method.ToString(), call.Path, access, asked =>
        {
            var request = asked.Read<TRequest>();
            return Now(() =>
            {
                var answer = rule(asked, request);
                answer.serverTime = asked.ServerTime;
                return Json.WriteBytes(answer);
            });
        });

    /// Adds a rule outside the contract.
    public void On<TResponse>(NetworkMethod method, string path, Access access, Func<Call, TResponse> rule)
        where TResponse : class => Add(method.ToString(), path, access, call => Now(() => Json.WriteBytes(rule(call))));

    /// Adds a rule outside the contract, with plain JSON.
    public void On(NetworkMethod method, string path, Access access, Func<Call, JsonObject> rule) =>
        Add(method.ToString(), path, access, call => Now(() => Write(call, rule(call))));

    /// Adds a rule that begins with something that takes long, while other calls have their turn. What it returns does the rest.
    public void OnLong(NetworkMethod method, string path, Func<Call, Task<Func<JsonObject>>> rule) =>
        Add(method.ToString(), path, Access.Open, async call =>
        {
            var rest = await rule(call);
            return () => Write(call, rest());
        });

    public void ForDevelopers(string path, Func<Call, JsonObject> rule) =>
        developer.Add("POST " + path, new(Access.Open, call => Now(() => Write(call, rule(call)))));

    static Task<Func<byte[]>> Now(Func<byte[]> answer) => Task.FromResult(answer);

    static byte[] Write(Call call, JsonObject answer)
    {
        answer["serverTime"] = call.ServerTime;
        return JsonSerializer.SerializeToUtf8Bytes(answer, plain);
    }

    void Add(string method, string path, Access access, Func<Call, Task<Func<byte[]>>> begin)
    {
        var key = $"{method} {path.Split('?')[0]}";
        var route = new Route(access, begin);
        if (key.Split("{0}") is [var start, var end])
            patterns.Add(new(start.TrimEnd('/'), end, route));
        else
            routes.Add(key, route);
    }

    public Route? Find(string method, string path, bool isDeveloper)
    {
        var key = $"{method} {path}";
        if (routes.TryGetValue(key, out var route) || isDeveloper && developer.TryGetValue(key, out route))
            return route;
        foreach (var pattern in patterns)
            if (pattern.Match(key) is { } match)
                return match;
        return null;
    }
}
