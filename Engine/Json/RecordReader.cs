using System.Text.Json;

namespace Tarnwick.Engine;

/// Reads one class and all its subclasses: looks at the record, chooses the class, and lets it be filled from the whole record.
public abstract class RecordReader
{
    public abstract bool CanRead(Type type);

    /// The record as it comes into being; its members are read into it afterwards unless <see cref="Fills"/> says no.
    public abstract object? Create(Type expected, JsonElement record, Reading reading);

    public virtual bool Fills => true;

    /// For what the names alone do not tell.
    public virtual void Finish(object created, JsonElement record, Reading reading) { }
}

public abstract class RecordReader<T> : RecordReader
    where T : class
{
    public override bool CanRead(Type type) => typeof(T).IsAssignableFrom(type);
}
