/*
 * Lays out the game's widgets and popups, one scene for each exhibit, filled with real content. An
 * exhibit opens that content first, directly or through Screens, since items, icons and texts are
 * taken from it. Widget exhibits mostly get their canvas from Board, add what a Create call
 * returns, and then fill the component that the same call hands out. Popup exhibits call Screens
 * instead, which sets up the managers, and then open their popup through the game's own navigation
 * or popup calls.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.Menus.Start;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Gallery;

/// The widgets of the game's screens, with real items and texts.
static class WidgetExhibits
{
    static SceneObject Board(params SceneObject[] things)
    {
        // The camera goes straight into the scene, while the canvas is returned so that callers
        // can add more to it later.
        Scenes.Active.Add(new SceneObject("Camera", new Camera { background = Color.Hex("#51418F") }));
        return Scenes.Active.Add(new SceneObject("Canvas", new Canvas()) { things });
    }

    /// <summary>
    /// The result of Find is passed on unchecked, so the name must belong to an item of type T in
    /// the content.
    /// </summary>
    static T Item<T>(GameDataManager content, string name)
        where T : ItemData => content.names.Find<T>(name)!;

    /// The window of the test store, with all its outcomes.
    [Exhibit("widgets/till")]
    static void Till()
    {
        BuiltContent.Use();
        Board();
        StoreWindow.IsForDevelopers = true;
        var till = StoreWindow.Open(new("tarnwick.gems.1", "2 chestnuts", "XXX", 2), "10 chestnuts", true, _ => { });
        // First throws if the window has no child with this name, so renaming that part breaks the
        // exhibit at once instead of leaving it incomplete.
        till.owner.Children.First(c => c.name == "Troubles").Active = true;
    }

    /// Reward cells of all rarities, an empty one, prices that can and cannot be paid, badges, bars and a tooltip.
    [Exhibit("widgets/rewards")]
    static void Rewards()
    {
        var content = BuiltContent.Use();
        var board = Board();
        // Keeps the first visible item with a known icon for each rarity, in ascending order of
        // rarity. A rarity without such an item gets no cell.
        var items = content
            .GetItemDataList()
            .Values.Where(i => !i.IsHidden && Assets.IsKnown(i.iconRef))
            .GroupBy(i => i.Rarity)
            .OrderBy(g => g.Key)
            .Select(g => g.First())
            .ToList();
        // Runs on after the loop to place the last two cells. With four rarities the items stand
        // at 40, 230, 420 and 610, the empty cell at 800 and the popping one at 1000.
        var x = 40f;
        foreach (var item in items)
        {
            Cell(item, 174, x, 40, 1440);
            Cell(item, 100, x, 230, 27);
            x += 190;
        }
        Cell(null, 174, x, 40, 0);
        // Takes the item of the highest rarity found; an empty list would throw here.
        Cell(items[^1], 174, x + 200, 40, 5, true);

        void Cell(ItemData? item, float size, float left, float top, long amount, bool pops = false)
        {
            var cell = UIReward.Create(size);
            board.Add(new SceneObject("Place", Skin.At(left, top, size, size)) { cell.owner });
            cell.Init(item, amount, pops);
        }

        // These numbers look items up in the content itself and have nothing to do with positions
        // in the filtered list above.
        Cost gold = new(content.GetItemDataList()[2], 850),
            dear = new(content.GetItemDataList()[3], 1200);
        board.Add(UIShopCost.Create(Skin.At(1180, 500, 376, 120), () => { }, out var price));
        price.Init(dear);
        Price(40, "BUTTON_OK", Tone.Green, 1, [gold]);
        Price(420, "BUTTON_OK", Tone.Green, 1, [dear]);
        // Two costs need two places, so the count passed here has to match the length of the list.
        Price(800, "BUTTON_OK", Tone.Honey, 2, [gold, new(content.GetItemDataList()[1], 5)]);
        Price(1180, "", Tone.Blue, 1, [gold]);

        void Price(float left, string key, Tone tone, int places, Cost[] costs)
        {
            board.Add(CostButton.Create(key, tone, () => { }, Skin.At(left, 370, 350, 112), out var button, 42, places));
            button.ButtonUpdateUI(costs);
        }

        // The counts go from one digit to two, at lefts of 60, 130 and 200.
        foreach (var (i, count) in new[] { 1, 9, 10 }.Index())
        {
            var badge = new Badge();
            board.Add(Badge.Create(Skin.At(60 + i * 70, 520, 48, 44), badge));
            badge.UpdateText(count);
        }
        board.Add(Skin.Bar("green", Skin.At(320, 524, 300, 36), out var bar, true));
        bar.SetValueAnimated(0.2f, 0.8f);
        board.Add(Skin.Slider(Skin.At(660, 524, 300, 36), out var slider));
        slider.value = 0.6f;

        var tip = UIToolTip.Create();
        board.Add(tip.owner);
        var asked = UIReward.Create();
        board.Add(new SceneObject("Asked", Skin.At(300, 620, 128, 128)) { asked.owner });
        asked.Init(Item<GearData>(content, "top-hat"), 1);
        // The lambda works out the position of the cell when it runs, a tenth of a second later,
        // and not while the scene is still being put together.
        asked.Delay(() => tip.Open(new(0, 0), asked.owner.ToWorld(new(70, 0)), asked), 0.1f);
    }

    /// Level bars at rest and on their way over two levels, and a choice of a quantity.
    [Exhibit("widgets/levels")]
    static void Levels()
    {
        BuiltContent.Use();
        var board = Board(new SceneObject("Paper", Skin.Middle(900, 620), new Main.UI.Piece("panel-page")));
        board.Add(UIProgressBar.Create(Skin.At(450, 220, 500, 44), out var plain));
        plain.Refresh(40, 100);
        board.Add(UIProgressBar.Create(Skin.At(450, 290, 500, 44), out var full, "blue"));
        // 1200 of 1000 is more than the bar can hold, which shows how an overfull level looks.
        full.Refresh(1200, 1000);
        board.Add(UIProgressAnimatedBar.Create(Skin.At(450, 370, 500, 44), out var running));
        // The way from 40 to 180 crosses 100, where the first level ends and the second begins, so
        // the bar must fill up once and start again.
        running.RefreshAnimated([0, 100], 40, 180, [100, 200], 7);
        board.Add(TextSlider.Create(Skin.At(440, 490, 720, 170), out var quantity));
        quantity.Init(0, 10, 3);
    }

    /// Colours and pictures with one selected, and the steps of a progress.
    [Exhibit("widgets/choices")]
    static void Choices()
    {
        var content = BuiltContent.Use();
        SceneObject colours = new("Colours", Skin.At(60, 60, 900, 100), new Row { spacing = 26 }),
            pictures = new("Pictures", Skin.At(60, 200, 900, 140), new Row { spacing = 20 });
        // The prefab is a function, so a selector can make a new button for each choice. Each
        // selector sits on the same row that it uses as its container.
        ColorSelector colour = new() { prefab = () => ColorButton.Create(), container = colours };
        ImageSelector picture = new() { prefab = () => SelectableImage.Create(), container = pictures };
        colours.Add(colour);
        pictures.Add(picture);
        // Both rows join the canvas before Init fills them with choices.
        Board(colours, pictures, StripWithSteps.Create(Skin.At(60, 400, 900, 120), out var strip));
        colour.Init([Skin.Leaf, Skin.Sky, Skin.Rose, Skin.Plum], 1, (_, _) => { });
        // Take accepts fewer than five, so the row gets shorter if the content has too few items
        // with known icons.
        picture.Init(
            content.GetItemDataList().Values.Where(i => Assets.IsKnown(i.iconRef)).Take(5).Select(i => i.iconRef!),
            2,
            (_, _) => { }
        );
        // Steps 0 to 2 get the first flag, step 3 the third and step 5 the second; step 4 gets
        // none and shows the plain state.
        for (var i = 0; i < 6; i++)
            strip.Add(i < 3, i == 5, i == 3);
    }

    /// Two market stalls, emblems and banners of guilds, tabs beside a page, and recesses.
    [Exhibit("widgets/market")]
    static void Market()
    {
        BuiltContent.Use();
        // Kept in a variable because the stall hands out its goods only while the arguments of
        // Board are evaluated; the offer is added after that.
        var offer = Skin.Art("offer-sack", Skin.Middle(260, 260));
        Board(
            Skin.Art("backdrop", RectTransform.Fill()),
            Skin.Stall(Skin.At(24, 160, 1000, 612), Skin.Words("The Wishing Pond", 38), Color.Hex("#F0689A"), out var goods),
            Skin.Stall(
                Skin.At(1050, 160, 520, 612),
                Skin.Words("Moonrise Stall", 38),
                Color.Hex("#7FB6FF"),
                out _,
                Color.Hex("#3D5FC0").WithAlpha(0.55f)
            )
        );
        goods.Add(offer);
    }

    [Exhibit("widgets/guilds")]
    static void Guilds()
    {
        var content = BuiltContent.Use();
        var board = Board(Skin.Art("hall-wall", RectTransform.Fill()));
        // The loops below read up to index 7, since i + 2 is 7 for the last banner, so the guild
        // content needs at least eight colours.
        var colours = content.guildIcons.colors;
        for (var i = 0; i < 6; i++)
        {
            board.Add(UIGuildIcon.Create(Skin.At(40 + i * 260, 30, 220, 220), out var emblem));
            emblem.Init(i, i * 2, colours[i + 1]);
            board.Add(UIGuildIcon.CreateBanner(Skin.At(40 + i * 260, 300, 220, 323), out var small, out var cloth));
            // The assignment inside the call gives the cloth and the emblem on it the same colour.
            small.Init(i, i * 2 + 1, cloth.color = colours[i + 2]);
        }
        board.Add(UIGuildIcon.Create(Skin.At(40, 700, 72, 72), out var tiny));
        tiny.Init(0, 13, colours[2]);
    }

    [Exhibit("widgets/side-tabs")]
    static void SideTabs()
    {
        BuiltContent.Use();
        // Declared ahead of Board because the loop below still adds tabs to it once it is on the
        // canvas.
        var tabs = new SceneObject("Tabs", Skin.At(24, 168, 288, 700), new Column { spacing = 8 });
        Board(
            Skin.Art("backdrop", RectTransform.Fill()),
            new SceneObject("Page", Skin.At(324, 116, 1252, 764), new Main.UI.Piece("panel-page"))
            {
                Skin.Recess("menus/Leaderboard", Skin.Print("64", 36), Skin.At(60, 60, 220, 68)),
                Skin.Recess("sign-clock", Skin.Print("2 d 4 h", 36), Skin.At(300, 60, 260, 68)),
            },
            tabs
        );
        foreach (
            var (i, (icon, name)) in new[]
            {
                ("sign-settings", "Game"),
                ("menus/Profile", "Account"),
                ("menus/News", "Reminders"),
                ("menus/Inbox", "Contact"),
            }.Index()
        )
        {
            var tab = SideTab.Create(icon);
            tab.title.text = name;
            tabs.Add(tab.owner);
            // Selected only after it has joined the column, and only the second tab, so one
            // selected tab can be compared with three others.
            if (i == 1)
                tab.Select();
        }
    }

    /// The bar during the choice of a team.
    [Exhibit("widgets/team-bar")]
    static void TeamBar()
    {
        var content = BuiltContent.Use();
        var bar = Header.Create();
        Board(bar);
        var header = bar.Get<Header>()!;
        // The class display and the team number are added before the setters below give them their
        // contents.
        header.AddComponent(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT);
        header.AddComponent(HeaderEnum.CLASS_DISPLAYER, HeaderSide.LEFT);
        header.AddComponent(HeaderEnum.TEAM_NUMBER, HeaderSide.RIGHT);
        header.Show();
        header.SetUnitTypeDisplayer(ClassDisplayerComponent.Type.RECOMMENDED, [content.classDatas[1], content.traitDatas[3]]);
        header.SetTeamNumber(3);
        header.SetPowerTeamComponent(730_000, 812_000);
    }

    /// The managers that popups need, over a dark landscape.
    static GameDataManager Screens()
    {
        var content = BuiltContent.Use();
        Scenes.Active.Add(new SceneObject("Camera", new Camera { background = Color.Hex("#51418F") }));
        // Templates come from the assembly that holds Skin and are registered before the screens
        // are added and before a caller opens a popup.
        Template.AddAll(typeof(Skin).Assembly);
        Scenes.Active.Add(SceneParts.Screens(out _));
        return content;
    }

    [Exhibit("popups/price")]
    static void Question()
    {
        var content = Screens();
        var items = content.GetItemDataList();
        // The 50 stands both in the text and in the cost list; change them together, or the
        // question and its price disagree.
        Navigation.OpenPopup(
            new ConfirmPopupData(
                "Wake the niche?",
                "It costs <color=#4A2F63>120k</color> <sprite name=\"GOLD\"> and you have 86k.\nPay <color=#4A2F63>50</color> <sprite name=\"HARD\"> instead?",
                null,
                [new(items[3], 50)]
            )
        );
    }

    [Exhibit("popups/plain")]
    static void PlainQuestion()
    {
        Screens();
        Navigation.OpenPopup(new ConfirmPopupData("", "Shall Wren go home?", null));
    }

    [Exhibit("popups/message")]
    static void Message()
    {
        Screens();
        // Each call returns the popup, so the buttons are chained onto it; a null from ShowError
        // would throw here.
        GenericErrorPopup
            .ShowError("GENERIC_NETWORK_ERROR_TITLE", "GENERIC_NETWORK_ERROR_TEXT", false, null)!
            .AddCancelButton(null)
            .AddRetryButton(null);
        PopupManager.NotifyUser("A gift is in your inbox");
    }

    [Exhibit("popups/typed")]
    static void Typed()
    {
        Screens();
        // The last argument is the word to be typed and has to agree with the one named in the
        // text.
        Navigation.OpenPopup(
            new ConfirmTextPopup.ConfirmTextNavigationLayerData(
                null,
                null,
                "Delete this account?",
                "Heroes, castles and gems are lost for good. Type DELETE if you are sure.",
                "DELETE"
            )
        );
    }

    /// Two thirds of a download.
    [Exhibit("screens/downloading")]
    static void Downloading()
    {
        BuiltContent.Use();
        // Create yields several separate parts. They must all be in the scene before the search
        // below can find the screen among them.
        foreach (var part in DownloadingScreen.Create())
            Scenes.Active.Add(part);
        var screen = World.First<DownloadingScreen>()!;
        screen.Delay(() => screen.OnPercentChange(0.64f), 0.1f);
    }
}
