/*
 * Takes the hero from cell to cell and into battles on the floor that the map has built. ShowCell
 * opens a popup for a tapped cell, and confirming it sends a Move to the server unless the hero
 * already stands at that battle. The local position changes after a successful answer, then
 * FallCells clears the rest of the column; a battle goes on to the team editor. While a blessing
 * is pending, taps on cells lead to its popup instead.
 */
using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Castle;

/// Moving through a floor, cell by cell.
public sealed partial class CastleMapView
{
    /// Seconds between the fall of the last cell and the team editor.
    const float timeBeforeEditTeam = 1;

    readonly MenuSound hopSound = SoundAssets.Sound("hop");
    readonly MenuSound fallSound = SoundAssets.Sound("room-falls", 0.08f);
    readonly MenuSound stairsSound = SoundAssets.Sound("stairs");

    CastleCellView? currentShownCell;
    /// <summary>
    /// Input lock: false while a cell's popup is open, a move is under way or cells fall. OnEnable
    /// sets it to true again when the map is enabled.
    /// </summary>
    bool userCanInteract = true;
    /// <summary>
    /// Set in Build when the run offers blessings, cleared by OnSelectCard.
    /// </summary>
    bool blessingNeedToBeChoose;

    HeroEventData? CurrentHeroEvent => castleData.castleType == CastleType.EVENT ? CurrentEvent as HeroEventData : null;

    static EventData? CurrentEvent => UserInfo.Get().EventHistoryManager.GetCurrentEventData();

    static bool RunGoesOn => History.castles.GetValueOrDefault(CastleId)?.IsActiveAndRunning() == true;

    /// <summary>
    /// False when the player's column holds no cell. Otherwise the first remaining cell of that
    /// column supplies the position to measure from.
    /// </summary>
    bool IsReachable(CastleCellView cell) =>
        FirstOf(playerColumn) is { } here && cell.IsAccessibleFromPosition(playerColumn, currentCellId, here.positionCell);

    /// With an unfinished battle or a blessing to choose, only the player's column can be tapped.
    public bool CanMoveToCell(CastleCellView? cell)
    {
        if (cell == null)
            return false;
        // This answer leaves out the lock and closed rooms, so ShowCell checks them again before
        // it opens anything.
        if (blessingNeedToBeChoose || Run?.IsLastBattleUnfinished() == true)
            return cell.cellColumn == playerColumn;
        return IsReachable(cell)
            && userCanInteract
            && cell.canInteract
            && menuCastle.UserCanInteractWithCastle
            && !cell.cellType.Room.IsClosed;
    }

    public void ShowCell(CastleCellView cell)
    {
        if (
            !userCanInteract
            || !cell.canInteract
            || cell.cellType.Room.IsClosed
            || !menuCastle.UserCanInteractWithCastle
            || Run is not { } run
        )
            return;
        // Which cell was tapped does not matter here: the tap brings the choice back for a player
        // who closed it without choosing.
        if (blessingNeedToBeChoose)
        {
            ChooseBlessingPopup(run.chooseOneBlessingList);
            return;
        }
        NavigationLayerData popup = cell.IsBattle
            ? BattlePopup(run, cell)
            : new CastleCellDetailPopupData(cell.cellType, castleFloor.indexSkinCell, () => MoveToOtherCell(cell));
        (userCanInteract, currentShownCell) = (false, cell);
        Navigation.OpenPopup(popup)?.AddOnCloseCallback(() => userCanInteract = true);
    }

    CastleBattlePopupData BattlePopup(AccountCastle run, CastleCellView cell)
    {
        var type = cell.GetCastleBattleType();
        var loots = castleData.GetLootsOfBattle(floorCastle, type);
        // Without what the heroes and a quick victory add.
        if (CurrentHeroEvent is { } happening)
            loots = [.. happening.Multiply(happening.OnPath(run.difficulty, loots), cell.battlePower, [])];
        // The last argument is true in the player's own column, where a battle may be waiting, and
        // elsewhere if no battle is unfinished and the cell is reachable.
        return new(
            cell.units,
            TeamPower(run),
            cell.battlePower,
            TextProvider.GetText(castleData.GetFloorName(floorCastle)),
            loots,
            type,
            castleFloor.battleBackground,
            OnStartBattle,
            cell.cellColumn == playerColumn || !run.IsLastBattleUnfinished() && IsReachable(cell)
        );
    }

    /// Of the heroes who fight next if the player changes nothing.
    static int TeamPower(AccountCastle run)
    {
        var info = UserInfo.Get();
        var ids = run.GetTeam().ConvertAll(member => member.id);
        // A run without a team falls back on the default team, less the heroes with no health left
        // in this run. Without a default team the list stays empty.
        if (ids.Count == 0)
            ids = info.TeamManager.GetDefaultActiveTeam()?.teamUnitIds.FindAll(id => run.GetUnitHp(id) > 0) ?? [];
        return new EditTeamMenuData(AnyBattle).PowerOf([.. ids.Select(info.UnitManager.GetUnitConfig).OfType<PlayableUnitConfig>()]);
    }

