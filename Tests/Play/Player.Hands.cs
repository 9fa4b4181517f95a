using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Window;

namespace Tarnwick.Tests.Play;

/// Looking, waiting and touching.
sealed partial class Player
{
    static Order[] Hands =>
        [
            new("for TEXT", "waits until the text can be read; whoever speaks meanwhile is heard out", (p, w) => p.WaitFor(w.Text)),
            new("welcome TEXT", "the same, after the pages of all heroes who have just come", (p, w) => p.Welcome(w.Text)),
            new("press TEXT", "presses the button or the words", (p, w) => p.Press(w.Text)),
            new("try TEXT", "presses it if it is there", (p, w) => p.Try(w.Text)),
            new("tap X Y", "presses a point, counted from the upper left corner", (p, w) => p.robot.Press(w.Point(0))),
            new("drag X Y X Y", "drags from one point to the other", (p, w) => p.robot.Drag(w.Point(0), w.Point(2))),
            new("carry X Y X Y", "the same without letting go, until \"drop\"", (p, w) => p.Carry(w.Point(0), w.Point(2))),
            new("drop", "lets go", (p, _) => p.robot.Up()),
            new("hold X Y SECONDS", "presses a point for so long", (p, w) => p.robot.Down(w.Point(0)).Wait(w.Number(2)).Up()),
            new("key Escape", "presses a key", (p, w) => p.robot.Press(Enum.Parse<Key>(w.Text))),
            new("type WORDS", "types them", (p, w) => p.robot.Type(w.Text)),
            new("wait SECONDS", "lets so much time pass in the game", (p, w) => p.robot.Wait(w.Number(0))),
            new("curtain SECONDS", "waits until the next screen is there, and so much longer; in real time after \"slow\"", (_, w) =>
                Curtain(w.Number(0))
            ),
            new("hear", "hears out whoever speaks", (p, _) => p.Hear()),
            new("picture FILE", "writes what the window shows", (p, w) => p.TakePicture(w.Text)),
            new(
                "shapes NAME",
                "the same in a wide, a large, a usual and a narrow window: NAME-wide.png and so on; tells what cannot be read well there, and which pictures are drawn too small",
                (p, w) => p.TakeShapes(w.Text)
            ),
        ];

    void WaitFor(string text) => robot.Listen(() => robot.Sees(Spoken(text)), 120);

    void Welcome(string text)
    {
        bool IsThere() => robot.Sees(Spoken(text));
        string? Further() =>
            Array.Find([Spoken("Continue"), MenuManager.instance?.CurrentMenu is MenuNewUnit ? Spoken("OK") : ""], w =>
                w != "" && robot.Sees(w)
            );
        while (!robot.Listen(() => IsThere() || Screens.IsOpen && Further() != null, 120).Sees(Spoken(text)))
        {
            robot.Wait(3);
            if (!IsThere() && Further() is { } button)
                robot.Press(button).Wait(1);
        }
    }

    /// A sign that the server has not answered yet may still lie over it.
    void Press(string text) => robot.WaitUntil(() => robot.Reaches(Spoken(text))).Press(Spoken(text));

    void Try(string text)
    {
        if (robot.Sees(Spoken(text)))
            robot.Press(Spoken(text));
    }

    void Carry(Vector2 from, Vector2 to) => robot.Down(from).Point(Vector2.Lerp(from, to, 0.5f), true).Point(to, true);

    static void Curtain(float seconds)
    {
        Screens.Live(() => Screens.IsOpen);
        var end = Clock.Real + seconds;
        Screens.Live(() => Clock.Real >= end);
    }

    void Hear() => robot.Wait(1).Listen(() => Screens.IsOpen && !Screens.IsSomebodySpeaking, 60).Wait(0.5f);

    void TakePicture(string? file)
    {
        if (file == null)
            return;
        // What has just been made gets its place in the next frame.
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
            foreach (var fault in Legibility.Faults().Concat(shape == "large" ? Legibility.Blurred() : []))
                Console.WriteLine($"        {shape}: {fault}");
        }
        Resize(width, height);
    }

    void Resize(int width, int height)
    {
        GameWindow.Resize(width, height);
        robot.Wait(0.1f);
        // Only a frame that has been shown gives the window its new size.
        window.Draw();
    }
}
