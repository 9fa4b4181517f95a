using System.Diagnostics;
using System.Globalization;
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Minigames;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.Network;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Window;

namespace Tarnwick.Tests.Play;

/// Plays the real program by a list of plain orders, one a line, and takes pictures on the way.
sealed partial class Player(GameWindow window, Session session)
{
    readonly Stopwatch watch = Stopwatch.StartNew();

    public const string Help = """
        Play SCRIPT|- [--data FOLDER] [--content FOLDER] [--size 1600x900]
        With LANG=fr_FR.UTF-8 before it the game speaks French; the scripts need not.

        A script has one order a line:
          enter             from the title to the home screen, as if the first steps had been made
          evening [STEP [FOLDER]]  makes the first steps, with taps, to the end or until one of that name has begun; pictures of all touches go into the folder
          die               ends the program as a power cut does
          home              at home: takes the presents and reads what there is to read
          for TEXT          waits until the text can be read; whoever speaks meanwhile is heard out
          welcome TEXT      the same, after the pages of all heroes who have just come
          press TEXT        presses the button or the words
          try TEXT          presses it if it is there
          tap X Y           presses a point, counted from the upper left corner
          drag X Y X Y      drags from one point to the other
          carry X Y X Y     the same without letting go, until "drop"
          hold X Y SECONDS
          key Escape
          type WORDS
          wait SECONDS
          picture FILE      writes what the window shows
          shapes NAME       the same in a wide, a large, a usual and a narrow window: NAME-wide.png and so on; tells what cannot be read well there, and which pictures are drawn too small
          begin NAME        new accounts begin with what the content names so, such as "demo"
          later HOURS       the server's clock goes forward, and the game hears of it
          day 2027-01-04    the server's clock stands at noon of that day; before "enter"
          won BATTLE        new accounts have won this battle and all of its mode before it, and no other of that mode
          trouble KIND PATH [COUNT]  the next calls to that path are "Slow", or an "Error", a "Drop" …
          letters           one of each kind arrives
          give AMOUNT ITEM  the player is given something, as by a victory
          grown LEVEL       all own heroes have that level, and the stars for it
          lesson NAME       is given again; who begins in the middle has had them all
          told NAME NAME …  nothing but these dialogs has been heard since the beginning or the last "told", in this order; without names it tells them
          open SCREEN NAME  goes to a screen, for the hero or battle of that name
          event NAME        enters it, as its poster does
          fight             with the strongest heroes, from the choice of the team until the battle is left
          hear              hears out whoever speaks
          buy OFFER         agrees to buy it, as a stall would
          curtain SECONDS   waits in real time until the next screen is there, and so much longer
          film NAME         plays a cinematic or a dialog
          minigame NAME     opens a little game
          touch [COUNT]     does so many of the things that are to be done in it, with taps and drags, or all
          battle NAME       fights with the own heroes; with "HERO HERO ... LEVEL" behind it others practise,
                            "blessed BLESSING ... against HERO ..." if wanted
          battles COUNT SEED  the heroes fight by themselves; what is seen must be what the battle library says
          story NAME [FILE] plays the story, with taps, until that battle is won; each battle leaves a picture, FILE-1.png and so on
          errands           follows the way to each errand that is not done, and tells where it leads
          castle [COUNT]    climbs the castle for so many rooms, with taps, or to the roof
          floor NUMBER      the castle is climbed as far as that; before it is entered again
          cost [X Y X Y]    prints what a frame takes of the processor, the three longest, and how much memory is held; while the pointer drags, if it is told from where to where
          slow MILLISECONDS tells from now on which frames take longer, and what for
          batches           prints what the frame is drawn with, call by call
          pictures          prints what the graphics card holds, the largest first
          walk SEED COUNT   presses at random while the server makes trouble and hours pass; the way home must always be found, and what is seen be what is owned
          stroll SEED COUNT  the same without any trouble, so that the game must know what the server knows
          compare           what the game believes of the account must be what the server knows
          draw              draws each frame from now on, as the program does: only so the memory that "cost" tells is true
          texts             prints what can be read
          sounds            tells from now on which sounds begin, and when
          small             prints the texts that are hard to read: small, covered, cut off, or larger than what they stand on
          tree NAME         prints the objects below the first one with that name
        """;

    readonly Robot robot = new()
    {
        Pass = SlowFrames.Pass,
        Rest = () =>
        {
            Tale.Listen();
            Sounds.Listen();
            Thread.Sleep(1);
        },
    };

    /// False as soon as an order cannot be carried out; then a last picture shows why.
    public bool Play(string script)
    {
        foreach (var line in script.Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            if (line.StartsWith('#'))
                continue;
            var (order, rest) = line.Split(' ', 2) is [var first, var others] ? (first, others) : (line, "");
            try
            {
                Obey(order, rest);
                Console.WriteLine($"{watch.Elapsed.TotalSeconds, 6:0.0}  {line}");
            }
            catch (Exception error)
                when (error
                        is InvalidOperationException
                            or FormatException
                            or ArgumentException
                            or IndexOutOfRangeException
                            or KeyNotFoundException
                )
            {
                Console.WriteLine($"{watch.Elapsed.TotalSeconds, 6:0.0}  {line}\n        {error.Message}");
                TakePicture("failed.png");
                return false;
            }
        }
        return true;
    }

