/*
 * Plays first steps whose battle is fought on the server with the player's own team. The records
 * in Taught lead from the terms over one button to the battle and a last dialog, and the single
 * test follows them in that order. It loses the battle and then wins it, with failing calls at the
 * start of the battle and at the report of the end. Fighting supplies the runner of each battle,
 * and the test ends the battles itself through that runner.
 */
using Tarnwick.Client;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Onboarding;
using Tarnwick.Main.UI;
using Xunit;

namespace Tarnwick.Tests.Main.Onboarding;

/// The first battle that counts, with the player's own heroes.
public sealed class FirstBattleTests : LedGame
{
    /// <summary>
    /// The first string goes into the game's own record, the second brings further records. The
    /// enemy has 100000 health and an attack of 1, so the battle is not over before the test
    /// decides it.
    /// </summary>
    protected override (string, string) Taught =>
        (
            "\"firstSteps\": \"evening\", \"defaultBattleConfig\": \"rules\"",
            """
            {
                "dialog hello": { "lines": ["LEFT HELLO"] },
                "battle rules rules": { "elementalModifiersAsSingleArray": [1, 1, 1, 1, 1, 1, 1, 1, 1] },
                "battle brawl": { "id": 30, "enemy1": { "unit": "gnaw", "hp": 100000, "attack": 1 } },
                "first steps evening": { "steps": [
                    { "kind": "terms", "step": "terms", "at": "SPLASH NOTHING" },
                    { "kind": "press", "step": "look", "isLoginRequired": true, "at": "MENU HOME", "button": "HeroesButton" },
                    { "kind": "battle", "step": "brawl", "battle": "brawl", "usePlayerTeam": true, "restartOnLost": true, "requireNavigationPopBack": true, "units": [{ "unitData": "dorabel" }] },
                    { "kind": "dialog", "step": "hello", "at": "MENU HOME", "dialog": "hello" },
                ] },
            }
            """
        );

    [Fact]
    public void A_lost_battle_is_repeated_until_it_is_won_and_then_the_way_leads_home()
    {
        Tap();
        Accept();
        Assert.Equal("HeroesButton", Asked());
        Assert.Equal([true, true, false], new[] { "terms", "look", "brawl" }.Select(FtueManager.instance.IsFinished));
        // Set before the button is pressed, because the press finishes the step "look" and leads
        // straight to the start of the battle.
        Fault("Error", "/accounts/startBattle", code: "BROKEN", status: 400);
        Obey();
        // Nothing but an answer leads on.
        Assert.False(Question().CanClickToClose());
        Question().OnRetry();
        var lost = Fighting();
        // The hero dorabel has the id 7, so the battle was entered with the player's own team.
        Assert.Equal([7], UserInfo.Get().TeamManager.GetDefaultActiveTeam()!.teamUnitIds);
        lost.StartRoutine(lost.OnPlayerLose());
        var won = Fighting(lost);
        won.StartRoutine(won.OnPlayerWin());
        // The result screen may appear at any time during the wait, so each check presses its
        // button if it is there, until the dialog speaks.
        Until(() =>
        {
            Popup<BattleResultScreen>()?.OnContinue();
            return Spoken != null;
        });
        Assert.Equal("HELLO", Asked());
        Assert.IsType<Homepage>(Navigation.CurrentMenu);

        // The server hears of the end of the first steps, although the first call fails, and a network's login page answers the second.
        Fault("Error", "/accounts/completeFtue", code: "BROKEN", status: 400);
        Fault("Stranger", "/accounts/completeFtue", code: "<html>");
        Obey();
        Assert.Single(Requests(1, "/accounts/completeFtue"));
        // The client repeats the report by itself within these 31 seconds. The count goes from one
        // to two to three, and the third call meets no fault.
        robot.Wait(31);
        Assert.Equal(2, Requests(2, "/accounts/completeFtue").Length);
        LetServerFinish();
        robot.Wait(31);
        Assert.Equal(3, Requests(3, "/accounts/completeFtue").Length);
    }

    /// <summary>
    /// Waits for a battle that the player controls and whose fade is over. The battle before has to
    /// be given after a defeat, since its runner may still be the current one.
    /// </summary>
    BattleRunner Fighting(BattleRunner? before = null)
    {
        Until(() =>
            BattleRunner.Instance is { HumanController: not null } next
            && next != before
            && SceneFieldManager.instance.fading!.IsInStandBy()
        );
        return BattleRunner.Instance!;
    }
}
