using Tarnwick.Engine;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Settings;

/// Settings of sound, picture and battles.
static class MenuGameplaySetting
{
    const float gap = 8;

    internal static RectTransform Half => Skin.Middle((MenuSettings.Width - gap) / 2, 126);

    internal static SceneObject Pair(SceneObject left, SceneObject? right) =>
        new("Pair", MenuSettings.Line(), new Row { spacing = gap }) { left, right };

    /// This setting has no effect in a window; it is stored for devices with a notch.
    public static void SetNotchDisplay(bool value)
    {
        if (value == UserHelper.GetNotchDisplay(true))
            return;
        UserHelper.SetNotchDisplay(value);
        GenericErrorPopup.ShowError("SETTINGS_NOTCH_POPUP_TITLE", "SETTINGS_NOTCH_POPUP_TEXT", true, null);
    }

    public static void OpenLanguage() =>
        PopupManager.OpenPopup(new NavigationLayerData(SceneFieldManager.instance!.CurrentSceneType, ScreenType.LANGUAGE_POPUP));

    /// Null while there is nothing to choose from.
    static SceneObject? Language()
    {
        if (TextProvider.instance!.GetAvailableLanguages().Count < 2)
            return null;
        var row = SettingRows.Choice("menus/Language", "SETTINGS_LANGUAGE", Half, "", OpenLanguage, out var language);
        language.text = TextProvider.instance.GetCurrentName();
        return row;
    }

    public static SceneObject[] Rows()
    {
        var display = GameResolutionUpdater.instance!;
        return
        [
            SettingRows.Music(MenuSettings.Line()),
            SettingRows.Effects(MenuSettings.Line()),
            Pair(
                SettingRows.Switch(
                    "menus/Auto",
                    "SETTINGS_AUTO",
                    Half,
                    UserHelper.GetAutoModeKeepForBattleSave(),
                    UserHelper.SetAutoModeKeepForBattleSave
                ),
                SettingRows.Switch(
                    "menus/Battery",
                    "SETTINGS_BATTERY",
                    Half,
                    UserHelper.GetBattleSaveScreen(),
                    UserHelper.SetBattleSaveScreen
                )
            ),
            Pair(
                SettingRows.Switch("menus/Search", "SETTINGS_RESOLUTION", Half, !display.IsLowResActive(), on =>
                    display.SetLowResMode(!on)
                ),
                SettingRows.Switch(
                    "items/ProfilePicture",
                    "SETTINGS_FULL_SCREEN",
                    Half,
                    Screen.FullScreen,
                    GameResolutionUpdater.SetFullScreen
                )
            ),
            Pair(SettingRows.Switch("menus/Phone", "SETTINGS_EDGE", Half, UserHelper.GetNotchDisplay(true), SetNotchDisplay), Language()),
        ];
    }
}

/// Opens a mail to the support, with the account number.
static class MenuContactSetting
{
    public const string emailToContact = "help@tarnwick.example";

    public static void OpenContactSupport()
    {
        var subject = UserHelper.GetAccountId() is { Length: > 0 } account ? $"[{account}({UserHelper.GetUserId()})]" : "";
        GameManager.OpenUrl($"mailto:{emailToContact}?subject={Uri.EscapeDataString(subject)}");
    }
}
