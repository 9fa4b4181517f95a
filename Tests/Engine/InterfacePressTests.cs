/*
 * Checks which object gets a press, a hover, a drag or a drop, and in what order the events
 * arrive. Small components write each event into a shared list, and the tests compare that list as
 * one text after each action of the robot. The pointer stays where the last action left it, so an
 * enter or exit appears only when the object under it changes. Screen points equal canvas units
 * here, with the centre at (800, 450).
 */
using System.Numerics;
using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Engine;

public sealed class InterfacePressTests : InterfaceTests
{
    /// <summary>
    /// Handed to the components of a test, so that events of different objects end up in one order.
    /// </summary>
    readonly List<string> calls = [];

    sealed class Ears(List<string> calls) : Component, IPointerDown, IPointerUp, IPointerClick, IPointerEnter, IPointerExit
    {
        public void OnPointerDown(PointerEvent e) => calls.Add(owner.name + " down");

        public void OnPointerUp(PointerEvent e) => calls.Add(owner.name + " up");

        public void OnPointerClick(PointerEvent e) => calls.Add(owner.name + " click");

        public void OnPointerEnter(PointerEvent e) => calls.Add(owner.name + " enter");

        public void OnPointerExit(PointerEvent e) => calls.Add(owner.name + " exit");
    }

    sealed class Hand(List<string> calls) : Component, IBeginDrag, IDrag, IEndDrag
    {
        public void OnBeginDrag(PointerEvent e) => calls.Add(owner.name + " begins");

        /// <summary>
        /// Adds up the pointer's movements, which lets a test compare the final place with the
        /// whole distance dragged. Without a rect nothing happens.
        /// </summary>
        public void OnDrag(PointerEvent e) => owner.rect?.anchoredPosition += e.delta;

        public void OnEndDrag(PointerEvent e) => calls.Add(owner.name + " ends");
    }

    sealed class Bowl(List<string> calls) : Component, IDrop
    {
        public void OnDrop(PointerEvent e) => calls.Add($"{e.dragged!.name} falls into {owner.name}");
    }

    /// <summary>
    /// Empties the list as well, so each check sees only what happened since the last one.
    /// </summary>
    string Take()
    {
        var text = string.Join(", ", calls);
        calls.Clear();
        return text;
    }

    [Fact]
    public void A_robot_plays_a_screen_by_its_texts()
    {
        var seconds = 0;
        var sign = Box("Sign", 0, 300, 400, 80, new Label("Waiting"));
        var button = new Button();
        // Repeating starts with the click, so the counter also proves that the press arrived.
        button.onClick.Add(() => button.Repeat(() => seconds++, 1, 1));
        canvas.Add(sign);
        canvas.Add(
            new SceneObject("Start", RectTransform.At(0, 0, 300, 110), new Image(), button) { new SceneObject("Label", new Label("PLAY")) }
        );
        player.Wait(0.1f).Press("PLAY").Wait(600);
        // The range leaves room for one repetition at the very end of the wait.
        Assert.InRange(seconds, 599, 600);
        Assert.Equal(["Waiting", "PLAY"], player.Texts);
        // The curtain is added last and lies on top. The robot must then refuse the press and name
        // what is in the way.
        canvas.Add(Box("Curtain", 0, 0, 2000, 2000));
        Assert.Contains("covered by \"Curtain\"", Assert.Throws<InvalidOperationException>(() => player.Press("PLAY")).Message);
    }

    [Fact]
    public void A_release_goes_to_the_pressed_object_and_a_click_needs_both()
    {
        canvas.Add(Box("A", -200, 0, 100, 100, new Ears(calls)));
        canvas.Add(Box("B", 200, 0, 100, 100, new Ears(calls)));
        player.Press(new Vector2(600, 450));
        Assert.Equal("A enter, A down, A up, A click", Take());
        // There is no new enter, as the pointer is still over A from the press before. Released
        // over B, A gets its up but neither object gets a click.
        player.Down(new(600, 450)).Point(new(1000, 450), true).Up();
        Assert.Equal("A down, A exit, B enter, A up", Take());
    }

    [Fact]
    public void A_button_that_shrinks_under_the_press_is_still_pressed_at_its_rim()
    {
        canvas.Add(Box("A", 0, 0, 400, 100, new Button(() => calls.Add("click"))));
        // The right edge is at 1000, so the point is 2 units inside. A hit area that shrank by
        // more than 1 % with the button would lose it, and the wait gives the button time to
        // shrink.
        player.Down(new(800 + 198, 450)).Wait(0.2f).Up();
        Assert.Equal("click", Take());
    }

    [Fact]
    public void Presses_rise_to_the_nearest_handler_and_stop_at_what_covers_it()
    {
        var blocker = Box("Blocker", 0, 0, 1600, 900);
        // A clear colour hides the blocker but does not let presses through; only the group added
        // later does.
        blocker.Get<Image>()!.color = Color.Clear;
        // The picture is what the pointer hits. It has no handler, so the events go up to its
        // parent.
        canvas.Add(new SceneObject("Handler", new Ears(calls)) { Box("Picture", 0, 0, 100, 100) });
        player.Press(new Vector2(800, 450));
        Assert.Equal("Handler enter, Handler down, Handler up, Handler click", Take());
        canvas.Add(blocker);
        player.Press(new Vector2(800, 450));
        Assert.Equal("Handler exit", Take());
        blocker.Add(new CanvasGroup { blocksRaycasts = false });
        player.Press(new Vector2(800, 450));
        Assert.Equal("Handler enter, Handler down, Handler up, Handler click", Take());
    }

