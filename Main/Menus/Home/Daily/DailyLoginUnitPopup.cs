using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Home;

/// A calendar that brings a hero, who stands beside it and waits.
public sealed class DailyLoginUnitPopup : DailyLoginPopup
{
    public required Label desc;
    public required UnitTemple temple;
    public required UiTimer timer;
    public required LoadedImage unitSprite;
    long releaseTimestamp;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        if (dailyLoginData is not { unit: { } hero } calendar)
            return;
        temple.InitUnit(hero);
        if (!Assets.IsKnown(hero.prefabAssetReference))
        {
            unitSprite.owner.SetActive(true);
            unitSprite.LoadIcon(calendar.unitSprite);
            unitSprite.owner.rect!.anchoredPosition += new Vector2(0, calendar.unitYOffset);
            unitSprite.owner.localScale *= calendar.unitScale;
        }
        // Most have met already.
        var text = UserInfo.Get().UnitManager.HasUnit(hero.internalId) ? "DAILY_LOGIN_UNIT_AGAIN_TEXT" : "DAILY_LOGIN_UNIT_TEXT";
        desc.text = TextProvider.GetText(text, TextProvider.GetText(hero.firstNameLoca), $"{calendar.days.Count}");
        releaseTimestamp = UserInfo.Get().DailyLoginManager.GetDailyLoginStatus(calendar.internalId)?.additionalTimer ?? 0;
        // Nobody waits for a hero who has always been here.
        timer.Container!.SetActive(releaseTimestamp > 0);
        if (releaseTimestamp > 0)
            Repeat(RefreshTimer, 0, 1);
    }

    /// When the hero can also be met elsewhere.
    void RefreshTimer()
    {
        var remaining = (releaseTimestamp - TimeSyncManager.GetCurrentServerTimeAsUTCDateTimeTicks()) / TimeSpan.TicksPerMillisecond;
        timer.UpdateTimer(
            remaining > 0 ? TimeSyncManager.GetTimeString(remaining, true) : TextProvider.GetText("DAILY_LOGIN_POPUP_RELEASED_TEXT")
        );
        if (remaining <= 0)
            Cancel(RefreshTimer);
    }

    /// All days beside each other.
    protected override Vector2 SizeOf(int days, Vector2 room) => new((room.X - (days - 1) * gap) / days, room.Y);

    [Template("popups/hero-calendar")]
    static SceneObject CreateWithHero()
    {
        DailyLoginUnitPopup popup = null!;
        Label title = Skin.Words("", 52, wrap: false, smallest: 30),
            text = Skin.Words("", 30, smallest: 22, align: HorizontalAlignment.Left),
            time = Skin.Words("", 34, Skin.Honey, wrap: false, align: HorizontalAlignment.Left);
        var temple = UnitTemple.Create(rise: -30);
        temple.owner.localScale = new(0.76f);
        temple.owner.rect!.anchoredPosition = new(-30, 126);
        var picture = new Icon { raycastTarget = false, preserveAspect = true };
        var sprite = new LoadedImage { icon = picture };
        var portrait = new SceneObject("Picture", Skin.Middle(420, 420, -290, -100), picture) { Active = false };
        portrait.Add(sprite);
        var days = Days(Skin.Middle(1500, 236, 0, 310), out var scroll);
        var collect = Skin.Button("BUTTON_COLLECT", Tone.Green, () => popup.OnCollect(), Skin.Middle(380, 108, 520, 118), 54);
        collect.SetActive(false);
        var clock = new SceneObject("Time", Skin.Middle(250, 50, 245, 90))
        {
            Skin.Art("sign-clock", Skin.At(0, 5, 40, 40)),
            new SceneObject("Left", Skin.At(50, 0, 200, 50), time),
        };
        popup = new()
        {
            title = title,
            scrollRect = scroll,
            collectButton = collect,
            skinChanges = [],
            desc = text,
            temple = temple,
            timer = new() { timerText = time, container = clock },
            unitSprite = sprite,
        };
        return new("HeroCalendar", RectTransform.Fill(), popup, popup.timer)
        {
            new SceneObject("Backdrop", RectTransform.Fill(), new Piece("backdrop")),
            temple.owner,
            portrait,
            Skin.Art("ribbon", Skin.Middle(820, 110, 0, -386)).With(new SceneObject("Title", RectTransform.Fill(75, 75, 8, 22), title)),
            new SceneObject("Text", Skin.Middle(460, 90, 350, 0), text),
            clock,
            new SceneObject("Paper", Skin.Middle(1530, 262, 0, 310), new Piece("panel-page")),
            days,
            collect,
        };
    }
}
