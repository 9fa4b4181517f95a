namespace Tarnwick.Records;

/// A tier of gear: its slots with their required levels, and the price of the next tier.
public sealed class GearTierData : RegistryDataObject
{
    [Short(nameof(type), nameof(requiredLvl))]
    public sealed class Slot(SlotType type = SlotType.HEAD, int requiredLvl = 0)
    {
        public SlotType type = type;
        public int requiredLvl = requiredLvl;

        public Slot()
            : this(SlotType.HEAD) { }
    }

    public List<Slot> slots = [];
    public List<Cost> costToNext = [];

    public int GetRequiredLevel(int slotIndex) => slots[slotIndex].requiredLvl;
}
