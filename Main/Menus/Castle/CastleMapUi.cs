using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home.Map;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Shape = Tarnwick.Engine.Shape;

namespace Tarnwick.Main.Menus.Castle;

/// The castle's floor behind its screen.
public sealed class CastleMapUi : BaseMapUi
{
    public readonly CastleMapView castleMapView;

    public CastleMapUi()
        : base(CastleLook.World()) => castleMapView = worldMapTransform.Need<CastleMapView>();

    public MapCamera MapCamera => mapCamera;

    protected override void OnCreate()
    {
        base.OnCreate();
        castleMapView.menuCastle = Get<MenuCastle>()!;
    }

    /// The map view builds the floor, not the base class.
    protected override void OnStart() { }

    protected override void OnFrame() { }

    public override void ShowPlayer() => castleMapView.ShowPlayer();

    public void SetCurrentCellView(CastleCellView cell)
    {
        if (castleMapView.CanMoveToCell(cell))
            castleMapView.ShowCell(cell);
    }

    public void OnStairsPress()
    {
        if (!castleMapView.UserCanInteract)
            return;
        castleMapView.OnStairsPress();
        OpenAnew();
    }

    /// Opens the screen anew, with the run's present floor.
    public void OpenAnew()
    {
        var scenes = SceneFieldManager.instance!;
        var isEvent = UserInfo.Get().CastleHistoryManager.currentCastleType != CastleType.NORMAL;
        MenuManager.instance!.PopMenu();
        scenes.ForceRemoveNavigationData();
        MenuLoader.instance!.OpenMenu(new WithinCastle(isEvent ? ScreenType.HERO_EVENT_MENU : ScreenType.CASTLE));
    }
}

/// Opens the castle from within, without the sound of its door.
public sealed class WithinCastle(ScreenType screen) : NavigationLayerData(SceneType.MENU, screen);

public sealed class CastleMapCamera : MapCamera
{
    CastleMapUi? castleMap;

    public override void SetMapUi(BaseMapUi map)
    {
        base.SetMapUi(map);
        castleMap = map as CastleMapUi;
    }

    protected override void OnPressNode(Shape hit)
    {
        if (hit.Get<CastleCellView>() is { } cell)
            castleMap?.SetCurrentCellView(cell);
        else if (hit.Get<CastleCellStairs>() != null)
            castleMap?.OnStairsPress();
    }
}

static class CastleLook
{
    /// Clouds are darker in here.
    static readonly Color fogShade = Color.Hex("#C9BEE8");

    /// What every floor has: the camera, the hero, and clouds at both ends.
    public static SceneObject World()
    {
        SceneObject rooms = new SceneObject("Rooms").At(0, -0.34f, 0),
            token = new SceneObject("PlayerToken") { Hero() }.Hidden(),
            left = Clouds("LeftClouds", -1),
            right = Clouds("RightClouds", 1),
            start = new("Start") { tag = "MinAnchor" },
            end = new("End") { tag = "MaxAnchor" };
        return new(
            "WorldMap",
            new CastleMapView
            {
                centerOfMap = rooms,
                playerToken = token,
                leftCloud = left,
                rightCloud = right,
                leftEdge = start,
                rightEdge = end,
            }
        )
        {
            MapLook.Camera(new CastleMapCamera()),
            rooms,
            token,
            left,
            right,
            start,
            end,
        };
    }

    /// The first hero of the team.
    static SceneObject Hero()
    {
        var info = UserInfo.Get();
        var id = info.CastleHistoryManager.GetAccountCastle(info.CastleHistoryManager.currentCastleId)?.team.FirstOrDefault()?.id
            ?? info.TeamManager.teams.FirstOrDefault()?.teamUnitIds.FirstOrDefault();
        var hero = (id is { } known ? info.UnitManager.GetUnitConfig(known) : null) ?? info.UnitManager.GetUnitList().FirstOrDefault();
        var figure = new LoadedSkeleton(hero?.unitData?.prefabAssetReference?.Key ?? "figures/wren");
        figure.Play("Idle", true);
        return new("Hero", new SkeletonRenderer(), figure) { localScale = new(0.52f), localPosition = new(0, -0.2f, 0) };
    }

    /// A bank as wide as the widest window needs, thin at its rim.
    static SceneObject Clouds(string name, int side)
    {
        var bank = new SceneObject(name).At(0, 0, 50);
        // The rim lies over the first and the last room.
        var rim = side < 0 ? 2.1f : -1.6f;
        for (var column = 0; column < 7; column++)
        for (var row = 0; row < 9; row++)
        {
            var isBack = column == 0;
            bank.Add(
                new SceneObject("Cloud", new PieceRenderer(isBack ? "fog-back" : "fog-front") { color = fogShade })
                {
                    localScale = new((row + column) % 2 == 0 ? 1 : -1, 1),
                }.At(
                    rim + side * (column * 1.5f + (row * 53 % 80 / 100f)),
                    4 - row + column % 2 * 0.4f,
                    (isBack ? 1 : 0) + row * -0.01f + column * -0.1f
                )
            );
        }
        return bank;
    }
}
