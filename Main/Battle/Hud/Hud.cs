using System.Numerics;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// Everything that lies over the battlefield. It changes the battle only through the side that it serves and through the runner.
/// Its files: units and marks (this one), words over units, buttons, arrows.
public sealed partial class Hud : Component
{
    public required HudUltimateSkillBar ultimateSkillBar;
    public required Func<SceneObject> playerLifeBarTemplate;
    public required Func<SceneObject> bottomSelectorTemplate;
    public required Func<SceneObject> actionIconTemplate;

    /// By `EnnemyTypeEnum`.
    public required Func<SceneObject>[] opponentLifeBarTemplates;

    /// Where the life of a boss is shown; the layers for all that follows units.
    public required SceneObject bossLifeBarPosition,
        barLayer,
        textLayer,
        markLayer;
    public required HudPlayerTurnElement playerTurnIndicator;
    public required HudPlayerTurnElement opponentTurnIndicator;
    public required HudPlayerActionbutton actionAButton;
    public required HudPlayerActionbutton actionBButton;
    public required HudPlayerActionbutton passiveButton;
    public required HudPlayerActionbutton ultimateButton;
    public required SwapButton SwapButton;
    public required HudAutoUltimateController autoUltimateController;
    public required SceneObject autoTarget;
    public HudLifeBarConfig lifeBarConfig = new();

    readonly Dictionary<Unit, HudLifeBar> unitToLifeBarMap = [];
    readonly Dictionary<SlotSelecter, HudActionIcon> unitToActionIconMap = [];
    HudUnitSelectedIndicator bottomSelector = null!;
    Unit? autoTargetUnit;

    public IHudControllerInterface Controller { get; private set; } = null!;

    public BattleRunner Battle { get; private set; } = null!;

    public IReadOnlyDictionary<Unit, HudLifeBar> LifeBars => unitToLifeBarMap;
    public IReadOnlyDictionary<SlotSelecter, HudActionIcon> ActionIcons => unitToActionIconMap;

    public void Init(BattleRunner battle, IHudControllerInterface humanController)
    {
        Battle = battle;
        Controller = humanController;
        ultimateSkillBar.owner.SetActive(false);
        ultimateSkillBar.Init(this);
        autoUltimateController.Init(this);
        Battle.OnUnitCreatedEvent += RegisterUnit;
        Battle.OnSlotCreatedEvent += RegisterSlot;
        Battle.OnUnitDestroyedEvent += UnregisterUnit;
        Battle.OnNewTurnEvent += side => (side == Controller.GetController() ? playerTurnIndicator : opponentTurnIndicator).Play();
        var selector = bottomSelectorTemplate();
        Battle.owner.Add(selector);
        bottomSelector = selector.Need<HudUnitSelectedIndicator>();
        foreach (var slot in Controller.GetController().GetUnitList())
            RegisterSlot(slot);
        ChooseFirstSpeed();
        DisplayAutoTargetOnUnit(null);
    }

    /// While people speak, nothing else wants to be read.
    public void SetVisible(bool visible)
    {
        var group = owner.Need<CanvasGroup>();
        _ = new Tween(this, group.alpha, visible ? 1 : 0, 0.2f, alpha => group.alpha = alpha) { unscaled = true };
    }

    public void Restart()
    {
        owner.Need<CanvasGroup>().alpha = 1;
        autoButton.SetDisplayMode(HudSystemButtonMode.Auto_Off);
        foreach (var text in hudUnitTextDamageList.Values.Concat(hudUnitTextHealList.Values))
            if (text.IsAlive())
                text.owner.DestroyNow();
        hudUnitTextDamageList.Clear();
        hudUnitTextHealList.Clear();
        ForgetArrows();
        autoTargetUnit = null;
        Battle.SetBattleTimeScale(defaultSpeed);
        ApplySpeed();
        EnablePauseButton(true);
        EnableAutoButton(true);
        EnableSpeedButton(true);
        ultimateSkillBar.owner.SetActive(false);
        autoUltimateController.Hide();
        autoUltimateController.Clear();
        DisplayAutoTargetOnUnit(null);
        SetSelectorOnUnit(null);
    }

    /// Where a point of the world lies on the display, counted from its lower left corner.
    public Vector2 PlaceOf(Vector3 world) =>
        Controller.GetPlayerCamera() is { } camera && camera.IsAlive()
            ? camera.Camera.WorldToScreen(new(world.X, world.Y)) / owner.Need<Canvas>().ScaleFactor
            : default;

