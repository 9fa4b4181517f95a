using System.Text.Encodings.Web;
using System.Text.Json;

namespace Tarnwick.Engine;

/// Small values that are kept between runs: texts, integers and floats by key. Saving writes a new file and then replaces the old one, so
/// that a killed program leaves either the old values or the new ones. The old file is kept as a copy, in case the new one cannot be read.
public static class Preferences
{
    sealed class Values
    {
        public Dictionary<string, string> Texts { get; set; } = [];
        public Dictionary<string, int> Ints { get; set; } = [];
        public Dictionary<string, float> Floats { get; set; } = [];
    }

    /// Escaping the + of encoded values would take six times their memory.
    static readonly JsonSerializerOptions options = new() { WriteIndented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
    static Values values = new();
    static string? path;
    static bool changed;

    /// Sixteen letters that are created once on each machine. Obfuscated values cannot be read with the preferences file alone.
    public static string Secret { get; private set; } = NewSecret();

    static string NewSecret() =>
        System.Security.Cryptography.RandomNumberGenerator.GetString("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789", 16);

    /// Creates a file that only its owner may read.
    static FileStream Create(string file)
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return new(file, options);
    }

    static string CopyOf(string file) => file + ".copy";

    /// Stored twice, because obfuscated values are lost without it. False if it had to be made anew.
    static bool OpenSecret(string file)
    {
        string[] places = [file, CopyOf(file)];
        var known = places
            .Where(File.Exists)
            .Select(File.ReadAllText)
            .FirstOrDefault(t => t.Length == 16 && t.All(char.IsAsciiLetterOrDigit));
        Secret = known ?? NewSecret();
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        foreach (var place in places)
        {
            if (File.Exists(place) && File.ReadAllText(place) == Secret)
                continue;
            File.Delete(place);
            using var writer = new StreamWriter(Create(place));
            writer.Write(Secret);
        }
        return known != null;
    }

    /// Reads the file, or its last copy if it is missing or unreadable. Without both, or without the secret, all values are unset. An
    /// unreadable file is renamed.
    public static void Open(string file)
    {
        path = file;
        (values, changed) = (new(), false);
        var hasSecret = OpenSecret(file + ".key");
        if (hasSecret && Read(file) is { } read)
        {
            values = read;
            return;
        }
        var copy = hasSecret ? Read(CopyOf(file)) : null;
        if (copy == null && !Path.Exists(file))
            return;
        var fault = Path.Exists(file) ? $"could not be read and were set aside as \"{Aside.Put(file)}\"" : "are missing";
        Log.Error($"The preferences {fault}. {(copy == null ? "All of them begin anew" : "Their last copy takes their place")}.");
        (values, changed) = (copy ?? new(), copy != null);
        Save();
    }

    static Values? Read(string file)
    {
        try
        {
            return File.Exists(file) ? JsonSerializer.Deserialize<Values>(File.ReadAllBytes(file)) : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// Clears all values without writing them. For tests.
    public static void Close()
    {
        values = new();
        path = null;
        changed = false;
    }

    public static string GetText(string key, string missing = "") => values.Texts.GetValueOrDefault(key, missing);

    public static int GetInt(string key, int missing = 0) => values.Ints.GetValueOrDefault(key, missing);

    public static float GetFloat(string key, float missing = 0) => values.Floats.GetValueOrDefault(key, missing);

    public static bool Has(string key) => values.Texts.ContainsKey(key) || values.Ints.ContainsKey(key) || values.Floats.ContainsKey(key);

    public static void Set(string key, string value) => Set(values.Texts, key, value);

    public static void Set(string key, int value) => Set(values.Ints, key, value);

    public static void Set(string key, float value) => Set(values.Floats, key, value);

    static void Set<T>(Dictionary<string, T> all, string key, T value)
    {
        if (all.TryGetValue(key, out var old) && EqualityComparer<T>.Default.Equals(old, value))
            return;
        all[key] = value;
        changed = true;
    }

    /// Deletes all values whose key has this beginning.
    public static void DeleteAll(string beginning)
    {
        foreach (
            var key in values
                .Texts.Keys.Concat(values.Ints.Keys)
                .Concat(values.Floats.Keys)
                .Where(k => k.StartsWith(beginning, StringComparison.Ordinal))
                .ToList()
        )
            Delete(key);
    }

    public static void Delete(string key) => changed |= values.Texts.Remove(key) | values.Ints.Remove(key) | values.Floats.Remove(key);

    /// Writes the changes. If the disk is full, the old file is kept, and the answer is false.
    public static bool Save()
    {
        if (!changed || path == null)
            return true;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.Delete(path + ".new");
            using (var file = Create(path + ".new"))
            {
                JsonSerializer.Serialize(file, values, options);
                file.Flush(flushToDisk: true);
            }
            if (File.Exists(path))
                File.Replace(path + ".new", path, CopyOf(path));
            else
                File.Move(path + ".new", path);
            changed = false;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The preferences could not be saved: {error.Message}");
        }
        return !changed;
    }
}
