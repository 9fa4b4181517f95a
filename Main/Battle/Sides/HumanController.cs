/*
 * Builds the player's camera and interface, joins the skill buttons to the choice of a skill, and
 * updates all of them as the battle's events arrive. Init comes first, once the side is in the
 * scene, and Restart keeps its wiring. When a unit's action starts, OnUnitActionStart picks a
 * first skill, and a click can replace it. Either way the choice lands in selectedAction, which
 * the tap code reads to decide which positions can be aimed at.
 */
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Battle;

/// The player's side. It has the interface and the camera, and translates taps into skills. Its files: set-up and turns (this one), taps,
/// auto battle.
public partial class HumanController : PlayerController, IHudControllerInterface
{
    /// By position, for heroes without an AI of their own.
    readonly UnitAIData?[] autoBattleAI = new UnitAIData?[GameConstants.maxUnitsPerTeam];

    /// <summary>
    /// Filled in Init with the three skills that the player can choose. The passive button is left
    /// out, so OnActionSelected does not touch it.
    /// </summary>
    readonly Dictionary<SkillType, HudPlayerActionbutton> buttons = [];
    readonly PlayerCamera playerCamera;
    /// <summary>
    /// The skill that the next tap on a position uses. It outlasts the unit it was chosen for,
    /// until another choice replaces it.
    /// </summary>
    SkillType selectedAction;

    /// The intro of the battle has started and no turn has begun.
    bool battleStartCameraLaunched;

    public Hud Hud { get; }

    public event Action? OnBattleIntroAnimEnd;
    public event Action? OnTurnIntroAnimEnd;

    public HumanController(SideOfBattle side)
        : base(side)
    {
        playerCamera = new(side.Battle);
        Hud = new(side.Battle, this);
    }

    public override bool IsHuman() => true;

    public PlayerController GetController() => this;

    public override Hud GetHud() => Hud;

    public PlayerCamera GetPlayerCamera() => playerCamera;

    IEnumerable<HudPlayerActionbutton> AllButtons => buttons.Values.Append(Hud.passiveButton);

    public override void Init()
    {
        base.Init();
        CreateCamera();
        owner.Add(Hud.Build());
        AddAction(Hud.actionAButton, SkillType.ActionA);
        AddAction(Hud.actionBButton, SkillType.ActionB);
        AddAction(Hud.ultimateButton, SkillType.Ultimate);
        Hud.passiveButton.SetInteractable(false);
    }

    void AddAction(HudPlayerActionbutton button, SkillType type)
    {
        button.OnButtonClick += () => OnActionSelected(type);
        buttons[type] = button;
    }

    void CreateCamera()
    {
        owner.Add(playerCamera.Build());
        playerCamera.Init(battleSceneManager.mainCameraPlacement);
        playerCamera.OnAnimationEndEventReceived += CameraAnimationFinished;
    }

    /// <summary>
    /// The flag decides which ending counts: from the start of the battle to the first turn only
    /// that of the battle intro, afterwards only that of a turn intro. A battle intro that ends
    /// after a turn has begun raises nothing.
    /// </summary>
    void CameraAnimationFinished(StateInfo state, int tag)
    {
        if (tag == PlayerCamera.BattleIntro && battleStartCameraLaunched)
            OnBattleIntroAnimEnd?.Invoke();
        else if (tag == PlayerCamera.TurnIntro && !battleStartCameraLaunched)
            OnTurnIntroAnimEnd?.Invoke();
    }

    /// <summary>
    /// AutoTarget and autoTargetDeactivate survive; only the display of the mark is removed.
    /// ToggleAutoBattle restores or replaces the mark when auto battle is next switched on.
    /// </summary>
    public override void Restart()
    {
        Hud.passiveButton.SetInteractable(false);
        isAutoBattleRunning = false;
        unscaledTimeToWait = 0;
        tappedUnit = null;
        preventPlayerAction = false;
        foreach (var button in AllButtons)
            button.SetAutoBattleActive(false);
        Hud.DisplayAutoTargetOnUnit(null);
        Hud.Restart();
        playerCamera.Restart(battleSceneManager.mainCameraPlacement);
        foreach (var button in AllButtons)
            button.SetSkill(null);
        Hud.HideSkipButton();
        base.Restart();
    }

