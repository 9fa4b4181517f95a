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
        figureSize = 0.42f;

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

    /// Somebody's garden, in which all this was not planned.
    static SceneObject Village()
    {
        var village = new SceneObject("Village").At(0, 0, -0.2f).Hidden();
        void Put(string piece, float x, float y, float height, float depth) =>
            village.Add(new SceneObject(piece, new PieceRenderer(piece, height)).At(x, y, -depth));
        for (var i = -1; i <= 1; i++)
            Put("hills-near", i * 19.2f, -1.7f, 0, i == 0 ? 0.031f : 0.03f);
        Put("windmill", -6.6f, 0.2f, 260, 0.005f);
        Put("cottage-gold", -3.5f, -0.6f, 210, 0.02f);
        Put("tree-round", -5.2f, -0.5f, 200, 0.02f);
        Put("tree-rose", 3.9f, -0.5f, 190, 0.02f);
        Put("fence", 2.3f, -1.1f, 70, 0.04f);
        Put("flowers", 0.8f, -1.6f, 60, 0.05f);
        Put("flowers", -1.6f, -1.65f, 60, 0.05f);
        return village;
    }

    static UIBattleNodeMagicBean Leaf(Vector2 place)
    {
        // The leaf's tip is at its place; from there it goes to the stalk.
        var inward = place.X > 0 ? -1 : 1;
        var middle = 0.9f * inward;
        SceneObject crown = new SceneObject("Crown").At(middle, 1, -0.5f),
            rewards = new SceneObject("Rewards").At(-0.75f * inward, 0.5f, -0.3f),
            selection = new SceneObject("Selection", new PieceRenderer("turn-ring", 110)).At(middle, 0, 0.02f).Hidden(),
            done = new SceneObject("Done")
            {
                new SceneObject("Plate", new PieceRenderer("node-done")),
                new SceneObject("Sign", new PieceRenderer("sign-check", 42)).At(0, 0.06f, -0.01f),
            }
                .At(middle, 0.1f, -0.1f)
                .Hidden();
        Label number = Skin.Words("", 44, wrap: false),
            level = Skin.Words("", 28, wrap: false);
        var node = new BattleNode
        {
            selectSound = SoundAssets.Sound("node-select"),
            unlockSound = SoundAssets.Sound("node-unlock"),
            selection = selection,
            stageNumber = number,
        };
        var characters = Enumerable
            .Range(0, 4)
            .Select(i => Character(new(inward * (i * 0.72f - 0.18f), i % 2 * 0.16f), inward, i == 0 ? level : null))
            .ToList();
        var leaf = new UIBattleNodeMagicBean
        {
            battleNode = node,
            crownTransform = crown,
            notableRewardContainer = rewards,
            stageCompletedNode = done,
            characterNodes = characters,
        };
        return new SceneObject("Leaf", node, leaf, new CircleShape { radius = 1.35f, offset = new(middle, 0.35f) })
        {
            selection,
            done,
            crown,
            rewards,
            characters.Select(c => c.owner),
            new SceneObject("Texts", new Canvas { mode = CanvasMode.World, takesPresses = false }) { localScale = new(0.01f) }
                .At(middle, -0.62f, -0.4f)
                .With(
                    new SceneObject("Number", Skin.Middle(120, 50, -70), number),
                    new SceneObject("Level", Skin.Middle(180, 40, 50, 4), level)
                ),
        }
            .At(place.X, place.Y, -0.5f)
            .Get<UIBattleNodeMagicBean>()!;
    }

    static UIBattleNodeMagicBeanCharacter Character(Vector2 place, int facing, Label? level)
    {
        var figure = new SceneObject("Figure") { localScale = new(figureSize * facing, figureSize) };
        var stars = Skin.Words("", 24);
        SceneObject[] tiers = [new("One", new PieceRenderer("star-on", 26)), new("Two", new PieceRenderer("star-two", 26))];
        var character = new UIBattleNodeMagicBeanCharacter
        {
            characterVisualNode = figure,
            levelText = level,
            starLevelText = stars,
            stars = tiers,
        };
        return new SceneObject("Character")
        {
            figure,
            tiers[0].At(-0.09f, -0.13f, -0.01f),
            tiers[1].At(-0.09f, -0.13f, -0.01f),
            new SceneObject("Stars", new Canvas { mode = CanvasMode.World, takesPresses = false }) { localScale = new(0.01f) }
                .At(0.13f, -0.13f, -0.02f)
                .With(new SceneObject("Number", Skin.Middle(40, 30), stars)),
        }
            .At(place.X, place.Y, place.Y * 0.1f)
            .Add(character);
    }
}
