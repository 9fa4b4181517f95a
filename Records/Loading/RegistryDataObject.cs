namespace Tarnwick.Records;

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
