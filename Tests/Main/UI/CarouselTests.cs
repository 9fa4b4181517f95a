/*
 * Moves a carousel of four pages by drags, calls, points and its own clock, and compares the page
 * it names with the place where it really stands. The constructor builds the strip, the points and
 * the window, and starts each test on page 1. CurrentId changes as soon as a turn is decided,
 * while Position follows and is exact only on arrival. The counters turns and arrivals keep these
 * two moments apart.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Tests.Main.Core;
using Xunit;

namespace Tarnwick.Tests.Main.UI;

public sealed class CarouselTests : WidgetFixture
{
    const float window = 400;

    readonly CarouselView view;
    readonly CarouselPoints points;
    int turns;
    int arrivals;

    public CarouselTests()
    {
        var strip = new SceneObject("Strip", RectTransform.Fill());
        for (var i = 0; i < 4; i++)
            strip.Add(new SceneObject("Page", new RectTransform()));
        // With autoSwap at 0 the pages do not turn by themselves, so time can pass in the other
        // tests.
        view = new()
        {
            container = new() { container = strip },
            autoSwap = 0,
        };
        var row = CarouselPoints.Create(Skin.Middle(400, 30), out points);
        view.points = points;
        root.Add(
            new SceneObject("Screen", new Canvas())
            {
                row,
                new SceneObject("Window", RectTransform.At(0, 0, window, 300), view, view.container) { strip },
            }
        );
        view.OnIndexChange += () => turns++;
        view.OnMoveEnded += () => arrivals++;
        // One frame lets the layout give the window its size before Reset. GoTo reports a change
        // of page, so turns is set back afterwards.
        Pass(0.02f);
        view.Reset();
        view.GoTo(1);
        turns = 0;
    }

    /// Drags by a share of the window; negative values move to the left.
    void Drag(float way)
    {
        // The finger stays down when this returns. Only OnEndDrag, or leaving the screen, lets the
        // page go.
        var from = Screen.Size / 2;
        view.OnBeginDrag(new() { pressPosition = from });
        Input.SetPointer(from + new Vector2(way * view.container.GetScreenSize().X, 0), true);
        World.Frame(0.02f);
    }

    [Theory]
    [InlineData(1, -0.15f, 2, 1)]
    [InlineData(1, 0.15f, 0, 1)]
    [InlineData(1, -0.05f, 1, 0)] // too short: the page moves back
    [InlineData(0, 0.3f, 0, 1)] // there is no page before the first
    [InlineData(3, -0.3f, 3, 1)]
    public void A_swipe_turns_one_page(int from, float way, int to, int told)
    {
        view.GoTo(from);
        turns = 0;
        Drag(way);
        Assert.Equal((to, told), (view.CurrentId, turns));
        // The strip follows the finger before it is released: from page 1, a drag of -0.15 gives
        // 1.15. CurrentId has already changed by then, but the page arrives only after OnEndDrag.
        Assert.Equal(from - way, view.Position, 0.02f);
        view.OnEndDrag(new());
        Pass(6);
        Assert.Equal((to, 1), (view.Position, arrivals));
    }

    [Fact]
    public void A_movement_with_a_curve_cannot_be_interrupted()
    {
        // If the drag took hold, it would pull the page to about 0.5. Instead it goes on towards 2
        // and stops exactly there, as the curve ends at 0.
        view.GoToSmoothWithEnding(2, new Curve((0, 0), (0.5f, 0.2f), (1, 0)), 2);
        Drag(0.5f);
        Pass(0.2f);
        Assert.InRange(view.Position, 1.3f, 1.9f);
        Pass(0.4f);
        Assert.Equal((2, 1), (view.Position, arrivals));
        // The next one is as slow as usual, and can be interrupted.
        view.GoToSmooth(1);
        Pass(0.7f);
        Assert.Equal(1, arrivals);
        Drag(-0.15f);
        Assert.Equal(2, view.CurrentId);
    }

    [Fact]
    public void Points_follow_the_page_and_lead_to_others()
    {
        // Writes one sign for each point, x for the lit one. Page 2 of four gives --x-.
        string Lit() =>
            string.Concat(
                points.owner.GetAllBelow<CarouselButton>().Select(p => p.owner.GetBelow<RoundImage>()!.color == Skin.Honey ? 'x' : '-')
            );
        view.GoTo(2);
        List<string> seen = [Lit()];
        Assert.Equal(3, points.owner.GetAllBelow<RoundImage>().Count(p => p.color.A < 1));
        points.owner.GetAllBelow<CarouselButton>()[0].Click();
        Pass(6);
        seen.Add(Lit());
        Assert.Equal((0, 0f), (view.CurrentId, view.Position));
        // The number of points follows the pages only at Reset, so the fourth is gone after it and
        // not before.
        view.container.container.Children[3].DestroyNow();
        view.Reset();
        seen.Add(Lit());
        Assert.Equal(["--x-", "x---", "x--"], seen);
    }

    [Fact]
    public void A_page_that_was_held_while_its_screen_was_left_moves_back()
    {
        Drag(-0.05f);
        // Switching the screen off and on stands in for the release that never comes.
        view.owner.Active = false;
        view.owner.Active = true;
        Pass(6);
        Assert.Equal((1, 1), (view.Position, arrivals));
    }

    [Fact]
    public void Pages_turn_by_themselves_after_a_pause_and_start_again_after_the_last()
    {
        view.autoSwap = 4;
        view.Reset();
        view.GoTo(3);
        Pass(4.1f);
        Assert.Equal(0, view.CurrentId);
        // The pause starts anew on arrival, so the test first waits for that. Then 3.5 seconds are
        // too short for the pause of 4, and 4.1 are enough.
        for (var i = 0; i < 100 && arrivals == 0; i++)
            Pass(0.1f);
        Pass(3.5f);
        Assert.Equal(0, view.CurrentId);
        Pass(0.6f);
        Assert.Equal(1, view.CurrentId);
    }
}
