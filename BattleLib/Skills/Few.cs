using System.Collections;

namespace BattleLib;

/// A list that usually has one entry, such as the effects of a skill on one unit. The first entry is stored in the struct itself, and
/// trailing nulls are counted but not stored, which saves memory: a battle writes thousands of reports per second. A copy does not see
/// entries that are added later.
public struct Few<T> : IReadOnlyList<T>
    where T : class?
{
    /// Enough for a team of four.
    const int usualOthers = 3;

    T first;
    T[]? others;

    public int Count { get; private set; }

    public readonly T this[int index]
    {
        get
        {
            ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual((uint)index, (uint)Count);
            return index == 0 ? first
                : index <= others?.Length ? others[index - 1]
                : null!;
        }
    }

    public void Add(T item)
    {
        if (Count == 0)
            first = item;
        else if (item != null)
        {
            if (others == null || others.Length < Count)
                Array.Resize(ref others, Math.Max(usualOthers, Count * 2));
            others[Count - 1] = item;
        }
        Count++;
    }

    public void AddNulls(int count) => Count += count;

    /// Keeps the array but clears it, because null entries are not written.
    public void Clear()
    {
        first = null!;
        if (Count > 1 && others != null)
            Array.Clear(others);
        Count = 0;
    }

    public readonly Enumerator GetEnumerator() => new(this);

    readonly IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();

    readonly IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public struct Enumerator(Few<T> list) : IEnumerator<T>
    {
        int at = -1;

        public readonly T Current => list[at];

        readonly object? IEnumerator.Current => Current;

        public bool MoveNext() => ++at < list.Count;

        public void Reset() => at = -1;

        public readonly void Dispose() { }
    }
}
