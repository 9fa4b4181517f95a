using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// One side of a battle. It creates its team in the simulation and on the field, and lets its units act one after the other. Its files:
/// set-up (this one), team, turn.
public partial class PlayerController(SideOfBattle side) : Controller
{
    protected readonly BattleSceneManager battleSceneManager = side.Scene;
    protected readonly BattleLib.Player battleLibPlayer = side.Player;
    public readonly BattleRunner battleRunner = side.Battle;
    public readonly BattleTeamSlot teamSlot = side.Places;
    public bool isMyTurn;

    protected int currentUnitIndex;

    /// The position at which the search for a unit begins in the side's next turn.
    protected int unitIndexToStart;

    /// No unit acts while a script is running.
    protected bool waitUntilEndOfScriptAction;

    public Unit? SelectedUnit { get; private set; }

    public event Action? OnUnitActionStartEvent;

    /// Creates the positions. Call this when the side has been added to the scene.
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

    /// Called when the battle is restarted.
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

    /// Only the player's side has one.
    public virtual Hud? GetHud() => null;

    public int CurrentUnitIndex => currentUnitIndex;

    public void SetWaitUntilEndOfScriptAction(bool value) => waitUntilEndOfScriptAction = value;

    static bool Stands(SlotSelecter slot) => slot.unitOnSpot.IsAlive() && !slot.unitOnSpot.IsDead();

    /// All figures and effects have been loaded.
    public bool IsReady() => unitSlotList.TrueForAll(s => !s.unitOnSpot.IsAlive() || s.unitOnSpot.IsLoaded());

    public bool HasAliveUnit() => unitSlotList.Exists(Stands);

    public int GetAliveUnitsCount() => unitSlotList.Count(Stands);

    public bool IsUnitAlive(int unit) => unit >= 0 && unit < unitSlotList.Count && Stands(unitSlotList[unit]);

    public bool IsActionRunning() => SelectedUnit.IsAlive() && SelectedUnit.IsActionRunning();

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
