/*
 * Draws one reward of a pass as a card and lets the player collect it by pressing anywhere on it.
 * The constructor builds the card and a list of looks, each with its click, sound and signs.
 * Picking the look that fits the mission is left to the base class, which gets the list through
 * states.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Missions;

/// A reward of a pass on its card. The whole card is the button.
public sealed class SeasonCard : UIMissionBase
{
    public const float Width = 214;

    readonly Piece face;
    readonly SceneObject seal = Skin.Art("wax-seal", Skin.At(48, 38, 118, 118));
    readonly SceneObject padlock = Skin.Art("sign-lock", Skin.At(172, 6, 52, 52));
    /// <summary>
    /// Only a picture with a label; the press itself is taken by the button on the card.
    /// </summary>
    readonly SceneObject collect = new("Collect", Skin.At(-4, 168, 222, 88), new Piece("button-green"))
    {
        Skin.Text(Skin.Words("", 38, wrap: false, smallest: 22), RectTransform.Fill(18, 18, 2, 14), "ACHIEVEMENT_COLLECT"),
    };

    /// <paramref name="ready"/> replaces <paramref name="paper"/> while the reward can be collected.
    public SeasonCard(string paper, string ready, RectTransform rect)
        : base(new Button { isSoft = false }, new MultiStateReward(150))
    {
        face = new(paper);
        var cell = uiLoots[0].owner;
        cell.rect!.anchoredPosition = new(0, 15);
        // Looked up by position, so the order matters. Only the second entry has an action, so
        // presses on other cards collect nothing.
        states =
        [
            Look(null),
            Look(Collect, isReady: true),
            Look(null, isLocked: true),
            Look(null, isLocked: true),
            Look(null),
            Look(null, isTaken: true),
        ];
        new SceneObject("Card", rect, face, button.button, button) { cell, seal, collect, padlock }.Add(this);

        MultiStateButton.ButtonState Look(Action? press, bool isReady = false, bool isTaken = false, bool isLocked = false) =>
            new()
            {
                onClick = press,
                sound = isReady ? GenericButtonSfxEnum.Collect : GenericButtonSfxEnum.None,
                changes = () =>
                {
                    // Every look sets all signs, on or off, so nothing remains from the look
                    // before.
                    face.Name = isReady ? ready : paper;
                    collect.Active = button.button.isFirst = isReady;
                    seal.Active = isTaken;
                    padlock.Active = isLocked;
                },
            };
    }

    /// <summary>
    /// Assigned after the base constructor has finished, which would still find null here.
    /// </summary>
    protected override MultiStateButton.ButtonState[] states { get; }
}
