namespace Tarnwick.Records;

public enum ShortcutEnum
{
    Achievement,
    Battle,
    Shop,
    Section,
    Event,
}

/// A link to a place where something can be found.
public abstract class IShortcutData : DataAsset
{
    public int requireBattleId = -1;
    public bool battleMustBeCompleted = true;

    public abstract ShortcutEnum ShortcutType { get; }
}

public sealed class AchievementShortcutData : IShortcutData
{
    public int missionId = -1;

    [Key("missions")]
    public MissionListData missionList = null!;

    public override ShortcutEnum ShortcutType => ShortcutEnum.Achievement;

    public void Go() => ContentLinks.OpenMissions(new(missionId, missionList.internalId));
}

/// Offers that contain it.
public sealed class PurchaseShortcutData : IShortcutData
{
    public int menuShopId;

    [Key("offers")]
    public List<ShopData> shopDatas = [];

    public override ShortcutEnum ShortcutType => ShortcutEnum.Shop;
}

public class ShopShortcutData : IShortcutData
{
    [Key("shop")]
    public MenuShopData menuShopData = null!;
    public int tab = -1;
    public ShopSectionData section = null!;
    public bool displayShardOnBanner;

    public override ShortcutEnum ShortcutType => ShortcutEnum.Section;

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

    public override ShortcutEnum ShortcutType => ShortcutEnum.Event;

    public void Go() => ContentLinks.EnterEvent(eventData, requireBattleId);
}