    [Fact]
    public void A_drop_is_reported_before_the_end_of_the_drag()
    {
        var bean = Box("Bean", -300, 0, 80, 80, new Hand(calls));
        var pot = Box("Pot", 300, 0, 200, 200, new Bowl(calls));
        canvas.Add(pot);
        canvas.Add(bean);
        bean.Get<Image>()!.raycastTarget = true;
        player.Down(new(500, 450));
        // The bean follows the pointer and would be hit in place of the pot. Its drag goes on,
        // because it belongs to the object that was pressed.
        bean.Get<Image>()!.raycastTarget = false;
        for (var x = 500; x <= 1100; x += 50)
            player.Point(new(x, 450), true);
        player.Up();
        Assert.Equal("Bean begins, Bean falls into Pot, Bean ends", Take());
        // The bean has moved by the full 600, from 500 to 1100, less half its width. No part of
        // the way is lost before the drag begins.
        Near(new(1060, 410, 80, 80), Place(bean));
    }

    [Fact]
    public void Only_visible_pixels_and_unmasked_places_can_be_pressed()
    {
        // The left half of the texture is clear.
        var texture = new Texture("half", 2, 1, [0, 0, 0, 0, 255, 255, 255, 255]) { KeepPixels = true };
        var half = Box("Half", 0, 0, 200, 100, new Ears(calls));
        var image = half.Get<Image>()!;
        image.sprite = new()
        {
            name = "half",
            texture = texture,
            source = new(0, 0, 2, 1),
            size = new(2, 1),
        };
        image.alphaThreshold = 0.1f;
        var mask = new SceneObject("Mask", RectTransform.At(0, 25, 400, 50), new RectMask()) { half };
        // Undoes the mask's offset: the box covers 400 to 500 vertically, while the mask leaves
        // only 450 to 500.
        half.rect!.anchoredPosition = new(0, -25);
        canvas.Add(mask);
        player.Press(new Vector2(850, 470));
        Assert.Equal("Half enter, Half down, Half up, Half click", Take());
        // The first point is on the clear half and the second below the mask. Both miss, so a
        // single exit is all that is reported.
        player.Press(new Vector2(750, 470)).Press(new Vector2(850, 420));
        Assert.Equal("Half exit", Take());
    }

    [Fact]
    public void A_button_with_its_own_canvas_can_be_above_a_dark_layer()
    {
        var button = Box("Button", 0, 0, 200, 100, new Ears(calls));
        canvas.Add(button);
        // Added after the button, so it covers it and the first press reaches no listener.
        canvas.Add(Box("Dark", 0, 0, 1600, 900));
        player.Press(new Vector2(800, 450));
        Assert.Equal("", Take());
        var lift = button.Add(
            new Canvas
            {
                overrideSorting = true,
                sortingLayer = SortingLayer.AboveAll,
                sortingOrder = 101,
            }
        );
        player.Press(new Vector2(800, 450));
        Assert.Equal("Button enter, Button down, Button up, Button click", Take());
        Assert.Equal(2, Compose().Quads);
        // It is hidden with everything around it.
        var group = canvas.Add(new CanvasGroup { blocksRaycasts = false });
        player.Press(new Vector2(800, 450));
        Assert.Equal("Button exit", Take());
        group.blocksRaycasts = true;
        player.Press(new Vector2(800, 450));
        Take();
        lift.Destroy();
        // The wait lets the destruction take effect. The button is then below the dark layer again
        // and only loses the pointer.
        player.Wait(0.05f).Press(new Vector2(800, 450));
        Assert.Equal("Button exit", Take());
    }

    [Fact]
    public void Presses_reach_the_world_where_no_interface_covers_it()
    {
        // The camera shows 9 units on 900 pixels, so the stone at x = 2 is seen at 800 + 200 =
        // 1000, exactly where the panel is placed later.
        Scenes.Active.Add(new SceneObject("Camera", new Camera { size = 4.5f }));
        var stone = new SceneObject("Stone", new CircleShape { radius = 1 }, new Ears(calls)) { localPosition = new(2, 0, 0) };
        Scenes.Active.Add(stone);
        player.Press(stone);
        Assert.Equal("Stone enter, Stone down, Stone up, Stone click", Take());
        Assert.False(Pointer.PressBeganOverInterface);
        canvas.Add(Box("Panel", 200, 0, 50, 50));
        player.Press(new Vector2(1000, 450));
        Assert.Equal("Stone exit", Take());
        Assert.True(Pointer.PressBeganOverInterface);
    }

    [Fact]
    public void An_error_in_one_listener_is_logged_and_the_others_are_called()
    {
        var button = new Button(() => throw new InvalidOperationException("broken"), () => calls.Add("second"));
        canvas.Add(Box("Button", 0, 0, 200, 100, button));
        player.Press(new Vector2(800, 450));
        Assert.Equal("second", Take());
        // Tells the check at the end of the test that the one logged error is intended.
        ExpectedErrors = 1;
    }

    [Fact]
    public void A_canvas_through_a_camera_is_pressed_where_the_camera_shows_it()
    {
        var camera = new Camera { size = 2 };
        Scenes.Active.Add(new SceneObject("Camera", camera) { localPosition = new(30, 20, 0) });
        var screen = new SceneObject("Through", new Canvas { mode = CanvasMode.Camera, camera = camera })
        {
            Box("Button", 500, 200, 100, 100, new Ears(calls)),
        };
        Scenes.Active.Add(screen);
        // The button is 500 and 200 from the centre of the screen, just as on a canvas without a
        // camera, although the camera is at (30, 20) and shows only 4 units of height.
        player.Press(new Vector2(1300, 650));
        Assert.Equal("Button enter, Button down, Button up, Button click", Take());
        // The canvas has moved to the camera's position.
        Assert.Equal(30, screen.position.X, 0.01f);
    }
}
