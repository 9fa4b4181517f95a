/*
 * Saves who is signed in and with which tokens, and removes this again at sign-out.
 * OpenFederatedSession, OpenVornixSession and OpenChatSession each store a token with the values
 * that belong to it, and EndsSoon compares a stored expiry with the server's time. The account id
 * from OpenVornixSession is also what OfAccount puts before names, so it decides whose progress
 * and settings are read. Setters write the file at once, while the resets delete many entries and
 * save once at the end.
 */
using System.Globalization;
using Tarnwick.Engine;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// The sessions saved on this machine. The federated one tells who the player is. With it the game server opens its own, the Vornix
/// session; its token is the ZQ token.
public static partial class UserHelper
{
    const long renewBefore = 10 * TimeUnit.MIN_IN_MS;

    public static string GetFederatedToken() => GetUserKeyStringValue(FEDERATED_TOKEN);

    public static void SetFederatedToken(string token) => SetUserKeyValue(FEDERATED_TOKEN, token);

    public static string GetOpenId() => GetUserKeyStringValue(OPEN_ID_PARAM);

    public static void SetOpenId(string id) => SetUserKeyValue(OPEN_ID_PARAM, id);

    public static string GetSessionProvider() => GetUserKeyStringValue(SESSION_PROVIDER_PARAM);

    public static void SetSessionProvider(string provider) => SetUserKeyValue(SESSION_PROVIDER_PARAM, provider);

    public static string GetCheckedAccount() => GetUserKeyStringValue(CHECKED_ACCOUNT);

    public static void SetCheckedAccount(string id) => SetUserKeyValue(CHECKED_ACCOUNT, id);

    public static string GetZQToken() => GetUserKeyStringValue(ZQ_TOKEN_PARAM);

    public static void SetZQToken(string token) => SetUserKeyValue(ZQ_TOKEN_PARAM, token);

    /// <summary>
    /// Tells only that a token is saved; ShouldRefreshToken tells whether it is about to end.
    /// </summary>
    public static bool HasZQToken() => GetZQToken().Length > 0;

    public static void SetZQTokenTTL(string milliseconds) => SetUserKeyValue(ZQ_TOKEN_TTL_PARAM, milliseconds);

    public static string GetAccountId() => GetUserKeyStringValue(ACCOUNT_ID_PARAM);

    /// The number by which other players, guilds and boards know the player. That of the account is another one.
    public static string GetUserId() => GetUserKeyStringValue(ACCOUNT_USER_ID);

    public static void SaveAccountUid(string uid) => SetUserKeyValue(ACCOUNT_UID_PARAM, uid);

    public static string LoadAccountUid() => GetUserKeyStringValue(ACCOUNT_UID_PARAM);

    /// Nobody has played on this machine yet, or the last player has signed out.
    public static bool IsUnknown => GetSessionProvider() == FederatedProvider.None;

    public static bool IsGuest => GetSessionProvider().Equals("guest", StringComparison.OrdinalIgnoreCase);

    public static void OpenFederatedSession(string token, string userId, string provider)
    {
        SetFederatedToken(token);
        SetOpenId(userId);
        SetSessionProvider(provider);
    }

    public static void OpenVornixSession(string token, string expiry, string accountId, string userId)
    {
        SetZQToken(token);
        SetUserKeyValue(ACCOUNT_ID_PARAM, accountId);
        SetUserKeyValue(ACCOUNT_USER_ID, userId);
        SetZQTokenTTL(expiry);
        // The first account recorded here also takes over the values saved without one. OfAccount
        // can find them afterwards because the account id was saved above.
        AddSavedId(accountId);
    }

    public static void OpenChatSession(string token, string expiry)
    {
        SetUserKeyValue(CHAT_TOKEN, token);
        SetUserKeyValue(CHAT_TOKEN_TTL, expiry);
    }

    public static string GetChatToken() => GetUserKeyStringValue(CHAT_TOKEN);

    public static bool ShouldRefreshToken() => EndsSoon(ZQ_TOKEN_TTL_PARAM);

    public static bool ShouldRefreshChatToken() => EndsSoon(CHAT_TOKEN_TTL);

    /// <summary>
    /// A missing or malformed expiry counts as ending soon, so that a new token is fetched.
    /// NumberStyles.None accepts digits only, without sign or spaces. With an expiry of 5,000,000
    /// and the margin of 600,000 milliseconds, the answer becomes true once the server's time
    /// passes 4,400,000.
    /// </summary>
    static bool EndsSoon(string name) =>
        !long.TryParse(GetUserKeyStringValue(name), NumberStyles.None, CultureInfo.InvariantCulture, out var end)
        || end - renewBefore < TimeSyncManager.GetCurrentServerTime();

    /// <summary>
    /// Not a plain read: GetDeviceId creates and saves an id if there is none. The load request
    /// below carries no device id.
    /// </summary>
    public static AccountRegisterRequest GetRegisterRequest() =>
        new()
        {
            deviceId = GetDeviceId(),
            platform = Versioning.GetPlatform(),
            langKey = Versioning.GetLangKey(),
        };

    public static AccountLoadRequest GetLoadRequest() => new() { platform = Versioning.GetPlatform(), langKey = Versioning.GetLangKey() };

