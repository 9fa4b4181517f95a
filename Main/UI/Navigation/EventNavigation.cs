using Tarnwick.Client;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Opens the paths of an event.
public sealed class DifficultyNavigation(IDifficultyEvent eventData, bool fromEvent, bool justStarted)
    : NavigationLayerData(SceneType.MENU, ScreenType.EVENT_DIFFICULTY)
{
    public readonly IDifficultyEvent eventData = eventData;

    /// Whether it is opened from the screen of the event.
    public readonly bool fromEvent = fromEvent;

    /// Whether the player enters the event for the first time.
    public readonly bool justStarted = justStarted;
}

/// Opens the screen of the present hero event or special event of <see cref="EventHistoryManager"/>.
public sealed class EventMenuNavigationData(ScreenType screenType, bool justStarted = false)
    : NavigationLayerData(SceneType.MENU, screenType, new())
{
    /// Whether the first dialog of the event has to be played.
    public bool justStarted = justStarted;
}

/// Opens a mine.
public sealed class MiningEventNavigationData(MiningEventData? miningEventData, bool justStarted = false, int targetBattleId = -1)
    : NavigationLayerData(SceneType.MENU, ScreenType.MINING_EVENT_MENU, new())
{
    public readonly MiningEventData? miningEventData = miningEventData;

    /// Whether the first dialog of the event has to be played.
    public bool justStarted = justStarted;

    /// The battle to show first, or −1 for the next one. Used only once.
    public int targetBattleId = targetBattleId;
}

/// Opens the rules, rewards and leaderboards of an event, on the given tab if it is not −1.
public sealed class OpeningEventData(ScreenType screenType, RulesEventData eventData, int forceTab = -1)
    : NavigationLayerData(SceneType.MENU, screenType)
{
    public readonly RulesEventData eventData = eventData;
    public readonly int forceTab = forceTab;
}

/// Tells that the battles of an event are over.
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

/// Opens the castle from within, without the sound of its door.
public sealed class WithinCastle(ScreenType screen) : NavigationLayerData(SceneType.MENU, screen, new());
