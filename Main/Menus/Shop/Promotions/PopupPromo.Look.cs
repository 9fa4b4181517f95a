/*
 * Builds the scene tree of the promotion popup: one window for a page of offers and one for a page
 * about a hero, both stretched over the whole popup. Create has Offers and Stage build these
 * subtrees first, because the popup takes the two panels as its fields, and afterwards gives both
 * panels their link back to the popup. Texts, pips and offer cards start out empty here; the
 * Display method of each panel fills them, and Show decides which of the two windows is active.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Shop;

public sealed partial class PopupPromo
{
    [Template("popup/PROMO_POPUP")]
    static SceneObject Create()
    {
        // The button callbacks capture this variable, not its value, so they find the popup that
        // is assigned further down. They may run only after that assignment; until then the
        // variable holds null.
        PopupPromo popup = null!;
        var offers = Offers(() => popup.Next(true), out var shopPanel);
        var stage = Stage(() => popup.unitPanel.OnMoreInfos(), () => popup.Next(true), out var unitPanel);
        popup = new()
        {
            shopPanel = shopPanel,
            unitPanel = unitPanel,
            genericSoundOnAppear = GenericButtonSfxEnum.None,
            appearSound = SoundAssets.Sound("stage"),
        };
        (shopPanel.popup, unitPanel.popup) = (popup, popup);
        return new("Promotion", RectTransform.Fill(), popup) { offers, stage };
    }

    /// <summary>
    /// The close button gets the same callback that moves on to the next page, so closing a page of
    /// offers ends the popup only when no page is left to show.
    /// </summary>
    static SceneObject Offers(Action next, out ShopPopupPanel panel)
    {
        var title = Skin.Words("", 52);
        var row = new SceneObject(
            "Offers",
            RectTransform.Fill(44, 44, 66, 44),
            new Row { spacing = 26, childAlignment = Anchor.MiddleCenter }
        );
        // A single card of 350, the gap of 26 and this block of 736 take 1112 together, which fits
        // into the window's 1220.
        var contents = new SceneObject("Contents", Skin.Middle(736, 490), new Column { spacing = 8, childAlignment = Anchor.MiddleCenter });
        row.Add(contents);
        panel = new()
        {
            container = row,
            title = title,
            contents = contents,
        };
        return new("Shop", RectTransform.Fill(), panel)
        {
            new SceneObject(
                "Rays",
                Skin.Middle(1400, 1400),
                new Piece("rays") { raycastTarget = false, color = Color.White.WithAlpha(0.4f) },
                new SlowTurn()
            ),
            Skin.Window("Window", Skin.Middle(1220, 610, 0, 26), title)
                .With(row, Skin.Button("", Tone.Rose, next, Skin.Corner, 30, "sign-close")),
        };
    }

    static SceneObject Stage(Action more, Action next, out UnitPopupPanel panel)
    {
        Label name = Skin.Print("", 104, wrap: false, smallest: 50, align: HorizontalAlignment.Left),
            title = Skin.Print("", 38, Color.Hex("#C9457C"), wrap: false, smallest: 24, align: HorizontalAlignment.Left),
            text = Skin.Sentence("", 29, smallest: 20, align: HorizontalAlignment.Left),
            time = Skin.Print("", 36, wrap: false, smallest: 22);
        var figure = UnitViewerImage.Create(Skin.Middle(560, 540, -320, 30), out var viewer);
        var signs = ClassTraitList.Create(Skin.At(766, 268, 560, 56), 44, true, out var list);
        var clock = Skin.Recess("sign-clock", time, Skin.At(764, 484, 250, 68));
        var pips = new SceneObject("Rarity", Skin.At(760, 40, 560, 56), new Row { childAlignment = Anchor.MiddleLeft });
        // The curtain opens in half a second.
        var theatre = new SceneObject("Theatre", Skin.At(18, 18, 704, 696), new RectMask())
        {
            Skin.Art("theatre", Skin.Middle(826, 696)),
            Skin.Art("warm-glow", Skin.Middle(600, 600, 0, 40)),
        };
        // The link to the popup stays null until Create sets it. The timer takes both the label
        // and the recess around it, so that the whole clock can be hidden for a hero without a
        // schedule.
        panel = new()
        {
            popup = null!,
            unitViewer = new() { viewer = viewer },
            unitName = name,
            title = title,
            desc = text,
            signs = list,
            rarityPips = pips,
            timer = new() { timerText = time, container = clock },
        };
        // The theatre reaches from 18 to 722, and the edge, 5 wide from 720, lies over that seam.
        // The column of texts and signs must stay right of it.
        return new("Hero", RectTransform.Fill(), panel)
        {
            Skin.Window("Window", Skin.Middle(1360, 740, 0, 20))
                .With(
                    theatre,
                    new SceneObject("Edge", Skin.At(720, 18, 5, 696), new Image { color = Skin.Outline, raycastTarget = false }),
                    figure,
                    pips,
                    new SceneObject("Name", Skin.At(764, 88, 560, 120), name),
                    new SceneObject("Title", Skin.At(766, 204, 560, 50), title),
                    signs,
                    new SceneObject("Text", Skin.At(766, 336, 560, 140), text),
                    clock,
                    Skin.Button("BUTTON_MORE", Tone.Blue, more, Skin.At(764, 582, 252, 112), 46),
                    Skin.Button("BUTTON_CONTINUE", Tone.Green, next, Skin.At(1030, 582, 284, 112), 46)
                ),
        };
    }
}
