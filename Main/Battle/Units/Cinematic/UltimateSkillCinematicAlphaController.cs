using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// Hides scenery in front of the units during ultimates, such as grass, fireflies and snow.
public sealed class UltimateSkillCinematicAlphaController(UltimateSkillCinematicController? cinematic) : Component
{
    protected override void OnAfterAnimation() => owner.Get<SceneryLayer>()!.alpha = 1 - (cinematic?.Darkness ?? 0);
}
