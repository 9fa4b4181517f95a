using System.Diagnostics;
using System.Numerics;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Start;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Server;

namespace Tarnwick.Tests.Play;

/// Presses at random while the server is slow or fails. The game must not get stuck: every wait ends, every screen shows something, no
/// exception is logged, and the back button always leads home.
sealed class Walker : IDisposable
{
    const float Patience = 60;

    /// Screens that are opened directly, besides those that can be reached from home.
    static readonly string[] screens =
    [
        "UNIT_LIST",
        "UNIT_DETAIL wren",
        "UNIT_DETAIL cassia",
        "EDIT_TEAM kettledown-1",
        "GUILD_HALL_MENU",
        "CASTLE",
    ];

    readonly Robot robot;
    readonly GameServer server;
    readonly Random dice;
    readonly Queue<string> steps = new();
    readonly List<string> errors = [];
    readonly SortedDictionary<string, int> seen = [];

    public Walker(Robot robot, GameServer server, int seed)
    {
        this.robot = robot;
        this.server = server;
        dice = new(seed);
        Log.Written += Listen;
        // Without a path no browser can be opened.
        Environment.SetEnvironmentVariable("PATH", "");
    }

    public void Dispose() => Log.Written -= Listen;

    void Listen(LogLevel level, string text)
    {
        Note($"{level}: {text}");
        // Errors about lost connections are expected; exceptions are not.
        if (level == LogLevel.Error && text.Contains("\n   at ", StringComparison.Ordinal))
            errors.Add(text);
    }

    public void Walk(int presses, bool troubles)
    {
        GoHome();
        for (var i = 0; i < presses; i++)
        {
            if (troubles && dice.Next(12) == 0)
                Trouble();
            if (dice.Next(40) == 0)
                Age();
            if (troubles && dice.Next(60) == 0 && User.instance.IsAccountLoaded())
                ToTitle();
            Step();
            robot.Wait(dice.NextSingle() * dice.NextSingle() * 1.2f);
            if (i % 3 == 2)
            {
                Settle();
                if (Bookkeeping.Fault(robot, troubles ? null : server) is { } fault)
                    throw Lost(fault);
            }
            var place = Navigation.ActivePopup?.GetType().Name
                ?? Navigation.CurrentMenu?.GetType().Name
                ?? SceneFieldManager.instance.CurrentSceneType.ToString();
            seen[place] = seen.GetValueOrDefault(place) + 1;
            if (World.IsQuitting)
                throw Lost("The game has ended");
            if (errors.Count > 0)
                throw Lost(errors[0]);
        }
        server.Services.Faults.Clear();
        GoHome();
        // A new day is greeted within seconds, and its presents count when the player has collected them.
        robot.Wait(6).WaitUntil(() => NetworkHelper.instance.IsIdle).Wait(2);
        GoHome();
        Console.WriteLine("        seen: " + string.Join(", ", seen.Select(s => $"{s.Key} {s.Value}")));
    }

    /// Moves the server's clock by some hours, so that days and events end and others begin.
    void Age()
    {
        var hours = 30 * dice.NextSingle() * dice.NextSingle();
        Note($"{hours:0.0} hours pass");
        server.Services.Clock.Offset += TimeSpan.FromHours(hours);
        TimeSyncManager.Update(server.Services.Clock.Milliseconds);
    }

    /// As when another machine takes the account over, whatever is under way.
    void ToTitle()
    {
        Note("to the title");
        User.instance.RedirectToSplashScreen();
    }

    void Trouble()
    {
        var kind = new[] { "Slow", "Slow", "Slow", "Drop", "DropAnswer", "DropAnswer", "Error", "Expired", "Locked" }[dice.Next(9)];
        var seconds = 0.3 + 5.7 * dice.NextDouble() * dice.NextDouble();
        server.Services.Faults.Plan(
            new()
            {
                ["kind"] = kind,
                ["path"] = kind is "Expired" or "Locked" ? "/accounts/" : "/",
                ["count"] = 1 + dice.Next(2),
                ["seconds"] = seconds,
            }
        );
        Note(kind == "Slow" ? $"trouble: Slow {seconds:0.0}" : "trouble: " + kind);
    }

    void Note(string step)
    {
        steps.Enqueue(step);
        if (steps.Count > 60)
            steps.Dequeue();
    }

    void Step()
    {
        // Little games also need drags.
        if (LittleGame.IsWaiting)
            new LittleGame(robot).Touch();
        else if (dice.Next(12) == 0 && IsHome && Controls().Count > 0)
        {
            var battle = "kettledown-" + (dice.Next(4) == 0 ? 2 : 1);
            Note("battle " + battle);
            Battles.Start(battle);
            robot.Wait(1);
            Settle();
        }
        else if (dice.Next(4) == 0 && IsHome && Controls().Count > 0)
        {
            var screen = screens[dice.Next(screens.Length)];
            Note("open " + screen);
            Screens.Go(screen);
        }
        // Leaves the start screen early, which would otherwise take up most of the time.
        else if (dice.Next(3) == 0 && (Navigation.CurrentMenu is MenuStart || Navigation.ActivePopup is TermsPopup))
            StepHome();
        else if (dice.Next(6) == 0)
            Back();
        // The first battles require a tap on the target.
        else if (
            dice.Next(4) == 0
            && Main.Battle.BattleRunner.Instance?.HumanController is { } human
            && FirstEvening.Enemy(human) is { } enemy
        )
            Press(enemy);
        else if (dice.Next(8) == 0)
            Press(new Vector2(dice.NextSingle(), dice.NextSingle()) * Screen.Size);
        else if (Controls() is { Count: > 0 } controls)
            Press(controls[dice.Next(controls.Count)]);
        else
            robot.Wait(0.2f);
    }

