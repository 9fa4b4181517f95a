/*
 * Tracks whether the launch conditions of one lesson hold and hands the lesson to TutorialManager
 * when all do. InitListeners subscribes to the notifications that can change the conditions and
 * makes a first full check. OnNotification then looks only at the open conditions that the news
 * concerns, and tries the whole set when one of them newly holds. Results are remembered in a set,
 * which the forced check in TutorialManager.Run evaluates anew. OnDestroy has to be called to take
 * the listeners off.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Kind = Tarnwick.Records.TutorialLaunchConditionType;

namespace Tarnwick.Main.Onboarding;

/// Watches the conditions of one lesson. Conditions that have held once are checked again only right before the lesson.
public sealed class TutorialSequenceValidator(TutorialSequenceData sequence, TutorialManager manager)
{
    /// The notifications after which a condition is checked. Conditions without one are checked at the beginning, and together with the
    /// others.
    static readonly Dictionary<Kind, Notification.Type> news = new()
    {
        [Kind.UNIT_OWNED] = Notification.Type.UNIT_INVENTORY_UPDATE,
        [Kind.UNIT_NOT_OWNED] = Notification.Type.UNIT_INVENTORY_UPDATE,
        [Kind.HARD_CURRENCY_OWNED] = Notification.Type.CURRENCY_UPDATE,
        [Kind.SHARD_OWNED] = Notification.Type.ITEM_UPDATE,
        [Kind.SKILL_UNLOCKED] = Notification.Type.SKILL_UNLOCKED,
        [Kind.UNIT_DETAIL_STAR] = Notification.Type.MENU_LOADED,
        [Kind.HERO_EVENT_LAUNCH] = Notification.Type.MENU_LOADED,
        [Kind.CASTLE_POSITION] = Notification.Type.CASTLE_MOVE,
        [Kind.EVENT_ITEM_OWNED] = Notification.Type.ITEM_UPDATE,
        [Kind.HERO_EVENT_LEADERBOARD_POSITION] = Notification.Type.ITEM_UPDATE,
        [Kind.UNIT_DETAIL_LEVEL] = Notification.Type.MENU_LOADED,
        [Kind.UNIT_DETAIL_HAVE_GEAR_SET] = Notification.Type.MENU_LOADED,
        [Kind.CASTLE_MODE_RUNNING] = Notification.Type.CASTLE_UPDATE,
        [Kind.HERO_EVENT_EDIT_TEAM] = Notification.Type.MENU_LOADED,
        [Kind.CURRENT_EVENT_RUNNING] = Notification.Type.MENU_LOADED,
    };

    /// <summary>
    /// One subscription per type, however many conditions share it: UNIT_OWNED and UNIT_NOT_OWNED
    /// both lead to a single listener for UNIT_INVENTORY_UPDATE. OnDestroy uses the same set to
    /// know what to remove.
    /// </summary>
    readonly HashSet<Notification.Type> listenerTypes = [];
    /// <summary>
    /// Conditions that held when last evaluated, with the exceptions made in Check and
    /// IsConditionMet.
    /// </summary>
    readonly HashSet<TutorialLaunchCondition> filled = [];

    public TutorialSequenceData SequenceData => sequence;

    /// Whether the lesson waits only for its screen.
    public bool IsReady { get; set; }

    public void InitListeners()
    {
        foreach (var condition in sequence.conditions)
            if (news.TryGetValue(condition.conditionType, out var type) && listenerTypes.Add(type))
                NotificationManager.instance!.AddListener(type, OnNotification, true);
        // Needed even when nothing was subscribed: the conditions may hold already, and a lesson
        // without conditions is ready at once.
        CheckIfSequenceReady();
    }

    public void OnDestroy()
    {
        foreach (var type in listenerTypes)
            NotificationManager.instance?.RemoveListener(type, OnNotification);
        listenerTypes.Clear();
    }

    void OnNotification(Notification notification)
    {
        // A queued lesson ignores news. Changes in the meantime are caught by the forced check in
        // Run, which lowers IsReady if the lesson cannot begin.
        if (IsReady)
            return;
        // The operator below does not short-circuit, so each open condition that this news
        // concerns is evaluated, even after an earlier one has held.
        var hasChanged = false;
        foreach (var condition in sequence.conditions)
            if (news.GetValueOrDefault(condition.conditionType) == notification.notificationType && !filled.Contains(condition))
                hasChanged |= Check(condition, false);
        if (hasChanged)
            CheckIfSequenceReady();
    }

    void CheckIfSequenceReady()
    {
        if (IsReady || !CheckAllConditions(false))
            return;
        // Set before the manager is told, so a notification that arrives during that call cannot
        // queue the lesson twice.
        IsReady = true;
        manager.AddReadySequence(this);
    }

    /// <summary>
    /// Stops at the first condition that fails. If the second of three fails, the third is not
    /// evaluated and keeps its remembered state, also in a forced check.
    /// </summary>
    public bool CheckAllConditions(bool force) => sequence.conditions.TrueForAll(c => Check(c, force));

    bool Check(TutorialLaunchCondition condition, bool force)
    {
        // Unforced checks trust the memory. A condition that held once and has lapsed since still
        // counts here until a forced check.
        if (!force && filled.Contains(condition))
            return true;
        if (IsConditionMet(condition))
            filled.Add(condition);
        // The lesson about the castle is given even if the castle has closed since.
        else if (condition.conditionType != Kind.CASTLE_MODE_RUNNING)
            filled.Remove(condition);
        // The memory is the answer, not the evaluation just made. For CASTLE_MODE_RUNNING the two
        // can differ: once it has held it stays true, but if it has never held the result is
        // false.
        return filled.Contains(condition);
    }

    /// Conditions about the page of a hero keep their state while it is closed.
    bool IsConditionMet(TutorialLaunchCondition condition)
    {
        // With the page closed, the three UNIT_DETAIL kinds return what is remembered, so Check
        // changes nothing for them. That first arm is also what makes the page non-null in the
        // arms after it.
        var page = Navigation.GetCurrentMenu<UnitDetail>();
        return condition.conditionType switch
        {
            Kind.UNIT_DETAIL_STAR or Kind.UNIT_DETAIL_LEVEL or Kind.UNIT_DETAIL_HAVE_GEAR_SET when page == null => filled.Contains(
                condition
            ),
            Kind.UNIT_DETAIL_STAR => page!.StarLevel >= condition.Number("StarLevel"),
            Kind.UNIT_DETAIL_LEVEL => page!.UnitLevel >= condition.Number("UnitLevel"),
            Kind.UNIT_DETAIL_HAVE_GEAR_SET => page!.UnitData.gearSet != null,
            _ => Holds(condition),
        };
    }

    static bool Holds(TutorialLaunchCondition condition)
    {
        var (player, facts, content) = (UserInfo.Get(), PlayerFacts.Current, GameDataManager.Current!);
        var amount = condition.Number("Amount");
        switch (condition.conditionType)
        {
            case Kind.TUTORIAL_STEP_FINISHED:
                return TutorialManager.instance.IsFinished(condition.GetParams("stepName")?.stringData ?? "");
            case Kind.FTUE_STEP_FINISHED:
                return FtueManager.instance.IsFinished(condition.GetParams("stepName")?.stringData ?? "");
            case Kind.UNIT_OWNED:
                // Without MostStars there is no upper limit. With MostStars 3, a unit of 3 stars
                // passes and one of 4 does not. A null config makes the comparison false, so the
                // condition fails.
                var most = condition.GetParams("MostStars")?.intData ?? int.MaxValue;
                return player.UnitManager.GetUnitConfig(condition.Number("UnitId"))?.star <= most;
            case Kind.UNIT_NOT_OWNED:
                return !player.UnitManager.HasUnit(condition.Number("UnitId"));
            case Kind.HARD_CURRENCY_OWNED:
                return facts.GetCurrency(CurrencyEnum.HARD) >= amount;
            case Kind.SHARD_OWNED:
                return facts.GetQuantityOfItem(ItemType.SHARD, condition.Number("ShardId")) >= amount;
            case Kind.EVENT_ITEM_OWNED:
                return facts.GetQuantityOfItem(ItemType.EVENT, condition.Number("ItemId")) >= amount;
            case Kind.SKILL_UNLOCKED:
                return player.UnitManager.UnitHaveReachSkillLevel(
                    condition.GetParams("Type")?.skillType ?? default,
                    condition.Number("Level")
                );
            case Kind.CASTLE_POSITION:
                // Floor and column have to match exactly, so a player who has already moved past
                // the column does not meet the condition. A missing castle run fails as well.
                var (castles, castle) = (player.CastleHistoryManager, condition.Number("CastleId"));
                // A blessing is chosen first.
                return castles.GetAccountCastle(castle) is { chooseOneBlessingList.Count: 0 } run
                    && run.GetFloorId() == condition.Number("Floor")
                    && castles.GetColumnCompletedInCurrentFloor(castle) == condition.Number("Column");
            case Kind.CASTLE_MODE_RUNNING:
                return HomeCastleButton.IsThere;
            case Kind.HERO_EVENT_LAUNCH:
                return facts.CurrentEventId == condition.Number("EventId");
            case Kind.HERO_EVENT_NEVER_LAUNCHED:
                return facts.GetEnteredEvent(condition.Number("EventId")) == null;
            case Kind.HERO_EVENT_LEADERBOARD_POSITION:
                // The event must be a hero event with a fake leaderboard and a score item. A lower
                // rank is better: with Rank 10, rank 10 passes and rank 11 does not.
                return content.registryEventData.Find(condition.Number("EventId")) is HeroEventData { fakeLeaderboard: not null } hero
                    && hero.ScoreItem != null
                    && hero.GetFakeRank() <= condition.Number("Rank");
            case Kind.HERO_EVENT_EDIT_TEAM:
                return Navigation.GetCurrentMenu<EditTeam>()?.IsHeroEventEditTeam() == true;
            case Kind.CURRENT_EVENT_RUNNING:
                // A negative id is turned down before the gameplay is asked about.
                return facts.CurrentEventId >= 0 && facts.IsCurrentGameplayActive(facts.CurrentEventId);
            default:
                // A kind without a case counts as unmet, so its lesson does not become ready, and
                // the error is logged at each evaluation.
                Log.Error($"Tutorial condition {condition.conditionType} not managed");
                return false;
        }
    }
}
