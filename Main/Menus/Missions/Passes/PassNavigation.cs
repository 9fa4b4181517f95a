using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Missions;

/// Opens the pass of a season or of an event, if wanted with the offer of its ticket.
public sealed class PassNavigation(ScreenType screenType, MissionListData missionList, bool openPremiumRewards = false)
    : NavigationLayerData(SceneType.MENU, screenType)
{
    public readonly MissionListData missionList = missionList;
    public readonly bool openPremiumRewards = openPremiumRewards;
}

/// Opens the offer of a ticket. <paramref name="immediate"/> are the rewards of steps already reached.
public sealed class SeasonPurchaseData(ShopData shopData, List<LongReward> immediate, List<LongReward> incoming, string locaInput)
    : NavigationLayerData(SceneType.MENU, ScreenType.SEASON_PASS_PURCHASE)
{
    public readonly ShopData shopData = shopData;
    public readonly List<LongReward> immediate = immediate;
    public readonly List<LongReward> incoming = incoming;

    /// The name of the points.
    public readonly string locaInput = locaInput;
}
