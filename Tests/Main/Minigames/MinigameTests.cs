/*
 * Tests the minigames at two levels. MinigameTests enters the whole program, registers a small
 * scene under the name that the song's background carries, starts the game through
 * SceneFieldManager, then plays with a robot's pointer and keys and checks the objects, popups,
 * gold and saved status. MinigameItemTests skips the game flow: it puts objects straight into the
 * active scene and checks how dragging moves them. Both share the room and the helpers that turn
 * world places into screen points, which need a main camera in the scene. The world and the scene
 * list are static, so each test enters the game or resets the world first.
 */
using System.Numerics;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Minigames;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Tarnwick.Tests.Main.Core;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Main.Minigames;

/// A little game in the real program, with a ball, a hat, a box for the ball, and a bell.
public sealed class MinigameTests : OnlineGame
{
    /// <summary>
    /// A place where no object of the room stands, so a drop here meets no target.
    /// </summary>
    static readonly Vector2 nowhere = new(0, 3);

    /// <summary>
    /// The BoxShape always comes first and gives the object its hitbox; tests reach it later
    /// through Get&lt;BoxShape&gt;() to see whether it is enabled.
    /// </summary>
    static SceneObject Thing(string name, Vector2 place, params ReadOnlySpan<Component?> components) =>
        new(name, [new BoxShape(), .. components]) { localPosition = new(place, 0) };

    /// <summary>
    /// Builds new objects at each call, so it can be registered as the maker of a scene and a
    /// replay starts with a full room. Only the ball disappears on validation, which is why a
    /// missing "Ball" serves as the sign that the first step is done.
    /// </summary>
    internal static IEnumerable<SceneObject> Room() =>
        [
            new("Eye", new Camera { isMain = true }),
            Thing("Box", new(4, 0), new MinigameDropTarget()),
            Thing("Ball", new(-4, 0), new MinigameDragDropSprite { itemDisapearOnValidation = true }),
            Thing("Hat", new(-2, 0), new MinigameDragDropSprite()),
            Thing("Bell", new(0, -2), new MinigameTapTarget()),
        ];

    /// The record of the catalogue with some steps. Names of missing objects must not stop the game.
    static MinigameData Song()
    {
        // This changes the record in the catalogue itself, not a private one: a later
        // StartMinigame with record 9 taken straight from the list still plays these two steps.
        var song = GameDataManager.Current!.GetMinigameDataList()[9];
        // Must be the name under which the room is registered with Scenes.
        song.sceneBackground = new("test-room");
        song.structure = new()
        {
            subStructure =
            [
                new()
                {
                    // The first step leaves its actionType at the default, which is played as a
                    // drag from dragObject to targetObject; the second step has to ask for Tap.
                    structureDataType = MinigameStructure.StructureDataType.Action,
                    minigameAction = new() { dragObject = "Ball", targetObject = "Box" },
                    minigameActionResults =
                    [
                        new()
                        {
                            // No "Nobody" and no "Never" exist in the room and the effect is
                            // empty, so only the delay of 1 second is left to hold up the next
                            // step. That is why tests wait 1.2 seconds before they touch the bell.
                            actionType = MinigameActionResultType.ANIMATOR,
                            animatorObjectName = "Nobody",
                            triggerName = "Dance",
                        },
                        new() { actionType = MinigameActionResultType.PLAY_FX, effect = new() },
                        new() { actionType = MinigameActionResultType.TIMELINE, timelineName = "Never" },
                        new() { actionType = MinigameActionResultType.DELAY, delayResult = 1 },
                    ],
                },
                new()
                {
                    structureDataType = MinigameStructure.StructureDataType.Action,
                    minigameAction = new() { actionType = MinigameInteractionType.Tap, tapObject = "Bell" },
                },
            ],
        };
        return song;
    }

    /// <summary>
    /// The scene is registered before the start, because the game looks it up by name. Waiting for
    /// the ball alone is not enough: the fading must be in stand-by too before the robot begins.
    /// </summary>
    void Begin()
    {
        EnterGame();
        Scenes.Register("test-room", Room);
        SceneFieldManager.instance.StartMinigame(Song(), true);
        Until(() => World.Find("Ball") != null && SceneFieldManager.instance.fading!.IsInStandBy());
    }

