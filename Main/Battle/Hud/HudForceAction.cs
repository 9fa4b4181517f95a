using Tarnwick.Engine;
using Tarnwick.Main.Onboarding;
using Tarnwick.Main.Story;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// What a script of a battle waits for: a press on one of some buttons, or anything that it can check.
public sealed class HudForceActionConfig(
    BattleScriptForceActionConfig config,
    Func<SceneObject>? charaTemplate,
    Func<SceneObject>? textTemplate
) : ForceActionConfig(config, charaTemplate, textTemplate)
{
    /// Off, every touch still reaches the battle.
    public bool blockRaycast = true;

    /// The script answers both. Buttons may come into being later.
    public Func<List<Button>?>? buttons;
    public Func<bool>? validated;

    public List<Button>? GetButtons() => buttons?.Invoke();

    public bool ForceActionValidated() => validated?.Invoke() == true;
}

/// Stops the flow of a battle until the player has done one thing. The buttons for it are lifted above a veil over everything else.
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
        // The player has done it long ago.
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
            // What is lit besides follows one frame later: it may only have come with the layer.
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
        if (targetButtons is [var first, ..])
            forceActionLayer?.PointTo(first.owner);
    }

    public void Close()
    {
        if (hudConfig == null)
            return;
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
        // Who is to be touched must be seen: the words keep to the gap between the guide and the skills.
        if (!config.blockRaycast && owner.GetBelow<SpeechBubble>() is { } bubble)
            (bubble.height, bubble.widest) = (16, 380);
    }

    public static SceneObject Create() =>
        new(
            "ForceAction",
            RectTransform.Fill(),
            new HudForceActionLayer { defaultCharacterPrefab = Guide.Create, defaultTextBoxPrefab = SpeechBubble.Create }
        )
        {
            Mask(),
        };
}
