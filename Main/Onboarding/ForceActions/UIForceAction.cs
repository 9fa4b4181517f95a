/*
 * Runs one forced action from its start to its completion. Init stores the config, and
 * CheckForDisplay then runs after each animation step: it waits out the delay, creates the layer,
 * looks for the target and lights it up, or gives up when the target stays away. A press, a server
 * answer, a fulfilled condition or lost patience all lead to Close, which tidies up and reports
 * completion once. The target may change or vanish at any time, so the lit state is rebuilt from
 * what GetButton returns.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Onboarding;

/// The target of a forced action, and whether it is done.
public interface IActionStepData
{
    /// Null while it does not exist.
    Button? GetButton();
    /// <summary>
    /// Actions of several presses ask this on each check and end when it is true. Actions of one
    /// press ask it only while the target is missing, to shorten the wait.
    /// </summary>
    bool ForceActionValidated();
}

public sealed class UIForceActionConfig(GuideData guide, IActionStepData stepData)
    : ForceActionConfig(guide, MakerOf(guide.customCharacterReference), MakerOf(guide.customTextBoxReference))
{
    public readonly GuideData guide = guide;
    public readonly IActionStepData stepData = stepData;

    /// The action ends only when the server has answered this call.
    public bool needAConnectionCallback;
    /// <summary>
    /// Compared only if needAConnectionCallback is set. That flag must be set before Init, which
    /// subscribes according to it.
    /// </summary>
    public ApiEndpoint apiEndPointConnection;

    /// A tap anywhere counts.
    public bool clickAnywhere;

    /// <summary>
    /// Null both when no template is set and when its key is not found.
    /// </summary>
    static Func<SceneObject>? MakerOf(AssetReference? template) =>
        template is { IsSet: true }
            ? Template.Find(template.Key) is { } found
                ? found.Create
                : null
            : null;
}

/// Leads the player to one action: everything but the target is dark and cannot be pressed.
public sealed class UIForceAction : Component
{
    /// Seconds to wait for a missing target before the action is given up.
    const float patience = 10;

    /// <summary>
    /// Also called when the action is given up, but not when the component is destroyed first.
    /// </summary>
    public Action? onActionComplete;

    /// Above the dark layer, and below the hand.
    readonly Spotlight spotlight = new(PointingHand.Order - 1);
    /// <summary>
    /// Null before Init and after Close; the checks and handlers do nothing then.
    /// </summary>
    UIForceActionConfig? uiConfig;
    FtueForceActionLayer? forceActionLayer;
    /// <summary>
    /// The button that is lit now and may carry the click listener. PutOut must run before it is
    /// replaced.
    /// </summary>
    Button? targetButton;
    float elapsedSeconds;
    float secondsWithoutTarget;
    bool isEverythingLit;

    public void Init(UIForceActionConfig config)
    {
        uiConfig = config;
        if (config.needAConnectionCallback)
            NetworkHelper.instance.OnConnectionCallback += OnCallBackReceive;
        // Without a delay the layer can block presses at once, not only after the next animation
        // step.
        if (config.guide.displayDelayInSeconds == 0)
            CheckForDisplay(true);
    }

    protected override void OnAfterAnimation() => CheckForDisplay(false);

    void CheckForDisplay(bool fromStart)
    {
        if (uiConfig is not { } config || MenuManager.instance is not { } menus || SceneFieldManager.instance.IsFadingInOrActive)
            return;
        // Time during a fade does not count, because the check above returns first. With a delay
        // of 1 and steps of 0.25, three checks return and the fourth goes on.
        if (config.guide.displayDelayInSeconds is > 0 and var delay && (elapsedSeconds += Clock.Step) < delay)
            return;
        // Error messages come first.
        if (Navigation.ActivePopup is GenericErrorPopup)
        {
            // The config is kept, so the layer and the target come back once the error is closed.
            RemoveLayer();
            return;
        }
        // Asked before anything is shown, so a level that is already reached ends the action
        // without lighting a button.
        if (!config.isSingleActionButton && config.stepData.ForceActionValidated())
        {
            Close();
            return;
        }
        // Needed before the target is known: it blocks presses meanwhile and owns the button for a
        // press anywhere.
        if (!forceActionLayer.IsAlive())
            forceActionLayer = menus.DisplayForceActionLayer();
        var button = config.clickAnywhere ? forceActionLayer.clickAnywhereButton.Need<Button>() : config.stepData.GetButton();
        if (button != null)
        {
            Display(config, button);
            return;
        }
        // The target may have disappeared again.
        if (targetButton != null)
            RemoveLayer();
        var isDone = config.isSingleActionButton && config.stepData.ForceActionValidated();
        // The time without a target stands still while the screen may yet change, but it is not
        // reset.
        if (!isDone && IsMoreToCome)
            return;
        // Only frames count, not the first try from Init. A target that may be skipped is given up
        // after 1 second, others after 10.
        secondsWithoutTarget += fromStart ? 0 : Clock.Step;
        if (secondsWithoutTarget < (isDone ? 1 : patience))
            return;
        if (!isDone)
            Log.Warning($"{config.stepData} is not on this screen ({Navigation.CurrentMenu?.GetType().Name}): the player goes on without");
        // Completes the action as if it were done, so a missing button cannot hold the player up
        // forever.
        Close();
    }

    /// Whether the target may still appear, because the screen is changing or a popup is open.
    static bool IsMoreToCome =>
        SceneFieldManager.IsMenuWaitingToBeReadyAndActionUnlocked()
        || Navigation.IsPopupActive
        || PopupManager.IsDialogRunning
        || !NetworkHelper.instance.IsIdle;

    void Display(UIForceActionConfig config, Button button)
    {
        secondsWithoutTarget = 0;
        if (button != targetButton)
        {
            LightUp(config, button);
            return;
        }
        // The other highlighted parts follow one frame later.
        if (!isEverythingLit)
            foreach (var part in config.guide.additionnalHighlights.Select(World.Find).OfType<SceneObject>())
                spotlight.Lift(part, forceActionLayer!.myCanvas.sortingLayer);
        // Set even if a part was not found; missing parts are not sought again until another
        // target is lit.
        isEverythingLit = true;
    }

    void LightUp(UIForceActionConfig config, Button button)
    {
        // Must be read before PutOut clears the target. When the hand moves between two living
        // buttons, the layer is not set up again.
        var isFirst = !targetButton.IsAlive();
        PutOut();
        targetButton = button;
        var layer = forceActionLayer!;
        // The layer must have its sorting first, because the spotlight lifts the target relative
        // to it.
        layer.SetForceActionOverrideSorting(LayerAbove(config.clickAnywhere ? null : button.owner));
        if (isFirst)
            layer.InitWithUIConfig(config);
        if (!config.clickAnywhere)
            spotlight.Lift(button.owner, layer.myCanvas.sortingLayer);
        if (config.isSingleActionButton)
            button.onClick.Add(OnTargetButtonClick);
        layer.PointTo(button.owner, config);
    }

    /// Popups and the header are drawn above screens, so their parts need a higher layer.
    static SortingLayer LayerAbove(SceneObject? target)
    {
        if (target == null)
            return Navigation.IsPopupActive ? SortingLayer.AboveAll : SortingLayer.AboveDefault;
        // Climbs to the nearest canvas that sorts for itself, or to the outermost one, as that
        // decides where the target is drawn.
        var canvas = Canvas.Above(target);
        while (canvas is { overrideSorting: false, Outer: { } outer })
            canvas = outer;
        return canvas is { sortingLayer: > SortingLayer.Default } ? SortingLayer.AboveAll : SortingLayer.AboveDefault;
    }

    /// <summary>
    /// When a server answer is awaited, the press alone does not end the action; OnCallBackReceive
    /// does.
    /// </summary>
    void OnTargetButtonClick()
    {
        if (uiConfig?.needAConnectionCallback == false)
            Close();
    }

    void OnCallBackReceive(ApiEndpoint endpoint)
    {
        if (endpoint == uiConfig?.apiEndPointConnection)
            Close();
    }

    /// <summary>
    /// Also runs when nothing is lit yet, such as before the first target.
    /// </summary>
    void PutOut()
    {
        if (targetButton.IsAlive())
            targetButton.onClick.Remove(OnTargetButtonClick);
        spotlight.PutBack();
        (targetButton, isEverythingLit) = (null, false);
    }

    void RemoveLayer()
    {
        // Comes before the layer is destroyed, since the lit button may belong to the layer.
        PutOut();
        if (forceActionLayer.IsAlive())
            forceActionLayer.owner.DestroyNow();
        forceActionLayer = null;
    }

    public void Close()
    {
        if (uiConfig is not { } config)
            return;
        // Cleared first, so that a second call, for instance when the completion callback destroys
        // this component, returns at once.
        uiConfig = null;
        if (config.needAConnectionCallback)
            NetworkHelper.instance.OnConnectionCallback -= OnCallBackReceive;
        RemoveLayer();
        // Called last, when the layer and the subscription are gone, so the listener can start
        // another action.
        onActionComplete?.Invoke();
    }

    protected override void OnDestroy()
    {
        // Dropped before Close, which then only cleans up: being destroyed does not count as
        // completing the action.
        onActionComplete = null;
        Close();
    }
}