    /// <summary>
    /// Robots point in screen coordinates while the tests think in world places; this converts with
    /// the current main camera.
    /// </summary>
    internal static Vector2 Seen(Vector2 place) => Camera.Main!.WorldToScreen(place);

    void Drag(string thing, Vector2 to) => robot.Drag(Seen(PlaceOf(thing)), Seen(to));

    /// <summary>
    /// A missing object gives NaN for both coordinates. NaN differs from any real place and makes a
    /// "distance &lt; 0.01" check false, so the assertion fails instead of throwing on null.
    /// </summary>
    internal static Vector2 PlaceOf(string name) => World.Find(name) is { } o ? new(o.position.X, o.position.Y) : new(float.NaN);

    /// <summary>
    /// Compares exactly, without tolerance: a refused object must return to the very place where
    /// the room put it.
    /// </summary>
    static void IsAtHome() => Assert.Equal((new(-4, 0), new(-2, 0)), (PlaceOf("Ball"), PlaceOf("Hat")));

    [Fact]
    public void Only_the_current_step_can_be_done_and_the_end_is_rewarded()
    {
        // Three wrong moves come first: the bell belongs to the second step, the hat is not the
        // wanted object, and the ball is dropped away from the box.
        Begin();
        var gold = Gold;
        robot.Press(World.Find("Bell")!);
        Drag("Hat", new(4, 0));
        Drag("Ball", nowhere);
        IsAtHome();

        Drag("Ball", new(4, 0));
        Assert.Null(World.Find("Ball"));
        // Taps are ignored while an animation is running.
        robot.Press(World.Find("Bell")!).Wait(1.2f);
        // The bell was pressed during the delay, and 1.2 seconds later there is still no victory,
        // so that press was dropped and not kept for later.
        Assert.Null(Popup<MinigameVictory>());
        Assert.Equal(gold, Gold);

        robot.Press(World.Find("Bell")!);
        Until(() => Popup<MinigameVictory>() != null);
        // The 25 gold are already counted when the popup appears, before the player closes it.
        Assert.Equal(gold + 25, Gold);
        // A hasty press does not close it.
        Popup<MinigameVictory>()!.Dismiss();
        // The popup must survive the early Dismiss and go on to show its reward; only the Dismiss
        // after this and one more second closes it.
        Until(() => robot.Sees("25"));
        robot.Wait(1);
        Popup<MinigameVictory>()!.Dismiss();
        Until(() => Navigation.CurrentMenu is Homepage && World.Find("Bell") == null);
        Assert.Equal(MinigameStatuses.COMPLETED, UserInfo.Get().MinigameStatusManager.GetMinigameStatuses(9));

        // It can be played again from its beginning, for nothing.
        SceneFieldManager.instance.StartMinigame(GameDataManager.Current!.GetMinigameDataList()[9], true);
        Until(() => World.Find("Ball") != null && SceneFieldManager.instance.fading!.IsInStandBy());
        Drag("Ball", new(4, 0));
        robot.Wait(1.2f).Press(World.Find("Bell")!);
        // Once the end has begun, nobody can leave before it.
        SceneFieldManager.instance.OnReturnButton();
        Until(() => Popup<MinigameVictory>() != null);
        robot.Wait(2);
        // The wait gives the popup time to show a reward. Neither the text "25" nor a change from
        // gold + 25 may come on the second victory.
        Assert.Equal((false, gold + 25), (robot.Sees("25"), Gold));
    }

