namespace Tarnwick.Records;

/// The gear that a hero can wear in each tier. The slots must be in the order of the tier's record, which has their required levels.
public sealed class GearSetData : RegistryDataObject
{
    public sealed class PerTier
    {
        public GearTierData tier = null!;
        public List<Slot> slots = [];
    }

    [Short(nameof(type), nameof(gear))]
    public sealed class Slot
    {
        public SlotType type;
        public GearData? gear;
    }

    public sealed record SlotConfig(GearData? gear, int requiredLvl);

    /// A tier, as the screens show it.
    public sealed class TierConfig(List<Cost> costs)
    {
        public readonly OrderedDictionary<SlotType, SlotConfig> slots = [];
        public readonly List<Cost> costs = costs;

        public SlotConfig? this[SlotType type] => slots.GetValueOrDefault(type);

        public bool Contains(GearData gear) => ReferenceEquals(this[gear.slotType]?.gear, gear);

        public (int attack, int health) ComputeStats()
        {
            var (attack, health) = (0, 0);
            foreach (var slot in slots.Values)
                if (slot.gear != null)
                    (attack, health) = (attack + slot.gear.atkBonus, health + slot.gear.hpBonus);
            return (attack, health);
        }
    }

    public List<PerTier> gears = [];

    public int Count => gears.Count;

    public TierConfig this[int tier]
    {
        get
        {
            var entry = gears[tier];
            var view = new TierConfig(entry.tier.costToNext);
            for (var i = 0; i < entry.slots.Count; i++)
                view.slots.Add(entry.slots[i].type, new(entry.slots[i].gear, entry.tier.GetRequiredLevel(i)));
            return view;
        }
    }
}
