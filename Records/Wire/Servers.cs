namespace Tarnwick.Records.Wire;

/// The servers and the content that belong to a version of the game.
public sealed class AppEnvInfo
{
    public string env = "",
        appId = "",
        releaseTag = "",
        dlcTag = "",
        chatKey = "";
    public bool maintenance;

    /// Empty allows every version.
    public List<string> allowedVersions = [];
    public List<EndpointInfo> endpoints = [];

    /// Content revisions by platform and version.
    public Dictionary<string, string>? DlcTags;
}

public sealed class EndpointInfo
{
    public string name = "",
        urlPrefix = "";
    public string? apiKey;
    public Dictionary<string, string>? labels;
}

public static class Service
{
    public const string CDN = "cdn",
        GAME = "vornix",
        HALVERY = "halvery",
        SCHEDULER = "scheduler",
        CONSUL = "consul";
}

public sealed class DefaultServerResponse : BaseResponse
{
    public AppEnvInfo app = new();
}

public sealed class ServerStatusResponse : BaseResponse
{
    public AppEnvInfo app = new();
}
