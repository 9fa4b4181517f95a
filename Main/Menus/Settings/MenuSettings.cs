using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Network;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Settings;

/// Everything that a player can set, from home as well as from the start screen. Each change counts at once.
public sealed class MenuSettings : TabPanelMenu<Tab, SettingsPanel>
{
    public required SettingsPanel gameplay,
        about;

    public MenuSettings() => headers = [new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT), new(HeaderEnum.TITLE, HeaderSide.LEFT)];

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        AddPanel("SETTINGS_TAB_GAME", gameplay);
        AddPanel("SETTINGS_TAB_ABOUT", about);
        OnSelect(tabs[0]);
    }

    public override void InitHeader()
    {
        base.InitHeader();
        headerInstance?.SetTitle(TextProvider.GetText("SETTINGS_TITLE"));
    }

    static void OnClearCacheButton()
    {
        var popup = GenericErrorPopup.ShowError("DLC_CLEAN_REQUEST_TITLE", "DLC_CLEAN_REQUEST_TEXT", true, _ =>
            DLCManager.instance!.ClearCachedDownloads()
        );
        popup?.AddCancelButton(null).NameButtons("DLC_CLEAN_BUTTON", "BUTTON_CANCEL");
    }

    static void OpenLanguage() =>
        PopupManager.OpenPopup(new NavigationLayerData(SceneFieldManager.instance!.CurrentSceneType, ScreenType.LANGUAGE_POPUP));

    const float width = 1040;

    static RectTransform Line => Skin.Middle(width, SettingRows.Height);

    /// Null while there is nothing to choose from.
    static SceneObject? Language()
    {
        if (TextProvider.instance!.GetAvailableLanguages().Count < 2)
            return null;
        var row = SettingRows.Choice("menus/Chat", "SETTINGS_LANGUAGE", Line, "", OpenLanguage, out var language);
        language.text = TextProvider.instance.GetCurrentName();
        return row;
    }

    static SceneObject Reading(string icon, string key, Func<string> address) =>
        SettingRows.Choice(icon, key, Line, "BUTTON_READ", () => GameManager.OpenUrl(address()), out _);

    [Template("menu/SETTINGS")]
    static SceneObject Create()
    {
        var display = GameResolutionUpdater.instance!;
        var game = SettingsPanel.Create(
            out var gameplay,
            SettingRows.Music(Line),
            SettingRows.Effects(Line),
            SettingRows.Switch(
                "items/ProfilePicture",
                "SETTINGS_FULL_SCREEN",
                Line,
                Screen.FullScreen,
                GameResolutionUpdater.SetFullScreen
            ),
            SettingRows.Switch("menus/Search", "SETTINGS_RESOLUTION", Line, !display.IsLowResActive(), on => display.SetLowResMode(!on)),
            Language()
        );
        var facts = SettingsPanel.Create(
            out var about,
            Reading("menus/BattleLog", "SETTINGS_TERMS", () => GameManager.instance!.termsOfUseUrl),
            Reading("menus/Locked", "SETTINGS_POLICY", () => GameManager.instance!.policyUrl),
            SettingRows.Choice("menus/Rules", "SETTINGS_CLEAR_CACHE", Line, "DLC_CLEAN_BUTTON", OnClearCacheButton, out _),
            new SceneObject("Credits", Skin.Middle(width - 80, 190))
            {
                Skin.Text(Skin.Sentence(TextProvider.GetText("SETTINGS_CREDITS"), 26), RectTransform.Fill()),
            }
        );
        facts.SetActive(false);
        game.SetActive(false);
        var row = new SceneObject("Tabs", Skin.At(56, -82, 1000, 100), new Row { spacing = 12 });
        // The start screen has its own landscape behind it.
        var ground =
            SceneFieldManager.instance!.CurrentSceneType == SceneType.MENU ? new Piece("backdrop") : new Image { color = Skin.Dim };
        return new(
            "Settings",
            RectTransform.Fill(),
            new MenuSettings
            {
                tabContainter = row,
                tabPrefab = () => Tab.Create(),
                gameplay = gameplay,
                about = about,
            },
            ground
        )
        {
            new SceneObject("Page", Skin.Middle(width + 100, 630, 0, 66))
            {
                Skin.Art("shadow", RectTransform.Fill(-36, -36, -24, -48)),
                new SceneObject("Paper", RectTransform.Fill(), new Piece("panel-page")),
                row,
                game,
                facts,
            },
        };
    }
}

/// One page of the settings: rows below each other, as many as there are.
public sealed class SettingsPanel : Component, ITabPanel
{
    public required ScrollView scroll;

    public float ScrollValue => scroll.verticalNormalizedPosition;

    public void Open(float scrollValue)
    {
        owner.SetActive(true);
        scroll.verticalNormalizedPosition = scrollValue;
    }

    public void Close() => owner.SetActive(false);

    public static SceneObject Create(out SettingsPanel panel, params ReadOnlySpan<SceneObject?> rows)
    {
        var order = new Column { spacing = 10, childAlignment = Anchor.UpperCenter };
        var list = Skin.Scroll(RectTransform.Fill(20, 20, 46, 40), false, order, out var scroll);
        scroll.content.owner.With(rows);
        panel = new() { scroll = scroll };
        return new("Settings", RectTransform.Fill(), panel) { list };
    }
}
