/*
 * Makes the pool of parts that a new Header takes over in a field initializer. Each builder puts
 * its part on a scene object but returns the part, and the header reaches the object through the
 * part's owner; parts such as ProfileComponent build their object in their own constructor.
 * Because Header.Create hides the owner of every part, a new entry in the list must be attached to
 * an object before it is returned. Currencies, items and event energy end in Counter, and the
 * buttons in Knob.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

static class HeaderParts
{
    /// All parts that a header can have.
    public static IEnumerable<HeaderComponent> Create() =>
        [
            Knob("sign-back", BackButtonComponent.OnBack, new BackButtonComponent()),
            Knob("sign-home", HomeButtonComponent.OnHome, new HomeButtonComponent()),
            Knob("sign-settings", SettingButtonComponent.OnSetting, new SettingButtonComponent()),
            Time("Castle time", new CastleTimerComponent(), timer => new CastleTimer { timer = timer }, 226),
            Knob("menus/Shop", ShopComponent.OnShop, new ShopComponent()),
            new TitleComponent(),
            new ProfileComponent(),
            new AvailableUnitComponent(),
            new TeamNumberComponent(),
            new ClassDisplayerComponent(),
            Currency(HeaderEnum.MILK, CurrencyEnum.MILK),
            Currency(HeaderEnum.GOLD, CurrencyEnum.GOLD),
            Gems(),
            Currency(HeaderEnum.LEVELING_CURRENCY, CurrencyEnum.UNIT_LEVELING),
            Currency(HeaderEnum.ENERGY, CurrencyEnum.ENERGY),
            Currency(HeaderEnum.MAGIC_DUST, CurrencyEnum.MAGIC_DUST),
            Item(HeaderEnum.CASTLE_CURRENCY),
            Item(HeaderEnum.EVENT_GACHA_ITEM),
            Item(HeaderEnum.EVENT_SCORE_ITEM),
            Item(HeaderEnum.MINING_TRY),
            EventEnergy(),
            Boost(),
            Time("Event time", new EventTimerComponent(HeaderEnum.EVENT_TIMER), timer => new EventTimer { timer = timer }, 20),
            Time("Tower time", new EventTimerComponent(HeaderEnum.HERO_EVENT_TIME), timer => new HeroEventTimer { timer = timer }, 226),
            new IconListHeader(),
        ];

    static HeaderComponent Knob(string icon, Action press, HeaderComponent part, float size = 38)
    {
        var button = Skin.Button("", Tone.Blue, press, Skin.Middle(96, 88), size, icon);
        // Of the knobs, the back button alone has isAside false, and isWayOut is true just for
        // parts that are a WayOutComponent.
        var control = button.Need<Button>();
        (control.isWayOut, control.isAside) = (part is WayOutComponent, part is not BackButtonComponent);
        if (part is BackButtonComponent)
            button.Get<GenericButtonSFX>()!.sound = GenericButtonSfxEnum.Close;
        // Add returns the part, not the button.
        return button.Add(part);
    }

    static HeaderComponent Boost()
    {
        // The part comes first because its own OnClick is the press.
        var part = new EventBoostHeader();
        return Knob("items/EventBoost", part.OnClick, part, 46);
    }

    /// Without a width of its own: it is drawn over the title that follows, usually beside the name or the number of a floor.
    static HeaderComponent Time(string name, HeaderComponent part, Func<UiTimer, HeaderTimer> timer, float x = 84)
    {
        var words = Skin.Words("", 28, align: HorizontalAlignment.Left, wrap: false);
        // The timer hides this inner object when it has no text, while the outer one stays active
        // and keeps ticking.
        var place = new SceneObject("Place", Skin.At(x, 57, 260, 36))
        {
            Skin.Art("sign-clock", Skin.At(0, 1, 34, 34)),
            new SceneObject("Time", Skin.At(42, 0, 210, 36), words),
        };
        // The object need not be kept in a variable: part.owner leads to it once the constructor
        // has attached the part.
        _ = new SceneObject(name, Skin.Middle(0, 88), part, timer(new() { timerText = words, container = place })) { place };
        return part;
    }

    /// <summary>
    /// The picture's path comes from the enum's name, so UNIT_LEVELING loads
    /// currencies/UNIT_LEVELING, and a renamed value needs renamed art.
    /// </summary>
    static HeaderComponent Currency(HeaderEnum kind, CurrencyEnum currency) =>
        Counter(
            currency,
            currency == CurrencyEnum.MILK ? 268 : 176,
            Skin.Art($"currencies/{currency}", Skin.At(-6, -4, 62, 62)),
            new CurrencyComponent { type = kind, currency = currency },
            new ClickToolTipOpener()
        );

    static HeaderComponent Gems()
    {
        var gems = Currency(HeaderEnum.HARD_CURRENCY, CurrencyEnum.HARD);
        gems.owner.Called(ScreenPart.Gems);
        return gems;
    }

    static HeaderComponent Item(HeaderEnum kind)
    {
        var part = new EventItemComponent { type = kind };
        return Counter(kind, 176, part.icon.owner, part, new ClickToolTipOpener());
    }

    /// A short press leads to more energy, a long one explains it.
    static HeaderComponent EventEnergy()
    {
        var part = new EventEnergyComponent();
        Counter(part.type, 176, part.icon.owner, part, new HoldToolTipOpener { holdTime = 0.6f });
        // Possible only after Counter, which gives the part its owner.
        part.owner.Add(new Button(part.OpenPopup));
        return part;
    }

    static HeaderComponent Counter(Enum name, float width, SceneObject icon, ResourceComponent part, Component toolTip)
    {
        // Rewards fly to the icon, so the destination hangs on it and not on the whole counter.
        icon.Add(part.destination);
        // The part is added last and is what Add returns; its count and label are already in place
        // by then.
        return new SceneObject($"Counter {name}", Skin.Middle(width, 56), new Piece("counter") { touchMargin = 16 }, toolTip, part.count)
        {
            icon,
            new SceneObject("Number", RectTransform.Fill(58, 14, 2, 4), part.count.text),
        }.Add(part);
    }
}
