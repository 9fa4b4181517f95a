using Tarnwick.Engine;
using Tarnwick.Main.Data;
using Tarnwick.Main.Network;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Home;

/// Home: where every day begins and every way leads back to.
public sealed class Homepage : BaseMenu
{
    readonly ResultScreenIncrement gains = new([ReceivableSourceEnum.BATTLE, ReceivableSourceEnum.IDLE_MODE_REWARD, ReceivableSourceEnum.DAILY_LOGIN, ReceivableSourceEnum.PLAYER_LEVEL_REWARD],
        ScreenType.IDLE_POPUP, ScreenType.DAILY_LOGIN_POPUP, ScreenType.LEVEL_UP_POPUP, ScreenType.HOME, ScreenType.NOTHING);

    public Homepage()
    {
        allowDLCUpdateCheck = true;
        headers = [new(HeaderEnum.PLAYER_PROFILE, HeaderSide.LEFT), new(HeaderEnum.GOLD, HeaderSide.RIGHT), new(HeaderEnum.MILK, HeaderSide.RIGHT), new(HeaderEnum.HARD_CURRENCY, HeaderSide.RIGHT), new(HeaderEnum.SETTING_BUTTON, HeaderSide.RIGHT)];
    }

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        UserGeneratedContentHelper.UploadPublicProfile();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        UserInfo.Get().DailyLoginManager.CheckUpdateAccount();
    }

    public override bool ShouldIncrementCurrency(ScreenType currentScreen, bool isPopup) => gains.ShouldIncrement(currentScreen, isPopup);

    /// There is nothing behind home but the way out, unless a shortcut has left a way back.
    public override void OnReturnButton()
    {
        var scenes = SceneFieldManager.instance!;
        if (scenes.CanGoBack) Back();
        else if (scenes.LastNavigationReplacer != null)
        {
            var way = scenes.ReplacerNavigationScreen;
            scenes.ClearNavigationReplacer();
            foreach (var place in way) MenuLoader.instance!.OpenMenu(place);
        }
        else Core.GameManager.instance!.ShowQuitPopupIfSupported();
    }

    [Template("menu/HOME")]
    static SceneObject Create() => new("Home", RectTransform.Fill(), new Homepage());
}
