using System.Collections.Concurrent;
using System.Reflection;
using System.Text.Json;

namespace Tarnwick.Engine;

/// Reads one class and all its subclasses: looks at the record, chooses the class, and lets it be filled from the whole record.
public abstract class RecordReader
{
    public abstract bool CanRead(Type type);

    /// The record as it comes into being; its members are read into it afterwards unless <see cref="Fills"/> says no.
    public abstract object? Create(Type expected, JsonElement record, Reading reading);

    public virtual bool Fills => true;

    /// What the record looks like in the text.
    public virtual JsonValueKind Kind => JsonValueKind.Object;

    /// For what the names alone do not tell.
    public virtual void Finish(object created, JsonElement record, Reading reading) { }
}

public abstract class RecordReader<T> : RecordReader
    where T : class
{
    public override bool CanRead(Type type) => typeof(T).IsAssignableFrom(type);
}

/// Names the reader of a class and its subclasses. It is used wherever one of them is read, so nobody can forget it.
[AttributeUsage(AttributeTargets.Class)]
public sealed class ReadByAttribute(Type reader) : Attribute
{
    static readonly ConcurrentDictionary<Type, RecordReader?> readers = new();

    RecordReader Create() => (RecordReader)Activator.CreateInstance(reader)!;

    internal static RecordReader? ReaderOf(Type type) =>
        readers.GetOrAdd(type, static t => t.GetCustomAttribute<ReadByAttribute>()?.Create());
}
