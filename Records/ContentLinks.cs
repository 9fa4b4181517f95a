namespace Tarnwick.Records;

/// Where shortcuts lead. The screens set these.
public static class ContentLinks
{
    public static Action<MissionListData.ForceMission> OpenMissions { get; set; } = _ => { };

    /// The event is none for the ordinary shop.
    public static Action<MenuShopData, MenuShopData.ForceSection, HeroEventData?> OpenShop { get; set; } = (_, _, _) => { };

    /// With the battle to go to, or −1.
    public static Action<EventData, int> EnterEvent { get; set; } = (_, _) => { };
}
