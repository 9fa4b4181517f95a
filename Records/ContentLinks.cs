namespace Tarnwick.Records;

/// The actions of shortcuts. The screens set them.
public static class ContentLinks
{
    public static Action<MissionListData.ForceMission> OpenMissions { get; set; } = _ => { };

    /// The event is null for the ordinary shop.
    public static Action<MenuShopData, MenuShopData.ForceSection, HeroEventData?> OpenShop { get; set; } = (_, _, _) => { };

    /// The number is the battle to go to, or −1.
    public static Action<EventData, int> EnterEvent { get; set; } = (_, _) => { };
}
