/*
 * Puts an overlay on the battle that keeps a script action running until the player has pressed a
 * button or made a choice. Start locks auto battle if the record asks for it and calls
 * StartAction, where a subclass fills a HudForceActionConfig and hands it to AddHudForceAction.
 * The overlay's completion callback leads to OnActionComplete, which ends the action and undoes
 * the lock. Meanwhile Update gives up on a single button that does not turn up.
 */
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// Stops the battle until the player has done a certain action.
public abstract class BattleScriptHUDAction : BattlePreventAutoAction
{
    /// After so many seconds without the button, the battle continues.
    const float Patience = 2;

    HudForceActionConfig? hudConfig;
    float waited;
    AssetOperation<Template>? character;
    AssetOperation<Template>? textBox;
    protected HudForceAction? hudForceAction;

    public override void PreloadContent()
    {
        character ??= Load(data.forceActionData.customCharacterReference);
        textBox ??= Load(data.forceActionData.customTextBoxReference);

        static AssetOperation<Template>? Load(AssetReference? reference) =>
            reference is { IsSet: true } ? Template.Load(reference.Key) : null;
    }

    /// <summary>
    /// Null is not false, so a load that was never started, because its reference is not set,
    /// counts as done.
    /// </summary>
    public override bool IsContentPreloaded() => character?.IsDone != false && textBox?.IsDone != false;

    public override void UnloadPreloadedContent()
    {
        character?.Result?.Release();
        textBox?.Result?.Release();
        (character, textBox) = (null, null);
    }

    protected HudForceActionConfig InitHUD() => new(data.forceActionData, MakerOf(character), MakerOf(textBox));

    static Func<SceneObject>? MakerOf(AssetOperation<Template>? loaded) => loaded?.Result is { } template ? template.Create : null;

    protected abstract void StartAction();

    public override void Start()
    {
        // Running state and lock come before StartAction, so that an overlay that completes at
        // once can still end both.
        isRunning = true;
        ApplyPreventAuto();
        StartAction();
    }

    protected void AddHudForceAction(HudForceActionConfig config, Action? onComplete = null)
    {
        (hudConfig, waited) = (config, 0);
        Battle.owner.Add(hudForceAction = new(Battle));
        // Set before Init, so that no completion is missed. The subclass's own onComplete runs
        // after the shared clean-up.
        hudForceAction.onActionComplete = () =>
        {
            OnActionComplete();
            onComplete?.Invoke();
        };
        hudForceAction.Init(config);
    }

    public override void Update(float deltaTime)
    {
        // Time counts only while an overlay exists but is not displayed and its single button is
        // missing. A button that turns up pauses the count without resetting it: 1.5 seconds
        // without, some with, then 0.5 without reach the 2 of Patience.
        if (hudForceAction is not { IsDisplayed: false } overlay || !hudConfig!.isSingleActionButton || hudConfig.GetButtons() != null)
            return;
        if ((waited += deltaTime) < Patience)
            return;
        Log.Warning($"{GetType().Name}: there is no button {What} to press.");
        overlay.Close();
    }

    /// The name of the target for the log.
    protected abstract string What { get; }

    void OnActionComplete()
    {
        isRunning = false;
        if (hudForceAction is { } overlay)
        {
            hudForceAction = null;
            overlay.Destroy();
        }
        if (data.forceActionData.preventPlayerAction)
            Battle.PreventPlayerAction(true);
        RevertPreventAuto();
    }

    public override void Restart()
    {
        base.Restart();
        hudForceAction?.Close();
    }
}

/// The player must press a certain button.
public sealed class BattleScriptActionForceButton : BattleScriptHUDAction
{
    Button? button;

    protected override string What => data.buttonName;

    /// <summary>
    /// Reuses the found button while it is alive and searches the HUD by name otherwise. Null if
    /// there is no human side, no such node or no button there.
    /// </summary>
    public Button? GetButton() =>
        button = button.IsAlive() ? button : Battle.HumanController?.Hud.owner.FindDeep(data.buttonName)?.GetBelow<Button>();

    /// A hidden button cannot be pressed. For example, the swap button is hidden if there is only one unit.
    static bool IsSeen(Button button) => button.owner.Get<Appearing>() is not { IsShown: false };

    protected override void StartAction()
    {
        var config = InitHUD();
        // Evaluated at each request, so a button that appears later is found. Null for a missing
        // or hidden one lets the count in Update run; a button without Appearing counts as
        // visible.
        config.buttons = () => GetButton() is { } found && IsSeen(found) ? [found] : null;
        AddHudForceAction(config);
    }
}

/// The player must make a choice: whose ultimate is used automatically, which enemy all heroes attack, or a target for a skill.
public sealed class BattleScriptActionForceAction : BattleScriptHUDAction
{
    const string autoUltimateTag = "Hud_AutoUltimate_Hero";

    protected override string What => data.forceActionType.ToString();

    protected override void StartAction()
    {
        var config = InitHUD();
        switch (data.forceActionType)
        {
            case BattleScriptActionForceActionType.SelectAutoUltimate:
                config.buttons = AutoUltimateButtons;
                AddHudForceAction(config);
                break;
            case BattleScriptActionForceActionType.SelectAutoTarget:
                SelectAutoTarget(config);
                break;
            default:
                SelectManualTarget(config);
                break;
        }
    }

    /// <summary>
    /// Null instead of an empty list, because Update takes only null for a missing button.
    /// </summary>
    static List<Button>? AutoUltimateButtons()
    {
        var found = World.FindTagged(autoUltimateTag).Select(o => o.Get<Button>()).OfType<Button>().ToList();
        return found.Count > 0 ? found : null;
    }

    void SelectAutoTarget(HudForceActionConfig config)
    {
        // Only auto battle has marked enemies, and its button stays locked until another one is marked.
        if (Battle.HumanController is { } human && !human.IsAutoBattleRunning())
            human.Hud.OnAutoBattleButton();
        // Read after auto battle has been requested. The choice is valid once a target is marked
        // that differs from this one; if none was marked, any target will do.
        var starting = Battle.GetAutoTarget();
        (config.isSingleActionButton, config.blockRaycast) = (false, false);
        config.validated = () => Battle.GetAutoTarget() is { } target && target != starting;
        Battle.SetPreventAutoButtonPress(true);
        AddHudForceAction(config, () => Battle.SetPreventAutoButtonPress(false));
        if (starting?.owner.Children.FirstOrDefault() is not { } unit)
            return;
        Battle.TryRemovingTutorialArrow(unit.name);
        Battle.BlacklistArrow(unit.name);
    }

    void SelectManualTarget(HudForceActionConfig config)
    {
        (config.isSingleActionButton, config.blockRaycast) = (false, false);
        // Done as soon as the current unit acts. As isSingleActionButton is false, Update sets no
        // time limit; the buttons changed here stay so until the callback below resets them.
        config.validated = Battle.IsCurrentUnitActionRunning;
        Battle.SetPreventAutoButtonPress(true);
        Battle.TemporarySkipButtonHidden(false);
        Battle.SetPreventSkillButtonsPress(true);
        AddHudForceAction(config, () =>
        {
            Battle.SetPreventAutoButtonPress(false);
            Battle.TemporaryResetSkipButton();
            Battle.SetPreventSkillButtonsPress(false);
        });
    }
}
