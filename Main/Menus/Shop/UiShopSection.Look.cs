/*
 * Lays out a section of the shop as a stall with cards, an optional shopkeeper, a clock and a
 * cover for when time is up. The constructor derives a Shelf from the shop and section data, and
 * this value then sets the size of the cards, their layout and the space at the side. Create fills
 * the section first, because the width of the stall depends on the number of cards, and attaches
 * the section to the finished stall last.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Shop;

public sealed partial class UiShopSection
{
    const float high = 476;
    const float gap = 8;

    /// How the cards of a section are arranged: large cards in one row, others in two.
    /// In a shop with a single large section the cards and the shopkeeper are larger, to fill the window.
    readonly record struct Shelf(bool IsLarge, bool IsAlone, string? Keeper)
    {
        /// <summary>
        /// Two small cards and the gap between them fill the height of a large one: (476 - 8) / 2 =
        /// 234.
        /// </summary>
        public Vector2 Card =>
            IsAlone ? new(470, high)
            : IsLarge ? new(224, high)
            : new(270, (high - gap) / 2);

        /// The width left free for the shopkeeper.
        public float Aside =>
            Keeper == null ? 0
            : IsAlone ? 552
            : 206;

        /// <summary>
        /// Small cards stand in pairs, so an odd number is rounded up to whole columns. Five of
        /// them take 3 columns: 3 * (270 + 8) - 8 = 826. The last gap is taken off, as nothing
        /// follows it.
        /// </summary>
        public float WidthOf(int cards) => (IsLarge ? cards : (cards + 1) / 2) * (Card.X + gap) - gap;

        /// <summary>
        /// The grid fills each column from top to bottom before it starts the next, which matches
        /// the rounding in WidthOf.
        /// </summary>
        public LayoutGroup Order =>
            IsLarge
                ? new Row { spacing = gap, childAlignment = Anchor.MiddleLeft }
                : new GridLayout
                {
                    cellSize = Card,
                    spacing = new(gap, gap),
                    startAxis = GridAxis.Vertical,
                    constraint = GridConstraint.FixedRowCount,
                    constraintCount = 2,
                    childAlignment = Anchor.MiddleLeft,
                };
    }

    readonly Shelf shelf;
    readonly SceneObject goods;
    readonly SceneObject expired;
    readonly UiTimer uiTimer;

    UiShopSection(MenuShopData shop, ShopSectionData data)
    {
        sectionData = data;
        // A section without a prefab counts as small.
        var isLarge = data.prefab?.Key is "shop/large" or "shop/scheduled";
        // An unknown figure is treated like none, so no space is kept free for it.
        var keeper = data.bannerSectionRef is { IsSet: true } who && Assets.IsKnown(who) ? who.Key : null;
        // Alone means large, in a shop with exactly one tab that holds exactly one section.
        shelf = new(isLarge, isLarge && shop.tabs is [{ sections.Count: 1 }], keeper);
        goods = new("Cards", RectTransform.Fill(shelf.Aside), shelf.Order);
        expired = Closed(shelf.Aside);
        uiTimer = TimeLeft(shop.sectionTimerColor);
    }

    /// Null when the section has nothing to sell now.
    public static UiShopSection? Create(MenuShopData shop, ShopSectionData data)
    {
        var section = new UiShopSection(shop, data);
        section.Fill();
        // Checked before any of the stall is built, so WidthOf gets at least one card.
        if (section.Count == 0)
            return null;
        var shelf = section.shelf;
        // Three large cards beside a shopkeeper need 688 + 48 + 206 = 942.
        var stall = Skin.Stall(
            Skin.Middle(shelf.WidthOf(section.Count) + 48 + shelf.Aside, 612),
            Skin.Words(TextProvider.GetText(data.title), 38),
            Tint(shop, data),
            out var boards,
            shop.sectionBgColor == Color.White ? null : shop.sectionBgColor
        );
        if (shelf.Keeper != null)
            boards.Add(Keeper(shelf.Keeper, shelf.Aside, shelf.IsAlone ? 1.32f : 1));
        // The cover is added after the cards so that it lies over them. It leaves the shopkeeper
        // visible, as both start at the same distance from the left.
        boards.With(section.goods, section.expired);
        return stall.With(section.uiTimer.container).Add(section);
    }

    /// Covers the cards when the section's time is over.
    static SceneObject Closed(float aside)
    {
        var shutter = new Image { color = Skin.Night.WithAlpha(0.72f) };
        var sign = new SceneObject("Sign", Skin.Middle(206, 96), new Piece("panel-glass") { raycastTarget = false })
        {
            Skin.Text(Skin.Words("", 40, wrap: false, smallest: 20), RectTransform.Fill(14, 14), "SHOP_TIME_OUT"),
        };
        return new("Closed", RectTransform.Fill(aside), shutter) { sign };
    }

    static UiTimer TimeLeft(Color colour)
    {
        var time = Skin.Words("", 30, wrap: false, smallest: 20);
        // At the foot, because the name of a narrow section needs all the room at the top.
        var place = RectTransform.At(Anchor.LowerCenter, 0, 0, 190, 46);
        return new()
        {
            timerText = time,
            container = new("Time", place, new Piece("panel-glass") { raycastTarget = false, color = colour })
            {
                Skin.Art("sign-clock", Skin.At(12, 5, 36, 36)),
                new SceneObject("Left", RectTransform.Fill(52, 10), time),
            },
        };
    }

    /// The shopkeeper between lanterns.
    static SceneObject Keeper(string who, float width, float size)
    {
        // The figure stands slightly left of the centre: at 100 for a width of 206.
        var middle = width / 2 - 3;
        var place = new SceneObject("Keeper", Skin.At(0, 0, width, 484))
        {
            Skin.Art("warm-glow", Skin.At(size > 1 ? -40 : 4, -15, 190, 190)),
            Skin.Art("paper-lantern", Skin.At(size > 1 ? 16 : 60, -4, 78, 150)),
        };
        // A size above 1 means that the section is alone and has room for a second lantern. Each
        // glow shares the centre of its lantern, here width - 54, so move them together.
        if (size > 1)
            place.With(
                Skin.Art("warm-glow", Skin.At(width - 159, 5, 210, 210)),
                Skin.Art("paper-lantern", Skin.At(width - 100, -4, 92, 177))
            );
        // This figure stands on a lily pad, which is centred on middle and added first to lie
        // beneath it.
        if (who == "figures/tad")
            place.Add(Skin.Art("lily-pad", Skin.At(middle - 103 * size, 440 - 40 * size, 206 * size, 80 * size)));
        place.Add(Skin.Figure(who["figures/".Length..], Skin.At(middle, 452, 0, 0), 1.2f * size));
        return place;
    }

    /// The awnings that a section can ask for. The first one is that of shops without a colour.
    static readonly Color[] awnings = [Color.Hex("#F0689A"), Color.Hex("#4FA8E8"), Color.Hex("#F2A93B"), Color.Hex("#5FBF7F")];

    /// <summary>
    /// A prefabState from 0 to 3 picks an awning. Any other value falls back to the shop's header
    /// colour, where white counts as not set.
    /// </summary>
    static Color Tint(MenuShopData shop, ShopSectionData section) =>
        section.prefabState >= 0 && section.prefabState < awnings.Length ? awnings[section.prefabState]
        : shop.sectionHeaderColor == Color.White ? awnings[0]
        : shop.sectionHeaderColor;
}
