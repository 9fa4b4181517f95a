using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Missions;

/// Opens the road of a season or of an event, and at once the offer of its ticket if wanted.
public sealed class PassNavigation(ScreenType screenType, MissionListData missionList, bool openPremiumRewards = false)
    : NavigationLayerData(SceneType.MENU, screenType)
{
    public readonly MissionListData missionList = missionList;
    public readonly bool openPremiumRewards = openPremiumRewards;
}

/// Opens the offer of a ticket, with what it brings at once and what it will bring.
public sealed class SeasonPurchaseData(ShopData shopData, List<LongReward> immediate, List<LongReward> incoming, string locaInput)
    : NavigationLayerData(SceneType.MENU, ScreenType.SEASON_PASS_PURCHASE)
{
    public readonly ShopData shopData = shopData;
    public readonly List<LongReward> immediate = immediate;
    public readonly List<LongReward> incoming = incoming;

    /// What the points of the road are called.
    public readonly string locaInput = locaInput;
}
