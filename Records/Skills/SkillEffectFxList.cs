namespace Tarnwick.Records;

/// The visual effects on the unit that carries the effect.
[Short(nameof(fxList))]
public sealed class SkillEffectFxList
{
    public List<SkillEffectFxWithTarget> fxList = [];

    public void PreloadFx() => fxList.ForEach(f => f.PreloadFx());

    public void UnloadFx() => fxList.ForEach(f => f.UnloadFx());

    public bool isFXPreloaded() => fxList.TrueForAll(f => f.isPreloaded);
}
