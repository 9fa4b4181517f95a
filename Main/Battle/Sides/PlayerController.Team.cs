/*
 * Builds a side's positions and fills them with units, each of which exists twice: in the
 * simulation and as a figure on the field. CreateSlots must run before CreateTeam, which goes
 * through the positions it made. Link joins the two halves of a position, and later summons rely
 * on that to find the right place. Objects of dead units may be reused, and their former assets
 * are then kept in two lists until OnDestroy unloads them.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// Creates the positions and units of a side, at the start and during the battle.
public partial class PlayerController
{
    /// Assets of units whose objects have been reused for other units.
    readonly List<AbstractUnitConfig> configsToUnload = [];
    /// <summary>
    /// The AIs of those same units. Restart does not empty either list.
    /// </summary>
    readonly List<UnitAIData> AIsToUnload = [];
    SceneObject? team;

    /// <summary>
    /// The order of the places becomes the index in unitSlotList, which also sets the order in
    /// which units act. Names count from 1, so index 0 of the player's side is Slot_1_Ally.
    /// </summary>
    void CreateSlots()
    {
        owner.Add(team = new("Team"));
        foreach (var (i, place) in teamSlot.unitSlotList.Index())
        {
            var slot = battleRunner.GenerateSlotSelecter(team, this, place);
            slot.owner.name = $"Slot_{i + 1}_{(IsHuman() ? "Ally" : "Ennemy")}";
            slot.owner.position = place.owner.position;
            AddSlot(slot);
            battleRunner.RegisterSlot(slot);
        }
    }

    /// <summary>
    /// Covers all positions: with 2 heroes for 3 positions, the third becomes an empty one. Surplus
    /// heroes are ignored.
    /// </summary>
    public void CreateTeam(IReadOnlyList<PlayableUnitConfig?> units)
    {
        for (var i = 0; i < unitSlotList.Count; i++)
        {
            // Copies for the lambda. It would share the loop's i, and see a later number if it ran
            // after the loop had moved on.
            var (slot, index, config) = (unitSlotList[i], i, units.ElementAtOrDefault(i));
            slot.Init(() => config == null ? EmptySlot(slot) : Create(slot, $"Ally_{index + 1}", config, config.GetUnitAIData(), false));
        }
    }

    /// <summary>
    /// Stops at the shorter list, so positions beyond the last enemy get no slot.Init. A null entry
    /// within the list makes an empty position.
    /// </summary>
    public void CreateTeam(IReadOnlyList<BattleData.Enemy?> enemies)
    {
        for (var i = 0; i < Math.Min(enemies.Count, unitSlotList.Count); i++)
        {
            var (slot, index, enemy) = (unitSlotList[i], i, enemies[i]);
            slot.Init(() =>
                enemy?.unitData is not { } data
                    ? EmptySlot(slot)
                    : Create(slot, $"Enemy_{index + 1}", MobUnitConfig.Of(enemy), enemy.ai ?? data.defaultAI, true)
            );
        }
    }

    /// <summary>
    /// The simulation gets a place even without a unit, so that a later summon there finds its
    /// SlotSelecter.
    /// </summary>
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

    /// <summary>
    /// A hero without an AI is left without one here, for SetupAutoBattleAI to fill in. Enemies
    /// pass alwaysDecides and get an AI even if mind is null.
    /// </summary>
    Unit Create(SlotSelecter slot, string name, AbstractUnitConfig config, UnitAIData? mind, bool alwaysDecides)
    {
        var place = battleLibPlayer.CreateUnit(config.GenerateBattleLibUnitConfig());
        Link(place, slot);
        if (mind != null || alwaysDecides)
            place.unit!.SetAI(UnitAIFactory.CreateUnitAI(mind));
        return CreateUnit(slot, name, config, mind);
    }

    /// <summary>
    /// Makes the figure only. The caller has to put it into the slot and take care of the
    /// simulation.
    /// </summary>
    Unit CreateUnit(SlotSelecter slot, string name, AbstractUnitConfig config, UnitAIData? mind)
    {
        var unit = battleRunner.GenerateUnit(slot, config, mind);
        unit.owner.name = name;
        battleSceneManager.battleUnitScaler.AddElement(unit.owner);
        unit.Init();
        return unit;
    }

    /// Adds a unit to the first free position. Does nothing if there is none.
    public virtual SlotSelecter? AddUnit(AbstractUnitConfig config, UnitAIData? mind)
    {
        // Free means that the object is gone. A dead unit whose figure still exists occupies its
        // position.
        var index = unitSlotList.FindIndex(s => !s.unitOnSpot.IsAlive());
        if (index < 0)
        {
            Log.Error("AddUnit - no more room for a new unit.");
            return null;
        }
        var slot = unitSlotList[index];
        slot.unitOnSpot = Create(slot, $"{(IsHuman() ? "Ally" : "Enemy")}_{index + 1}", config, mind ?? config.GetUnitAIData(), false);
        return slot;
    }

    /// Shows a unit that the simulation has summoned. It may reuse the object of a dead unit.
    public virtual Unit AddUnitDuringBattle(AbstractUnitConfig config, UnitAIData? mind, BattleLib.UnitSlot place)
    {
        // The place must have been through Link, or there is no slot to show the unit on.
        var slot = (SlotSelecter)place.clientRef!;
        if (mind != null)
            place.unit!.SetAI(UnitAIFactory.CreateUnitAI(mind));
        if (slot.unitOnSpot is not { } unit || !unit.IsAlive())
            return slot.unitOnSpot = CreateUnit(slot, "Unit", config, mind);
        unit.owner.localScale = Vector2.One;
        // The dead unit's object may be due for removal, which would take the new unit with it.
        battleRunner.CancelUnitDestruction(unit);
        unit.RemoveSkillEffects();
        // Read before Become, which gives the object its new config and AI.
        var (minds, old) = unit.GetDataToUnload();
        AIsToUnload.AddRange(minds);
        configsToUnload.Add(old);
        battleSceneManager.battleUnitScaler.ResetElement(unit.owner);
        unit.Become(config, mind);
        unit.Init();
        return unit;
    }

    /// <summary>
    /// The scaler belongs to the scene, which may already be gone when units are removed.
    /// </summary>
    public void RemoveUnit(Unit unit)
    {
        if (battleSceneManager.IsAlive())
            battleSceneManager.battleUnitScaler.RemoveElement(unit.owner);
    }
}
