using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A menu or a popup.
public abstract class NavigationLayer : Component
{
    protected NavigationLayerData? data;

    public NavigationLayerData? Data => data;

    public virtual void Init(NavigationLayerData navigationData) => data = navigationData;

    /// Shows a short message.
    protected static void Notify(string loca, params string[] inputs) => PopupManager.NotifyUserLoca(loca, inputs);
}
