using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Shop;

/// The odds of an offer: at the left by kind, at the right for each hero.
public sealed class MenuGachaRatesDetails : BaseMenu
{
    readonly Label gachaMenuTitle = Skin.Print("", 54, wrap: false, smallest: 30);
    readonly Label gachaMenuDesc = Skin.Sentence("", 28, smallest: 20);
    readonly ScrollView gachaRates = Skin.Scroll(
        Skin.At(40, 142, 520, 312),
        false,
        new Column { spacing = 8, childAlignment = Anchor.UpperCenter }
    );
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

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var offer = ((ShopLayerData)navigationData).shopData;
        gachaMenuTitle.text = TextProvider.GetText(offer.nameLoca);
        gachaMenuDesc.text = offer.rewardDescriptionLoca.Length > 0 ? TextProvider.GetText(offer.rewardDescriptionLoca) : "";
        ShowRates(offer);
        ratesPage.Active = AreDetailledRatesVisible(offer);
        if (ratesPage.Active)
            GenerateDetailledRates(offer);
    }

    public override void InitHeader()
    {
        base.InitHeader();
        headerInstance?.SetTitle(TextProvider.GetText("GACHA_RATE_DETAILS"));
    }

    void ShowRates(ShopData offer)
    {
        foreach (var (description, rates) in offer.GetRates())
        {
            // This description stands above already.
            if (description != offer.rewardDescriptionLoca)
                gachaRates.content.owner.Add(Heading(description));
            foreach (var (name, share) in rates)
                gachaRates.content.owner.Add(Line(TextProvider.GetText(name), Percent(share, "0.##")));
        }
    }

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
            foreach (var pair in rates.Where(r => ItemOf(r)?.GetPlayableUnitData() != null).Chunk(2))
                heroRates.content.owner.Add(
                    new SceneObject("Pair", Skin.Middle(850, 92), new Row { spacing = 10, childAlignment = Anchor.MiddleLeft }).With([
                        .. pair.Select(Hero),
                    ])
                );
        }
    }

    static SceneObject Heading(string key) => Skin.Text(Skin.Sentence(TextProvider.GetText(key), 30), Skin.Middle(500, 40));

    static SceneObject Line(string name, string share) =>
        new("Line", Skin.Middle(504, 78), new Piece("panel-inset") { raycastTarget = false })
        {
            Skin.Text(Skin.Print(name, 36, wrap: false, smallest: 20, align: HorizontalAlignment.Left), Skin.At(28, 11, 310, 56)),
            Skin.Text(
                Skin.Print(share, 46, Color.Hex("#C9457C"), wrap: false, align: HorizontalAlignment.Right),
                Skin.At(340, 11, 140, 56)
            ),
        };

    /// Cut, never rounded up, so that none promises too much.
    static string Percent(float share, string format) =>
        TextProvider.Percent((Math.Floor((decimal)share * 10000) / 100).ToString(format, TextProvider.nfi));

    static SceneObject Hero(GachaDetailledRate rate)
    {
        var hero = ItemOf(rate)!.GetPlayableUnitData()!;
        var share = Percent(rate.rate, "F2");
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
        return new("Odds", RectTransform.Fill(), menu)
        {
            PondLook.Water(),
            new SceneObject("Dim", RectTransform.Fill(), new Image { color = Skin.Night.WithAlpha(0.55f) }),
            Skin.Art("lily-pad", PondLook.Spot(315, 822, 410, 159)),
            PondLook.Frog(310, 826, 1.1f, "figures/tad").owner,
            new SceneObject("Kinds", PondLook.Spot(324, 378, 600, 508), new Piece("panel-page"))
            {
                Skin.Text(menu.gachaMenuTitle, Skin.At(40, 34, 520, 64)),
                Skin.Text(menu.gachaMenuDesc, Skin.At(40, 98, 520, 46)),
                menu.gachaRates.owner,
            },
            menu.ratesPage.With(menu.heroRates.owner),
        };
    }
}
