using System.Text.Json;
using System.Text.Json.Serialization;

namespace Tarnwick.Engine;

/// A bundle as the catalogue lists it. The name carries the hash of the content: a bundle never changes under its name, and no server can put its own into the place of another's.
public sealed record BundleInfo(string Name, long Length, string Sha256, string[] Labels, int[]? Needs = null)
{
    public static string NameFor(string what, string sha256) => $"{what}-{sha256[..16]}.bundle";
}

/// What one published revision of the content consists of: its bundles, and in which of them each asset lies.
public sealed class Catalogue
{
    public required string Revision { get; init; }
    public required List<BundleInfo> Bundles { get; init; }

    /// The bundle of each asset by its key.
    public required Dictionary<string, int> Assets { get; init; }

    /// Sprites and other parts of an asset, with the asset that contains them.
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

    /// Names become files in the cache: letters, digits and a few signs only, and never a way out of the folder.
    public static bool IsSafeName(string name) =>
        name.Length is > 0 and < 200
        && name[0] != '.'
        && !name.Contains("..")
        && name.All(c => char.IsAsciiLetterOrDigit(c) || c is '.' or '-' or '_');

    /// The bundles with one of the labels, and all that they need.
    public IReadOnlyCollection<BundleInfo> WithLabels(IEnumerable<string> labels)
    {
        var wanted = labels.ToHashSet(StringComparer.OrdinalIgnoreCase);
        var found = new HashSet<int>();
        for (var i = 0; i < Bundles.Count; i++)
            if (Bundles[i].Labels.Any(wanted.Contains))
                Take(i);
        return [.. found.Order().Select(i => Bundles[i])];

        void Take(int index)
        {
            if (!found.Add(index))
                return;
            foreach (var need in Bundles[index].Needs ?? [])
                Take(need);
        }
    }
}
