namespace Tarnwick.Engine;

/// Refers to an asset by its key without loading it. Records, templates and screens contain these.
public class AssetReference(string? key) : IEquatable<AssetReference>
{
    public string Key { get; } = key ?? "";

    /// Whether there is a key. The catalogue may still not know it.
    public bool IsSet => Key.Length > 0;

    public bool Equals(AssetReference? other) => other != null && other.Key == Key;

    public override bool Equals(object? other) => Equals(other as AssetReference);

    public override int GetHashCode() => Key.GetHashCode(StringComparison.Ordinal);

    public override string ToString() => Key;
}

/// A reference to an asset of one kind: a <see cref="Sprite"/>, a sound, or a template with a component of type <typeparamref name="T"/>.
public sealed class AssetReference<T>(string? key) : AssetReference(key)
    where T : class;
