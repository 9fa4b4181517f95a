using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// One side of a battle. It builds its team in the simulation and on the field, and lets its units act one after the other.
/// Its files: who it is (this one), its team, its turn.
public partial class PlayerController(SideOfBattle side) : Controller
{
    protected readonly BattleSceneManager battleSceneManager = side.Scene;
    protected readonly BattleLib.Player battleLibPlayer = side.Player;
    public readonly BattleRunner battleRunner = side.Battle;
    public readonly BattleTeamSlot teamSlot = side.Places;
    public bool isMyTurn;

    protected int currentUnitIndex;

    /// The position at which the side's next turn begins to search for a unit.
    protected int unitIndexToStart;

    /// A script has the word: nobody acts.
    protected bool waitUntilEndOfScriptAction;

    public Unit? SelectedUnit { get; private set; }

    public event Action? OnUnitActionStartEvent;

    public override bool IsPlayer() => true;

    /// Builds the positions. To be called when the side stands in the scene.
    public virtual void Init()
    {
        battleLibPlayer.clientRef = this;
        CreateSlots();
        battleRunner.OnBattleStartEvent += OnBattleStartEvent;
        battleRunner.OnNewTurnEvent += OnNewTurnEvent;
        battleRunner.OnEndTurnEvent += OnEndTurnEvent;
        battleRunner.OnUnitActionFinishedEvent += OnUnitActionFinishedEvent;
        battleRunner.OnTurnIntroFinishedEvent += OnTurnIntroFinished;
    }

    /// For the same battle once more.
    public virtual void Restart()
    {
        StopRoutines();
        isMyTurn = false;
        waitUntilEndOfScriptAction = false;
        SelectedUnit = null;
        currentUnitIndex = 0;
        unitIndexToStart = 0;
        battleLibPlayer.Restart();
        foreach (var slot in unitSlotList)
            slot.Restart();
    }

    public virtual BattleLib.Player GetBattleLibPlayer() => battleLibPlayer;

    public int GetSlotIndex(SlotSelecter slot) => unitSlotList.IndexOf(slot);

    public int CurrentUnitIndex => currentUnitIndex;

    public void SetWaitUntilEndOfScriptAction(bool value) => waitUntilEndOfScriptAction = value;

    static bool Stands(SlotSelecter slot) => slot.unitOnSpot.IsAlive() && !slot.unitOnSpot.IsDead();

    /// Everybody's look and effects are there.
    public bool IsReady() => unitSlotList.TrueForAll(s => !s.unitOnSpot.IsAlive() || s.unitOnSpot.IsLoaded());

    public bool HasAliveUnit() => unitSlotList.Exists(Stands);

    public int GetAliveUnitsCount() => unitSlotList.Count(Stands);

    public bool IsUnitAlive(int unit) => unit >= 0 && unit < unitSlotList.Count && Stands(unitSlotList[unit]);

    public bool IsActionRunning() => SelectedUnit.IsAlive() && SelectedUnit.IsActionRunning();

    /// Neither on its way nor waiting for anything: it may be told what to do.
    protected static bool IsFree(Unit unit) =>
        !unit.HasPlayed()
        && unit.IsIdle()
        && !unit.IsActionRunning()
        && !unit.IsActionStart()
        && !unit.IsWaitingForResurrect()
        && !unit.UnitIsPlaying();

    public Unit? GetFirstAliveEnemy()
    {
        foreach (var other in battleRunner.GetPlayers())
            if (other != this && other.unitSlotList.Find(Stands) is { } slot)
                return slot.unitOnSpot;
        return null;
    }

    public void RecordUnitAction(SlotSelecter? unit, int action, SlotSelecter? target) =>
        battleRunner.RecordCurrentPlayerUnitAction(unit, action, target);

    protected override void OnDestroy()
    {
        foreach (var config in configsToUnload)
            config.UnloadPreloadedFx();
        foreach (var mind in AIsToUnload)
            mind.UnloadPreloadedContent();
    }
}
