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
        robot.Press(Key.Tab);
        while (Focus.Current is { } next && places.Add(next))
            robot.Press(Key.Tab);
        Queue<Control> todo = new(places.Take(1));
        while (todo.TryDequeue(out var from))
            foreach (var arrow in arrows)
            {
                Focus.Set(from, true);
                robot.Press(arrow);
                if (Focus.Current is { } to && reached.Add(to))
                    todo.Enqueue(to);
            }
        // The next screen is read without a ring, which would select a blessing.
        Focus.Leave(null);
        return [.. places.Except(reached).Select(c => c.owner.Read())];
    }
}
