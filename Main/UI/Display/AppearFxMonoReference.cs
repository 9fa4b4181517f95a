/*
 * Creates an effect under its own object and ties their lifetimes together. When the effect ends
 * or cannot be created, the object is destroyed too, and OnDestroy then releases the asset.
 */
using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.UI;

/// Shows an effect from the cache, optionally scaled to its parent.
public sealed class AppearFxMonoReference : Component
{
    ComponentReference<Component>? fxToDisplay;

    public void Init(ComponentReference<Component> fx, bool fitScaleWithParent)
    {
        fxToDisplay = fx;
        AddressableAssetManager.instance.InstantiateUnlockAssetSync(fx, owner, effect =>
        {
            if (effect == null)
                owner.Destroy();
            else if (!this.IsAlive())
                effect.owner.Destroy();
            else
            {
                // Scales each axis on its own: a parent of 300 by 200 and an effect of 100 by 100
                // give 3 and 2. An effect without a positive size keeps its scale, which avoids a
                // division by zero.
                if (fitScaleWithParent && owner.Parent?.rect is { } around && effect.owner.rect is { Size: { X: > 0, Y: > 0 } size })
                    effect.owner.localScale = around.Size / size;
                StartRoutine(GoWith(effect.owner));
            }
        });
    }

    IEnumerator GoWith(SceneObject effect)
    {
        while (effect.IsAlive())
            yield return null;
        owner.Destroy();
    }

    protected override void OnDestroy()
    {
        if (fxToDisplay != null)
            AddressableAssetManager.instance.ReleaseUnlockAsset(fxToDisplay);
    }
}
