/*
 * Lays out the popup for the idle rewards. The field initialisers make the parts that need no
 * instance, then the constructor makes the rest and joins them into window, and Create puts that
 * window into an object filling the screen. The parts are kept in fields because the popup's logic
 * changes them later: RefreshBoost updates the bar and the advert button, and SetHideBattle hides
 * boostPart and shortens the window.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Home;

public sealed partial class IdlePopup
{
    /// <summary>
    /// The boost panel starts at 468 and is 172 high, so it ends at 640 within this height. Without
    /// it the lowest parts are the collect buttons, which end at 346 + 104 = 450, and 500 is
    /// enough. Moving either part means checking both heights.
    /// </summary>
    const float withBoost = 710;
    const float withoutBoost = 500;

    readonly Label titleText = Skin.Words("", 52);
    readonly Label timerText = Skin.Print("", 38, wrap: false, smallest: 24, align: HorizontalAlignment.Left);
    readonly LoadedSkeleton munch;
    readonly SceneObject rewardContainer = new("Rewards", Skin.At(378, 76, 660, 156), new Row { spacing = 10 });
    /// <summary>
    /// Lies over the area of rewardContainer, so showing both at once would draw this text across
    /// the rewards.
    /// </summary>
    readonly SceneObject nothingYet = Skin.Text(Skin.Sentence("", 34), Skin.At(378, 100, 652, 108), "IDLE_NOTHING_YET");
    public readonly SceneObject collectButton;
    /// <summary>
    /// Has the same place, size and text as collectButton but does nothing when pressed. The two
    /// cover each other, so a change to one rectangle belongs in both.
    /// </summary>
    readonly SceneObject emptyButton = Skin.Button("BUTTON_COLLECT", Tone.Off, () => { }, Skin.At(378, 346, 652, 104), 54);
    /// <summary>
    /// Filled by Rate while the constructor builds the window. Afterwards it holds a label for each
    /// of the five currencies listed there; looking up another one fails.
    /// </summary>
    public readonly Dictionary<CurrencyEnum, Label> rates = [];

    /// Shown when the purse is too full for some of the rewards.
    readonly Label noRoomText = AssetText.AddIcons(Skin.Print("", 28, Skin.Rose, wrap: false, smallest: 20));

    readonly SceneObject window;
    readonly SceneObject boostPart;
    readonly ProgressBar boostSlider;
    readonly Label boostTimerText = Skin.Words("", 28);
    readonly SceneObject adsButton;
    readonly Label adsButtonText;

    IdlePopup()
    {
        var figure = LoadedSkeleton.Create("things/munch", Skin.At(182, 330, 0, 0), out munch).Scaled(1.3f);
        // Made here and not at the field, because a field initialiser cannot refer to an instance
        // method such as OnButtonCollect. The same goes for adsButton.
        collectButton = Skin.Button("BUTTON_COLLECT", Tone.Green, OnButtonCollect, Skin.At(378, 346, 652, 104), 54)
            .Called(ScreenPart.CollectButton);
        collectButton.Need<Button>().isMain = true;
        adsButton = Skin.Button(
            "IDLE_ADS_BUTTON",
            Tone.Blue,
            AdsButton,
            Skin.At(674, 26, 300, 116),
            out adsButtonText,
            44,
            "menus/WatchAd"
        );
        // Put together once for each popup, so the number of hours in the text does not change
        // while it is open.
        var promise = TextProvider.GetText("IDLE_BOOST_TEXT", GameConstants.idleAdsBoostDurationInHours.ToString());
        // Must be complete before window, which takes it as its last child. Being one object, the
        // whole boost can be hidden with a single switch.
        boostPart = new("Boost", Skin.At(48, 468, 1004, 172), new Piece("panel-dusk"))
        {
            Skin.Art("sign-speed", Skin.At(26, 42, 84, 84)),
            Skin.Text(Skin.Words(promise, 36, align: HorizontalAlignment.Left, wrap: false, smallest: 22), Skin.At(126, 30, 530, 50)),
            Skin.Bar("violet", Skin.At(126, 94, 500, 44), out boostSlider).With(Skin.Text(boostTimerText, RectTransform.Fill())),
            adsButton,
        };
        window = Skin.Window("Window", Skin.Middle(1100, withBoost, 0, 10), titleText, closes: true)
            .With(
                Skin.Art("warm-glow", Skin.At(0, 40, 360, 360)),
                figure,
                new SceneObject("Clock", Skin.At(54, 354, 46, 46), new RoundImage { color = Skin.Ink, raycastTarget = false })
                {
                    Skin.Art("sign-clock", Skin.Middle(42, 42)),
                },
                Skin.Text(timerText, Skin.At(110, 350, 244, 54)),
                rewardContainer,
                collectButton,
                emptyButton,
                nothingYet,
                Skin.Text(noRoomText, Skin.At(378, 298, 652, 40)),
                new SceneObject("Rates", Skin.At(378, 240, 652, 62), new Row { spacing = 8, stretchAlong = true })
                {
                    // The order here is the order in the row. Shared evenly, 652 less four gaps of
                    // 8 leaves 620, or 124 for each of the five.
                    Rate(CurrencyEnum.GOLD),
                    Rate(CurrencyEnum.MILK),
                    Rate(CurrencyEnum.PLAYER_XP),
                    Rate(CurrencyEnum.ENERGY),
                    Rate(CurrencyEnum.HARD),
                },
                boostPart
            );
    }

    /// <summary>
    /// The width of 0 relies on the row to stretch the panel, so it would have no width outside
    /// such a row.
    /// </summary>
    SceneObject Rate(CurrencyEnum currency)
    {
        // Stores the label under its currency and keeps it for the panel below. A second call for
        // the same currency would replace the entry and leave the first panel's label out of
        // reach.
        var rate = rates[currency] = Skin.Print("", 24, Skin.Gain, wrap: false, smallest: 16, align: HorizontalAlignment.Left);
        return new("Rate", Skin.Middle(0, 62), new Piece("panel-inset"))
        {
            Skin.Art("currencies/" + currency, Skin.At(5, 14, 34, 34)),
            Skin.Text(rate, RectTransform.Fill(42, 4, 5, 5)),
        };
    }

    [Template("popup/IDLE_POPUP")]
    static SceneObject Create()
    {
        // The popup goes in as a component and its window as the child, so the logic sits on the
        // object that fills the screen and not on the window.
        var popup = new IdlePopup();
        return new("Idle", RectTransform.Fill(), popup) { popup.window };
    }
}
