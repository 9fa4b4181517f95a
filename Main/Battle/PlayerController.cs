/*
 * Keeps the positions that one side of a battle leads and answers questions about the units on
 * them. Slots come in through AddSlot, and the queries walk them in that order.
 */
using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// Leads some positions of a battle.
public abstract class Controller : Component
{
    protected readonly List<SlotSelecter> unitSlotList = [];

    public virtual bool IsPlayer() => false;
    public virtual bool IsHuman() => false;

    public IReadOnlyList<SlotSelecter> GetUnitList() => unitSlotList;

    /// <summary>
    /// Adding a slot twice has no effect, so no unit is counted double.
    /// </summary>
    public void AddSlot(SlotSelecter slot)
    {
        if (!unitSlotList.Contains(slot)) unitSlotList.Add(slot);
    }
}

/// One side of a battle: its units act one after the other.
public partial class PlayerController : Controller
{
    public BattleTeamSlot? teamSlot;
    public bool isMyTurn;

    public override bool IsPlayer() => true;

    /// <summary>
    /// An empty position counts as ready.
    /// </summary>
    public bool IsReady() => unitSlotList.TrueForAll(s => s.unitOnSpot?.IsLoaded() != false);

    public bool HasAliveUnit() => unitSlotList.Exists(s => s.unitOnSpot?.IsDead() == false);

    /// <summary>
    /// Goes through the other sides and their positions in order; null if no battle runs or no
    /// enemy lives.
    /// </summary>
    public Unit? GetFirstAliveEnemy()
    {
        foreach (var other in BattleRunner.GetInstance()?.GetPlayers() ?? [])
            if (other != this && other.unitSlotList.Find(s => s.unitOnSpot?.IsDead() == false) is { } slot) return slot.unitOnSpot;
        return null;
    }

    public virtual void OnUnitActionStart(Unit unit) { }

    public virtual void RemoveUnit(Unit unit) { }
}
