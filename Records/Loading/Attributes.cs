namespace Tarnwick.Records;

/// A public field that is not read from the content: the game sets it at run time.
[AttributeUsage(AttributeTargets.Field)]
public sealed class NotContentAttribute : Attribute;

/// A setting that neither the game nor the server reads. In the content it is an error, like a misspelt one.
[AttributeUsage(AttributeTargets.Field)]
public sealed class UnreadAttribute : Attribute;

/// A whole number that may be anything. All others are amounts, counts, times and the like: above 0, or at least their default.
[AttributeUsage(AttributeTargets.Field)]
public sealed class AnyNumberAttribute : Attribute;

/// An alternative, shorter key for a field in the content's text. It also lets the content set a field that is not public.
[AttributeUsage(AttributeTargets.Field)]
public sealed class KeyAttribute(string key) : Attribute
{
    public string Key { get; } = key;
}

/// A record that can be written as a single text: its words fill the named fields in order. With only one field, the whole text or list is
/// its value.
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class ShortAttribute(params string[] fields) : Attribute
{
    public string[] Fields { get; } = fields;

    /// The least number of words; the remaining fields keep their defaults.
    public int Least { get; init; } = fields.Length;
}

/// A text field that stores an object as unparsed JSON.
[AttributeUsage(AttributeTargets.Field)]
public sealed class RawJsonAttribute : Attribute;

/// Called once all fields of the record are read, before other records use it.
public interface IAfterRead
{
    void AfterRead();
}
