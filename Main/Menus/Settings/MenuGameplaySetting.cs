/*
 * Builds the rows of the game page and opens the page for letters to support. Rows lists the
 * half-width entries in a fixed order, drops those that do not apply, and lays out the rest in
 * pairs, so that a missing entry leaves no hole. Their switches write to UserHelper, Screen or the
 * resolution updater as soon as they are flipped. FollowsWindow works the other way and copies the
 * state of the window into its switch.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Settings;

/// Settings of sound, picture and battles.
static class MenuGameplaySetting
{
    const float gap = 8;

    /// <summary>
    /// Two halves and the gap fill one line: (1160 - 8) / 2 = 576, and 576 + 8 + 576 = 1160.
    /// </summary>
    internal static RectTransform Half => Skin.Middle((MenuSettings.Width - gap) / 2, 126);

    internal static SceneObject Pair(SceneObject left, SceneObject? right) =>
        new("Pair", MenuSettings.Line(), new Row { spacing = gap }) { left, right };

    public static void OpenLanguage() =>
        Navigation.OpenPopup(new NavigationLayerData(SceneFieldManager.instance.CurrentSceneType, ScreenType.LANGUAGE_POPUP));

    /// Null while there is nothing to choose from.
    static SceneObject? Language()
    {
        if (TextProvider.instance!.GetAvailableLanguages().Count < 2)
            return null;
        var row = SettingRows.Choice("menus/Language", "SETTINGS_LANGUAGE", Half, "", OpenLanguage, out var language);
        language.text = TextProvider.instance.GetCurrentName();
        return row;
    }

    static SceneObject Widen(SceneObject half)
    {
        half.rect!.sizeDelta = MenuSettings.Line().sizeDelta;
        return half;
    }

    public static SceneObject[] Rows()
    {
        // The switch for the resolution shows the opposite of the low resolution mode, so the
        // value is negated both when it is read and when it is set.
        var display = GameResolutionUpdater.instance;
        var fullScreen = SettingRows.Switch(
            "items/ProfilePicture",
            "SETTINGS_FULL_SCREEN",
            Half,
            Screen.FullScreen,
            full => Screen.FullScreen = full,
            out var toggle
        );
        fullScreen.Add(new FollowsWindow(toggle));
        SceneObject?[] halves =
        [
            SettingRows.Switch(
                "menus/Auto",
                "SETTINGS_AUTO",
                Half,
                UserHelper.GetAutoModeKeepForBattleSave(),
                UserHelper.SetAutoModeKeepForBattleSave
            ),
            Screen.CanStayAwake
                ? SettingRows.Switch(
                    "menus/Light",
                    "SETTINGS_AWAKE",
                    Half,
                    UserHelper.GetBattleSaveScreen(),
                    UserHelper.SetBattleSaveScreen
                )
                : null,
            SettingRows.Switch("menus/Search", "SETTINGS_RESOLUTION", Half, !display.IsLowResActive(), on => display.SetLowResMode(!on)),
            fullScreen,
            Language(),
        ];
        // With both optional entries there are five halves: two pairs and a last one widened to a
        // full line. With one missing, four make two pairs; with both missing, three make one pair
        // and a wide one.
        return
        [
            SettingRows.Music(MenuSettings.Line()),
            SettingRows.Effects(MenuSettings.Line()),
            .. halves.OfType<SceneObject>().Chunk(2).Select(pair => pair is [var alone] ? Widen(alone) : Pair(pair[0], pair[1])),
        ];
    }
}

/// Keeps the switch for the full screen right when a key changes it.
sealed class FollowsWindow(Toggle toggle) : Component
{
    /// <summary>
    /// Set without notifying, because this runs each frame and must only show the state, not call
    /// the handler that sets the full screen.
    /// </summary>
    protected override void OnFrame() => toggle.SetWithoutNotify(Screen.FullScreen);
}

/// Opens the server's page for letters. The account number goes along with the letter.
static class MenuContactSetting
{
    public static void OpenContactSupport()
    {
        var sender = UserHelper.GetAccountId() is { Length: > 0 } account ? $"?account={account}&user={UserHelper.GetUserId()}" : "";
        GameManager.OpenUrl(NetworkHelper.instance.baseRegistryUrl + GameOptions.Letters + sender);
    }
}
