namespace Tarnwick.Engine;

/// Keeps a folder for this program: two that write there would each undo what the other did. The system lets go of it when the program ends, however it ends.
public sealed class FolderLock : IDisposable
{
    /// What Linux, macOS and Windows say about a file that another program keeps for itself.
    static readonly int[] refusals = [11, 35, unchecked((int)0x80070020)];

    readonly FileStream? file;

    /// Another program has the folder.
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
            // Whatever else is wrong with the folder will be told by whoever has to write there.
            IsTaken = refusals.Contains(error.HResult);
        }
    }

    public void Dispose() => file?.Dispose();
}
