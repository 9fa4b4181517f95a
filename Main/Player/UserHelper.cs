using System.Globalization;
using System.Text;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Player;

/// What the game remembers on this machine: the session, choices, what was seen. Some of it belongs to the machine, some to the account that played.
public static partial class UserHelper
{
    const long renewBefore = 10 * TimeUnit.MIN_IN_MS;

    const string file = "preferences.json";

    public static void Open(string folder) => Preferences.Open(Path.Combine(folder, file));

    /// Where the player begins anew on this machine, language, sound and picture are as they like them.
    public static void TakeChoicesAlong(string from, string to)
    {
        if (!File.Exists(Path.Combine(from, file)) || File.Exists(Path.Combine(to, file)))
            return;
        Open(from);
        var language = Read(LANG);
        var volumes = SoundManager.Volumes.Where(Preferences.Has).ToDictionary(v => v, v => Preferences.GetFloat(v));
        var numbers = new[] { GameResolutionUpdater.fullScreenKey, VIDEO_RESOLUTION_SAVE }
            .Where(Preferences.Has)
            .ToDictionary(n => n, n => Preferences.GetInt(n));
        Open(to);
        foreach (var (name, volume) in volumes)
            Preferences.Set(name, volume);
        foreach (var (name, number) in numbers)
            Preferences.Set(name, number);
        if (language.Length > 0)
            SetLang(language);
        Preferences.Save();
    }

    // Texts are scrambled with a key of this machine; numbers are plain.

    public static bool UserKeyExists(string name) => Preferences.Has(name);

    public static string GetUserKeyStringValue(string name) => Read(name);

    public static int GetUserKeyIntValue(string name, int missing = 0) => Preferences.GetInt(name, missing);

    public static void DeleteUserKey(string name) => Preferences.Delete(name);

    public static void SetUserKeyValue(string name, string value) => Write(name, value);

    public static void SetUserKeyValue(string name, int value)
    {
        Preferences.Set(name, value);
        Preferences.Save();
    }

    static string Read(string key)
    {
        try
        {
            return XorString(Encoding.UTF8.GetString(Convert.FromBase64String(Preferences.GetText(key))), Preferences.Secret);
        }
        catch (FormatException)
        {
            return "";
        }
    }

    static void Write(string key, string value)
    {
        Preferences.Set(key, Convert.ToBase64String(Encoding.UTF8.GetBytes(XorString(value, Preferences.Secret))));
        Preferences.Save();
    }

    public static string XorString(string input, string key) => string.Create(input.Length, (input, key), static (result, source) =>
        {
            for (var i = 0; i < result.Length; i++)
                result[i] = (char)(source.input[i] ^ source.key[i % source.key.Length]);
        });

    static string OfAccount(string name) => GetAccountId() + name;

    // The session.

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

    public static bool HasZQToken() => GetZQToken().Length > 0;

    public static void SetZQTokenTTL(string milliseconds) => SetUserKeyValue(ZQ_TOKEN_TTL_PARAM, milliseconds);

    public static string GetAccountId() => GetUserKeyStringValue(ACCOUNT_ID_PARAM);

    public static string GetUserId() => GetUserKeyStringValue(ACCOUNT_USER_ID);

    public static void SaveAccountUid(string uid) => SetUserKeyValue(ACCOUNT_UID_PARAM, uid);

    public static string LoadAccountUid() => GetUserKeyStringValue(ACCOUNT_UID_PARAM);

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

    static bool EndsSoon(string name) =>
        !long.TryParse(GetUserKeyStringValue(name), NumberStyles.None, CultureInfo.InvariantCulture, out var end)
        || end - renewBefore < TimeSyncManager.GetCurrentServerTime();

    public static AccountRegisterRequest GetRegisterRequest() =>
        new()
        {
            deviceId = GetDeviceId(),
            platform = Versioning.GetPlatform(),
            langKey = Versioning.GetLangKey(),
        };

    /// A number made once for this machine.
    public static string GetDeviceId()
    {
        if (!UserKeyExists(DEVICE_ID_PARAM))
            SetUserKeyValue(DEVICE_ID_PARAM, Guid.NewGuid().ToString());
        return GetUserKeyStringValue(DEVICE_ID_PARAM);
    }

    // Choices and what was seen.

    public static void FinishFtue(bool finished) => SetUserKeyValue(FTUE_FINISH_FLAG_PARAM, finished ? 1 : 0);

