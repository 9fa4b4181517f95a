using System.Collections;
using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// The turn of a side: its units act in order of their positions, until all have played or no enemy is alive.
public partial class PlayerController
{
    const float slowestToWake = 0.75f;

    public virtual void OnBattleStartEvent() { }

    public virtual void OnEndTurnEvent(PlayerController side) { }

    public virtual void OnNewTurnEvent(PlayerController side)
    {
        isMyTurn = side == this;
        foreach (var slot in unitSlotList)
        {
            if (!slot.unitOnSpot.IsAlive())
                continue;
            slot.unitOnSpot.currentUnitVisual?.UpdateUnitColor(!isMyTurn);
            if (isMyTurn)
                StartRoutine(Wake(slot.unitOnSpot));
        }
        (currentUnitIndex, unitIndexToStart) = (unitIndexToStart, 0);
    }

    /// The units start with different delays.
    static IEnumerator Wake(Unit unit)
    {
        yield return Wait.Seconds(Dice.Any.Share() * slowestToWake);
        if (unit.IsAlive())
            unit.PlayerTurnStart();
    }

    public virtual void OnTurnIntroFinished()
    {
        if (isMyTurn)
            CheckEndTurnOrSelectNextUnit();
    }

    public void CheckEndTurnOrSelectNextUnit()
    {
        var (next, index) = GetNextUnit(currentUnitIndex);
        if (next == null || GetFirstAliveEnemy() == null)
        {
            StartRoutine(battleRunner.EndTurn(this));
            return;
        }
        (SelectedUnit, currentUnitIndex) = (next, index);
        next.UnitTurnStart();
        next.Select();
        OnUnitActionStart(next);
    }

    /// Searches from this position on, including it.
    public (Unit? Unit, int Index) GetNextUnit(int currentId)
    {
        for (var i = 0; i < unitSlotList.Count; i++)
        {
            var index = (currentId + i) % unitSlotList.Count;
            if (unitSlotList[index].unitOnSpot is { } unit && unit.IsAlive() && !unit.IsDead() && !unit.HasPlayed())
                return (unit, index);
        }
        return (null, -1);
    }

    /// Called after each action, even if the unit can act again.
    public virtual void OnUnitActionStart(Unit unit) => RaiseUnitActionStart();

    protected void RaiseUnitActionStart() => OnUnitActionStartEvent?.Invoke();

    public virtual void OnUnitActionFinishedEvent(Unit unit)
    {
        if (!isMyTurn)
            return;
        if (SelectedUnit.IsAlive())
            SelectedUnit.UnSelect();
        SelectedUnit = null;
        CheckEndTurnOrSelectNextUnit();
    }

    /// Lets another unit act first. This one acts later in the same turn.
    public virtual void SkipCurrentUnit()
    {
        if (!SelectedUnit.IsAlive() || SelectedUnit.Activity != UnitActivity.Waiting)
            return;
        SelectedUnit.UnitTurnSkip();
        SelectedUnit = null;
        currentUnitIndex++;
        CheckEndTurnOrSelectNextUnit();
    }

    public void ChangeFirstUnit() => unitIndexToStart++;
}
