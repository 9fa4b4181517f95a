using System.Numerics;
using System.Text;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Home.Map;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Castle;

/// The present floor of the run, with its cells in columns. This part builds them.
public sealed partial class CastleMapView : Component
{
    /// From cell to cell in a row.
    const float distanceForEachColumn = 1.96f;

    /// Half the distance of two cells in a column, so that neighbours of the next column touch along an edge.
    const float distanceForEachRow = 0.98f;

    /// Wide windows show more of the hall.
    static float distanceOfCloud => 1 + Math.Max(0, Screen.Size.X / Screen.Size.Y - 16 / 9f) * 2.8f;

    /// The boss cell is larger.
    const float lastCellSizeCoef = 1.2f;

    /// A floor is raised until no cell lies lower.
    const float lowestRoom = -2.85f;

    /// Floors are not raised by more than this.
    const float mostLift = 0.65f;

    /// By `CastleFloorView.indexSkinCell`.
    static readonly string[] patternCellsName = ["1", "2"];

    /// The screen around the map.
    readonly MenuCastle menuCastle;
    CastleCellStairs? castleCellStairs;

    /// The visible cells by column. Holes are null.
    readonly List<List<CastleCellView?>> allCells = [];
    readonly List<CastleCellView> fallenCells = [];
    SceneObject? haloInstance;
    float floorStart;
    float floorEnd;
    int floorCastle;
    int playerColumn;
    int currentCellId;
    bool isPlayerOutOfBound;
    int floorCount;

    static CastleHistoryManager History => UserInfo.Get().CastleHistoryManager;
    static int CastleId => History.currentCastleId;
    static AccountCastle? Run => History.GetAccountCastle(CastleId);
    static CastleData castleData => GameDataManager.Current!.registryCastleData.Find(CastleId)!;

    public bool IsReady { get; private set; }
    public bool UserCanInteract => userCanInteract;

    IEnumerable<CastleCellView> castleCells => allCells.SelectMany(c => c).OfType<CastleCellView>();

    protected override void OnStart() => Build();

    /// Removes the cells that have fallen.
    protected override void OnEnable()
    {
        foreach (var fallen in fallenCells)
            fallen.owner.Destroy();
        fallenCells.Clear();
        userCanInteract = true;
    }

    void Build()
    {
        if (
            Run is not { } run
            || GameDataManager.Current?.registryCastleData.Find(CastleId) is not { floorDatas.Count: > 0 } castle
            || CastleCode.Read(run.castleCode) is not { } code
        )
        {
            // The screen tells what is wrong and leads home.
            IsReady = true;
            return;
        }
        (floorCastle, currentCellId) = (run.GetFloorId(), run.currentPosition.cell);
        floorCount = FloorsOf(code, castle);
        isPlayerOutOfBound = floorCastle >= floorCount;
        floorCastle = Math.Min(floorCastle, floorCount - 1);
        ReadFloor(run, code);
        SetupCam(run);
        IsReady = true;
        NotificationManager.Post(new Notification(Notification.Type.CASTLE_MOVE), true);
        blessingNeedToBeChoose = run.chooseOneBlessingList.Count > 0;
        if (blessingNeedToBeChoose && run.IsActiveAndRunning())
            StartRoutine(OfferBlessings(run));
        if (isPlayerOutOfBound)
            CheckForEndOfEvent();
    }

    /// The published castle may have got more floors since the run began.
    static int FloorsOf(CastleCode code, CastleData castle) => Math.Min(code.FloorCount, castle.GetFloorCount());

