using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.Menus.Home.Map;

/// A screen with a map over which lessons can lead the player's eye.
public interface IMapScreen
{
    BaseMapUi Map { get; }
}

/// Moves the view to a share of the map, from 0 at its left edge to 1, or to an object on it: at once, or visibly.
public static class MapSteering
{
    extension(IMapScreen screen)
    {
        public void SnapMapTo(float percentage) => screen.Map.SnapTo(percentage);

        public void SnapMapTo(string name)
        {
            if (World.Find(name) is { position: var place })
                screen.Map.SnapTo(new Vector2(place.X, place.Y));
        }

        public void SnapMapLeft() => screen.SnapMapTo(0);

        public void SnapMapRight() => screen.SnapMapTo(1);

        public void ScrollMapTo(float percentage) => screen.Map.ScrollTo(percentage);

        public void ScrollMapTo(string name)
        {
            if (World.Find(name) is { position: var place })
                screen.Map.ScrollTo(new Vector2(place.X, place.Y));
        }

        public void ScrollMapLeft() => screen.ScrollMapTo(0);

        public void ScrollMapRight() => screen.ScrollMapTo(1);
    }
}
