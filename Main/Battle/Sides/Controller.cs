using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// Leads some positions of a battle.
public abstract class Controller : Component
{
    protected readonly List<SlotSelecter> unitSlotList = [];

    public virtual bool IsPlayer() => false;

    public virtual bool IsHuman() => false;

    public IReadOnlyList<SlotSelecter> GetUnitList() => unitSlotList;

    public void AddSlot(SlotSelecter slot)
    {
        if (!unitSlotList.Contains(slot))
            unitSlotList.Add(slot);
    }

    /// Nobody moves any more.
    public bool IsReadyToStartTurn() => unitSlotList.TrueForAll(s => !s.unitOnSpot.IsAlive() || s.unitOnSpot.IsIdleOrDeath());
}
