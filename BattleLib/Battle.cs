using System.Collections.ObjectModel;

namespace Tarnwick.BattleLib;

/// A deterministic battle of two sides that take turns. It knows no winner and no screen: the caller chooses who acts,
/// reads the results, and ends the battle when it sees fit.
public sealed class Battle
{
    /// The order in which passives and blessings come into effect before the first turn.
    public static readonly IReadOnlyList<UnitActionTargetSide> PassiveSideOrder =
        [UnitActionTargetSide.Both, UnitActionTargetSide.Self, UnitActionTargetSide.Opponent, UnitActionTargetSide.ActionDefault];

    internal static readonly Dictionary<SkillEffectType, float> NothingOpposed = [];

    /// Told of content that the rules cannot play. The battle goes on without it.
    public static event Action<string>? OnWarning;

    public event Action<UnitSlot>? OnAnyUnitDeathEvent;
    public event Action<UnitSlot>? OnAnyUnitResurrectEvent;

    /// The left side first.
    public readonly List<Player> players = [];
    public int battleToken;
    public int currentPlayerTurnIndex;
    public int turns = 1;
    public Player? currentPlayerTurn;
    public float ultimateEnergyOnDeathForPlayer;
    public float ultimateEnergyOnDeathForOpponents;
    public int fixedRandomSeedValue;
    public readonly ElementalModifierHelper elementalModifierHelper = new();
    public int[]? effectsPriority;
    public BattleEffectOpposer[]? incompatibleEffects;
    /// Slots whose unit leaves the field if it is still dead at the next check.
    public readonly List<UnitSlot> unitSlotsNeedToBeVerify = [];

    readonly Dictionary<SkillEffectType, Dictionary<SkillEffectType, float>> opposedTypes = [];

    public int Turns => turns;

    public Player CreatePlayer()
    {
        var player = new Player(this);
        players.Add(player);
        return player;
    }

    public void Init(BattleConfig config, int battleToken)
    {
        elementalModifierHelper.SetmodifierMatrix(config.elementalModifierGrid);
        SetFixedRandomSeedValue(config.fixedRandomSeedValue);
        SetUltimateGainOnUnitDeath(config.ultimateEnergyOnDeathForPlayer, config.ultimateEnergyOnDeathForOpponents);
        effectsPriority = config.effectsPriority;
        incompatibleEffects = config.incompatibleEffects;
        opposedTypes.Clear();
        Restart(battleToken);
    }

    /// To play the same battle again, restart the players and create their units anew before this.
    public void Restart(int battleToken)
    {
        this.battleToken = battleToken;
        unitSlotsNeedToBeVerify.Clear();
        currentPlayerTurnIndex = 0;
        turns = 1;
        currentPlayerTurn = players.Count > 0 ? players[0] : null;
        RandomHelper.SetDetermenisticSeed(fixedRandomSeedValue != 0 ? fixedRandomSeedValue : battleToken);
    }

    public void SetUltimateGainOnUnitDeath(float player, float opponents)
    {
        ultimateEnergyOnDeathForPlayer = player;
        ultimateEnergyOnDeathForOpponents = opponents;
    }

    public void SetFixedRandomSeedValue(int value) => fixedRandomSeedValue = value;

    public ReadOnlyCollection<Player> GetPlayers() => players.AsReadOnly();
    public Player? GetOpponentFor(Player player)
    {
        foreach (var other in players) if (other != player) return other;
        return null;
    }

    public Player? GetCurrentPlayerTurn() => currentPlayerTurn;
    public int GetCurrentPlayerTurnIndex() => currentPlayerTurnIndex;

    public bool StartTurn(out SkillResult result)
    {
        currentPlayerTurn = players[currentPlayerTurnIndex];
        currentPlayerTurn.StartTurn(out result);
        VerifyDeathOfNoSkeletonUnits();
        return true;
    }

    /// False, and nothing changes, when it is not this side's turn.
    public bool EndTurn(Player player, out SkillResult? result)
    {
        result = null;
        if (player != currentPlayerTurn) return false;

        player.EndTurn(out result);
        if (++currentPlayerTurnIndex == players.Count)
        {
            currentPlayerTurnIndex = 0;
            turns++;
        }
        currentPlayerTurn = players[currentPlayerTurnIndex];
        VerifyDeathOfNoSkeletonUnits();
        return true;
    }

