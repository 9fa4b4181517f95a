using System.Text.Json;
using System.Text.Json.Serialization;

namespace Tarnwick.Engine;

/// A bundle as listed in the catalogue. Its name contains the hash of its content, so a bundle never changes, and a server cannot replace
/// one with its own.
public sealed record BundleInfo(string Name, long Length, string Sha256, string[] Labels, int[]? Needs = null)
{
    public static string NameFor(string what, string sha256) => $"{what}-{sha256[..16]}.bundle";
}

/// The content of one published revision: its bundles, and the bundle of each asset.
public sealed class Catalogue
{
    public required string Revision { get; init; }
    public required List<BundleInfo> Bundles { get; init; }

    /// The index of the bundle that contains an asset, by the key of the asset.
    public required Dictionary<string, int> Assets { get; init; }

    /// Sprites and other parts of assets, with the asset that contains them.
    public Dictionary<string, string> Parts { get; init; } = [];

    static readonly JsonSerializerOptions options = new(JsonSerializerDefaults.Web)
    {
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
    };

    public byte[] Write() => JsonSerializer.SerializeToUtf8Bytes(this, options);

    public static Catalogue Read(byte[] json)
    {
        var catalogue = JsonSerializer.Deserialize<Catalogue>(json, options) ?? throw new InvalidDataException("The catalogue is empty");
        foreach (var bundle in catalogue.Bundles)
            if (
                !IsSafeName(bundle.Name)
                || bundle.Length < 0
                || bundle.Sha256.Length != 64
                || !bundle.Name.EndsWith(BundleInfo.NameFor("", bundle.Sha256), StringComparison.Ordinal)
            )
                throw new InvalidDataException($"The catalogue lists a bundle that cannot be: \"{bundle.Name}\"");
        if (catalogue.Assets.Values.Any(i => i < 0 || i >= catalogue.Bundles.Count))
            throw new InvalidDataException("The catalogue names a bundle that it does not list");
        return catalogue;
    }

    /// Names become files in the cache: only letters, digits and a few signs are allowed, so that a name cannot lead out of the folder.
    public static bool IsSafeName(string name) =>
        name.Length is > 0 and < 200
        && name[0] != '.'
        && !name.Contains("..")
        && name.All(c => char.IsAsciiLetterOrDigit(c) || c is '.' or '-' or '_');

    /// The names of the bundle of an asset and of those that it needs. Equal names have equal content. Empty if there is no such asset.
    public IEnumerable<string> BundlesOf(string key)
    {
        var found = new HashSet<int>();
        if (Assets.TryGetValue(Parts.GetValueOrDefault(key, key), out var index))
            Take(index, found);
        return found.Select(i => Bundles[i].Name).Order();
    }

    /// The bundles with one of the labels, and all bundles that they need.
    public IReadOnlyCollection<BundleInfo> WithLabels(IEnumerable<string> labels)
    {
        var wanted = labels.ToHashSet(StringComparer.OrdinalIgnoreCase);
        var found = new HashSet<int>();
        for (var i = 0; i < Bundles.Count; i++)
            if (Bundles[i].Labels.Any(wanted.Contains))
                Take(i, found);
        return [.. found.Order().Select(i => Bundles[i])];
    }

    void Take(int index, HashSet<int> found)
    {
        if (!found.Add(index))
            return;
        foreach (var need in Bundles[index].Needs ?? [])
            Take(need, found);
    }
}
