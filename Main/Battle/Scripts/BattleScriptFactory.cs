/*
 * Fills the tables inherited from ScriptFactory, in which a condition or action type leads to a
 * function that makes a new object. Actions with state, preloading or several steps get a class of
 * their own; the rest pass through Now, which wraps a short call. BattleRunner builds the factory
 * in Load and asks it for each script that it adds.
 */
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// Creates the conditions and actions that need a scene.
public sealed class BattleScriptFactory : ScriptFactory
{
    /// <summary>
    /// The functions below capture this battle, so the actions made through Now act on the runner
    /// given here, not on one looked up later.
    /// </summary>
    public BattleScriptFactory(BattleRunner battle)
    {
        supportedScriptConditionType[BattleScriptConditionType.HasUltimate] = () => new BattleScriptConditionHasUltimate();
        supportedScriptConditionType[BattleScriptConditionType.HasEnoughAliveUnits] = () => new BattleScriptConditionHasEnoughAliveUnits();
        supportedScriptConditionType[BattleScriptConditionType.CanChooseAutoUltimate] = () =>
            new BattleScriptConditionCanChooseAutoUltimate();

        supportedScriptActionType[BattleScriptActionType.Dialog] = () => new BattleScriptActionDialog();
        supportedScriptActionType[BattleScriptActionType.Delay] = () => new BattleScriptActionTimer();
        supportedScriptActionType[BattleScriptActionType.AddUnit] = () => new BattleScriptActionAddUnit();
        supportedScriptActionType[BattleScriptActionType.PlaySkillFx] = () => new BattleScriptActionPlaySkillFx();
        supportedScriptActionType[BattleScriptActionType.LaunchSkill] = () => new BattleScriptActionLaunchSkill();
        supportedScriptActionType[BattleScriptActionType.PlayBackgroundAnimation] = () => new BattleScriptActionPlayBackgroundAnimation();
        supportedScriptActionType[BattleScriptActionType.ShowTutorialArrow] = () => new BattleScriptActionShowTutorialArrow();
        supportedScriptActionType[BattleScriptActionType.ForceButton] = () => new BattleScriptActionForceButton();
        supportedScriptActionType[BattleScriptActionType.ForceAction] = () => new BattleScriptActionForceAction();
        Now(BattleScriptActionType.SwapButtonEnabled, data => battle.EnableUnitSwapButton(data.visibility));
        Now(BattleScriptActionType.FillUltimateGauge, data => battle.AddCustomSkillEnergy(data.valueGaugeAdd, null));
        Now(BattleScriptActionType.SwapAutoUltimateVisible, data => battle.SetAutoUltimateVisible(data.visibility, data.resetSelectedUnit));
        Now(BattleScriptActionType.DisableAutomode, _ => battle.DisableAutomode());
        Now(BattleScriptActionType.PreventAutoModeForBattle, _ => battle.PreventAutoModeForBattle());
        Now(BattleScriptActionType.SwapUnit, data => battle.SkipCurrentUnit(data.player));
        // Here targetUnit counts within the side sourcePlayer. That side must exist, since the
        // indexer throws otherwise; a missing position or an empty spot does nothing.
        Now(BattleScriptActionType.ForceNextSkill, data =>
            battle
                .GetPlayers()[data.sourcePlayer]
                .GetUnitList()
                .ElementAtOrDefault(data.targetUnit)
                ?.unitOnSpot?.SetNextForcedSkillType(data.skillType)
        );
        Now(BattleScriptActionType.NotifyUser, data => PopupManager.NotifyUserLoca(data.messageToShow));
    }

    /// <summary>
    /// Makes a fresh BattleScriptActionNow for each script action, while the function act itself is
    /// shared. It receives only the record; the second argument is dropped.
    /// </summary>
    void Now(BattleScriptActionType type, Action<BattleScriptActionData> act) =>
        supportedScriptActionType[type] = () => new BattleScriptActionNow((data, _) => act(data));
}
