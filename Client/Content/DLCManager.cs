using System.Globalization;
using Tarnwick.Engine;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// The downloaded content: the current revision, its address, and whether a newer one is available.
public sealed partial class DLCManager : Manager<DLCManager>
{
    string dlcNextRevisionTag = "";
    string dlcRevisionTagFull = "";
    string dlcGenModeFlag = "";
    string dlcRevisionTag = "";

    protected override void OnStart()
    {
        AssetUpdates.TransformLocation = UpdateDlcURL;
        for (var i = 0; i < downloadTagOrder.Count; i++)
            downloadTagOrder[i] = downloadTagOrder[i].ToLower(CultureInfo.InvariantCulture);
        if (!downloadTagOrder.Contains("all"))
            downloadTagOrder.Add("all");
    }

    /// Chooses the revision for this version of the game. The most specific key is used.
    public void GetActiveRevisionFromAppEnvInfo(AppEnvInfo environment)
    {
        string platform = Versioning.GetPlatform(),
            version = Versioning.GetGameVersion(),
            minor = Versioning.GetGameVersionWithoutPatch();
        var revision = new[] { $"{platform}-{version}", version, $"{platform}-{minor}", minor }
            .Select(k => environment.DlcTags?.GetValueOrDefault(k))
            .FirstOrDefault(r => !string.IsNullOrEmpty(r));
        if (revision == null && environment.dlcTag.Length > 5)
            revision = environment.dlcTag;
        if (revision != null)
            SetDLCActiveDataRevision(revision);
    }

    /// The revision is used from the next check on.
    public void SetDLCActiveDataRevision(string revision)
    {
        if (revision == dlcNextRevisionTag)
            return;
        // It begins with a letter for the folder and a separator. The rest becomes part of URLs.
        if (revision.Length < 3 || !revision.All(c => char.IsAsciiLetterOrDigit(c) || c is '.' or '_' or '-'))
        {
            Log.Error($"\"{revision}\" is no revision");
            return;
        }
        dlcNextRevisionTag = revision;
        Log.Info($"dlcNextRevisionTag set to {revision}");
    }

    void ApplyPendingRevision()
    {
        if (dlcNextRevisionTag.Length == 0)
            return;
        dlcRevisionTagFull = dlcNextRevisionTag;
        dlcGenModeFlag = "/" + dlcNextRevisionTag[0];
        dlcRevisionTag = dlcNextRevisionTag[2..];
        dlcNextRevisionTag = "";
        Log.Info($"dlcNextRevisionTag set. New dlcRevisionTag: {dlcRevisionTag}");
    }

    /// The address from which a file is downloaded.
    public string UpdateDlcURL(string location)
    {
        var server = NetworkHelper.DLCServerUrl;
        if (location.StartsWith(AssetUpdates.Placeholder, StringComparison.Ordinal))
        {
            var rest = location[(AssetUpdates.Placeholder.Length - 1)..];
            if (!rest.Contains("/catalog", StringComparison.Ordinal) || dlcRevisionTag.Length == 0)
                return server + rest;
            var folder =
                server
                + (rest.Contains(dlcGenModeFlag + "/", StringComparison.Ordinal) ? "" : dlcGenModeFlag)
                + rest[..rest.LastIndexOf('/')];
            return $"{folder}/catalog_{dlcRevisionTag}{rest[rest.LastIndexOf('.')..]}";
        }
        if (
            !location.EndsWith(".bundle", StringComparison.Ordinal)
            || location.EndsWith("catalog.bundle", StringComparison.Ordinal)
            || dlcRevisionTag.Length == 0
        )
            return location;
        return $"{server}{dlcGenModeFlag}/Android/{location.Replace('\\', '/').Split('/')[^1]}";
    }

    /// There is a newer revision than that in use.
    public bool IsOutdated => dlcNextRevisionTag.Length > 0 && dlcNextRevisionTag != dlcRevisionTagFull;
}
