/*
 * Picks a command by the form of the arguments and tells the outcome through the exit code: 0 for
 * success, 1 for failed random battles, a battle file with a format error or unknown arguments.
 */
using Tarnwick.Battles;

switch (args)
{
    case ["random", var count]:
        var failures = RandomRun.Play(1, int.Parse(count));
        // At most twenty failures are printed, but the summary counts them all.
        foreach (var failure in failures.Take(20))
            Console.WriteLine(failure);
        Console.WriteLine($"{count} random battles, {failures.Count} failures");
        return failures.Count == 0 ? 0 : 1;
    case ["seed", var seed]:
        Console.Write(RandomRun.Play(int.Parse(seed)));
        return 0;
    case ["effects"]:
        Showcase.Tell(Console.Out);
        return 0;
    // The word "effects" is matched before this, so a file of that name needs a path such as
    // ./effects.
    case [var path] when File.Exists(path) || TeamFile.ExampleNames.Contains(path):
        try
        {
            new Match(TeamFile.Read(path), new(Console.Out)).Play();
            return 0;
        }
        catch (FormatException error)
        {
            Console.Error.WriteLine(error.Message);
            return 1;
        }
    default:
        Console.WriteLine(
            $"""
            Plays battles and tells what happens.
              FILE           the battle in a text file, or one of the examples: {string.Join(", ", TeamFile.ExampleNames)}
              effects        every kind of effect at work, one after another
              random COUNT   random battles, each played twice to check that they are valid and repeatable
              seed N         the random battle with that number
            """
        );
        // Help without arguments was asked for and is no error.
        return args.Length == 0 ? 0 : 1;
}
