/*
 * Builds three kinds of panels that lead the player to a mission, a battle or an event. Each wraps
 * the data given to its constructor and supplies ShortcutPanel with a title, a name, a picture and
 * the parts to press. The achievement and event panels also override RefreshDisplay, where they
 * read the player's progress again and show or hide themselves or their buttons. The battle panel
 * chooses its button by mode and records the way back before it leaves the menu.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Events;
using Tarnwick.Main.Menus.Home.Map;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Find;

/// A mission that pays with it.
public sealed class AchievementShortcut(AchievementShortcutData way) : ShortcutPanel
{
    public override ShortcutEnum Kind => ShortcutEnum.Achievement;
    protected override string Title => TextProvider.GetText("FIND_SHARD_ACHIEVEMENT");
    /// <summary>
    /// Needs the mission to be in its list, while IsOpen accepts a missing one and answers false.
    /// </summary>
    protected override string Name => way.missionList.GetMission(way.missionId)!.GetDescriptionText();
    protected override AssetReference Picture { get; } = new("menus/Missions");

    protected override IEnumerable<SceneObject> Parts() => [GoButton(way.Go)];

    /// <summary>
    /// Switches the whole panel, not just its button, so a mission claimed meanwhile disappears at
    /// the next refresh.
    /// </summary>
    public override void RefreshDisplay() => owner.SetActive(IsOpen(way));

    /// Neither done already nor behind another one.
    public static bool IsOpen(AchievementShortcutData way)
    {
        var (missions, list) = (UserInfo.Get().MissionsStatusManager, way.missionList.internalId);
        // A previousMissionId of -1 means that no mission comes before. Otherwise mission 7 with
        // previous mission 6 is open from the claim of 6 until the claim of 7 itself; a missing or
        // disabled mission is not open.
        return way.missionList.GetMission(way.missionId) is { missionEnabled: true } mission
            && (mission.previousMissionId == -1 || missions.IsMissionClaimed(list, mission.previousMissionId))
            && !missions.IsMissionClaimed(list, mission.id);
    }
}

/// A battle of the story or a leaf of the beanstalk that was not won yet, or a mirror, which pays every day.
public sealed class BattleShortcut(BattleData battle) : ShortcutPanel
{
    static readonly NavigationLayerData home = new(SceneType.MENU, ScreenType.HOME);

    public override ShortcutEnum Kind => ShortcutEnum.Battle;
    protected override string Title => TextProvider.GetText("GAMEMODE_" + battle.mode);
    protected override string Name =>
        battle.mode == BattleModeEnum.NORMAL ? TextProvider.GetText("FIND_SHARD_STORY_STAGE") : battle.GetNameLoca();
    protected override AssetReference Picture { get; } = new("modes/" + battle.mode);

    protected override IEnumerable<SceneObject> Parts()
    {
        // A mode other than these three yields no part, so the panel has no button.
        if (battle.mode == BattleModeEnum.NORMAL)
            yield return GoButton(GoToStory);
        else if (battle.mode == BattleModeEnum.MAGIC_BEAN)
            yield return GoButton(() => MenuLoader.BasicMenuOpen(ScreenType.MAGIC_BEAN));
        else if (battle.mode == BattleModeEnum.MIRROR)
        {
            yield return BattleButton.Create(ButtonPlace, out var fight);
            (fight.cost.label!.size, fight.begin) = (38, Fight);
            var left = fight.remainingText;
            left.size = 26;
            left.color = Skin.Brown;
            left.outline = 0;
            left.horizontal = HorizontalAlignment.Left;
            left.owner.rect!.anchoredPosition = new(-540, -38);
            // The battle is handed over last, when the label sizes and the Fight handler are
            // already in place.
            fight.SelectBattle(battle);
        }
    }

    /// Home knows the way back then.
    void GoToStory()
    {
        var scenes = SceneFieldManager.instance!;
        // The spread copies the path, so adding home leaves Menu.Data.path as it is. With a path
        // of A, B the places are given in the order A, B, home.
        scenes.ReplacerNavigationScreen = [.. Menu.Data.path];
        scenes.AddNavigationReplacer(home);
        scenes.ForceBackScene(home, false);
    }

    /// After the battle the player stands here again.
    void Fight(BattleData chosen)
    {
        var scenes = SceneFieldManager.instance!;
        scenes.ClearNavigationReplacer();
        // Places of an earlier trip are cleared first, and here home leads: a path of A, B is
        // added as home, A, B. This must be done before the team screen opens.
        foreach (var place in Menu.Data.path.Prepend(home))
            scenes.AddNavigationReplacer(place);
        BaseMapUi.OpenEditTeam(chosen);
    }
}

/// An event that pays with it: now, or when it comes again.
public sealed class EventShortcut(EventShortcutData way) : ShortcutPanel
{
    /// The level of a mine. The rooms of a tower have no names.
    readonly BattleData? battle =
        way.eventData is MiningEventData ? GameDataManager.Current?.registryBattleData.Find(way.requireBattleId) : null;
    /// <summary>
    /// This field and the next two are filled while Parts is enumerated, the button for instant
    /// fights last. RefreshDisplay uses all three, so it may run only after the enumeration has
    /// finished.
    /// </summary>
    SceneObject go = null!;
    ButtonBase instant = null!;
    Label announcement = null!;

    public override ShortcutEnum Kind => ShortcutEnum.Event;
    /// <summary>
    /// With a level, the event's name is the title and the level's name stands below. Without one,
    /// a general title is used and the event's name moves down to Name.
    /// </summary>
    protected override string Title => TextProvider.GetText(battle == null ? "MENU_EVENT_HOMEPAGE_BUTTON" : way.eventData.EventName);
    protected override string Name => battle?.GetNameLoca() ?? TextProvider.GetText(way.eventData.EventName);
    protected override AssetReference? Picture => way.eventData.eventSharedData.icon;

    protected override IEnumerable<SceneObject> Parts()
    {
        announcement = Skin.Sentence("", 30, smallest: 22);
        yield return go = GoButton(way.Go);
        yield return new("Announcement", ButtonPlace, announcement);
        yield return ButtonBase
            .Create("", Tone.Blue, InstantFight, StarsFirst, RectTransform.At(Anchor.MiddleRight, -338, 2, 104, 104), out instant)
            .With(Skin.Art("sign-speed-2", Skin.Middle(60, 60, 0, -5)));
    }

    public override void RefreshDisplay()
    {
        // Without an event manager or a known state the event counts as hidden, so the
        // announcement replaces the button.
        var state = EventManager.instance?.FindEventState(way.eventData) ?? EventData.EventState.HIDDEN;
        var isRunning = state == EventData.EventState.RUNNING;
        go.SetActive(isRunning);
        announcement.owner.SetActive(!isRunning);
        announcement.text = TextProvider.GetText(
            way.eventData is MiningEventData mine ? "MENU_EVENT_MINING_ANNOUNCE_" + mine.miningEventType : "FIND_NOT_NOW"
        );
        var history = UserInfo.Get().BattleHistoryManager;
        // Hidden unless the event runs and its level has an instant mode and is unlocked; a null
        // battle ends at the second test, so the later calls get a real one. A best result of 3
        // stars makes the button usable, while 2 stars, or no history at all, leave it locked.
        instant.ChangeState(
            !isRunning || battle?.GetInstantModeConfig() == null || !history.CheckUnlockedBattle(battle)
                ? MultiStateButton.CommonState.HIDDEN
            : history.GetBattleHistorySummary(battle)?.GetBestBattleStarCount() == 3 ? MultiStateButton.CommonState.BASIC
            : MultiStateButton.CommonState.LOCKED
        );
    }

    void StarsFirst() => PopupManager.NotifyUserLoca("MAP_STARS_FIRST", battle!.GetNameLoca());

    /// <summary>
    /// The event must be started before the popup may open, and the answer can come when this panel
    /// is gone. A level without costs opens nothing, as the first cost supplies the quantity.
    /// </summary>
    void InstantFight() =>
        UserInfo
            .Get()
            .EventHistoryManager.StartEvent(way.eventData, (_, isError) =>
            {
                if (!isError && this.IsAlive() && battle is { costs: [var lamp, ..] })
                    PopupManager.OpenPopup(new MiningInstantFightData(battle, lamp.item.GetQuantity(), RefreshDisplay));
            });
}
