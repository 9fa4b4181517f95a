using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// What a screen is opened with. It stays in the history as long as one can come back to the screen.
public class NavigationLayerData(SceneType sceneType = SceneType.NOTHING, ScreenType screenType = ScreenType.NOTHING)
{
    public SceneType sceneType = sceneType;
    public ScreenType screenType = screenType;
    public bool isMenu;

    /// Two records of the same screen are the same place, whatever they carry.
    public override bool Equals(object? obj) =>
        obj is NavigationLayerData other && other.sceneType == sceneType && other.screenType == screenType;

    public override int GetHashCode() => System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(this);

    public override string ToString() => $"{sceneType}-{screenType}";
}
