/*
 * Wins a battle in the running game and follows the dialogs and films that come before the player
 * is home again. Follow enters the game and replaces its post-battle events, Win reports the
 * victory and asks the home screen for interruptions, and Read taps a dialog through and returns
 * its words with the scene they were shown in. Follow has to come before Win, since the events are
 * looked up in the data that it sets. The later tests queue or launch dialogs directly, without a
 * victory.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Core;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Main.Story;

/// The way from a battle back home, in the real game.
public sealed class HomeAgainTests : OnlineGame
{
    const int battle = 3;

    static DialogSequence Say(string words) => new() { dialogElements = [new() { locaWords = words }] };

    static PostBattleEvent Talk(string words) => new() { dialogSequence = Say(words) };

    /// <summary>
    /// The first action names a timeline that the film does not have. The dialog behind it can only
    /// be read if that action is passed over, so each film made here also checks this, unless a
    /// test puts another name in.
    /// </summary>
    static PostBattleEvent Film(string words) =>
        new()
        {
            eventType = PostBattleEventType.Cinematic,
            cinematicData = new()
            {
                cinematicActions =
                [
                    new() { cinematicType = CinematicActionType.TIMELINE, timelineName = "Missing" },
                    new() { dialogSequence = Say(words) },
                ],
            },
        };

    void Follow(PostBattleEventMenu menu, params PostBattleEvent[] events)
    {
        // Interruptions of the start itself must be over and the downloads finished first, or they
        // would mix with the scenes under test. The data is replaced only after EnterGame, when
        // Current exists.
        EnterGame();
        Until(() => !ScreenInterruptionManager.instance.IsRunning && DLCManager.instance.IsTagDownloaded("all"));
        GameDataManager.Current!.postBattleEvents = new()
        {
            sequences =
            [
                new()
                {
                    battleId = battle,
                    eventMenu = menu,
                    onlyOnFirstClear = true,
                    postBattleEvents = [.. events],
                },
            ],
        };
    }

    /// <summary>
    /// The count tells how often the battle has been won. With onlyOnFirstClear set, 1 lets the
    /// scenes play and 2 does not.
    /// </summary>
    static void Win(int count)
    {
        NotificationManager.Post(new BattleCompletedNotification(battle, count), true);
        ScreenInterruptionManager.instance.CheckIfInterrupt(ScreenType.HOME);
    }

    string Read()
    {
        // A runner can exist before its words do, so this waits for text as well. The scene is
        // noted before the first tap, because the end of the dialog may already lead to another
        // one.
        Until(() => PopupManager.IsDialogRunning && PopupManager.instance!.CurrentDialogRunner!.dialogText.text.text.Length > 0);
        var runner = PopupManager.instance!.CurrentDialogRunner!;
        var words = $"{SceneFieldManager.instance.CurrentSceneType}: {runner.dialogText.text.text}";
        // The condition itself taps, once for each time it is checked, so a dialog of any length
        // is read to its end.
        Until(() =>
        {
            runner.OnTap();
            return !runner.IsDialogRunning;
        });
        return words;
    }

    [Fact]
    public void Scenes_after_the_first_victory_play_in_their_order()
    {
        Follow(PostBattleEventMenu.HOME, Talk("before"), Film("film"), Talk("after"));
        GameDataManager.Current!.postBattleEvents!.sequences[0].endsStory = true;
        Win(1);
        Assert.Equal("MENU: before", Read());
        Assert.Equal("CINEMATIC: film", Read());
        Assert.Equal("MENU: after", Read());
        Assert.Equal(ScreenType.HOME, Navigation.CurrentNavigationData!.screenType);
        // This was the last battle of the story.
        Until(() => Popup<EndStoryPopup>() != null);
        Popup<EndStoryPopup>()!.Close();
        Until(() => !ScreenInterruptionManager.instance.IsRunning);

        // The same battle is won once more. Nothing can be waited for when nothing should happen,
        // so 100 frames pass before the check.
        Win(2);
        Frames(100);
        Assert.False(PopupManager.IsDialogRunning);
    }

    [Fact]
    public void A_film_waits_for_a_timeline_that_its_scene_starts_itself()
    {
        // The missing timeline of the first action is replaced by Lamps, which the film does have,
        // and autoStart is off. The action then waits for a timeline that nobody has started, and
        // the dialog behind it stays away until the test calls Play.
        var film = Film("after");
        film.cinematicData!.timelines["Lamps"] = [FilmMove.Start("x800")];
        (film.cinematicData.cinematicActions[0].timelineName, film.cinematicData.cinematicActions[0].autoStart) = ("Lamps", false);
        Follow(PostBattleEventMenu.HOME, film);
        Win(1);
        // The curtain must be gone before the 200 frames are counted. Otherwise a dialog could be
        // missing only because the scene was still fading in.
        Until(() => World.Find("Lamps") != null && SceneFieldManager.instance.fading!.IsInStandBy());
        Frames(200);
        Assert.False(PopupManager.IsDialogRunning);
        World.Find("Lamps")!.GetBelow<Timeline>()!.Play();
        Assert.Equal("CINEMATIC: after", Read());
        Until(() => !ScreenInterruptionManager.instance.IsRunning);
    }

    [Fact]
    public void Scenes_of_another_screen_are_dropped_when_the_home_screen_opens()
    {
        // The events belong to MIRROR, but Win asks for HOME. They must neither play nor stay
        // queued, which is why IsWaiting is checked too.
        Follow(PostBattleEventMenu.MIRROR, Talk("mirror"));
        Win(1);
        Frames(100);
        Assert.False(PopupManager.IsDialogRunning);
        Assert.False(PostBattleEventManager.instance.IsWaiting);
    }

    [Fact]
    public void Dialogs_wait_for_their_screen_and_play_one_after_the_other()
    {
        Follow(PostBattleEventMenu.HOME);
        var (manager, dialogs) = (ScreenInterruptionManager.instance, DialogInterruption.instance);
        // With DIALOG as the only interruption of the home screen, nothing else can come between
        // the queued dialogs.
        manager.interruptionsConfig[ScreenType.HOME] = [ScreenInterruptionType.DIALOG];
        var cancelled = Say("cancelled");
        // A dialog for another screen is kept under that screen and does not count as waiting
        // here. Remove is given the same object that was added, so only first and second are left.
        dialogs.AddDialog(ScreenType.HERO_EVENT_MENU, Say("elsewhere"));
        Assert.False(dialogs.IsWaiting);
        foreach (var dialog in new[] { Say("first"), cancelled, Say("second") })
            dialogs.AddDialog(ScreenType.HOME, dialog);
        dialogs.Remove(ScreenType.HOME, cancelled);
        manager.CheckIfInterrupt(ScreenType.HOME);
        Assert.Equal("MENU: first", Read());
        Assert.Equal("MENU: second", Read());
        Until(() => !manager.IsRunning);
        Assert.False(dialogs.IsWaiting);
    }

    [Fact]
    public void A_curtain_covers_the_screen_while_the_portraits_of_a_dialog_are_loading()
    {
        Follow(PostBattleEventMenu.HOME);
        var (curtain, panel) = (SceneFieldManager.instance.fading!, PopupManager.instance!.blockingPanel!);
        using var painted = new ManualResetEventSlim();
        // The loader stops until painted is set, which keeps the portrait loading for as long as
        // the test needs. The limit of a minute lets it end even if the test fails before Set.
        Assets.Register(source =>
        {
            painted.Wait(TimeSpan.FromMinutes(1));
            return Pixels.Read(source);
        });
        void Talk()
        {
            var dialog = Say("Who?");
            // The small world has no other asset.
            dialog.leftCharacter = new() { dialogMoodSpritesRef = [new("catalogue")] };
            PopupManager.LaunchDialog(dialog, null);
            // The panel blocks presses at once, while the curtain needs some frames to leave its
            // rest and to become opaque.
            Assert.True(panel.Active);
            Until(() => !curtain.IsInStandBy());
            Until(() => curtain.image.color.A == 1);
        }
        // This one is broken off.
        Talk();
        // Clearing the runner while its portrait is still loading must release both the panel and
        // the curtain, or the screen would stay covered. The second dialog takes the usual way,
        // where Set lets the loading finish.
        PopupManager.instance.CurrentDialogRunner!.Clear();
        Assert.False(panel.Active);
        Until(() => curtain.IsInStandBy());

        Talk();
        painted.Set();
        Assert.Equal("MENU: Who?", Read());
        Assert.False(panel.Active);
        Until(() => curtain.IsInStandBy());
    }

    [Fact]
    public void The_end_of_the_story_is_shown_once()
    {
        EnterGame();
        // The robot finds the button by the beginning of its words, so this text has to contain
        // what is pressed below.
        Write("POPUP_END_STORY {0}TELL US WHAT YOU THINK OF THE STORY, OF ITS END AND OF EVERYBODY IN IT{1}");
        Assert.NotNull(EndStoryPopup.ShowOnce());
        Assert.Null(EndStoryPopup.ShowOnce());
        robot.Wait(0.5f).Press("TELL US WHAT");
        Until(() => Popup<RatingPopup>() != null);
    }
}
