/*
 * Runs one command from the arguments and returns its exit code. Publishing takes a lock on the
 * output folder, builds, and turns faults into printed lines and code 1. When the game starts it,
 * a second thread watches the input and ends the process as soon as the game is gone.
 */
using Tarnwick.Content.Builder.Art;
using Tarnwick.Content.Builder.Packing;
using Tarnwick.Content.Builder.World;
using Tarnwick.Engine;

var root = Environment.GetEnvironmentVariable("TARNWICK_ROOT") ?? Directory.GetCurrentDirectory();
// "check" without folders still runs, as All is true for an empty list, but one missing folder
// leads to the help.
return args switch
{
    [] or ["publish"] => Publish(),
    ["publish", "for-game"] => PublishForGame(),
    ["check", .. var rest] when rest.All(Directory.Exists) => WorldCommands.Check(rest),
    ["heroes"] => WorldCommands.Heroes(60),
    ["heroes", var word] when int.TryParse(word, out var level) => WorldCommands.Heroes(level),
    ["join", var file] => WorldCommands.Join(file),
    ["calendar"] => WorldCommands.Calendar(DateTime.UtcNow.Year),
    ["calendar", var word] when int.TryParse(word, out var year) => WorldCommands.Calendar(year),
    _ => WorldCommands.Help(),
};

// The game leaves the input open as long as it runs.
int PublishForGame()
{
    // Read returns -1 once the input is closed. As a background thread it cannot keep the process
    // alive after Publish returns.
    new Thread(() =>
    {
        while (Console.Read() >= 0) { }
        Environment.Exit(1);
    })
    {
        IsBackground = true,
    }.Start();
    return Publish();
}

int Publish()
{
    var built = Path.Combine(root, ".built");
    using var folder = Reserve(built);
    try
    {
        return new Publisher(Path.Combine(root, "Content"), built).Publish(Console.WriteLine) == null ? 1 : 0;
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
        // The full text above ends in a stack trace, so the message is repeated as the last line.
        Console.WriteLine(error.Message);
        return 1;
    }
}

// Two builders at a time would write the same files.
static FolderLock Reserve(string built)
{
    var folder = new FolderLock(built);
    // Each failed attempt is disposed before the next one, and the notice appears only once.
    for (var said = false; folder.IsTaken; folder = new(built))
    {
        folder.Dispose();
        if (!said)
            Console.WriteLine("Another program is drawing the world");
        said = true;
        Thread.Sleep(200);
    }
    return folder;
}
