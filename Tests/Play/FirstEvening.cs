using System.Numerics;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Minigames;
using Tarnwick.Main.Onboarding;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Tests.Play;

/// Plays the first steps like a new player: reads, taps what the game points out, and fights.
sealed class FirstEvening(Robot robot, Action<string> takePicture)
{
    const float longestPause = 40;

    static BasePopup? Popup => Navigation.ActivePopup;
    static Hud? Battle => BattleRunner.Instance is { } battle && battle.IsAlive() ? World.First<Hud>() : null;

    /// Plays until a step has begun, or to the end. Saves a picture of every tap if there is a folder for them.
    public void Play(string lastStep = "", string pictures = "")
    {
        if (!FtueManager.instance.isRunning)
            robot.WaitFor(TextProvider.GetText("TAP_TO_START"), 120).Wait(1).Press(World.Find("Tap")!);
        if (pictures.Length > 0)
            Directory.CreateDirectory(pictures);
        var (start, last, count, step) = (Clock.UnscaledNow, Clock.UnscaledNow, 0, "");
        while (FtueManager.instance is { isComplete: false } or { isRunning: true } || Navigation.CurrentMenu is not Homepage)
        {
            robot.Wait(0.1f);
            if (UserHelper.LoadFtueStepName() is var now && now != step)
            {
                step = now;
                Console.WriteLine($"        {Clock.UnscaledNow - start, 6:0.0} s  {step}");
            }
            if (step.Length > 0 && step == lastStep)
                return;
            if (Clock.UnscaledNow - last > longestPause)
                throw new InvalidOperationException($"The first steps are stuck at \"{step}\": {string.Join(" | ", robot.Texts)}");
            if (Touch() is not { } touch)
                continue;
            last = Clock.UnscaledNow;
            if (pictures.Length > 0)
            {
                // Characters that have just entered stand still by then.
                robot.Wait(2);
                takePicture(Path.Combine(pictures, $"{++count:00}-{step}.png"));
            }
            touch();
            robot.Wait(0.3f);
        }
        robot.WaitUntil(() => Screens.IsOpen, 60);
    }

    /// Waits. If something is still being downloaded, that may take longer.
    Robot Look(float seconds) => robot.Wait(seconds).WaitUntil(() => !Screens.IsVeiled, 120);

    /// The next thing to do; null while the game is busy.
    Action? Touch()
    {
        if (Screens.IsVeiled)
            return null;
        if (Popup is TermsPopup terms)
            return () =>
            {
                foreach (var toggle in terms.toggles)
                    robot.Press(toggle.owner);
                Look(0.5f).Press(TextProvider.GetText("BUTTON_ACCEPT"));
            };
        if (Screens.IsDialogRunning)
            return () =>
            {
                // The first tap completes the line, the second one continues.
                robot.Press(Screen.Size / 2);
            };
        if (LittleGame.IsWaiting)
            return new LittleGame(robot).Touch;
        if (Screens.Wanted is { } wanted)
            return () => Look(0.5f).Press(wanted);
        if (
            Popup is BattleResultScreen or PopupLevelUp or Main.Menus.Units.PopupSkillUp
            && robot.Sees(TextProvider.GetText("BUTTON_CONTINUE"))
        )
            return () => Look(2.5f).Press(TextProvider.GetText("BUTTON_CONTINUE"));
        if (Popup is PopupResultRewards or MinigameVictory || Navigation.CurrentMenu is Main.Menus.Units.MenuNewUnit)
            return () => Look(3).Press(TextProvider.GetText("BUTTON_OK"));
        if (Battle is not { } hud || BattleRunner.Instance!.HumanController is not { } human || !human.SelectedUnit.IsAlive())
            return null;
        // Uses auto mode if it is allowed; otherwise taps an enemy.
        return hud.autoButton.HudSystemButtonMode switch
        {
            HudSystemButtonMode.Auto_Off when !BattleRunner.Instance!.IsScriptRunning => () => robot.Press(hud.autoButton.owner),
            HudSystemButtonMode.Auto_Off_Disable when Enemy(human) is { } enemy => () => robot.Press(enemy),
            _ => null,
        };
    }

    internal static Vector2? Enemy(HumanController human) =>
        World
            .All<SlotSelecter>()
            .Where(place => !human.IsAutoBattleRunning() || place != human.AutoTarget)
            .Where(place => place.controller != human && place.unitOnSpot is { } unit && unit.IsAlive() && !unit.IsDead())
            .Select(place =>
                (Vector2?)human.GetPlayerCamera()!.Camera.WorldToScreen(new(place.owner.position.X, place.owner.position.Y + 0.8f))
            )
            .FirstOrDefault();
}
