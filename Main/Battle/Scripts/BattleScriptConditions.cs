/*
 * Asks the running battle about its teams on behalf of scripts: Init copies the settings from the
 * record where a condition has some, and IsMet passes them to the BattleRunner at each call.
 */
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

public sealed class BattleScriptConditionHasUltimate : BattleScriptCondition
{
    int unitForUltimate;

    public override void Init(BattleScriptConditionData data) => unitForUltimate = data.flagValue;

    /// <summary>
    /// The cast holds only for scripts that run in a BattleRunner; another IScriptedBattle would
    /// throw here.
    /// </summary>
    public override bool IsMet() => ((BattleRunner)battleScriptRunner.Battle).PlayerTeamHasUltimate(unitForUltimate);
}

public sealed class BattleScriptConditionHasEnoughAliveUnits : BattleScriptCondition
{
    int playerValue;
    int flagValue;

    public override void Init(BattleScriptConditionData data) => (playerValue, flagValue) = (data.player, data.flagValue);

    public override bool IsMet() => ((BattleRunner)battleScriptRunner.Battle).TeamHasEnoughAliveUnits(playerValue, flagValue);
}

public sealed class BattleScriptConditionCanChooseAutoUltimate : BattleScriptCondition
{
    public override bool IsMet() => ((BattleRunner)battleScriptRunner.Battle).PlayerTeamCanChooseAutoUltimate();
}
