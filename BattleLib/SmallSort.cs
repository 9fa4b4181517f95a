namespace BattleLib;

/// Sorts short lists with a fixed algorithm, because the order of passives and effects is part of a battle's result.
static class SmallSort
{
    public static void Sort<T>(List<T> list, Comparison<T> compare)
    {
        if (list.Count == 2)
            SwapIfLater(0, 1);
        else if (list.Count == 3)
        {
            SwapIfLater(0, 1);
            SwapIfLater(0, 2);
            SwapIfLater(1, 2);
        }
        else
            for (var i = 1; i < list.Count; i++)
            {
                var moved = list[i];
                var at = i;
                for (; at > 0 && compare(list[at - 1], moved) > 0; at--)
                    list[at] = list[at - 1];
                list[at] = moved;
            }

        void SwapIfLater(int a, int b)
        {
            if (compare(list[a], list[b]) > 0)
                (list[a], list[b]) = (list[b], list[a]);
        }
    }
}
