/*
 * Shows how far the player is on the free steps of the current event's pass, with a badge when a
 * reward can be claimed. OnEnable picks the mission list; Refresh runs then and at each
 * MISSION_LIST_UPDATE. It works out the reached step and the badge, and hands the progress to
 * uiCurrentMission, which the constructor has given the bar and the icon. A press opens the pass
 * itself.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Missions;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Events;

/// The pass of the present event: its progress, and whether there are rewards to collect. Hidden for events without a pass.
public sealed class EventPassWidget : Component
{
    readonly CurrentMission uiCurrentMission;
    readonly LoadedImage icon = LoadedImage.Create(Skin.At(13, 8, 54, 54));
    readonly UIProgressAnimatedBar progress;
    readonly UiStrip step = new() { key = "PASS_STEP", text = Skin.Words("", 28, wrap: false, smallest: 18) };
    readonly SceneObject badge = Skin.Art("badge", RectTransform.At(Anchor.UpperRight, 12, 10, 44, 42));

    MissionListData? missionList;
    /// <summary>
    /// The value last handed to uiCurrentMission; −1 stands for none yet.
    /// </summary>
    long previousValue = -1;

    EventPassWidget()
    {
        UIProgressAnimatedBar.Create(Skin.At(74, 18, 172, 36), out progress, badge: false);
        progress.levelText2 = step;
        uiCurrentMission = new() { scoreIcon = icon.owner.Add(new ItemIcon { icon = icon }), progress = progress };
    }

    protected override void OnEnable()
    {
        missionList = UserInfo.Get().EventHistoryManager.GetCurrentEventData()?.MissionList;
        this.ListenWhileEnabled(OnNews, Notification.Type.MISSION_LIST_UPDATE);
        Refresh();
    }

    void OnNews(Notification notification) => Refresh();

    void Refresh()
    {
        var manager = UserInfo.Get().MissionsStatusManager;
        // Two missions are the least, because the first pair is read right below.
        if (
            missionList is not { } list
            || manager.GetSavedMissionInfo(list.internalId) is not { } seen
            || list.GetMissions() is not { Count: > 1 } missions
        )
        {
            owner.Active = false;
            return;
        }
        var isPremium = MissionData.HasPremium(missions[0], missions[1], list.internalId).premiumDone;
        var steps = missions.Select(m => manager.GetInfo(m, true, list)).ToList();
        // Missions alternate: even indexes are the free ones, odd ones the premium ones of the
        // same step.
        var free = steps.Where((_, i) => i % 2 == 0).ToList();
        // Stops at the first incomplete step, so a later completed one does not count.
        var done = free.TakeWhile(s => s.Completed).Count();
        // Looks at both missions of each completed step: with done = 2 these are indexes 0 to 3,
        // of which 1 and 3 count only with premium.
        badge.Active = steps.Take(2 * done).Where((s, i) => !s.claimed && (isPremium || i % 2 == 0)).Any();
        // The step in progress, counted from 1 and held at the last: of 10 free steps, done = 3
        // gives 4 and done = 10 gives 10.
        var reached = Math.Min(free.Count, done + 1);
        // An unchanged value needs no new GoOn. The badge is set before this check, as claiming a
        // reward may change it while the value stays.
        if (free[reached - 1].currentValue == previousValue)
            return;
        previousValue = free[reached - 1].currentValue;
        uiCurrentMission.GoOn(list, seen, free, reached);
    }

    void OnClick()
    {
        if (missionList != null && EventTiles.CanLeave)
            Navigation.OpenMenu(new PassNavigation(ScreenType.EVENT_PASS, missionList));
    }

    public static SceneObject Create(RectTransform rect)
    {
        rect.sizeDelta = new(330, 72);
        var widget = new EventPassWidget();
        return new(
            "Road",
            rect,
            new Piece("panel-glass"),
            new Button(widget.OnClick),
            new GenericButtonSFX(GenericButtonSfxEnum.Open),
            widget.uiCurrentMission,
            widget
        )
        {
            widget.icon.owner,
            widget.progress.owner,
            new SceneObject("Step", Skin.At(250, 16, 70, 40), widget.step.text, widget.step),
            widget.badge.With(Skin.Text(Skin.Words("!", 28), RectTransform.Fill())),
        };
    }
}
