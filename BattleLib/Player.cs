using System.Collections.ObjectModel;

namespace Tarnwick.BattleLib;

/// One side of a battle: a row of slots and the gauge that its ultimates share.
public sealed class Player
{
    public event Action<Player>? OnTurnStartEvent;
    public event Action<Player>? OnTurnEndEvent;

    public readonly Battle battle;
    public object? clientRef;
    public readonly List<UnitSlot> unitSlots = [];
    public float ultimateSkillEnergy;
    public float ultimateSkillGaugeSize = 10;
    int[]? blessingrarityCount;

    public Player(Battle battle) => this.battle = battle;

    /// The caller then creates the side's units again.
    public void Restart()
    {
        ultimateSkillEnergy = 0;
        foreach (var slot in unitSlots) slot.unit?.DropSkillEffects();
        unitSlots.Clear();
    }

    /// Adds a slot at the end of the row; it stays empty without a configuration.
    public UnitSlot CreateUnit(UnitConfig? config)
    {
        var slot = new UnitSlot(this, config == null ? null : new Unit(this, config));
        unitSlots.Add(slot);
        return slot;
    }

    /// Puts a unit into a slot of the row. A unit that is already there, mostly a dead one, becomes the new one.
    public void CreateUnit(UnitConfig? config, UnitSlot spawnSlot, bool isSummon)
    {
        if (config == null) return;
        if (spawnSlot.unit == null) spawnSlot.SetUnit(new Unit(this, config));
        else spawnSlot.unit.Reset(config);
        spawnSlot.unit!.SetIsSummon(isSummon);
    }

    public object? GetClientReference() => clientRef;
    public void SetClientReference(object? value) => clientRef = value;
    public Battle GetBattle() => battle;
    public ReadOnlyCollection<UnitSlot> GetUnitSlots() => unitSlots.AsReadOnly();
    public Player? GetOpponent() => battle.GetOpponentFor(this);

    public int GetAliveUnitsCount()
    {
        int count = 0;
        foreach (var slot in unitSlots) if (slot.unit?.IsDead() == false) count++;
        return count;
    }

    public void StartTurn(out SkillResult result)
    {
        result = new SkillResult();
        for (int i = 0; i < unitSlots.Count; i++)
        {
            if (unitSlots[i].unit is not { } unit) continue;
            result.unitEffects.Add(unit.StartTurn());
            battle.CheckPostActionEffects(result, unitSlots[i]);
        }
        OnTurnStartEvent?.Invoke(this);
    }

    public void EndTurn(out SkillResult result)
    {
        result = new SkillResult();
        for (int i = 0; i < unitSlots.Count; i++)
        {
            if (unitSlots[i].unit is not { } unit) continue;
            result.unitEffects.Add(unit.EndTurn());
            battle.CheckPostActionEffects(result, unitSlots[i]);
        }
        OnTurnEndEvent?.Invoke(this);
    }

    public void StartAction()
    {
        foreach (var slot in unitSlots) slot.unit?.ClearSkillEffects();
    }

    public void AddUltimateSkillEnergy(float amount) =>
        ultimateSkillEnergy = Math.Clamp(ultimateSkillEnergy + amount, 0, ultimateSkillGaugeSize);

    public float GetCurrentUltimateSkillEnergy() => ultimateSkillEnergy;
    public float GetRequiredUltimateSkillEnergy() => ultimateSkillGaugeSize;
    public void SetRequiredUltimateSkillEnergy(float value) => ultimateSkillGaugeSize = value;
    public void ResetUltimateSkillEnergy() => ultimateSkillEnergy = 0;
    public bool IsUltimateSkillReady() => ultimateSkillEnergy >= ultimateSkillGaugeSize;

    public void SetBlessingRarityCount(int[]? counts) => blessingrarityCount = counts;
    public int GetBlessingCount(int rarity) =>
        blessingrarityCount != null && rarity < blessingrarityCount.Length ? blessingrarityCount[rarity] : 0;

    public void ApplyPassives(List<SkillResult> results, UnitActionTargetSide side)
    {
        foreach (var slot in unitSlots) if (slot.unit is { } unit) results.AddRange(unit.ApplyPassives(side));
    }

    /// The first unit of the side that may launch the blessing does so; without one it does nothing.
    public void ApplyBlessing(Blessing blessing, List<SkillResult> results)
    {
        string name = blessing.GetUnitNameReference();
        var slot = unitSlots.Find(slot => slot.unit is { } unit && (name == "" || unit.GetNameReference() == name));
        if (slot == null) return;
        results.Add(blessing.GetSkill().CalculateEffect(slot, slot, bypassSkillPrevention: true));
    }

    /// The units outside the focused slots use their passives on the focused ones.
    public void ApplyPassivesOnSpecificUnit(List<SkillResult> results, List<UnitSlot> focused, UnitActionTargetSide side)
    {
        foreach (var slot in unitSlots)
        {
            if (slot.unit == null || focused.Contains(slot)) continue;
            slot.unit.ApplyPassivesOnSpecificUnits(out var used, focused, side);
            results.AddRange(used);
        }
    }

    /// The focused units of this side use their own passives.
    public void ApplyPassivesOfSpecificUnits(List<SkillResult> results, List<UnitSlot> focused, UnitActionTargetSide side)
    {
        foreach (var slot in focused)
        {
            if (slot.player == this && slot.unit is { } unit) results.AddRange(unit.ApplyPassives(side));
        }
    }
}
