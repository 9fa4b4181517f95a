using System.Text.Json.Nodes;

namespace Tarnwick.Server;

/// Tells a program which server, which content and which versions belong to it.
static class Discovery
{
    /// The client appends this to the address of the content.
    public const string ContentSuffix = "-2021329a1212";

    public static void AddTo(Routes routes)
    {
        routes.Get("/api/registry/status", Access.Open, call => new() { ["app"] = Environment(call.Services) });
        routes.Get("/api/status/app", Access.Open, call => new() { ["app"] = Environment(call.Services) });
    }

    static JsonObject Environment(Services services)
    {
        var revision = Revisions.Current(services);
        return new()
        {
            ["env"] = "local",
            ["maintenance"] = services.Faults.Maintenance,
            ["appId"] = "100110",
            ["releaseTag"] = "1",
            ["dlcTag"] = revision,
            ["DlcTags"] = new JsonObject(),
            ["allowedVersions"] = new JsonArray([.. services.Faults.AllowedVersions.Select(v => (JsonNode)v)]),
            ["chatKey"] = "local",
            ["endpoints"] = new JsonArray(
                new JsonObject { ["name"] = "vornix", ["urlPrefix"] = services.Address },
                new JsonObject { ["name"] = "cdn", ["urlPrefix"] = services.Address + "/content" }
            ),
        };
    }

    /// Calls name the version without its last part, the list may name it whole.
    public static bool IsAllowed(Services services, string? version) =>
        services.Faults.AllowedVersions is not { Count: > 0 } allowed
        || allowed.Exists(a => a == version || a.StartsWith(version + ".", StringComparison.Ordinal));
}
