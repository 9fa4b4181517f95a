using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Home;

/// Shows the presents of a new day, one calendar after the other. They are booked when the last popup closes.
public sealed class DailyLoginPopupManager : ScreenInterruption<DailyLoginPopupManager>
{
    const float longestWait = 10;
    List<int> collectedDailyLoginIdList = [];
    UpdateAccountResponse? response;

    public void OnNewDay(UpdateAccountResponse response, IReadOnlyDictionary<int, DailyLoginStatus> currentStatuses)
    {
        // The previous day's presents may not have been shown yet.
        Take();
        this.response = response;
        collectedDailyLoginIdList = [];
        foreach (var (id, status) in response.dailyLoginManager?.dailyCalendarMap ?? [])
        {
            if (!currentStatuses.TryGetValue(id, out var before) || before.totalCollected == status.totalCollected)
                continue;
            var (name, loots) = ("unknown_daily_login", default(List<Loot>));
            if (GameDataManager.Current?.GetDailyLoginList().GetValueOrDefault(id) is { } calendar)
            {
                collectedDailyLoginIdList.Add(id);
                (name, loots) = (calendar.trackingName, calendar.days.ElementAtOrDefault(status.totalCollected - 1)?.loots);
            }
            else
                Log.Warning($"Received a daily login reward for an unknown daily: {id}");
            TrackingManager.TrackTransactionWithDailyLoginCollect(name, status.totalCollected, loots);
        }
        SetIsWaiting();
        if (!IsWaiting)
            Take();
    }

    void SetIsWaiting()
    {
        IsWaiting = collectedDailyLoginIdList.Count > 0;
        if (IsWaiting)
            NotificationManager.Post(new ScreenInterruptionNotification(ScreenInterruptionType.DAILY_LOGIN_POPUP), true);
    }

    public override void Run()
    {
        (IsRunning, IsWaiting) = (true, false);
        if (ScheduleManager.instance is { Initialized: false } && Waiting.Any(c => c.unit != null))
            StartRoutine(WaitForSchedule());
        else
            OpenPopups();
    }

    /// Calendars still to be shown, by priority.
    IEnumerable<DailyLoginData> Waiting =>
        (GameDataManager.Current?.GetDailyLoginList().Values ?? [])
            .Where(c => collectedDailyLoginIdList.Contains(c.internalId))
            .OrderByDescending(c => c.popupPriority);

    /// The release date of a hero comes with the schedule, for which the player waits behind a curtain. If that does not load in time, the
    /// popup opens without it.
    IEnumerator WaitForSchedule()
    {
        PopupManager.BlockInputs(true);
        var curtain = SceneFieldManager.instance.GetFadingTransition();
        while (curtain?.IsInStandBy() == false)
            yield return null;
        PopupManager.BlockInputs(false);
        if (curtain != null && !ScheduleManager.instance.Initialized)
        {
            curtain.CoverScreen();
            for (var end = Clock.Real + longestWait; Clock.Real < end && !(ScheduleManager.instance.Initialized && curtain.IsInStay()); )
                yield return null;
            curtain.FadeOut();
        }
        OpenPopups();
    }

    void OpenPopups()
    {
        if (Waiting.FirstOrDefault() is not { } next)
        {
            // The player or the content has changed while the schedule was loading.
            collectedDailyLoginIdList = [];
            OnPopupClose();
            return;
        }
        collectedDailyLoginIdList.Remove(next.internalId);
        if (Navigation.OpenPopup(new DailyLoginPopupData(next.internalId, true), Template.Find(next.popupPrefabAsset?.Key ?? "")) == null)
            OnPopupClose();
    }

    /// The presents fly into the header from <paramref name="present"/>.
    public void OnPopupClose(SceneObject? present = null)
    {
        SetIsWaiting();
        IsRunning = false;
        if (!IsWaiting)
            Take(present);
    }

    void Take(SceneObject? present = null)
    {
        var answer = response;
        response = null;
        if (answer == null)
            return;
        UserInfo.Get().TakeLoots(answer, null, true);
        if (present != null)
            ParticleMenuCreator.FlyToHeader(answer.changes, present);
        else
            Header.instance?.IncrementCurrencies();
    }

    public override void Reset()
    {
        base.Reset();
        response = null;
        collectedDailyLoginIdList = [];
    }
}
