using Tarnwick.Engine;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Settings;

/// The languages of the game, each by its own name. Another one starts the game again, so that every screen speaks it.
public sealed class LanguagePopup : BasePopup
{
    public required SceneObject container;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        foreach (var (id, name) in TextProvider.instance!.GetAvailableLanguages())
        {
            container.Add(
                Skin.Button(
                    "",
                    id == TextProvider.instance.CurrentKey ? Tone.Green : Tone.Blue,
                    () => SelectKey(id),
                    Skin.Middle(460, 108),
                    out var label
                )
            );
            label.text = name;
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
        UserInfo.Get().TranslateName();
        // Guilds and letters speak it from now on, too.
        if (User.instance!.IsAccountLoaded())
            User.instance.CatchUp();
        SceneFieldManager.instance!.OpenSplashScene();
    }

    [Template("popup/LANGUAGE_POPUP")]
    static SceneObject Create()
    {
        var list = new SceneObject(
            "Languages",
            RectTransform.Fill(60, 60, 76, 56),
            new Column { spacing = 20, childAlignment = Anchor.MiddleCenter }
        );
        var popup = new LanguagePopup { container = list };
        return new("Language", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(640, 440), Skin.Words(TextProvider.GetText("SETTINGS_LANGUAGE"), 50), closes: true)
                .With(list),
        };
    }
}
