using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Onboarding;

/// The first scene: the start screen becomes dark, and the player's first tap lights a lamp. It is loaded in addition to the start screen.
static class ReadingLamp
{
    const float night = 0.7f;
    const float lit = 0.9f;
    const float length = 2.2f;

    public static IEnumerable<SceneObject> Create()
    {
        Image dark = new() { color = Skin.Night.WithAlpha(0) };
        Piece lamp = new("mushroom-lamp") { raycastTarget = false, preserveAspect = true },
            glow = new("glow") { raycastTarget = false, color = Skin.Honey.WithAlpha(0) };
        var click = SoundAssets.Sound("lamp");
        SceneObject stand = new("Lamp", Skin.Middle(230, 300, 0, 40), lamp),
            light = new("Light", Skin.Middle(1100, 1100), glow);
        var script = new TimelineDemoToCastleCustomScript();
        var timeline = new Timeline(length)
        {
            calls = [(night, script.WaitForPress), (lit, () => SoundManager.instance.PlayMenuSound(click))],
            tracks =
            [
                Track.Alpha(dark, new((0, 0), (night, 0.94f))),
                Track.Tint(lamp, Color.Hex("#8E88BC"), Color.White, new((lit, 0), (lit + 0.15f, 1))),
                Track.Alpha(lamp, new((night * 0.4f, 0), (night, 1))),
                Track.Alpha(glow, new((lit, 0), (lit + 0.15f, 0.85f), (lit + 0.3f, 0.7f))),
                Track.Scale(light, new((lit, 0.4f), (lit + 0.3f, 1), (length, 1.08f))),
            ],
        };
        // A tap anywhere counts. The hand has no glow here, because the lamp is still off.
        var hand = PointingHand.Create(stand);
        hand.Need<PointingHand>().light.Active = false;
        script.button.Add(hand);
        stand.Add(script.button);
        return
        [
            new("ReadingLamp", new Canvas { sortingLayer = SortingLayer.AboveAll }, timeline, script)
            {
                new SceneObject("Night", RectTransform.Fill(), dark),
                light,
                stand,
            },
        ];
    }
}