    public void RegisterSlot(SlotSelecter slot)
    {
        var made = actionIconTemplate();
        markLayer.Add(made);
        var icon = unitToActionIconMap[slot] = made.Need<HudActionIcon>();
        icon.Init(this, slot);
        icon.HideActionIcon();
    }

    public void RegisterUnit(Unit unit)
    {
        if (unitToLifeBarMap.TryGetValue(unit, out var known))
        {
            // A fallen unit's object has become somebody else.
            known.owner.SetActive(true);
            known.Init(this, unit, lifeBarConfig, true);
            known.UpdateLifebar();
            return;
        }
        var isOurs = unit.Controller == Controller.GetController();
        var kind = (unit.UnitConfig as MobUnitConfig)?.ennemyType ?? EnnemyTypeEnum.NORMAL;
        var isBoss = !isOurs && kind == EnnemyTypeEnum.BOSS;
        if (isOurs && unit.HasUltimate())
        {
            if (!IsUltimateGaugeActive())
            {
                ultimateSkillBar.owner.SetActive(true);
                ultimateSkillBar.SetEnergy(Controller.GetBattleLibPlayer().ultimateSkillEnergy);
            }
            autoUltimateController.AddUnit(unit);
        }
        var made = isOurs ? playerLifeBarTemplate() : opponentLifeBarTemplates[(int)kind]();
        (isBoss ? bossLifeBarPosition : barLayer).Add(made);
        var bar = unitToLifeBarMap[unit] = made.Need<HudLifeBar>();
        bar.Init(this, unit, lifeBarConfig, !isBoss);
        unit.OnDamageReceivedEvent += OnUnitReceiveDamage;
        unit.OnHealReceivedEvent += OnUnitReceiveHeal;
        unit.OnUnitTurnEndEvent += OnTurnEvent;
        unit.OnSkillEffectReceivedEvent += OnUnitReceiveSkill;
        unit.OnSkillFailureEffectReceivedEvent += OnUnitFailSkill;
        unit.OnForcedAISkillEffectReceivedEvent += OnUnitHadForcedSkill;
        unit.OnUnitAssistFinished += OnTurnEvent;
    }

    public void UnregisterUnit(Unit unit)
    {
        if (unitToLifeBarMap.Remove(unit, out var bar) && bar.IsAlive())
            bar.owner.Destroy();
        if (unit.Controller == Controller.GetController())
            SwapButton.Hide();
    }

    // The gauge, while there is anybody who has an ultimate.

    public bool IsUltimateGaugeActive() => ultimateSkillBar.owner.ActiveSelf;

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

    public void SetUltimateGaugeUsable(bool usable)
    {
        if (IsUltimateGaugeActive())
            ultimateSkillBar.SetCanUseUltimate(usable);
    }

    // Who acts, who can be hit, who is to be hit.

    public void SetSelectorOnUnit(Unit? unit)
    {
        bottomSelector.SetVisible(unit != null);
        if (unit == null)
            RemoveActionIcons();
        else
        {
            ActivateAllTutorialArrows();
            bottomSelector.MoveTo(unit);
        }
    }

    public void SetActionIcon(Unit unit, SkillType selectedAction)
    {
        foreach (var icon in unitToActionIconMap.Values)
            icon.SetCurrentSelectedUnit(unit, selectedAction);
        bottomSelector.isMarked = unitToActionIconMap.Any(i => i.Key.unitOnSpot == unit && i.Value.Shown != null);
    }

    public void RemoveActionIcons()
    {
        foreach (var icon in unitToActionIconMap.Values)
            icon.HideActionIcon();
        bottomSelector.isMarked = false;
    }

    public void DisplayAutoTargetOnUnit(SlotSelecter? place)
    {
        autoTargetUnit = place?.unitOnSpot;
        autoTarget.SetActive(autoTargetUnit.IsAlive());
        FollowAutoTarget();
    }

    void FollowAutoTarget()
    {
        if (autoTargetUnit.IsAlive())
            autoTarget.rect!.anchoredPosition = PlaceOf(
                (
                    autoTargetUnit.currentUnitVisual?.topIndicatorPosition ?? autoTargetUnit.GetFxAttachNodes(FxLayerEnum.MiddleFront)
                ).position
            );
    }

    protected override void OnAfterAnimation() => FollowAutoTarget();
}