    /// All battles of castles share one record.
    static BattleData AnyBattle => GameDataManager.Current!.GetBattleDataList().Values.First(b => b.mode == BattleModeEnum.CASTLE);

    /// Asks the server for a move. Its answer counts even if the player has left the castle meanwhile.
    void Move(CastleCellView cell, Action<List<Receivable>> moved) =>
        Move(new(floorCastle + 1, cell.idCastleCellView, cell.cellColumn + 1), cell.cellType, cell.IsBattle, moved);

    /// <summary>
    /// The position counts from 1, while floorCastle and the columns count from 0: on floorCastle
    /// 0, cell 2 of column 3 is sent as floor 1, cell 2, column 4. A refusal releases the lock
    /// here; after a success it stays on, and what moved starts has to release it.
    /// </summary>
    void Move(CastlePosition place, CastleCellType type, bool canRetry, Action<List<Receivable>> moved)
    {
        userCanInteract = false;
        Calls.MoveToCell.Send(
            new()
            {
                castleId = CastleId,
                castlePosition = place,
                actionData = new() { actionId = (int)type },
            },
            result =>
            {
                List<Receivable> found = [];
                if (result.Succeeded(out CastleMoveToCellResponse? answer))
                {
                    found = answer.loots?.FindAll(l => l.source == (int)ReceivableSourceEnum.CASTLE_CHEST) ?? [];
                    UserInfo.Get().TakeLoots(answer, found.Count > 0 ? new CastleChestTransactionData(found) : null);
                }
                if (!this.IsAlive())
                    return;
                if (answer != null)
                {
                    moved(found);
                    return;
                }
                TellRefusal(result);
                userCanInteract = true;
            },
            canRetry: canRetry
        );
    }

    void TellRefusal(NetworkResult result)
    {
        if (RunGoesOn)
            result.Tell("CASTLE_ERROR_TITLE");
        else
            menuCastle.ShowPopupReset();
    }

    /// Shows the content of a chest before the hero moves.
    void MoveToOtherCell(CastleCellView cell) => Move(cell, found =>
        {
            var popup =
                found.Count == 0
                    ? null
                    : Navigation.OpenPopup(new ResultRewardsData(ScreenType.SHOP_RESULT_POPUP, found, ReceivableSourceEnum.CASTLE_CHEST));
            // Without chest loot, or if no popup opened, the hero moves at once.
            if (popup == null)
                CallbackOnMove(cell);
            else
                popup.AddOnCloseCallback(() => CallbackOnMove(cell));
        });

    void CallbackOnMove(CastleCellView cell)
    {
        NotificationManager.Post(new Notification(Notification.Type.CASTLE_MOVE), true);
        playerColumn = cell.cellColumn;
        currentCellId = cell.idCastleCellView;
        PutToken(cell, true);
        SoundAssets.Play(cell.cellType.Room.Sound);
        StartRoutine(FallCells(playerColumn, cell.idCastleCellView, null));
        Header.instance?.IncrementCurrencies();
        // Copied first, because castleCells reads the columns lazily and FallCells removes cells
        // from them; a change during the loop would throw.
        foreach (var other in castleCells.ToList())
            other.UpdatePlayerRange(playerColumn, cell.idCastleCellView, castleData.playerPreviewRange, castleData.playerViewRange);
        if (cell.cellType != CastleCellType.FLOOR_END_CHEST)
            return;
        // With a floorCount of 5, floorCastle 3 still gets stairs, while 4 is the last floor and
        // gets the roof.
        if (floorCastle + 1 < floorCount)
            castleCellStairs?.Appear();
        else
        {
            menuCastle.ShowRoof();
            CheckForEndOfEvent();
        }
    }

    public void OnStartBattle()
    {
        if (currentShownCell is not { } cell)
            return;
        // Cleared so that a second call for the same popup does nothing.
        currentShownCell = null;
        // After a defeat the hero stands there already.
        if (Run?.GetCurrentColumn() == cell.cellColumn)
            OpenEditTeam(cell);
        else
            MoveToBattle(cell);
    }

    /// <summary>
    /// The token stays where it is, unlike in CallbackOnMove, since the cell still has to be won.
    /// </summary>
    void MoveToBattle(CastleCellView cell) => Move(cell, _ =>
        {
            playerColumn = cell.cellColumn;
            currentCellId = cell.idCastleCellView;
            StartRoutine(FallCells(playerColumn, cell.idCastleCellView, () => OpenEditTeam(cell)));
        });

    void OpenEditTeam(CastleCellView cell)
    {
        userCanInteract = false;
        if (!RunGoesOn)
        {
            menuCastle.ShowPopupReset();
            return;
        }
        // Enemies keep the health left from the last battle, looked up by their index. If only
        // index 0 has an entry, of 35, the first enemy starts at 35 percent and the second at 100.
        foreach (var (i, enemy) in cell.units.Index())
            enemy.startingHpPercentage = Run!.lastCastleBattle.mapEnemyHp.GetValueOrDefault(i, 100);
        // Copied because the record is shared: the scene and music set below would otherwise stay
        // for the next castle battle.
        var battle = AnyBattle.Copy();
        var room = castleData.GetCastleBattleData(floorCastle, cell.GetCastleBattleType());
        battle.SetEnemies(cell.units);
        battle.SceneAssetRef = room.battleSceneRef;
        battle.music = room.music ?? battle.music;
        Navigation.OpenMenu(new EditTeamMenuData(battle));
    }