    /// A random id, created once for this machine.
    public static string GetDeviceId()
    {
        // Reset deletes the id, so the first call after it creates a new one.
        if (!UserKeyExists(DEVICE_ID_PARAM))
            SetUserKeyValue(DEVICE_ID_PARAM, Guid.NewGuid().ToString());
        return GetUserKeyStringValue(DEVICE_ID_PARAM);
    }

    static void AddSavedId(string accountId)
    {
        // Has to come before the list is written below, because the missing entry is the only sign
        // that no account has taken over the old values yet.
        if (!UserKeyExists(SAVED_IDS))
            MoveDeviceSaves(accountId);
        var ids = GetUserKeyStringValue(SAVED_IDS) is { Length: > 0 } json ? Json.Read<List<string>>(json) ?? [] : [];
        if (ids.Contains(accountId))
            return;
        ids.Add(accountId);
        SetUserKeyValue(SAVED_IDS, Json.Write(ids));
    }

    /// Older versions saved these values without an account; the first account gets them.
    static void MoveDeviceSaves(string accountId)
    {
        // These entries are texts, so they are decrypted and encrypted again on the way. The new
        // name has the same form as OfAccount gives.
        foreach (
            var name in (ReadOnlySpan<string>)
                [GENERIC_MISSION, BATTLE_ID_ANIM, UNLOCK_ITEM_SAVE, SHOP_POPUP_SAVE, EVENT_DIFFICULTY, SCHEDULED_ITEM_SAVE]
        )
        {
            if (!UserKeyExists(name))
                continue;
            // The copy is saved before the old entry is deleted, so a stop between the two loses
            // nothing.
            SetUserKeyValue(accountId + name, GetUserKeyStringValue(name));
            DeleteUserKey(name);
        }
        // Numbers need a loop of their own, because the two overloads of SetUserKeyValue store
        // numbers and texts differently. A name in the wrong list would be read as the wrong type.
        foreach (
            var name in (ReadOnlySpan<string>)
                [
                    IDLE_NOTIFICATION_DISABLED,
                    FREE_FROG_NOTIFICATION_DISABLED,
                    END_STORY_POPUP_PARAM,
                    CRUSH_CONFIRM_POPUP,
                    CASTLE_RESET_NOTIFICATION_DISABLED,
                ]
        )
        {
            if (!UserKeyExists(name))
                continue;
            SetUserKeyValue(accountId + name, GetUserKeyIntValue(name));
            DeleteUserKey(name);
        }
    }

    public static void OnLogin(string provider)
    {
        // Reset has to come first, because it deletes the provider and the finished flag of a
        // player who is not a guest.
        Reset();
        SetSessionProvider(provider);
        FinishFtue(true);
    }

    /// Signs out. The data of a guest is kept, because the account can only be found with it.
    public static void Reset()
    {
        Log.Info("Reset player");
        // IsGuest reads the provider entry, so keeping it here means that a guest still counts as
        // one afterwards. FullGuestReset deletes these three for guests too.
        if (!IsGuest)
            Delete(FTUE_FINISH_FLAG_PARAM, FTUE_CURRENT_STEP_NAME_PARAM, SESSION_PROVIDER_PARAM);
        // Runs for guests as well. Entries that begin with an account id are not named here, nor
        // is the list of saved ids, so an account that signs in again finds its progress.
        Delete(
            DEVICE_ID_PARAM,
            SECRET_KEY_PARAM,
            TUTORIAL_STATE_PARAM,
            ZQ_TOKEN_PARAM,
            ZQ_TOKEN_TTL_PARAM,
            ACCOUNT_ID_PARAM,
            ACCOUNT_UID_PARAM,
            OPEN_ID_PARAM,
            FIRST_DLC_COMPLETION,
            FIRST_INTERACTION,
            FIRST_DLC_LOAD,
            SHORTCUT_STATUS,
            GAME_RATED,
            FIRST_PURCHASE,
            FTUE_VALIDATE_PRIVACY,
            ACCOUNT_USER_ID,
            UGC_DATA,
            CHAT_TOKEN,
            CHAT_TOKEN_TTL,
            FEDERATED_TOKEN,
            CHECKED_ACCOUNT
        );
        // These names end in an id or a placement, so they cannot be listed above and are deleted
        // by their common start.
        Preferences.DeleteAll(MINIGAME_SEEN);
        Preferences.DeleteAll(FIRST_ADSPLACEMENT_INTERACTION);
        Preferences.Save();
    }

    public static void FullGuestReset()
    {
        Delete(FTUE_FINISH_FLAG_PARAM, FTUE_CURRENT_STEP_NAME_PARAM, SESSION_PROVIDER_PARAM);
        Preferences.Save();
    }

    public static void ClearDeprecated() => Delete(IAP_PENDING_INVENTORY, IAP_PENDING_TRANSACTION, IAP_PENDING_REQUEST);

    /// <summary>
    /// Does not save by itself, so that a reset can make several deletions and then call
    /// Preferences.Save once.
    /// </summary>
    static void Delete(params ReadOnlySpan<string> names)
    {
        foreach (var name in names)
            DeleteUserKey(name);
    }
}
