namespace Tarnwick.BattleLib;

/// Sorts the short lists of a battle by one fixed rule, since the order of equal entries is part of a battle's result.
public static class SmallSort
{
    /// Three entries are compared and swapped in pairs, which may turn equal ones round; more go by insertion, which never does.
    public static void Sort<T>(List<T> list, Comparison<T> compare)
    {
        if (list.Count <= 3)
        {
            if (list.Count > 1) Order(list, 0, 1, compare);
            if (list.Count < 3) return;
            Order(list, 0, 2, compare);
            Order(list, 1, 2, compare);
            return;
        }
        for (int i = 1; i < list.Count; i++)
        {
            T entry = list[i];
            int at = i;
            for (; at > 0 && compare(list[at - 1], entry) > 0; at--) list[at] = list[at - 1];
            list[at] = entry;
        }
    }

    static void Order<T>(List<T> list, int first, int second, Comparison<T> compare)
    {
        if (compare(list[first], list[second]) > 0) (list[first], list[second]) = (list[second], list[first]);
    }
}
