/*
 * Keeps the player's progress and the marks of what was already shown, as thin setters and getters
 * over the number and text entries of UserHelper. Flags are saved as 1, so a missing entry counts
 * as not done. Entries named through OfAccount belong to the account whose id is saved, so
 * OpenVornixSession has to store that id before they are used. The others belong to the machine
 * and are removed by Reset, except that a guest keeps the finished flag and the step name.
 */
using Tarnwick.Engine;

namespace Tarnwick.Client;

/// How far the player has come on this machine, and what has been shown.
public static partial class UserHelper
{
    public static void FinishFtue(bool finished) => SetUserKeyValue(FTUE_FINISH_FLAG_PARAM, finished ? 1 : 0);

    public static bool IsFtueFinished() => GetUserKeyIntValue(FTUE_FINISH_FLAG_PARAM) == 1;

    public static void SetFTUEValidateTerms(int value) => SetUserKeyValue(FTUE_VALIDATE_PRIVACY, value);

    public static int GetFTUEValidateTerms() => GetUserKeyIntValue(FTUE_VALIDATE_PRIVACY);

    public static void SaveFtueStepName(string name) => SetUserKeyValue(FTUE_CURRENT_STEP_NAME_PARAM, name);

    public static string LoadFtueStepName() => GetUserKeyStringValue(FTUE_CURRENT_STEP_NAME_PARAM);

    public static void SetEndStoryPopupShown() => SetUserKeyValue(OfAccount(END_STORY_POPUP_PARAM), 1);

    public static bool IsEndStoryPopupShown() => GetUserKeyIntValue(OfAccount(END_STORY_POPUP_PARAM)) == 1;

    public static void SetMinigameSeen(int id) => SetUserKeyValue(MINIGAME_SEEN + id, 1);

    public static bool GetMinigameSeen(int id) => GetUserKeyIntValue(MINIGAME_SEEN + id) == 1;

    /// Counts of missions that only the game itself can verify: "3;1|5;2".
    static List<string[]> GenericMissions =>
        [.. GetUserKeyStringValue(OfAccount(GENERIC_MISSION)).Split('|').Select(e => e.Split(';')).Where(e => e.Length > 1)];

    /// <summary>
    /// An unknown mission gives null and an unreadable count fails to parse; both count as 0. Index
    /// 1 exists because GenericMissions drops entries without a semicolon.
    /// </summary>
    static int CountOf(string[]? entry) => int.TryParse(entry?[1], out var count) ? count : 0;

    public static int GetGenericMissionDone(int id) => CountOf(GenericMissions.Find(e => e[0] == id.ToString()));

    /// <summary>
    /// Adds one to the count rather than setting a flag. With "3;1|5;2" saved, id 5 gives "3;1|5;3"
    /// and id 7 gives "3;1|5;2|7;1".
    /// </summary>
    public static void SetGenericMissionDone(int id)
    {
        // GenericMissions parses the text anew at each access, so the list has to be held here,
        // changed in place and written back whole.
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
    /// Keeps the version as text instead of a flag, so a reader can tell in which version the game
    /// was rated.
    /// </summary>
    public static void SetGameRated() => SetUserKeyValue(GAME_RATED, Versioning.GetGameVersion());

    public static string GetGameRated() => GetUserKeyStringValue(GAME_RATED);

    public static string GetUGCData() => GetUserKeyStringValue(UGC_DATA);

    public static void SetUGCData(string json) => SetUserKeyValue(UGC_DATA, json);

    /// The battles whose unlock animation the map has played.
    public static int[] GetBattleIDAnim() =>
        GetUserKeyStringValue(OfAccount(BATTLE_ID_ANIM)) is { Length: > 2 } json ? Json.Read<int[]>(json) ?? [] : [];

    /// <summary>
    /// Replaces the whole list, so earlier ids have to be passed again. The getter does not parse
    /// texts of two characters or fewer, so a saved "[]" simply comes back as an empty array.
    /// </summary>
    public static void SetBattleIDAnim(int[] ids) => SetUserKeyValue(OfAccount(BATTLE_ID_ANIM), Json.Write(ids));

    /// A first victory after which the player may not have seen the scene at home yet; 0 for none.
    public static int GetUntoldBattle() => GetUserKeyIntValue(OfAccount(UNTOLD_BATTLE));

    public static void SetUntoldBattle(int id) => SetUserKeyValue(OfAccount(UNTOLD_BATTLE), id);

    public static string GetUnlockItemSave() => GetUserKeyStringValue(OfAccount(UNLOCK_ITEM_SAVE));

    public static void SetUnlockItemSave(string json) => SetUserKeyValue(OfAccount(UNLOCK_ITEM_SAVE), json);

    public static string GetScheduledItemSave() => GetUserKeyStringValue(OfAccount(SCHEDULED_ITEM_SAVE));

    public static void SetScheduledItemSave(string json) => SetUserKeyValue(OfAccount(SCHEDULED_ITEM_SAVE), json);

    /// When the shop's popups were last shown.
    public static string GetShopPopupSave() => GetUserKeyStringValue(OfAccount(SHOP_POPUP_SAVE));

    public static void SetShopPopupSave(string json) => SetUserKeyValue(OfAccount(SHOP_POPUP_SAVE), json);
}
