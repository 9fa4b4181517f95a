using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// A place in <see cref="Navigation"/>: the data with which a screen is opened, and opened again after a visit to another scene.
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

    /// The menu or popup that was made last.
    NavigationLayer? made;

    /// The menu or popup, while it exists.
    internal NavigationLayer? Screen
    {
        get => made.IsAlive() ? made : null;
        set => made = value;
    }

    /// The screen may show an old state. It is made anew when the player sees it next, and a popup is closed then.
    internal bool isOutdated;

    /// Whether the player has seen it before.
    internal bool WasOpen => made is not null;

    /// Popups lie on the ground: on a menu, or on a scene without menus.
    internal bool IsGround => isMenu || screenType == ScreenType.NOTHING && !WasOpen;

    /// Messages stay on top when another menu opens.
    internal bool IsMessage => screenType == ScreenType.GENERIC_ERROR_POPUP;

    public bool IsSameScreen(NavigationLayerData other) => other.sceneType == sceneType && other.screenType == screenType;

    public override string ToString() => $"{sceneType}-{screenType}";
}
