namespace Tarnwick.Records;

/// The visual effects of a skill. Written as "target fx/slash", "launcher fx/glow".
[Short(nameof(skillFxList))]
public sealed class SkillFxData
{
    public List<SkillFxWithTarget> skillFxList = [];

    public void PreloadFx() => skillFxList.ForEach(f => f.PreloadFx());

    public void UnloadFx() => skillFxList.ForEach(f => f.UnloadFx());

    public bool isFXPreloaded() => skillFxList.TrueForAll(f => f.isPreloaded);
}