    public static bool IsFtueFinished() => GetUserKeyIntValue(FTUE_FINISH_FLAG_PARAM) == 1;

    public static void SetFTUEValidateTerms(int value) => SetUserKeyValue(FTUE_VALIDATE_PRIVACY, value);

    public static int GetFTUEValidateTerms() => GetUserKeyIntValue(FTUE_VALIDATE_PRIVACY);

    public static void SaveFtueStepName(string name) => SetUserKeyValue(FTUE_CURRENT_STEP_NAME_PARAM, name);

    public static string LoadFtueStepName() => GetUserKeyStringValue(FTUE_CURRENT_STEP_NAME_PARAM);

    public static void SetLang(string key) => Write(LANG, key);

    public static string GetLang() => Read(LANG) is { Length: > 0 } chosen ? chosen : CultureInfo.CurrentCulture.Name;

    public static void SetEndStoryPopupShown() => SetUserKeyValue(OfAccount(END_STORY_POPUP_PARAM), 1);

    public static bool IsEndStoryPopupShown() => GetUserKeyIntValue(OfAccount(END_STORY_POPUP_PARAM)) == 1;

    public static void SetMinigameSeen(int id) => SetUserKeyValue(MINIGAME_SEEN + id, 1);

    public static bool GetMinigameSeen(int id) => GetUserKeyIntValue(MINIGAME_SEEN + id) == 1;

    /// How often the player has done something that only this program can know: "3;1|5;2".
    static List<string[]> GenericMissions =>
        [.. GetUserKeyStringValue(OfAccount(GENERIC_MISSION)).Split('|').Select(e => e.Split(';')).Where(e => e.Length > 1)];

    static int CountOf(string[]? entry) => int.TryParse(entry?[1], out var count) ? count : 0;

    public static int GetGenericMissionDone(int id) => CountOf(GenericMissions.Find(e => e[0] == id.ToString()));

    public static void SetGenericMissionDone(int id)
    {
        var entries = GenericMissions;
        if (entries.Find(e => e[0] == id.ToString()) is { } known)
            known[1] = (CountOf(known) + 1).ToString();
        else
            entries.Add([id.ToString(), "1"]);
        SetUserKeyValue(OfAccount(GENERIC_MISSION), string.Join('|', entries.Select(e => string.Join(';', e))));
    }

    public static void SetShortcutStatus(int value) => SetUserKeyValue(SHORTCUT_STATUS, value);

    public static int GetShortcutStatut() => GetUserKeyIntValue(SHORTCUT_STATUS);

    public static void SetGameRated() => SetUserKeyValue(GAME_RATED, Versioning.GetGameVersion());

    public static string GetGameRated() => GetUserKeyStringValue(GAME_RATED);

    public static void SetBattleSpeedSave(int speed) => SetUserKeyValue(BATTLE_SPEED_SAVE, speed);

    public static int GetBattleSpeedSave() => GetUserKeyIntValue(BATTLE_SPEED_SAVE);

    public static void SetBattleUltimateSave(int unitId) => SetUserKeyValue(BATTLE_AUTO_ULTIMATE_SAVE, unitId);

    public static int GetBattleUltimateSave() => GetUserKeyIntValue(BATTLE_AUTO_ULTIMATE_SAVE);

    public static void SetAutoModeKeepForBattleSave(bool keep) => SetUserKeyValue(BATTLE_AUTO_SAVE, keep ? 1 : 0);

    public static bool GetAutoModeKeepForBattleSave() => GetUserKeyIntValue(BATTLE_AUTO_SAVE, 1) == 1;

    public static void SetAutoModeKeepForBattleSave(BattleModeEnum mode, bool keep) =>
        SetUserKeyValue($"{BATTLE_AUTO_SAVE}_{mode}", keep ? 1 : 0);

    public static bool GetAutoModeKeepForBattleSave(BattleModeEnum mode) => GetUserKeyIntValue($"{BATTLE_AUTO_SAVE}_{mode}") == 1;

    // These two are kept the other way round: a machine that never stored them says yes.
    public static void SetBattleSaveScreen(bool value) => SetUserKeyValue(BATTLE_SCREEN_SAVE, value ? 0 : 1);

    public static bool GetBattleSaveScreen() => GetUserKeyIntValue(BATTLE_SCREEN_SAVE) == 0;

