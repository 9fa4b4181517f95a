using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Settings;

/// The languages of the game, each by its own name. Choosing another one restarts the game, so that every screen is built in it.
public sealed class LanguagePopup : BasePopup
{
    readonly ScrollView list = Skin.Scroll(
        RectTransform.Fill(60, 60, 76, 56),
        false,
        new Column { spacing = 20, childAlignment = Anchor.MiddleCenter }
    );

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        foreach (var (id, name) in TextProvider.instance!.GetAvailableLanguages())
        {
            var isPresent = id == TextProvider.instance.CurrentKey;
            var button = Skin.Button("", isPresent ? Tone.Green : Tone.Blue, () => SelectKey(id), Skin.Middle(460, 108), out var label);
            label.text = name;
            button.Need<Button>().isMain = isPresent;
            list.content.owner.Add(button);
        }
    }

    void SelectKey(string id)
    {
        if (id == TextProvider.instance!.CurrentKey)
        {
            OnReturnButton();
            return;
        }
        TextProvider.instance.SetLang(id);
        UserHelper.SetLang(id);
        // Guilds and letters are loaded again in the new language.
        User.instance.ClearLoadedAccountAndRedirectToSplashScreen();
    }

    [Template("popup/LANGUAGE_POPUP")]
    static SceneObject Create()
    {
        // The window has room for four languages; more of them scroll.
        var height = 184 + 128 * Math.Min(4, TextProvider.instance!.GetAvailableLanguages().Count);
        var popup = new LanguagePopup();
        popup.list.content.owner.Add(new FillsWindow());
        return new("Language", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(640, height), Skin.Words(TextProvider.GetText("SETTINGS_LANGUAGE"), 50), closes: true)
                .With(popup.list.owner),
        };
    }
}
