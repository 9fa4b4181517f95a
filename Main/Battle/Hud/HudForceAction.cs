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
)
    : ForceActionConfig(
        config.displayDelayInSeconds,
        config.additionnalHighlights,
        config.showCharacter,
        config.showTextBox,
        config.text,
        config.safeArea
    )
{
    public readonly Func<SceneObject>? charaTemplate = charaTemplate,
        textTemplate = textTemplate;

    /// Off, only the condition ends the wait.
    public bool isSingleActionButton = true;

    /// Off, every touch still reaches the battle.
    public bool blockRaycast = true;

    /// The script answers both. Buttons may come into being later.
    public Func<List<Button>?>? buttons;
    public Func<bool>? validated;

    public List<Button>? GetButtons() => buttons?.Invoke();

    public bool ForceActionValidated() => validated?.Invoke() == true;
}

/// Stops the flow of a battle until the player has done one thing. The buttons for it are lifted above a veil over everything else.
public sealed class HudForceAction : Component
{
    public Action? onActionComplete;

    HudForceActionConfig? hudConfig;
    HudForceActionLayer? forceActionLayer;
    List<Button>? targetButtons;
    List<Canvas>? highlightList;
    readonly List<Canvas> buttonCanvasList = [];
    readonly List<(Canvas Canvas, bool Overrides, SortingLayer Layer, int Order)> savedCanvas = [];
    float elapsedSeconds;

    public bool IsDisplayed { get; private set; }

    public void Init(HudForceActionConfig config) => (hudConfig, IsDisplayed, elapsedSeconds) = (config, false, 0);

    protected override void OnAfterAnimation()
    {
        if (hudConfig is not { } config)
            return;
        if (config.delaySeconds > 0 && (elapsedSeconds += Clock.Step) < config.delaySeconds)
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
            highlightList ??= [.. config.additionnalHighlights.Select(World.Find).OfType<SceneObject>().Select(Lift)];
            return;
        }
        IsDisplayed = true;
        if (config.isSingleActionButton)
            foreach (var button in targetButtons!)
                button.onClick.Add(Close);
        forceActionLayer = BattleRunner.GetInstance()?.DisplayForceActionlayer();
        forceActionLayer?.InitWithHudConfig(config);
        foreach (var button in targetButtons!)
            if (button.Get<Canvas>() is { } own)
            {
                savedCanvas.Add((own, own.overrideSorting, own.sortingLayer, own.sortingOrder));
                Raise(own);
            }
            else
                buttonCanvasList.Add(Lift(button.owner));
        if (targetButtons is [var first, ..])
            forceActionLayer?.PointTo(first.owner);
    }

    static Canvas Lift(SceneObject o)
    {
        var canvas = new Canvas();
        Raise(canvas);
        o.Add(canvas);
        return canvas;
    }

    static void Raise(Canvas canvas) =>
        (canvas.overrideSorting, canvas.sortingLayer, canvas.sortingOrder) = (true, SortingLayer.AboveAll, 1);

    public void Close()
    {
        if (hudConfig == null)
            return;
        foreach (var button in targetButtons ?? [])
            button.onClick.Remove(Close);
        foreach (var canvas in buttonCanvasList.Concat(highlightList ?? []))
            if (canvas.IsAlive())
                canvas.Destroy();
        foreach (var (canvas, overrides, layer, order) in savedCanvas)
            (canvas.overrideSorting, canvas.sortingLayer, canvas.sortingOrder) = (overrides, layer, order);
        buttonCanvasList.Clear();
        savedCanvas.Clear();
        if (forceActionLayer.IsAlive())
            forceActionLayer.owner.DestroyNow();
        (hudConfig, targetButtons, highlightList, forceActionLayer, IsDisplayed) = (null, null, null, null, false);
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
        var container = GetContainer(config.safeArea);
        container.Add(character = (config.charaTemplate ?? defaultCharacterPrefab)());
        container.Add(textBox = (config.textTemplate ?? defaultTextBoxPrefab)());
        if (textBox.GetBelow<Label>() is { } label)
            LoadText(label);
        arrow?.SetActive(false);
        Init(config);
        SetNoMaskVisible(config.blockRaycast);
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
