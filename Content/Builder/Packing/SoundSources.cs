/*
 * Collects the audio below one folder and passes each item to the callback as a group, a key and a
 * function that makes the bytes when called.
 */
using System.Text.Json;

namespace Tarnwick.Content.Builder.Packing;

/// Music and sounds. Those of the start screen are part of its content, all others of the data.
static class SoundSources
{
    sealed record Music(string[] tracks, string? tag, string? mix);

    static readonly JsonSerializerOptions options = new() { ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    public static void Add(string folder, Action<string, string, Func<byte[]>> add)
    {
        var pieces = JsonSerializer.Deserialize<Dictionary<string, Music>>(File.ReadAllBytes(Path.Combine(folder, "music.json")), options)!;
        // These are bare track names, as they are compared with file names without folder and
        // extension.
        var early = pieces.Values.Where(p => p.tag == "start").SelectMany(p => p.tracks).ToHashSet();
        foreach (
            var file in Directory.GetFiles(Path.Combine(folder, "ogg"), "*.ogg", SearchOption.AllDirectories).Order(StringComparer.Ordinal)
        )
        {
            // The key drops the subfolder, so a file name has to be unique in the whole tree.
            var name = Path.GetFileNameWithoutExtension(file);
            var isStart =
                early.Contains(name)
                || name.StartsWith("button-", StringComparison.Ordinal)
                || name.StartsWith("popup-", StringComparison.Ordinal);
            add(isStart ? "start" : "data", "sounds/" + name, () => File.ReadAllBytes(file));
        }
        var mixes = JsonSerializer.Deserialize<JsonElement>(File.ReadAllBytes(Path.Combine(folder, "mixer.json")), options);
        add("audiomixer", "mixer", () => JsonSerializer.SerializeToUtf8Bytes(mixes));
        // A piece's tag is also its group, and without one it goes to "data". Track "a" is written
        // as "sounds/a", the key its file got above.
        foreach (var (key, piece) in pieces)
            add(piece.tag ?? "data", key, () =>
                JsonSerializer.SerializeToUtf8Bytes(new { tracks = piece.tracks.Select(t => "sounds/" + t), mix = piece.mix ?? "" })
            );
    }
}
