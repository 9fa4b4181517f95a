namespace Tarnwick.Records;

/// A record with a permanent id. Accounts and requests refer to records by id.
public abstract class RegistryDataObject : DataAsset
{
    [NotContent]
    public int internalId = -1;

    /// Published: players can meet the record, so its id is locked for good.
    [NotContent]
    public bool isLocked;

    /// Records with the same id are equal, even from two loads of the catalogue. Records without an id are all equal to each
    /// other: compare those by reference (<see cref="ReferenceEqualityComparer"/>).
    public override bool Equals(object? other) =>
        other is RegistryDataObject record && record.GetType() == GetType() && record.internalId == internalId;

    public override int GetHashCode() => HashCode.Combine(GetType(), internalId);

    public virtual int GetInternalId() => internalId;
}
