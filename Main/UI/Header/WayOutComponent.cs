using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// A button that leaves the screen. It is disabled during the first steps, and mostly where it is visible above a popup.
public abstract class WayOutComponent : HeaderComponent
{
    protected static bool IsLed => UserInfo.Get().Guidance.AreFirstStepsLeading;

    protected virtual bool IsResting => IsLed || Navigation.ActivePopup?.isUnderHeader == true;

    public override void Refresh() => OnFrame();

    protected override void OnFrame()
    {
        var (button, works) = (owner.Need<Button>(), !IsResting);
        if (button.interactable != works)
            button.interactable = works;
    }
}

/// Closes the popup if there is one, otherwise the menu.
public sealed class BackButtonComponent : WayOutComponent
{
    public BackButtonComponent() => type = HeaderEnum.BACK_BUTTON;

    protected override bool IsResting => IsLed && !Navigation.IsPopupActive;

    public static void OnBack()
    {
        var scenes = SceneFieldManager.instance;
        if (Navigation.ActivePopup is { } popup)
            popup.Dismiss();
        // The settings may have changed what the title shows.
        else if (scenes.CurrentSceneType == SceneType.SPLASH)
            scenes.OpenSplashScene();
        else
            Navigation.CurrentMenu?.Back();
    }
}

public sealed class HomeButtonComponent : WayOutComponent
{
    public HomeButtonComponent() => type = HeaderEnum.HOME_BUTTON;

    public static void OnHome()
    {
        var scenes = SceneFieldManager.instance;
        if (Navigation.IsPopupActive)
            return;
        // The way from a shortcut ends here.
        Navigation.ClearNavigationReplacer();
        if (scenes.CurrentSceneType == SceneType.MENU)
            Navigation.ForceBackMenu(ScreenType.HOME);
        else
        {
            Navigation.ClearHistory();
            scenes.OpenMenuScene();
        }
    }
}

public sealed class SettingButtonComponent : WayOutComponent
{
    public SettingButtonComponent() => type = HeaderEnum.SETTING_BUTTON;

    /// A map that is just showing what a battle has changed must not be covered: it would stay locked.
    public static void OnSetting()
    {
        if (!Navigation.IsPopupActive && Navigation.CurrentMenu?.AreActionsLocked != true)
            Navigation.BasicMenuOpen(ScreenType.SETTINGS);
    }
}