    void Obey(string order, string rest)
    {
        var numbers = new Lazy<float[]>(() => [.. rest.Split(' ').Select(n => float.Parse(n, CultureInfo.InvariantCulture))]);
        Vector2 Point(int at) => new(numbers.Value[at], Screen.Size.Y - numbers.Value[at + 1]);
        switch (order)
        {
            case "enter":
                Enter();
                break;
            case "evening":
                var words = rest.Split(' ', 2);
                new FirstEvening(robot, TakePicture).Play(words[0], words.ElementAtOrDefault(1) ?? "");
                break;
            case "die":
                Process.GetCurrentProcess().Kill();
                break;
            case "home":
                new Evening(robot).ComeHome();
                break;
            case "for":
                robot.Listen(() => robot.Sees(Spoken(rest)), 120);
                break;
            case "welcome":
                bool IsThere() => robot.Sees(Spoken(rest));
                string? Further() =>
                    Array.Find([Spoken("Continue"), MenuManager.instance?.CurrentMenu is MenuNewUnit ? Spoken("OK") : ""], w =>
                        w != "" && robot.Sees(w)
                    );
                while (!robot.Listen(() => IsThere() || Screens.IsOpen && Further() != null, 120).Sees(Spoken(rest)))
                {
                    robot.Wait(3);
                    if (!IsThere() && Further() is { } button)
                        robot.Press(button).Wait(1);
                }
                break;
            case "press":
                // A sign that the server has not answered yet may still lie over it.
                robot.WaitUntil(() => robot.Reaches(Spoken(rest))).Press(Spoken(rest));
                break;
            case "try":
                if (robot.Sees(Spoken(rest)))
                    robot.Press(Spoken(rest));
                break;
            case "tap":
                robot.Press(Point(0));
                break;
            case "drag":
                robot.Drag(Point(0), Point(2));
                break;
            case "carry":
                robot.Down(Point(0)).Point(Vector2.Lerp(Point(0), Point(2), 0.5f), true).Point(Point(2), true);
                break;
            case "drop":
                robot.Up();
                break;
            case "hold":
                robot.Down(Point(0)).Wait(numbers.Value[2]).Up();
                break;
            case "key":
                robot.Press(Enum.Parse<Key>(rest));
                break;
            case "type":
                robot.Type(rest);
                break;
            case "wait":
                robot.Wait(numbers.Value[0]);
                break;
            case "picture":
                TakePicture(rest);
                break;
            case "shapes":
                var (width, height) = ((int)Screen.Size.X, (int)Screen.Size.Y);
                foreach (
                    var (shape, x, y) in new[] { ("wide", 2560, 1080), ("large", 1920, 1080), ("usual", 1280, 720), ("narrow", 1024, 768) }
                )
                {
                    GameWindow.Resize(x, y);
                    robot.Wait(0.1f);
                    // Only a frame that has been shown gives the window its new size.
                    window.Draw();
                    TakePicture($"{rest}-{shape}.png");
                    foreach (var fault in Legibility.Faults())
                        Console.WriteLine($"        {shape}: {fault}");
                    if (shape == "large")
                        foreach (var fault in Legibility.Blurred())
                            Console.WriteLine($"        {shape}: {fault}");
                }
                GameWindow.Resize(width, height);
                robot.Wait(0.1f);
                window.Draw();
                break;
            case "begin":
                Screens.BeginWith(session.Server!, rest);
                break;
            case "later":
                var clock = session.Server!.Services.Clock;
                clock.Offset += TimeSpan.FromHours(numbers.Value[0]);
                TimeSyncManager.Update(clock.Milliseconds);
                break;
            case "compare":
                robot.WaitUntil(() => NetworkHelper.instance!.IsIdle);
                if (Ledger.Differences(Screens.Own(session.Server!)) is { Count: > 0 } differences)
                    throw new InvalidOperationException(string.Join('\n', differences));
                break;
            case "day":
                var noon = DateTime.Parse(
                    rest,
                    CultureInfo.InvariantCulture,
                    DateTimeStyles.AdjustToUniversal | DateTimeStyles.AssumeUniversal
                );
                session.Server!.Services.Clock.Offset = noon.AddHours(12) - DateTime.UtcNow;
                break;
            case "won":
                Screens.HaveWon(session.Server!, rest);
                break;
            case "trouble":
                var trouble = rest.Split(' ');
                session.Server!.Services.Faults.Plan(
                    new()
                    {
                        ["kind"] = trouble[0],
                        ["path"] = trouble[1],
                        ["count"] = int.Parse(trouble.ElementAtOrDefault(2) ?? "1", CultureInfo.InvariantCulture),
                    }
                );
                break;
            case "letters":
                Post.Bring(session.Server!);
                break;
            case "give":
                Screens.Give(session.Server!, rest);
                break;
            case "grown":
                Screens.Grow(session.Server!, (int)numbers.Value[0]);
                break;
            case "lesson":
                Screens.Forget(session.Server!, rest);
                break;
            case "told":
                Tale.Compare(rest.Split(' ', StringSplitOptions.RemoveEmptyEntries));
                break;
            case "open":
                Screens.Open(rest);
                break;
            case "event":
                Screens.EnterEvent(rest);
                break;
            case "fight":
                new Evening(robot).FightWithTheBest();
                break;
            case "hear":
                robot.Wait(1).Listen(() => Screens.IsOpen && !Screens.IsSomebodySpeaking, 60).Wait(0.5f);
                break;
            case "buy":
                Screens.Buy(rest);
                break;
            case "curtain":
                Screens.Live(() => Screens.IsOpen);
                var end = Clock.Real + numbers.Value[0];
                Screens.Live(() => Clock.Real >= end);
                break;
            case "film":
                Films.Start(rest);
                break;
            case "minigame":
                SceneFieldManager.instance!.StartMinigame(
                    GameDataManager.Current!.names.Find<MinigameData>(rest)
                        ?? throw new FormatException($"There is no little game \"{rest}\""),
                    true
                );
                robot.WaitUntil(() => Screens.IsOpen && MinigameManager.instance.IsAlive(), 60);
                break;
            case "touch":
                for (var left = rest.Length > 0 ? (int)numbers.Value[0] : int.MaxValue; left > 0 && LittleGame.IsOn; left--)
                    new LittleGame(robot).Touch();
                break;
            case "battle":
                Battles.Start(rest);
                break;
            case "battles":
                if (!new Marathon((int)numbers.Value[1]).Run((int)numbers.Value[0]))
                    throw new InvalidOperationException("The battles were not in order");
                break;
            case "story":
                var (goal, file) = rest.Split(' ') is [var battle, var pictures] ? (battle, pictures) : (rest, null);
                new Evening(robot) { Fighting = number => TakePicture(file == null ? null : $"{file}-{number}.png") }.PlayUntil(goal);
                break;
            case "errands":
                new Errands(robot).Follow();
                break;
            case "castle":
                new Climb(robot).Play(rest.Length > 0 ? (int)numbers.Value[0] : int.MaxValue);
                break;
            case "floor":
                Screens.Climb(session.Server!, (int)numbers.Value[0]);
                break;
            case "cost":
                TellCost(rest.Length > 0 ? share => Input.SetPointer(Vector2.Lerp(Point(0), Point(2), share), share < 1) : null);
                break;
            case "slow":
                SlowFrames.Limit = numbers.Value[0];
                break;
            case "batches":
                TellBatches();
                break;
            case "pictures":
                TellPictures();
                break;
            case "walk" or "stroll":
                using (var walker = new Walker(robot, session.Server!, (int)numbers.Value[0]))
                    walker.Walk((int)numbers.Value[1], order == "walk");
                break;
            case "draw":
                Screens.Drawing = window.Draw;
                break;
            case "texts":
                Console.WriteLine(string.Join('\n', robot.Texts));
                break;
            case "sounds":
                Sounds.Tell();
                break;
            case "small":
                foreach (var fault in Legibility.Faults())
                    Console.WriteLine($"        {fault}");
                break;
            case "tree":
                if (World.Find(rest) is { } o)
                    Tell(o, 0);
                break;
            default:
                throw new FormatException("There is no such order");
        }
    }

