/*
 * Plays the parts before and after an action, each as one clip started by a trigger. Table builds
 * a configuration per skill type, and the two subclasses pick theirs by the unit's current skill
 * type. OnEnter sets the trigger and subscribes to the figure's events; an end event, or an update
 * showing the expected clip as played through, clears the flag, and the next Update finishes the
 * state.
 */
using BattleLib;
using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

abstract class UnitStatePlayTriggeredAnimation : UnitState<UnitStateParameters>
{
    /// A clip with the trigger that starts it and the state in which it plays.
    protected sealed record AnimationConfig(string name, string trigger, int stateHash);

    /// Uses the default names, such as "Action B Prepare" in the group of the action.
    protected static Dictionary<SkillType, AnimationConfig> Table(
        string part,
        string attack,
        string support,
        string ultimate,
        SkillType attacks
    )
    {
        // The hash is taken from the full path, such as "Base Layer.Full
        // Action.PrepareAction.Action B Prepare", so these texts must match the animator's groups
        // and clips exactly.
        var group = $"Base Layer.Full Action.{part}Action.";
        var all = new Dictionary<SkillType, AnimationConfig>();
        foreach (var (type, action) in UnitStateAction.Clips)
        {
            var clip = $"{action} {part}";
            // The ultimate is tested first, because a mask such as ~SkillType.ActionB includes it
            // too.
            all[type] = new(
                clip,
                type == SkillType.Ultimate ? ultimate
                    : (attacks & type) != 0 ? attack
                    : support,
                Animator.Hash(group + clip)
            );
        }
        return all;
    }

    UnitAnimationEventListener? listener;
    bool animationRunning;

    protected abstract AnimationConfig? Config { get; }

    public override void OnEnter()
    {
        base.OnEnter();
        // Without a configuration for the skill type, the first Update finishes the state.
        animationRunning = Config != null;
        listener = unit.currentUnitVisual?.unitAnimationEventListener;
        if (Config == null || listener == null)
            return;
        unit.currentUnitVisual?.animator.SetTrigger(Config.trigger);
        listener.OnAnimationEndEventReceived += OnAnimationEnd;
        listener.OnAnimationUpdateEventReceived += OnAnimationUpdate;
    }

    void OnAnimationEnd(StateInfo state) => animationRunning = false;

    void OnAnimationUpdate(StateInfo state)
    {
        // Updates can also report other states, such as the one before the trigger took effect, so
        // the hash must match before the time counts.
        if (state.fullPathHash == Config!.stateHash && state.normalizedTime >= 1)
            animationRunning = false;
    }

    public override void Update()
    {
        if (!animationRunning)
            FinishState();
    }

    public override void OnExit()
    {
        // The listener is the one kept from OnEnter, so the handlers leave the right object even
        // if the unit has changed its figure since.
        if (listener != null)
        {
            listener.OnAnimationEndEventReceived -= OnAnimationEnd;
            listener.OnAnimationUpdateEventReceived -= OnAnimationUpdate;
        }
        base.OnExit();
    }
}

/// The part before an action.
sealed class UnitStatePrepareAction : UnitStatePlayTriggeredAnimation
{
    /// <summary>
    /// The mask covers all types but ActionB, so ActionB alone uses the support trigger.
    /// </summary>
    static readonly Dictionary<SkillType, AnimationConfig> animationConfigs = Table(
        "Prepare",
        "PrepareAttack",
        "PrepareSupport",
        "Ultimate Prepare",
        ~SkillType.ActionB
    );

    protected override AnimationConfig? Config => animationConfigs.GetValueOrDefault(unit.getSkillType());

    public override void OnEnter()
    {
        base.OnEnter();
        var clip = unit.UnitCustomActionAnimation is not Records.UnitCustomAnimation.None and var custom
            ? UnitVisualConfig.GetCustomAnimationName(custom)
            : Config?.name ?? "";
        // The clip plays the sound itself if it has an event for it. A missing figure, clip or
        // event gives a value other than true, and the sound starts here.
        if (
            unit.currentUnitVisual?.animator.Clip(clip)?.events.Any(e => e.name == UnitAnimationEventListener.PrepareSoundFunctionName)
            != true
        )
            unit.PlayPrepareSound();
    }
}

/// The part after an action.
sealed class UnitStateFinishAction : UnitStatePlayTriggeredAnimation
{
    /// <summary>
    /// Only ActionA and Counter use the attack trigger; the ultimate has its own, and the rest use
    /// the support trigger.
    /// </summary>
    static readonly Dictionary<SkillType, AnimationConfig> animationConfigs = Table(
        "Finish",
        "FinishAttack",
        "FinishSupport",
        "FinishUltimate",
        SkillType.ActionA | SkillType.Counter
    );

    protected override AnimationConfig? Config => animationConfigs.GetValueOrDefault(unit.getSkillType());

    public override void OnEnter()
    {
        base.OnEnter();
        // Set in addition to the trigger from the base class, and skipped if there is no part to
        // play.
        if (Config != null)
            unit.currentUnitVisual?.animator.SetTrigger("StartActionStep");
    }
}
