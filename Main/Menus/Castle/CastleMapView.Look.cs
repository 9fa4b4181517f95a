using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home.Map;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Castle;

/// The hall and its cells, the hero, and clouds at both ends.
public sealed partial class CastleMapView
{
    /// Clouds are darker in here.
    static readonly Color fogShade = Color.Hex("#C9BEE8");

    readonly CastleFloorView castleFloor = Floor().Need<CastleFloorView>();
    readonly SceneObject centerOfMap = new SceneObject("Rooms").At(0, -0.34f, 0);
    readonly SceneObject playerToken = new SceneObject("PlayerToken") { Hero() }.Hidden();
    readonly SceneObject leftCloud = Clouds("LeftClouds", -1);
    readonly SceneObject rightCloud = Clouds("RightClouds", 1);

    /// The camera stays between the two edges.
    readonly SceneObject leftEdge = new("Start") { tag = "MinAnchor" };
    readonly SceneObject rightEdge = new("End") { tag = "MaxAnchor" };

    CastleMapView(MenuCastle menu) => menuCastle = menu;

    public static SceneObject Create(MenuCastle menu)
    {
        var view = new CastleMapView(menu);
        return new("WorldMap", view)
        {
            MapLook.Camera(new CastleMapCamera(menu)),
            view.castleFloor.owner,
            view.centerOfMap,
            view.playerToken,
            view.leftCloud,
            view.rightCloud,
            view.leftEdge,
            view.rightEdge,
        };
    }

    /// The hall of the run's floor. Above the last floor it stays the same.
    static SceneObject Floor()
    {
        var look =
            Run is { } run
            && GameDataManager.Current?.registryCastleData.Find(CastleId) is { floorDatas.Count: > 0 } castle
            && CastleCode.Read(run.castleCode) is { } code
                ? castle.GetFloorData(Math.Min(run.GetFloorId(), FloorsOf(code, castle) - 1)).prefabFloorRef?.Key
                : null;
        return (Template.Find(look ?? "") ?? Template.Find("castle/floor-1")!).Create();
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