    void ReadFloor(AccountCastle run, CastleCode code)
    {
        var columns = code.ColumnsOf(floorCastle);
        playerColumn = isPlayerOutOfBound ? columns - 1 : run.GetCurrentColumn();
        var beyondBoss = distanceForEachColumn * (2 * (lastCellSizeCoef - 1) - 0.5f);
        var length = distanceForEachColumn * columns + beyondBoss;
        // The floor is centred in the hall.
        var start = (distanceForEachColumn - length) / 2;
        centerOfMap.position = centerOfMap.position with { X = start };
        leftCloud.position = leftCloud.position with { X = start - distanceOfCloud - distanceForEachColumn };
        rightCloud.position = rightCloud.position with { X = start + distanceForEachColumn * columns + distanceOfCloud };
        // The camera can show the whole first cell and the stairs.
        (floorStart, floorEnd) = (start - 1.2f * distanceForEachColumn, start + length + distanceForEachColumn);
        for (var column = 0; column < columns - 1; column++)
        {
            allCells.Add([]);
            ReadColumn(run, code, column);
            CheckBattleCells(run, column);
        }
        LiftFloor();
        if (code.CellAt(floorCastle, columns - 1, 0) != CastleCellType.FLOOR_END_CHEST)
            return;
        allCells.Add([]);
        CreateCellView(
            run,
            CastleCellType.FLOOR_END_CHEST,
            columns - 1,
            1,
            0.5f,
            new(distanceForEachColumn * (columns - 1) + beyondBoss, distanceForEachRow)
        );
        var stairs = castleFloor.stairs();
        centerOfMap.Add(stairs);
        stairs.localPosition = new(length, distanceForEachRow, distanceForEachRow);
        stairs.Active = false;
        castleCellStairs = stairs.Need<CastleCellStairs>();
    }

    /// Moves floors up whose lowest cells would leave the screen.
    void LiftFloor()
    {
        var lowest = castleCells.Select(c => c.owner.position.Y).DefaultIfEmpty().Min();
        centerOfMap.position += new Vector3(0, Math.Clamp(lowestRoom - lowest, 0, mostLift), 0);
    }

    void ReadColumn(AccountCastle run, CastleCode code, int column)
    {
        var count = code.CellsIn(floorCastle, column);
        for (var id = 1; id <= count; id++)
        {
            if (code.CellAt(floorCastle, column, id - 1) is not { } type || !CanDisplayCell(run, column, id))
                continue;
            var isMiddle = count % 2 == 1 && id == (count + 1) / 2;
            var height = isMiddle
                ? 0
                : (column % 2 == 1 ? distanceForEachRow : 0) + 2 * distanceForEachRow * (id - 1) - 2 * distanceForEachRow * (count / 2);
            var isBoss = isMiddle && type == CastleCellType.BOSS_BATTLE;
            var beside = isBoss ? distanceForEachColumn * (lastCellSizeCoef - 1 - 0.25f) : 0;
            var cell = CreateCellView(
                run,
                type,
                column,
                id,
                code.HeightOf(floorCastle, column, id - 1),
                new(distanceForEachColumn * column + beside, height)
            );
            if (!isBoss)
                continue;
            cell!.owner.localScale = new(lastCellSizeCoef);
            cell.SetScaleBattlePowerContent(lastCellSizeCoef);
        }
    }

    /// Behind the player only the cells of the way are shown.
    bool CanDisplayCell(AccountCastle run, int column, int id)
    {
        if (run.ContainThisCell(run.GetColumnCompletedCountInPreviousFloors() + column, id) || isPlayerOutOfBound)
            return true;
        return column == playerColumn ? id == currentCellId : column > playerColumn;
    }

    CastleCellView? CreateCellView(AccountCastle run, CastleCellType type, int column, int id, float position, Vector2 place)
    {
        if (type == CastleCellType.EMPTY)
        {
            allCells[column].Add(null);
            return null;
        }
        var room = castleFloor.cell();
        room.name = $"Room {column + 1}-{id}";
        centerOfMap.Add(room);
        // Higher cells are farther back.
        room.localPosition = new(place, place.Y);
        var cell = room.Need<CastleCellView>();
        cell.idCastleCellView = id;
        cell.Init(
            type,
            patternCellsName[Math.Min(castleFloor.indexSkinCell, patternCellsName.Length - 1)],
            column,
            position,
            column - playerColumn + (run.IsLastBattleUnfinished() ? 1 : 0),
            castleData.playerPreviewRange,
            castleData.playerViewRange
        );
        cell.LightCandle(column < playerColumn);
        allCells[column].Add(cell);
        return cell;
    }

    void CheckBattleCells(AccountCastle run, int column)
    {
        foreach (var cell in allCells[column].OfType<CastleCellView>())
        {
            cell.seed = CastleEnemies.SeedOf(run.castleSeed, floorCastle, column, cell.idCastleCellView);
            var (units, target, power) = CastleEnemies.Of(
                castleData,
                cell.cellType,
                cell.seed,
                floorCastle,
                run.GetColumnCompletedCountInPreviousFloors(),
                column,
                run.playerPowerAtStart
            );
            if (units.Count == 0)
                continue;
            cell.SetEnemies(units, power);
            var line = new StringBuilder($"[CASTLE][{cell.cellType}]Battle power:{target} reach on {power}\n");
            foreach (var unit in units)
                line.Append($"Unit {unit.unitData!.nameLoca} with level:{unit.level} and star:{unit.star} ")
                    .Append($"with a rarity:{unit.unitData.rarity}\n");
            Log.Info(line.ToString());
        }
    }

