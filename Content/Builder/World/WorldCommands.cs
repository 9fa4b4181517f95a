namespace Tarnwick.Content.Builder.World;

/// What the command line can do with the world.
public static class WorldCommands
{
    const string Folder = "Content/World";

    public static int Help()
    {
        Console.WriteLine(
            """
            publish           builds everything that has changed and publishes it; this is also what happens without words
            check [folder]    tells every fault of the world with its file and line
            heroes [level]    tells what each hero does for a team, against whom
            calendar [year]   prints what is on each day of a year
            join FILE         writes the whole world into one file, as the game reads it
            balance [folder]  lets four kinds of players live for a hundred days: their battles, their purses, their wishes
            """
        );
        return 1;
    }

    public static int Check(string[] arguments)
    {
        var folder = arguments.ElementAtOrDefault(0) ?? Folder;
        var (catalogue, errors) = WorldBuilder.Build(folder);
        foreach (var error in errors)
            Console.WriteLine(error);
        foreach (var (language, keys) in new Texts(Path.Combine(folder, "Texts"), []).Missing.Where(l => l.Value.Count > 0))
            Console.WriteLine($"{language}: {keys.Count} texts are missing and are shown in English, the first is {keys[0]}");
        Console.WriteLine(errors.Count == 0 ? $"The world is sound: {catalogue.Length / 1024} KB" : $"{errors.Count} faults");
        return errors.Count == 0 ? 0 : 1;
    }

    public static int Join(string file)
    {
        var (catalogue, errors) = WorldBuilder.Build(Folder);
        File.WriteAllBytes(file, catalogue);
        return errors.Count == 0 ? 0 : 1;
    }

    public static int Balance(string[] arguments)
    {
        var world = new WorldBuilder(arguments.ElementAtOrDefault(0) ?? Folder);
        World.Balance.Tell(world, Console.Out);
        return 0;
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
