/*
 * Connects units, slots and the ultimate gauge of a running battle with what is drawn over them.
 * OnCreate subscribes to the runner, whose events then bring slots to RegisterSlot and units to
 * RegisterUnit and UnregisterUnit. Welcome builds a unit's life bar and routes its events to the
 * texts. Three dictionaries hold these parts, bars by unit, icons and targets by slot. Restart
 * puts the interface back to its first state for another attempt without building it again.
 */
using System.Numerics;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// The interface of a battle. It changes the battle only through the player's side and the runner. Its files: units and icons (this one),
/// look, texts on units, buttons, arrows.
public sealed partial class Hud : Component
{
    readonly Dictionary<Unit, HudLifeBar> unitToLifeBarMap = [];
    readonly Dictionary<SlotSelecter, HudActionIcon> unitToActionIconMap = [];
    readonly Dictionary<SlotSelecter, HudTarget> targets = [];
    /// <summary>
    /// The unit and not its slot, so the mark follows the one that was chosen.
    /// </summary>
    Unit? autoTargetUnit;

    public IHudControllerInterface Controller { get; }

    public BattleRunner Battle { get; }

    public IReadOnlyDictionary<Unit, HudLifeBar> LifeBars => unitToLifeBarMap;
    public IReadOnlyDictionary<SlotSelecter, HudActionIcon> ActionIcons => unitToActionIconMap;

    protected override void OnCreate()
    {
        // Hidden until Welcome meets a unit of the player that has an ultimate.
        ultimateSkillBar.owner.Active = false;
        Battle.OnUnitCreatedEvent += RegisterUnit;
        Battle.OnSlotCreatedEvent += RegisterSlot;
        Battle.OnUnitDestroyedEvent += UnregisterUnit;
        Battle.OnNewTurnEvent += side => (side == Controller.GetController() ? playerTurnIndicator : opponentTurnIndicator).Play();
        Battle.owner.Add(topSelector.Build());
        Battle.owner.Add(bottomSelector.Build());
        // The slots of the player's side are registered directly, others arrive through
        // OnSlotCreatedEvent.
        foreach (var slot in Controller.GetController().GetUnitList())
            RegisterSlot(slot);
        ChooseFirstSpeed();
        DisplayAutoTargetOnUnit(null);
    }

    /// The interface fades out behind the result.
    public void Hide() => _ = new Tween(this, group.alpha, 0, 0.2f, alpha => group.alpha = alpha) { unscaled = true };

    public void Restart()
    {
        // Undoes the fade of Hide.
        group.alpha = 1;
        // Scripts of the previous attempt may have locked or hidden buttons.
        preventUserAction = preventAutoButtonPress = preventAutoButtonPressForBattle = false;
        autoUltimateControllerVisible = true;
        ForceSkipButtonHidden(false);
        // Set directly, because the flags were just cleared without Lock and the button may still
        // show a disabled mode.
        autoButton.SetDisplayMode(HudSystemButtonMode.Auto_Off);
        // Open texts go at once, as the hits they wait for belong to the previous attempt.
        foreach (var text in hudUnitTextDamageList.Values.Concat(hudUnitTextHealList.Values))
            if (text.IsAlive())
                text.owner.DestroyNow();
        hudUnitTextDamageList.Clear();
        hudUnitTextHealList.Clear();
        ForgetArrows();
        autoTargetUnit = null;
        Battle.SetBattleTimeScale(defaultSpeed);
        // currentSpeed is not reset, so the speed the player chose survives the restart.
        ApplySpeed();
        EnablePauseButton(true);
        EnableAutoButton(true);
        EnableSpeedButton(true);
        // As in OnCreate, the gauge waits for the first unit with an ultimate.
        ultimateSkillBar.owner.Active = false;
        autoUltimateController.Hide();
        autoUltimateController.Clear();
        DisplayAutoTargetOnUnit(null);
        SetSelectorOnUnit(null);
    }

    /// Converts a world position to one in the interface, relative to the lower left corner.
    public Vector2 PlaceOf(Vector3 world) =>
        Controller.GetPlayerCamera() is { } camera && camera.IsAlive()
            ? camera.Camera.WorldToScreen(new(world.X, world.Y)) / canvas.ScaleFactor
            : default;

    public void RegisterSlot(SlotSelecter slot)
    {
        // Each slot gets its icon and target once. They stay while units come and go.
        var icon = unitToActionIconMap[slot] = new(this, slot);
        markLayer.Add(icon.Build());
        icon.HideActionIcon();
        var target = targets[slot] = new(this, slot);
        barLayer.Add(target.Build());
    }

    /// Moves the keyboard focus to a possible target, if possible to this one.
    public void FocusTarget(SlotSelecter? preferred)
    {
        // A target that is not behind the interface is passed over, even the preferred one. If
        // none qualifies, the focus stays where it is.
        if (preferred != null && targets[preferred].IsBehindInterface)
            Focus.Set(targets[preferred]);
        else if (targets.Values.FirstOrDefault(t => t.IsBehindInterface) is { } other)
            Focus.Set(other);
    }

    /// <summary>
    /// Can be called again for a known unit, which only initialises its bar anew. Welcome must not
    /// run twice for a unit, since doubled subscriptions would count each hit twice.
    /// </summary>
    public void RegisterUnit(Unit unit)
    {
        if (!unitToLifeBarMap.TryGetValue(unit, out var bar))
            unitToLifeBarMap[unit] = bar = Welcome(unit);
        bar.Init();
    }

