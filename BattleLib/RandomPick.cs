namespace BattleLib;

/// One die over those who qualify, in slot order; no die when there is nobody.
static class RandomPick
{
    public static UnitSlot? From(List<UnitSlot> slots, Predicate<UnitSlot> qualifies)
    {
        var count = 0;
        foreach (var slot in slots)
            if (qualifies(slot))
                count++;
        if (count == 0)
            return null;
        var index = RandomHelper.GetNextDeterministic(count);
        foreach (var slot in slots)
            if (qualifies(slot) && index-- == 0)
                return slot;
        return null;
    }
}
