using Tarnwick.Client;
using Tarnwick.Main.Menus.Home.Map;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Shape = Tarnwick.Engine.Shape;

namespace Tarnwick.Main.Menus.Castle;

/// The castle's floor behind its screen.
public sealed class CastleMapUi : BaseMapUi
{
    public readonly CastleMapView castleMapView;

    public CastleMapUi(MenuCastle menu)
        : base(CastleMapView.Create(menu)) => castleMapView = worldMapTransform.Need<CastleMapView>();

    public MapCamera MapCamera => mapCamera;

    /// The map view builds the floor, not the base class.
    protected override void OnStart() { }

    protected override void OnFrame() { }

    public override void ShowPlayer() => castleMapView.ShowPlayer();

    public void SetCurrentCellView(CastleCellView cell)
    {
        if (castleMapView.CanMoveToCell(cell))
            castleMapView.ShowCell(cell);
        else if (castleMapView.IsBesideTheWay(cell))
            PopupManager.NotifyUserLoca("CASTLE_TOO_FAR");
    }

    public void OnStairsPress()
    {
        if (castleMapView.UserCanInteract)
            castleMapView.OnStairsPress();
    }

    /// Opens the screen anew, with the run's present floor.
    public void OpenAnew()
    {
        var isEvent = UserInfo.Get().CastleHistoryManager.currentCastleType != CastleType.NORMAL;
        Navigation.ForceBackMenuReconstruct(new WithinCastle(isEvent ? ScreenType.HERO_EVENT_MENU : ScreenType.CASTLE));
    }
}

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
