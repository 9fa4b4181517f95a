using Tarnwick.Engine;

namespace Tarnwick.Records;

public enum SkillFxTarget
{
    launcher,
    target,
    launcher_team,
    target_team,
    world,
}

public enum SkillEffectFxTarget
{
    launcher,
    target,
}

/// Names the template of a visual effect and loads it ahead of its use. Several users share one load; the last one frees it.
public abstract class FxReference
{
    /// The asset cache sets these two. Until then templates come straight from the code.
    public static Action<FxReference, Action<Template?>> Load { get; set; } = (fx, done) => done(Template.Find(fx.templateRef!.Key));
    public static Action<FxReference> Release { get; set; } = _ => { };

    [Key("fx")]
    public AssetReference? templateRef;

    [NotContent]
    public bool isPreloaded;

    [NotContent]
    public bool isPreloading;

    [NotContent]
    public Template? loadedTemplate;

    [NotContent]
    public int numberOfPreloaded;

    /// Whether each user unloads for itself; otherwise the first one does it for all.
    protected virtual bool IsCounted => true;

    public void PreloadFx()
    {
        if (IsCounted || numberOfPreloaded == 0)
            numberOfPreloaded++;
        if (isPreloaded || isPreloading)
            return;
        if (templateRef is not { IsSet: true })
        {
            isPreloaded = true;
            return;
        }
        isPreloading = true;
        Load(this, template =>
        {
            isPreloading = false;
            // Everybody who wanted it has gone meanwhile.
            if (numberOfPreloaded <= 0)
                Release(this);
            else
                (loadedTemplate, isPreloaded) = (template, true);
        });
    }

    public void UnloadFx()
    {
        if (numberOfPreloaded == 0 || --numberOfPreloaded > 0 || isPreloading || !isPreloaded)
            return;
        if (templateRef is { IsSet: true })
            Release(this);
        (loadedTemplate, isPreloaded) = (null, false);
    }
}

[Short(nameof(target), nameof(templateRef))]
public sealed class SkillFxWithTarget : FxReference
{
    public SkillFxTarget target;
}

[Short(nameof(target), nameof(templateRef))]
public sealed class SkillEffectFxWithTarget : FxReference
{
    public SkillEffectFxTarget target;
}

[Short(nameof(templateRef))]
public sealed class SkillFxWithoutTarget : FxReference
{
    protected override bool IsCounted => false;
}
