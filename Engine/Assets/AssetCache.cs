using System.Security.Cryptography;

namespace Tarnwick.Engine;

/// The folder with the downloaded bundles. Each bundle in it is complete and verified.
public static class AssetCache
{
    public static string Folder { get; set; } = Path.Combine(Path.GetTempPath(), "tarnwick-content");

    internal static string PathOf(string name) => Path.Combine(Folder, name);

    public static bool Has(BundleInfo bundle) => new FileInfo(PathOf(bundle.Name)) is { Exists: true } file && file.Length == bundle.Length;

    /// An unfinished download; it is continued where it stopped.
    internal static string PartOf(BundleInfo bundle) => PathOf(bundle.Name + ".part");

    /// Verifies a finished download and moves it into the cache. A damaged one is deleted, so that the next attempt starts anew.
    internal static void Accept(BundleInfo bundle)
    {
        var part = PartOf(bundle);
        if (!IsWhole(part, bundle))
        {
            File.Delete(part);
            throw new InvalidDataException($"The download of \"{bundle.Name}\" arrived damaged");
        }
        Put(part, bundle.Name);
    }

    static bool IsWhole(string path, BundleInfo bundle)
    {
        using var stream = File.OpenRead(path);
        return stream.Length == bundle.Length && Convert.ToHexStringLower(SHA256.HashData(stream)) == bundle.Sha256;
    }

    /// Moves a finished file to its place. It is flushed to the disk first: otherwise a power cut could leave an empty file under a valid
    /// name.
    public static void Put(string finished, string name)
    {
        using (var file = new FileStream(finished, FileMode.Open, FileAccess.ReadWrite))
            file.Flush(flushToDisk: true);
        if (Directory.Exists(PathOf(name)))
            Directory.Delete(PathOf(name), true);
        File.Move(finished, PathOf(name), overwrite: true);
    }

    /// Deletes a bundle that has changed since its download; the next update fetches it again.
    internal static void DropIfDamaged(BundleInfo bundle)
    {
        var path = PathOf(bundle.Name);
        if (!File.Exists(path) || IsWhole(path, bundle))
            return;
        File.Delete(path);
        Log.Warning($"\"{bundle.Name}\" was damaged and will be fetched anew");
    }

    /// Free bytes on the disk that holds the cache; −1 when unknown.
    public static long FreeSpace => FreeSpaceAt(Folder);

    public static long FreeSpaceAt(string path)
    {
        try
        {
            for (var folder = new DirectoryInfo(path); folder != null; folder = folder.Parent)
                if (folder.Exists)
                    return new DriveInfo(folder.FullName).AvailableFreeSpace;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Log.Warning($"The free space at \"{path}\" is unknown: {error.Message}");
        }
        return -1;
    }
}
