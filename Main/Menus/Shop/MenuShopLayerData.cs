using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Shop;

/// A shop and the section at which it opens; by default its own. An empty title stands for the market's.
public class MenuShopLayerData(MenuShopData data, MenuShopData.ForceSection? overrideSection = null, string title = "")
    : NavigationLayerData(SceneType.MENU, ScreenType.SHOP)
{
    public readonly MenuShopData data = data;
    public readonly MenuShopData.ForceSection? overrideSection = overrideSection;
    public readonly string title = title;
}

/// The shop of an event.
public sealed class EventMenuShopLayerData(
    MenuShopData data,
    MenuShopData.ForceSection? overrideSection,
    EventData eventData,
    string title = ""
) : MenuShopLayerData(data, overrideSection, title)
{
    public readonly EventData eventData = eventData;
}
