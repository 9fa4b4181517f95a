using Tarnwick.Engine;
using Tarnwick.Main.Story;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// What a script waits for: a press on one of these buttons, or any other condition.
public sealed class HudForceActionConfig(
    BattleScriptForceActionConfig config,
    Func<SceneObject>? charaTemplate,
    Func<SceneObject>? textTemplate
) : ForceActionConfig(config, charaTemplate, textTemplate)
{
    /// If false, the battle still gets all touches.
    public bool blockRaycast = true;

    /// Both are set by the script. The buttons may not exist yet.
    public Func<List<Button>?>? buttons;
    public Func<bool>? validated;

    public List<Button>? GetButtons() => buttons?.Invoke();

    public bool ForceActionValidated() => validated?.Invoke() == true;
}

/// Stops the battle until the player has done one action. A dark cover hides everything except the buttons for it.
public sealed class HudForceAction(BattleRunner battle) : Component
{
    public Action? onActionComplete;

    HudForceActionConfig? hudConfig;
    HudForceActionLayer? forceActionLayer;
    List<Button>? targetButtons;
    readonly Spotlight spotlight = new(1);
    float elapsedSeconds;
    bool isEverythingLit;

    public bool IsDisplayed { get; private set; }

    public void Init(HudForceActionConfig config)
    {
        hudConfig = config;
        IsDisplayed = false;
        isEverythingLit = false;
        elapsedSeconds = 0;
        // The condition is already met.
        if (battle is BattleReplayRunner)
            Close();
    }

    protected override void OnAfterAnimation()
    {
        if (hudConfig is not { } config)
            return;
        if (config.data.displayDelayInSeconds is > 0 and var delay && (elapsedSeconds += Clock.Step) < delay)
            return;
        if (!config.isSingleActionButton && config.ForceActionValidated())
        {
            Close();
            return;
        }
        if (!IsDisplayed)
            targetButtons = config.GetButtons();
        if (targetButtons == null && config.isSingleActionButton)
            return;
        targetButtons ??= [];
        Display(config);
    }

    void Display(HudForceActionConfig config)
    {
        if (IsDisplayed)
        {
            // Other highlighted objects follow a frame later, because they may have been created with this layer.
            if (!isEverythingLit)
                foreach (var part in config.data.additionnalHighlights.Select(World.Find).OfType<SceneObject>())
                    spotlight.Lift(part, SortingLayer.AboveAll);
            isEverythingLit = true;
            return;
        }
        IsDisplayed = true;
        if (config.isSingleActionButton)
            foreach (var button in targetButtons!)
                button.onClick.Add(Close);
        forceActionLayer = battle.DisplayForceActionlayer();
        forceActionLayer?.InitWithHudConfig(config);
        foreach (var button in targetButtons!)
            spotlight.Lift(button.owner, SortingLayer.AboveAll);
        // The guide stands in front of the gauge.
        HideGauge(config.data.showCharacter && !config.data.additionnalHighlights.Contains(nameof(HudPart.UltimateGauge)));
        if (targetButtons is [var first, ..])
            forceActionLayer?.StandOpposite(first.owner);
    }

    void HideGauge(bool hidden) => battle.HumanController?.Hud.ultimateSkillBar.Hide(hidden);

    public void Close()
    {
        if (hudConfig == null)
            return;
        HideGauge(false);
        foreach (var button in targetButtons ?? [])
            button.onClick.Remove(Close);
        spotlight.PutBack();
        if (forceActionLayer.IsAlive())
            forceActionLayer.owner.DestroyNow();
        hudConfig = null;
        targetButtons = null;
        forceActionLayer = null;
        IsDisplayed = false;
        onActionComplete?.Invoke();
    }

    protected override void OnDestroy()
    {
        onActionComplete = null;
        Close();
    }
}

public sealed class HudForceActionLayer : ForceActionLayerBase
{
    public void InitWithHudConfig(HudForceActionConfig config)
    {
        Init(config);
        SetNoMaskVisible(config.blockRaycast);
        // The text stays between the guide and the skills, so that it does not cover the target.
        if (!config.blockRaycast && owner.GetBelow<SpeechBubble>() is { } bubble)
            (bubble.height, bubble.widest) = (16, 380);
    }

    /// In the safe area, the guide stands beside the ultimate gauge instead of behind it.
    public static SceneObject Create()
    {
        var besideGauge = new SceneObject("SafeArea", RectTransform.Fill(500));
        return new("ForceAction", RectTransform.Fill(), new HudForceActionLayer { safeArea = besideGauge }) { Mask(), besideGauge };
    }
}
