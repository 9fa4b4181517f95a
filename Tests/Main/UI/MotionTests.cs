/*
 * Lets time pass in measured steps and looks at animated widgets in the middle of a movement and
 * after it. The tests build their widgets below the fixture's root, then interrupt them with a new
 * value, a new start or by hiding them, and check that nothing of the old run remains. Ranges are
 * used where a movement is under way, exact values where it has come to rest. The camera test
 * changes the shared screen size and has to put it back.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Tests.Main.Core;
using Xunit;

namespace Tarnwick.Tests.Main.UI;

/// Widgets that move by themselves, and are shown again or changed before they have arrived.
public sealed class MotionTests : WidgetFixture
{
    [Fact]
    public void A_bar_shows_where_it_goes_until_another_value_ends_that()
    {
        var ends = 0;
        root.Add(Skin.Bar("green", Skin.Middle(400, 40), out var bar, runs: true));
        // Counts completed runs, so that one cut short can be told from one that arrived.
        bar.onFillAnimationCompleteCallback = () => ends++;
        Pass(0.02f);
        (bool, bool) Parts() => (bar.fill.owner.Active, bar.target!.owner.Active);
        bar.SetValueAnimated(0.2f, 0.8f);
        Pass(0.1f);
        Assert.InRange(bar.Value, 0.3f, 0.75f);
        Assert.Equal((true, true), Parts());
        // Setting the value directly ends the run: a second later it is still 0, the callback has
        // not been called, and both the fill and the target mark are hidden.
        bar.Value = 0;
        Pass(1);
        Assert.Equal((0f, 0), (bar.Value, ends));
        Assert.Equal((false, false), Parts());
        bar.SetValueAnimated(0, 1);
        Pass(1);
        Assert.Equal((1f, 1), (bar.Value, ends));
    }

    [Fact]
    public void Levels_that_are_shown_again_begin_anew_and_wait_while_they_are_hidden()
    {
        root.Add(UIProgressAnimatedBar.Create(Skin.Middle(400, 40), out var bar));
        // The arrays hold one entry for each level passed through. Two entries from level 7 end at
        // 8; the three below start at 3 and end at 5, where 50 of 100 fills half the bar.
        bar.RefreshAnimated([0, 0], 40, 150, [100, 100], 7);
        Pass(1.2f);
        Assert.Equal("8", bar.levelText!.text);
        bar.RefreshAnimated([0, 0, 0], 0, 50, [100, 100, 100], 3);
        // Checked before another frame passes: the new start must replace the old level and fill
        // at once.
        Assert.Equal(("3", 0f), (bar.levelText.text, bar.fill.Value));
        Pass(0.3f);
        bar.owner.Active = false;
        // Five seconds are enough for the whole run, as the end of this test shows. If hidden time
        // counted, the level would already be 5 when the bar returns.
        Pass(5);
        bar.owner.Active = true;
        Pass(0.1f);
        Assert.Equal("3", bar.levelText.text);
        Assert.InRange(bar.fill.Value, 0.3f, 0.6f);
        Pass(5);
        Assert.Equal(("5", 0.5f), (bar.levelText.text, bar.fill.Value));
    }

    [Fact]
    public void A_picture_that_appears_twice_keeps_its_colour()
    {
        var picture = new Image { color = Color.White.WithAlpha(0.5f) };
        var thing = new SceneObject("Picture", new RectTransform(), picture, new OpacityFadeIn { autoFade = true });
        root.Add(thing);
        Pass(0.3f);
        Assert.InRange(picture.color.A, 0.1f, 0.2f);
        (thing.Active, thing.Active) = (false, true);
        // Showing it again starts from clear at once. The fade was interrupted at an alpha between
        // 0.1 and 0.2, so it must remember the 0.5 from before the first run, or the picture would
        // stay too pale.
        Assert.Equal(0, picture.color.A);
        Pass(1.1f);
        Assert.Equal(0.5f, picture.color.A);
    }

    [Fact]
    public void Dots_appear_one_by_one_from_none_to_three()
    {
        var words = new Label("Fishing…", 30);
        root.Add(new SceneObject("Words", new RectTransform(), words, new TextDotsAnimation()));
        var seen = new List<int>();
        for (var i = 0; i < 5; i++)
        {
            // Sampled before time passes, so the first entry is the state at the start. Seven
            // letters are subtracted: a count of 10 means three dots, though the given text ends
            // in a single ellipsis character.
            seen.Add(words.visibleCharacters - "Fishing".Length);
            Pass(0.35f);
        }
        Assert.Equal([3, 0, 1, 2, 3], seen);
    }

    [Fact]
    public void A_curtain_blocks_presses_explains_a_long_wait_and_is_plain_the_next_time()
    {
        Image cloth = new(),
            shield = new() { raycastTarget = false };
        var hint = new SceneObject("Hint", new RectTransform()).Hidden();
        var layer = new Canvas { overrideSorting = true };
        var curtain = new FadingTransition
        {
            image = cloth,
            shield = shield,
            layer = layer,
            textObject = hint,
            animatedConfigs = [new() { maxAlpha = 0.5f, fadeOutDuration = 2 }],
        };
        var price = new Button { isDear = true };
        root.Add(new SceneObject("Price", new RectTransform(), price));
        root.Add(
            new SceneObject("Curtain", new RectTransform(), layer, curtain)
            {
                new SceneObject("Cloth", new RectTransform(), cloth),
                new SceneObject("Shield", new RectTransform(), shield),
                hint,
            }
        );
        curtain.SetTransitionAnimation(AnimatedTransition.NEW_UNIT_TRANSITION, null);
        // With false as its first argument the curtain stays closed until FadeOut is called; with
        // true, further down, it opens again by itself.
        curtain.Transition(false, false);
        Pass(0.4f);
        // After 0.4 seconds the curtain is closed and blocks presses, but the hint comes only
        // later, by the time a whole second has passed.
        Assert.Equal((0.5f, true, true, false), (cloth.color.A, curtain.IsInStay(), shield.raycastTarget, hint.Active));
        Assert.True(Picture.IsCovered);
        Pass(0.6f);
        Assert.True(hint.Active);
        curtain.FadeOut();
        Pass(0.5f);
        // While the curtain opens, the shield already lets presses through, but a button marked
        // isDear still counts as too early until the curtain stands by.
        Assert.Equal((true, false, false, true), (curtain.IsFadingOut(), shield.raycastTarget, hint.Active, price.IsTooEarly));
        // A quarter of the 2 seconds has passed, so an even fade from 0.5 would be at 0.375.
        Assert.InRange(cloth.color.A, 0.3f, 0.45f);
        Pass(2);
        Assert.Equal((true, false), (curtain.IsInStandBy(), price.IsTooEarly));

        // No animation is set this time. An alpha of 1 instead of 0.5 and an opening far shorter
        // than 2 seconds show that the earlier choice served one transition only.
        curtain.Transition(true, false);
        Pass(0.25f);
        Assert.Equal(1, cloth.color.A);
        Pass(0.6f);
        Assert.True(curtain.IsInStandBy());
        Assert.False(Picture.IsCovered);
    }

    [Theory]
    [InlineData(1600, 900, 4.5f)]
    [InlineData(1200, 900, 6)]
    [InlineData(2400, 900, 4.5f)]
    public void A_landscape_keeps_its_width_in_narrow_windows_and_its_lower_edge_in_all(int width, int height, float size)
    {
        var camera = new Camera { size = 4.5f };
        root.Add(new SceneObject("Camera", camera, new CameraFitter { updateOnlyFor43 = true }));
        Pass(0.1f);
        try
        {
            Screen.Resize(width, height);
            Pass(0.1f);
            // One that is made in the narrow window looks the same.
            var later = new Camera { size = 4.5f };
            root.Add(new SceneObject("Camera", later, new CameraFitter { updateOnlyFor43 = true }));
            Pass(0.1f);
            foreach (var each in (Camera[])[camera, later])
            {
                // At 16:9 a half height of 4.5 gives a width of 16. At 4:3 that width needs a
                // height of 12, so the size is 6; a wider window keeps 4.5.
                Assert.Equal(size, each.size, 3);
                // The lift makes up for the growth: with size 6 the lower edge is at 1.5 - 6 =
                // -4.5, as before.
                Assert.Equal(size - 4.5f, each.lift, 3);
            }
        }
        finally
        {
            // The screen is shared, so the size is restored even when an assertion fails.
            Screen.Resize(1600, 900);
        }
    }
}
