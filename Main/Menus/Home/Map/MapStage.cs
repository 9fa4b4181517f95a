using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Home.Map;

/// The part of a map that lies in the world, behind the screen that carries this component. It is there while the screen is shown.
public sealed class MapStage(SceneObject world) : Component
{
    public readonly SceneObject world = world;
    public readonly MapCamera camera = world.GetBelow<MapCamera>(true)!;

    readonly HashSet<Shape> reached = [];

    protected override void OnCreate() => MenuManager.instance!.worldTransform!.Add(world);

    /// For players with a keyboard.
    void FindPlaces()
    {
        reached.RemoveWhere(static p => !p.IsAlive());
        foreach (var place in world.GetAllBelow<Shape>())
            if (reached.Add(place))
                owner.Add(
                    new SceneObject("Place", new RectTransform { anchorMin = default, anchorMax = default }, new MapPlace(camera, place))
                );
    }

    protected override void OnEnable()
    {
        Focus.Searching += FindPlaces;
        world.Active = true;
        SwitchMainCamera();
    }

    protected override void OnDisable()
    {
        Focus.Searching -= FindPlaces;
        world.Active = false;
        SwitchMainCamera();
    }

    /// The map's camera draws the world while a map is shown, so the scene's main camera is off.
    static void SwitchMainCamera()
    {
        if (MenuManager.instance?.MainCamera is { } main && main.IsAlive())
            main.owner.Active = World.First<MapStage>() == null;
    }

    protected override void OnDestroy() => world.Destroy();
}
