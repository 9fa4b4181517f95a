namespace Tarnwick.Records;

/// One record of the content. There is one instance of each, and other records point to it. Records are only read once they are loaded.
public abstract class DataAsset
{
    /// The name under which it was written; for logs and for people.
    [NotContent]
    public string name = "";

    /// Called once when all records are loaded and linked.
    public virtual void OnEnabled() { }

    public override string ToString() => name;
}

/// A record of which there is one.
public abstract class DataSingleton<T> : DataAsset;
