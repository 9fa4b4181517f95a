/*
 * Reads and writes small settings in the preferences file of the folder that was last opened.
 * Named getters and setters go through GetUserKey and SetUserKeyValue; texts pass through Read and
 * Write, which scramble them, and numbers go to Preferences directly. The setters save at once.
 * Keys made with OfAccount belong to the signed-in account, the others to the machine. Many flags
 * rely on a number never stored being read as 0, so a changed default or polarity alters what a
 * fresh machine does.
 */
using System.Globalization;
using System.Text;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Player;

/// What the game remembers on this machine: the session, choices, what was seen. Some of it belongs to the machine, some to the account that played.
public static partial class UserHelper
{
    const string file = "preferences.json";

    public static void Open(string folder) => Preferences.Open(Path.Combine(folder, file));

    /// Where the player begins anew on this machine, language, sound and picture are as they like them.
    public static void TakeChoicesAlong(string from, string to)
    {
        // Only a target without preferences is filled, so choices already made there are never
        // overwritten. On this return no file is opened.
        if (!File.Exists(Path.Combine(from, file)) || File.Exists(Path.Combine(to, file)))
            return;
        // One file is open at a time, so everything must be read into memory before Open(to).
        Open(from);
        var language = Read(LANG);
        // Only names that were stored are taken; the others go on using their defaults in the new
        // folder.
        var volumes = SoundManager.Volumes.Where(Preferences.Has).ToDictionary(v => v, v => Preferences.GetFloat(v));
        var numbers = new[] { GameResolutionUpdater.fullScreenKey, VIDEO_RESOLUTION_SAVE }
            .Where(Preferences.Has)
            .ToDictionary(n => n, n => Preferences.GetInt(n));
        Open(to);
        foreach (var (name, volume) in volumes)
            Preferences.Set(name, volume);
        foreach (var (name, number) in numbers)
            Preferences.Set(name, number);
        // With no stored language nothing is written, so GetLang goes on following the system's
        // culture.
        if (language.Length > 0)
            SetLang(language);
        // The loops above only set values; without a language to store, nothing else would save
        // them.
        Preferences.Save();
    }

    /// Whoever only ever played on one friend's server had that story in the folder for playing alone. It goes where it is looked for now.
    public static void MoveStory(string from, string to)
    {
        // The file tested here is the one that moves last: names that begin with preferences.json
        // go longest first, so preferences.json.bak would go before preferences.json. After a stop
        // halfway the target still lacks it, and the next run moves the rest.
        if (!File.Exists(Path.Combine(from, file)) || File.Exists(Path.Combine(to, file)))
            return;
        Directory.CreateDirectory(to);
        // The story itself goes last: a killed program goes on with it at the next start.
        foreach (
            var source in Directory
                .GetFiles(from, Inbox.FileStart + "*")
                .Concat(Directory.GetFiles(from, file + "*").OrderByDescending(f => f.Length))
        )
            File.Move(source, Path.Combine(to, Path.GetFileName(source)), overwrite: true);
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

    /// <summary>
    /// Undoes Write step by step: Base64, UTF-8, then the same XOR. Text that is not valid Base64
    /// gives "", which callers treat as nothing stored.
    /// </summary>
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
        // The XOR can yield control characters; Base64 turns them into plain ASCII for the file.
        Preferences.Set(key, Convert.ToBase64String(Encoding.UTF8.GetBytes(XorString(value, Preferences.Secret))));
        Preferences.Save();
    }

    /// <summary>
    /// The same call scrambles and restores, as XOR with the same key twice gives the input back:
    /// 'a' (97) with 'K' (75) gives 42, and 42 with 75 gives 97. A shorter key repeats, so with
    /// three characters the fourth of the input meets key[0] again. The key must not be empty
    /// unless the input is.
    /// </summary>
    public static string XorString(string input, string key) => string.Create(input.Length, (input, key), static (result, source) =>
        {
            for (var i = 0; i < result.Length; i++)
                result[i] = (char)(source.input[i] ^ source.key[i % source.key.Length]);
        });

    /// <summary>
    /// The account's id goes in front, so accounts on one machine do not share the entry. Both
    /// reading and writing need the same account to be current.
    /// </summary>
    static string OfAccount(string name) => GetAccountId() + name;

    // Choices and what was seen.

