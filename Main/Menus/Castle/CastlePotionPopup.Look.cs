/*
 * Builds the tea popup's scene tree and holds the widgets that the popup's logic changes later.
 * Create runs the private constructor first, so that the widgets exist before the tree is put
 * together around them. The left panel shows the stock, the timer of the free cup and the drink
 * button; the right one is the scrolling list of heroes. Stock and timer start as empty texts, and
 * UpdateTimer fills them once the popup is initialised.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Castle;

public sealed partial class CastlePotionPopup
{
    /// <summary>
    /// Four heroes fit in a row: 4 × 176 plus 3 gaps of 34 is 806 of the 860 units, and a fifth
    /// would need 1016. The template's 176 repeats the cell width, so change both together.
    /// </summary>
    readonly UnitMiniItemList unitList = new()
    {
        scroll = Skin.Scroll(
            Skin.At(488, 64, 860, 624),
            false,
            new GridLayout
            {
                cellSize = new(176, 194),
                spacing = new(34, 14),
                padding = new(16, 8, 12, 12),
            }
        ),
        template = () => UnitMiniItem.Create(176, true),
    };
    readonly Label potionNumber = Skin.Words("", 40);
    /// <summary>
    /// Holds either the ready text or the time left. It may shrink from 40 to 24, as it must stay
    /// on one line.
    /// </summary>
    readonly Label freePotionTimer = Skin.Words("", 40, wrap: false, smallest: 24);
    readonly SceneObject waiting = Skin.Text(Skin.Words("", 30), Skin.At(0, 0, 380, 40), "CASTLE_FREE_TEA");
    readonly SceneObject clock = Skin.Art("sign-clock", Skin.Middle(46, 46));
    readonly SceneObject freePotionContainer = new("Free", Skin.At(20, 336, 380, 110));
    /// <summary>
    /// Hidden until MakeChanges turns it on, after the tea has been drunk.
    /// </summary>
    readonly SceneObject light = Skin.Art("warm-glow", Skin.At(-60, -60, 540, 540)).Hidden();
    /// <summary>
    /// Assigned in the constructor because its click handler is an instance method, which a field
    /// initialiser cannot refer to.
    /// </summary>
    readonly SceneObject drinkButton;

    /// Shown when the next cup is paid with an advert.
    readonly SceneObject adOnly = Skin.Art("sign-play", RectTransform.At(Anchor.UpperRight, 12, 14, 62, 62));

    CastlePotionPopup()
    {
        drinkButton = Skin.Button("CASTLE_DRINK", Tone.Green, DrinkButton, Skin.At(28, 472, 364, 116), 56).With(adOnly);
        drinkButton.Need<Button>().isDear = true;
    }

    [Template("popup/CASTLE_POTION_POPUP")]
    static SceneObject Create()
    {
        var popup = new CastlePotionPopup();
        return new("Tea", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(1380, 740, 0, 30), Skin.Words(TextProvider.GetText("ITEM_MOON_TEA"), 58), true)
                .With(
                    Skin.Framed(
                            Skin.At(48, 70, 420, 616),
                            Skin.Art("temple", Skin.At(-103, -57, 1200, 676)),
                            Skin.Art("warm-glow", Skin.At(-7, -29, 420, 420)),
                            popup.light
                        )
                        .With(
                            Skin.Art("cloud-stand", Skin.At(70, 240, 280, 90)),
                            Skin.Art("castle-tea", Skin.At(80, 16, 260, 260)),
                            Skin.Art("badge-level", Skin.At(298, 208, 84, 64))
                                .With(Skin.Text(popup.potionNumber, RectTransform.Fill(8, 8, 2, 8))),
                            popup.freePotionContainer.With(
                                popup.waiting,
                                new SceneObject(
                                    "Time",
                                    Skin.At(0, 44, 380, 60),
                                    new Row { spacing = 10, childAlignment = Anchor.MiddleCenter }
                                )
                                {
                                    // UpdateTimer hides the clock when the cup is ready, which
                                    // leaves only the text in this row.
                                    popup.clock,
                                    new SceneObject("Left", Skin.Middle(220, 56), popup.freePotionTimer),
                                }
                            ),
                            popup.drinkButton
                        ),
                    popup.unitList.scroll.owner
                ),
        };
    }
}
