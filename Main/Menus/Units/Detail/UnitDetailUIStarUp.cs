using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

/// The animation of a new star. It destroys itself at the end.
public sealed class UnitDetailUIStarUp : Component
{
    public const float LifeTime = 2.6f;

    /// By rank.
    static readonly string[] pieces = ["star-great", "star-great-two"];

    readonly Label levelStarUpText = Skin.Words("", 120);
    readonly Piece star = new("star-great") { raycastTarget = false, preserveAspect = true };

    int starLevel;

    /// Stars of the next rank are counted from one again.
    public void Init(int reached, int diffStarLevel)
    {
        var rank = (reached - 1) / GameConstants.starRange;
        starLevel = reached - rank * GameConstants.starRange;
        levelStarUpText.text = diffStarLevel < starLevel ? $"{starLevel - diffStarLevel}" : "";
        star.Name = pieces[Math.Min(rank, pieces.Length - 1)];
        var row = new Vector2(560, 40);
        _ = new Sequence(this)
        {
            new Tween(this, 0, 1, 0.4f, way => Place(Vector2.Lerp(row, default, way), 0.2f + 0.8f * way)) { ease = Ease.OutBack },
            0.25f,
            ChangeStarLevel,
            new Tween(this, 1.3f, 1, 0.35f, size => levelStarUpText.owner.localScale = new(size)) { ease = Ease.OutBack },
            0.9f,
            new Tween(this, 1, 0, 0.35f, way => Place(Vector2.Lerp(row, default, way), 0.15f + 0.85f * way)) { ease = Ease.InCubic },
            () => owner.Destroy(),
        };
    }

    /// At the hero's feet, so that the face stays visible.
    void Place(Vector2 at, float size) => (owner.rect!.anchoredPosition, owner.localScale) = (at + new Vector2(0, 76), new(size));

    public void ChangeStarLevel() => levelStarUpText.text = $"{starLevel}";

    /// Lets the hero flash and grow for a moment.
    public void Flare(UnitVisualConfig hero)
    {
        var look = new UnitVisualModifier(hero);
        owner.Add(look);
        _ = new Tween(this, 1, 0, 0.9f, light => (look.color, look.scale) = (Color.White.WithAlpha(light * 0.8f), new(1 + 0.06f * light)))
        {
            ease = Ease.OutCubic,
        };
    }

    public static SceneObject Create(out UnitDetailUIStarUp effect)
    {
        effect = new();
        return new("New star", Skin.Middle(280, 272, 0, 130), effect.star, effect)
        {
            new SceneObject("Number", RectTransform.Fill(40, 40, 36, 24), effect.levelStarUpText),
        };
    }

    /// Rays behind the hero, for the same time.
    public static SceneObject CreateBack()
    {
        var group = new CanvasGroup { alpha = 0 };
        return new(
            "New star behind",
            Skin.Middle(1200, 1200),
            new Piece("rays") { raycastTarget = false },
            group,
            new SlowTurn(),
            new UnitDetailUIFx(group, LifeTime)
        );
    }
}

/// Fades an effect in and out, then destroys it.
public sealed class UnitDetailUIFx(CanvasGroup group, float lifeTime) : Component
{
    const float fade = 0.3f;

    float timer;

    protected override void OnFrame()
    {
        timer += Clock.Step;
        group.alpha = Math.Clamp(Math.Min(timer, lifeTime - timer) / fade, 0, 1);
        if (timer >= lifeTime)
            owner.Destroy();
    }
}

/// Lets an animation change the colour and scale of a unit. The unit is restored when this is disabled.
public sealed class UnitVisualModifier(UnitVisualConfig unit) : Component
{
    public Color color = Color.Clear;
    public Vector2 scale = Vector2.One;

    Vector2 appliedScale = Vector2.One;

    protected override void OnAnimate()
    {
        if (!unit.IsAlive())
            return;
        // A scale of 0 could not be reverted.
        scale = new(scale.X == 0 ? 0.00001f : scale.X, scale.Y == 0 ? 0.00001f : scale.Y);
        Stretch(scale / appliedScale);
        appliedScale = scale;
        unit.SetColor(color);
    }

    void Stretch(Vector2 by)
    {
        if (by != Vector2.One)
            unit.owner.localScale *= by;
    }

    protected override void OnEnable()
    {
        if (unit.IsAlive())
            Stretch(appliedScale);
    }

    protected override void OnDisable()
    {
        if (!unit.IsAlive())
            return;
        Stretch(Vector2.One / appliedScale);
        unit.SetColor(Color.Clear);
    }
}