    public static void FinishFtue(bool finished) => SetUserKeyValue(FTUE_FINISH_FLAG_PARAM, finished ? 1 : 0);

    public static bool IsFtueFinished() => GetUserKeyIntValue(FTUE_FINISH_FLAG_PARAM) == 1;

    public static void SetFTUEValidateTerms(int value) => SetUserKeyValue(FTUE_VALIDATE_PRIVACY, value);

    public static int GetFTUEValidateTerms() => GetUserKeyIntValue(FTUE_VALIDATE_PRIVACY);

    public static void SaveFtueStepName(string name) => SetUserKeyValue(FTUE_CURRENT_STEP_NAME_PARAM, name);

    public static string LoadFtueStepName() => GetUserKeyStringValue(FTUE_CURRENT_STEP_NAME_PARAM);

    public static void SetLang(string key) => Write(LANG, key);

    /// <summary>
    /// A stored choice wins; otherwise the culture's name, such as "fr-FR", is returned without
    /// being stored.
    /// </summary>
    public static string GetLang() => Read(LANG) is { Length: > 0 } chosen ? chosen : CultureInfo.CurrentCulture.Name;

    public static void SetEndStoryPopupShown() => SetUserKeyValue(OfAccount(END_STORY_POPUP_PARAM), 1);

    public static bool IsEndStoryPopupShown() => GetUserKeyIntValue(OfAccount(END_STORY_POPUP_PARAM)) == 1;

    /// <summary>
    /// The id is part of the key, and no account is, so what was seen holds for the whole machine.
    /// </summary>
    public static void SetMinigameSeen(int id) => SetUserKeyValue(MINIGAME_SEEN + id, 1);

    public static bool GetMinigameSeen(int id) => GetUserKeyIntValue(MINIGAME_SEEN + id) == 1;

    /// How often the player has done something that only this program can know: "3;1|5;2".
    static List<string[]> GenericMissions =>
        [.. GetUserKeyStringValue(OfAccount(GENERIC_MISSION)).Split('|').Select(e => e.Split(';')).Where(e => e.Length > 1)];

    /// <summary>
    /// A missing entry or a count that is no number gives 0.
    /// </summary>
    static int CountOf(string[]? entry) => int.TryParse(entry?[1], out var count) ? count : 0;

    public static int GetGenericMissionDone(int id) => CountOf(GenericMissions.Find(e => e[0] == id.ToString()));

    public static void SetGenericMissionDone(int id)
    {
        // The property parses the text anew at each access, so the list is held here, changed and
        // written back whole. From "3;1|5;2", id 5 makes "3;1|5;3" and id 7 makes "3;1|5;2|7;1".
        var entries = GenericMissions;
        if (entries.Find(e => e[0] == id.ToString()) is { } known)
            known[1] = (CountOf(known) + 1).ToString();
        else
            entries.Add([id.ToString(), "1"]);
        SetUserKeyValue(OfAccount(GENERIC_MISSION), string.Join('|', entries.Select(e => string.Join(';', e))));
    }

    public static void SetShortcutStatus(int value) => SetUserKeyValue(SHORTCUT_STATUS, value);

    public static int GetShortcutStatut() => GetUserKeyIntValue(SHORTCUT_STATUS);

    /// <summary>
    /// Stores the version and not a mere flag, so a reader can tell which version was rated.
    /// </summary>
    public static void SetGameRated() => SetUserKeyValue(GAME_RATED, Versioning.GetGameVersion());

    public static string GetGameRated() => GetUserKeyStringValue(GAME_RATED);

    public static void SetBattleSpeedSave(int speed) => SetUserKeyValue(BATTLE_SPEED_SAVE, speed);

    public static int GetBattleSpeedSave() => GetUserKeyIntValue(BATTLE_SPEED_SAVE);

    public static void SetBattleUltimateSave(int unitId) => SetUserKeyValue(BATTLE_AUTO_ULTIMATE_SAVE, unitId);

    public static int GetBattleUltimateSave() => GetUserKeyIntValue(BATTLE_AUTO_ULTIMATE_SAVE);

    public static void SetAutoModeKeepForBattleSave(bool keep) => SetUserKeyValue(BATTLE_AUTO_SAVE, keep ? 1 : 0);

    /// <summary>
    /// Never stored means on here, while the variant for a single mode starts as off.
    /// </summary>
    public static bool GetAutoModeKeepForBattleSave() => GetUserKeyIntValue(BATTLE_AUTO_SAVE, 1) == 1;

