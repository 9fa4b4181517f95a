/*
 * Lists the exhibits, shows them in a window, or writes one as a PNG file, depending on the words
 * of the command line. Show runs in real time until the window closes, while Picture steps the
 * world by hand and captures it at fixed moments. Both make the window before they fill the scene,
 * and return the exit code: 0, or 1 when there is no display or no such exhibit.
 */
using Tarnwick.Engine;
using Tarnwick.Gallery;
using Tarnwick.Window;

// Shows anything a player can see, by name: in the window, or as a picture at a given size and time.
Log.Written += (level, text) => Console.Error.WriteLine($"{level}: {text}");
var options = new Options(args);
switch (options.Words)
{
    case ["list"]:
        foreach (var name in Exhibits.All.Keys)
            Console.WriteLine(name);
        return 0;
    case ["show", .. var names]:
        // Without a name this is the first exhibit in ordinal order; names after the first are
        // ignored.
        return Show(names.FirstOrDefault() ?? Exhibits.All.Keys.First());
    case ["picture", var name, var path]:
        return Picture(name, path);
    default:
        Console.WriteLine(
            """
            list                        the names of all exhibits
            show [NAME]                 in the window; Page Up and Page Down turn the pages
            picture NAME FILE.png       as a picture
              --size 1280x720           of the window
              --time 0.5                seconds after the beginning
              --frames 12 --every 0.083 a strip of several moments, left to right, five in a row
              --crop X,Y,W,H            only a part, from the upper left corner
            """
        );
        return 1;
}

int Show(string name)
{
    if (!VirtualDisplay.HasDisplay)
    {
        Console.Error.WriteLine("There is no display. \"picture\" works without one.");
        return 1;
    }
    using var window = new GameWindow("Tarnwick gallery", options.Width, options.Height);
    // The window has to exist by now, as some exhibits read Screen.Size while they build their
    // scene.
    if (!Exhibits.Show(name))
        return Unknown(name);
    var all = Exhibits.All.Keys.ToList();
    var watch = System.Diagnostics.Stopwatch.StartNew();
    while (!Raylib_cs.Raylib.WindowShouldClose())
    {
        var seconds = (float)watch.Elapsed.TotalSeconds;
        // Restarted before the frame, so the time for drawing it, and for building a newly chosen
        // exhibit, counts towards the next one.
        watch.Restart();
        window.Frame(seconds);
        var turn =
            Raylib_cs.Raylib.IsKeyPressed(Raylib_cs.KeyboardKey.PageDown) ? 1
            : Raylib_cs.Raylib.IsKeyPressed(Raylib_cs.KeyboardKey.PageUp) ? -1
            : 0;
        // Adding the count keeps the remainder from going negative: Page Up on the first of 40
        // gives (0 - 1 + 40) % 40 = 39, the last.
        if (turn != 0)
            Exhibits.Show(name = all[(all.IndexOf(name) + turn + all.Count) % all.Count]);
    }
    return 0;
}

int Picture(string name, string path)
{
    // Opened before the window and, as the first "using", released after it.
    using var display = VirtualDisplay.Open();
    if (display == null)
    {
        Console.Error.WriteLine("There is no display, and Xvfb is not installed (apt-get install xvfb).");
        return 1;
    }
    using var window = new GameWindow("Tarnwick gallery", options.Width, options.Height);
    if (!Exhibits.Show(name))
        return Unknown(name);
    var strip = new List<(int Width, int Height, byte[] Pixels)>();
    // Small steps, as in the game.
    Pass(options.Time);
    // The first picture is taken at Time and the others Every seconds apart: 12 frames with 0.083
    // after a start at 0.5 end near 1.41 seconds.
    for (var frame = 0; frame < options.Frames; frame++)
    {
        if (frame > 0)
            Pass(options.Every);
        strip.Add(options.Crop(window.Capture()));
    }
    var (width, height, pixels) = Strip.Join(strip);
    File.WriteAllBytes(path, Png.Write(width, height, pixels));
    Console.WriteLine($"{path}: {width} × {height}");
    return 0;

    void Pass(float seconds)
    {
        // One frame without any time runs first, even if there are no seconds to pass.
        World.Frame(0);
        // The last step is shortened to hit the moment: 0.083 becomes four steps of 1/60 and one
        // of about 0.016. The small limit ignores what rounding leaves over.
        for (var left = seconds; left > 0.0001f; left -= 1 / 60f)
        {
            World.Frame(Math.Min(left, 1 / 60f));
            // What loads meanwhile lives in real time.
            Thread.Sleep(1);
        }
    }
}

static int Unknown(string name)
{
    Console.Error.WriteLine($"No exhibit is called \"{name}\"; \"list\" names them all.");
    return 1;
}
