namespace Tarnwick.Records;

/// One record of the content. Each exists once, and others refer to it. Records do not change after loading.
/// Fields with the value `null!` are required: the builder reports every record without them.
public abstract class DataAsset
{
    /// The record's name in the content's text; for logs and tools.
    [NotContent]
    public string name = "";

    /// Called once all records are loaded and linked.
    public virtual void OnEnabled() { }

    public override string ToString() => name;
}

/// A record that exists only once.
public abstract class DataSingleton<T> : DataAsset;