    /// Before each action that a unit chooses; not before passives, counters, assists or reactions.
    public void StartAction()
    {
        foreach (var player in players) player.StartAction();
    }

    /// Blessing list i belongs to player i.
    public void ApplyPassivesEffects(out List<SkillResult> results, List<List<Blessing>?>? blessings = null)
    {
        results = [];
        var sorted = blessings?.ConvertAll(Blessing.GetSortedBlessings);
        foreach (var side in PassiveSideOrder)
        {
            for (int i = 0; i < players.Count; i++)
            {
                players[i].ApplyPassives(results, side);
                if (sorted == null || i >= sorted.Count) continue;
                foreach (var blessing in sorted[i][side]) players[i].ApplyBlessing(blessing, results);
            }
        }
    }

    /// For units that joined during the battle: the others use their passives on them, then they use their own.
    public void ApplyPassiveOnSpecificUnit(out List<SkillResult> results, List<UnitSlot> slots)
    {
        results = [];
        foreach (var side in PassiveSideOrder)
        {
            foreach (var player in players) player.ApplyPassivesOnSpecificUnit(results, slots, side);
            foreach (var player in players) player.ApplyPassivesOfSpecificUnits(results, slots, side);
        }
    }

    public int GetEffectPriority(SkillEffectType type) =>
        effectsPriority != null && (int)type < effectsPriority.Length ? effectsPriority[(int)type] : 0;

    public BattleEffectOpposer[]? GetBattleEffectOpposers() => incompatibleEffects;

    /// The types that effects of this type prevent or remove. Of two entries for one pair the first holds.
    internal Dictionary<SkillEffectType, float> GetOpposedTypes(SkillEffectType type)
    {
        if (incompatibleEffects == null) return NothingOpposed;
        if (opposedTypes.TryGetValue(type, out var opposed)) return opposed;

        opposed = [];
        foreach (var entry in incompatibleEffects)
        {
            if (entry.skillEffectType == type) opposed.TryAdd(entry.oppositeEffect, entry.percentToPreventEffect);
        }
        return opposedTypes[type] = opposed;
    }

    public float GetElementalModifier(Unit source, Unit target) => elementalModifierHelper.GetModifier(source, target);

    public void OnUnitDeath(UnitSlot slot)
    {
        foreach (var player in players)
        {
            player.AddUltimateSkillEnergy(player == slot.player ? ultimateEnergyOnDeathForPlayer : ultimateEnergyOnDeathForOpponents);
        }
        OnAnyUnitDeathEvent?.Invoke(slot);
        if (slot.unit?.CanBeSkeleton() == false) unitSlotsNeedToBeVerify.Add(slot);
    }

    public void OnUnitResurrect(UnitSlot slot) => OnAnyUnitResurrectEvent?.Invoke(slot);

    public void VerifyDeathOfNoSkeletonUnits()
    {
        foreach (var slot in unitSlotsNeedToBeVerify)
        {
            if (slot.unit?.IsDead() != true) continue;
            slot.unit.DropSkillEffects();
            slot.unit = null;
        }
        unitSlotsNeedToBeVerify.Clear();
    }

    /// Lets every unit react to what just happened. The result carries all reactions one level deep.
    public void CheckPostActionEffects(SkillResult skillResult, UnitSlot slot)
    {
        var skillType = skillResult.skill?.skillType ?? SkillType.Passive1;
        foreach (var player in players)
        {
            for (int i = 0; i < player.unitSlots.Count; i++)
            {
                if (player.unitSlots[i].unit?.CheckSkillReactions(slot, skillType) is not { } reactions) continue;
                skillResult.linkedSkillResults.AddRange(reactions);
                foreach (var reaction in reactions)
                {
                    if (reaction.skillResult is not { linkedSkillResults.Count: > 0 } nested) continue;
                    skillResult.linkedSkillResults.AddRange(nested.linkedSkillResults);
                    nested.linkedSkillResults.Clear();
                }
            }
        }
    }

    internal static void Warn(string text) => OnWarning?.Invoke(text);
}
