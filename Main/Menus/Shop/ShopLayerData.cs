using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Shop;

/// Opens a screen about one offer.
public class ShopLayerData(ShopData shopData, SceneType sceneType, ScreenType screenType) : NavigationLayerData(sceneType, screenType)
{
    public readonly ShopData shopData = shopData;
}
