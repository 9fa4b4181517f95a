/*
 * Collects the names of pictures, sounds and effects from the source folders and answers whether a
 * name exists. The constructor does all the reading; afterwards the sets and the map counts are
 * only looked up. If the folder does not exist, they stay empty, and the two checks then accept
 * any name, so content can be checked without its art. Names are built from file names or from the
 * properties of JSON files, with a prefix for their kind.
 */
using System.Text.Json;

namespace Tarnwick.Content.Builder.World;

/// The names of all art and sound sources, by which the game loads them. They are known without drawing anything.
sealed class Pictures
{
    /// <summary>
    /// Sources may hold comments and trailing commas, which the parser would otherwise reject as
    /// errors.
    /// </summary>
    static readonly JsonDocumentOptions lenient = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    /// Templates that are part of the program.
    static readonly string[] elsewhere = ["shop/", "popups/", "castle/", "maps/", "minigames/", "sparkles/"];

    readonly HashSet<string> names = [];
    /// <summary>
    /// Icon names without their group, as they are written inside text; the same icons are in names
    /// with the group in front.
    /// </summary>
    readonly HashSet<string> inline = [];
    /// <summary>
    /// Keys carry the prefix, as in "regions/name", so PlacesOn must be asked with it too.
    /// </summary>
    readonly Dictionary<string, (int Battles, int Towers)> maps = [];

    public Pictures(string folder)
    {
        // Only this folder may be missing. Once it exists, the folders and files read below must
        // exist as well, since a missing one throws.
        if (!Directory.Exists(folder))
            return;
        // One source stands for several names: a file "knight.png" below Figures/Heroes gives
        // "figures/knight", "portrait/knight" and so on. Subfolders are searched but do not become
        // part of the name. Pieces are also known by their bare name.
        foreach (
            var (place, prefixes) in ((string, string[])[])
                [
                    ("Figures/Heroes", ["figures/", "portrait/", "card/", "shard/", "ultimates/"]),
                    ("Figures/Enemies", ["figures/", "portrait/", "card/", "shard/"]),
                    ("Regions", ["regions/"]),
                    ("Stages", ["stages/"]),
                    ("Things", ["things/"]),
                    ("Pieces", ["", "unlocks/"]),
                ]
        )
        foreach (var file in Directory.GetFiles(Path.Combine(folder, place), "*.*", SearchOption.AllDirectories))
        foreach (var prefix in prefixes)
            names.Add(prefix + Path.GetFileNameWithoutExtension(file));
        // Only recipes with "talks" give a talk. IsKnown cuts a key at the first "-", so
        // "talk/knight-angry" is found by the "talk/knight" added here.
        foreach (var file in Directory.GetFiles(Path.Combine(folder, "Figures"), "*.json", SearchOption.AllDirectories))
            if (Read(file) is { ValueKind: JsonValueKind.Object } recipe && recipe.TryGetProperty("talks", out _))
                names.Add("talk/" + Path.GetFileNameWithoutExtension(file));
        foreach (var file in Directory.GetFiles(Path.Combine(folder, "Regions"), "*.json"))
        {
            var map = Read(file);
            // Each entry of "battles" counts, but of the "things" only those whose text begins
            // with "tower " and its space.
            maps["regions/" + Path.GetFileNameWithoutExtension(file)] = (
                Listed(map, "battles").Count(),
                Listed(map, "things").Count(t => t.ToString().StartsWith("tower "))
            );
        }
        foreach (var music in Read(Path.Combine(folder, "../Sound/music.json")).EnumerateObject())
            names.Add(music.Name);
        foreach (var file in Directory.GetFiles(Path.Combine(folder, "../Sound/ogg/effects")))
            names.Add("sounds/" + Path.GetFileNameWithoutExtension(file));
        // The kind gives both the file and the prefix: "poster" reads posters.json and adds
        // "poster/" names.
        foreach (var kind in (ReadOnlySpan<string>)["poster", "banner", "ground", "minigame"])
        foreach (var picture in Read(Path.Combine(folder, kind + "s.json")).EnumerateObject())
            names.Add($"{kind}/{picture.Name}");
        foreach (var file in Directory.GetFiles(Path.Combine(folder, "Effects")))
        foreach (var effect in Read(file).EnumerateObject())
            names.Add("effects/" + effect.Name);
        // Values that are not objects are left out, since enumerating their properties would
        // throw.
        foreach (
            var group in Read(Path.Combine(folder, "Icons/icons.json"))
                .EnumerateObject()
                .Where(g => g.Value.ValueKind == JsonValueKind.Object)
        )
        foreach (var icon in group.Value.EnumerateObject())
        {
            names.Add($"{group.Name}/{icon.Name}");
            inline.Add(icon.Name);
        }
    }

    /// Files with errors are empty here; the check of the art reports them.
    static JsonElement Read(string file)
    {
        try
        {
            // The document is not disposed, because the element that is returned reads from it.
            return JsonDocument.Parse(File.ReadAllText(file), lenient).RootElement;
        }
        catch (JsonException)
        {
            return JsonElement.Parse("{}");
        }
    }

    /// "effects/slash.fire" is the effect "slash" in the colours of fire.
    public bool IsKnown(string key) =>
        names.Count == 0
        || elsewhere.Any(key.StartsWith)
        || names.Contains(key)
        || names.Contains(key.Split('.')[0])
        || key.StartsWith("talk/") && names.Contains(key.Split('-')[0]);

    /// <summary>
    /// A field that is missing or no array counts as empty. The map itself must be an object, which
    /// Read also returns for files with errors.
    /// </summary>
    static IEnumerable<JsonElement> Listed(JsonElement map, string field) =>
        map.TryGetProperty(field, out var list) && list.ValueKind == JsonValueKind.Array ? list.EnumerateArray() : [];

    /// How many battles and towers have a place on a map, or null if it has no source of its own.
    public (int Battles, int Towers)? PlacesOn(string map) => maps.TryGetValue(map, out var places) ? places : null;

    /// <summary>
    /// Without any icons read, every name passes, just as in IsKnown.
    /// </summary>
    public bool IsInlineKnown(string name) => inline.Count == 0 || inline.Contains(name);
}
