/*
 * Builds the parts of the energy popup and keeps the look of its advert button in step with its
 * state. The constructor makes the parts and ties them to Drink, Refill, OnAdButton and
 * OnSliderChange; Create then sets them into the window. The class calls ShowAd again and again as
 * time passes. The state remembered there saves needless restyling and tells OnAdButton what a
 * press means.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Events;

public sealed partial class EventPotionPopup
{
    /// <summary>
    /// The two states ending in CD wait for a cooldown, and FULL means that no energy is needed.
    /// Only AD and FREE let a press start a refill, and they differ in whether an advert is watched
    /// first.
    /// </summary>
    public enum AdRefillState
    {
        AD,
        AD_CD,
        FREE,
        FREE_CD,
        FULL,
    }

    readonly Label title = Skin.Words("", 56);
    readonly Label amount = Skin.Words("", 36);
    readonly Label nextTimer = Timer();
    readonly Label fullTimer = Timer();
    readonly Label potionName = Skin.Print("", 44, wrap: false, smallest: 28, align: HorizontalAlignment.Left);
    readonly UIReward potionCell = UIReward.Create(150);
    readonly SceneObject usePanel;
    readonly SceneObject buyRefill;
    readonly LoadedImage refillIcon;
    readonly SceneObject adPart;
    readonly SceneObject adRefillButton;
    readonly LoadedImage energyIcon;
    readonly TextIcon worth;
    readonly ProgressBar gauge;
    readonly TextSlider slider;
    readonly CostButton drinkButton;
    readonly CostButton refillCost;
    readonly Label adRefillText;
    /// <summary>
    /// Null until the first ShowAd, so that call always dresses the button.
    /// </summary>
    AdRefillState? adState;

    static Label Timer() => Skin.Words("", 40, wrap: false, smallest: 24, align: HorizontalAlignment.Right);

    EventPotionPopup()
    {
        // The number field takes this label as its text, and the same label is placed inside the
        // field's box below.
        var number = Skin.Print("", 44);
        var input = TextSlider.NumberField(number);
        var bar = Skin.Slider(Skin.At(210, 128, 388, 36), out var slide, "honey");
        // Potions can only be drunk whole.
        slide.wholeNumbers = true;
        slider = new() { slider = slide, inputQuantity = input };
        // The handler uses drinkButton, which is made further down, so the slider must not move
        // before then.
        slide.onValueChanged.Add(OnSliderChange);
        // Create returns the object for the tree and hands out the component through the out
        // parameter. The bars, images and cost buttons here work in the same way.
        var worthOf = TextIcon.Create(Skin.At(210, 74, 480, 44), Skin.Sentence("", 30, align: HorizontalAlignment.Left), out worth);
        usePanel = new("Drink", RectTransform.Fill(), slider)
        {
            new SceneObject("Potion", Skin.At(32, 32, 150, 150)) { potionCell.owner },
            Skin.Text(potionName, Skin.At(210, 22, 480, 54)),
            worthOf,
            bar,
            new SceneObject("Number", Skin.At(616, 112, 76, 66), new Piece("panel-inset"), input)
            {
                new SceneObject("Typed", RectTransform.Fill(6, 6, 2, 6), number),
            },
            CostButton.Create("CASTLE_DRINK", Tone.Green, Drink, Skin.At(32, 212, 656, 100), out drinkButton, 50),
        };
        // The price is the potion.
        drinkButton.isDear = true;
        // Fills the same area as usePanel, with its button in the same spot, so only one of the
        // two may be active at a time.
        buyRefill = new("Buy", RectTransform.Fill())
        {
            LoadedImage.Create(Skin.At(32, 32, 150, 150), out refillIcon),
            Skin.Text(Skin.Print("", 44, align: HorizontalAlignment.Left), Skin.At(210, 22, 480, 54), "EVENT_ENERGY_BUY"),
            Skin.Text(Skin.Sentence("", 30, align: HorizontalAlignment.Left), Skin.At(210, 84, 480, 90), "EVENT_ENERGY_BUY_TEXT"),
            CostButton.Create("EVENT_ENERGY_REFILL", Tone.Green, Refill, Skin.At(32, 212, 656, 100), out refillCost, 50),
        };
        // Starts without a text or a lasting colour, as ShowAd sets both.
        adRefillButton = Skin.Button("", Tone.Blue, OnAdButton, Skin.At(200, 96, 476, 108), out adRefillText, 50);
        adPart = new("Advert", Skin.At(452, 430, 720, 232), new Piece("panel-dusk") { raycastTarget = false })
        {
            Skin.Art("menus/WatchAd", Skin.At(40, 50, 124, 124)),
            Skin.Text(Skin.Words("", 36, wrap: false, smallest: 22), Skin.At(200, 32, 476, 50), "EVENT_ENERGY_AD"),
            adRefillButton,
        };
        // The icon and the gauge are kept as properties because they are made here, where the out
        // parameters can fill readonly fields, but placed only in Create.
        Icon = LoadedImage.Create(Skin.At(60, 27, 260, 260), out energyIcon);
        Gauge = Skin.Bar("honey", Skin.At(36, 296, 308, 56), out gauge).With(Skin.Text(amount, RectTransform.Fill()));
    }

    SceneObject Icon { get; }
    SceneObject Gauge { get; }

    /// <summary>
    /// The waiting time is shown only in the two cooldown states and ignored in the others.
    /// </summary>
    void ShowAd(AdRefillState state, string wait)
    {
        // Written on every call, even in an unchanged state, because the waiting time counts down.
        adRefillText.text = state switch
        {
            AdRefillState.AD => TextProvider.GetText("WATCH_AD"),
            AdRefillState.FREE => TextProvider.GetText("SHOP_FREE"),
            AdRefillState.FULL => TextProvider.GetText("EVENT_ENERGY_FULL"),
            _ => wait,
        };
        // Only a new state goes further. Thirty calls during one cooldown write thirty texts but
        // dress the button once.
        if (adState == state)
            return;
        adState = state;
        // Both cooldowns and FULL share the "off" look.
        Skin.Dress(
            adRefillButton.Need<Button>(),
            adRefillButton.Need<Piece>(),
            state switch
            {
                AdRefillState.AD => Tone.Blue,
                AdRefillState.FREE => Tone.Green,
                _ => Tone.Off,
            }
        );
    }

    /// <summary>
    /// A press during a cooldown does nothing, while a full store is explained to the player.
    /// </summary>
    void OnAdButton()
    {
        if (adState is AdRefillState.AD or AdRefillState.FREE)
            AdRefill();
        else if (adState == AdRefillState.FULL)
            Notify("SEASONAL_REFILL_BUY_FULL", EnergyName);
    }

    /// <summary>
    /// Lines are 60 high, so the two at 394 and 470 leave a gap of 16.
    /// </summary>
    static SceneObject Line(string key, Label timer, float y) =>
        new("Line", Skin.At(40, y, 304, 60))
        {
            Skin.Text(Skin.Words("", 32, Color.Hex("#D5CEE6"), align: HorizontalAlignment.Left, wrap: false), Skin.At(0, 0, 120, 60), key),
            Skin.Text(timer, Skin.At(110, 0, 194, 60)),
        };

    [Template("popup/EVENT_POTION_POPUP")]
    static SceneObject Create()
    {
        var popup = new EventPotionPopup();
        return new("Energy", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(1220, 710, 0, 35), popup.title, true)
                .With(
                    new SceneObject("Energy", Skin.At(48, 70, 380, 592), new Piece("panel-dusk") { raycastTarget = false })
                    {
                        Skin.Art("warm-glow", Skin.At(20, -13, 340, 340)),
                        popup.Icon,
                        popup.Gauge,
                        Line("EVENT_ENERGY_NEXT", popup.nextTimer, 394),
                        Line("EVENT_ENERGY_FULL", popup.fullTimer, 470),
                    },
                    new SceneObject("More", Skin.At(452, 70, 720, 336), new Piece("panel-paper") { raycastTarget = false })
                    {
                        // Both panels lie in the same box. RefreshPotion chooses which one is
                        // active.
                        popup.usePanel,
                        popup.buyRefill,
                    },
                    popup.adPart
                ),
        };
    }
}
