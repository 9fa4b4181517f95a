/*
 * Builds the level row of the hero page and connects it to the purchase logic. Create first runs
 * the constructor, which sets the button's callbacks and its three looks, then arranges the fields
 * in a tree of scene objects and adds the component to its root. From then on UpdateUI and
 * ChangeState only write to these fields: numbers, price, refusal text and button look.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

public sealed partial class UnitLevelUp
{
    readonly ModifiedStat unitLevelText = ModifiedStat.Of(Skin.Print("", 64, wrap: false), Color.Hex("#2B7FC4"));
    /// <summary>
    /// Groups the arrow and the next number, so that UpdateUI can hide both with one switch.
    /// </summary>
    readonly SceneObject nextLevel = new("Next", Skin.Middle(240, 70), new Row { spacing = 18 });
    readonly Label unitNextLevelText = Skin.Print("", 64, Skin.Gain, wrap: false);

    /// Tells that the next level needs another star.
    readonly Label starsRequiredText = Skin.Sentence("", 26, align: HorizontalAlignment.Left, smallest: 20);

    /// The second press of a double click on a hero in the list must not buy a level.
    readonly MultiStateButton multiState = new() { button = new() { isDear = true } };

    /// A slow click must not buy two levels.
    readonly RepeatButton levelUpButton = new() { initialTriggerDelay = 0.5f, spends = true };

    readonly Label buttonText = Skin.Words("", 50, wrap: false, smallest: 34);
    /// <summary>
    /// The costs are milk, then gold. While no game data is loaded, Current is null and a null item
    /// is passed on.
    /// </summary>
    readonly UICostList costs = new()
    {
        uiCosts =
        [
            UICost.Create(34, GameDataManager.Current?.GetCurrencyItemData(CurrencyEnum.MILK)),
            UICost.Create(34, GameDataManager.Current?.GetCurrencyItemData(CurrencyEnum.GOLD)),
        ],
    };
    /// <summary>
    /// UpdateLevelUpButtonStatus shows it only while a level can be bought, no request is pending
    /// and the level is below LevelUpCeil.
    /// </summary>
    readonly SceneObject levelUpButtonBadge = UnitDetail.Badge(RectTransform.At(Anchor.UpperRight, 12, 12, 44, 44));

    /// By `LevelUpState`.
    readonly MultiStateButton.ButtonState[] states;

    UnitLevelUp(UnitDetail screen)
    {
        unitDetail = screen;
        // A press or a repeat during a hold buys one level; the release sends the one request for
        // all of them.
        levelUpButton.onButtonActionCallback = OnLevelUp;
        levelUpButton.onButtonReleasedCallback = OnEndLevelUp;
        // ChangeState picks by the number of the LevelUpState, so the order must match the enum: 0
        // is green, 1 and 2 are off.
        states = [Look(Tone.Green), Look(Tone.Off), Look(Tone.Off)];

        // The owner and its Piece are looked up when the state is applied, because Create puts the
        // button into the tree only after this constructor.
        MultiStateButton.ButtonState Look(Tone tone) =>
            new() { changes = () => Skin.Dress(multiState.button, multiState.owner.Need<Piece>(), tone) };
    }

    /// "Level 104 > 105", and the button.
    public static UnitLevelUp Create(UnitDetail screen)
    {
        var block = new UnitLevelUp(screen);
        var arrow = Skin.Art("sign-next", Skin.Middle(44, 44));
        arrow.Need<Piece>().color = Skin.Brown;
        var word = Skin.Print(TextProvider.GetText("UNIT_LEVEL"), 36, wrap: false, smallest: 24);
        return new SceneObject("Level", RectTransform.Fill())
        {
            new SceneObject("Now", Skin.At(48, 42, 400, 74), new Row { spacing = 26 })
            {
                new SceneObject("Word", Skin.Middle(100, 44), word),
                new SceneObject("Number", Skin.Middle(120, 70), block.unitLevelText.text, block.unitLevelText),
                block.nextLevel.With(arrow, new SceneObject("Number", Skin.Middle(120, 70), block.unitNextLevelText)),
            },
            new SceneObject("Refusal", Skin.At(470, 36, 210, 84), block.starsRequiredText),
            new SceneObject(
                nameof(ScreenPart.LevelUpButton),
                Skin.At(48, 122, 632, 124),
                new Piece("button-green"),
                block.multiState.button,
                block.multiState,
                block.levelUpButton
            )
            {
                new SceneObject("Face", RectTransform.Fill(24, 24, 0, 10), new Row { spacing = 30, childAlignment = Anchor.MiddleCenter })
                {
                    new SceneObject("Label", Skin.Middle(300, 70), block.buttonText),
                    new SceneObject(
                        "Price",
                        Skin.Middle(200, 80),
                        new Piece("panel-glass") { raycastTarget = false },
                        new Row { spacing = 14, padding = new(16, 22, 8, 10) },
                        block.costs
                    )
                    {
                        // The price entries hang below the "Price" panel, which is costs.owner, so
                        // hiding that object in UpdateUI hides the entries too.
                        block.costs.uiCosts.Select(p => p.owner),
                    },
                },
                block.levelUpButtonBadge,
            },
        }.Add(block);
    }
}
