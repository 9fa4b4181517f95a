/*
 * Builds the header as one tree of scene objects: two panels, the shade, the hidden team power and
 * the pool of parts. Create takes the objects from Parts one by one, hides each, enters its
 * HeaderComponent in the header's pool and hangs it under the bar. The small builders share one
 * scheme: they make labels and pictures first, hand them to the component that will fill them, and
 * return the object that carries both. A part is later found by its type, so the order in Parts
 * does not decide where it stands.
 */
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

static class HeaderLook
{
    /// The bar with all its parts in the pool.
    public static SceneObject Create()
    {
        // Made before the header and the bar, because both refer to them: the header as fields,
        // the bar as children.
        SceneObject left =
                new(
                    "Left",
                    RectTransform.At(Anchor.UpperLeft, 24, -12, 800, 96),
                    new Row { spacing = 16, childAlignment = Anchor.MiddleLeft }
                ),
            right =
                new(
                    "Right",
                    RectTransform.At(Anchor.UpperRight, -24, -12, 900, 96),
                    new Row { spacing = 16, childAlignment = Anchor.MiddleRight }
                );
        // The team power goes to the header directly and not into the pool, so AddComponent does
        // not find it; it stays hidden until SetPowerTeamComponent.
        var team = TeamPartsLook.Power(out var power);
        team.SetActive(false);
        var header = new Header
        {
            leftPanel = left,
            rightPanel = right,
            teamPowerComponent = power,
        };
        var bar = new SceneObject("Header", RectTransform.Fill(), header)
        {
            Skin.Art(
                "shade-top",
                new()
                {
                    anchorMin = new(0, 1),
                    anchorMax = new(1, 1),
                    pivot = new(0.5f, 1),
                    sizeDelta = new(0, 130),
                }
            ),
            left,
            right,
            team,
        };
        foreach (var part in Parts())
        {
            part.SetActive(false);
            // Each object from Parts must carry a HeaderComponent, since the pool holds the
            // component and reaches the object through its owner.
            header.inactiveComponents.Add(part.Get<HeaderComponent>()!);
            bar.Add(part);
        }
        return bar;
    }

    static IEnumerable<SceneObject> Parts()
    {
        yield return Knob("sign-back", BackButtonComponent.OnBack, new BackButtonComponent());
        yield return Knob("sign-home", HomeButtonComponent.OnHome, new HomeButtonComponent());
        yield return Knob("sign-settings", SettingButtonComponent.OnSetting, new SettingButtonComponent());
        yield return Time("Castle time", new CastleTimerComponent(), timer => new CastleTimer { timer = timer });
        yield return Knob("menus/Shop", ShopComponent.OnShop, new ShopComponent());
        yield return Title();
        yield return Profile();
        yield return TeamPartsLook.Available();
        yield return TeamPartsLook.Places();
        yield return TeamPartsLook.Classes();
        // The first value is the kind that a menu asks for, the second the currency that is
        // counted; the names can differ, as with LEVELING_CURRENCY and UNIT_LEVELING.
        yield return Counter(HeaderEnum.MILK, CurrencyEnum.MILK, "currencies/MILK");
        yield return Counter(HeaderEnum.GOLD, CurrencyEnum.GOLD, "currencies/GOLD");
        yield return Counter(HeaderEnum.HARD_CURRENCY, CurrencyEnum.HARD, "currencies/HARD").Called(ScreenPart.Gems);
        yield return Counter(HeaderEnum.LEVELING_CURRENCY, CurrencyEnum.UNIT_LEVELING, "currencies/UNIT_LEVELING");
        yield return Counter(HeaderEnum.ENERGY, CurrencyEnum.ENERGY, "currencies/ENERGY");
        yield return Counter(HeaderEnum.MAGIC_DUST, CurrencyEnum.MAGIC_DUST, "currencies/MAGIC_DUST");
        foreach (
            var kind in (HeaderEnum[])
                [HeaderEnum.CASTLE_CURRENCY, HeaderEnum.EVENT_GACHA_ITEM, HeaderEnum.EVENT_SCORE_ITEM, HeaderEnum.MINING_TRY]
        )
            yield return ItemCounter(kind, (icon, count, destination) => new EventItemComponent
                {
                    type = kind,
                    icon = icon,
                    count = count,
                    destination = destination,
                });
        yield return EventEnergy();
        yield return Boost();
        yield return Time("Event time", new EventTimerComponent(HeaderEnum.EVENT_TIMER), timer => new EventTimer { timer = timer }, 20);
        yield return Time("Tower time", new EventTimerComponent(HeaderEnum.HERO_EVENT_TIME), timer => new HeroEventTimer { timer = timer });
        yield return TeamPartsLook.Favoured();
    }

    static SceneObject Knob(string icon, Action press, HeaderComponent part)
    {
        // The part sits on the button's own object, so hiding the part's owner hides the whole
        // button.
        var button = Skin.Button("", Tone.Blue, press, Skin.Middle(96, 88), 38, icon);
        button.Add(part);
        return button;
    }

    static SceneObject Title()
    {
        var words = Skin.Words("", 46, align: HorizontalAlignment.Left);
        // Create returns the scene object, which goes into the tree, and hands out the component,
        // which TitleComponent keeps.
        var picture = LoadedImage.Create(Skin.At(0, 4, 80, 80), out var icon);
        return new("Title", Skin.Middle(560, 88), new TitleComponent { title = words, iconComponent = icon })
        {
            picture,
            new SceneObject("Words", RectTransform.Fill(8), words),
        };
    }

