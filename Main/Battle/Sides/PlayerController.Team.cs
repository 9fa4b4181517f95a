using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// How a side comes to its positions and units, at the beginning and in the middle of a battle.
public partial class PlayerController
{
    /// Of units whose objects were used again for somebody else.
    readonly List<AbstractUnitConfig> configsToUnload = [];
    readonly List<UnitAIData> AIsToUnload = [];
    SceneObject? team;

    void CreateSlots(int count)
    {
        owner.Add(team = new("Team"));
        for (var i = 0; i < count; i++)
        {
            var (slot, place) = (battleRunner.GenerateSlotSelecter(team), teamSlot!.GetUnitSlot(i)!);
            slot.owner.name = $"Slot_{i + 1}_{(IsHuman() ? "Ally" : "Ennemy")}";
            slot.owner.position = place.owner.position;
            slot.battleUnitSlot = place;
            slot.controller = this;
            AddSlot(slot);
            battleRunner.RegisterSlot(slot);
        }
    }

    public void CreateTeam(IReadOnlyList<PlayableUnitConfig?> units)
    {
        for (var i = 0; i < unitSlotList.Count; i++)
        {
            var (slot, index, config) = (unitSlotList[i], i, units.ElementAtOrDefault(i));
            slot.Init(() =>
                config == null ? EmptySlot(slot) : Create(slot, $"Ally_{index + 1}", index, config, config.GetUnitAIData(), false)
            );
        }
    }

    public void CreateTeam(IReadOnlyList<BattleData.Enemy?> enemies)
    {
        for (var i = 0; i < Math.Min(enemies.Count, unitSlotList.Count); i++)
        {
            var (slot, index, enemy) = (unitSlotList[i], i, enemies[i]);
            slot.Init(() =>
                enemy?.unitData is not { } data
                    ? EmptySlot(slot)
                    : Create(slot, $"Enemy_{index + 1}", index, MobUnitConfig.Of(enemy), enemy.ai ?? data.defaultAI, true)
            );
        }
    }

    Unit? EmptySlot(SlotSelecter slot)
    {
        Link(battleLibPlayer.CreateUnit(null), slot);
        return null;
    }

    static void Link(BattleLib.UnitSlot place, SlotSelecter slot)
    {
        place.clientRef = slot;
        slot.unitSlot = place;
    }

    Unit? Create(SlotSelecter slot, string name, int index, AbstractUnitConfig config, UnitAIData? mind, bool alwaysDecides)
    {
        var place = battleLibPlayer.CreateUnit(config.GenerateBattleLibUnitConfig());
        Link(place, slot);
        if (mind != null || alwaysDecides)
            place.unit!.SetAI(UnitAIFactory.CreateUnitAI(mind));
        return CreateUnit(slot, name, index, config, place.unit!, mind);
    }

    Unit? CreateUnit(SlotSelecter slot, string name, int index, AbstractUnitConfig config, BattleLib.Unit battleUnit, UnitAIData? mind)
    {
        if (battleRunner.GenerateUnit(slot.owner) is not { } unit)
            return null;
        unit.owner.name = name;
        battleSceneManager.battleUnitScaler.AddElement(unit.owner);
        unit.Init(teamSlot!.GetUnitSlot(index), teamSlot.side, config, battleUnit, mind, slot, this);
        return unit;
    }

    /// Somebody joins the side in its first free position; nothing when there is none.
    public virtual SlotSelecter? AddUnit(AbstractUnitConfig config, UnitAIData? mind)
    {
        var index = unitSlotList.FindIndex(s => !s.unitOnSpot.IsAlive());
        if (index < 0)
        {
            Log.Error("AddUnit - no more room for a new unit.");
            return null;
        }
        var slot = unitSlotList[index];
        slot.unitOnSpot = Create(
            slot,
            $"{(IsHuman() ? "Ally" : "Enemy")}_{index + 1}",
            index,
            config,
            mind ?? config.GetUnitAIData(),
            false
        );
        return slot;
    }

    /// Shows whom the simulation has called. A fallen unit's object becomes the new one.
    public virtual Unit? AddUnitDuringBattle(AbstractUnitConfig config, UnitAIData? mind, BattleLib.UnitSlot place)
    {
        var slot = (SlotSelecter)place.clientRef!;
        var scaler = battleSceneManager.battleUnitScaler;
        var unit = slot.unitOnSpot;
        if (!unit.IsAlive())
        {
            unit = battleRunner.GenerateUnit(slot.owner);
            if (unit == null)
                return null;
            scaler.AddElement(unit.owner);
        }
        else
        {
            unit.owner.localScale = Vector2.One;
            battleRunner.CancelUnitDestruction(unit);
            unit.RemoveSkillEffects();
            var (minds, old) = unit.GetDataToUnload();
            AIsToUnload.AddRange(minds);
            configsToUnload.Add(old);
            scaler.ResetElement(unit.owner);
        }
        var scenePlace = teamSlot!.GetUnitSlot(Math.Max(0, GetSlotIndex(slot)));
        if (scenePlace == null)
            Log.Error("AddUnitDuringBattle - no more room for a new unit.");
        if (mind != null)
            place.unit!.SetAI(UnitAIFactory.CreateUnitAI(mind));
        unit.Init(scenePlace ?? teamSlot.GetUnitSlot(0), teamSlot.side, config, place.unit!, mind, slot, this);
        slot.unitOnSpot = unit;
        return unit;
    }

    public void RemoveUnit(Unit unit)
    {
        if (battleSceneManager.IsAlive())
            battleSceneManager.battleUnitScaler.RemoveElement(unit.owner);
    }
}
