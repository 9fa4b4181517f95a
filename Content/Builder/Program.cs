using Tarnwick.Content.Builder.Art;
using Tarnwick.Content.Builder.Packing;
using Tarnwick.Content.Builder.World;

var root = Environment.GetEnvironmentVariable("TARNWICK_ROOT") ?? Directory.GetCurrentDirectory();
return args switch
{
    [] or ["publish"] => Publish(),
    ["check", .. var rest] when rest.All(Directory.Exists) => WorldCommands.Check(rest),
    ["heroes"] => WorldCommands.Heroes(60),
    ["heroes", var word] when int.TryParse(word, out var level) => WorldCommands.Heroes(level),
    ["join", var file] => WorldCommands.Join(file),
    ["calendar"] => WorldCommands.Calendar(DateTime.UtcNow.Year),
    ["calendar", var word] when int.TryParse(word, out var year) => WorldCommands.Calendar(year),
    _ => WorldCommands.Help(),
};

int Publish()
{
    try
    {
        return new Publisher(Path.Combine(root, "Content"), Path.Combine(root, ".built")).Publish(Console.WriteLine) == null ? 1 : 0;
    }
    // The game shows the last line to the player.
    catch (AggregateException error) when (error.InnerExceptions.All(e => e is ArtFault))
    {
        foreach (var fault in error.InnerExceptions.Select(e => e.Message).Distinct().Reverse())
            Console.WriteLine(fault);
        return 1;
    }
    catch (Exception error)
    {
        Console.WriteLine(error);
        Console.WriteLine(error.Message);
        return 1;
    }
}
