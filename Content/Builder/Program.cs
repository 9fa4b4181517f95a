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
    catch (Exception error)
    {
        // The game shows the last line to the player.
        Console.WriteLine(error);
        Console.WriteLine((error as AggregateException)?.InnerException?.Message ?? error.Message);
        return 1;
    }
}
