/*
 * Puts the settings pages behind side tabs, with fewer tabs on the start screen than in the game.
 * The pages are built along with the menu, Create lays all of them on one sheet of paper, and Init
 * then adds the tabs that suit the place and selects one. A tab opens and closes its SettingsPanel
 * by making the panel's object active or inactive, so a page without a tab exists but stays
 * hidden. Line and Width give the rows of the other settings classes their size.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Settings;

/// The settings, opened from the home screen or the start screen. Each change takes effect at once.
public sealed class MenuSettings : TabPanelMenu<Tab, SettingsPanel>
{
    readonly SettingsPanel gameplay = new(MenuGameplaySetting.Rows());
    /// <summary>
    /// Filled in the constructor, because it takes its rows from menuAccountSetting and a field
    /// initialiser cannot read another instance field.
    /// </summary>
    readonly SettingsPanel account;
    readonly MenuAccountSetting menuAccountSetting = new();
    readonly SettingsPanel reminders = new(MenuNotificationsSetting.Rows());
    readonly SettingsPanel contact = new(
        SettingRows.Choice("menus/Inbox", "SETTINGS_CONTACT", Line(), "BUTTON_WRITE", MenuContactSetting.OpenContactSupport, out _),
        new SceneObject("Post", Skin.Middle(Width, 540))
        {
            Skin.Art("warm-glow", Skin.Middle(620, 520, 0, -50)),
            Skin.Art("mailbox", Skin.Middle(338, 351, 0, -60)),
            Skin.Text(Skin.Sentence("", 34), Skin.Middle(Width - 160, 100, 0, 190), "SETTINGS_CONTACT_TEXT"),
        }
    );
    readonly SettingsPanel legal = new(
        Reading("menus/BattleLog", "SETTINGS_TERMS", () => GameManager.instance.termsOfUseUrl),
        Reading("menus/Locked", "SETTINGS_POLICY", () => GameManager.instance.policyUrl),
        new SceneObject("Credits", Skin.Middle(Width - 80, 190))
        {
            Skin.Text(Skin.Sentence(TextProvider.GetText("SETTINGS_CREDITS"), 26), RectTransform.Fill()),
        }
    );

    MenuSettings()
    {
        account = new(menuAccountSetting.Rows);
        headers = [new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT), new(HeaderEnum.TITLE, HeaderSide.LEFT)];
        if (!IsAtStart)
            musicConfigAsset = new("music/calm");
    }

    /// On the start screen there is no content yet, and maybe no account.
    static bool IsAtStart => SceneFieldManager.instance.CurrentSceneType != SceneType.MENU;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        // The order matters, as the first tab is selected by index: the game page is 0 and the
        // account page is 1. The pages that depend on a condition come after these two, so they
        // cannot shift them.
        AddPage("SETTINGS_TAB_GAME", gameplay, "sign-settings");
        AddPage("SETTINGS_TAB_ACCOUNT", account, "menus/Profile");
        if (!IsAtStart)
            AddPage("SETTINGS_TAB_REMINDERS", reminders, "menus/News");
        AddPage("SETTINGS_TAB_CONTACT", contact, "menus/Inbox");
        if (!IsAtStart || !UserHelper.IsUnknown)
            AddPage("SETTINGS_TAB_ABOUT", legal, "menus/Rules");
        // The start screen then calls its button "Sign in".
        OnSelect(tabs[IsAtStart && UserHelper.IsUnknown ? 1 : 0]);
    }

    void AddPage(string titleKey, SettingsPanel panel, string icon) =>
        CreateTab(() => OpenPanel(titleKey, panel), ClosePanel, titleKey, () => SideTab.Create(icon));

    public override void InitHeader()
    {
        base.InitHeader();
        headerInstance?.SetTitle(TextProvider.GetText("SETTINGS_TITLE"));
    }

    /// The screen cannot be left during a sign-in.
    public override void OnReturnButton()
    {
        if (!menuAccountSetting.IsSNSSignInRunning)
            base.OnReturnButton();
    }

    public static void OnClearCacheButton()
    {
        var popup = GenericErrorPopup.ShowError("DLC_CLEAN_REQUEST_TITLE", "DLC_CLEAN_REQUEST_TEXT", true, _ =>
            DLCManager.instance.ClearCachedDownloads()
        );
        popup?.AddCancelButton(null);
    }

    internal const float Width = 1160;

    internal static RectTransform Line() => Skin.Middle(Width, 126);

    /// <summary>
    /// The address comes as a function and is read at the press, so the row opens the one that is
    /// set at that moment and not the one from when the menu was built.
    /// </summary>
    static SceneObject Reading(string icon, string key, Func<string> address) =>
        SettingRows.Choice(icon, key, Line(), "BUTTON_READ", () => GameManager.OpenUrl(address()), out _);

    /// Fills the room below the page in high windows.
    static SceneObject ReaderBelow() =>
        new(
            "Below",
            new RectTransform
            {
                anchorMin = new(0, 0),
                anchorMax = new(1, 1),
                offsetMin = new(324, 0),
                offsetMax = new(0, -900),
            },
            new RectMask()
        )
        {
            // The mask cuts the picture off at the edges of this area, whose top lies 900 below
            // the top of the window. With a height of 1080 there are 180 left for it; at 900 or
            // less there is no room and nothing shows.
            Skin.Art("warm-glow", RectTransform.At(Anchor.LowerCenter, 0, 0, 300, 300)),
            Skin.Figure("quill", RectTransform.At(Anchor.LowerCenter, 0, 24, 0, 0), 0.75f, true),
        };

    /// Fills the room beside the page in wide windows.
    static SceneObject Reader() =>
        new(
            "Beside",
            new RectTransform
            {
                anchorMin = new(0, 0),
                anchorMax = new(1, 1),
                offsetMin = new(1600, 0),
                offsetMax = new(0, 0),
            },
            new RectMask()
        )
        {
            // The area starts 1600 from the left, so a width of 1920 leaves 320 for the figure,
            // and the mask cuts off what does not fit.
            Skin.Art("warm-glow", RectTransform.At(Anchor.LowerCenter, 0, 20, 640, 640)),
            Skin.Figure("quill", RectTransform.At(Anchor.LowerCenter, 0, 130, 0, 0), 1.3f, true),
        };

    [Template("menu/SETTINGS")]
    static SceneObject Create()
    {
        var menu = new MenuSettings
        {
            tabContainter = new("Tabs", Skin.At(24, 168, 288, 550), new Column { spacing = 8 }),
            tabPrefab = () => SideTab.Create("sign-settings"),
        };
        // The page keeps the width of its rows in windows of any shape.
        var paper = Skin.Page(menu.gameplay.owner, menu.account.owner, menu.reminders.owner, menu.contact.owner, menu.legal.owner);
        // Both anchors are the upper left corner, so the paper keeps its size: it spans from 324
        // to 324 + 1160 + 92 = 1576 across and from 116 to 880 down. Reader starts at 1600 and
        // ReaderBelow at 900, just outside these edges; whoever moves or widens the paper must
        // move them too.
        paper.rect!.anchorMin = paper.rect.anchorMax = new(0, 1);
        paper.rect.offsetMin = new(324, -880);
        paper.rect.offsetMax = new(324 + Width + 92, -116);
        return new("Settings", RectTransform.Fill(), menu)
        {
            // The start screen shows its own background behind the settings.
            IsAtStart ? new("Veil", RectTransform.Fill(), new Image { color = Skin.Dim }) : Skin.Ground("backdrop"),
            paper,
            IsAtStart ? null : Reader(),
            IsAtStart ? null : ReaderBelow(),
            menu.tabContainter,
            // Not a tab: it opens a popup.
            Skin.Button("DLC_CLEAN_BUTTON", Tone.Blue, OnClearCacheButton, Skin.AtBottom(24, 22, 288, 100), 31, "menus/CleanUp"),
        };
    }
}

/// One page of the settings, with rows below each other.
public sealed class SettingsPanel : Component, ITabPanel
{
    readonly ScrollView scroll = Skin.Scroll(
        RectTransform.Fill(20, 20, 40, 36),
        false,
        new Column { spacing = 8, childAlignment = Anchor.UpperCenter }
    );

    /// <summary>
    /// The panel starts hidden, because all pages lie in the same place on the paper and would
    /// otherwise cover each other until a tab is selected.
    /// </summary>
    public SettingsPanel(params ReadOnlySpan<SceneObject?> rows)
    {
        scroll.content.owner.With(rows);
        new SceneObject("Settings", RectTransform.Fill()) { scroll.owner }
            .Hidden()
            .Add(this);
    }

    public float ScrollValue => scroll.verticalNormalizedPosition;

    /// <summary>
    /// Takes a position in the same measure as ScrollValue, so a value read from there earlier can
    /// be given back unchanged.
    /// </summary>
    public void Open(float scrollValue)
    {
        owner.Active = true;
        scroll.verticalNormalizedPosition = scrollValue;
    }

    public void Close() => owner.Active = false;
}
