using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// Controls some positions of a battle.
public abstract class Controller : Component
{
    protected readonly List<SlotSelecter> unitSlotList = [];

    public virtual bool IsHuman() => false;

    public IReadOnlyList<SlotSelecter> GetUnitList() => unitSlotList;

    public void AddSlot(SlotSelecter slot)
    {
        if (!unitSlotList.Contains(slot))
            unitSlotList.Add(slot);
    }

    /// All units are idle or dead.
    public bool IsReadyToStartTurn() => unitSlotList.TrueForAll(s => !s.unitOnSpot.IsAlive() || s.unitOnSpot.IsIdleOrDeath());
}