    List<CastleCellView?>? Column(int column) => column >= 0 && column < allCells.Count ? allCells[column] : null;

    CastleCellView? FirstOf(int column) => Column(column)?.OfType<CastleCellView>().FirstOrDefault();

    /// The hero stands one column back while a battle is unfinished or a blessing must be chosen.
    void SetupCam(AccountCastle run)
    {
        var mustChoose = run.chooseOneBlessingList.Count > 0;
        var isBefore = mustChoose || run.IsLastBattleUnfinished() || isPlayerOutOfBound;
        if (FirstOf(isBefore ? Math.Max(playerColumn - 1, 0) : playerColumn) is { } here)
            PutToken(here, false);
        if (mustChoose)
            FirstOf(playerColumn)?.ChestAvailable();
        AppearHandOnNextCells(Column(isBefore ? playerColumn : playerColumn + 1), mustChoose);
        if (allCells.Count == playerColumn + 1 && !mustChoose)
            ShowWayOut();
        playerToken.Active = true;
        ShowPlayer();
    }

    /// Centres the hero, or the floor if all of it fits. Also called when the window's size changes.
    public void ShowPlayer()
    {
        var camera = menuCastle.mapUi.MapCamera;
        var half = camera.GetViewWidth() / 2;
        // The buttons do not cover the boss, and the player can drag the end of the floor out from under them.
        var tiles = floorEnd > half ? menuCastle.TilesWidth : 0;
        leftEdge.position = new(Math.Min(floorStart, -half) + tiles / 2, 0, 0);
        rightEdge.position = new(Math.Max(floorEnd, half) + tiles, 0, 0);
        camera.RegionListChanged();
        camera.SnapTo(new Vector2(playerToken.position.X, camera.owner.position.Y));
    }

    /// Shows the stairs, or on the last floor its end.
    void ShowWayOut()
    {
        if (floorCastle + 1 < floorCount)
            castleCellStairs?.Appear();
        else
        {
            menuCastle.ShowRoof();
            EndNewcomersEvent();
        }
    }

    /// Puts the hero into a cell, with or without an animation.
    void PutToken(CastleCellView cell, bool hops)
    {
        haloInstance?.Destroy();
        var halo = cell.haloChildTransform;
        halo.Add(haloInstance = new("Halo", new PieceRenderer("turn-ring", 78)));
        var place = halo.position - new Vector3(0, 0, 0.1f);
        foreach (var room in castleCells)
            room.LightCandle(room != cell && room.state == CastleCellView.State.COMPLETED);
        if (!hops)
        {
            playerToken.position = place;
            return;
        }
        playerToken.position = playerToken.position with { Z = place.Z };
        SoundManager.instance.PlayMenuSound(hopSound);
        Tween.Jump(this, playerToken, new(place.X, place.Y), 0.5f, 1, 0.35f);
        menuCastle.mapUi.MapCamera.ScrollTo(new Vector2(place.X, 0));
    }

    /// Shows a hand at each cell that can be entered.
    void AppearHandOnNextCells(List<CastleCellView?>? cells, bool ignoreAccessibility = false)
    {
        if (FirstOf(playerColumn) is not { } here)
            return;
        foreach (var cell in cells?.OfType<CastleCellView>() ?? [])
            if (
                ignoreAccessibility
                || cell.IsAccessibleFromPosition(playerColumn, currentCellId, here.positionCell)
                    && !cell.cellType.Room.IsClosed
                    && menuCastle.UserCanInteractWithCastle
            )
                cell.AppearHand();
    }

    /// No cell can be entered any more.
    public void DisappearHands()
    {
        foreach (var cell in castleCells)
            cell.DisappearHand();
    }

    /// The castle's name and the number of the floor.
    public static string GetHeaderTitle() =>
        GameDataManager.Current?.registryCastleData.Find(CastleId) is { floorDatas.Count: > 0 } castle && Run is { } run
            ? $"{TextProvider.GetText(castle.castleName)}\n<size=60%>{TextProvider.GetText(castle.GetFloorName(run.GetFloorId()))}/{castle.GetFloorCount()}</size>"
            : "";
}
