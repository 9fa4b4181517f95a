using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A screen: a menu that fills the picture, or a popup above it.
public abstract class NavigationLayer : Component
{
    protected NavigationLayerData? data;

    public NavigationLayerData? Data => data;

    public virtual void Init(NavigationLayerData navigationData) => data = navigationData;

    public abstract void TryForceDelete();

    /// A short word to the player.
    protected static void Notify(string loca, params string[] inputs) => PopupManager.NotifyUserLoca(loca, inputs);
}
