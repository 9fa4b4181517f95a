using Tarnwick.Engine;

namespace Tarnwick.Client;

/// Letters are saved on this machine, in one file per account. Only this file stores which letters were read.
public sealed partial class Inbox
{
    /// The prefix of the file names.
    public const string FileStart = "ib";

    bool localFileLoaded;

    /// If it is empty, nothing is saved.
    public static string Folder { get; set; } = "";

    /// Removes characters that could lead out of the folder.
    public static string GetInboxFileName() =>
        Path.Combine(
            Folder,
            FileStart
                + string.Concat(
                    UserHelper.LoadAccountUid().Select(c => char.IsAsciiLetterOrDigit(c) || c is '-' or '_' ? $"{c}" : $"%{(int)c:X4}")
                )
        );

    /// If the file cannot be read, the letters are loaded from the server.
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

    /// Replaces the old file only when the new one is complete.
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
