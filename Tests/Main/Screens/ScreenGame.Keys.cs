using Tarnwick.Engine;

namespace Tarnwick.Tests.Main.Screens;

/// Walks through screens with the keyboard.
public abstract partial class ScreenGame
{
    static readonly Key[] arrows = [Key.Down, Key.Right, Key.Up, Key.Left];

    /// The places to which Tab leads, but no arrow from where the arrows begin.
    protected List<string> BeyondArrows()
    {
        HashSet<Control> places = [],
            reached = [];
        Focus.Set(null);
        do robot.Press(Key.Tab);
        while (Focus.Current is { } next && places.Add(next));
        Queue<Control> todo = new(places.Take(1));
        while (todo.TryDequeue(out var from))
            foreach (var arrow in arrows)
            {
                Focus.Set(from, true);
                robot.Press(arrow);
                if (Focus.Current is { } to && reached.Add(to))
                    todo.Enqueue(to);
                Measure(from, arrow);
            }
        Focus.Set(null);
        return [.. places.Except(reached).Select(c => c.owner.Read())];
    }

    void Measure(Control from, Key arrow)
    {
        if (Environment.GetEnvironmentVariable("MEASURE") is not { } file || Focus.Current is not { } to)
            return;
        static Area Box(Control c)
        {
            var r = c.owner.rect!;
            return new(r.LocalToScreen(r.Area.Min), r.LocalToScreen(r.Area.Max) - r.LocalToScreen(r.Area.Min));
        }
        static string Name(Control c) => $"{c.owner.Read()} ({Box(c).Center.X:0},{900 - Box(c).Center.Y:0})";
        var way = $"{Navigation_} {Name(from)} {arrow} {Name(to)}";
        robot.Press(arrows[(Array.IndexOf(arrows, arrow) + 2) % 4]);
        if (to != from && from is not Slider)
            File.AppendAllText(file, $"{(Focus.Current == from ? "home" : "AWAY")} {way}\n");
        else
            File.AppendAllText(file, $"stay {way}\n");
    }

    static string Navigation_ =>
        $"{Tarnwick.Main.UI.Navigation.ActivePopup?.Data?.screenType ?? Tarnwick.Main.UI.Navigation.CurrentMenu?.Data?.screenType}";
}
