using Tarnwick.Main.Menus.Events;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Player;

/// The ways into an event. A new run begins with the choice of a path, one that goes on leads straight to its screen.
public sealed partial class EventManager
{
    /// Somebody is on the way in: nobody enters twice.
    public bool EventEnterRequested { get; private set; }

    static EventHistoryManager History => UserInfo.Get().EventHistoryManager;

    public void Reset() => EventEnterRequested = false;

    void Enter(EventData record, Action<bool, bool> callback)
    {
        if (EventEnterRequested)
            return;
        EventEnterRequested = true;
        History.StartEvent(record, callback);
    }

    /// From a shortcut. Special events have none. One that names a battle in a tower leads past the choice of a path.
    public void Go(EventData record, int forcedBattleId)
    {
        if (record.GetEventType() == EventType.MINING)
            GoMiningEvent(record, forcedBattleId);
        else if (record is HeroEventData tower && forcedBattleId != -1)
            GoHeroEvent(tower);
        else if (record.GetEventType() == EventType.HERO)
            OnEventButton(record);
    }

    public void GoMiningEvent(EventData record, int forcedBattleId = -1) => Enter(record, (isStarted, isError) =>
        {
            if (!isError)
                MenuLoader.instance!.OpenMenu(new MiningEventNavigationData(record as MiningEventData, isStarted, forcedBattleId));
            EventEnterRequested = false;
        });

    public void OnEventButton(EventData record) => Enter(record, (isStarted, isError) =>
        {
            EventEnterRequested = false;
            var screen = record.GetEventType() == EventType.HERO ? ScreenType.HERO_EVENT_MENU : ScreenType.SPECIAL_EVENT_MENU;
            if (isStarted && screen == ScreenType.SPECIAL_EVENT_MENU)
                UserInfo.Get().BattleHistoryManager.ResetBattleProgress(BattleModeEnum.SPECIAL);
            if (!isError && !TryDifficultyMenu(record, isStarted))
                MenuLoader.instance!.OpenMenu(new EventMenuNavigationData(screen, isStarted));
        });

    /// Straight into a tower. Only for a new run is a path to be chosen: one that goes on has the path that the server knows, also where
    /// this machine does not.
    public void GoHeroEvent(HeroEventData record) => Enter(record, (isStarted, isError) =>
        {
            EventEnterRequested = false;
            if (isError)
                return;
            if (isStarted)
            {
                UserHelper.ClearEventDifficultySeen(record.internalId);
                MenuLoader.instance!.OpenMenu(new DifficultyNavigation(record, false, true));
                return;
            }
            var path = UserInfo.Get().CastleHistoryManager.GetAccountCastle(record.castleData.internalId)?.difficulty ?? 0;
            UserHelper.SetEventDifficulty(record.internalId, History.enteredEvents[record.internalId].schedulerEventId, path);
            MenuLoader.instance!.OpenMenu(new EventMenuNavigationData(ScreenType.HERO_EVENT_MENU));
        });

    /// Asks for a path where none was chosen for this run yet.
    public bool TryDifficultyMenu(EventData record, bool justStarted)
    {
        var id = record.internalId;
        if (justStarted)
            UserHelper.ClearEventDifficultySeen(id);
        if (
            record is not IDifficultyEvent paths
            || !History.enteredEvents.TryGetValue(id, out var entered)
            || !History.DoesEventNeedStartRequest(record) && entered.schedulerEventId == UserHelper.GetEventDifficulty(id).Run
        )
            return false;
        MenuLoader.instance!.OpenMenu(new DifficultyNavigation(paths, false, justStarted));
        EventEnterRequested = false;
        return true;
    }
}
