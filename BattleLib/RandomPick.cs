namespace BattleLib;

/// Picks a random candidate in slot order. Draws no number if there is no candidate.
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
