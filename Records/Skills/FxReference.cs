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

/// Refers to the template of a visual effect and preloads it. Several users share one load; the last one releases it.
public abstract class FxReference
{
    /// The asset cache replaces these two. Without it, templates come directly from the code.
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

    /// If false, the first call of <see cref="UnloadFx"/> releases the effect for all users.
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
            // All users have released it while it was loading.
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