    [Fact]
    public void All_results_of_a_step_are_played_before_the_next_step()
    {
        EnterGame();
        var (dances, films) = (0, 0);
        // Begin is not used here, since it would register the plain room and start the song before
        // its results are replaced. The two extra objects count how often their action at 0.5
        // seconds is reached.
        Scenes.Register("test-room", () =>
            [
                .. Room(),
                new("Dancer", Tarnwick.Main.Menus.Minigames.Rooms.Room.Habits(("Dance", 0.5f, () => dances++))),
                new("Film", new Timeline(1) { calls = [(0.5f, () => films++)] }),
            ]
        );
        var song = Song();
        MinigameActionResult Collider(bool isOn) =>
            new()
            {
                actionType = MinigameActionResultType.COLLIDER,
                colliderObjectName = "Bell",
                enableCollider = isOn,
            };
        // One result object stands in three places, twice in the first step and once in the
        // second, so the full count is 3 dances.
        MinigameActionResult dance = new()
        {
            actionType = MinigameActionResultType.ANIMATOR,
            animatorObjectName = "Dancer",
            triggerName = "Dance",
        };
        // The bell is switched off first and on again last, so its hitbox tells whether the list
        // has been played to its end. The wait for "Rest" stands before the last result so that
        // the bell stays off until the dancer is done.
        song.structure.subStructure[0].minigameActionResults =
        [
            Collider(false),
            dance,
            dance,
            new() { actionType = MinigameActionResultType.TIMELINE, timelineName = "Film" },
            new() { actionType = MinigameActionResultType.DISAPPEAR, disappearObjectName = "Hat" },
            new()
            {
                actionType = MinigameActionResultType.WAIT_STATE_ANIMATOR,
                animatorObjectName = "Dancer",
                stateToWait = "Rest",
            },
            Collider(true),
        ];
        song.structure.subStructure[1].minigameActionResults =
        [
            dance,
            new() { actionType = MinigameActionResultType.DELAY, delayResult = 1 },
        ];
        var heard = Ears.Open("found");
        SceneFieldManager.instance.StartMinigame(song, true);
        Until(() => World.Find("Ball") != null && SceneFieldManager.instance.fading!.IsInStandBy());
        Drag("Ball", new(4, 0));
        // Right after the drop only the first result shows: the bell is off, the film has not
        // reached its call and the hat is still there.
        Assert.Equal((0, true, false), (films, World.Find("Hat") != null, World.Find("Bell")!.Get<BoxShape>()!.Enabled));
        robot.Wait(1.2f);
        Assert.Equal((2, 1, false, true), (dances, films, World.Find("Hat") != null, World.Find("Bell")!.Get<BoxShape>()!.Enabled));
        Assert.Empty(heard);
        robot.Press(World.Find("Bell")!);
        Until(() => Popup<MinigameVictory>() != null);
        // Until stops as soon as the popup exists, so a count of 3 proves that the dance of the
        // last step came before the victory. A sound heard twice would give "found found" and
        // fail.
        Assert.Equal((3, "found"), (dances, string.Join(' ', heard)));
    }

    [Fact]
    public void Two_games_that_open_together_are_announced_one_after_the_other()
    {
        EnterGame();
        var content = GameDataManager.Current!;
        foreach (var game in content.GetMinigameDataList().Values)
        {
            // All games get the same condition and are set to locked, so one finished battle 3
            // opens several at once. The title carries the id, which lets the loop below tell
            // which popup is showing.
            game.minigameUnlockCondition = new()
            {
                battleToUnlock = content.GetBattleDataList()[3],
                unlockType = GlobalUnlockType.BattleUnlock,
            };
            game.minigameTitle = $"GAME {game.internalId}";
            UserInfo.Get().MinigameStatusManager.SetStatus(game.internalId, MinigameStatuses.LOCKED);
        }
        NotificationManager.Post(new BattleCompletedNotification(3, 1), true);
        foreach (var game in new[] { 8, 9 })
        {
            // A popup that is not there yet gives null, which is not true, so the wait goes on.
            // Game 9 is only awaited after 8 was closed, which fixes the order.
            Until(() => Popup<MinigamePopup>()?.owner.Words().Contains($"GAME {game}") == true);
            Popup<MinigamePopup>()!.Close();
        }
        // Gives a further popup 60 frames to appear before checking that none is left.
        Frames(60);
        Assert.False(Navigation.IsPopupActive);
    }

    [Fact]
    public void Keys_do_one_step_after_the_other()
    {
        Begin();
        // Space alone does the drag of the first step; Enter does the tap once the delay of 1
        // second is over.
        robot.Press(Key.Space).Wait(0.1f);
        Assert.Null(World.Find("Ball"));
        robot.Wait(1.2f).Press(Key.Enter);
        Until(() => Popup<MinigameVictory>() != null);
    }

