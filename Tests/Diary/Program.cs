using System.Globalization;
using Tarnwick.Diary;
using Tarnwick.Records.Core;
using Tarnwick.Server;

// Four players live for two months against the real server, each with a clock of their own, and keep a diary.
// "30 daily daily 2026-12-24" lets two of the same kind live for a month from Christmas Eve on. "goals" lets six of each kind live and tells only what
// they have reached when; "goals daily daily daily" asks three, which is enough for a first look.
var days = args.Select(a => int.TryParse(a, out var number) ? number : 0).FirstOrDefault(n => n > 0, 60);
var chosen = args.SelectMany(a => Habit.All.Where(h => h.Name == a)).ToList();

// A Sunday, on the eve of a new season.
var birth = args.Select(a => DateTime.TryParse(a, CultureInfo.InvariantCulture, out var date) && a.Contains('-') ? date : default)
    .FirstOrDefault(d => d != default, new(2027, 2, 28))
    .AddHours(19);
var content = PublishedContent.Folder;
if (!PublishedContent.IsIn(content))
{
    Console.Error.WriteLine(PublishedContent.Missing);
    return 1;
}

var onlyGoals = args.Contains("goals");
if (chosen.Count == 0)
    chosen = [.. Habit.All.SelectMany(habit => Enumerable.Repeat(habit, onlyGoals ? 6 : 1))];
using var seats = new SemaphoreSlim(Environment.ProcessorCount);
var lives = chosen.ConvertAll(habit => (Habit: habit, Notes: Task.Factory.StartNew(() => Live(habit), TaskCreationOptions.LongRunning)));
var told = new List<(Habit, Notes)>();
foreach (var (habit, notes) in lives)
{
    told.Add((habit, await notes));
    if (!onlyGoals)
        Console.WriteLine(told[^1].Item2.Tell(habit));
}
Console.WriteLine(Goals.Tell(told));
return 0;

// One thread for each: content and player belong to the thread that asks for them.
Notes Live(Habit habit)
{
    seats.Wait();
    var folder = Directory.CreateTempSubdirectory("tarnwick-diary").FullName;
    var server = GameServer.StartAsync(new() { DataFolder = folder, ContentFolder = content }).Result;
    try
    {
        using var life = new Life(server.Services, habit, birth);
        life.Live(days);
        return life.Notes;
    }
    finally
    {
        server.DisposeAsync().AsTask().Wait();
        Directory.Delete(folder, true);
        seats.Release();
    }
}
