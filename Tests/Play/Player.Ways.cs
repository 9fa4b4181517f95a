/*
 * Moves the game between screens and plays there, mostly through the robot, which waits, listens
 * to dialogs and presses. Short orders call Screens, Films or Battles directly; longer ones hand
 * the robot to a helper such as Evening, Climb or Walker. Enter and OpenMinigame end with a wait
 * for the state that the next order needs. When no battle runs, a replay differs or a walk ends in
 * disagreement, the methods throw, and Play reports the message as a failed order.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Minigames;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Tests.Play;

/// Orders that go to a screen, and those that play there.
sealed partial class Player
{
    /// <summary>
    /// Play compares the whole first word, so "battle" and "battles" are separate orders.
    /// </summary>
    static Order[] Ways =>
        [
            new("enter", "goes from the title to the home screen and skips the first steps", (p, _) => p.Enter()),
            new(
                "evening [STEP [FOLDER]]",
                "plays the first steps, to the end or until the named one has begun; saves a picture of each tap in the folder",
                (p, w) => new FirstEvening(p.robot, p.TakePicture).Play(w[0], w[1])
            ),
            new("home", "at home: collects all presents and closes all popups", (p, _) => new Evening(p.robot).ComeHome()),
            new("open SCREEN NAME", "opens a screen, for the hero, battle, shop or offer of that name; see also \"buy\"", (_, w) =>
                Screens.Open(w.Text)
            ),
            new("buy OFFER", "buys an offer", (_, w) => Screens.Buy(w.Text)),
            new("event NAME", "enters an event", (_, w) => Screens.EnterEvent(w.Text)),
            new("errands", "presses the button of each errand that is not done, and prints where it leads", (p, _) =>
                new Errands(p.robot).Follow()
            ),
            new("film NAME", "plays a cinematic or a dialog", (_, w) => Films.Start(w.Text)),
            new(
                "told NAME NAME …",
                "checks that exactly these dialogs were shown since the last \"told\", in this order; without names it prints them",
                (_, w) => Tale.Compare([.. w.All])
            ),
            new("minigame NAME", "opens a little game", (p, w) => p.OpenMinigame(w.Text)),
            new("touch [COUNT]", "in a little game: does that many steps, or all", (p, w) => p.Touch(w)),
            new(
                "battle NAME",
                "starts a battle with the player's heroes, or with others: \"battle NAME HERO HERO … LEVEL blessed BLESSING … against HERO …\", of which the last two are optional",
                (_, w) => Battles.Start(w.Text)
            ),
            new("auto", "reads the current dialog to its end, and switches auto mode on or off", (p, _) => p.SwitchAuto()),
            new(
                "fight",
                "from the choice of the team: selects the strongest heroes, and fights until the battle has been left; for a battle that has begun see \"auto\"",
                (p, _) => new Evening(p.robot).FightWithTheBest()
            ),
            new("log", "saves the log of the current battle", (_, _) => (BattleRunner.Instance ?? throw NoBattle()).KeepLog()),
            new("replay [FILE]", "repeats the battle of the last log, or of a file, and checks that it goes the same way", (p, w) =>
                p.Replay(w.Text)
            ),
            new("battles COUNT SEED", "fights battles in auto mode, and checks that the screen agrees with the battle library", (_, w) =>
                Compete(w)
            ),
            new(
                "story NAME [FILE]",
                "plays the story until that battle is won; saves a picture of each battle: FILE-1.png, FILE-2.png …",
                (p, w) => p.PlayStory(w[0], w[1])
            ),
            new("castle [COUNT]", "plays that many rooms of the castle, or up to the roof", (p, w) =>
                new Climb(p.robot).Play(w.Count(0, int.MaxValue))
            ),
            new(
                "walk SEED COUNT",
                "presses at random while the server fails and hours pass; checks that the way home is always found, and that the screen shows the actual state",
                (p, w) => p.Walk(w, true)
            ),
            new("stroll SEED COUNT", "the same without failures; also checks that game and server agree", (p, w) => p.Walk(w, false)),
        ];

    /// <summary>
    /// Made here but thrown by the caller, so it fits after `??`. FormatException is one of the
    /// kinds that Play catches.
    /// </summary>
    static FormatException NoBattle() => new("No battle is running");

    void Enter()
    {
        // Works only from the title: this text, looked up in the current language, is the sign
        // that the start screen is there.
        robot.WaitFor(TextProvider.GetText("TAP_TO_START"), 120).Wait(1);
        // Comes before the tap, because the wait after the tap accepts no other menu than
        // Homepage.
        UserHelper.FinishFtue(true);
        robot.Press(World.Find("Tap")!).WaitUntil(() => Navigation.CurrentMenu is Homepage, 120);
        // Being the current menu is not yet being open; without this second wait the next order
        // might press too early.
        robot.WaitUntil(() => Screens.IsOpen, 120);
    }

    void SwitchAuto()
    {
        // The hud stands for a running battle: without one the order fails at once instead of
        // waiting.
        var hud = World.First<Hud>() ?? throw NoBattle();
        // Listen gets through the dialog first, so the press comes when a screen is open and no
        // dialog runs. The button is a switch: a second "auto" undoes the first.
        robot.Listen(() => Screens.IsOpen && !Screens.IsDialogRunning, 60).Press(hud.autoButton.owner);
    }

    void Replay(string file)
    {
        // Comparing with false lets two cases pass: no battle at all (null) and one whose end is
        // registered (true). Only a battle without a registered end is refused.
        if (BattleRunner.Instance?.IsEndRegistered() == false)
            throw new InvalidOperationException("The battle still runs. Its log is saved at its end");
        if (file.Length == 0)
            BattleLogs.WatchLast();
        else
            BattleLogs.Watch(file);
        // Set by Look while Listen waits. If it is still null afterwards, the replay agreed.
        string? difference = null;
        // Asking for a BattleReplayRunner with an outcome keeps an earlier, finished battle from
        // ending the wait. Look runs only when both hold and reads the difference at that moment,
        // so nothing depends on Instance after Listen returns.
        robot.Listen(() => BattleRunner.Instance is BattleReplayRunner { Outcome: not null } replay && Look(replay), 600);
        if (difference != null)
            throw new InvalidOperationException("The battle went differently: " + difference);

        // Returns true even when there is a difference, because it is the end of the replay that
        // ends the wait.
        bool Look(BattleReplayRunner replay)
        {
            difference = replay.Difference;
            return true;
        }
    }

    void OpenMinigame(string name)
    {
        // Needs loaded game data. An unknown name fails here, before any scene is started.
        var game = GameDataManager.Current!.names.Find<MinigameData>(name)
            ?? throw new FormatException($"There is no little game \"{name}\"");
        SceneFieldManager.instance.StartMinigame(game, true);
        // Waits for both the screen and the game in it, so that "touch" can follow directly.
        robot.WaitUntil(() => Screens.IsOpen && MinigameManager.instance.IsAlive(), 60);
    }

    /// <summary>
    /// Ends after the given number of steps or when the game is over, whichever comes first.
    /// Without a count the number is int.MaxValue, so the game's end decides. With no little game
    /// on, nothing happens and the order succeeds.
    /// </summary>
    void Touch(Words words)
    {
        for (var left = words.Count(0, int.MaxValue); left > 0 && LittleGame.IsOn; left--)
            new LittleGame(robot).Touch();
    }

    /// <summary>
    /// "battles 50 7" gives 50 to Run and 7 to Marathon as the seed. The casts cut off fractions.
    /// </summary>
    static void Compete(Words words)
    {
        if (!new Marathon((int)words.Number(1)).Run((int)words.Number(0)))
            throw new InvalidOperationException("There were errors in these battles");
    }

    /// <summary>
    /// Evening passes the number of each battle: FILE "run" and number 3 give "run-3.png". Without
    /// FILE, TakePicture gets null instead of a name.
    /// </summary>
    void PlayStory(string goal, string file) =>
        new Evening(robot) { Fighting = number => TakePicture(file == "" ? null : $"{file}-{number}.png") }.PlayUntil(goal);

    /// <summary>
    /// Takes the seed first and the count second, the other way round from "battles". Compare
    /// follows both "walk" and "stroll".
    /// </summary>
    void Walk(Words words, bool withTrouble)
    {
        using var walker = new Walker(robot, session.Server!, (int)words.Number(0));
        walker.Walk((int)words.Number(1), withTrouble);
        try
        {
            Compare();
        }
        catch (InvalidOperationException difference)
        {
            // The walker makes the exception from the message; `using` disposes of it only when
            // the method ends, so it can still be asked here. Errors from Walk itself lie outside
            // the try and pass unchanged.
            throw walker.Lost(difference.Message);
        }
    }
}
