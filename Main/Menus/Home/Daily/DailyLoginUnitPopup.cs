/*
 * Shows a calendar together with its hero, a text and a countdown. The base class does the days,
 * the collect button and the closing, while Init here adds what depends on the hero. The hero
 * appears as a figure in the temple, or as a picture when the figure's asset is not known. A
 * calendar gets this popup when its prefab key names the template of CreateWithHero.
 */
using System.Numerics;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Home;

/// A calendar whose presents lead to a hero, who is shown above them.
public sealed class DailyLoginUnitPopup : DailyLoginPopup
{
    readonly Label desc = Skin.Words("", 30, smallest: 22, align: HorizontalAlignment.Left);
    readonly UnitTemple temple = UnitTemple.Create(rise: -30);
    readonly UiTimer timer = new()
    {
        timerText = Skin.Words("", 34, Skin.Honey, wrap: false, align: HorizontalAlignment.Left),
        container = new("Time", Skin.Middle(250, 50, 245, 90)),
    };

    /// For heroes without a figure.
    readonly LoadedImage unitSprite = LoadedImage.CreateLarge(Skin.Middle(420, 420, -290, -100));
    /// <summary>
    /// In ticks of server time. At 0 there is no countdown.
    /// </summary>
    long releaseTimestamp;

    /// <summary>
    /// Uses the base constructor without a featured place, so the last day stays in the row with
    /// the others, and no skin is applied.
    /// </summary>
    DailyLoginUnitPopup()
        : base(
            Skin.Words("", 52, wrap: false, smallest: 30),
            Skin.Middle(1500, 236, 0, 310),
            Skin.Middle(380, 108, 520, 118),
            54,
            RectTransform.At(Anchor.UpperRight, -24, -24, 96, 92)
        ) { }

    public override void Init(NavigationLayerData navigationData)
    {
        // Must come first, because it looks up dailyLoginData, which is read below.
        base.Init(navigationData);
        if (dailyLoginData is not { unit: { } hero } calendar)
            return;
        temple.InitUnit(hero);
        // The picture replaces a missing figure. The calendar's offset and scale are applied on
        // top of the values the picture was built with, so an offset of 0 and a scale of 1 change
        // nothing.
        if (!Assets.IsKnown(hero.prefabAssetReference))
        {
            unitSprite.owner.Active = true;
            unitSprite.LoadIcon(calendar.unitSprite);
            unitSprite.owner.rect!.anchoredPosition += new Vector2(0, calendar.unitYOffset);
            unitSprite.owner.localScale *= calendar.unitScale;
        }
        // Players who already own the hero get a different text. Both texts receive the hero's
        // name and the number of days.
        var text = UserInfo.Get().UnitManager.HasUnit(hero.internalId) ? "DAILY_LOGIN_UNIT_AGAIN_TEXT" : "DAILY_LOGIN_UNIT_TEXT";
        desc.text = TextProvider.GetText(text, TextProvider.GetText(hero.firstNameLoca), $"{calendar.days.Count}");
        releaseTimestamp = UserInfo.Get().DailyLoginManager.GetDailyLoginStatus(calendar.internalId)?.additionalTimer ?? 0;
        timer.container!.Active = releaseTimestamp > 0;
        if (releaseTimestamp > 0)
            Repeat(RefreshTimer, 0, 1);
    }

    /// Counts down to the hero's general release.
    void RefreshTimer()
    {
        // Ticks become milliseconds, 10,000 to one: an hour is 36,000,000,000 ticks and gives
        // 3,600,000. Less than a millisecond counts as released.
        var remaining = (releaseTimestamp - TimeSyncManager.GetCurrentServerTimeAsUTCDateTimeTicks()) / TimeSpan.TicksPerMillisecond;
        timer.UpdateTimer(
            remaining > 0 ? TimeSyncManager.GetTimeString(remaining, true) : TextProvider.GetText("DAILY_LOGIN_POPUP_RELEASED_TEXT")
        );
        // Once the released text is shown nothing changes any more, so the repetition ends itself.
        if (remaining <= 0)
            Cancel(RefreshTimer);
    }

    /// All days in one row.
    protected override Vector2 SizeOf(int days, Vector2 room) => new((room.X - (days - 1) * gap) / days, room.Y);

    /// <summary>
    /// All days share the full height: the row offers 1476 by 212, so seven days are (1476 - 72) /
    /// 7, about 200.6 wide.
    /// </summary>
    [Template("popups/hero-calendar")]
    static SceneObject CreateWithHero()
    {
        var popup = new DailyLoginUnitPopup();
        // Hidden until Init finds that the hero's figure is not known.
        popup.unitSprite.owner.Active = false;
        popup.temple.owner.localScale = new(0.76f);
        popup.temple.owner.rect!.anchoredPosition = new(-30, 126);
        // Later children lie above earlier ones, so the backdrop comes first and the paper comes
        // before the days. The timer sits on the same object as the popup.
        return new("HeroCalendar", RectTransform.Fill(), popup, popup.timer)
        {
            new SceneObject("Backdrop", RectTransform.Fill(), new Piece("backdrop")),
            popup.temple.owner,
            popup.unitSprite.owner,
            Skin.Art("ribbon", Skin.Middle(820, 110, 0, -386))
                .With(new SceneObject("Title", RectTransform.Fill(75, 75, 8, 22), popup.title)),
            new SceneObject("Text", Skin.Middle(460, 90, 350, 0), popup.desc),
            popup.timer.container!.With(
                Skin.Art("sign-clock", Skin.At(0, 5, 40, 40)),
                new SceneObject("Left", Skin.At(50, 0, 200, 50), popup.timer.timerText)
            ),
            new SceneObject("Paper", Skin.Middle(1530, 262, 0, 310), new Piece("panel-page")),
            popup.scrollRect.owner,
            popup.collectButton,
            popup.closeButton,
        };
    }
}
