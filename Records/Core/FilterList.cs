namespace Tarnwick.Records.Core;

/// The values selected in the filters of a list, by the kind of filter.
public sealed class FilterList
{
    readonly Dictionary<Type, List<Enum>> filters = [];

    public List<Enum>? this[Type type] => filters.GetValueOrDefault(type);

    /// Switches a value on or off; null clears the filters.
    public void UpdateFilter(Enum? value)
    {
        if (value == null)
        {
            foreach (var list in filters.Values)
                list.Clear();
            return;
        }
        if (!filters.TryGetValue(value.GetType(), out var chosen))
            filters[value.GetType()] = chosen = [];
        if (!chosen.Remove(value))
            chosen.Add(value);
    }

    /// A kind of filter without selected values admits everything.
    public bool ValidateFilter(params ReadOnlySpan<Enum> values)
    {
        foreach (var value in values)
            if (this[value.GetType()] is { Count: > 0 } chosen && !chosen.Contains(value))
                return false;
        return true;
    }
}
