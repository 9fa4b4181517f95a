using System.Globalization;
using Tarnwick.Records;

namespace Tarnwick.Client;

/// What the player has chosen.
public static partial class UserHelper
{
    public static void SetLang(string key) => SetUserKeyValue(LANG, key);

    /// The player's choice, or else the device's language. A device without one has English.
    public static string GetLang() =>
        GetUserKeyStringValue(LANG) is { Length: > 0 } chosen ? chosen
        : CultureInfo.CurrentCulture.Name is { Length: > 0 } device ? device
        : "en";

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

    public static bool IsCrushConfirmPopupEnabled() => GetUserKeyIntValue(OfAccount(CRUSH_CONFIRM_POPUP)) == 0;

    /// True disables the question.
    public static void SetCrushConfirmPopupEnabled(bool isSettled) => SetUserKeyValue(OfAccount(CRUSH_CONFIRM_POPUP), isSettled ? 1 : 0);
}
