using System.Text;
using Tarnwick.Engine;

namespace Tarnwick.Client;

/// Everything that the game saves on this machine: the session, settings, and what the player has seen. Some values belong to the machine,
/// others to the account.
public static partial class UserHelper
{
    const string file = "preferences.json";

    public static void Open(string folder) => Preferences.Open(Path.Combine(folder, file));

    /// Copies language, volumes and display settings to a new folder without saved data.
    public static void TakeChoicesAlong(string from, string to)
    {
        if (!File.Exists(Path.Combine(from, file)) || File.Exists(Path.Combine(to, file)))
            return;
        Open(from);
        var language = GetUserKeyStringValue(LANG);
        var volumes = Volumes.Where(Preferences.Has).ToDictionary(v => v, v => Preferences.GetFloat(v));
        var numbers = new[] { fullScreenKey, VIDEO_RESOLUTION_SAVE }
            .Where(Preferences.Has)
            .ToDictionary(n => n, n => Preferences.GetInt(n));
        Open(to);
        foreach (var (name, volume) in volumes)
            Preferences.Set(name, volume);
        foreach (var (name, number) in numbers)
            Preferences.Set(name, number);
        if (language.Length > 0)
            SetLang(language);
        Preferences.Save();
    }

    /// Moves the saved data of players who have only played on a friend's server. Older versions kept it in the folder for playing alone.
    public static void MoveStory(string from, string to)
    {
        if (!File.Exists(Path.Combine(from, file)) || File.Exists(Path.Combine(to, file)))
            return;
        Directory.CreateDirectory(to);
        // The main file goes last, so that an interrupted move is continued at the next start.
        foreach (
            var source in Directory
                .GetFiles(from, Inbox.FileStart + "*")
                .Concat(Directory.GetFiles(from, file + "*").OrderByDescending(f => f.Length))
        )
            File.Move(source, Path.Combine(to, Path.GetFileName(source)), overwrite: true);
    }

    // Texts are encrypted with a key of this machine; numbers are not.

    public static bool UserKeyExists(string name) => Preferences.Has(name);

    public static int GetUserKeyIntValue(string name, int missing = 0) => Preferences.GetInt(name, missing);

    public static void DeleteUserKey(string name) => Preferences.Delete(name);

    public static void SetUserKeyValue(string name, int value)
    {
        Preferences.Set(name, value);
        Preferences.Save();
    }

    /// Empty if there is none.
    public static string GetUserKeyStringValue(string name)
    {
        try
        {
            return XorString(Encoding.UTF8.GetString(Convert.FromBase64String(Preferences.GetText(name))), Preferences.Secret);
        }
        catch (FormatException)
        {
            return "";
        }
    }

    public static void SetUserKeyValue(string name, string value)
    {
        Preferences.Set(name, Convert.ToBase64String(Encoding.UTF8.GetBytes(XorString(value, Preferences.Secret))));
        Preferences.Save();
    }

    public static string XorString(string input, string key) => string.Create(input.Length, (input, key), static (result, source) =>
        {
            for (var i = 0; i < result.Length; i++)
                result[i] = (char)(source.input[i] ^ source.key[i % source.key.Length]);
        });

    static string OfAccount(string name) => GetAccountId() + name;
}
