/*
 * Shows the chances of an offer on up to two pages over a pond or a bedroom. Init first decides
 * whether the page of single heroes is visible and fills it if so. ShowRates then reads that
 * decision: beside the hero page the kinds of reward are plain lines, without it they become cards
 * with pictures on a wider page. The template method only nests the pieces; texts, rows and the
 * pond's scenery are added by Init. Shares go through Cut, which rounds down.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Shop;

/// The odds of an offer. If whole heroes can be drawn, those of each hero stand at the right; otherwise the page has room for pictures.
public sealed class MenuGachaRatesDetails : BaseMenu
{
    readonly Label gachaMenuTitle = Skin.Print("", 54, wrap: false, smallest: 30);
    readonly Label gachaMenuDesc = Skin.Sentence("", 28, smallest: 20);
    readonly ScrollView gachaRates = Skin.Scroll(
        RectTransform.Fill(40, 40, 146, 40),
        false,
        new Column { spacing = 8, childAlignment = Anchor.UpperCenter }
    );
    /// <summary>
    /// Starts as the narrow left page; ShowPictures widens and moves it when there is no hero page.
    /// </summary>
    readonly SceneObject kindsPage = new("Kinds", PondLook.Spot(324, 378, 600, 508), new Piece("panel-page"));
    readonly SceneObject frog = new SceneObject("Frog", PondLook.Spot(315, 822)).With(Skin.Art("lily-pad", Skin.Middle(410, 159)));
    readonly SceneObject pond = new("Pond", RectTransform.Fill());
    readonly SceneObject room = new("Room", RectTransform.Fill());
    /// <summary>
    /// One heading per table, then rows of two heroes each, filled by GenerateDetailledRates.
    /// </summary>
    readonly ScrollView heroRates = Skin.Scroll(
        Skin.At(34, 40, 860, 670),
        false,
        new Column { spacing = 8, childAlignment = Anchor.UpperCenter }
    );
    readonly SceneObject ratesPage = new("Heroes", PondLook.Spot(1112, 502, 928, 756), new Piece("panel-page"));

    MenuGachaRatesDetails()
    {
        headers = [new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT), new(HeaderEnum.TITLE, HeaderSide.LEFT)];
        musicConfigAsset = new("music/pond");
    }

    /// <summary>
    /// Expects ShopLayerData, from which the offer is taken.
    /// </summary>
    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var offer = ((ShopLayerData)navigationData).shopData;
        gachaMenuTitle.text = TextProvider.GetText(offer.nameLoca);
        // Must be settled before ShowRates, which chooses between lines and cards by it.
        ratesPage.Active = AreDetailledRatesVisible(offer);
        if (ratesPage.Active)
            GenerateDetailledRates(offer);
        ShowRates(offer);
        // Offers of the GACHA scope stand before the pond, others before the bedroom; exactly one
        // of the two is active.
        pond.Active = offer.scope == ShopData.Scope.GACHA;
        room.Active = !pond.Active;
        // The same pond as that of the wish.
        frog.Add(
            Skin.Figure(Path.GetFileName(offer.skin?.frog?.Key ?? "tad"), Skin.Middle(0, 0, -5, 4), offer.skin?.frog == null ? 1.1f : 0.75f)
        );
        // The order matters: scenery first, then the dimming layer, then the frog, which so stays
        // bright. A skin without a known background gets the usual water.
        pond.With(
            Template.Find(offer.skin?.bg?.Key ?? "")?.Create() ?? PondLook.Water(),
            new SceneObject("Dim", RectTransform.Fill(), new Image { color = Skin.Night.WithAlpha(0.55f) }),
            frog
        );
    }

    public override void InitHeader()
    {
        base.InitHeader();
        headerInstance?.SetTitle(TextProvider.GetText("GACHA_RATE_DETAILS"));
    }

    /// The heading of a single table stands below the title. Those of several ones scroll with their lines, which then are lower.
    void ShowRates(ShopData offer)
    {
        // The keys are text keys of the headings, and each value maps the text keys of the kinds
        // to their shares.
        var tables = offer.GetRates();
        if (tables.Count == 1)
            gachaMenuDesc.text = TextProvider.GetText(tables.Keys.First());
        else
            gachaRates.owner.rect!.offsetMax = new(-40, -98);
        // Lines are 58 high when several tables share the page and 78 when one has it to itself.
        foreach (var (description, rates) in tables)
        {
            if (tables.Count > 1)
                gachaRates.content.owner.Add(Heading(description));
            if (ratesPage.Active)
                foreach (var (name, share) in rates)
                    gachaRates.content.owner.Add(Line(TextProvider.GetText(name), Percent(share), tables.Count > 1 ? 58 : 78));
            else
                ShowPictures(offer, description, rates);
        }
    }

    /// Three cards in a row. A kind with several things shows the examples of the offer.
    void ShowPictures(ShopData offer, string description, Dictionary<string, float> rates)
    {
        const float wide = 864;
        const float apart = 12;
        // The detailed table is looked up under the same heading; an offer without one gives an
        // empty list.
        var things = offer.GetDetailledRates().GetValueOrDefault(description) ?? [];
        // When there are as many detailed things as kinds, they are matched by position and each
        // card shows its own item. Otherwise each card shows the offer's visible rewards. The
        // width fills the row: three cards get (864 + 12) / 3 - 12 = 280, two get 426, a single
        // one 864.
        var cards = rates.Select(
            (rate, i) =>
                Card(
                    TextProvider.GetText(rate.Key),
                    Percent(rate.Value),
                    things.Count == rates.Count
                        ? [GameDataManager.Current!.GetItemDataList().GetValueOrDefault(things[i].itemId)]
                        : offer.GetVisualLoots().Select(l => (ItemData?)l.item),
                    (wide + apart) / Math.Min(3, rates.Count) - apart
                )
        );
        // The cards are created here, as the query is run by Chunk. Four cards give a row of three
        // and a row of one.
        foreach (var row in cards.Chunk(3))
            gachaRates.content.owner.Add(new SceneObject("Row", Skin.Middle(wide, 270), new Row { spacing = apart }).With(row));
        // The page is high enough for two entries of the list at most: one gives 200 + 278 = 478,
        // two or more give 756, and the rest scrolls.
        var rows = Math.Min(2, gachaRates.content.owner.Children.Count);
        (kindsPage.rect!.sizeDelta, kindsPage.rect.anchoredPosition) = (new(960, 200 + rows * 278), new(280, -52));
        (frog.localScale, frog.rect!.anchoredPosition) = (new(1.5f), new(-485, -300));
    }

    static SceneObject Card(string name, string share, IEnumerable<ItemData?> things, float width)
    {
        var pictures = new SceneObject(
            "Pictures",
            RectTransform.At(Anchor.UpperCenter, 0, -14, width, 150),
            new Row { spacing = 40, childAlignment = Anchor.MiddleCenter }
        );
        foreach (var thing in things)
        {
            pictures.Add(LoadedImage.Create(Skin.Middle(146, 146), out var picture));
            // An item that was not found arrives here as null and passes a null reference.
            picture.LoadIcon(thing?.iconRef);
        }
        return new("Card", Skin.Middle(width, 270), new Piece("panel-inset") { raycastTarget = false })
        {
            pictures,
            Skin.Text(Skin.Print(name, 34, wrap: false, smallest: 20), RectTransform.At(Anchor.UpperCenter, 0, -166, width - 24, 44)),
            Skin.Text(Skin.Print(share, 44, Color.Hex("#C9457C"), wrap: false), RectTransform.At(Anchor.UpperCenter, 0, -206, width, 54)),
        };
    }

    /// <summary>
    /// Null both for an unknown id and for an item that is neither a shard nor a whole hero, so
    /// callers can filter with one test.
    /// </summary>
    static ShardItemData? ItemOf(GachaDetailledRate rate) =>
        GameDataManager.Current!.GetItemDataList().GetValueOrDefault(rate.itemId) as ShardItemData;

    /// The odds of single heroes are shown only where whole heroes can be drawn.
    static bool AreDetailledRatesVisible(ShopData offer) =>
        offer.GetDetailledRates().Values.Any(rates => rates.Exists(r => ItemOf(r) is UnitItemData));

    void GenerateDetailledRates(ShopData offer)
    {
        foreach (var (description, rates) in offer.GetDetailledRates())
        {
            heroRates.content.owner.Add(Heading(description));
            // Entries without a playable unit are dropped before the pairing, so that they leave
            // no gaps. With an odd number, the last row holds one hero.
            foreach (var pair in rates.Where(r => ItemOf(r)?.GetPlayableUnitData() != null).Chunk(2))
                heroRates.content.owner.Add(
                    new SceneObject("Pair", Skin.Middle(850, 92), new Row { spacing = 10, childAlignment = Anchor.MiddleLeft }).With([
                        .. pair.Select(Hero),
                    ])
                );
        }
    }

    static SceneObject Heading(string key) => Skin.Text(Skin.Sentence(TextProvider.GetText(key), 30), Skin.Middle(500, 40));

    /// <summary>
    /// Name and share are boxes 56 high, centred by half the line's height minus 28: in a line of
    /// 78 they begin at 11, in one of 58 at 1. The share begins at 298, where the name's box of 270
    /// from 28 ends.
    /// </summary>
    static SceneObject Line(string name, string share, float high) =>
        new("Line", Skin.Middle(504, high), new Piece("panel-inset") { raycastTarget = false })
        {
            Skin.Text(
                Skin.Print(name, 36, wrap: false, smallest: 20, align: HorizontalAlignment.Left),
                Skin.At(28, high / 2 - 28, 270, 56)
            ),
            Skin.Text(
                Skin.Print(share, 46, Color.Hex("#C9457C"), wrap: false, align: HorizontalAlignment.Right),
                Skin.At(298, high / 2 - 28, 190, 56)
            ),
        };

    /// <summary>
    /// Zeros at the end fall away: 0.5 becomes 50%. A share of 0.12345 is cut to 1234 hundredths
    /// and shows as 12.34%; anything below 0.0001 shows as 0%.
    /// </summary>
    static string Percent(float share) => Cut(share, "0.##") + "%";

    /// The share in hundredths. Never rounded up, so that none promises too much.
    static string Cut(float share, string format) => (Math.Floor((decimal)share * 10000) / 100).ToString(format, TextProvider.nfi);

    /// <summary>
    /// Needs a rate whose item is a shard or hero with a playable unit; the filter in
    /// GenerateDetailledRates ensures that.
    /// </summary>
    static SceneObject Hero(GachaDetailledRate rate)
    {
        var hero = ItemOf(rate)!.GetPlayableUnitData()!;
        // Keeps two decimals, unlike Percent, so 0.5 reads 50.00 here and the figures of the
        // heroes compare easily.
        var share = Cut(rate.rate, "F2") + " % ";
        var frame = new Piece(UIRarity.FrameOf(hero.rarity)) { raycastTarget = false };
        var face = LoadedImage.Create(Skin.At(16, 11, 66, 66), out var icon);
        icon.LoadIcon(ItemOf(rate)!.iconRef);
        return new("Hero", Skin.Middle(420, 92), new Piece("panel-inset") { raycastTarget = false })
        {
            new SceneObject("Frame", Skin.At(8, 4, 84, 84), frame),
            face,
            Skin.Text(
                Skin.Print($"{rate.quantity} x {hero.GetNameLoca()}", 30, wrap: false, smallest: 18, align: HorizontalAlignment.Left),
                Skin.At(106, 8, 300, 42)
            ),
            Skin.Text(Skin.Print(share, 30, Color.Hex("#C9457C"), wrap: false, align: HorizontalAlignment.Left), Skin.At(106, 46, 300, 40)),
        };
    }

    [Template("menu/GACHA_RATES_DETAILS")]
    static SceneObject Create()
    {
        var menu = new MenuGachaRatesDetails();
        // Both sceneries are nested here, and Init switches one off. The pond stays empty until
        // then, because its look depends on the offer, while the bedroom is the same for all.
        return new("Odds", RectTransform.Fill(), menu)
        {
            menu.pond,
            menu.room.With(
                Skin.Ground("bedroom", standsBelow: true),
                Skin.Art("warm-glow", PondLook.Spot(300, 500, 900, 900)),
                Skin.Art("wardrobe", PondLook.Spot(298, 492, 576, 650)),
                Skin.Art("vignette", RectTransform.Fill())
            ),
            menu.kindsPage.With(
                Skin.Text(menu.gachaMenuTitle, RectTransform.At(Anchor.UpperCenter, 0, -34, 520, 64)),
                Skin.Text(menu.gachaMenuDesc, RectTransform.At(Anchor.UpperCenter, 0, -98, 520, 46)),
                menu.gachaRates.owner
            ),
            menu.ratesPage.With(menu.heroRates.owner),
        };
    }
}
