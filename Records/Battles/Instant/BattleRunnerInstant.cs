using BattleLib;
using Tarnwick.Records.Core;
using Flag = Tarnwick.Records.BattleScriptRunner.Flag;

namespace Tarnwick.Records;

/// A battle to be computed without a scene.
public sealed class InstantBattleLaunchConfig
{
    public required BattleData battle;

    /// By position; null for an empty place.
    public required IReadOnlyList<PlayableUnitConfig?> playerUnitList;
    public int battleToken;

    /// The blessings of the player's side.
    public List<BlessingData> blessings = [];

    /// The gauge left from the battle before; −1 for the battle's own start value.
    public float initialUltimateGauge = -1;

    /// By position, for heroes without an AI of their own.
    public UnitAIData?[] autoBattleAI = [];

    /// All heroes attack the enemy that automatic play has marked. Otherwise each AI chooses its own target, as after the player has
    /// removed the mark.
    public bool hasAutoTarget;
}

/// The result, and the number of turns that both sides took.
public readonly record struct BattleExecutionResult(bool victory, int turnCount);

/// Computes a whole battle between two AIs, without a scene. With the same seed it ends like the shown battle.
public class BattleRunnerInstant : IScriptedBattle
{
    /// After this many turns the battle counts as lost.
    public const int MostTurns = 500;

    readonly List<InstantPlayerController> playerControllers = [];
    InstantBattleLaunchConfig battleConfig = null!;
    BattleScriptRunner battleScriptRunner = null!;
    int turnCount;
    bool isPlayerVictorious;

    public BattleLib.Battle Battle { get; private set; } = null!;

    /// The marked enemy, which all heroes attack.
    public UnitSlot? AutoTarget { get; protected set; }

    public IReadOnlyList<InstantPlayerController> GetPlayers() => playerControllers;

    public int GetCurrentUnitIndex() => playerControllers[Battle.currentPlayerTurnIndex].CurrentUnitIndex;

    public virtual void OnPlayerWin() => isPlayerVictorious = true;

    public virtual void OnPlayerLose() => isPlayerVictorious = false;

    public void LoadBattle(InstantBattleLaunchConfig config, BattleConfigData rules)
    {
        battleConfig = config;
        Battle = new() { ReusesReports = true };
        var (own, other) = (AddSide(), AddSide());
        own.CreateTeam(config.playerUnitList);
        own.SetupAutoBattleAI(config.autoBattleAI);
        other.CreateTeam(config.battle.GetEnemyList());
        battleScriptRunner = new(this);
        var scripts = new InstantBattleScriptFactory(this);
        foreach (var script in config.battle.battleScripts)
            battleScriptRunner.AddScript(scripts.CreateBattleScript(script));
        Battle.Init(RulesOf(config.battle, rules), config.battleToken);
        own.BattleLibPlayer.blessingrarityCount = BlessingFactory.GeneratePerRarityCount(config.blessings);
        Battle.ApplyPassivesEffects([BlessingFactory.CreateBlessings(config.blessings)]);
        UpdateAutoTarget();
    }

    /// The mark moves on when its enemy dies, and does not return if that enemy is revived. So this must be called after each action.
    public virtual void UpdateAutoTarget()
    {
        if (battleConfig.hasAutoTarget && AutoTarget?.unit?.IsDead() != false)
            AutoTarget = playerControllers[0].GetFirstAliveEnemy();
    }

    InstantPlayerController AddSide()
    {
        var player = Battle.CreatePlayer();
        player.ultimateSkillGaugeSize = GameConstants.ultimateSkillGaugeSize;
        player.AddUltimateSkillEnergy(
            playerControllers.Count == 0 && battleConfig.initialUltimateGauge >= 0
                ? battleConfig.initialUltimateGauge
                : battleConfig.battle.initialUltimateGaugeValue
        );
        var side = new InstantPlayerController();
        side.Init(player, this);
        playerControllers.Add(side);
        return side;
    }

    /// The battle's rules for the battle library. Shown battles use them too.
    public static BattleConfig RulesOf(BattleData battle, BattleConfigData rules) =>
        new()
        {
            elementalModifierGrid = rules.GetElementalModifiers(),
            effectsPriority = rules.effectsPriority,
            incompatibleEffects = rules.GetEffectsOpposition(),
            fixedRandomSeedValue = battle.fixedRandomSeedValue,
            ultimateEnergyOnDeathForPlayer = GameConstants.ultimateSkillPointPerDeath,
            ultimateEnergyOnDeathForOpponents = GameConstants.ultimateSkillPointPerKill,
        };

    public void ExecuteBattle(out BattleExecutionResult result)
    {
        battleScriptRunner.SetFlagValue(Flag.StartBattle, 1);
        if (battleScriptRunner.HasUnitConditionScript())
            foreach (var side in playerControllers)
                side.OnUnitActionStartEvent += CheckBattleUnitScripts;
        for (turnCount = 0; StartTurn(); )
        {
            turnCount++;
            foreach (var side in playerControllers)
                side.PlayTurn();
            if (EndTurn())
                break;
            if (turnCount < MostTurns)
                continue;
            OnPlayerLose();
            break;
        }
        result = new(isPlayerVictorious, turnCount);
    }

    bool StartTurn()
    {
        var index = Battle.currentPlayerTurnIndex;
        battleScriptRunner.SetFlagValue(Flag.PlayerTurnId, index);
        if (index == 0)
            battleScriptRunner.IncreaseFlagValue(Flag.TurnCount, 1);
        battleScriptRunner.CheckForScriptToStart();
        while (battleScriptRunner.IsScriptRunning())
            battleScriptRunner.Update(1);
        if (battleScriptRunner.IsVictoryFlagSet())
            OnPlayerWin();
        else if (battleScriptRunner.IsDefeatFlagSet())
            OnPlayerLose();
        else
        {
            Battle.StartTurn();
            UpdateAutoTarget();
            foreach (var side in playerControllers)
                side.SetPlayerTurn(Battle.currentPlayerTurn!);
            return true;
        }
        return false;
    }

    /// True when the battle is over.
    bool EndTurn()
    {
        var isOver = Battle.EndTurn(Battle.currentPlayerTurn!) != null;
        UpdateAutoTarget();
        if (!isOver)
            return false;
        if (!playerControllers.Skip(1).Any(p => p.HasAliveUnit()) || battleScriptRunner.IsVictoryFlagSet())
            OnPlayerWin();
        else if (!playerControllers[0].HasAliveUnit() || battleScriptRunner.IsDefeatFlagSet())
            OnPlayerLose();
        else
            return false;
        return true;
    }

    public void AddUnit(int side, AbstractUnitConfig config, UnitAIData? ai)
    {
        var newcomer = playerControllers[side].AddUnit(config, ai);
        playerControllers[side].TakeFreePlace(newcomer);
        Battle.ApplyPassiveOnSpecificUnit([newcomer]);
    }

    public void AddCustomSkillEnergy(float energy, Unit? unit) => playerControllers[0].BattleLibPlayer.AddUltimateSkillEnergy(energy);

    public void CheckBattleUnitScripts() => battleScriptRunner.CheckForUnitScriptToStart();
}
