/*
 * Lists the script orders for reading, waiting and pressing, and holds the methods behind them.
 * Each order passes its words to the robot or to a method here, and texts to look for go through
 * Spoken first. The orders that try several window sizes remember the current one and return to it
 * at the end, with Resize making sure that a new size is in effect before anything is measured.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Window;

namespace Tarnwick.Tests.Play;

/// Orders for reading, waiting and pressing.
sealed partial class Player
{
    /// <summary>
    /// The first word of a form is the order's name, and the words after it are counted from 0. So
    /// "drag 10 20 30 40" reads its points at 0 and 2, and in a window 720 high the first one is
    /// (10, 700) for the game.
    /// </summary>
    static Order[] Hands =>
        [
            new("for TEXT", "waits until the text is visible; continues dialogs meanwhile", (p, w) => p.WaitFor(w.Text)),
            new("welcome TEXT", "the same, after the pages of all new heroes", (p, w) => p.Welcome(w.Text)),
            new("press TEXT", "presses the button or the text", (p, w) => p.Press(w.Text)),
            new("try TEXT", "the same, but does nothing if there is none", (p, w) => p.Try(w.Text)),
            new("tap X Y", "presses a point, in pixels from the upper left corner", (p, w) => p.robot.Press(w.Point(0))),
            new("drag X Y X Y", "drags from the first point to the second", (p, w) => p.robot.Drag(w.Point(0), w.Point(2))),
            new("carry X Y X Y", "the same without releasing, until \"drop\"", (p, w) => p.Carry(w.Point(0), w.Point(2))),
            new("drop", "releases", (p, _) => p.robot.Up()),
            new("hold X Y SECONDS", "presses a point for that long", (p, w) => p.robot.Down(w.Point(0)).Wait(w.Number(2)).Up()),
            new("key Escape", "presses a key", (p, w) => p.robot.Press(Enum.Parse<Key>(w.Text))),
            new("type WORDS", "types a text", (p, w) => p.robot.Type(w.Text)),
            new("wait SECONDS", "advances the game", (p, w) => p.robot.Wait(w.Number(0))),
            new("curtain SECONDS", "waits until the next screen is open, and that many seconds more; in real time after \"slow\"", (_, w) =>
                Curtain(w.Number(0))
            ),
            new("hear", "reads the current dialog to its end", (p, _) => p.Hear()),
            new("picture FILE", "saves a picture of the window", (p, w) => p.TakePicture(w.Text)),
            new(
                "shapes NAME",
                "saves pictures in a wide, a large, a usual and a narrow window: NAME-wide.png …; prints texts that are hard to read, and blurred pictures",
                (p, w) => p.TakeShapes(w.Text)
            ),
            new(
                "reach NAME",
                "prints what is seen but not reached by a press, in three windows; red squares in NAME-usual.png … show where",
                (p, w) => p.TryReach(w.Text)
            ),
        ];

    void WaitFor(string text) => robot.Listen(() => robot.Sees(Spoken(text)), 120, $"\"{text}\"");

    void Welcome(string text)
    {
        bool IsThere() => robot.Sees(Spoken(text));
        // "OK" counts only in the menu of a new hero; elsewhere an empty word takes its place and
        // is skipped. The result is null if neither button is seen.
        string? Further() =>
            Array.Find([Spoken("Continue"), Navigation.CurrentMenu is MenuNewUnit ? Spoken("OK") : ""], w => w != "" && robot.Sees(w));
        while (!robot.Listen(() => IsThere() || Screens.IsOpen && Further() != null, 120).Sees(Spoken(text)))
        {
            // The screen may change during this pause, so the text and the button are both looked
            // up again before pressing.
            robot.Wait(3);
            if (!IsThere() && Further() is { } button)
                robot.Press(button).Wait(1);
        }
    }

    /// The text may still be covered by the sign that the game is waiting for the server.
    void Press(string text) => robot.WaitUntil(() => robot.Reaches(Spoken(text))).Press(Spoken(text));

    /// <summary>
    /// Looks once and does not wait, unlike Press, so a button that appears a moment later is not
    /// pressed.
    /// </summary>
    void Try(string text)
    {
        if (robot.Sees(Spoken(text)))
            robot.Press(Spoken(text));
    }

    /// <summary>
    /// Moves by way of the middle: from (0, 0) to (100, 40) it passes (50, 20). The press is held
    /// until "drop" releases it.
    /// </summary>
    void Carry(Vector2 from, Vector2 to) => robot.Down(from).Point(Vector2.Lerp(from, to, 0.5f), true).Point(to, true);

    static void Curtain(float seconds)
    {
        // After a press the curtain needs a moment before it falls.
        var start = Clock.Real;
        // If no curtain falls within 0.3 seconds, the wait goes on, so a press that opens no new
        // screen does not block the script.
        Screens.Live(() => !Screens.IsOpen || Clock.Real >= start + 0.3);
        Screens.Live(() => Screens.IsOpen);
        // The seconds count from the opening: opened at 2.0 with 1.5 to wait, it ends at 3.5 at
        // the earliest, and later if the screen is closed then.
        var end = Clock.Real + seconds;
        // It may have fallen again, for the portraits of a talk.
        Screens.Live(() => Clock.Real >= end && Screens.IsOpen);
    }

    /// <summary>
    /// The first second lets a dialog begin; without it the condition could already hold before
    /// anyone speaks.
    /// </summary>
    void Hear() => robot.Wait(1).Listen(() => Screens.IsOpen && !Screens.IsDialogRunning, 60).Wait(0.5f);

    void TakePicture(string? file)
    {
        if (file == null)
            return;
        // New objects are placed in the next frame.
        robot.Wait(0.02f);
        var (width, height, pixels) = window.Capture();
        File.WriteAllBytes(file, Png.Write(width, height, pixels));
    }

    void TakeShapes(string name)
    {
        var (width, height) = ((int)Screen.Size.X, (int)Screen.Size.Y);
        foreach (var (shape, x, y) in new[] { ("wide", 2560, 1080), ("large", 1920, 1080), ("usual", 1280, 720), ("narrow", 1024, 768) })
        {
            Resize(x, y);
            TakePicture($"{name}-{shape}.png");
            // Faults depend on the size and are searched anew for each shape, blurred pictures
            // only in the large window.
            foreach (var fault in Legibility.Faults().Concat(shape == "large" ? Legibility.Blurred() : []))
                Console.WriteLine($"        {shape}: {fault}");
        }
        Resize(width, height);
    }

    void TryReach(string name)
    {
        var (width, height) = ((int)Screen.Size.X, (int)Screen.Size.Y);
        foreach (var (shape, x, y) in new[] { ("usual", 1600, 900), ("narrow", 1024, 768), ("wide", 2560, 1080) })
        {
            Resize(x, y);
            robot.Wait(1.2f);
            // Made anew after each resize and pause, so that picture and faults belong to the same
            // layout.
            var reach = new Reach(window);
            File.WriteAllBytes($"{name}-{shape}.png", reach.Paint());
            foreach (var fault in reach.Faults())
                Console.WriteLine($"        {shape}: {fault}");
        }
        Resize(width, height);
    }

    void Resize(int width, int height)
    {
        GameWindow.Resize(width, height);
        robot.Wait(0.1f);
        // The window gets its new size when a frame is shown.
        window.Draw();
    }
}
