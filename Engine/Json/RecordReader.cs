using System.Collections.Concurrent;
using System.Reflection;
using System.Text.Json;

namespace Tarnwick.Engine;

/// Reads a class and its subclasses: looks at the record, creates an object of the right class, and has its members filled from the record.
public abstract class RecordReader
{
    public abstract bool CanRead(Type type);

    /// Creates the object; its members are read into it afterwards unless <see cref="Fills"/> is false.
    public abstract object? Create(Type expected, JsonElement record, Reading reading);

    public virtual bool Fills => true;

    /// The kind of JSON value that the record is written as.
    public virtual JsonValueKind Kind => JsonValueKind.Object;

    /// Called after the members have been read, for values that need more than their name.
    public virtual void Finish(object created, JsonElement record, Reading reading) { }
}

public abstract class RecordReader<T> : RecordReader
    where T : class
{
    public override bool CanRead(Type type) => typeof(T).IsAssignableFrom(type);
}

/// Names the reader of a class and its subclasses, which is then always used for them.
[AttributeUsage(AttributeTargets.Class)]
public sealed class ReadByAttribute(Type reader) : Attribute
{
    static readonly ConcurrentDictionary<Type, RecordReader?> readers = new();

    RecordReader Create() => (RecordReader)Activator.CreateInstance(reader)!;

    internal static RecordReader? ReaderOf(Type type) =>
        readers.GetOrAdd(type, static t => t.GetCustomAttribute<ReadByAttribute>()?.Create());
}
