namespace BattleLib;

/// A turn-based battle of two sides. The caller decides which unit acts and when the battle is over.
public sealed class Battle
{
    public static readonly IReadOnlyList<UnitActionTargetSide> PassiveSideOrder =
    [
        UnitActionTargetSide.Both,
        UnitActionTargetSide.Self,
        UnitActionTargetSide.Opponent,
        UnitActionTargetSide.ActionDefault,
    ];

    public readonly List<Player> players = [];
    public readonly ElementalModifierHelper elementalModifierHelper = new();

    /// Dead units in these slots are removed at the next check, unless they have been revived.
    public readonly List<UnitSlot> unitSlotsNeedToBeVerify = [];
    public int battleToken;
    public int currentPlayerTurnIndex;
    public int fixedRandomSeedValue;
    public int turns = 1;
    public float ultimateEnergyOnDeathForPlayer;
    public float ultimateEnergyOnDeathForOpponents;
    public int[]? effectsPriority;
    public BattleEffectOpposer[]? incompatibleEffects;
    public Player? currentPlayerTurn;

    internal readonly Reports reports = new();
    internal readonly EffectWalks effectWalks = new();
    internal readonly Scratch<Unit> unitLists = new();

    /// Set this for battles that are not shown. A report, with the hits and heals in it, is then only valid until the next action or turn
    /// begins.
    public bool ReusesReports
    {
        get => reports.areReused;
        init => reports.areReused = value;
    }

    public event Action<UnitSlot>? OnAnyUnitDeathEvent;
    public event Action<UnitSlot>? OnAnyUnitResurrectEvent;

    public int Turns => turns;

    /// The first side is on the left.
    public Player CreatePlayer()
    {
        var player = new Player(this);
        players.Add(player);
        return player;
    }

    public void Init(BattleConfig battleConfig, int battleToken)
    {
        elementalModifierHelper.SetmodifierMatrix(battleConfig.elementalModifierGrid);
        fixedRandomSeedValue = battleConfig.fixedRandomSeedValue;
        ultimateEnergyOnDeathForPlayer = battleConfig.ultimateEnergyOnDeathForPlayer;
        ultimateEnergyOnDeathForOpponents = battleConfig.ultimateEnergyOnDeathForOpponents;
        effectsPriority = battleConfig.effectsPriority;
        incompatibleEffects = battleConfig.incompatibleEffects;
        ReadOppositions();
        Restart(battleToken);
    }

    public void Restart(int battleToken)
    {
        this.battleToken = battleToken;
        unitSlotsNeedToBeVerify.Clear();
        currentPlayerTurnIndex = 0;
        turns = 1;
        currentPlayerTurn = players.Count > 0 ? players[0] : null;
        RandomHelper.SetDetermenisticSeed(fixedRandomSeedValue != 0 ? fixedRandomSeedValue : battleToken);
    }

    public IReadOnlyList<Player> GetPlayers() => players;

    public Player? GetOpponentFor(Player player)
    {
        foreach (var other in players)
            if (other != player)
                return other;
        return null;
    }

    public SkillResult StartTurn()
    {
        reports.Forget();
        currentPlayerTurn = players[currentPlayerTurnIndex];
        var result = currentPlayerTurn.StartTurn();
        VerifyDeathOfNoSkeletonUnits();
        return result;
    }

    /// Does nothing and returns null if it is not this side's turn.
    public SkillResult? EndTurn(Player player)
    {
        if (player != currentPlayerTurn)
            return null;
        reports.Forget();
        var result = player.EndTurn();
        if (++currentPlayerTurnIndex >= players.Count)
        {
            currentPlayerTurnIndex = 0;
            turns++;
        }
        currentPlayerTurn = players[currentPlayerTurnIndex];
        VerifyDeathOfNoSkeletonUnits();
        return result;
    }

    /// How many attached effects listen to the start of actions. Effects of units that have left may still be counted.
    int listenersToBeginnings;

    /// The same for the end of actions.
    int listenersToActions;

    internal void Listen(Hooks hooks, int change)
    {
        if ((hooks & Hooks.ClearUnitSkillEffect) != 0)
            listenersToBeginnings += change;
        if ((hooks & Hooks.CheckSkillReactions) != 0)
            listenersToActions += change;
    }

    /// Called before each regular action, but not before passives, counters, assists and reactions.
    public void StartAction()
    {
        reports.Forget();
        if (listenersToBeginnings == 0)
            return;
        foreach (var player in players)
            player.StartAction();
    }

