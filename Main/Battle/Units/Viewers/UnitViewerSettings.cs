using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// How a screen shows its heroes: size, position and what they do when they appear.
public abstract class UnitViewerSettings
{
    public const float scale = 7;
    const float shiftY = 80;
    public bool reverseDirection;
    const string animationTrigger = "IdleMenu";

    /// In seconds. With 0 or less they appear at once.
    public float fadeDuration = -1;

    public void InitBase(
        UnitViewerImage? image,
        UnitData data,
        PlayableUnitConfig? config,
        float shiftYRatio,
        float unitScaleModifier,
        int layer,
        bool relativeSize
    )
    {
        if (!image.IsAlive())
            return;
        if (fadeDuration > 0)
            image.Fade(0, 0);
        image.Init(data, config, scale, shiftY, shiftYRatio, unitScaleModifier, layer, animationTrigger, relativeSize);
        if (reverseDirection)
            image.owner.localScale = image.owner.localScale with { X = -MathF.Abs(image.owner.localScale.X) };
        if (fadeDuration > 0)
            image.Fade(1, fadeDuration);
    }
}

/// Heroes whose number is only known when the screen opens.
public sealed class UnitViewerInstantiate : UnitViewerSettings
{
    /// The parent of each hero.
    public required Func<RectTransform> template;
    public required SceneObject container;

    /// Shows stars and level below each hero.
    public bool showStats;

    public UnitViewerImage Create(
        UnitData data,
        PlayableUnitConfig? config,
        float shiftYRatio,
        float unitScaleModifier,
        int layer,
        bool relativeSize
    )
    {
        container.Add(UnitViewerImage.Create(template(), out var viewer));
        if (showStats)
        {
            var stats = new StatsUnitViewer();
            viewer.owner.Add(stats.Build(RectTransform.At(Anchor.LowerCenter, 0, 0, 150, 44)));
            viewer.updater = stats;
        }
        InitBase(viewer, data, config, shiftYRatio, unitScaleModifier, layer, relativeSize);
        return viewer;
    }
}
