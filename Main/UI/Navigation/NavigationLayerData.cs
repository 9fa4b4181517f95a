using Tarnwick.Client;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// The data with which a screen is opened. It stays in the history as long as the player can go back to the screen.
public class NavigationLayerData(
    SceneType sceneType = SceneType.NOTHING,
    ScreenType screenType = ScreenType.NOTHING,
    Whereabouts? within = null
)
{
    public readonly SceneType sceneType = sceneType;
    public ScreenType screenType = screenType;
    public bool isMenu;

    /// For screens of events and castles. Set again when the player comes back to the screen.
    public Whereabouts? within = within;

    /// Compares only the screen, not the other data.
    public override bool Equals(object? obj) =>
        obj is NavigationLayerData other && other.sceneType == sceneType && other.screenType == screenType;

    public override int GetHashCode() => System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(this);

    public override string ToString() => $"{sceneType}-{screenType}";
}
