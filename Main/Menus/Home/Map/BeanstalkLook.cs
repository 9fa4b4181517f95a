using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Home.Map;

/// The beanstalk: a sky that stays, and stretches of the stalk with two leaves each.
static class BeanstalkLook
{
    const string pictures = "stages/beanstalk";
    const float behindEverything = 2100,
        figureSize = 0.62f,
        lower = -1.15f;

    [Template("maps/beanstalk")]
    static SceneObject Region()
    {
        SceneObject foot = new SceneObject("Previous") { tag = "MinAnchor" }.At(0, -4.5f, 0),
            top = new SceneObject("Next") { tag = "MaxAnchor" }.At(0, 4.5f, 0);
        var region = new UIMagicBeanRegion { PreviousRegionAttachNode = foot, NextRegionAttachNode = top };
        return new("beanstalk", region, new AssetLoader<SceneryData>(pictures, scenery =>
            {
                region.lightColor = scenery.light;
                region.CreateSections(Landscape.Create(Layers(scenery, l => l.move == 0), null).At(0, 0, behindEverything), () =>
                    Section(scenery)
                );
            })) { foot, top };
    }

    static SceneryData Layers(SceneryData scenery, Func<SceneryLayerData, bool> which) =>
        new() { name = scenery.name, layers = [.. scenery.layers.Where(which)] };

    internal static UIMagicBeanRegionSection Section(SceneryData scenery)
    {
        SceneObject Joint(string place) => new SceneObject(place) { localPosition = new(scenery.places[place][0] / 100, 0) };
        SceneObject bottom = Joint("bottom"),
            top = Joint("top"),
            foot = Village();
        var land = Landscape.Create(Layers(scenery, l => l.move > 0), null);
        land.Add(Parallax.Of(land));
        List<UIBattleNodeMagicBean> leaves = [Leaf(scenery.places["first"][0] / 100), Leaf(scenery.places["second"][0] / 100)];
        var section = new UIMagicBeanRegionSection
        {
            PreviousRegionAttachNode = bottom,
            NextRegionAttachNode = top,
            uIBattleNodes = leaves,
            foot = foot,
        };
        return new SceneObject("Section") { bottom, top, land, foot, leaves[0].owner, leaves[1].owner }.Add(section);
    }

    /// Somebody's garden, in which all this was not planned. Its roofs reach up to the first leaf.
    static SceneObject Village()
    {
        var village = new SceneObject("Village").At(0, 0, -0.2f).Hidden();
        SceneObject Put(string piece, float x, float y, float height, float depth)
        {
            var thing = new SceneObject(piece, new PieceRenderer(piece, height)).At(x, y, -depth);
            village.Add(thing);
            return thing;
        }
        // Hill before hill, as far down as the camera goes. Neighbours are mirrored, so that they meet.
        for (var row = 0; row < 4; row++)
        for (var i = -1; i <= 1; i++)
            Put("hills-near", i * 19.2f + row % 2 * 7, 2.7f - row * 1.3f, 0, 0.02f * row + 0.01f).localScale = new(i == 0 ? 1 : -1, 1);
        Put("windmill", -6.4f, 4.5f, 260, 0.005f);
        Put("windmill-sails", -6.4f, 5.22f, 200, 0.006f);
        Put("cottage-gold", -3.4f, 3.8f, 210, 0.014f);
        Put("tree-round", -4.9f, 3.9f, 200, 0.013f);
        Put("tree-pine", -8.6f, 3.9f, 210, 0.013f);
        Put("tree-rose", 2.7f, 3.55f, 160, 0.014f);
        Put("fence", -0.5f, 2.8f, 70, 0.016f);
        Put("flowers", 1.1f, 2.76f, 60, 0.017f);
        Put("flowers", -2, 2.8f, 60, 0.017f);
        // Seen by who looks down.
        Put("flowers", 1.9f, 1.2f, 60, 0.036f);
        Put("flowers", -6.3f, 1.1f, 60, 0.036f);
        return village;
    }

