using Tarnwick.Engine;
using Tarnwick.Main.Network;
using Tarnwick.Main.Onboarding;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// A button that leaves the screen. It is disabled during the first steps, and where it is visible above a popup.
public abstract class WayOutComponent : HeaderComponent
{
    protected virtual bool IsResting => FtueManager.IsLeading || MenuManager.instance?.ActivePopup?.isUnderHeader == true;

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

    protected override bool IsResting => FtueManager.IsLeading && MenuManager.instance?.IsPopupActive != true;

    public static void OnBack()
    {
        if (MenuManager.instance?.ActivePopup is { } popup)
            popup.Dismiss();
        else
            MenuManager.instance?.CurrentMenu?.Back();
    }
}

public sealed class HomeButtonComponent : WayOutComponent
{
    public HomeButtonComponent() => type = HeaderEnum.HOME_BUTTON;

    public static void OnHome()
    {
        var scenes = SceneFieldManager.instance!;
        if (MenuManager.instance?.IsPopupActive == true)
            return;
        if (scenes.CurrentSceneType == SceneType.MENU)
            scenes.ForceBackMenu(ScreenType.HOME);
        else
        {
            scenes.ClearHistory();
            scenes.OpenMenuScene();
        }
    }
}

public sealed class SettingButtonComponent : WayOutComponent
{
    public SettingButtonComponent() => type = HeaderEnum.SETTING_BUTTON;

    public static void OnSetting()
    {
        if (MenuManager.instance?.IsPopupActive != true && ServerListManager.instance?.IsLoadingServer() != true)
            MenuLoader.BasicMenuOpen(ScreenType.SETTINGS);
    }
}
