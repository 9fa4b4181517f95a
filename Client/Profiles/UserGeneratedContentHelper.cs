/*
 * Keeps the player's own profile current on the server and caches those of others. SetDirty marks
 * changes, RefreshMine copies the marked fields into userData, and UploadPublicProfile sends the
 * result if isDirty is set. DownloadPublicProfile answers from the player's own data, then from
 * ugcDatas, and otherwise from the network. The state is static and outlives an account, so Reset
 * has to clear it before another one is used.
 */
using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// The parts of the player's profile that have changed since it was last sent.
public enum UGCDataDirty
{
    FriendlyName,
    AccountUid,
    PictureId,
    Level,
    UnitList,
    Progress,
}

public sealed class UGCUploadRequest(PlayerData data) : BaseRequest
{
    public PlayerData data = data;
}

/// Uploads the player's profile when it has changed, and loads those of others, each at most once a day.
public static class UserGeneratedContentHelper
{
    const string ugcFileName = "ugcdata.json";
    /// <summary>
    /// The fields that RefreshMine still has to copy into userData. What the server still lacks is
    /// tracked apart from this, by isDirty.
    /// </summary>
    static readonly HashSet<UGCDataDirty> dirties = [];
    /// <summary>
    /// Ids of players whose profiles are being downloaded. DownloadPublicProfile starts no second
    /// request for them.
    /// </summary>
    static readonly HashSet<string> processingData = [];
    static List<PlayerData> ugcDatas = [];
    static DateTime nextUpload;
    static PlayerData? userData;
    /// <summary>
    /// Starts as true, so the first upload is sent even if nothing was marked.
    /// </summary>
    static bool isDirty = true;

    public static void SetDirty(UGCDataDirty field)
    {
        // Before userData exists there is nothing to correct, since RefreshMine will read all the
        // values when it creates the object.
        if (userData != null)
            dirties.Add(field);
        isDirty = true;
    }

    /// Loads the saved profiles that have not expired.
    public static void Init()
    {
        try
        {
            // Entries that the converter refused are null and are dropped here together with the
            // expired ones. If the whole text is unreadable, ugcDatas stays as it was and profiles
            // are downloaded again when needed.
            if (UserHelper.GetUGCData() is { Length: > 0 } json && Json.Read<List<PlayerData?>>(json) is { } saved)
                ugcDatas = [.. saved.OfType<PlayerData>().Where(p => !p.IsExpired)];
        }
        catch (JsonRecordException error)
        {
            Log.Warning($"[UGC] The stored profiles cannot be read: {error.Message}");
        }
    }

    static void Save() => UserHelper.SetUGCData(Json.Write(ugcDatas));

    public static void Reset()
    {
        userData = null;
        isDirty = true;
        ugcDatas = [];
        nextUpload = default;
        dirties.Clear();
        // This also ends the waiting in WaitFor, whose callbacks then receive null unless the
        // profile is there again.
        processingData.Clear();
    }

    /// <summary>
    /// Returns the one shared userData object, brought up to date.
    /// </summary>
    static PlayerData RefreshMine()
    {
        var info = UserInfo.Get();
        if (userData == null)
        {
            userData = new()
            {
                friendlyName = info.Name,
                accountUid = UserHelper.LoadAccountUid(),
                accountUserid = UserHelper.GetUserId(),
                pictureId = info.ProfilePicture,
                level = info.Level,
            };
            // The simple fields were just set. Heroes and progress are left to the loop below by
            // marking them.
            dirties.UnionWith([UGCDataDirty.UnitList, UGCDataDirty.Progress]);
        }
        // Has to be read before the marks are cleared. The caller may only want to show the
        // profile, and the change must still be uploaded later.
        isDirty |= dirties.Count > 0;
        foreach (var field in dirties)
            switch (field)
            {
                case UGCDataDirty.FriendlyName:
                    userData.friendlyName = info.Name;
                    break;
                case UGCDataDirty.PictureId:
                    userData.pictureId = info.ProfilePicture;
                    break;
                case UGCDataDirty.Level:
                    userData.level = info.Level;
                    break;
                case UGCDataDirty.UnitList:
                    ListHeroes(userData);
                    break;
                case UGCDataDirty.Progress:
                    foreach (var mode in Enum.GetValues<BattleModeEnum>())
                        if (GameDataManager.Current?.GetRegionList(mode) is { } regions)
                            userData.progress[(int)mode] = info.BattleHistoryManager.GetProgress(regions);
                    // The castle counts floors instead of battles. Set after the loop, this value
                    // holds even if there are regions for that mode.
                    userData.progress[(int)BattleModeEnum.CASTLE] = info.CastleHistoryManager.GetHeight();
                    break;
            }
        dirties.Clear();
        return userData;
    }

    /// <summary>
    /// Sorts a copy, so the order of the heroes in UnitManager is left alone.
    /// </summary>
    static void ListHeroes(PlayerData mine) =>
        mine.SetUnits(
            UnitManager
                .Sort([UnitSortingOrders.ORDER_BY_BATTLE_COUNT], UserInfo.Get().UnitManager.GetUnitListCopy())
                .Select(u => new PlayerData.Unit(u))
        );