    HudLifeBar Welcome(Unit unit)
    {
        var isOurs = unit.Controller == Controller.GetController();
        // Only an enemy can get the large bar at the top. A boss on the player's side has a normal
        // one.
        var isBoss = !isOurs && unit.IsBoss;
        if (isOurs && unit.HasUltimate())
        {
            // The first such unit switches the gauge on and fills it with the energy the library
            // holds. Further ones are only added to the auto ultimate choice, so the gauge is not
            // set again.
            if (!IsUltimateGaugeActive())
            {
                ultimateSkillBar.owner.Active = true;
                ultimateSkillBar.SetEnergy(Controller.GetBattleLibPlayer().ultimateSkillEnergy);
            }
            autoUltimateController.AddUnit(unit);
        }
        var bar = new HudLifeBar(this, unit, isOurs ? "ally" : "foe", isBoss);
        (isBoss ? bossLifeBarPosition : barLayer).Add(bar.Build());
        unit.OnDamageReceivedEvent += OnUnitReceiveDamage;
        unit.OnHealReceivedEvent += OnUnitReceiveHeal;
        unit.OnUnitTurnEndEvent += OnTurnEvent;
        unit.OnSkillEffectReceivedEvent += OnUnitReceiveSkill;
        unit.OnSkillFailureEffectReceivedEvent += OnUnitFailSkill;
        unit.OnForcedAISkillEffectReceivedEvent += OnUnitHadForcedSkill;
        // An assist ends outside the unit's own turn, so it needs its own signal to close the
        // texts.
        unit.OnUnitAssistFinished += OnTurnEvent;
        return bar;
    }

    public void UnregisterUnit(Unit unit)
    {
        // The bar may have been destroyed before its unit. The entry is removed either way.
        if (unitToLifeBarMap.Remove(unit, out var bar) && bar.IsAlive())
            bar.owner.Destroy();
        // With a unit of the player gone, the offer to swap may no longer hold. ShowSkipButton
        // decides anew.
        if (unit.Controller == Controller.GetController())
            SwapButton.Hide();
    }

    // The gauge is only shown if a unit has an ultimate.

    public bool IsUltimateGaugeActive() => ultimateSkillBar.owner.Active;

    public float GetUltimateSkillEnergy() => ultimateSkillBar.GetEnergy();

    /// <summary>
    /// Energy is dropped while the gauge is hidden, that is, when no unit of the player has an
    /// ultimate.
    /// </summary>
    public void AddUltimateSkillEnergy(float energy, Unit? unit)
    {
        if (IsUltimateGaugeActive())
            ultimateSkillBar.AddEnergy(energy, unit);
    }

    public void RefreshUltimateSkillEnergy()
    {
        if (IsUltimateGaugeActive())
            ultimateSkillBar.RefreshEnergy();
    }

    public void LetGaugeMeetLibrary()
    {
        if (IsUltimateGaugeActive())
            ultimateSkillBar.MeetLibrary();
    }

    public void SetUltimateGaugeUsable(bool usable)
    {
        if (IsUltimateGaugeActive())
            ultimateSkillBar.SetCanUseUltimate(usable);
    }

    // The acting unit, possible targets, and the marked enemy.

    public void SetSelectorOnUnit(Unit? unit)
    {
        topSelector.SetVisible(unit != null);
        bottomSelector.SetVisible(unit != null);
        // Without an acting unit there are no possible targets either, so the icons go too.
        if (unit == null)
            RemoveActionIcons();
        else
        {
            // Arrows hidden by DeactivateAllTutorialArrows return as soon as a unit is selected.
            ActivateAllTutorialArrows();
            topSelector.MoveTo(unit);
            bottomSelector.MoveTo(unit);
        }
    }

    public void SetActionIcon(Unit unit, SkillType selectedAction)
    {
        foreach (var icon in unitToActionIconMap.Values)
            icon.SetCurrentSelectedUnit(unit, selectedAction);
        // Needs the icons from the loop above: the selector is marked if the acting unit's own
        // slot shows one, as when an action can be used on itself.
        topSelector.isMarked = unitToActionIconMap.Any(i => i.Key.unitOnSpot == unit && i.Value.Shown != null);
    }

    public void RemoveActionIcons()
    {
        foreach (var icon in unitToActionIconMap.Values)
            icon.HideActionIcon();
        topSelector.isMarked = false;
    }

    public void DisplayAutoTargetOnUnit(SlotSelecter? place)
    {
        // Null or an empty slot gives no unit, and the mark is hidden.
        autoTargetUnit = place?.unitOnSpot;
        autoTarget.Active = autoTargetUnit.IsAlive();
        // Places the mark at once, so it does not appear at its old position first.
        FollowAutoTarget();
    }

    void FollowAutoTarget()
    {
        if (autoTargetUnit.IsAlive())
            autoTarget.rect!.anchoredPosition = PlaceOf(autoTargetUnit.GetFxAttachNodes(FxLayerEnum.MiddleFront).position);
    }

    /// <summary>
    /// Repeated after the animations, because they move the node to which the mark is attached.
    /// </summary>
    protected override void OnAfterAnimation() => FollowAutoTarget();
}
