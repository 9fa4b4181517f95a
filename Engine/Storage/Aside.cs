namespace Tarnwick.Engine;

/// Renames a file or folder that cannot be read, to make room for a new one. It is kept because its content may still be of use.
public static class Aside
{
    /// Returns the new path. Of damaged files only the last one is kept, of folders all of them.
    public static string Put(string path)
    {
        var place = path + ".damaged";
        if (File.Exists(path))
            File.Move(path, place, overwrite: true);
        else if (Directory.Exists(path))
            Directory.Move(path, place += $"-{DateTime.Now:yyyyMMdd-HHmmss}");
        return place;
    }
}
