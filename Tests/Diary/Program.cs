/*
 * Turns the words of the command line into a list of players, lets them live side by side, each on
 * a server and in a folder of its own, and prints what they noted. Words are checked first, then
 * the content, and only then are the lives started. Their notes are awaited in the chosen order,
 * so the output does not depend on who finishes first.
 */
using Tarnwick.Diary;
using Tarnwick.Records.Core;
using Tarnwick.Server;

const string Help = """
    Simulates players on the real server, and prints a diary of each.

      dotnet run -c Release --project Tests/Diary -- [DAYS] [goals] [KIND …] [DATE]

      without words                   two months with four kinds of players
      30 daily daily 2026-12-24       two players of the same kind, for 30 days from that date on
      goals                           six of each kind, and only when they reached which goal
      goals daily daily daily         the same with three players, which is enough for a first look
      2 goals newcomer newcomer       the first two evenings
    """;
var unknown = args.FirstOrDefault(a => a != "goals" && !int.TryParse(a, out _) && !IsDate(a, out _) && Habit.All.All(h => h.Name != a));
if (unknown != null)
{
    Console.WriteLine($"{Help}\n\nKinds: {string.Join(", ", Habit.All.Select(h => h.Name))}");
    return unknown is "--help" or "-h" ? 0 : 1;
}

// The first positive number wins, and 60 stands in when there is none. A date does not parse as a
// whole number, so it cannot be taken for the days.
var days = args.Select(a => int.TryParse(a, out var number) ? number : 0).FirstOrDefault(n => n > 0, 60);
// Repeated names are kept: "daily daily" gives two players.
var chosen = args.SelectMany(a => Habit.All.Where(h => h.Name == a)).ToList();

// A Sunday, the day before a new season.
var birth = args.Select(a => IsDate(a, out var date) ? date : default).FirstOrDefault(d => d != default, new(2027, 2, 28)).AddHours(19);
var content = PublishedContent.Folder;
if (!PublishedContent.IsIn(content))
{
    Console.Error.WriteLine(PublishedContent.Missing);
    return 1;
}

var onlyGoals = args.Contains("goals");
if (chosen.Count == 0)
    chosen = [.. Habit.Usual.SelectMany(habit => Enumerable.Repeat(habit, onlyGoals ? 6 : 1))];
// Every life has a thread from the start, but only as many as there are processors run at once;
// the others block in Live.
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

static bool IsDate(string word, out DateTime date) => DateTime.TryParseExact(word, "yyyy-MM-dd", null, 0, out date);

// Each has its own thread, because the current content and player belong to a thread.
Notes Live(Habit habit)
{
    // Live blocks instead of awaiting, because after an await it could continue on another thread,
    // without the current content and player.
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
        // The life is already disposed when this runs. The server stops before its folder is
        // deleted, and the seat is given back last.
        server.DisposeAsync().AsTask().Wait();
        Directory.Delete(folder, true);
        seats.Release();
    }
}
