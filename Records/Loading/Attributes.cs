namespace Tarnwick.Records;

/// A public field that is no content: the game fills it while it runs.
[AttributeUsage(AttributeTargets.Field)]
public sealed class NotContentAttribute : Attribute;

/// A second, shorter name for a field in the content's text; it also opens a field to the content that is not public.
[AttributeUsage(AttributeTargets.Field)]
public sealed class KeyAttribute(string key) : Attribute
{
    public string Key { get; } = key;
}

/// A record that may be written as one text: its words fill the named fields in order. With one field, the text or list stands
/// for that field.
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class ShortAttribute(params string[] fields) : Attribute
{
    public string[] Fields { get; } = fields;

    /// So many words must be there; the other fields may keep their defaults.
    public int Least { get; init; } = fields.Length;
}

/// A text field that keeps an object as the JSON it was written in.
[AttributeUsage(AttributeTargets.Field)]
public sealed class RawJsonAttribute : Attribute;

/// Told when it has been read whole, before others see it.
public interface IAfterRead
{
    void AfterRead();
}
