using System.Diagnostics;

namespace Tarnwick.Engine;

/// Reserves a folder for this program, because two programs would overwrite each other's files. The system releases it when the program
/// ends for any reason.
public sealed class FolderLock : IDisposable
{
    /// The error codes of Linux, macOS and Windows for a file that another program has locked.
    static readonly int[] refusals = [11, 35, unchecked((int)0x80070020)];

    /// The second program makes this file to be noticed by the first, which deletes it unless it is just ending.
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

    /// If another program has the folder, waits until it has ended, unless it answers that it continues.
    public static FolderLock Await(string folder, TimeSpan patience)
    {
        var result = new FolderLock(folder);
        if (result.IsTaken)
            result.Knock();
        var waited = Stopwatch.StartNew();
        for (; result.IsTaken && File.Exists(Path.Combine(folder, knock)) && waited.Elapsed < patience; result = new(folder))
            Thread.Sleep(100);
        return result;
    }

    /// Lets the program that has the folder know that another one wants it.
    public void Knock()
    {
        try
        {
            File.Delete(Path.Combine(folder, knock));
            File.Create(Path.Combine(folder, knock)).Dispose();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // The player finds the other window without it.
        }
    }

    /// Lets the other program know that this one continues.
    public void Answer() => File.Delete(Path.Combine(folder, knock));

    public void Dispose()
    {
        door?.Dispose();
        file?.Dispose();
    }
}
