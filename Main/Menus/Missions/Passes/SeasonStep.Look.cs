/*
 * Lays out one step of a pass: the premium card at the top, the milestone on the road in the
 * middle and the free card below. Create builds the objects and hands them to the step, SecondInit
 * fills the cards, and StartAnim later plays the unlocking on the padlock and the flash, which
 * both start hidden.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Missions;

public sealed partial class SeasonStep
{
    /// The distance between two milestones.
    public const float Width = 226;
    /// <summary>
    /// Room for both cards: the free one ends at 368 + 212 = 580, and the milestone stands between
    /// them from 238 to 338.
    /// </summary>
    const float height = 630;

    public readonly SeasonCard premium = new("pass-gold", "pass-gold", Skin.At(6, 0, SeasonCard.Width, 212));
    public readonly SeasonCard free = new("panel-paper", "panel-ready", Skin.At(6, 368, SeasonCard.Width, 212));

    /// Falls down when the ticket has been bought.
    readonly SceneObject padlock = Skin.Art("sign-lock", Skin.At(178, 6, 52, 52)).Hidden();
    /// <summary>
    /// Lies over the premium card, so it must not catch the presses meant for that card.
    /// </summary>
    readonly Image flash = new() { raycastTarget = false };

    public static new SeasonStep Create()
    {
        var step = new SeasonStep
        {
            face = new Piece("milestone") { raycastTarget = false },
            ring = new("Current", Skin.At(38, 214, 150, 150), new Piece("glow") { raycastTarget = false, color = Skin.Honey }),
            number = Skin.Words("", 44, wrap: false, smallest: 26),
        };
        return new SceneObject("Step", Skin.Middle(Width, height))
        {
            Skin.Art("season-road", Skin.At(0, 250, Width, 100)),
            step.ring,
            new SceneObject("Milestone", Skin.At(58, 238, 112, 100), step.face),
            step.premium.owner,
            step.free.owner,
            // Drawn after the amounts on the cards, because consecutive texts share one draw call.
            Skin.Text(step.number, Skin.At(64, 254, 100, 56)),
            new SceneObject("Light", Skin.At(10, 4, SeasonCard.Width - 8, 200), step.flash).Hidden(),
            step.padlock,
        }.Add(step);
    }
}
