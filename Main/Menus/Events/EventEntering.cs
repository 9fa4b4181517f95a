using System.Collections;
using Tarnwick.Client;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Events;

/// Enters events. A new run starts with the choice of a difficulty; a current one opens its screen directly.
public static class EventEntering
{
    static EventHistoryManager History => UserInfo.Get().EventHistoryManager;

    public static void Connect()
    {
        ContentLinks.EnterEvent = (record, forcedBattleId) => EventManager.instance.Go(record, forcedBattleId);
        User.instance.CastleRebuilt += () => GameManager.instance.StartRoutine(AppearPopupWhenMenuIsLoaded());
    }

    /// Informs the player that the castle has changed, once the screen is open.
    static IEnumerator AppearPopupWhenMenuIsLoaded()
    {
        while (Navigation.CurrentMenu is not { IsReadyForDisplay: true } menu || menu.Data?.screenType != ScreenType.HERO_EVENT_MENU)
            yield return null;
        GenericErrorPopup.ShowError("EVENT_INFO_POPUP_TITLE", "EVENT_RESET_CASTLE_TITLE", true, null);
    }

    extension(EventManager events)
    {
        /// For shortcuts, which special events do not have.
        public void Go(EventData record, int forcedBattleId)
        {
            if (record.GetEventType() == EventType.MINING)
                events.GoMiningEvent(record, forcedBattleId);
            else if (record is not SpecialEventData)
                events.OnEventButton(record);
        }

        public void GoMiningEvent(EventData record, int forcedBattleId = -1) => events.Enter(record, (isStarted, isError) =>
            {
                if (!isError)
                    Navigation.OpenMenu(new MiningEventNavigationData(record as MiningEventData, isStarted, forcedBattleId));
            });

        /// Enters an event of any kind.
        public void OnEventButton(EventData record)
        {
            if (record is MiningEventData)
            {
                events.GoMiningEvent(record);
                return;
            }
            events.Enter(record, (isStarted, isError) =>
            {
                if (isStarted && record is SpecialEventData)
                    UserInfo.Get().BattleHistoryManager.ResetBattleProgress(BattleModeEnum.SPECIAL);
                if (!isError && !TryDifficultyMenu(record, isStarted))
                    Navigation.OpenMenu(new EventMenuNavigationData(record.GetEventType().Kind.Screen, isStarted));
            });
        }

        /// Enters a tower. The difficulty is only chosen for a new run: for a current one the server knows it, even if it was started on
        /// another device.
        public void GoHeroEvent(HeroEventData record) => events.Enter(record, (isStarted, isError) =>
            {
                if (isError)
                    return;
                if (isStarted)
                {
                    UserHelper.ClearEventDifficultySeen(record.internalId);
                    Navigation.OpenMenu(new DifficultyNavigation(record, false, true));
                    return;
                }
                var path = UserInfo.Get().CastleHistoryManager.GetAccountCastle(record.castleData.internalId)?.difficulty ?? 0;
                UserHelper.SetEventDifficulty(record.internalId, History.enteredEvents[record.internalId].schedulerEventId, path);
                Navigation.OpenMenu(new EventMenuNavigationData(ScreenType.HERO_EVENT_MENU));
            });
    }

    /// Opens the choice of a difficulty if none has been chosen for this run. Once the battles are over, only places and shop are left.
    static bool TryDifficultyMenu(EventData record, bool justStarted)
    {
        var id = record.internalId;
        if (justStarted)
            UserHelper.ClearEventDifficultySeen(id);
        if (
            record is not IDifficultyEvent paths
            || !justStarted && !record.IsGameplayRunning()
            || !History.enteredEvents.TryGetValue(id, out var entered)
            || !History.DoesEventNeedStartRequest(record) && entered.schedulerEventId == UserHelper.GetEventDifficulty(id).Run
        )
            return false;
        // Who has gone back from the choice before has not heard the event's first dialog yet.
        Navigation.OpenMenu(new DifficultyNavigation(paths, false, true));
        return true;
    }
}