    [Fact]
    public void Arrows_choose_between_the_things_and_only_the_right_one_does_the_step()
    {
        Begin();
        // From the ball to the hat, which nobody wants.
        robot.Press(Key.Right).Press(Key.Right).Press(Key.Enter).Wait(0.1f);
        Assert.NotNull(World.Find("Ball"));
        // One step back from the hat is the ball, and the same key that did nothing on the hat now
        // completes the step.
        robot.Press(Key.Left).Press(Key.Enter).Wait(0.1f);
        Assert.Null(World.Find("Ball"));
    }

    [Theory]
    [InlineData(GlobalUnlockType.BattleUnlock)]
    [InlineData(GlobalUnlockType.UnitUnlock)]
    [InlineData(GlobalUnlockType.ItemUnlock)]
    public void A_battle_hero_or_item_that_opens_a_game_leads_to_its_announcement(GlobalUnlockType by)
    {
        EnterGame();
        var content = GameDataManager.Current!;
        var hero = UserInfo.Get().UnitManager.GetUnitList()[0].unitData!;
        // All three conditions are filled in each case and only unlockType differs, so the test
        // also shows that the type decides which one counts.
        content.GetMinigameDataList()[8].minigameUnlockCondition = new()
        {
            battleToUnlock = content.GetBattleDataList()[3],
            unitUnlock = hero,
            itemUnlock = new MinigameItemData { internalId = 77 },
            unlockType = by,
        };
        if (by == GlobalUnlockType.BattleUnlock)
            NotificationManager.Post(new BattleCompletedNotification(3, 1), true);
        else
        {
            // Heroes and items arrive as loot, not as a battle notification. The item must match
            // the condition in both its kind, MINIGAME, and its id, 77.
            ChangeTracer came =
                by == GlobalUnlockType.UnitUnlock
                    ? new UnitChangeTracer { playerUnits = [new(hero.internalId, 1, 1, 0, [])] }
                    : new ItemChangeTracer
                    {
                        itemType = (int)ItemType.MINIGAME,
                        itemId = 77,
                        newValue = 1,
                    };
            UserInfo.Get().TakeLoots(new() { changes = [came] });
        }
        Until(() => Popup<MinigamePopup>() != null);
        Popup<MinigamePopup>()!.Close();
        Frames(60);
        Assert.False(Navigation.IsPopupActive);
    }

    [Fact]
    public void A_game_is_marked_as_new_until_it_was_seen()
    {
        EnterGame();
        var song = GameDataManager.Current!.GetMinigameDataList()[9];
        foreach (var status in new[] { MinigameStatuses.NEW, MinigameStatuses.UNLOCKED })
        {
            // A new manager is made each time, so the change from NEW to UNLOCKED must come from
            // what SetMinigameSeen stored outside of it.
            Assert.Equal(status, new MinigameStatusManager().Refresh(song));
            UserHelper.SetMinigameSeen(9);
        }
    }

    [Fact]
    public void A_game_whose_reward_fails_shows_an_error_and_stays_open()
    {
        Begin();
        Drag("Ball", new(4, 0));
        robot.Wait(1.2f);
        // Set only after the first step, just before the tap that ends the game and makes it ask
        // for its reward.
        Fault("Error", "endMinigame", 5);
        robot.Press(World.Find("Bell")!);
        var question = Question();
        // Going back must not close the question; only OnOk does, and it leads home without
        // marking the game as completed.
        question.OnReturnButton();
        Assert.True(question.IsAlive());
        question.OnOk();
        Until(() => Navigation.CurrentMenu is Homepage && World.Find("Bell") == null);
        Assert.NotEqual(MinigameStatuses.COMPLETED, UserInfo.Get().MinigameStatusManager.GetMinigameStatuses(9));
    }

    [Fact]
    public void Leaving_early_brings_no_reward_and_the_game_stays_available()
    {
        Begin();
        // The ball is still held when the player leaves, and the pointer is released only
        // afterwards. The game started next must nevertheless let the ball be dragged and send it
        // home.
        robot.Down(Seen(new(-4, 0))).Point(Seen(nowhere), true);
        SceneFieldManager.instance.OnReturnButton();
        robot.Up();
        Until(() => Navigation.CurrentMenu is Homepage && World.Find("Bell") == null && SceneFieldManager.instance.fading!.IsInStandBy());
        Assert.NotEqual(MinigameStatuses.COMPLETED, UserInfo.Get().MinigameStatusManager.GetMinigameStatuses(9));
        SceneFieldManager.instance.StartMinigame(Song(), true);
        Until(() => World.Find("Ball") != null && SceneFieldManager.instance.fading!.IsInStandBy());
        Drag("Ball", nowhere);
        IsAtHome();
    }
}

