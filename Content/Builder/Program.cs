using Tarnwick.Content.Builder.Packing;
using Tarnwick.Content.Builder.World;

var root = Environment.GetEnvironmentVariable("TARNWICK_ROOT") ?? Directory.GetCurrentDirectory();
return args switch
{
    [] or ["publish"] => new Publisher(Path.Combine(root, "Content"), Path.Combine(root, ".built")).Publish(Console.WriteLine) == null
        ? 1
        : 0,
    ["check", .. var rest] => WorldCommands.Check(rest),
    ["heroes", .. var rest] => WorldCommands.Heroes(rest),
    ["join", var file] => WorldCommands.Join(file),
    ["calendar", .. var rest] => WorldCommands.Calendar(rest),
    ["balance", .. var rest] => WorldCommands.Balance(rest),
    _ => WorldCommands.Help(),
};
