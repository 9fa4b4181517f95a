namespace Tarnwick.Engine;

/// Makes room where something stands that cannot be read. It is kept beside its place: somebody may still find something in it.
public static class Aside
{
    /// Tells where it is now. Of damaged files the last one stays, of folders all: they are somebody's, not ours.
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
