using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// What stands between the viewer and the fighters makes room while an ultimate has the stage: grass, fireflies, snow.
public sealed class UltimateSkillCinematicAlphaController(UltimateSkillCinematicController? cinematic) : Component
{
    protected override void OnAfterAnimation() => owner.Get<SceneryLayer>()!.alpha = 1 - (cinematic?.Darkness ?? 0);
}
