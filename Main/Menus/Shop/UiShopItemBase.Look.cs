/*
 * Builds the scene objects of an offer's card and draws the picture of what is sold. Create
 * assembles the tree for the four templates, with a price field for offers on sale or a seal for
 * sold-out ones. Afterwards MakeSmall can shrink the card, Picture fills the window with layers
 * from back to front, and AddNote and MakeRoom adjust the layout to the texts. These steps share
 * isSmall, thing and isInBasket, so those must be set before Picture reads them. The texts must be
 * in place before AddNote and MakeRoom, which measure them.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Shop;

public sealed partial class UiShopItemBase
{
    /// <summary>
    /// Upper limit for the width of a hero's figure on the card; Picture scales wider ones down to
    /// it.
    /// </summary>
    const float widestFigure = 176;

    /// Its colour shows the rarity.
    readonly Piece frame = new("cell-common");
    public readonly SceneObject picture = new("Picture", Skin.Middle(0, 0));

    /// An event's currency or an hourglass, above the amount.
    readonly SceneObject coins = new(
        "Coins",
        RectTransform.At(Anchor.LowerRight, -24, 192, 130, 58),
        new Row { childAlignment = Anchor.MiddleRight }
    );

    /// Several hourglasses, before the hours that all of them hold.
    readonly SceneObject glasses = new("Hourglasses", RectTransform.At(Anchor.LowerLeft, 22, 136, 80, 40), new Row());
    public readonly Label countText = Skin.Words("", 44, Color.Hex("#FFE081"), wrap: false, align: HorizontalAlignment.Right);
    public readonly Label noteText = Skin.Words("", 36, Color.Hex("#FFE081"), smallest: 18, align: HorizontalAlignment.Right);
    public readonly Label titleText;

    /// The button-like field with the price.
    public readonly Piece priceFace = new("button-green") { raycastTarget = false };
    public readonly LoadedImage currencyIcon = LoadedImage.Create(Skin.Middle(58, 58));
    public readonly Label priceText = Skin.Words("", 36, wrap: false, smallest: 20);

    /// Replaces the price on sold-out offers.
    readonly SceneObject? seal;
    readonly Label markText = Skin.Words("", 30, wrap: false);
    public readonly SceneObject mark;
    public readonly UiTimer uiTimer;

    /// The size of what is sold.
    public float thing = 190;

    /// Shows the picture in a basket, as the promotion popup does.
    public bool isInBasket;

    /// <summary>
    /// Set by MakeSmall. ShowCoins reads it to leave out hourglasses, and MakeRoom does nothing
    /// without it, so MakeSmall has to come before both.
    /// </summary>
    bool isSmall;

    /// <summary>
    /// The choice of soldOut is final for a card: it decides whether seal exists, and Create puts
    /// in either the seal or the price field.
    /// </summary>
    UiShopItemBase(bool soldOut)
    {
        noteText.vertical = VerticalAlignment.Bottom;
        titleText = Skin.Words("", 30, soldOut ? Color.Hex("#D5CEE6") : null, wrap: false, smallest: 17);
        seal = soldOut ? Skin.Art("wax-seal", RectTransform.At(Anchor.LowerCenter, 0, 8, 84, 84)) : null;
        // Hidden until Mark is called with a key.
        mark = Skin.Sticker(Skin.At(-10, 20, 124, 60), markText).Hidden();
        var time = Skin.Words("", 28, wrap: false, smallest: 18);
        var place = RectTransform.At(Anchor.UpperCenter, 0, -26, 184, 48);
        uiTimer = new()
        {
            timerText = time,
            container = new SceneObject("Time", place, new Piece("panel-glass") { raycastTarget = false })
            {
                Skin.Art("sign-clock", Skin.At(12, 7, 34, 34)),
                new SceneObject("Left", RectTransform.Fill(52, 12), time),
            }.Hidden(),
        };
    }

    /// Builds the picture of an offer: its own, or flowers of the pond for a draw.
    public void Picture(ShopData offer, ShopData.Prefabs look, bool soldOut)
    {
        frame.Name = UIRarity.FrameOf(offer.rarity);
        if (!soldOut)
            ShowCoins(offer);
        // Added first, so that the light and the goods lie over it.
        if (Assets.IsKnown(look.backgroundRef))
        {
            picture.Add(LoadedImage.Create(Skin.Middle(400, 480), out var ground));
            ground.LoadIcon(look.backgroundRef);
        }
        // All offers except draws are finished inside this block, which leaves by one of its
        // returns. The pond below is for draws alone.
        if (offer.scope != ShopData.Scope.GACHA)
        {
            if (offer.rarity >= Rarity.RARE)
                picture.Add(Skin.Art("rays", Skin.Middle(420, 420)));
            picture.Add(Light(offer, 300));
            // Heroes are shown as figures.
            if (offer.iconRef?.Key.Split('/') is ["card", var hero])
            {
                var figure = Skin.Figure(hero, Skin.Middle(0, 0, 0, 108), 0.72f);
                // Wide ones must not touch the frame.
                figure.Need<LoadedSkeleton>().whenThere = there =>
                {
                    var body = there.Data.bounds;
                    // The bounds are known only once the skeleton is loaded, hence the callback. A
                    // body 320 wide gets 176 / 320 = 0.55, while one 200 wide would allow 0.88 and
                    // so keeps 0.72.
                    var size = Math.Min(0.72f, widestFigure / body.Width);
                    figure.Need<SkeletonGraphic>().scale = size;
                    // Bounds need not be centred on the figure's origin. With a centre at X = 40
                    // and a size of 0.55 the figure moves 22 to the left, which puts its body in
                    // the middle.
                    figure.rect!.anchoredPosition -= new Vector2(body.Center.X * size, 0);
                };
                picture.Add(figure);
                return;
            }
            // Without an icon the card keeps just its background, rays and light. A sold-out offer
            // may still ask for the icon through useIconInSoldOut.
            if (!look.useIconInShopItem && !(soldOut && look.useIconInSoldOut))
                return;
            // Tickets are shown without a basket.
            var inBasket = isInBasket && !offer.GetVisualLoots().Exists(l => l.item is FeatureUnlockItemData);
            // The back of the basket, the icon and the front are added in this order, so that the
            // goods appear to sit inside.
            if (inBasket)
                picture.Add(Skin.Art("basket-back", Skin.Middle(280, 243, 0, -15)));
            // Reads thing now; a later change of that field would not resize the icon.
            picture.Add(LoadedImage.Create(Skin.Middle(thing, thing, 0, inBasket ? -14 : 0), out var icon));
            if (inBasket)
                picture.Add(Skin.Art("basket-front", Skin.Middle(280, 243, 0, 40)));
            icon.LoadIcon(offer.iconRef);
            // Some offers show a sleeping figure on their picture until they are sold.
            if (!soldOut && look.skeletonAssetReference is { } who && Assets.IsKnown(who))
            {
                // Enlarges the icon to carry the sleeper: the default size of 190 becomes 228.
                icon.owner.rect!.sizeDelta *= 1.2f;
                // The key has to begin with "figures/", because the prefix is cut off by its
                // length: "figures/wren" becomes "wren".
                var sleeper = Skin.Figure(who.Key["figures/".Length..], Skin.Middle(0, 0, 0, 4), 0.4f);
                sleeper.Need<LoadedSkeleton>().Play("Lie", true);
                picture.Add(sleeper);
            }
            return;
        }
        picture.Add(Skin.Art("pond", Skin.Middle(960, 540, 0, 40)));
        picture.Add(Light(offer, 320));
        // Draws without a flower of their own use the closed lotus.
        var bud = offer.skin.flower?.Key ?? "lotus-closed";
        // Several drops are hinted at by three more buds, whatever the number: 2 and 10 look the
        // same. They are added before the lily pad, so it lies over them.
        if (offer.numDrops > 1)
            foreach (var (x, y) in ((float, float)[])[(-64, -62), (64, -62), (0, -104)])
                picture.Add(Skin.Art(bud, Skin.Middle(118, 118, x, y)));
        picture.Add(Skin.Art("lily-pad", Skin.Middle(208, 81, 0, 84)));
        // Free and advert draws show one bud as it is. Others show an opened flower, with the glow
        // between the back and the front petals.
        if (offer.IsFree() || offer.IsAdvert)
            picture.Add(Skin.Art(bud, Skin.Middle(180, 180, 0, 4)));
        else
        {
            picture.Add(Skin.Art(Lotus.PetalsOf(bud, "back"), Skin.Middle(216, 158, 0, 12)));
            picture.Add(Skin.Art("warm-glow", Skin.Middle(160, 160, 0, 0)));
            picture.Add(Skin.Art(Lotus.PetalsOf(bud, "front"), Skin.Middle(216, 158, 0, 26)));
        }
        // The coin of the price appears only on single draws that cost virtual currency, and it is
        // the first of the costs.
        if (offer.costConfig is VirtualCurrencyConfig { isFree: false, costs: [{ item: { } coin }, ..] } && offer.numDrops == 1)
        {
            picture.Add(LoadedImage.Create(Skin.Middle(84, 84, 62, 66), out var small));
            small.LoadIcon(coin.iconRef);
        }
    }

    /// The light behind what is sold. Offers that stand out have that of their rarity.
    static SceneObject Light(ShopData offer, float size) =>
        offer.outline
            ? new(
                "Halo",
                Skin.Middle(size * 1.3f, size * 1.3f),
                new Piece("glow") { raycastTarget = false, color = GameDataManager.Current!.rarityHaloColors[(int)offer.rarity] }
            )
            : Skin.Art("warm-glow", Skin.Middle(size, size));

    /// Shows what the amount counts, unless the picture tells.
    void ShowCoins(ShopData offer)
    {
        // The loop below skips loot whose icon is already the offer's picture. An event coin also
        // needs exactly one displayed count, since the symbol stands above that number.
        var items = offer.GetVisualLoots().Select(l => l.item).ToList();
        foreach (var item in items.Where(i => i.iconRef?.Key != offer.iconRef?.Key))
            if (item is EventItemData { isCoin: true } && offer.displayedCount.Count == 1)
                Show(item, coins, 58);
            else if (item is IdleHoursItem && !isSmall && !offer.IsIAP)
                Show(item, items.Count > 1 ? glasses : coins, items.Count > 1 ? 38 : 58);
        // The hourglasses begin at 22 and are 80 wide, so they end at 102; the note now starts at
        // 106 to stay clear of them.
        if (glasses.Children.Count > 0)
            noteText.owner.rect!.offsetMin = new(106, 136);

        static void Show(ItemData item, SceneObject where, float size)
        {
            where.Add(LoadedImage.Create(Skin.Middle(size, size), out var picture));
            picture.LoadIcon(item.iconRef);
        }
    }

    /// Fits a card into half the height of a stall, where two stand one above the other.
    public void MakeSmall()
    {
        isSmall = true;
        picture.localScale = new(0.62f);
        // The parent is the masked window from Create, so the card must be assembled already. Its
        // lower edge moves from 134 to 110.
        picture.Parent!.rect!.offsetMin = new(16, 110);
        titleText.owner.rect!.anchoredPosition = new(0, 80);
        // Sold-out cards have a seal and no price object, so only one of the two can be resized.
        if (seal?.rect is { } place)
        {
            place.sizeDelta = new(66, 66);
            place.anchoredPosition = new(0, 12);
        }
        else
            priceFace.owner.rect!.sizeDelta = new(-28, 66);
        countText.owner.rect!.anchoredPosition = new(-24, 130);
        coins.rect!.anchoredPosition = new(-24, 178);
        noteText.owner.rect!.offsetMin = new(126, 136);
        noteText.owner.rect.offsetMax = new(-23, 180);
        uiTimer.container!.rect!.anchoredPosition = new(40, -14);
        uiTimer.container.localScale = new(0.82f);
    }

    /// Adds a line below the note.
    public void AddNote(string line)
    {
        // Call this after the counts are shown, because ShowCounts overwrites the note. A second
        // line makes the note grow upwards from its bottom edge, so the coins and hourglasses are
        // raised above it.
        if (noteText.text.Length > 0)
        {
            line = noteText.text + "\n" + line;
            coins.rect!.anchoredPosition = coins.rect.anchoredPosition with { Y = 218 };
            // An absolute height, so adding a third line does not raise the symbols any further.
            glasses.rect!.anchoredPosition = glasses.rect.anchoredPosition with { Y = 174 };
        }
        else if (countText.text.Length > 0)
            countText.owner.rect!.anchoredPosition += new Vector2(0, 44);
        noteText.text = line;
    }

    /// Moves the picture of a small card aside for its amount or its mark.
    public void MakeRoom()
    {
        // Texts win over the mark: with an amount or a note the picture moves 54 to the left, with
        // just the mark 34 to the right, and with neither it returns to the middle. Both must
        // therefore be up to date before the call.
        if (isSmall)
            picture.rect!.anchoredPosition = new(
                countText.text.Length + noteText.text.Length > 0 ? -54
                    : mark.Active ? 34
                    : 0,
                0
            );
    }

    [Template("shop/offer")]
    static SceneObject Offer() => Create(false);

    [Template("shop/offer-sold")]
    static SceneObject SoldOut() => Create(true);

    [Template("shop/popup-offer")]
    static SceneObject PopupOffer() => Create(false);

    [Template("shop/popup-offer-sold")]
    static SceneObject PopupSoldOut() => Create(true);

    /// <summary>
    /// The item comes first because its fields are the parts of the tree. Its own component is
    /// attached next to the button, which lets the owner's button be found from the card.
    /// </summary>
    static SceneObject Create(bool soldOut)
    {
        var item = new UiShopItemBase(soldOut);
        // The button calls OnSelect of the card, which looks up updater at each press. An updater
        // that is assigned later is therefore used without touching the button.
        return new(
            "Offer",
            Skin.Middle(224, 476),
            item.frame,
            new Button(item.OnSelect) { interactable = !soldOut },
            new GenericButtonSFX(GenericButtonSfxEnum.Open),
            item,
            item.uiTimer
        )
        {
            // The mask cuts off what is larger than the window, such as the background of 400 by
            // 480 on a card 224 wide.
            new SceneObject("Window", RectTransform.Fill(16, 16, 16, 134), new RectMask())
            {
                item.picture,
                soldOut
                    ? new SceneObject(
                        "Shade",
                        RectTransform.Fill(),
                        new Image { color = Skin.Dusk.WithAlpha(0.55f), raycastTarget = false }
                    )
                    : null,
            },
            item.coins,
            item.glasses,
            new SceneObject("Count", RectTransform.At(Anchor.LowerRight, -24, 140, 180, 56), item.countText),
            new SceneObject("Note", Skin.Foot(46, 136, 76), item.noteText),
            new SceneObject("Name", Skin.Foot(44, 92, 40), item.titleText),
            item.seal
                ?? new SceneObject("Price", Skin.Foot(28, 12, 78), item.priceFace)
                {
                    new SceneObject(
                        "Words",
                        RectTransform.Fill(12, 12, 0, 8),
                        new Row { spacing = 8, childAlignment = Anchor.MiddleCenter }
                    )
                    {
                        item.currencyIcon.owner,
                        new SceneObject("Amount", Skin.Middle(90, 50), item.priceText),
                    },
                },
            item.mark,
            item.uiTimer.container,
        };
    }
}
