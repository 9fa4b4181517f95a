using Tarnwick.Engine;
using Flag = Tarnwick.Records.BattleScriptRunner.Flag;

namespace Tarnwick.Records;

/// A flag has a certain value. A flag that was never set counts as 0.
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

/// The battle has reached a certain phase.
public sealed class BattleScriptConditionPhase(Flag phase) : BattleScriptConditionFlagSet
{
    public override void Init(BattleScriptConditionData data) => flagName = phase;
}

/// Counts the turns of the player's side, from 1.
public sealed class BattleScriptConditionTurn : BattleScriptCondition
{
    int turnValue;
    int playerValue;

    public override void Init(BattleScriptConditionData data) => (turnValue, playerValue) = (data.turn, data.player);

    public override bool IsMet() =>
        battleScriptRunner.GetFlagValue(Flag.TurnCount) == turnValue && battleScriptRunner.GetFlagValue(Flag.PlayerTurnId) == playerValue;
}

/// A certain unit of the side whose turn it is starts to act.
public sealed class BattleScriptConditionUnit : BattleScriptCondition
{
    int unitValue;

    public override void Init(BattleScriptConditionData data) => unitValue = data.flagValue;

    public override bool IsMet() =>
        battleScriptRunner.GetFlagValue(Flag.StartTurn) != 1 && unitValue == battleScriptRunner.Battle.GetCurrentUnitIndex();
}
