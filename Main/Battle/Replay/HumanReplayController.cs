/*
 * Feeds the decisions of a battle log back into a running battle in place of the player.
 * OnBattleStartEvent fills a queue from the log, and Decide consumes it from the front when a unit
 * is to act. Find links the log to the battle by side and list position. The replay ends through
 * the BattleReplayRunner when the queue is empty or no unit matches the next decision.
 */
using BattleLib;

namespace Tarnwick.Main.Battle;

/// Repeats the player's logged decisions.
public sealed class HumanReplayController(SideOfBattle side, BattleRecord log) : HumanController(side)
{
    readonly Queue<BattleTurnAction> decisions = [];

    /// How many units have been skipped in a row. More than there are units means that the replay is stuck.
    int skipped;

    public override void OnBattleStartEvent()
    {
        base.OnBattleStartEvent();
        // The AI of the enemies decides again, so its logged decisions are not needed.
        var enemies = log.players[1].unitList.Select(u => u.uniqueId).ToHashSet();
        foreach (var action in log.actionList.SelectMany(turn => turn.actionList))
            if (action.action != BattleTurnAction.SPECIAL_ACION_CODE_USE_AI || !enemies.Contains(action.unit))
                decisions.Enqueue(action);
    }

    /// The player does not decide, so the skill buttons are hidden.
    public override void OnUnitActionStart(Unit unit)
    {
        base.OnUnitActionStart(unit);
        HideActionButtons();
    }

    /// <summary>
    /// The index in the logged unit list must equal the index in the runner's unit list; an id that
    /// neither side has gives null.
    /// </summary>
    SlotSelecter? Find(int id)
    {
        foreach (var (side, player) in log.players.Index())
            if (player.unitList.FindIndex(u => u.uniqueId == id) is >= 0 and var place)
                return battleRunner.GetPlayers()[side].GetUnitList()[place];
        return null;
    }

    protected override void Decide(Unit unit)
    {
        if (waitUntilEndOfScriptAction || !battleRunner.IsAutoReady())
            return;
        // Auto-target and ultimate settings take no turn, so the loop applies them and goes on to
        // the next entry until a unit acts or is skipped.
        while (decisions.TryPeek(out var decision))
        {
            var place = Find(decision.unit);
            if (decision.action == BattleTurnAction.SPECIAL_ACION_CODE_SET_AUTO_TARGET_UNIT)
                SetAutoBattleSelectedUnit(place);
            else if (decision.action == BattleTurnAction.SPECIAL_ACION_CODE_SET_AUTO_ULTI_UNIT)
                SetUnitAllowedToLaunchUltimate(place?.unitOnSpot);
            else if (place != unit.SlotSelecter)
            {
                // The decision stays in the queue for the unit it belongs to.
                LetAnotherGoFirst(unit);
                return;
            }
            else
            {
                decisions.Dequeue();
                skipped = 0;
                if (decision.action == BattleTurnAction.SPECIAL_ACION_CODE_USE_AI)
                    unit.PlayAI(AutoTarget);
                else if (Find(decision.target) is { } target)
                    unit.UseSkill((SkillType)decision.action, target);
                Hud.RemoveActionIcons();
                return;
            }
            decisions.Dequeue();
        }
        ((BattleReplayRunner)battleRunner).End(BattleRecordStatus.Started);
    }

    void LetAnotherGoFirst(Unit unit)
    {
        // With 5 slots, five skips in a row pass and the sixth call reports a difference; a
        // decision that is carried out resets the count.
        if (skipped++ < unitSlotList.Count)
        {
            SkipCurrentUnit();
            return;
        }
        var runner = (BattleReplayRunner)battleRunner;
        runner.Differ($"{unit.SlotSelecter.owner.name} is to act, and did not then");
        runner.End(BattleRecordStatus.Started);
    }
}
