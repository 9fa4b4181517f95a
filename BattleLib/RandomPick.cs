namespace BattleLib;

/// Picks a random candidate in slot order. Draws no number if there is no candidate.
static class RandomPick
{
    public static UnitSlot? From(List<UnitSlot> slots, Predicate<UnitSlot> qualifies)
    {
        Span<int> candidates = stackalloc int[slots.Count];
        var count = 0;
        for (var i = 0; i < slots.Count; i++)
            if (qualifies(slots[i]))
                candidates[count++] = i;
        return count == 0 ? null : slots[candidates[RandomHelper.GetNextDeterministic(count)]];
    }
}
