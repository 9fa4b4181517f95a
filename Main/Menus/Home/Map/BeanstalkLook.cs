/*
 * Assembles the scene objects of the beanstalk map. Region hands its region a loader; when the
 * scenery data arrives, the layers that do not move become one backdrop, and Section becomes the
 * factory for the stretches of stalk. Section joins the moving layers, the garden and two leaves;
 * Leaf puts a battle node, its view and its press shape on one object, using Plate and Character
 * for the parts. Scenery places and canvas sizes are in hundredths of a world unit, and a larger z
 * lies farther back.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Home.Map;

/// Builds the beanstalk: a fixed sky, and sections of the stalk with two leaves each.
static class BeanstalkLook
{
    const string pictures = "stages/stalk";
    const float behindEverything = 2100;
    const float figureSize = 0.62f;

    /// Height of the figures' heads above the leaf.
    const float headHeight = 1.15f;

    [Template("maps/beanstalk")]
    static SceneObject Region()
    {
        var region = new UIMagicBeanRegion();
        // The sections are created only in the loader's callback, so the region has none until the
        // scenery has arrived. The attach nodes lie 9 units apart, the height of a view whose
        // camera has size 4.5.
        return new("beanstalk", region, new AssetLoader<SceneryData>(pictures, scenery =>
            {
                region.lightColor = scenery.light;
                region.CreateSections(Landscape.Create(Layers(scenery, l => l.move == 0), null).At(0, 0, behindEverything), () =>
                    Section(scenery)
                );
            })) { region.PreviousRegionAttachNode.At(0, -4.5f, 0), region.NextRegionAttachNode.At(0, 4.5f, 0) };
    }

    /// <summary>
    /// The copy carries only the name and the chosen layers. Code that needs the places or the
    /// light must read them from the full scenery, as Section and Region do.
    /// </summary>
    static SceneryData Layers(SceneryData scenery, Func<SceneryLayerData, bool> which) =>
        new() { name = scenery.name, layers = [.. scenery.layers.Where(which)] };

    internal static UIMagicBeanRegionSection Section(SceneryData scenery)
    {
        // Takes the first point stored under the name and divides it by 100, so a stored (50, 450)
        // becomes (0.5, 4.5). The scenery must have "bottom", "top", "first" and "second".
        SceneObject Joint(string place) => new SceneObject(place) { localPosition = new(scenery.places[place][0] / 100, 0) };
        var land = Landscape.Create(Layers(scenery, l => l.move > 0), null);
        land.Add(Parallax.Of(land));
        var section = new UIMagicBeanRegionSection(
            Joint("bottom"),
            Joint("top"),
            Village(),
            [Leaf(scenery.places["first"][0] / 100), Leaf(scenery.places["second"][0] / 100)]
        );
        // The section component is added last, when its joints, land, garden and leaves are
        // already children; this Add also gives the method its result.
        return new SceneObject("Section")
        {
            section.PreviousRegionAttachNode,
            section.NextRegionAttachNode,
            land,
            section.foot,
            section.uIBattleNodes.Select(n => n.owner),
        }.Add(section);
    }

    /// The garden at the foot of the stalk.
    static SceneObject Village()
    {
        // Starts hidden, so a section shows its garden only once other code activates it.
        var village = new SceneObject("Village").At(0, 0, -0.2f).Hidden();
        void Put(string piece, float x, float y, float height, float depth, bool mirrored = false) =>
            village.Add(
                new SceneObject(piece, new PieceRenderer(piece, height)) { localScale = new(mirrored ? -1 : 1, 1) }.At(x, y, -depth)
            );
        // Rows of hills down to the lowest camera position. Neighbours are mirrored, so that their edges match.
        for (var row = 0; row < 4; row++)
        for (var i = -1; i <= 1; i++)
            Put("hills-near", i * 19.2f + row % 2 * 7, 2.7f - row * 1.3f, 0, 0.02f * row + 0.01f, mirrored: i != 0);
        // The hill rows have depths 0.01, 0.03, 0.05 and 0.07. The windmill at 0.005 stands behind
        // the first row; the pieces from 0.013 to 0.017 stand between the first and the second, so
        // keep new pieces within these gaps.
        Put("windmill", -6.4f, 4.5f, 260, 0.005f);
        // Depth 0.006 puts the sails just before the windmill but still behind the first hills.
        // They are an object of their own so that they can turn alone.
        village.Add(new SceneObject("Sails", new PieceRenderer("windmill-sails", 200), new SlowTurn()).At(-6.39f, 4.84f, -0.006f));
        Put("cottage-gold", -3.4f, 3.8f, 210, 0.014f);
        Put("tree-round", -4.9f, 3.9f, 200, 0.013f);
        Put("tree-pine", -8.6f, 3.9f, 210, 0.013f);
        Put("tree-rose", 2.7f, 3.55f, 160, 0.014f);
        Put("fence", -0.5f, 2.8f, 70, 0.016f);
        Put("flowers", 1.1f, 2.76f, 60, 0.017f);
        Put("flowers", -2, 2.8f, 60, 0.017f);
        // Visible only when the map is dragged up.
        Put("flowers", 1.9f, 1.2f, 60, 0.036f);
        // Depth 0.036 places these low flowers before the second row of hills and behind the third
        // at 0.05.
        Put("flowers", -6.3f, 1.1f, 60, 0.036f);
        return village;
    }

    /// The heads of the enemies are at the leaf's place, so that the light of the next battle shines behind them.
    static UIBattleNodeMagicBean Leaf(Vector2 place)
    {
        // 1 for a leaf to the right of the stalk, -1 for one to the left. Multiplying x offsets by
        // it mirrors one layout for both sides.
        var outward = place.X > 0 ? 1 : -1;
        // Below the leaf, a little towards the stalk.
        Vector2 sign = new(-0.6f * outward, -1.42f);
        var selection = new SceneObject("Selection")
        {
            new SceneObject("Ring", new PieceRenderer("turn-ring", 142)) { localScale = new(1.16f, 1) },
        }
            .At(0.04f * outward, 0.08f, 0.02f)
            .Hidden();
        var node = new BattleNode(selection) { stageNumber = Skin.Words("", 40, Skin.Honey, wrap: false) };
        // One label with two holders: the plate displays it, and the first figure receives it too.
        // The other figures get null.
        var level = Skin.Words("", 30, wrap: false, smallest: 22);
        // On a right leaf the figures stand at x 1.66, 0.71, -0.24 and -1.19, from the tip
        // inwards, with y alternating between -0.08 and 0.14. They face the stalk.
        var leaf = new UIBattleNodeMagicBean(
            node,
            Plate(232, Skin.Middle(148, 48, 30), level),
            [
                .. Enumerable
                    .Range(0, 4)
                    .Select(i => Character(new(outward * (1.66f - i * 0.95f), i % 2 * 0.22f - 0.08f), -outward, i == 0 ? level : null)),
            ]
        );
        // All that should shake with the leaf hangs under this object, since BattleNode.Select
        // shakes it. It is lowered by the height of the heads, which leaves the heads at the
        // origin of the outer object.
        node.ground = new SceneObject("Surface")
        {
            // Behind the stalk.
            new SceneObject("Blade", new PieceRenderer("bean-leaf", 250)) { localScale = new(outward, 1) }.At(0, -0.15f, 0.9f),
            selection,
            leaf
                .stageCompletedNode.With(
                    new SceneObject("Plate", new PieceRenderer("node-done", 120)),
                    new SceneObject("Sign", new PieceRenderer("sign-check", 60)).At(0, 0.08f, -0.01f)
                )
                .At(0, 0.1f, -0.1f)
                .Hidden(),
            leaf.crownTransform.At(-2.02f * outward, 0.06f, -0.5f),
            leaf.notableRewardContainer.At(2.35f * outward, -0.56f, -0.45f),
            leaf.characterNodes.Select(c => c.owner),
            leaf.levelPlate.At(sign.X, sign.Y, -0.4f),
            Plate(84, Skin.Middle(60, 48), node.stageNumber).At(sign.X - 0.72f, sign.Y, -0.6f),
        }.At(0, -headHeight, 0);
        // The node, its view and the shape share one object because MapCamera and the map look for
        // one through another with Get. The box reaches from y -2.9 to 1.0, which takes in the
        // level plate, centred at -1.15 - 1.42 = -2.57.
        return new SceneObject("Leaf", node, leaf, new BoxShape { size = new(5.4f, 3.9f), offset = new(0, 0.2f - headHeight) })
        {
            node.ground,
        }
            .At(place.X, place.Y, -0.5f)
            .Get<UIBattleNodeMagicBean>()!;
    }

    /// <summary>
    /// The scale of 0.01 turns canvas sizes into world units: a width of 232 becomes 2.32.
    /// </summary>
    static SceneObject Plate(float width, RectTransform place, Label words) =>
        new SceneObject("Plate", new Canvas { mode = CanvasMode.World, takesPresses = false }) { localScale = new(0.01f) }.With(
            Skin.Art("counter", Skin.Middle(width, 60)),
            new SceneObject("Words", place, words)
        );

    /// The stars of all figures are in one line along the edge of the leaf.
    static UIBattleNodeMagicBeanCharacter Character(Vector2 place, int facing, Label? level)
    {
        var character = new UIBattleNodeMagicBeanCharacter(level);
        // Only the figure itself is mirrored. Stars and number are its siblings, so the number
        // stays readable on both sides.
        character.characterVisualNode.localScale = new(figureSize * facing, figureSize);
        // Cancels the figure's own height: with place.Y 0.14 the edge is -0.91, with -0.08 it is
        // -0.69, and both end at -0.77 on the leaf.
        var edge = -0.77f - place.Y;
        return new SceneObject("Character")
        {
            new SceneObject("Shadow", new PieceRenderer("ground-shadow", 30)).At(0, 0, 0.01f),
            character.characterVisualNode,
            character.stars.Select(tier => tier.At(-0.13f, edge, -0.21f)),
            new SceneObject("Stars", new Canvas { mode = CanvasMode.World, takesPresses = false }) { localScale = new(0.01f) }
                .At(0.15f, edge, -0.22f)
                .With(new SceneObject("Number", Skin.Middle(40, 34), character.starLevelText)),
        }
            .At(place.X, place.Y, place.Y * 0.1f)
            .Add(character);
    }
}
