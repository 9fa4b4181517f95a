using System.Text.Json;

namespace Tarnwick.Engine;

/// Small values that outlive the program: texts, whole numbers and floats by key. A save writes everything beside the old file and then takes its place,
/// so that whoever kills the program finds the old values or the new ones, never half of them.
public static class Preferences
{
    sealed class Values
    {
        public Dictionary<string, string> Texts { get; set; } = [];
        public Dictionary<string, int> Ints { get; set; } = [];
        public Dictionary<string, float> Floats { get; set; } = [];
    }

    static readonly JsonSerializerOptions options = new() { WriteIndented = true };
    static Values values = new();
    static string? path;
    static bool changed;

    /// Sixteen letters that this machine made at its first start: whoever copies the file alone cannot read what was scrambled with them.
    public static string Secret { get; private set; } = NewSecret();

    static string NewSecret() =>
        System.Security.Cryptography.RandomNumberGenerator.GetString("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789", 16);

    /// Only the owner may read what lies in these files.
    static FileStream Create(string file)
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return new(file, options);
    }

    static void OpenSecret(string file)
    {
        if (File.Exists(file) && File.ReadAllText(file) is { Length: 16 } known)
        {
            Secret = known;
            return;
        }
        Secret = NewSecret();
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.Delete(file);
        using var writer = new StreamWriter(Create(file));
        writer.Write(Secret);
    }

    /// Reads the file; without one everything is unset. A file that cannot be read is set aside and told.
    public static void Open(string file)
    {
        path = file;
        (values, changed) = (new(), false);
        OpenSecret(file + ".key");
        if (!File.Exists(file))
            return;
        try
        {
            values = JsonSerializer.Deserialize<Values>(File.ReadAllBytes(file)) ?? new();
        }
        catch (JsonException error)
        {
            File.Move(file, file + ".damaged", overwrite: true);
            Log.Error($"The preferences could not be read and were set aside as \"{file}.damaged\": {error.Message}");
        }
    }

    /// Forgets everything and writes nothing: for tests.
    public static void Close() => (values, path, changed) = (new(), null, false);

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

    /// Deletes everything whose key begins so.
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

    /// Writes what has changed. A full disk costs the change, not the file.
    public static void Save()
    {
        if (!changed || path == null)
            return;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.Delete(path + ".new");
            using (var file = Create(path + ".new"))
            {
                JsonSerializer.Serialize(file, values, options);
                file.Flush(flushToDisk: true);
            }
            File.Move(path + ".new", path, overwrite: true);
            changed = false;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The preferences could not be saved: {error.Message}");
        }
    }
}