    /// <summary>
    /// The mode's name is part of the key, so renaming an enum member would lose its stored
    /// setting.
    /// </summary>
    public static void SetAutoModeKeepForBattleSave(BattleModeEnum mode, bool keep) =>
        SetUserKeyValue($"{BATTLE_AUTO_SAVE}_{mode}", keep ? 1 : 0);

    public static bool GetAutoModeKeepForBattleSave(BattleModeEnum mode) => GetUserKeyIntValue($"{BATTLE_AUTO_SAVE}_{mode}") == 1;

    // These two are kept the other way round: a machine that never stored them says yes.
    public static void SetBattleSaveScreen(bool value) => SetUserKeyValue(BATTLE_SCREEN_SAVE, value ? 0 : 1);

    public static bool GetBattleSaveScreen() => GetUserKeyIntValue(BATTLE_SCREEN_SAVE) == 0;

    public static void SetVideoResolution(bool value) => SetUserKeyValue(VIDEO_RESOLUTION_SAVE, value ? 0 : 1);

    /// <summary>
    /// The caller's default is turned round like the stored value: missing true reads as 0, and so
    /// as yes.
    /// </summary>
    public static bool GetVideoResolution(bool missing) => GetUserKeyIntValue(VIDEO_RESOLUTION_SAVE, missing ? 0 : 1) == 0;

    public static void SetNotchDisplay(bool value) => SetUserKeyValue(NOTCH_DISPLAY_SAVE, value ? 1 : 0);

    /// <summary>
    /// Unlike the resolution, 1 means yes here.
    /// </summary>
    public static bool GetNotchDisplay(bool missing) => GetUserKeyIntValue(NOTCH_DISPLAY_SAVE, missing ? 1 : 0) == 1;

    public static string GetUGCData() => GetUserKeyStringValue(UGC_DATA);

    public static void SetUGCData(string json) => SetUserKeyValue(UGC_DATA, json);

    /// Battles whose opening the map has shown.
    public static int[] GetBattleIDAnim() =>
        GetUserKeyStringValue(OfAccount(BATTLE_ID_ANIM)) is { Length: > 2 } json ? Json.Read<int[]>(json) ?? [] : [];

    /// <summary>
    /// An empty array is written as "[]", which GetBattleIDAnim, asking for more than two
    /// characters, answers with an empty array without parsing.
    /// </summary>
    public static void SetBattleIDAnim(int[] ids) => SetUserKeyValue(OfAccount(BATTLE_ID_ANIM), Json.Write(ids));

    public static string GetUnlockItemSave() => GetUserKeyStringValue(OfAccount(UNLOCK_ITEM_SAVE));

    public static void SetUnlockItemSave(string json) => SetUserKeyValue(OfAccount(UNLOCK_ITEM_SAVE), json);

    public static string GetScheduledItemSave() => GetUserKeyStringValue(OfAccount(SCHEDULED_ITEM_SAVE));

    public static void SetScheduledItemSave(string json) => SetUserKeyValue(OfAccount(SCHEDULED_ITEM_SAVE), json);

    /// When the popups of the market were last shown.
    public static string GetShopPopupSave() => GetUserKeyStringValue(OfAccount(SHOP_POPUP_SAVE));

    public static void SetShopPopupSave(string json) => SetUserKeyValue(OfAccount(SHOP_POPUP_SAVE), json);

    /// <summary>
    /// The stored number means settled, so 0 or nothing stored still asks, and
    /// SetCrushConfirmPopupEnabled(true) makes this false.
    /// </summary>
    public static bool IsCrushConfirmPopupEnabled() => GetUserKeyIntValue(OfAccount(CRUSH_CONFIRM_POPUP)) == 0;

    /// True means that the question is not asked again.
    public static void SetCrushConfirmPopupEnabled(bool isSettled) => SetUserKeyValue(OfAccount(CRUSH_CONFIRM_POPUP), isSettled ? 1 : 0);

    // Milestones that are told once.

    public static bool IsFirst(string name) => GetUserKeyIntValue(name) == 0;

    /// <summary>
    /// From now on IsFirst gives false for this name. The name is used as it comes, so a milestone
    /// for one account must carry that account in its name.
    /// </summary>
    public static void SetDone(string name) => SetUserKeyValue(name, 1);
}
