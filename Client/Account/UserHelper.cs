using System.Globalization;
using System.Text;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Client;

/// Everything that the game saves on this machine: the session, settings, and what the player has seen. Some values belong to the machine,
/// others to the account.
public static partial class UserHelper
{
    const string file = "preferences.json";

    public static void Open(string folder) => Preferences.Open(Path.Combine(folder, file));

    /// Copies language, volumes and display settings to a new folder without saved data.
    public static void TakeChoicesAlong(string from, string to)
    {
        if (!File.Exists(Path.Combine(from, file)) || File.Exists(Path.Combine(to, file)))
            return;
        Open(from);
        var language = Read(LANG);
        var volumes = Volumes.Where(Preferences.Has).ToDictionary(v => v, v => Preferences.GetFloat(v));
        var numbers = new[] { fullScreenKey, VIDEO_RESOLUTION_SAVE }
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

    /// Moves the saved data of players who have only played on a friend's server. Older versions kept it in the folder for playing alone.
    public static void MoveStory(string from, string to)
    {
        if (!File.Exists(Path.Combine(from, file)) || File.Exists(Path.Combine(to, file)))
            return;
        Directory.CreateDirectory(to);
        // The main file goes last, so that an interrupted move is continued at the next start.
        foreach (
            var source in Directory
                .GetFiles(from, Inbox.FileStart + "*")
                .Concat(Directory.GetFiles(from, file + "*").OrderByDescending(f => f.Length))
        )
            File.Move(source, Path.Combine(to, Path.GetFileName(source)), overwrite: true);
    }

    // Texts are encrypted with a key of this machine; numbers are not.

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

    // Settings, and what the player has seen.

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

    /// Dialogs of battles that were shown to their end.
    public static void SetDialogHeard(string name) => SetUserKeyValue(OfAccount(DIALOG_HEARD) + name, 1);

    public static bool IsDialogHeard(string name) => GetUserKeyIntValue(OfAccount(DIALOG_HEARD) + name) == 1;

    /// Counts of missions that only the game itself can verify: "3;1|5;2".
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

    /// Whether it was left on in the last battle of that mode.
    public static bool GetAutoModeKeepForBattleSave(BattleModeEnum mode) => GetUserKeyIntValue($"{BATTLE_AUTO_SAVE}_{mode}") == 1;

    // These two are saved inverted, so that the default is true.
    public static void SetBattleSaveScreen(bool value) => SetUserKeyValue(BATTLE_SCREEN_SAVE, value ? 0 : 1);

    public static bool GetBattleSaveScreen() => GetUserKeyIntValue(BATTLE_SCREEN_SAVE) == 0;

    public static void SetVideoResolution(bool value) => SetUserKeyValue(VIDEO_RESOLUTION_SAVE, value ? 0 : 1);

    public static bool GetVideoResolution(bool missing) => GetUserKeyIntValue(VIDEO_RESOLUTION_SAVE, missing ? 0 : 1) == 0;

    public static string GetUGCData() => GetUserKeyStringValue(UGC_DATA);

    public static void SetUGCData(string json) => SetUserKeyValue(UGC_DATA, json);

    /// The battles whose unlock animation the map has played.
    public static int[] GetBattleIDAnim() =>
        GetUserKeyStringValue(OfAccount(BATTLE_ID_ANIM)) is { Length: > 2 } json ? Json.Read<int[]>(json) ?? [] : [];

    public static void SetBattleIDAnim(int[] ids) => SetUserKeyValue(OfAccount(BATTLE_ID_ANIM), Json.Write(ids));

    /// A victory whose scene at home the player has not seen yet; 0 for none.
    public static int GetUntoldBattle() => GetUserKeyIntValue(OfAccount(UNTOLD_BATTLE));

    public static void SetUntoldBattle(int id) => SetUserKeyValue(OfAccount(UNTOLD_BATTLE), id);

    public static string GetUnlockItemSave() => GetUserKeyStringValue(OfAccount(UNLOCK_ITEM_SAVE));

    public static void SetUnlockItemSave(string json) => SetUserKeyValue(OfAccount(UNLOCK_ITEM_SAVE), json);

    public static string GetScheduledItemSave() => GetUserKeyStringValue(OfAccount(SCHEDULED_ITEM_SAVE));

    public static void SetScheduledItemSave(string json) => SetUserKeyValue(OfAccount(SCHEDULED_ITEM_SAVE), json);

    /// When the shop's popups were last shown.
    public static string GetShopPopupSave() => GetUserKeyStringValue(OfAccount(SHOP_POPUP_SAVE));

    public static void SetShopPopupSave(string json) => SetUserKeyValue(OfAccount(SHOP_POPUP_SAVE), json);

    public static bool IsCrushConfirmPopupEnabled() => GetUserKeyIntValue(OfAccount(CRUSH_CONFIRM_POPUP)) == 0;

    /// True disables the question.
    public static void SetCrushConfirmPopupEnabled(bool isSettled) => SetUserKeyValue(OfAccount(CRUSH_CONFIRM_POPUP), isSettled ? 1 : 0);

    // Events that are only reported once.

    public static bool IsFirst(string name) => GetUserKeyIntValue(name) == 0;

    public static void SetDone(string name) => SetUserKeyValue(name, 1);
}