    /// Lets every unit of both sides react to the last action. Reactions to reactions are moved one level up, where the battle scene
    /// expects them.
    public void CheckPostActionEffects(SkillResult skillResult, UnitSlot unitSlot)
    {
        if (listenersToActions == 0)
            return;
        var skillType = skillResult.skill?.skillType ?? SkillType.Passive1;
        for (var p = 0; p < players.Count; p++)
        {
            var slots = players[p].unitSlots;
            for (var s = 0; s < slots.Count; s++)
            {
                if (slots[s].unit?.CheckSkillReactions(unitSlot, skillType) is not { } reactions)
                    continue;
                skillResult.linkedSkillResults.AddRange(reactions);
                foreach (var reaction in reactions)
                {
                    if (reaction.skillResult is not { HasLinkedResults: true } inner)
                        continue;
                    skillResult.linkedSkillResults.AddRange(inner.linkedSkillResults);
                    inner.linkedSkillResults.Clear();
                }
            }
        }
    }

    public void OnUnitDeath(UnitSlot unitSlot)
    {
        foreach (var player in players)
            player.AddUltimateSkillEnergy(player == unitSlot.player ? ultimateEnergyOnDeathForPlayer : ultimateEnergyOnDeathForOpponents);
        foreach (var player in players)
        foreach (var slot in player.unitSlots)
            slot.unit?.OnAnyUnitDeath(unitSlot);
        OnAnyUnitDeathEvent?.Invoke(unitSlot);
        if (unitSlot.unit is { } unit && !unit.canBeSkeleton)
            unitSlotsNeedToBeVerify.Add(unitSlot);
    }

    public void OnUnitResurrect(UnitSlot unitSlot) => OnAnyUnitResurrectEvent?.Invoke(unitSlot);

    /// Removes dead units that cannot stay as skeletons, unless they have been revived.
    public void VerifyDeathOfNoSkeletonUnits()
    {
        if (unitSlotsNeedToBeVerify.Count == 0)
            return;
        foreach (var slot in unitSlotsNeedToBeVerify)
        {
            if (slot.unit is not { } unit || !unit.IsDead())
                continue;
            slot.SetUnit(null);
        }
        unitSlotsNeedToBeVerify.Clear();
    }

    public int GetEffectPriority(SkillEffectType effectType) =>
        effectsPriority != null && (int)effectType < effectsPriority.Length ? effectsPriority[(int)effectType] : 0;

    /// By effect type.
    readonly Dictionary<SkillEffectType, float>?[] oppositions = new Dictionary<SkillEffectType, float>?[SkillEffectBuilder.Count];

    /// The effect types that another type prevents.
    readonly HashSet<SkillEffectType> opposed = [];

    /// If a pair occurs twice, the first entry counts.
    void ReadOppositions()
    {
        Array.Clear(oppositions);
        opposed.Clear();
        foreach (var opposer in incompatibleEffects ?? [])
        {
            if (opposer.skillEffectType.Facts() == null)
                continue;
            (oppositions[(int)opposer.skillEffectType] ??= []).TryAdd(opposer.oppositeEffect, opposer.percentToPreventEffect);
            opposed.Add(opposer.oppositeEffect);
        }
    }

    /// The effect types that this type prevents, with the chance in percent; null for most types.
    internal IReadOnlyDictionary<SkillEffectType, float>? OppositionsOf(SkillEffectType type) => oppositions[(int)type];

    internal bool IsOpposed(SkillEffectType type) => opposed.Contains(type);

    public float GetElementalModifier(Unit source, Unit target) => elementalModifierHelper.GetModifier(source, target);

    /// Applies passives and blessings before the first turn. The first list of blessings belongs to the first side.
    public List<SkillResult> ApplyPassivesEffects(IReadOnlyList<List<Blessing>?>? blessings = null)
    {
        List<SkillResult> results = [];
        var sorted = blessings?.Select(Blessing.GetSortedBlessings).ToList();
        foreach (var side in PassiveSideOrder)
            for (var i = 0; i < players.Count; i++)
            {
                players[i].ApplyPassives(results, side);
                if (sorted == null || i >= sorted.Count)
                    continue;
                foreach (var blessing in sorted[i][side])
                    players[i].ApplyBlessing(blessing, results);
            }
        return results;
    }

    /// Applies passives for units that joined during the battle: first those of the other units on them, then their own.
    public List<SkillResult> ApplyPassiveOnSpecificUnit(List<UnitSlot> focusedSlots)
    {
        List<SkillResult> results = [];
        foreach (var side in PassiveSideOrder)
        {
            foreach (var player in players)
                player.ApplyPassivesOnSpecificUnit(results, focusedSlots, side);
            foreach (var player in players)
                player.ApplyPassivesOfSpecificUnits(results, focusedSlots, side);
        }
        return results;
    }
}
