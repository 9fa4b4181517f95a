/*
 * Works out whether the button of one hero event shows on the home screen, and under which text.
 * CheckActivation combines the unlock condition, the schedule and the tutorial rule into one
 * state, then calls Init for RUNNING or ENDING and Clear for the rest.
 */
using Tarnwick.Client;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using static Tarnwick.Records.EventData.EventState;

namespace Tarnwick.Main.Menus.Home;

/// The button of one hero event. Tutorial events are not scheduled and stay until they are completed.
public sealed class HeroEventButton(HeroEventData heroEventData) : EventButton
{
    public void CheckActivation()
    {
        var isTutorial = heroEventData.eventSharedData.isTutorial;
        // If several running entries match, the last in the list counts. For a tutorial this stays
        // null, and Init receives that null.
        var opening = isTutorial
            ? null
            : ScheduleManager.instance.eventList.Values.LastOrDefault(e =>
                e.IsAbout(ScheduleKind.PlayerEvent, heroEventData.schedulerId) && e.IsActiveAndRunning()
            );
        // The order matters: a locked condition hides even a tutorial, and the null test keeps
        // GetCurrentEventState from getting a missing opening.
        var state =
            heroEventData.eventSharedData.unlockCondtion?.ConditionIsLocked() == true ? HIDDEN
            : isTutorial
                ? heroEventData.TutoEventIsVisible() ? RUNNING
                    : HIDDEN
            : opening == null ? HIDDEN
            : heroEventData.GetCurrentEventState(opening);
        if (state is RUNNING or ENDING)
            Init(opening, heroEventData, state == ENDING ? "EVENT_HERO_BUTTON_END" : heroEventData.EventName);
        else
            Clear();
    }
}
