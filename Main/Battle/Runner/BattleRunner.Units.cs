/*
 * Keeps the field in step with the battle library: it creates unit and slot objects, announces
 * them by events, and collects units that are to be revived or destroyed. A unit added by a script
 * gets its passives at once, a summoned one only when RegisterUnit reports it through
 * OnUnitCreatedEvent. MeetLibrary brings the shown values back in line once nothing is moving.
 * ComputeFxPositions sets the two nodes for effects on the whole field, and ShiftFXNodes moves
 * them together with those of the sides.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// Adds, revives and removes the units on the field.
public partial class BattleRunner
{
    /// <summary>
    /// Holds the library's units, not the shown ones, and as a list: a unit entered twice has to be
    /// removed twice before IsResurrecting returns false.
    /// </summary>
    readonly List<BattleLib.Unit> currentUnitResurrecting = [];
    readonly List<Unit> unitToDestroy = [];

    /// Waits until summoned units have been loaded.
    readonly Dictionary<Unit, Action<Unit>> unitsInAdditionHandlers = [];

    public SceneObject? FrontFxTransform { get; private set; }
    public SceneObject? BackFxTransform { get; private set; }

    public event Action<Unit>? OnUnitActionFinishedEvent;
    public event Action<Unit>? OnUnitCreatedEvent;
    public event Action<Unit>? OnUnitDestroyedEvent;
    public event Action<SlotSelecter>? OnSlotCreatedEvent;

    public IReadOnlyList<PlayerController> GetPlayers() => playerControllers;

    public Unit GenerateUnit(SlotSelecter place, AbstractUnitConfig config, UnitAIData? mind)
    {
        var unit = new Unit(place, config, mind);
        place.owner.Add(unit.Build());
        return unit;
    }

    public SlotSelecter GenerateSlotSelecter(SceneObject parent, PlayerController side, BattleUnitSlot place)
    {
        var made = SlotSelecter.Create(side, place);
        parent.Add(made);
        return made.Need<SlotSelecter>();
    }

    public DeathAnim? GetDeathAnim()
    {
        if (deathAnimTemplate?.Invoke() is not { } made)
            return null;
        owner.Add(made);
        return made.Get<DeathAnim>();
    }

    public void RegisterSlot(SlotSelecter slot) => OnSlotCreatedEvent?.Invoke(slot);

    public void RegisterUnit(Unit unit) => OnUnitCreatedEvent?.Invoke(unit);

    public void UnregisterUnit(Unit unit) => OnUnitDestroyedEvent?.Invoke(unit);

    public void NotifyUnitFinishAction(Unit unit) => OnUnitActionFinishedEvent?.Invoke(unit);

    public void AddUnitToBeDestroyed(Unit unit) => unitToDestroy.Add(unit);

    public void CancelUnitDestruction(Unit unit) => unitToDestroy.Remove(unit);

    public void DestroyUnitIfNeeded()
    {
        // Units queued here may have been destroyed in the meantime, and those are skipped.
        foreach (var unit in unitToDestroy)
            if (unit.IsAlive())
                unit.owner.Destroy();
        unitToDestroy.Clear();
    }

    public void AddUnitToResurrect(Unit unit) => currentUnitResurrecting.Add(unit.BattleLibUnit);

    public void RemoveUnitToResurrect(Unit unit) => currentUnitResurrecting.Remove(unit.BattleLibUnit);

    public int GetNumberOfResurrectingUnits() => currentUnitResurrecting.Count;

    public bool IsResurrecting(BattleLib.Unit unit) => currentUnitResurrecting.Contains(unit);

    /// <summary>
    /// One side without living units is enough, whichever it is; the result does not say who has
    /// won.
    /// </summary>
    public bool IsBattleOver() => playerControllers.Exists(p => !p.HasAliveUnit());

    IEnumerable<Unit> Units =>
        playerControllers.SelectMany(side => side.GetUnitList()).Select(place => place.unitOnSpot).Where(unit => unit.IsAlive())!;

    /// Corrects the shown health and gauge as soon as no unit is acting or has results to show. Passives may have replaced each other
    /// before they were shown; then no correction is reported.
    public void MeetLibrary(bool quietly = false)
    {
        // During a display the library is already ahead, and correcting now would give away
        // results that are still to be shown. ResultShown calls again after the last of them,
        // unless the battle has ended.
        if (IsShowingTurnResults || Units.Any(unit => unit.IsBusy))
            return;
        foreach (var unit in Units.ToList())
            unit.MeetLibrary(quietly);
        HumanController?.Hud.LetGaugeMeetLibrary();
    }

    /// Fades all units out, with their shadows and effects.
    public void HideFighters()
    {
        // Runs on unscaled time, so the fade takes equally long at any battle speed. The units are
        // looked up anew at each step, so one that disappears meanwhile is left out.
        _ = new Tween(this, 1, 0, 0.16f, share =>
        {
            foreach (var unit in Units)
                unit.currentUnitVisual?.SetPresence(share);
        }) { unscaled = true };
    }

    /// Adds a unit for a script.
    public void AddUnit(int side, AbstractUnitConfig config, UnitAIData? ai)
    {
        if (playerControllers[side].AddUnit(config, ai) is not { unitOnSpot: { } unit })
            return;
        battleRecorder?.AddAdditionalUnit(playerControllers[side], unit);
        ApplyPassiveOnSpecificUnit(unit.SlotSelecter.unitSlot!);
    }

    /// Adds a unit that was summoned by a skill. Passives are applied when it has been loaded.
    public void AddUnitDuringBattle(int side, AbstractUnitConfig config, UnitAIData? ai, BattleLib.UnitSlot slot, bool canBeSkeleton)
    {
        var unit = playerControllers[side].AddUnitDuringBattle(config, ai, slot);
        unit.canBeSkeleton = canBeSkeleton;
        battleRecorder?.AddAdditionalUnit(playerControllers[side], unit);
        // The same unit may still have a handler waiting. It is taken off first, otherwise both
        // would answer the event and the passives would be applied twice.
        if (unitsInAdditionHandlers.Remove(unit, out var earlier))
            OnUnitCreatedEvent -= earlier;
        unitsInAdditionHandlers[unit] = Welcome;
        OnUnitCreatedEvent += Welcome;

        void Welcome(Unit arrived)
        {
            // The event is raised for other new units too, so the handler waits for its own and
            // then unsubscribes.
            if (arrived != unit)
                return;
            OnUnitCreatedEvent -= Welcome;
            unitsInAdditionHandlers.Remove(unit);
            ApplyPassiveOnSpecificUnit(slot);
        }
    }

    /// Puts the effects for the whole field in front of the nearest and behind the farthest position.
    public void ComputeFxPositions()
    {
        FrontFxTransform = Around("frontFxPosition", side => side.FrontFxTransform, nearest: true);
        BackFxTransform = Around("backFxPosition", side => side.BackFxTransform, nearest: false);
    }

    SceneObject Around(string name, Func<BattleTeamSlot, SceneObject?> pointOf, bool nearest)
    {
        const float margin = 0.1f;
        var points = playerControllers
            .Select(p => p.teamSlot)
            .OfType<BattleTeamSlot>()
            .Select(pointOf)
            .OfType<SceneObject>()
            .Select(p => p.position)
            .ToList();
        // Needs at least one point, since Aggregate without a start value throws on an empty list.
        // Points at Z 2 and 5 put the front node at 1.9 and the back node at 5.1, both midway in X
        // and Y.
        var (min, max) = (points.Aggregate(Vector3.Min), points.Aggregate(Vector3.Max));
        var node = new SceneObject(name);
        owner.Add(node);
        node.position = ((min + max) / 2) with { Z = nearest ? min.Z - margin : max.Z + margin };
        return node;
    }

    public void ShiftFXNodes(float value)
    {
        BattleTeamSlot.Shift(FrontFxTransform, value);
        BattleTeamSlot.Shift(BackFxTransform, value);
        foreach (var side in playerControllers)
            side.teamSlot?.ShiftFXNodes(value);
    }
}
