using Tarnwick.Engine;
using Tarnwick.Main.Data;
using Flag = Tarnwick.Main.Battle.BattleScriptRunner.Flag;

namespace Tarnwick.Main.Battle;

/// A flag has a certain value. One that was never written counts as 0.
public class BattleScriptConditionFlagSet : BattleScriptCondition
{
    protected Flag flagName;
    protected int flagValue = 1;
    bool isKnown = true;

    public override void Init(BattleScriptConditionData data)
    {
        isKnown = Enum.TryParse(data.flagName, out flagName);
        flagValue = data.flagValue;
        if (!isKnown)
            Log.Error($"No script knows the flag \"{data.flagName}\"");
    }

    public override bool IsMet() => isKnown && battleScriptRunner.GetFlagValue(flagName) == flagValue;
}

/// The battle has come to a certain point.
public sealed class BattleScriptConditionPhase(Flag phase) : BattleScriptConditionFlagSet
{
    public override void Init(BattleScriptConditionData data) => flagName = phase;
}

/// Turns count from 1, by those of the player's side.
public sealed class BattleScriptConditionTurn : BattleScriptCondition
{
    int turnValue,
        playerValue;

    public override void Init(BattleScriptConditionData data) => (turnValue, playerValue) = (data.turn, data.player);

    public override bool IsMet() =>
        battleScriptRunner.GetFlagValue(Flag.TurnCount) == turnValue && battleScriptRunner.GetFlagValue(Flag.PlayerTurnId) == playerValue;
}

public sealed class BattleScriptConditionHasUltimate : BattleScriptCondition
{
    int unitForUltimate;

    public override void Init(BattleScriptConditionData data) => unitForUltimate = data.flagValue;

    public override bool IsMet() => battleScriptRunner.GetBattleRunner()?.PlayerTeamHasUltimate(unitForUltimate) == true;
}

public sealed class BattleScriptConditionHasEnoughAliveUnits : BattleScriptCondition
{
    int playerValue,
        flagValue;

    public override void Init(BattleScriptConditionData data) => (playerValue, flagValue) = (data.player, data.flagValue);

    public override bool IsMet() => battleScriptRunner.GetBattleRunner()?.TeamHasEnoughAliveUnits(playerValue, flagValue) == true;
}

/// A certain unit of the side whose turn it is begins to act.
public sealed class BattleScriptConditionUnit : BattleScriptCondition
{
    int unitValue;

    public override void Init(BattleScriptConditionData data) => unitValue = data.flagValue;

    public override bool IsMet() =>
        battleScriptRunner.GetFlagValue(Flag.StartTurn) != 1
        && unitValue
            == (
                battleScriptRunner is BattleScriptRunnerInstant instant
                    ? instant.GetBattleRunnerInstant().GetCurrentUnitIndex()
                    : battleScriptRunner.GetBattleRunner()?.GetCurrentUnitIndex()
            );
}

public sealed class BattleScriptConditionCanChooseAutoUltimate : BattleScriptCondition
{
    public override bool IsMet() => battleScriptRunner.GetBattleRunner()?.PlayerTeamCanChooseAutoUltimate() == true;
}
