/*
 * Describes links from an item or goal to a place in the game, and follows them through
 * ContentLinks. The base type declares no Go, so a caller must know the concrete kind of link to
 * follow it.
 */
namespace Tarnwick.Records;

/// A link to a place where something can be found.
public abstract class IShortcutData : DataAsset
{
    public int requireBattleId = -1;
    public bool battleMustBeCompleted = true;
}

public sealed class AchievementShortcutData : IShortcutData
{
    public int missionId = -1;

    [Key("missions")]
    public MissionListData missionList = null!;

    public void Go() => ContentLinks.OpenMissions(new(missionId, missionList.internalId));
}

/// Offers that contain it.
public sealed class PurchaseShortcutData : IShortcutData
{
    public int menuShopId;

    [Key("offers")]
    public List<ShopData> shopDatas = [];
}

public class ShopShortcutData : IShortcutData
{
    [Key("shop")]
    public MenuShopData menuShopData = null!;
    public int tab = -1;
    public ShopSectionData section = null!;
    public bool displayShardOnBanner;

    /// <summary>
    /// Passes the section as its internalId, which becomes a list of one. The null means that no
    /// event goes with the shop.
    /// </summary>
    public virtual void Go() => ContentLinks.OpenShop(menuShopData, new(tab, section.internalId), null);
}

public sealed class EventShopShortcut : ShopShortcutData
{
    [Key("event")]
    public HeroEventData eventData = null!;

    public override void Go() => ContentLinks.OpenShop(menuShopData, new(tab, section.internalId), eventData);
}

public sealed class EventShortcutData : IShortcutData
{
    [Key("event")]
    public EventData eventData = null!;

    /// <summary>
    /// The required battle is handed on to EnterEvent, not tested here.
    /// </summary>
    public void Go() => ContentLinks.EnterEvent(eventData, requireBattleId);
}
