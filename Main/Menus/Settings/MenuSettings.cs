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
        popup?.AddCancelButton(null);
    }

    static void OpenLanguage() =>
        PopupManager.OpenPopup(new NavigationLayerData(SceneFieldManager.instance!.CurrentSceneType, ScreenType.LANGUAGE_POPUP));

    const float width = 1040;

    static RectTransform Line(int row) => Skin.At(50, 46 + row * (SettingRows.Height + 10), width, SettingRows.Height);

    [Template("menu/SETTINGS")]
    static SceneObject Create()
    {
        var display = GameResolutionUpdater.instance!;
        SettingsPanel gameplay = new(),
            about = new();
        var game = new SceneObject("Game", RectTransform.Fill(), gameplay)
        {
            SettingRows.Music(Line(0)),
            SettingRows.Effects(Line(1)),
            SettingRows.Switch(
                "items/ProfilePicture",
                "SETTINGS_FULL_SCREEN",
                Line(2),
                Screen.FullScreen,
                GameResolutionUpdater.SetFullScreen
            ),
            SettingRows.Switch("menus/Search", "SETTINGS_RESOLUTION", Line(3), !display.IsLowResActive(), on => display.SetLowResMode(!on)),
        };
        if (TextProvider.instance!.GetAvailableLanguages().Count > 1)
        {
            game.Add(SettingRows.Choice("menus/Chat", "SETTINGS_LANGUAGE", Line(4), "", OpenLanguage, out var language));
            language.text = TextProvider.instance.GetCurrentName();
        }
        var credits = Skin.Sentence(TextProvider.GetText("SETTINGS_CREDITS"), 26);
        var facts = new SceneObject("About", RectTransform.Fill(), about)
        {
            SettingRows.Choice(
                "menus/BattleLog",
                "SETTINGS_TERMS",
                Line(0),
                "BUTTON_READ",
                () => GameManager.OpenUrl(GameManager.instance!.GetTermsOfUseUrl()),
                out _
            ),
            SettingRows.Choice(
                "menus/Locked",
                "SETTINGS_POLICY",
                Line(1),
                "BUTTON_READ",
                () => GameManager.OpenUrl(GameManager.instance!.GetPolicyUrl()),
                out _
            ),
            SettingRows.Choice("menus/Rules", "SETTINGS_CLEAR_CACHE", Line(2), "BUTTON_DELETE", OnClearCacheButton, out _),
            new SceneObject("Credits", Skin.At(90, 46 + 3 * (SettingRows.Height + 10), width - 80, 190), credits),
        };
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

/// One page of the settings. All of it is in sight, so there is nothing to scroll.
public sealed class SettingsPanel : Component, ITabPanel
{
    public float ScrollValue => 1;

    public void Open(float scrollValue) => owner.SetActive(true);

    public void Close() => owner.SetActive(false);
}
