using Tarnwick.Engine;

namespace Tarnwick.Main.Player;

/// Letters stay on this machine, a file for each account: what was read is known there alone.
public sealed partial class Inbox
{
    /// So the names of all these files begin.
    public const string FileStart = "ib";

    bool localFileLoaded;

    /// Empty keeps nothing.
    public static string Folder { get; set; } = "";

    /// The server names accounts; whatever else a name may hold does not lead out of the folder.
    public static string GetInboxFileName() =>
        Path.Combine(
            Folder,
            FileStart
                + string.Concat(
                    UserHelper.LoadAccountUid().Select(c => char.IsAsciiLetterOrDigit(c) || c is '-' or '_' ? $"{c}" : $"%{(int)c:X4}")
                )
        );

    /// A file that cannot be read is as good as none: the letters come again from the server.
    public void LoadLocal()
    {
        if (localFileLoaded)
            return;
        localFileLoaded = true;
        try
        {
            if (Folder.Length == 0 || !File.Exists(GetInboxFileName()))
                return;
            foreach (var message in Json.Read<List<Message>>(File.ReadAllBytes(GetInboxFileName()))!)
                messages[message.id] = message;
            Count();
        }
        catch (Exception error) when (error is not OutOfMemoryException)
        {
            messages.Clear();
            Log.Warning($"The kept letters cannot be read: {error.Message}");
        }
    }

    /// The old file stays until the new one is whole.
    public void SaveLocal()
    {
        if (Folder.Length == 0)
            return;
        try
        {
            var file = GetInboxFileName();
            File.WriteAllBytes(file + ".new", Json.WriteBytes(messages.Values));
            File.Move(file + ".new", file, overwrite: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The letters cannot be kept: {error.Message}");
        }
    }
}
