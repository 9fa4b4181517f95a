namespace Tarnwick.Records.Wire;

/// The addresses and the content for a version of the game.
public sealed class AppEnvInfo
{
    public string env = "";
    public string appId = "";
    public string releaseTag = "";
    public string dlcTag = "";
    public string chatKey = "";
    public bool maintenance;

    /// Empty allows every version.
    public List<string> allowedVersions = [];
    public List<EndpointInfo> endpoints = [];

    /// Content revisions by platform and version.
    public Dictionary<string, string>? DlcTags;
}

public sealed class EndpointInfo
{
    public string name = "";
    public string urlPrefix = "";
    public string? apiKey;
    public Dictionary<string, string>? labels;
}

public static class Service
{
    public const string CDN = "cdn";
    public const string GAME = "vornix";
    public const string HALVERY = "halvery";
    public const string SCHEDULER = "scheduler";
    public const string CONSUL = "consul";
}

public sealed class DefaultServerResponse : BaseResponse
{
    public AppEnvInfo app = new();
}

public sealed class ServerStatusResponse : BaseResponse
{
    public AppEnvInfo app = new();
}
