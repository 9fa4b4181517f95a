/*
 * Builds the title scene step by step as its caller enumerates it: the landscape first, then the
 * screens with the start menu, and last a gate. The tap text and the settings and reset buttons
 * sit in the menu and are also listed in the gate, so both work on the same objects. Breathing
 * needs no calls from here; it scales the tap text frame by frame.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Network;

namespace Tarnwick.Main.UI;

/// The lake, the castle at the end of the road, and the name of the game above.
static class StartScene
{
    public static IEnumerable<SceneObject> Create()
    {
        yield return SceneParts.Landscape("stages/shore");

        var menus = SceneParts.Screens(out var containers);
        MenuStart start = null!;
        Label account = Skin.Words("", 27), settings;
        account.horizontal = HorizontalAlignment.Right;
        var tap = Skin.Text(Skin.Words("", 64), RectTransform.At(Anchor.LowerCenter, 0, 70, 840, 90), "TAP_TO_START");
        tap.Add(new Breathing());
        var settingsButton = Skin.Button("", Tone.Blue, MenuStart.OnSettingButton, Skin.AtRight(24, 24, 254, 92), out settings, 38);
        var reset = Skin.Button("SPLASH_RESET", Tone.Blue, MenuStart.OnResetButton, Skin.At(24, 24, 260, 88), 32);
        start = new() { music = new("music/title"), tapToStartObject = tap, settingsText = account, buttonText = settings };
        containers.menus.Add(new SceneObject("Start", RectTransform.Fill(), start)
        {
            Skin.Area("Tap", RectTransform.Fill(), () => start.Go()),
            Skin.Art("logo", RectTransform.At(Anchor.UpperCenter, 0, -8, 980, 560)),
            tap, settingsButton, new SceneObject("Account", Skin.AtRight(34, 124, 520, 40), account), reset,
        });
        yield return menus;
        yield return new("Gate", new ServerListManager { objectsToDisplayWhenServerIsReady = [tap, settingsButton, reset] });
    }
}

/// Swells and sinks gently, to say "here".
public sealed class Breathing : Component
{
    /// <summary>
    /// The period is the length of one full swing on the unscaled clock and must not be zero, since
    /// it is a divisor. A strength of 0.04 swings the scale between 0.96 and 1.04.
    /// </summary>
    public float period = 1.6f, strength = 0.04f;

    protected override void OnFrame() => owner.localScale = new(1 + strength * MathF.Sin((float)Clock.UnscaledNow * MathF.Tau / period));
}
