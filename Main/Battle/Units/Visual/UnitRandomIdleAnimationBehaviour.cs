/*
 * Uses the "Idles" parameter to start variants from the idle loop: it rolls once per finished loop
 * while the unit stands still, and UnitAnimator's transitions react to the value.
 */
using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// Varies the idle animation, so that units do not move in step, and plays a variant now and then.
public sealed class UnitRandomIdleAnimationBehaviour : StateBehaviour
{
    // Values of the parameter "Idles".
    public const float Normal = 0;
    public const float Variant = 0.5f;
    public const float Ready = 1;
    const float variantChance = 0.2f;

    float previousNormalizedTime;

    public override void OnEnter(Animator animator, StateInfo state)
    {
        previousNormalizedTime = 0;
        if (animator.GetFloat("Speed") <= 0.1f)
            animator.normalizedTime = Dice.Any.Share();
    }

    public override void OnUpdate(Animator animator, StateInfo state)
    {
        var (before, now) = (previousNormalizedTime, state.normalizedTime);
        previousNormalizedTime = now;
        // Going from 0.95 to 1.02 crosses a whole number and counts as a finished loop, as does a
        // time that jumps back.
        if (MathF.Floor(now) == MathF.Floor(before) && now >= before || animator.GetFloat("Speed") != 0)
            return;
        var idle = animator.GetFloat("Idles");
        if (idle == Variant)
            animator.SetFloat("Idles", Normal);
        else if (idle == Normal && Dice.Any.Share() >= 1 - variantChance)
            animator.SetFloat("Idles", Variant);
    }

    public override void OnExit(Animator animator, StateInfo state)
    {
        // Without this reset, the unit would return from the variant to Idle and start the variant
        // again at once.
        if (animator.GetFloat("Idles") == Variant)
            animator.SetFloat("Idles", Normal);
    }
}
