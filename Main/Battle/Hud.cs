using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// Everything that lies over the battlefield.
public partial class Hud : Component
{
    public virtual void AddUltimateSkillEnergy(float energy, Unit? unit) { }

    public virtual void RefreshUltimateSkillEnergy() { }
}
