using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Events;

/// Opens the paths of an event.
public sealed class DifficultyNavigation(IDifficultyEvent eventData, bool fromEvent, bool justStarted)
    : NavigationLayerData(SceneType.MENU, ScreenType.EVENT_DIFFICULTY)
{
    public readonly IDifficultyEvent eventData = eventData;

    /// Opened from inside the event's own screen.
    public readonly bool fromEvent = fromEvent;

    /// The event was begun by this entry.
    public readonly bool justStarted = justStarted;

    /// A path was chosen: whoever comes back here goes on to where they came from.
    public bool closeAtEnable;
}

/// Opens the screen of a hero event or of a special one; which event that is, <see cref="Player.EventHistoryManager"/> knows.
public sealed class EventMenuNavigationData(ScreenType screenType, bool justStarted = false)
    : NavigationLayerData(SceneType.MENU, screenType)
{
    /// Its first words are still to be heard; they are, once.
    public bool justStarted = justStarted;
}

/// Opens a mine.
public sealed class MiningEventNavigationData(MiningEventData? miningEventData, bool justStarted = false, int targetBattleId = -1)
    : NavigationLayerData(SceneType.MENU, ScreenType.MINING_EVENT_MENU)
{
    public readonly MiningEventData? miningEventData = miningEventData;

    /// Its first words are still to be heard; they are, once.
    public bool justStarted = justStarted;

    /// The battle to show first; −1 for the next one. It counts once.
    public int targetBattleId = targetBattleId;
}

/// Opens the rules, boards and rewards of an event, on one of the tabs if it is named.
public sealed class OpeningEventData(ScreenType screenType, RulesEventData eventData, int forceTab = -1)
    : NavigationLayerData(SceneType.MENU, screenType)
{
    public readonly RulesEventData eventData = eventData;
    public readonly int forceTab = forceTab;
}

/// Tells that the play of an event is over.
public sealed class RulesEventEndingLayerData(SceneType sceneType, ScreenType screenType, EventData eventData)
    : NavigationLayerData(sceneType, screenType)
{
    public readonly EventData eventData = eventData;
}

/// Opens the ways to more of an event's energy.
public sealed class EnergyEventLayerData(IEnergyEvent eventData) : NavigationLayerData(SceneType.MENU, ScreenType.EVENT_POTION_POPUP)
{
    public readonly IEnergyEvent eventData = eventData;
}
