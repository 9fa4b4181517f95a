using System.Collections;
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Home;

public sealed class DailyLoginPopupData(int dailyLoginId, bool canCollect)
    : NavigationLayerData(SceneType.MENU, ScreenType.DAILY_LOGIN_POPUP)
{
    public readonly int dailyLoginRegistryId = dailyLoginId;
    public readonly bool canCollect = canCollect;
}

/// A calendar with its presents: those that were taken, today's, and those to come. The last one is the great one.
public sealed class DailyLoginPopup : BasePopup
{
    const float timeToWaitBetweenFadeIn = 0.1f;
    static readonly Vector2 greatSize = new(408, 484);

    public required SceneObject dayRewardHolder,
        featuredReward,
        collectButton;
    public required Label title;
    bool canCollect;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var record = (DailyLoginPopupData)navigationData;
        canCollect = record.canCollect;
        canClickToClose = !canCollect;
        if (GameDataManager.Current?.GetDailyLoginList().GetValueOrDefault(record.dailyLoginRegistryId) is not { } calendar)
            return;
        title.text = TextProvider.GetText(calendar.GetName());
        var collected = UserInfo.Get().DailyLoginManager.GetDailyLoginStatus(calendar.internalId)?.totalCollected ?? 0;
        // Short calendars have large days.
        var days = calendar.days.Count - 1;
        dayRewardHolder.Get<GridLayout>()!.cellSize = new(
            days is 2 or 4 ? 381
                : days == 1 ? 774
                : 250,
            days <= 3 ? 484 : 236
        );
        StartRoutine(ShowDays(calendar.days, canCollect ? collected - 1 : collected));
    }

    IEnumerator ShowDays(List<DailyLoginData.DailyLoginDayData> days, int currentDayIndex)
    {
        for (var i = 0; i < days.Count; i++)
        {
            var isLast = i == days.Count - 1;
            var holder = isLast ? featuredReward : dayRewardHolder;
            holder.Add(
                DailyLoginReward.Create(
                    days[i],
                    i,
                    isLast ? greatSize : dayRewardHolder.Get<GridLayout>()!.cellSize,
                    i < currentDayIndex,
                    i == currentDayIndex && canCollect
                )
            );
            yield return Wait.RealSeconds(timeToWaitBetweenFadeIn);
        }
        // Who only looks has nothing to take.
        if (!canCollect)
            collectButton.GetBelow<TextLocalizer>(true)!.UpdateKey("BUTTON_CONTINUE");
        collectButton.SetActive(true);
    }

    public void OnCollect()
    {
        if (isClosing)
            return;
        if (canCollect)
            DailyLoginPopupManager.instance?.OnPopupClose();
        Close();
    }

    [Template("popup/DAILY_LOGIN_POPUP")]
    static SceneObject Create()
    {
        DailyLoginPopup popup = null!;
        var title = Skin.Words("", 52);
        SceneObject days = new("Days", Skin.At(54, 72, 774, 484), new GridLayout { cellSize = new(250, 236), spacing = new(12, 12) }),
            great = new("Great", Skin.At(840, 72, greatSize.X, greatSize.Y)),
            collect = Skin.Button("BUTTON_COLLECT", Tone.Green, () => popup.OnCollect(), Skin.At(460, 594, 380, 116), 56);
        collect.SetActive(false);
        popup = new()
        {
            title = title,
            dayRewardHolder = days,
            featuredReward = great,
            collectButton = collect,
        };
        return new("DailyLogin", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(1300, 740, 0, 20), title).With(days, great, collect),
        };
    }
}

/// One day of a calendar.
public sealed class DailyLoginReward : Component
{
    public required SceneObject seal;
    bool isToday;

    protected override void OnStart()
    {
        new Tween(this, 0.8f, 1, 0.22f, s => owner.localScale = new(s)) { ease = Ease.OutBack, unscaled = true };
        if (isToday)
            Delay(CollectAnimation, 0.6f);
    }

    /// The seal comes down on today's present.
    public void CollectAnimation()
    {
        seal.SetActive(true);
        SoundManager.instance?.PlayGenericButtonSound(GenericButtonSfxEnum.Collect);
        new Tween(this, 2.2f, 1, 0.28f, s => seal.localScale = new(s)) { unscaled = true };
    }

    /// Tall ones have room for the name of what they hold.
    public static SceneObject Create(DailyLoginData.DailyLoginDayData day, int index, Vector2 size, bool isCollected, bool isToday)
    {
        var isTall = size.Y > 300;
        var seal = Skin.Art("wax-seal", Skin.Middle(118, 118, 0, isTall ? 10 : 20));
        seal.SetActive(isCollected);
        // What there is today can still be read beside it.
        if (isToday)
            seal.rect!.anchoredPosition += new Vector2(-62, 52);
        var reward = new DailyLoginReward { seal = seal, isToday = isToday };
        var made = new SceneObject("Day", Skin.Middle(size.X, size.Y), new Piece(isToday ? "day-today" : "panel-paper"), reward)
        {
            Skin.Text(
                Skin.Print(TextProvider.GetText("DAILY_LOGIN_DAY_TITLE", (day.id > 0 ? day.id : index + 1).ToString()), isTall ? 44 : 32),
                Skin.At(0, isTall ? 24 : 14, size.X, 50)
            ),
        };
        if (day.loots.FirstOrDefault()?.GetLootData() is SimpleLootData { itemData: { } item } loot)
        {
            var cell = UIReward.Create(isTall ? 240 : 146);
            cell.Init(
                item,
                isCollected ? 0 : loot.quantity,
                key: item.itemType == ItemType.IDLE_HOURS ? RewardUtils.GetIdleHoursKey(loot.quantity) : null
            );
            cell.owner.rect!.anchoredPosition = new(0, isTall ? -10 : -20);
            if (isCollected)
                cell.canvasGroup!.alpha = 0.5f;
            made.Add(cell.owner);
            if (isTall)
                made.Add(Skin.Text(Skin.Print(TextProvider.GetText(item.nameLoca), 40), Skin.At(14, 410, size.X - 28, 56)));
        }
        made.Add(seal);
        return made;
    }
}
