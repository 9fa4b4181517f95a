namespace Tarnwick.Engine;

/// Reserves a folder for this program, because two programs would overwrite each other's files. The system releases it when the program
/// ends for any reason.
public sealed class FolderLock : IDisposable
{
    /// The error codes of Linux, macOS and Windows for a file that another program has locked.
    static readonly int[] refusals = [11, 35, unchecked((int)0x80070020)];

    /// The second program makes this file for a moment to be noticed by the first.
    const string knock = "knock";

    readonly string folder;
    readonly FileStream? file;
    readonly FileSystemWatcher? door;

    /// Whether another program uses the folder.
    public bool IsTaken { get; }

    /// Another program wanted the folder. Comes on any thread.
    public event Action? Wanted;

    public FolderLock(string folder)
    {
        this.folder = folder;
        try
        {
            Directory.CreateDirectory(folder);
            file = new(Path.Combine(folder, "lock"), FileMode.OpenOrCreate, FileAccess.Write, FileShare.None);
            door = new(folder, knock) { NotifyFilter = NotifyFilters.FileName };
            door.Created += (_, _) => Wanted?.Invoke();
            door.EnableRaisingEvents = true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Other errors will be reported where the folder is written to.
            IsTaken = refusals.Contains(error.HResult);
        }
    }

    /// Lets the program that has the folder know that another one wants it.
    public void Knock()
    {
        try
        {
            File.Create(Path.Combine(folder, knock)).Dispose();
            File.Delete(Path.Combine(folder, knock));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // The player finds the other window without it.
        }
    }

    public void Dispose()
    {
        door?.Dispose();
        file?.Dispose();
    }
}
