using Tarnwick.Diary;
using Tarnwick.Server;

// Four players live for two months against the real server, each with a clock of their own, and keep a diary.
// "30 daily daily" lets two of the same kind live for a month.
var days = args.Select(a => int.TryParse(a, out var number) ? number : 0).FirstOrDefault(n => n > 0, 60);
var chosen = args.SelectMany(a => Habit.All.Where(h => h.Name == a)).ToList();
var content = Path.GetFullPath(Path.Combine(Directory.GetCurrentDirectory(), ".built", "content"));
if (!File.Exists(Path.Combine(content, "current")))
{
    Console.Error.WriteLine("There is no content yet: dotnet run --project Content/Builder -c Release");
    return 1;
}

var lives = (chosen.Count > 0 ? chosen : Habit.All)
    .Select(habit => Task.Factory.StartNew(() => Live(habit), TaskCreationOptions.LongRunning))
    .ToList();
foreach (var life in lives)
    Console.WriteLine(await life);
return 0;

// One thread for each: content and player belong to the thread that asks for them.
string Live(Habit habit)
{
    var folder = Directory.CreateTempSubdirectory("tarnwick-diary").FullName;
    var server = GameServer.StartAsync(new() { DataFolder = folder, ContentFolder = content }).Result;
    try
    {
        using var life = new Life(server.Services, habit);
        life.Live(days);
        return life.Notes.Tell(habit);
    }
    finally
    {
        server.DisposeAsync().AsTask().Wait();
        Directory.Delete(folder, true);
    }
}
