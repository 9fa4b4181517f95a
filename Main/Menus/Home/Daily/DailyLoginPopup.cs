/*
 * Shows one calendar and lets the player take today's present or just look. Init reads the
 * calendar and the player's progress, then starts ShowDays, which adds the days one by one and
 * reveals the collect button at the end. OnCollect reports to DailyLoginPopupManager, which opens
 * the next calendar or books the presents. Derived popups change the cell size through SizeOf.
 */
using System.Collections;
using System.Numerics;
using Tarnwick.Client;
using Tarnwick.Engine;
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

/// A calendar with its presents: taken, today's, and to come. A featured last present has a larger place of its own.
public partial class DailyLoginPopup : BasePopup
{
    const float timeToWaitBetweenFadeIn = 0.1f;
    protected const float gap = 12;

    protected DailyLoginData? dailyLoginData;
    /// <summary>
    /// Null unless today's present is being collected. OnCollect uses its object as the place the
    /// presents fly from.
    /// </summary>
    DailyLoginReward? today;
    bool canCollect;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var record = (DailyLoginPopupData)navigationData;
        canCollect = record.canCollect;
        // With a present to collect, neither a click nor the cross closes the popup, because it is
        // OnCollect that tells the manager to go on.
        canClickToClose = !canCollect;
        closeButton.Active = !canCollect;
        dailyLoginData = GameDataManager.Current?.GetDailyLoginList().GetValueOrDefault(record.dailyLoginRegistryId);
        if (dailyLoginData is not { } calendar)
            return;
        title.text = TextProvider.GetText(calendar.dailyLoginName);
        skinChanges.ElementAtOrDefault((int)calendar.skin)?.Invoke();
        var collected = UserInfo.Get().DailyLoginManager.GetDailyLoginStatus(calendar.internalId)?.totalCollected ?? 0;
        // When there is something to collect, the total already includes today. A total of 3 then
        // gives index 2: days 0 and 1 are sealed and day 2 is today's. When only looking, 3 seals
        // days 0 to 2 and no day is today's.
        StartRoutine(ShowDays(calendar.days, canCollect ? collected - 1 : collected));
    }

    IEnumerator ShowDays(List<DailyLoginData.DailyLoginDayData> days, int currentDayIndex)
    {
        var holder = scrollRect.content.owner;
        // The last day gets the large place only if its first loot is featured and this popup has
        // such a place.
        var great = days is [.., { loots: [{ featured: true }, ..] }] ? featuredReward : null;
        if (great == null && featuredReward != null)
            // The grid takes the place of the featured present.
            scrollRect.owner.rect!.sizeDelta += new Vector2(featuredReward.rect!.sizeDelta.X + gap, 0);
        // The grid has a padding of one gap on each side, which the cells cannot use.
        var size = SizeOf(great != null ? days.Count - 1 : days.Count, scrollRect.owner.rect!.sizeDelta - new Vector2(2 * gap));
        holder.Get<GridLayout>()!.cellSize = size;
        for (var i = 0; i < days.Count; i++)
        {
            var place = great != null && i == days.Count - 1 ? great : holder;
            var isToday = i == currentDayIndex && canCollect;
            var day = DailyLoginReward.Create(days[i], i, place == great ? great!.rect!.sizeDelta : size, i < currentDayIndex, isToday);
            place.Add(day);
            if (isToday)
                (today = day.Need<DailyLoginReward>()).Collect();
            if (isToday && place == holder)
            {
                // The grid places the new cell only during layout, so its position can be read
                // after the frame. The top edge of the cell is then scrolled to the top of the
                // view: with a centre at -378, height 236, content 1004 and view 508 this gives 1
                // - 260 / 496, about 0.48. Max avoids a division by zero when everything fits.
                yield return Wait.EndOfFrame;
                scrollRect.verticalNormalizedPosition = Math.Clamp(
                    1 + (day.rect!.anchoredPosition.Y + size.Y / 2) / Math.Max(1, scrollRect.content.Size.Y - scrollRect.owner.rect.Size.Y),
                    0,
                    1
                );
            }
            yield return Wait.RealSeconds(timeToWaitBetweenFadeIn);
        }
        collectButton.Need<Button>().interactable = canCollect;
        collectButton.Active = true;
    }

    /// Two rows fit into the window; longer calendars scroll.
    protected virtual Vector2 SizeOf(int days, Vector2 room)
    {
        // Four days in a narrow room become two by two instead of three and one. Max keeps the
        // division below valid for zero days.
        var widest = room.X > 1000 ? 4 : 3;
        var columns =
            days <= widest ? Math.Max(1, days)
            : days == 4 ? 2
            : widest;
        var rows = days <= columns ? 1 : 2;
        // Without a featured place the room is 1194 by 484, so seven days get four columns of
        // (1194 - 36) / 4 = 289.5 and two rows of (484 - 12) / 2 = 236.
        return new((room.X - (columns - 1) * gap) / columns, (room.Y - (rows - 1) * gap) / rows);
    }

    public void OnCollect()
    {
        // A second press while the popup closes would report to the manager twice.
        if (isClosing)
            return;
        DailyLoginPopupManager.instance.OnPopupClose(today?.owner);
        Close();
    }
}
