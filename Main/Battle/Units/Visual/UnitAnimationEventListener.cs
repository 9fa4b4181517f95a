/*
 * Turns two kinds of signals from one animator into events for the rest of the battle code. Named
 * clip events pass through OnClipEvent and become a trigger type with a weight, while state
 * behaviours report start, update and end. The subscriptions are made in OnCreate, which needs the
 * animator and its behaviours to exist by then.
 */
using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// <summary>
/// The order matters: OnClipEvent passes on the weight only for values up to HEAL, so a new
/// weighted type must stand before it.
/// </summary>
public enum UnitAnimationEventTriggerType
{
    ATTACK_NORMAL,
    ATTACK_STRONG,
    HEAL,
    PLAY_FX,
    ACTION_SFX,
    PREPARE_SFX,
}

/// Forwards the events of a unit's clips and animation states: hits, effects, sounds, and the ends of states.
public sealed class UnitAnimationEventListener : Component
{
    public const string DamageTriggerFunctionName = "hit_low";
    public const string BigDamageTriggerFunctionName = "hit_high";
    public const string HealTriggerFunctionName = "heal";
    public const string FxTriggerFunctionName = "skill_fx";
    public const string ActionSoundFunctionName = "action_sfx";
    public const string PrepareSoundFunctionName = "prepare_sfx";

    public required Animator animator;

    /// With the weight of the event in the clip.
    public event Action<UnitAnimationEventTriggerType, float>? OnTriggerEventReceived;

    // Raised only by states with an <see cref="AnimationStateBehaviour"/>.
    public event Action<StateInfo>? OnAnimationStartEventReceived;
    public event Action<StateInfo>? OnAnimationUpdateEventReceived;
    public event Action<StateInfo>? OnAnimationEndEventReceived;

    protected override void OnCreate()
    {
        animator.Event += OnClipEvent;
        foreach (var state in animator.Behaviours<AnimationStateBehaviour>())
        {
            // The lambda reads the event when it runs, so handlers added after OnCreate are called
            // too. The behaviour's tag is dropped.
            state.OnStateEnterCallback += (info, _) => OnAnimationStartEventReceived?.Invoke(info);
            state.OnStateUpdateCallback += (info, _) => OnAnimationUpdateEventReceived?.Invoke(info);
            state.OnStateExitCallback += (info, _) => OnAnimationEndEventReceived?.Invoke(info);
        }
    }

    void OnClipEvent(ClipEvent e)
    {
        UnitAnimationEventTriggerType? kind = e.name switch
        {
            DamageTriggerFunctionName => UnitAnimationEventTriggerType.ATTACK_NORMAL,
            BigDamageTriggerFunctionName => UnitAnimationEventTriggerType.ATTACK_STRONG,
            HealTriggerFunctionName => UnitAnimationEventTriggerType.HEAL,
            FxTriggerFunctionName => UnitAnimationEventTriggerType.PLAY_FX,
            ActionSoundFunctionName => UnitAnimationEventTriggerType.ACTION_SFX,
            PrepareSoundFunctionName => UnitAnimationEventTriggerType.PREPARE_SFX,
            _ => null,
        };
        // "hit_high" with weight 0.4 arrives as ATTACK_STRONG and 0.4, "skill_fx" as PLAY_FX and
        // 0. Unknown names give null and raise nothing.
        if (kind is { } known)
            OnTriggerEventReceived?.Invoke(known, known <= UnitAnimationEventTriggerType.HEAL ? e.weight : 0);
    }
}