    /// It takes no place of its own: it hangs over the title that follows, as a rule beside the floor's number.
    static SceneObject Time(string name, HeaderComponent part, Func<UiTimer, HeaderTimer> timer, float x = 84)
    {
        var words = Skin.Words("", 28);
        (words.horizontal, words.wrap) = (HorizontalAlignment.Left, false);
        // Clock and text have an object of their own, the timer's container. HeaderTimer hides
        // just this one when there is no text; were it the outer object, OnDisable would cancel
        // the ticking and the time could not come back by itself.
        var place = new SceneObject("Place", Skin.At(x, 57, 260, 36))
        {
            Skin.Art("sign-clock", Skin.At(0, 1, 34, 34)),
            new SceneObject("Time", Skin.At(42, 0, 210, 36), words),
        };
        return new(name, Skin.Middle(0, 88), part, timer(new() { timerText = words, container = place })) { place };
    }

    static SceneObject Boost()
    {
        // Made before the button, because the press calls a method of this very part.
        var part = new EventBoostHeader();
        var made = Skin.Button("", Tone.Blue, part.OnClick, Skin.Middle(96, 88), 46, "items/EventBoost");
        made.Add(part);
        return made;
    }

    /// A press does not tell what it is but leads to more of it.
    static SceneObject EventEnergy()
    {
        var made = ItemCounter(HeaderEnum.EVENT_ENERGY, (icon, count, destination) => new EventEnergyComponent
            {
                icon = icon,
                count = count,
                destination = destination,
            });
        // The button comes last, as its action belongs to the component that ItemCounter has just
        // made through the callback.
        made.Add(new Button(made.Need<EventEnergyComponent>().OpenPopup));
        return made;
    }

    /// <summary>
    /// The callback gets icon, count and destination because they must be ready when the component
    /// is created. Here kind serves for the name and the tooltip alone, so the callback or the
    /// component itself must set the type.
    /// </summary>
    static SceneObject ItemCounter(HeaderEnum kind, Func<LoadedImage, AnimatedCount, ParticleForceFieldProvider, ResourceComponent> part)
    {
        var words = Skin.Words("", 30);
        (words.smallestSize, words.wrap) = (18, false);
        var count = new AnimatedCount { text = words };
        var destination = new ParticleForceFieldProvider();
        var picture = LoadedImage.Create(Skin.At(-12, -10, 74, 74), out var icon);
        picture.Add(destination);
        // For event energy a short press belongs to the button that EventEnergy adds, so the
        // tooltip needs a hold of 0.6 seconds; the other items explain themselves on a click.
        return new(
            "Counter " + kind,
            Skin.Middle(176, 56),
            new Piece("counter") { touchMargin = 16 },
            kind == HeaderEnum.EVENT_ENERGY ? new HoldToolTipOpener { holdTime = 0.6f } : new ClickToolTipOpener(),
            count,
            part(icon, count, destination)
        )
        {
            picture,
            new SceneObject("Number", RectTransform.Fill(58, 14, 2, 4), words),
        };
    }

    static SceneObject Profile()
    {
        Label name = Skin.Words("", 30, wrap: false, smallest: 20, align: HorizontalAlignment.Left),
            level = Skin.Words("", 26, Skin.Honey, align: HorizontalAlignment.Left);
        // Signs in a player's name that look like markup are shown as typed.
        name.richText = false;
        var bar = Skin.Bar("honey", Skin.At(104, 62, 220, 26), out _);
        var portrait = PlayerPicture.Create(Skin.At(0, 0, 92, 92), out var picture);
        return new(
            "Profile",
            Skin.Middle(340, 92),
            new ProfileComponent
            {
                icon = picture,
                nameText = name,
                levelText = level,
                xpGauge = bar.Get<ProgressBar>()!,
            },
            new Image { color = Color.Clear },
            new Button(ProfileComponent.AppearProfilePopup)
        )
        {
            portrait,
            Skin.Text(name, Skin.At(104, 0, 230, 34)),
            Skin.Text(level, Skin.At(104, 32, 230, 30)),
            bar,
        };
    }

    static SceneObject Counter(HeaderEnum kind, CurrencyEnum currency, string icon)
    {
        var words = Skin.Words("", 30, smallest: 18, wrap: false);
        var count = new AnimatedCount { text = words };
        var destination = new ParticleForceFieldProvider();
        // MILK is 214 wide and shows its maximum, ENERGY is 176 wide and shows its maximum, and
        // the others, such as GOLD, are 176 wide without one. The same count is both a component
        // of this object and the field that CurrencyComponent works with.
        return new(
            "Counter " + currency,
            Skin.Middle(currency == CurrencyEnum.MILK ? 214 : 176, 56),
            new Piece("counter") { touchMargin = 16 },
            new ClickToolTipOpener(),
            count,
            new CurrencyComponent
            {
                type = kind,
                currency = currency,
                count = count,
                showMax = currency is CurrencyEnum.ENERGY or CurrencyEnum.MILK,
                destination = destination,
            }
        )
        {
            Skin.Art(icon, Skin.At(-6, -4, 62, 62), destination),
            new SceneObject("Number", RectTransform.Fill(58, 14, 2, 4), words),
        };
    }
}
