using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Missions;

/// The season pass: a road of steps with rewards for everybody, and more for owners of the ticket.
public partial class MenuSeasonPass : BaseMenu
{
    protected MenuSeasonPass()
    {
        missionPanel = new(this);
        // Routines start during the transition and wait there until the screen is visible.
        disableDuringLoading = false;
        headers =
        [
            new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT),
            new(HeaderEnum.TITLE, HeaderSide.LEFT),
            new(HeaderEnum.GOLD, HeaderSide.RIGHT),
            new(HeaderEnum.HARD_CURRENCY, HeaderSide.RIGHT),
        ];
        musicConfigAsset = new("music/calm");
        increment = new([ReceivableSourceEnum.SHOP, ReceivableSourceEnum.MISSION], ScreenType.SHOP_RESULT_POPUP);
    }

    public override bool IsReadyForDisplay => scenery.IsLoaded;

    protected virtual string Title => "MISSION_LIST_SEASON";

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var record = (PassNavigation)navigationData;
        missionPanel.Init();
        missionPanel.DisplayMissions(true);
        bg.LoadIcon(record.missionList.customBg);
        if (record.openPremiumRewards)
            missionPanel.ActivateButton();
    }

    public override void InitHeader()
    {
        base.InitHeader();
        headerInstance?.SetTitle(TextProvider.GetText(Title));
    }

    public override void OnReturnButton()
    {
        if (!missionPanel.Collecting)
            base.OnReturnButton();
    }
}

/// The pass of an event. Its points are those of the event's leaderboard.
public sealed class EventPassMenu : MenuSeasonPass
{
    protected override string Title => "EVENT_PASS_TITLE";

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        increment?.AddScreen(ScreenType.EVENT_PASS);
        increment?.AddScreen(ScreenType.SEASON_PASS_PURCHASE);
    }
}
