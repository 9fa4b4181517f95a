using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Minigames;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Tests.Play;

/// Going somewhere, and doing there what one comes for.
sealed partial class Player
{
    static Order[] Ways =>
        [
            new("enter", "from the title to the home screen, as if the first steps had been made", (p, _) => p.Enter()),
            new(
                "evening [STEP [FOLDER]]",
                "makes the first steps, with taps, to the end or until one of that name has begun; pictures of all touches go into the folder",
                (p, w) => new FirstEvening(p.robot, p.TakePicture).Play(w[0], w[1])
            ),
            new("home", "at home: takes the presents and reads what there is to read", (p, _) => new Evening(p.robot).ComeHome()),
            new("open SCREEN NAME", "goes to a screen, for the hero, battle or shop of that name", (_, w) => Screens.Open(w.Text)),
            new("buy OFFER", "agrees to buy it, as a stall would", (_, w) => Screens.Buy(w.Text)),
            new("event NAME", "enters it, as its poster does", (_, w) => Screens.EnterEvent(w.Text)),
            new("errands", "follows the way to each errand that is not done, and tells where it leads", (p, _) =>
                new Errands(p.robot).Follow()
            ),
            new("film NAME", "plays a cinematic or a dialog", (_, w) => Films.Start(w.Text)),
            new(
                "told NAME NAME …",
                "nothing but these dialogs has been heard since the beginning or the last \"told\", in this order; without names it tells them",
                (_, w) => Tale.Compare([.. w.All])
            ),
            new("minigame NAME", "opens a little game", (p, w) => p.OpenMinigame(w.Text)),
            new("touch [COUNT]", "does so many of the things that are to be done in it, with taps and drags, or all", (p, w) => p.Touch(w)),
            new(
                "battle NAME",
                "fights with the own heroes; with \"HERO HERO ... LEVEL\" behind it others practise, \"blessed BLESSING ... against HERO ...\" if wanted",
                (_, w) => Battles.Start(w.Text)
            ),
            new("auto", "lets the heroes fight by themselves, or no longer", (p, _) =>
                p.robot.Press(World.All<Hud>().First().autoButton.owner)
            ),
            new("fight", "with the strongest heroes, from the choice of the team until the battle is left", (p, _) =>
                new Evening(p.robot).FightWithTheBest()
            ),
            new("log", "keeps the log of this battle", (_, _) => BattleRunner.Instance!.KeepLog()),
            new("replay [FILE]", "fights the last logged battle once more, or that of a file, which must go the same way", (p, w) =>
                p.Replay(w.Text)
            ),
            new("battles COUNT SEED", "the heroes fight by themselves; what is seen must be what the battle library says", (_, w) =>
                Compete(w)
            ),
            new(
                "story NAME [FILE]",
                "plays the story, with taps, until that battle is won; each battle leaves a picture, FILE-1.png and so on",
                (p, w) => p.PlayStory(w[0], w[1])
            ),
            new("castle [COUNT]", "climbs the castle for so many rooms, with taps, or to the roof", (p, w) =>
                new Climb(p.robot).Play(w.Count(0, int.MaxValue))
            ),
            new(
                "walk SEED COUNT",
                "presses at random while the server makes trouble and hours pass; the way home must always be found, and what is seen be what is owned",
                (p, w) => p.Walk(w, true)
            ),
            new("stroll SEED COUNT", "the same without any trouble, so that the game must know what the server knows", (p, w) =>
                p.Walk(w, false)
            ),
        ];

    void Enter()
    {
        robot.WaitFor(TextProvider.GetText("TAP_TO_START"), 120).Wait(1);
        UserHelper.FinishFtue(true);
        robot.Press(World.Find("Tap")!).WaitUntil(() => MenuManager.instance?.CurrentMenu is Homepage, 120);
        robot.WaitUntil(() => Screens.IsOpen, 120);
    }

    void Replay(string file)
    {
        if (file.Length == 0)
            BattleLogs.WatchLast();
        else
            BattleLogs.Watch(file);
        string? difference = null;
        robot.WaitUntil(() => BattleRunner.Instance is BattleReplayRunner { Outcome: not null } replay && Look(replay), 600);
        if (difference != null)
            throw new InvalidOperationException("The battle went another way: " + difference);

        bool Look(BattleReplayRunner replay)
        {
            difference = replay.Difference;
            return true;
        }
    }

    void OpenMinigame(string name)
    {
        var game = GameDataManager.Current!.names.Find<MinigameData>(name)
            ?? throw new FormatException($"There is no little game \"{name}\"");
        SceneFieldManager.instance!.StartMinigame(game, true);
        robot.WaitUntil(() => Screens.IsOpen && MinigameManager.instance.IsAlive(), 60);
    }

    void Touch(Words words)
    {
        for (var left = words.Count(0, int.MaxValue); left > 0 && LittleGame.IsOn; left--)
            new LittleGame(robot).Touch();
    }

    static void Compete(Words words)
    {
        if (!new Marathon((int)words.Number(1)).Run((int)words.Number(0)))
            throw new InvalidOperationException("The battles were not in order");
    }

    void PlayStory(string goal, string file) =>
        new Evening(robot) { Fighting = number => TakePicture(file == "" ? null : $"{file}-{number}.png") }.PlayUntil(goal);

    void Walk(Words words, bool withTrouble)
    {
        using var walker = new Walker(robot, session.Server!, (int)words.Number(0));
        walker.Walk((int)words.Number(1), withTrouble);
    }
}
