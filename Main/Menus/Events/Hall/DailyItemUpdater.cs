/*
 * Fills a poster from a login calendar instead of an event record. Init finds the calendar and the
 * player's status by the same list id, then lets the base start the timer that calls RefreshTimer
 * each second. RefreshTimer relies on both being set, so Init must leave before that point if
 * either is missing.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Events;

/// The poster of a calendar with a reward for each day.
public sealed class DailyItemUpdater(MenuEventItem item) : MenuEventItem.Updater(item)
{
    DailyLoginData? data;
    DailyLoginStatus? status;

    public override string TitleKey => data?.dailyLoginName ?? "";
    public override AssetReference? BgAsset => data?.poster;
    public override AssetReference? KindAsset { get; } = new("menus/DailyLogin");
    protected override string TitleBand => "title-blue";

    public override void Init(ScheduleEvent occurrence)
    {
        var id = (occurrence.data as DailyLoginScheduleEventData)?.dailyListId ?? -1;
        data = GameDataManager.Current?.GetDailyLoginList().GetValueOrDefault(id);
        status = UserInfo.Get().DailyLoginManager.GetDailyLoginStatus(id);
        // Hides the whole poster, because MenuEventItem.Init has already made it active.
        if (data == null || status == null)
        {
            item.Hide();
            return;
        }
        item.owner.name = $"DailyLoginEntry - {id} - {status.schedulerEventId}";
        base.Init(occurrence);
    }

    public override void Go()
    {
        if (data != null && status?.IsActiveAndRunning() == true)
            Navigation.OpenPopup(new DailyLoginPopupData(data.internalId, false), Template.Find(data.popupPrefabAsset?.Key ?? ""));
    }

    protected override void RefreshTimer()
    {
        // A calendar with an infinite schedule counts as running without asking its status.
        var isRunning = data!.infinitScheduler || status!.IsActiveAndRunning();
        SetState(isRunning ? EventData.EventState.RUNNING : EventData.EventState.ENDED);
        // Null hides the time and ends the repeated refresh, as nothing is left to count down for
        // an endless or ended calendar.
        ShowTimer(isRunning && !data.infinitScheduler ? status!.RemainingTime : null);
    }
}