    /// The leaf's middle is a little below its place, so that the next one can be seen above it. The player's marker stands where the leaf grows out of the stalk, the others farther out.
    static UIBattleNodeMagicBean Leaf(Vector2 place)
    {
        var outward = place.X > 0 ? 1 : -1;
        SceneObject crown = new SceneObject("Crown").At(-2.02f * outward, lower + 0.06f, -0.5f),
            rewards = new SceneObject("Rewards").At(2.35f * outward, lower - 0.56f, -0.45f),
            selection = new SceneObject("Selection")
            {
                new SceneObject("Ring", new PieceRenderer("turn-ring", 142)) { localScale = new(1.16f, 1) },
            }
                .At(0.04f * outward, lower + 0.08f, 0.02f)
                .Hidden(),
            done = new SceneObject("Done")
            {
                new SceneObject("Plate", new PieceRenderer("node-done", 120)),
                new SceneObject("Sign", new PieceRenderer("sign-check", 60)).At(0, 0.08f, -0.01f),
            }
                .At(0, lower + 0.1f, -0.1f)
                .Hidden();
        Label number = Skin.Words("", 40, Skin.Honey, wrap: false),
            level = Skin.Words("", 30, wrap: false, smallest: 22);
        var node = new BattleNode
        {
            selectSound = SoundAssets.Sound("node-select"),
            unlockSound = SoundAssets.Sound("node-unlock"),
            selection = selection,
            stageNumber = number,
        };
        var characters = Enumerable
            .Range(0, 4)
            .Select(i => Character(new(outward * (1.66f - i * 0.95f), lower - 0.08f + i % 2 * 0.22f), -outward, i == 0 ? level : null))
            .ToList();
        // Once everybody has gone home, only the number is left.
        var first = characters[0].owner;
        first.Add(Plate(-0.6f * outward - first.localPosition.X, lower - 1.42f - first.localPosition.Y, -0.3f, 232, level, 30));
        var leaf = new UIBattleNodeMagicBean
        {
            battleNode = node,
            crownTransform = crown,
            notableRewardContainer = rewards,
            stageCompletedNode = done,
            characterNodes = characters,
        };
        return new SceneObject("Leaf", node, leaf, new CircleShape { radius = 2.1f, offset = new(0, lower + 0.3f) })
        {
            // Behind the stalk, out of which it grows.
            new SceneObject("Blade", new PieceRenderer("bean-leaf", 250)) { localScale = new(outward, 1) }.At(0, lower - 0.15f, 0.9f),
            selection,
            done,
            crown,
            rewards,
            characters.Select(c => c.owner),
            Plate(-0.6f * outward - 0.72f, lower - 1.42f, -0.6f, 84, number),
        }
            .At(place.X, place.Y, -0.5f)
            .Get<UIBattleNodeMagicBean>()!;
    }

    /// Words on a dark plate, out of its middle if something lies over one end of it.
    static SceneObject Plate(float x, float y, float z, float width, Label words, float aside = 0) =>
        new SceneObject("Plate", new Canvas { mode = CanvasMode.World, takesPresses = false }) { localScale = new(0.01f) }
            .At(x, y, z)
            .With(
                Skin.Art("counter", Skin.Middle(width, 60)),
                new SceneObject("Words", Skin.Middle(width - 24 - 2 * aside, 48, aside), words)
            );

    /// Everybody's stars stand in one line along the edge of the leaf.
    static UIBattleNodeMagicBeanCharacter Character(Vector2 place, int facing, Label? level)
    {
        var figure = new SceneObject("Figure") { localScale = new(figureSize * facing, figureSize) };
        var stars = Skin.Words("", 26);
        SceneObject[] tiers = [new("One", new PieceRenderer("star-on", 32)), new("Two", new PieceRenderer("star-two", 32))];
        var character = new UIBattleNodeMagicBeanCharacter
        {
            characterVisualNode = figure,
            levelText = level,
            starLevelText = stars,
            stars = tiers,
        };
        var line = lower - 0.77f - place.Y;
        return new SceneObject("Character")
        {
            new SceneObject("Shadow", new PieceRenderer("ground-shadow", 30)).At(0, 0, 0.01f),
            figure,
            tiers[0].At(-0.13f, line, -0.21f),
            tiers[1].At(-0.13f, line, -0.21f),
            new SceneObject("Stars", new Canvas { mode = CanvasMode.World, takesPresses = false }) { localScale = new(0.01f) }
                .At(0.15f, line, -0.22f)
                .With(new SceneObject("Number", Skin.Middle(40, 34), stars)),
        }
            .At(place.X, place.Y, place.Y * 0.1f)
            .Add(character);
    }
}
