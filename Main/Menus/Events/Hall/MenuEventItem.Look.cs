using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using static Tarnwick.Records.EventData.EventState;

namespace Tarnwick.Main.Menus.Events;

public sealed partial class MenuEventItem
{
    /// Lies over the picture of what cannot be played now.
    public required Image shade;
    public required SceneObject clock;
    public required SceneObject seal;
    public required SceneObject timeIcon;

    /// Where it says who may come; empty for most.
    public required SceneObject restrictions;

    /// Tells at a glance what kind of event it is.
    public required LoadedImage kind;
    public required Label timerTitle;
    public required UiTimer timer;

    /// The colour of a kind of event, as the piece on which its name stands.
    public static string BandOf(EventType type) =>
        type switch
        {
            EventType.HERO => "title-violet",
            EventType.MINING => "title-honey",
            _ => "title-rose",
        };

    void Show(EventData.EventState state, string band)
    {
        var isOver = state is ENDED or HIDDEN;
        bgTitle.Name = isOver || state == NOT_STARTED ? "title-off" : band;
        shade.color = isOver ? Color.Hex("#646080").WithAlpha(0.66f) : Color.Hex("#2E2657").WithAlpha(state == NOT_STARTED ? 0.48f : 0);
        clock.SetActive(state == NOT_STARTED);
        seal.SetActive(isOver);
        timer.timerText!.color = state == ENDING ? Color.Hex("#C9457C") : Skin.Ink;
    }

    /// With something below it the time keeps to one line.
    void ShowTime(string? text, string about, bool inOneLine)
    {
        timerTitle.text = TextProvider.GetText("MENU_EVENT_TIME_" + about);
        timerTitle.owner.SetActive(true);
        timerTitle.horizontal = inOneLine ? HorizontalAlignment.Left : HorizontalAlignment.Center;
        timerTitle.wrap = !inOneLine;
        var place = timerTitle.owner.rect!;
        place.sizeDelta = new(inOneLine && text != null ? 164 : 296, 46);
        place.anchoredPosition = new(
            30,
            inOneLine ? -462
                : text == null ? -508
                : -468
        );
        timer.Container!.SetActive(text != null);
        timer.Container.rect!.anchoredPosition = new(30, inOneLine ? -452 : -520);
        timer.Container.Get<Row>()!.childAlignment = inOneLine ? Anchor.MiddleRight : Anchor.MiddleCenter;
        timer.timerText!.size = inOneLine ? 34 : 48;
        timer.UpdateTimer(text);
        timeIcon.SetActive(!inOneLine);
    }

    public static MenuEventItem Create()
    {
        MenuEventItem item = null!;
        Label title = Skin.Words("", 40, wrap: false, smallest: 22),
            timerTitle = Skin.Sentence("", 28, smallest: 20),
            time = Skin.Print("", 48, wrap: false);
        var band = new Piece("title-off") { raycastTarget = false };
        var shade = new Image { color = Color.Clear, raycastTarget = false };
        var picture = LoadedImage.Create(RectTransform.Fill(), out var bg);
        bg.icon!.preserveAspect = false;
        var sign = LoadedImage.Create(Skin.At(280, -16, 92, 92), out var kind);
        sign.localRotation = -8;
        SceneObject clock = Skin.Art("sign-clock", Skin.At(28, 30, 76, 76)),
            seal = Skin.Art("wax-seal", Skin.At(20, 24, 92, 92)),
            timeIcon = Skin.Art("sign-clock", Skin.Middle(66, 66)),
            timeRow =
                new("Time", Skin.At(30, 520, 296, 66), new Row { spacing = 12 })
                {
                    timeIcon,
                    new SceneObject("Left", Skin.Middle(10, 66), time),
                },
            restrictions = Recess(IconRow.Create(RectTransform.Fill(), out var icons, 66, 30));
        item = new()
        {
            title = title,
            bgTitle = band,
            bg = bg,
            shade = shade,
            clock = clock,
            seal = seal,
            timeIcon = timeIcon,
            kind = kind,
            restrictions = restrictions,
            timerTitle = timerTitle,
            timer = new() { timerText = time, container = timeRow },
            updater = [],
        };
        var card = new SceneObject(
            "EventEntry",
            Skin.Middle(356, 632),
            new Piece("panel-paper"),
            new Button(item.OnClick),
            new GenericButtonSFX(GenericButtonSfxEnum.Open),
            item
        )
        {
            Skin.Framed(Skin.At(14, 14, 328, 392), picture, new SceneObject("Shade", RectTransform.Fill(), shade)),
            clock,
            seal,
            sign,
            new SceneObject("Band", Skin.At(-8, 370, 372, 76), band) { new SceneObject("Title", RectTransform.Fill(28, 28, 2, 8), title) },
            new SceneObject("Until", Skin.At(30, 468, 296, 46), timerTitle),
            timeRow,
            restrictions,
        };
        item.updater = [Hero(), Mining(), Special(), Daily()];
        foreach (var updater in item.updater)
        {
            card.Add(updater);
            updater.container?.SetActive(false);
            card.Add(updater.container);
        }
        restrictions.SetActive(false);
        return item;

        HeroItemUpdater Hero()
        {
            Label player = Skin.Print("", 40),
                guild = Skin.Print("", 40);
            return new()
            {
                item = item,
                restrictions = icons,
                personalRank = player,
                allianceRank = guild,
                container = new("Places", Skin.At(26, 516, 304, 84))
                {
                    Skin.Recess("items/LeaderboardTrophy", player, Skin.At(0, 0, 148, 84)),
                    Skin.Recess("menus/Guild", guild, Skin.At(156, 0, 148, 84)),
                },
            };
        }

        MiningItemUpdater Mining()
        {
            var words = Skin.Sentence("", smallest: 22);
            return new()
            {
                item = item,
                restrictions = icons,
                announceText = words,
                container = Skin.Text(words, Skin.At(26, 458, 304, 140)),
            };
        }

        SpecialItemUpdater Special() => new() { item = item, restrictions = icons };

        DailyItemUpdater Daily() => new() { item = item };
    }

    static SceneObject Recess(SceneObject content) =>
        new("Who may come", Skin.At(26, 516, 304, 84), new Piece("panel-inset") { raycastTarget = false }) { content };
}
