/*
 * Carries out one side's share of each battle step by walking its slots in list order and
 * collecting what the units return. Battle decides whose turn it is, clears the old reports and
 * then calls StartTurn or EndTurn, which fill one report with the unit effects and the reactions
 * to them. Before the first turn, and when units join later, Battle calls the passive methods once
 * per target side. The ultimate gauge is separate state, which deaths on either side change.
 */
namespace BattleLib;

/// One side of a battle, with its slots and its ultimate gauge.
public sealed class Player(Battle battle)
{
    public readonly Battle battle = battle;
    public readonly List<UnitSlot> unitSlots = [];
    public float ultimateSkillEnergy;
    public float ultimateSkillGaugeSize = 10;
    public int[]? blessingrarityCount;
    public object? clientRef;

    public event Action<Player>? OnTurnStartEvent;
    public event Action<Player>? OnTurnEndEvent;

    public IReadOnlyList<UnitSlot> GetUnitSlots() => unitSlots;

    public Player? GetOpponent() => battle.GetOpponentFor(this);

    /// Removes all units. The game then creates the team again.
    public void Restart()
    {
        // The slots go along with their units, but gauge size, blessing counts and event
        // subscribers are kept.
        ultimateSkillEnergy = 0;
        unitSlots.Clear();
    }

    /// Adds a slot, which is empty without a configuration.
    public UnitSlot CreateUnit(UnitConfig? unitConfig)
    {
        var slot = new UnitSlot(this, unitConfig == null ? null : new(this, unitConfig));
        unitSlots.Add(slot);
        return slot;
    }

    /// Puts a unit into an existing slot and replaces a dead unit there.
    public UnitSlot CreateUnit(UnitConfig? unitConfig, UnitSlot spawnSlot, bool isSummon)
    {
        // An occupant is reset in place, so the Unit object stays the same and references to it
        // still hold. Without a configuration, only the occupant's summon flag changes.
        if (spawnSlot.unit != null && unitConfig != null)
            spawnSlot.unit.Reset(unitConfig);
        else if (spawnSlot.unit == null && unitConfig != null)
            spawnSlot.SetUnit(new(this, unitConfig));
        spawnSlot.unit?.SetIsSummon(isSummon);
        return spawnSlot;
    }

    public bool HasAliveUnit()
    {
        // An empty slot yields null, which does not equal false, so it does not count as alive.
        foreach (var slot in unitSlots)
            if (slot.unit?.IsDead() == false)
                return true;
        return false;
    }

    public int GetAliveUnitsCount()
    {
        var count = 0;
        foreach (var slot in unitSlots)
            if (slot.unit is { } unit && !unit.IsDead())
                count++;
        return count;
    }

    public SkillResult StartTurn()
    {
        var skillResult = battle.reports.Of(skill: null);
        // An index loop copes with slots that an effect adds meanwhile, where foreach would throw.
        for (var i = 0; i < unitSlots.Count; i++)
        {
            if (unitSlots[i].unit is not { } unit)
                continue;
            skillResult.unitEffects.Add(unit.StartTurn());
            // Reactions come before the next unit starts its turn. The report is made without a
            // skill, so they are checked as if for Passive1.
            battle.CheckPostActionEffects(skillResult, unitSlots[i]);
        }
        // Raised before Battle removes the dead, so handlers can still find them in their slots.
        OnTurnStartEvent?.Invoke(this);
        return skillResult;
    }

    public SkillResult EndTurn()
    {
        var skillResult = battle.reports.Of(skill: null);
        for (var i = 0; i < unitSlots.Count; i++)
        {
            if (unitSlots[i].unit is not { } unit)
                continue;
            skillResult.unitEffects.Add(unit.EndTurn());
            battle.CheckPostActionEffects(skillResult, unitSlots[i]);
        }
        // Battle passes the turn on only after this method returns, so handlers still see this
        // side as the current one.
        OnTurnEndEvent?.Invoke(this);
        return skillResult;
    }

    public void StartAction()
    {
        foreach (var slot in unitSlots)
            slot.unit?.ClearSkillEffects();
    }

    /// <summary>
    /// With 8 of 10 in the gauge, adding 5 gives 10, and a negative amount stops at 0. The size
    /// must not be negative, or Math.Clamp throws.
    /// </summary>
    public void AddUltimateSkillEnergy(float amount) =>
        ultimateSkillEnergy = Math.Clamp(ultimateSkillEnergy + amount, 0, ultimateSkillGaugeSize);

    public void ResetUltimateSkillEnergy() => ultimateSkillEnergy = 0;

    public bool IsUltimateSkillReady() => ultimateSkillEnergy >= ultimateSkillGaugeSize;

    /// <summary>
    /// A rarity beyond the end of the table counts as 0, but it must not be negative.
    /// </summary>
    public int GetBlessingCount(int rarity) =>
        blessingrarityCount != null && rarity < blessingrarityCount.Length ? blessingrarityCount[rarity] : 0;

    public void ApplyPassives(List<SkillResult> results, UnitActionTargetSide side)
    {
        for (var i = 0; i < unitSlots.Count; i++)
            if (unitSlots[i].unit is { } unit)
                results.AddRange(unit.ApplyPassives(side));
    }

    /// The blessing's own unit uses it, or the first unit of the side if the blessing names none.
    public void ApplyBlessing(Blessing blessing, List<SkillResult> results)
    {
        foreach (var slot in unitSlots)
        {
            // Slot order decides between several matches. If no unit matches, the results stay
            // unchanged.
            if (slot.unit is not { } unit || blessing.UnitNameReference is { Length: > 0 } name && name != unit.GetNameReference())
                continue;
            results.Add(blessing.Skill.CalculateEffect(slot, slot, bypassSkillPrevention: true));
            return;
        }
    }

    public void ApplyPassivesOnSpecificUnit(List<SkillResult> results, List<UnitSlot> focusedSlots, UnitActionTargetSide side)
    {
        for (var i = 0; i < unitSlots.Count; i++)
        {
            // Joined units are left out because Battle runs their own passives afterwards, through
            // ApplyPassivesOfSpecificUnits.
            if (unitSlots[i].unit is not { } unit || focusedSlots.Contains(unitSlots[i]))
                continue;
            var own = unit.ApplyPassivesOnSpecificUnits(focusedSlots, side);
            results.AddRange(own);
        }
    }

    public void ApplyPassivesOfSpecificUnits(List<SkillResult> results, List<UnitSlot> focusedSlots, UnitActionTargetSide side)
    {
        for (var i = 0; i < unitSlots.Count; i++)
            if (unitSlots[i].unit is { } unit && focusedSlots.Contains(unitSlots[i]))
                results.AddRange(unit.ApplyPassives(side));
    }
}
