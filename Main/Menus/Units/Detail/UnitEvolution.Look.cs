/*
 * Builds the star row, the shard bar and the star button, and sets how the button looks in each
 * state. The constructor makes the bar and the states; Create then puts the parts in the scene.
 * The bar and the button sit under the gauge group and fade together, while the stars lie outside
 * it and stay visible.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Units;

public sealed partial class UnitEvolution
{
    readonly UIStarContainer starContainer = new() { size = 46 };
    readonly ShardProgressBar shardProgressBar;

    /// Hidden while a new star is celebrated.
    readonly CanvasGroup gauge = new();
    readonly MultiStateButton multiState = new() { button = new() };
    readonly Label upgradeButtonText = Skin.Words("", 38, wrap: false, smallest: 24);
    readonly SceneObject upgradeButtonBadge = UnitDetail.Badge(RectTransform.At(Anchor.UpperRight, 10, 10, 44, 44));

    /// By `EvolutionState`.
    readonly MultiStateButton.ButtonState[] states;

    UnitEvolution(UnitDetail screen)
    {
        unitDetail = screen;
        ShardProgressBar.Create(Skin.At(296, 316, 200, 40), starContainer, out shardProgressBar);
        // Same order as EvolutionState: FIND is blue, UNLOCK and EVOLVE are green, MAXED is off.
        // All share one click handler, and the page decides what a press does.
        states = [Look(Tone.Blue), Look(Tone.Green), Look(Tone.Green), Look(Tone.Off)];

        // The look is applied through a delegate, because multiState sits on an object with a
        // Piece only after Create has built the button.
        MultiStateButton.ButtonState Look(Tone tone) =>
            new()
            {
                changes = () => Skin.Dress(multiState.button, multiState.owner.Need<Piece>(), tone),
                onClick = screen.OnStarLevelUpButtonClick,
                sound = GenericButtonSfxEnum.Action,
            };
    }

    public static UnitEvolution Create(UnitDetail screen)
    {
        var block = new UnitEvolution(screen);
        return new SceneObject("Growth", RectTransform.Fill())
        {
            new SceneObject("Stars", Skin.At(44, 311, 216, 46), block.starContainer),
            new SceneObject("Gauge", RectTransform.Fill(), block.gauge)
            {
                block.shardProgressBar.owner,
                new SceneObject(
                    nameof(ScreenPart.StarButton),
                    Skin.At(520, 286, 160, 96),
                    new Piece("button-blue"),
                    block.multiState.button,
                    block.multiState
                )
                {
                    new SceneObject("Label", RectTransform.Fill(14, 14, 0, 10), block.upgradeButtonText),
                    block.upgradeButtonBadge,
                },
            },
        }.Add(block);
    }
}
