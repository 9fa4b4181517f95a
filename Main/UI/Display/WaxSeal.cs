using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.UI;

/// The mark on collected rewards.
public sealed class WaxSeal : Component
{
    /// Shows the seal with an animation.
    public void Fall()
    {
        owner.Active = true;
        SoundAssets.Play("seal");
        new Tween(this, 1.6f, 1, 0.25f, size => owner.localScale = new(size)) { ease = Ease.InCubic, unscaled = true };
    }

    public static SceneObject Create(RectTransform rect, out WaxSeal seal) => Skin.Art("wax-seal", rect, seal = new());
}
