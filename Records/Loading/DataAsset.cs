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

/// A record with a number that never changes: accounts and requests speak of it by that number.
public abstract class RegistryDataObject : DataAsset
{
    [NotContent]
    public int internalId = -1;

    [NotContent]
    public bool isLocked;

    /// A record of a catalogue loaded anew is the same record. Records without a number are told apart by reference only, so never by this.
    public override bool Equals(object? other) =>
        other is RegistryDataObject record && record.GetType() == GetType() && record.internalId == internalId;

    public override int GetHashCode() => HashCode.Combine(GetType(), internalId);

    public virtual int GetInternalId() => internalId;
}
