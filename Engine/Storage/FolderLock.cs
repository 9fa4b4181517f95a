namespace Tarnwick.Engine;

/// Reserves a folder for this program, because two programs would overwrite each other's files. The system releases it when the program
/// ends for any reason.
public sealed class FolderLock : IDisposable
{
    /// The error codes of Linux, macOS and Windows for a file that another program has locked.
    static readonly int[] refusals = [11, 35, unchecked((int)0x80070020)];

    readonly FileStream? file;

    /// Whether another program uses the folder.
    public bool IsTaken { get; }

    public FolderLock(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            file = new(Path.Combine(folder, "lock"), FileMode.OpenOrCreate, FileAccess.Write, FileShare.None);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Other errors will be reported where the folder is written to.
            IsTaken = refusals.Contains(error.HResult);
        }
    }

    public void Dispose() => file?.Dispose();
}
