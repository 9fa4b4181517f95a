/*
 * Passes its one image, which may be null, to the shared setup through a virtual property, so a
 * subclass can supply another image.
 */
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// Shows one hero.
public class UnitViewerSimple : UnitViewerSettings
{
    public UnitViewerImage? viewer;

    public virtual UnitViewerImage? Viewer => viewer;
    public UnitData? UnitData => Viewer?.UnitData;
    public int Layer => Viewer?.GetLayer() ?? 0;

    public virtual void Init(
        UnitData data,
        PlayableUnitConfig? config,
        float shiftYRatio,
        float unitScaleModifier,
        int layer,
        bool relativeSize
    ) => InitBase(Viewer, data, config, shiftYRatio, unitScaleModifier, layer, relativeSize);

    /// <summary>
    /// The modifier is multiplied by the base scale: 0.5 gives 3.5.
    /// </summary>
    public void SetUnit(UnitData data, float scaleModifier) => Viewer?.SetUnit(data, scale * scaleModifier);
}