    public override void OnBattleStartEvent()
    {
        SetupAutoBattleAI();
        battleStartCameraLaunched = true;
        playerCamera.OnBattleStart();
    }

    public override void OnNewTurnEvent(PlayerController side)
    {
        // Cleared before the camera starts the turn intro, because CameraAnimationFinished ignores
        // the end of that intro while the flag is set.
        battleStartCameraLaunched = false;
        base.OnNewTurnEvent(side);
        if (side == this)
            playerCamera.OnPlayerTurnStart();
        else
            playerCamera.OnOpponentTurnStart();
    }

    public override void OnEndTurnEvent(PlayerController side)
    {
        if (side != this)
            return;
        Hud.SetSelectorOnUnit(null);
        HideActionButtons();
    }

    /// Shows the unit's skills on the buttons and selects the first one that can be used.
    public override void OnUnitActionStart(Unit unit)
    {
        Hud.SetSelectorOnUnit(unit);
        Hud.SetUltimateGaugeUsable(unit.CanUseUltimate());
        foreach (var button in AllButtons)
            button.SetSkill(unit.BattleLibUnit);
        // The search wraps around and checks the current position last. With 3 positions and the
        // unit at index 2 it looks at 0, 1, then 2, so the result can be this same unit if no
        // other can act.
        if (GetNextUnit(currentUnitIndex + 1).Unit is { } next)
            Hud.SwapButton.SetUnit(next);
        // The order is the priority. If no skill passes, selectedAction keeps its earlier value.
        foreach (var type in (ReadOnlySpan<SkillType>)[SkillType.ActionA, SkillType.ActionB, SkillType.Ultimate])
            if (
                unit.BattleLibUnit.CanUseSkill(type)
                && unit.SkillHasValidTarget(type)
                && (type != SkillType.Ultimate || battleLibPlayer.IsUltimateSkillReady())
            )
            {
                SelectButton(type);
                break;
            }
        // The skill is selected in auto battle too, so that ShowDueButtons has a choice to show
        // when the player takes over again.
        if (isAutoBattleRunning)
            HideActionButtons();
        else
        {
            Hud.ShowSkipButton();
            BattleSounds.Play(BattleSounds.Of("turn"));
        }
        // A press that began before this unit's turn must not count as a tap for it when the
        // finger is released.
        tappedUnit = null;
        RaiseUnitActionStart();
    }

    /// Called when the gauge has changed while a unit is waiting for a choice.
    public void RefreshUltimateButton()
    {
        if (SelectedUnit.IsAlive() && !SelectedUnit.IsActionRunning())
            Hud.ultimateButton.SetSkill(SelectedUnit.BattleLibUnit);
    }

    /// <summary>
    /// Only the types added in Init are valid; the lookup throws for others.
    /// </summary>
    public void SelectButton(SkillType type)
    {
        buttons[type].SetSelected(true);
        OnActionSelected(type);
    }

    /// <summary>
    /// Reached by a click or through SelectButton. It clears the other buttons but does not mark
    /// the chosen one, which SelectButton does beforehand.
    /// </summary>
    public void OnActionSelected(SkillType type)
    {
        selectedAction = type;
        foreach (var (other, button) in buttons)
            if (other != type)
                button.SetSelected(false);
        ShowTargets();
    }

    /// <summary>
    /// Between two actions no unit is selected. A click then only stores the skill, and the icons
    /// wait for the next unit.
    /// </summary>
    void ShowTargets()
    {
        if (!SelectedUnit.IsAlive())
            return;
        Hud.SetActionIcon(SelectedUnit, selectedAction);
        if (!isAutoBattleRunning)
            FocusTarget();
    }

    public void ShowActionButtons()
    {
        foreach (var button in AllButtons)
            button.Show();
        Hud.ShowSkipButton();
    }

    public void HideActionButtons()
    {
        foreach (var button in AllButtons)
            button.Hide();
        Hud.HideSkipButton();
    }

    /// <summary>
    /// Affects the buttons only. The selected skill stays, and a tap on a position can still use
    /// it.
    /// </summary>
    public void SetPreventSkillButtonsPress(bool prevent)
    {
        foreach (var button in AllButtons)
            button.SetPreventPress(prevent);
    }
}