    /// Scripts are written in English; where the game speaks another language, its words for the same are meant. The key of a text will do, too.
    /// The title has words before the catalogue is there.
    string Spoken(string words)
    {
        if (TextProvider.GetText(words) is var text && text != words)
            return text;
        if (TextProvider.instance is not { CurrentKey: not "en" } texts)
            return words;
        var english = texts.defaultLoca.GetIdsTable("en")!.Concat(TextProvider.CatalogueLoca()?.GetIdsTable("en") ?? []);
        return english.Where(t => t.Value == words).Select(t => texts.Translate(t.Key)).FirstOrDefault(robot.Sees) ?? words;
    }

    void Enter()
    {
        robot.WaitFor(TextProvider.GetText("TAP_TO_START"), 120).Wait(1);
        UserHelper.FinishFtue(true);
        robot.Press(World.Find("Tap")!).WaitUntil(() => MenuManager.instance?.CurrentMenu is Homepage, 120);
        robot.WaitUntil(() => Screens.IsOpen, 120);
    }

    void TakePicture(string? file)
    {
        if (file == null)
            return;
        // What has just been made gets its place in the next frame.
        robot.Wait(0.02f);
        var (width, height, pixels) = window.Capture();
        File.WriteAllBytes(file, Png.Write(width, height, pixels));
    }
}