    /// <summary>
    /// Upload and download must use the same path. Escaping keeps an id within one segment: "a/b"
    /// becomes "a%2Fb".
    /// </summary>
    static string PathOf(string userId) => $"{User.appId}/{Uri.EscapeDataString(userId)}/{ugcFileName}";

    /// For frequent events.
    public static void UploadHourly()
    {
        // The limit applies to this method alone. Direct calls of UploadPublicProfile, as after a
        // rise in level, are neither held back by it nor do they move nextUpload.
        if (nextUpload > DateTime.Now)
            return;
        nextUpload = DateTime.Now.AddHours(1);
        UploadPublicProfile();
    }

    public static void UploadPublicProfile()
    {
        // Must come before the check, because it can set isDirty.
        var mine = RefreshMine();
        if (!isDirty)
            return;
        // What changes from here on is sent the next time.
        isDirty = false;
        var path = PathOf(UserHelper.GetUserId());
        var headers = new Dictionary<string, string> { ["x-zq-uid"] = UserHelper.GetUserId() };
        NetworkHelper.instance.ExecuteImmediately(
            new NetworkConnection<StoredResponse>(Calls.WriteFile, new UGCUploadRequest(mine))
            {
                numRetries = 3,
                headers = headers,
                getAdditionalData = path,
            },
            result =>
            {
                if (result.error != null)
                {
                    // The next call sends the whole profile again. The marks need not be restored,
                    // since userData already contains the changes.
                    isDirty = true;
                    Log.Error($"[UGC] Couldn't update public profil : {result.error}");
                    return;
                }
                Log.Info($"[UGC] Public profil updated [{path}]");
                OnlineTimeHelper.UpdateOnlineTime();
            },
            displayLoading: false,
            canRetry: false
        );
    }

    /// <summary>
    /// Returns null for an unknown or expired profile. An expired one is also removed, so that the
    /// download that follows does not leave two entries for the same player.
    /// </summary>
    static PlayerData? GetSavedPublicProfile(string userId)
    {
        var saved = ugcDatas.Find(p => p.accountUserid == userId);
        if (saved?.IsExpired == true)
            ugcDatas.Remove(saved);
        return saved?.IsExpired == false ? saved : null;
    }

    /// <summary>
    /// The callback runs at once for the player's own or a saved profile, otherwise when the
    /// download ends. It receives null if the profile could not be loaded.
    /// </summary>
    public static void DownloadPublicProfile(string userId, Action<PlayerData?> callback)
    {
        if (userId == UserHelper.GetUserId())
        {
            var mine = RefreshMine();
            // Heroes also grow between battles. That alone is not uploaded.
            ListHeroes(mine);
            callback(mine);
        }
        else if (GetSavedPublicProfile(userId) is { } saved)
            callback(saved);
        else if (!processingData.Add(userId))
            NetworkHelper.instance.StartRoutine(WaitFor(userId, callback));
        else
        {
            // The check above has just entered the id in processingData, so further calls for this
            // player wait until the result handler removes it.
            var headers = new Dictionary<string, string> { ["x-zq-uid"] = userId };
            NetworkHelper.instance.ExecuteImmediately(
                new NetworkConnection<UGCDownloadResponse>(Calls.ReadFile)
                {
                    numRetries = 0,
                    headers = headers,
                    getAdditionalData = PathOf(userId),
                },
                result =>
                {
                    // Must also happen after a failure, or the routines in WaitFor would go on
                    // waiting.
                    processingData.Remove(userId);
                    var profile = result.Succeeded(out UGCDownloadResponse? answer) ? Read(answer) : null;
                    if (profile != null)
                    {
                        // The requested id replaces the one in the file, because
                        // GetSavedPublicProfile searches by it and would not find the profile
                        // under another.
                        profile.accountUserid = userId;
                        // Valid for one day of server time from now, whatever ttl the file
                        // contained.
                        profile.ttl = TimeSyncManager.GetCurrentServerTimeAsUTCDateTimeTicks() + TimeSpan.TicksPerDay;
                        ugcDatas.Add(profile);
                    }
                    else
                        Log.Error($"[UGC][{PathOf(userId)}] Couldn't download public profile : {result.error}");
                    // With several downloads under way, the list is written once after the last of
                    // them instead of after each.
                    if (processingData.Count == 0)
                        Save();
                    callback(profile);
                },
                // Loading a profile in the background must not block input.
                displayLoading: false,
                canRetry: false
            );
        }
    }

    /// Null if another version of the game has written something else.
    static PlayerData? Read(UGCDownloadResponse file)
    {
        try
        {
            // The result is also null if the file has no data or the converter refused it.
            return file.data is { } written ? Json.Read(typeof(PlayerData), written) as PlayerData : null;
        }
        catch (JsonRecordException error)
        {
            Log.Warning($"[UGC] A public profile cannot be read: {error.Message}");
            return null;
        }
    }

    /// <summary>
    /// Looks once per frame whether the running download has ended, then takes its result from
    /// ugcDatas. If that download failed, the callback receives null and no new one is started.
    /// </summary>
    static IEnumerator WaitFor(string userId, Action<PlayerData?> callback)
    {
        while (processingData.Contains(userId))
            yield return null;
        callback(GetSavedPublicProfile(userId));
    }
}
