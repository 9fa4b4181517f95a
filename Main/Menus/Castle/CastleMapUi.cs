/*
 * Hosts the castle map's stage inside its menu and turns taps on the map into actions on the view.
 * A tap goes from CastleMapCamera to CastleMapUi, which asks CastleMapView whether it is allowed
 * before it passes the cell or the stairs on. OnCreate attaches the stage, and BeforeDestroyed
 * ends its world.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home.Map;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Castle;

/// The castle's floor behind its screen.
public sealed class CastleMapUi : Component
{
    readonly MapStage stage;
    public readonly CastleMapView castleMapView;

    public CastleMapUi(MenuCastle menu)
    {
        stage = new(CastleMapView.Create(menu));
        castleMapView = stage.world.Need<CastleMapView>();
    }

    public MapCamera MapCamera => stage.camera;

    protected override void OnCreate() => owner.Add(stage);

    public void BeforeDestroyed() => stage.world.Destroy();

    public void SetCurrentCellView(CastleCellView cell)
    {
        if (castleMapView.CanMoveToCell(cell))
            castleMapView.ShowCell(cell);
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

public sealed class CastleMapCamera(MenuCastle menu) : MapCamera
{
    /// <summary>
    /// Read from the menu at each use, since the camera is built inside the CastleMapUi
    /// constructor, before the menu can hold the result.
    /// </summary>
    CastleMapUi castleMap => menu.mapUi;

    /// A floor begins at its left end.
    protected override bool IsReversed(int axis) => false;

    protected override void ShowPlayer() => castleMap.castleMapView.ShowPlayer();

    /// <summary>
    /// Stairs count as open in any state. A shape with neither stairs nor cell is closed, because
    /// CanMoveToCell answers false on null.
    /// </summary>
    protected override bool IsOpen(Shape place) =>
        place.Get<CastleCellStairs>() != null || castleMap.castleMapView.CanMoveToCell(place.Get<CastleCellView>());

    protected override void OnPressNode(Shape hit)
    {
        if (hit.Get<CastleCellView>() is { } cell)
            castleMap.SetCurrentCellView(cell);
        else if (hit.Get<CastleCellStairs>() != null)
            castleMap.OnStairsPress();
    }
}