    /// From here any screen may be opened, unless the first steps are running.
    static bool IsHome =>
        !Navigation.IsPopupActive
        && Navigation.CurrentMenu?.Data?.screenType == ScreenType.HOME
        && !Main.Onboarding.FtueManager.instance.isRunning;

    void Back()
    {
        Note("back");
        robot.Press(Key.Escape);
    }

    void Press(Vector2 point)
    {
        if (WayOut is { } exit && Pointer.At(point, out _) is { } hit && Pointer.Above<IPointerDown>(hit) == exit)
            return;
        Note($"press {Name(Pointer.At(point, out _))} at {point:0}");
        robot.Press(point);
    }

    /// Presses even if something covers the object; later attempts will reach it.
    void Press(SceneObject button) => Press(button.rect!.LocalToScreen(button.rect.Area.Center));

    static string Name(SceneObject? o)
    {
        var names = new List<string>();
        for (; o != null && names.Count < 4; o = o.Parent)
            names.Add(o.name);
        return string.Join(" < ", names);
    }

    /// The button that closes the game, which must not be pressed.
    static SceneObject? WayOut =>
        Navigation.ActivePopup is GenericErrorPopup popup && popup.title.text == TextProvider.GetText("EXIT_TITLE") ? popup.okButton : null;

    static List<Vector2> Controls()
    {
        var exit = WayOut;
        return
        [
            .. from control in World.All<Control>()
            where control.IsInteractable && control.owner.rect != null && control.owner != exit
            let point = control.owner.rect!.LocalToScreen(control.owner.rect.Area.Center)
            where
                new Area(Vector2.Zero, Screen.Size).Contains(point)
                && Pointer.At(point, out _) is { } hit
                && Pointer.Above<IPointerDown>(hit) == control.owner
            select point,
        ];
    }

    static bool IsBusy =>
        SceneFieldManager.IsSceneLoading
        || SceneFieldManager.instance.fading?.IsInStandBy() == false
        // The test store asks the player although the game is waiting for it.
        || NetworkHelper.instance.IsLoadingOverlayActive() && World.First<StoreWindow>() == null
        // The popup of a new skill is closed by a tap in its middle.
        || Controls().Count == 0 && Navigation.ActivePopup is not Main.Menus.Units.PopupSkillUp && !LittleGame.IsWaiting;

    /// Waits until the game is ready, and fails if that takes too long.
    void Settle()
    {
        var watch = Stopwatch.StartNew();
        while (IsBusy)
        {
            if (watch.Elapsed.TotalSeconds > Patience)
                throw Lost(
                    $"The game waits for ever: scene loading {SceneFieldManager.IsSceneLoading}, curtain up {SceneFieldManager.instance.fading?.IsInStandBy()}, overlay {NetworkHelper.instance.IsLoadingOverlayActive()}, network idle {NetworkHelper.instance.IsIdle}, first steps {Main.Onboarding.FtueManager.instance.isRunning}, server {ServerListManager.instance?.IsLoadingServer()}, {Controls().Count} controls"
                );
            robot.Wait(0.1f);
        }
        // Some cinematics have no text for a while.
        for (var waited = 0f; robot.Texts.Count == 0 && Controls().Count < 2 && World.Find("ReadingLamp") == null; waited += 0.2f)
        {
            if (waited > Patience)
                throw Lost("An empty screen");
            robot.Wait(0.2f);
        }
    }

    /// Goes back until the home screen is shown, through the start screen if necessary.
    void GoHome()
    {
        Note("home");
        // The first evening is long.
        for (var i = 0; i < 600; i++)
        {
            Settle();
            if (errors.Count > 0)
                throw Lost(errors[0]);
            if (IsHome && Navigation.HistoriesCount == 1)
                return;
            StepHome();
            robot.Wait(0.6f);
        }
        throw Lost($"No way leads home: {Navigation.GetStringNavigation()}");
    }

    void StepHome()
    {
        // The first steps begin a forfeited battle again.
        if (
            Navigation.ActivePopup is Main.Battle.BattlePausePopup { forfeitButton.interactable: true } pause
            && !Main.Onboarding.FtueManager.instance.isRunning
        )
            Press(pause.forfeitButton.owner);
        // Battles and little games are left by buttons of their own.
        else if (SceneFieldManager.instance.CurrentSceneType == SceneType.BATTLE || LittleGame.IsWaiting)
            Step();
        else if (Screens.IsDialogRunning)
            Press(Screen.Size / 2);
        else if (Navigation.ActivePopup is TermsPopup terms)
        {
            foreach (var toggle in terms.toggles)
                toggle.isOn = true;
            terms.TryAccept();
        }
        else if (Navigation.ActivePopup is GenericErrorPopup popup)
            Press(
                popup.retryButton.Active ? popup.retryButton
                : popup.cancelButton.Active ? popup.cancelButton
                : popup.okButton
            );
        // The first steps only react to the object that they ask for.
        else if (Main.Onboarding.FtueManager.instance.isRunning && Controls() is { Count: > 0 } steps)
            Press(steps[dice.Next(steps.Count)]);
        // Some popups can only be closed by their buttons.
        else if (Navigation.ActivePopup is { canClickToClose: false } && Controls() is { Count: > 0 } answers)
            Press(answers[dice.Next(answers.Count)]);
        else if (Navigation.IsPopupActive)
            Back();
        else if (Navigation.CurrentMenu is MenuStart start)
            start.Go();
        else if (PopupManager.IsDialogRunning)
            robot.Press(Key.Enter);
        else
            Back();
    }

    public InvalidOperationException Lost(string why) =>
        new($"{why}\n  on the screen: {string.Join(" | ", robot.Texts)}\n  {string.Join("\n  ", steps)}");
}
