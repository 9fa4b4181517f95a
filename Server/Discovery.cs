using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Tarnwick.Server.Guilds;

namespace Tarnwick.Server;

/// Tells a program which server, which content and which versions belong to it.
static class Discovery
{
    /// The client appends this to the address of the content.
    public const string ContentSuffix = "-2021329a1212";

    [Rules]
    static void AddTo(Routes routes)
    {
        routes.On(Calls.FindServer, Access.Open, (call, _) => new() { app = Environment(call.Services, call.Address) });
        routes.On(Calls.GetStatus, Access.Open, (call, _) => new() { app = Environment(call.Services, call.Address) });
    }

    static AppEnvInfo Environment(Services services, string address) =>
        new()
        {
            env = "local",
            maintenance = services.Faults.Maintenance,
            appId = GameConstants.appId,
            releaseTag = "1",
            dlcTag = services.Revisions.Current ?? "",
            DlcTags = [],
            allowedVersions = services.Faults.AllowedVersions,
            chatKey = ChatService.Key,
            endpoints =
            [
                new() { name = Service.GAME, urlPrefix = address },
                new() { name = Service.CDN, urlPrefix = address + "/content" },
            ],
        };

    /// Calls send the version without its last part; the list may hold it whole.
    public static bool IsAllowed(Services services, string? version) =>
        services.Faults.AllowedVersions is not { Count: > 0 } allowed
        || allowed.Exists(a => a == version || a.StartsWith(version + ".", StringComparison.Ordinal));
}
