/*
 * Carries the messages about a player's profile: name, picture, text checks, time last online and
 * public data. Most types are plain data; OnlineTimeResponse also turns its list into a lookup by
 * player.
 */
using System.Text.Json;
using Tarnwick.Records.Core;

namespace Tarnwick.Records.Wire;

public sealed class SegmentUploadRequest : BaseRequest
{
    public string Tags = "";
    public string appId = "";
    public string playerId = "";
}

/// <summary>
/// Derives from PurchaseRequest, so a renaming carries a transaction number like other spending.
/// </summary>
public sealed class ProfileRenameRequest(string newName) : PurchaseRequest
{
    public string newName = newName;

    public ProfileRenameRequest()
        : this("") { }
}

public sealed class ProfilePictureRequest : BaseRequest
{
    public int pictureId;
}

public sealed class ProfanityCheckRequest : BaseRequest
{
    /// <summary>
    /// The @ lets a C# keyword serve as a name; the field is called namespace.
    /// </summary>
    public string @namespace = "";
    public string text = "";
    public bool generateCensoredText;
}

public sealed class ProfanityCheckResponse : BaseResponse
{
    public bool isProfane;
    public string @namespace = "";
    public string profanity = "";
    public string censoredText = "";
}

public sealed class StoredResponse : BaseResponse
{
    /// 0 for success.
    public int result;
}

/// Asks when players were last online.
public sealed class OnlineTimeRequest : BaseRequest
{
    public sealed class Entry
    {
        public string player = "";
        public string appId = GameConstants.appId;
    }

    public List<Entry> entry = [];
}

public sealed class OnlineTimeResponse : BaseResponse
{
    public sealed class Entry
    {
        public string player = "";
        public string time = "";
    }

    public List<Entry> entry = [];

    public Dictionary<string, DateTime> Format()
    {
        var times = new Dictionary<string, DateTime>();
        // Assigning by key lets a later entry replace an earlier one for the same player, where
        // Add would throw. Two entries for "A" leave one, with the second time.
        foreach (var seen in entry)
            times[seen.player] = TimeSyncManager.ParseServerTimeString(seen.time);
        return times;
    }
}

/// The public profile of a player.
public sealed class UGCDownloadResponse : BaseResponse
{
    public JsonElement? data;
}
