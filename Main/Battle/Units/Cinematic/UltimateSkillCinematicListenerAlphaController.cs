/*
 * Fades the skeleton on its own object out when the cinematic of an ultimate starts, and back in
 * when the end animation starts. The listener calls only set the duration, the elapsed time and
 * the direction; `OnFrame` turns these into `alpha` and stops itself by setting `animTime` to 0.
 * `OnUltimateSkillCinematicEnd` cuts a running fade short and restores full alpha at once.
 */
using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// Scenery that would stand in front of an ultimate: it fades with the light and comes back with it.
public sealed class UltimateSkillCinematicListenerAlphaController : Component, IUltimateSkillCinematicListener
{
    public float alpha = 1;
    float animTime,
        currentTime;
    bool reverseAnim;

    protected override void OnStart() => World.First<UltimateSkillCinematicController>()?.AddUltimateSkillCinematicListener(this);

    public void OnUltimateSkillCinematicStart(float fadeAnimDuration) =>
        (animTime, currentTime, reverseAnim) = (fadeAnimDuration, 0, false);

    public void OnUltimateSkillCinematicEndAnimationStart(float fadeAnimDuration) =>
        (animTime, currentTime, reverseAnim) = (fadeAnimDuration, 0, true);

    public void OnUltimateSkillCinematicEnd()
    {
        (alpha, animTime) = (1, 0);
        Apply();
    }

    protected override void OnFrame()
    {
        if (animTime <= 0)
            return;
        currentTime += Clock.FixedStep;
        var share = Math.Clamp(currentTime / animTime, 0, 1);
        // A quarter of the way through, alpha is 0.75 while fading out and 0.25 while coming back.
        alpha = reverseAnim ? share : 1 - share;
        if (share >= 1)
            animTime = 0;
        Apply();
    }

    void Apply() => owner.Get<ISkeletonView>()?.Skeleton?.SetAlpha(alpha);
}