    public static void SetVideoResolution(bool value) => SetUserKeyValue(VIDEO_RESOLUTION_SAVE, value ? 0 : 1);

    public static bool GetVideoResolution(bool missing) => GetUserKeyIntValue(VIDEO_RESOLUTION_SAVE, missing ? 0 : 1) == 0;

    public static void SetNotchDisplay(bool value) => SetUserKeyValue(NOTCH_DISPLAY_SAVE, value ? 1 : 0);

    public static bool GetNotchDisplay(bool missing) => GetUserKeyIntValue(NOTCH_DISPLAY_SAVE, missing ? 1 : 0) == 1;

    public static string GetUGCData() => GetUserKeyStringValue(UGC_DATA);

    public static void SetUGCData(string json) => SetUserKeyValue(UGC_DATA, json);

    /// Battles whose opening the map has shown.
    public static int[] GetBattleIDAnim() =>
        GetUserKeyStringValue(OfAccount(BATTLE_ID_ANIM)) is { Length: > 2 } json ? Json.Read<int[]>(json) ?? [] : [];

    public static void SetBattleIDAnim(int[] ids) => SetUserKeyValue(OfAccount(BATTLE_ID_ANIM), Json.Write(ids));

    public static string GetUnlockItemSave() => GetUserKeyStringValue(OfAccount(UNLOCK_ITEM_SAVE));

    public static void SetUnlockItemSave(string json) => SetUserKeyValue(OfAccount(UNLOCK_ITEM_SAVE), json);

    public static string GetScheduledItemSave() => GetUserKeyStringValue(OfAccount(SCHEDULED_ITEM_SAVE));

    public static void SetScheduledItemSave(string json) => SetUserKeyValue(OfAccount(SCHEDULED_ITEM_SAVE), json);

    /// When the popups of the market were last shown.
    public static string GetShopPopupSave() => GetUserKeyStringValue(OfAccount(SHOP_POPUP_SAVE));

    public static void SetShopPopupSave(string json) => SetUserKeyValue(OfAccount(SHOP_POPUP_SAVE), json);

    public static bool IsCrushConfirmPopupEnabled() => GetUserKeyIntValue(OfAccount(CRUSH_CONFIRM_POPUP)) == 0;

    /// True means that the question is not asked again.
    public static void SetCrushConfirmPopupEnabled(bool isSettled) => SetUserKeyValue(OfAccount(CRUSH_CONFIRM_POPUP), isSettled ? 1 : 0);

    // Milestones that are told once.

    public static bool IsFirst(string name) => GetUserKeyIntValue(name) == 0;

    public static void SetDone(string name) => SetUserKeyValue(name, 1);

    static void AddSavedId(string accountId)
    {
        if (!UserKeyExists(SAVED_IDS))
            MoveDeviceSaves(accountId);
        var ids = GetUserKeyStringValue(SAVED_IDS) is { Length: > 0 } json ? Json.Read<List<string>>(json) ?? [] : [];
        if (ids.Contains(accountId))
            return;
        ids.Add(accountId);
        SetUserKeyValue(SAVED_IDS, Json.Write(ids));
    }

    /// Older versions kept these for the whole machine: the first account inherits them.
    static void MoveDeviceSaves(string accountId)
    {
        foreach (
            var name in (ReadOnlySpan<string>)
                [GENERIC_MISSION, BATTLE_ID_ANIM, UNLOCK_ITEM_SAVE, SHOP_POPUP_SAVE, EVENT_DIFFICULTY, SCHEDULED_ITEM_SAVE]
        )
        {
            if (!UserKeyExists(name))
                continue;
            SetUserKeyValue(accountId + name, GetUserKeyStringValue(name));
            DeleteUserKey(name);
        }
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

    // Forgetting.

    public static void OnLogin(string provider)
    {
        Reset();
        SetSessionProvider(provider);
        FinishFtue(true);
    }

    /// Signs out. A guest keeps its beginning, for the guest's account can only be found from here.
    public static void Reset()
    {
        Log.Info("Reset player");
        if (!IsGuest)
            Delete(FTUE_FINISH_FLAG_PARAM, FTUE_CURRENT_STEP_NAME_PARAM, SESSION_PROVIDER_PARAM);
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

    static void Delete(params ReadOnlySpan<string> names)
    {
        foreach (var name in names)
            DeleteUserKey(name);
    }
}
