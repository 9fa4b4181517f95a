using System.Numerics;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Battle;

/// Creates the visual part of a unit. All its nodes are calculated from the size of the figure, so a new figure needs no further data.
static class UnitTemplates
{
    const float inFront = -0.02f;

    /// The space between head and life bar, for the icons of effects.
    const float barAbove = 0.68f;

    // The largest body of an ordinary hero, without hats and weapons.
    const float tallest = 3.3f;
    const float widest = 2f;

    [Template("figures/*")]
    static SceneObject Figure(SkeletonData figure, string name) => Create(figure, name);

    /// Replaces a figure that cannot be loaded, so that the battle can continue.
    public static SceneObject StandIn() => Create(null, "stand-in");

    internal static SceneObject Create(SkeletonData? figure, string name)
    {
        var skeleton = new SkeletonRenderer { data = figure };
        // Measured in the idle pose, because some figures float above the ground.
        skeleton.Skeleton?.Pose("Idle", 0);
        var seen =
            figure is { slots.Length: > 0 } && skeleton.Skeleton!.Bounds is var drawn
                ? new Area(drawn.Min / 100, drawn.Size / 100)
                : new(-0.7f, 0, 1.4f, 2.3f);
        var (high, wide) = (Math.Clamp(seen.Max.Y, 1, tallest), Math.Clamp(figure?.bounds.Width / 100 ?? 1.4f, 0.8f, widest));
        var animator = new Animator
        {
            controller = UnitAnimator.Controller,
            overrides = figure == null ? null : AnimationClip.Of(figure),
            figure = figure == null ? null : skeleton,
        };
        var listener = new UnitAnimationEventListener { animator = animator };
        SceneObject body = new("Figure", skeleton, animator, listener),
            graph = new("Graph") { body };
        if (figure == null)
            graph.Add(new SceneObject("Shape", new Paper()) { localPosition = new(0, high / 2, 0), localScale = new(wide, high) });
        var selection = new SceneObject("Selection", new GroundRing()) { Active = false, localPosition = new(0, 0, 0.03f) };

        SceneObject Node(string called, float x, float y, float z = 0) => new(called) { localPosition = new(x, y, z) };
        SceneObject attack = Node("AttackRange", wide * 0.5f + 0.45f, 0),
            target = Node("TargetPoint", wide * 0.25f, 0),
            lifeBar = Node("LifeBar", 0, high + barAbove),
            text = Node("Text", 0, high + barAbove + 0.45f),
            sign = Node("TopIndicator", 0, high + barAbove + 0.55f),
            bottom = Node("BottomIndicator", 0, -0.15f),
            outline = Node("Outline", 0, 0, 0.01f),
            hits =
                new("HitFx", new BoxShape { size = new(wide * 0.45f, high * 0.35f) })
                {
                    localPosition = new(0.1f, high * 0.48f, inFront * 2),
                };
        var layers = new SceneObject?[6];
        (string Called, float Height)[] heights = [("Middle", high * 0.45f), ("Bottom", 0), ("Top", high)];
        for (var i = 0; i < layers.Length; i++)
        {
            var (called, height) = heights[i / 2];
            layers[i] = Node(called + (i % 2 == 0 ? "Front" : "Back"), 0, height, i % 2 == 0 ? inFront : -inFront);
        }

        var root = new SceneObject(name) { graph, selection, attack, target, lifeBar, text, sign, bottom, outline, hits };
        foreach (var layer in layers)
            root.Add(layer);
        var ranges = (figure?.reach ?? new Dictionary<string, float>())
            .Select(r => new UnitVisualConfig.ActionAttackRangeConfig(Enum.Parse<SkillType>(r.Key), Node("AttackRange", r.Value / 100, 0)))
            .ToList();
        foreach (var range in ranges)
            root.Add(range.transform);
        root.Add(
            new UnitVisualConfig
            {
                unitGraphObject = graph,
                skeleton = skeleton,
                animator = animator,
                unitAnimationEventListener = listener,
                body = seen,
                selection = selection,
                outline = outline,
                targetPoint = target,
                attackRange = attack,
                ultimateRange = ranges.Find(r => r.skillTypes == SkillType.Ultimate)?.transform,
                customAttackRange = ranges,
                hasUltimateCameraAnimation = figure?.closeUp != false,
                lifeBarPosition = lifeBar,
                textPosition = text,
                bottomIndicatorPosition = bottom,
                topIndicatorPosition = sign,
                hitFxPosition = hits,
                fxAttachNodes = layers,
                ultimateGraphAssetReference = new AssetReference("ultimates/" + name),
                // A strong hit pushes twice as far. The limit keeps units at the edge visible.
                hitTranslationStep = 0.08f,
                maxHitTranslation = 0.4f,
                graveScale = Math.Clamp(high / 2.3f, 0.7f, 1.3f),
                ultimateSound = BattleSounds.Of("swing"),
                // Of the other actions, most of which are spells, only the effects are heard.
                actionSound = BattleSounds.Of(figure is { strike.Length: > 0 } ? "strike-" + figure.strike : "swing") is { } blow
                    ? [blow]
                    : [],
                prepareSounds = BattleSounds.Of("swing") is { } raised ? [new(~SkillType.ActionB, raised)] : [],
            }
        );
        return root;
    }

    /// The ring below the selected unit, created when it is first shown.
    sealed class GroundRing : SpriteRenderer
    {
        const float size = 0.01f;

        protected override void OnEnable()
        {
            if (sprite == null)
                Pieces.Get("turn-ring", found => sprite = found);
            owner.localScale = new(size);
        }
    }

    sealed class Paper : Renderer
    {
        static readonly Sprite sheet = new()
        {
            name = "paper",
            texture = Texture.White,
            source = new(0, 0, 1, 1),
            size = Vector2.One,
        };

        public override void Draw(DrawList list) => DrawSprite(list, sheet, owner.World, Skin.Cream);
    }
}
