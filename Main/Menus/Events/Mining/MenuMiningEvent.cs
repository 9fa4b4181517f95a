/*
 * Sets up the screen of a mine and brings it to the right level. Init reads the navigation record,
 * creates an entry for each battle and scrolls to the requested level or the next one to play. If
 * the last battle has unlocked a level, the carousel first stops one before it; OnFrame later
 * starts the slow move, and OnUnlockBattle removes the lock when it ends. The one-time fields of
 * the record are reset on the way.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Events;

/// The screen of a mine: its levels side by side, and buttons to play the one in the middle.
public sealed partial class MenuMiningEvent : BaseMenu
{
    /// Moves a bit too far and back.
    static readonly Curve scrollCurve = new((0, 0), (0.25f, -0.12f), (0.5f, 0), (0.8f, 0.14f), (1, 0));

    readonly EventMenuInterrupt eventMenuInterrupt = new();
    readonly List<MiningEventBattleEntry> entries = [];
    MiningEventData? eventData;
    /// <summary>
    /// Index into entries, set by InitScroll. OnFrame and OnUnlockBattle use it only after
    /// isLevelToOpen was set there, so it is valid for them.
    /// </summary>
    int targetEntryIndex = -1;
    bool isLevelToOpen;

    static BattleHistoryManager History => UserInfo.Get().BattleHistoryManager;

    public int CurrentBattleIndex => carouselView.CurrentId;
    /// <summary>
    /// Null without an event or when the index lies outside the battles, so callers test it first.
    /// </summary>
    public BattleData? CurrentBattleData => eventData?.Battles.ElementAtOrDefault(CurrentBattleIndex);

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var record = (MiningEventNavigationData)navigationData;
        eventData = record.miningEventData;
        // Clover is picked in a field, not in a mine.
        var isField = eventData?.miningEventType == MiningEventData.MiningType.ESSENCE;
        ground.Active = !isField;
        cart.Active = !isField;
        field.Active = isField;
        headers =
        [
            new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT),
            new(HeaderEnum.TITLE, HeaderSide.LEFT),
            new(HeaderEnum.MINING_TRY, HeaderSide.RIGHT),
            new(isField ? HeaderEnum.LEVELING_CURRENCY : HeaderEnum.GOLD, HeaderSide.RIGHT),
        ];
        if (eventData == null)
            return;
        if (record.justStarted && eventData.startDialog is { } dialog)
            DialogInterruption.instance.AddDialog(ScreenType.MINING_EVENT_MENU, dialog);
        record.justStarted = false;
        // Subscribed before the entries are built and the carousel is positioned, so that an index
        // change raised by either already reaches the buttons.
        carouselView.OnIndexChange += OnIndexChange;
        InitBattleEntries(eventData);
        // Only for the first time, not when the player returns.
        var target = record.targetBattleId;
        record.targetBattleId = -1;
        InitScroll(target);
        EventItemComponent.Event = eventData;
        eventMenuInterrupt.Init(this, eventData);
    }

    public override void InitHeader()
    {
        base.InitHeader();
        headerInstance?.SetTitle(TextProvider.GetText(eventData?.TitleKey ?? ""));
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        eventMenuInterrupt.WatchWhileEnabled(this);
    }

    void InitBattleEntries(MiningEventData mine)
    {
        string[] pictures = [$"banner/{mine.name}-1", $"banner/{mine.name}-2"];
        foreach (var (i, battle) in mine.Battles.Index())
        {
            var entry = MiningEventBattleEntry.Create(carouselView, pictures);
            entriesContainer.Add(entry.owner);
            // A level that has just been unlocked is shown as locked first, for the animation.
            var isNews = History.GetBattleHistorySummary(battle) == null && IsNewBattle();
            // A level can be drawn locked although it is open: isNews holds for levels without a
            // history as long as IsNewBattle does. The picture of the entry before is left out of
            // the draw; -1 for the first entry leaves out none.
            entry.Init(
                i,
                battle,
                entries.LastOrDefault()?.BannerIndex ?? -1,
                battle.HasRestrictions ? battle.GetRestrictionsFilter(mine.Restrictions) : mine.GetRestrictionsFilter(),
                !History.CheckUnlockedBattle(battle) || isNews
            );
            entries.Add(entry);
        }
        carouselView.Reset();
    }

    /// Whether the last battle has unlocked another level of this mine.
    bool IsNewBattle() =>
        History.IsLastBeatenBattleFirstTime(BattleModeEnum.FARMING)
        && eventData?.regionData is { } region
        && region.internalId == History.lastBeatenBattle!.regionDataId
        && region.EndBattleId != History.lastBeatenBattle.internalId;

    void InitScroll(int targetBattleId)
    {
        if (entries.Count == 0)
            return;
        // No request and an id that is not in this mine both end as -1, and then the next battle
        // of the region is used.
        targetEntryIndex = targetBattleId == -1 ? -1 : entries.FindIndex(e => e.BatteleData!.internalId == targetBattleId);
        if (targetEntryIndex == -1)
            targetEntryIndex = History.GetNextBattleIndex(eventData!.regionData);
        if (!IsNewBattle())
        {
            carouselView.GoTo(targetEntryIndex);
            return;
        }
        // InitBattleEntries asks IsNewBattle for its entries and needs this value, so it has to
        // run before InitScroll.
        History.lastBeatenBattle = null;
        // With target 4 the carousel jumps to 3 and later glides to 4. Math.Max keeps target 0
        // from becoming -1.
        carouselView.GoTo(Math.Max(0, targetEntryIndex - 1));
        isLevelToOpen = true;
    }

    /// Waits until the screen is visible.
    protected override void OnFrame()
    {
        if (!isLevelToOpen || SceneFieldManager.instance.IsFadingInOrActive)
            return;
        // Reset at once, because OnFrame runs again in the next frame and would start the move
        // anew.
        isLevelToOpen = false;
        carouselView.OnMoveEnded += OnUnlockBattle;
        carouselView.GoToSmoothWithEnding(targetEntryIndex, scrollCurve, 1.5f);
    }

    void OnUnlockBattle()
    {
        // Later moves raise OnMoveEnded too, so the handler removes itself on its first call and
        // the unlock plays once.
        carouselView.OnMoveEnded -= OnUnlockBattle;
        entries[targetEntryIndex].DeActivateLockedBackground();
        OnIndexChange();
    }
}