/// <summary>
/// Checks single draggable objects without entering the game: each test resets the world, adds its
/// objects to the active scene and reads their places while a robot holds or releases them.
/// </summary>
public sealed class MinigameItemTests
{
    /// <summary>
    /// The pointer goes from (-4, 0) to (3, 2) in each case. A locked axis keeps its starting
    /// value, x = -4 or y = 0. In the box of the bell, centred on (0, -2), the ball stops at the
    /// corner nearest to the pointer, (0.5, -1.5).
    /// </summary>
    [Theory]
    [InlineData(MinigameInteractionConstraintType.None, 3, 2)]
    [InlineData(MinigameInteractionConstraintType.LockXMovement, -4, 2)]
    [InlineData(MinigameInteractionConstraintType.LockYMovement, 3, 0)]
    [InlineData(MinigameInteractionConstraintType.LockInBox, 0.5f, -1.5f)]
    public void Objects_can_be_dragged_within_their_limits(MinigameInteractionConstraintType constraint, float x, float y)
    {
        World.Reset();
        foreach (var thing in MinigameTests.Room())
            Scenes.Active.Add(thing);
        World.Find("Ball")!.Need<MinigameDragDropSprite>().SetConstraint(new() { constraintType = constraint, boxObject = "Bell" });
        new Robot().Down(MinigameTests.Seen(new(-4, 0))).Point(MinigameTests.Seen(new(3, 2)), true);
        Assert.True(Vector2.Distance(new(x, y), MinigameTests.PlaceOf("Ball")) < 0.01f, $"{MinigameTests.PlaceOf("Ball")}");
    }

    [Fact]
    public void An_object_on_a_canvas_follows_the_pointer_and_lets_the_drop_through()
    {
        World.Reset();
        var ball = new SceneObject("Ball", RectTransform.At(-200, 0, 100, 100), new Image(), new MinigameDragDropUI());
        var canvas = new Canvas();
        Scenes.Active.Add(new SceneObject("Screen", canvas) { ball });
        // Turns the anchored place (-200, 0), counted from the middle of the screen in canvas
        // units, into pixels. The offset below is scaled in the same way, so the expected move is
        // -200 + 90 = -110 and 0 + 60 = 60 at any scale.
        var start = Screen.Size / 2 - new Vector2(200, 0) * canvas.ScaleFactor;
        var robot = new Robot().Wait(0.05f).Down(start).Point(start + new Vector2(90, 60) * canvas.ScaleFactor, true);
        Assert.True(Vector2.Distance(new(-110, 60), ball.rect!.anchoredPosition) < 0.01f, $"{ball.rect.anchoredPosition}");
        // While held, the object lies under the pointer and would catch the drop meant for a
        // target beneath it, so it stops blocking raycasts until it is released.
        Assert.False(ball.Need<CanvasGroup>().blocksRaycasts);
        robot.Up();
        Assert.True(ball.Need<CanvasGroup>().blocksRaycasts);
    }

    [Theory]
    [InlineData(true, 3)]
    [InlineData(false, 0)]
    public void An_object_that_is_done_cannot_be_taken_again(bool isDone, float x)
    {
        World.Reset();
        foreach (var thing in MinigameTests.Room())
            Scenes.Active.Add(thing);
        var hat = World.Find("Hat")!.Need<MinigameDragDropSprite>();
        hat.hitboxDisapearOnValidation = true;
        var robot = new Robot().Down(MinigameTests.Seen(new(-2, 0))).Point(MinigameTests.Seen(new(3, 2)), true);
        // Validated while still held, the hat stays at x = 3 because the second press cannot take
        // it. Otherwise that press at (3, 2) takes it again and carries it to x = 0.
        if (isDone)
            hat.Validation();
        robot.Up().Down(MinigameTests.Seen(new(3, 2))).Point(MinigameTests.Seen(new(0, 2)), true);
        Assert.Equal(x, MinigameTests.PlaceOf("Hat").X, 0.01f);
    }
}
