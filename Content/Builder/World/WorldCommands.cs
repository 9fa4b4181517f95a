/*
 * Runs the commands on the content and returns an exit code for each. Check builds the world from
 * a folder that may be given, while Join, Calendar and Heroes use the fixed one, which is relative
 * to the working directory. Calendar and Heroes hand the world to a report that writes to the
 * console, and return 0 whatever it says.
 */
using Tarnwick.Content.Builder.Art;

namespace Tarnwick.Content.Builder.World;

/// The commands for the content.
public static class WorldCommands
{
    const string Folder = "Content/World";

    public static int Help()
    {
        Console.WriteLine(
            """
            publish           builds and publishes everything that has changed; also without a command
            check [folder]    prints every error in the content with its file and line
            heroes [level]    prints what each hero does for a team, and against which enemies
            calendar [year]   prints what is on each day of a year
            join FILE         writes the catalogue into a file, as the game reads it
            """
        );
        return 1;
    }

    public static int Check(string[] arguments)
    {
        var folder = arguments.ElementAtOrDefault(0) ?? Folder;
        var world = new WorldBuilder(folder);
        var art = Path.Combine(folder, "../Art");
        // Without a folder for art there is nothing to check there, and its list of errors stays
        // empty.
        var drawn = Directory.Exists(art) ? new ArtBuilder(art, "").Faults() : [];
        var errors = drawn.Concat(world.Errors).Concat(world.Texts.FrenchFaults).ToList();
        // One unreadable error hides those of other kinds, so the count printed below covers only
        // the unreadable ones.
        if (errors.Exists(e => e.IsUnreadable))
            errors.RemoveAll(e => !e.IsUnreadable);
        foreach (var error in errors)
            Console.WriteLine(error);
        // Missing texts are only notes: they are not in the list of errors and leave the exit code
        // alone.
        foreach (var (language, keys) in world.Texts.Missing.Where(l => l.Key != Texts.French && l.Value.Count > 0))
            Console.WriteLine($"{language}: {keys.Count} texts are missing and are shown in English, the first is {keys[0]}");
        Console.WriteLine(
            errors.Count switch
            {
                0 => "The content has no errors",
                1 => "1 error",
                var count => $"{count} errors",
            }
        );
        if (errors.Exists(e => e.IsUnreadable) || !world.CanBePlayed)
            Console.WriteLine("The rest can only be checked when these are mended");
        return errors.Count == 0 ? 0 : 1;
    }

    public static int Join(string file)
    {
        var (catalogue, errors) = WorldBuilder.Build(Folder);
        // The catalogue is written even when there are errors. They are not printed here, so only
        // the exit code tells of them.
        File.WriteAllBytes(file, catalogue);
        return errors.Count == 0 ? 0 : 1;
    }

    public static int Calendar(int year)
    {
        YearReport.Tell(new WorldBuilder(Folder).Catalogue, year, Console.Out);
        return 0;
    }

    public static int Heroes(int level)
    {
        Tournament.Tell(new(Folder), level, Console.Out);
        return 0;
    }
}