    /// Drops the cells that were not chosen, one after the other.
    IEnumerator FallCells(int column, int cellId, Action? then)
    {
        userCanInteract = false;
        var cells = allCells[column];
        // Goes backwards, so that a removal does not shift the entries still to be visited. With
        // cells 1, 2 and 3 and cell 2 chosen, 3 goes first, then 1, and FirstOf finds just cell 2
        // from then on.
        for (var i = cells.Count - 1; i >= 0; i--)
        {
            var cell = cells[i];
            if (cell?.idCastleCellView == cellId)
                continue;
            cells.RemoveAt(i);
            if (cell == null)
                continue;
            cell.SetAnimCellFall();
            SoundManager.instance.PlayMenuSound(fallSound);
            // OnEnable destroys these later, so the fall is not cut off here.
            fallenCells.Add(cell);
            yield return Wait.Seconds(Dice.Any.Between(0, 0.3f));
        }
        if (then != null)
        {
            yield return Wait.Seconds(timeBeforeEditTeam);
            // Released before the callback runs, because OpenEditTeam takes the lock again and
            // must have the last word.
            userCanInteract = true;
            then();
            yield break;
        }
        AppearHandOnNextCells(Column(column + 1));
        userCanInteract = true;
    }

    /// Waits until the screen is visible.
    IEnumerator OfferBlessings(AccountCastle run)
    {
        while (SceneFieldManager.IsSceneLoading || SceneFieldManager.instance.IsFadingInOrActive || !menuCastle.IsReadyForDisplay)
            yield return null;
        // The player may have chosen, left or opened a popup during the wait. If nothing opens
        // now, a tap in the player's column still leads to the choice through ShowCell.
        if (blessingNeedToBeChoose && Navigation.CurrentMenu == menuCastle && !Navigation.IsPopupActive)
            ChooseBlessingPopup(run.chooseOneBlessingList);
    }

    void ChooseBlessingPopup(List<int> offered) =>
        Navigation
            .OpenPopup(new CastleChooseBlessingLayerData(CastleId, [.. offered], OnSelectCard))
            ?.AddOnCloseCallback(() =>
            {
                // Tells a choice from a dismissal: OnSelectCard has cleared the flag if a card was
                // taken, otherwise the effect is left out.
                if (!blessingNeedToBeChoose)
                    menuCastle.AppearBlessingFx();
            });

    /// The hero moves into the won cell once a blessing is chosen.
    void OnSelectCard()
    {
        blessingNeedToBeChoose = false;
        if (FirstOf(playerColumn) is not { } here)
            return;
        // Needed before the hands appear, as they are chosen by what is accessible from
        // currentCellId.
        currentCellId = here.idCastleCellView;
        AppearHandOnNextCells(Column(playerColumn + 1));
        PutToken(here, true);
        here.Completed();
        NotificationManager.Post(new Notification(Notification.Type.CASTLE_MOVE), true);
        foreach (var other in castleCells.ToList())
            other.UpdatePlayerRange(playerColumn, here.idCastleCellView, castleData.playerPreviewRange, castleData.playerViewRange);
    }

    public void OnStairsPress()
    {
        SoundManager.instance.PlayMenuSound(stairsSound);
        // Adding 2 gives the next floor counted from 1: from floorCastle 0 the hero enters floor 2
        // at cell 1, column 1. floorCastle itself is left alone, since OpenAnew rebuilds the
        // screen and Build reads the floor from the run.
        Move(new(floorCastle + 2, 1, 1), CastleCellType.START_NODE, canRetry: true, _ =>
        {
            UserGeneratedContentHelper.SetDirty(UGCDataDirty.Progress);
            menuCastle.mapUi.OpenAnew();
        });
    }

    /// A newcomer's event ends when its castle is completed and all rewards are claimed.
    void EndNewcomersEvent()
    {
        if (castleData.castleType == CastleType.EVENT)
            UserInfo.Get().EventHistoryManager.TryEndEvent();
    }

    /// Tells that the last floor of an event's castle is completed.
    void CheckForEndOfEvent()
    {
        // Without a current event nothing happens, not even the attempt to end it. The event is
        // held in a local, so the popup can still name it after EndNewcomersEvent.
        if (castleData.castleType != CastleType.EVENT || CurrentEvent is not { } current)
            return;
        EndNewcomersEvent();
        Delay(
            () =>
                GenericErrorPopup
                    .ShowError(
                        new("EVENT_HERO_END_POPUP_TITLE", TextProvider.GetText(current.EventName)),
                        "EVENT_HERO_END_POPUP_DESC",
                        true,
                        null
                    )
                    ?.SetCanClickToClose(false),
            0
        );
    }
}
