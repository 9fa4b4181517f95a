using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Data;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Home.Map;

/// What a map is made of: the land, its battles, the marker and the fog. A hundred points are one unit of the world.
static class MapLook
{
    /// Depths within a land, from the ground up.
    const float onGround = 1.5f, label = 0.5f;

    public static SceneObject World()
    {
        var hero = UserInfo.Get().TeamManager.teams.FirstOrDefault()?.teamUnitIds.FirstOrDefault() is { } id ? UserInfo.Get().UnitManager.GetUnitConfig(id) : null;
        return new("WorldMap")
        {
            new SceneObject("MapCamera", new Camera { size = 4.5f, background = Skin.Night, order = 1 }, new MapCamera()) { localPosition = new(0, 0, -2000) },
            new SceneObject("PlayerToken")
            {
                new SceneObject("Pin", new Bobbing()) { new SceneObject("Ring", new PieceRenderer("node-marker", 150)).At(0, 0.82f, 0.01f), Face(hero?.unitData?.GetIcon()?.Key ?? "sign-check").At(0, 0.96f, 0) },
            }.At(0, 0, -1000).Hidden(),
            Clouds("LeftClouds", -1), Clouds("RightClouds", 1),
        };
    }

    /// Whoever leads the team looks out of the marker.
    static SceneObject Face(string portrait)
    {
        var face = new RoundImage { raycastTarget = false, color = Skin.Honey };
        Pieces.Get(portrait, found => (face.sprite, face.color) = (found, Color.White));
        return new SceneObject("Face", new Canvas { mode = CanvasMode.World, takesPresses = false }) { localScale = new(0.01f) }.With(new SceneObject("Portrait", Skin.Middle(78, 78), face));
    }

    static SceneObject At(this SceneObject o, float x, float y, float z)
    {
        o.localPosition = new(x, y, z);
        return o;
    }

    static SceneObject Hidden(this SceneObject o)
    {
        o.SetActive(false);
        return o;
    }

    /// A bank of fog: thin wisps at its rim, and behind them a wall as wide as the widest screen needs.
    static SceneObject Clouds(string name, int side)
    {
        var bank = new SceneObject(name).At(0, 0, -900);
        for (var column = 0; column < 5; column++)
            for (var row = 0; row < 6; row++)
            {
                var size = column == 0 ? 1.2f : 1.5f;
                bank.Add(new SceneObject("Cloud", new SkeletonRenderer { color = Color.White.WithAlpha(column == 0 ? 0.4f : 1) }, new FigureLoader("things/fog")) { localScale = new((row + column) % 2 == 0 ? size : -size, size) }
                    .At(side * (1.9f + column * 2.2f + row % 2 * 0.7f), 4.2f - row * 1.7f, -column * 0.1f + row * -0.01f));
            }
        return bank;
    }

    public static SceneObject Halo() => new SceneObject("Halo", new PieceRenderer("warm-glow", 260) { color = new(1, 1, 1, 0.85f) }, new Breathing()).At(0, 0, 0.1f);

    /// The marker comes down from above and settles.
    public static void Appear(SceneObject marker) => new Tween(marker.Get<Component>() ?? marker.Children[0].Get<Component>()!, 0, 1, 0.45f, t => marker.localScale = new(0.5f + 0.5f * t, t)) { ease = Ease.OutBack };

    sealed class Bobbing : Component
    {
        protected override void OnFrame() => owner.localPosition = new(0, 0.05f + 0.05f * MathF.Sin((float)Clock.Now * 3), 0);
    }

    sealed class Breathing : Component
    {
        protected override void OnFrame() => owner.localScale = new(1 + 0.08f * MathF.Sin((float)Clock.Now * 3));
    }

    [Template("regions/*")]
    static SceneObject Region(SceneryData scenery, string name)
    {
        // Drawn from the left edge of a screen of 1600 points, whose middle is the origin.
        var left = -8;
        var title = Skin.Words("", 44);
        SceneObject before = new SceneObject("Previous") { tag = "MinAnchor" }.At(left, 0, 0), after = new SceneObject("Next") { tag = "MaxAnchor" }.At(left + scenery.numbers["width"] / 100, 0, 0);
        var region = new UiRegion { PreviousRegionAttachNode = before, NextRegionAttachNode = after, lightColor = scenery.light, lightIntensity = scenery.numbers["intensity"], regionTitle = title };
        var land = Landscape.Create(scenery, null);
        Pieces.Get("glow", glow =>
        {
            foreach (var layer in land.Children) layer.Get<SceneryLayer>()!.glow = glow;
        });
        var at = scenery.places["title"][0] / 100;
        return new(name, region, new Places(scenery))
        {
            before, after, land,
            new SceneObject("Title", new Canvas { mode = CanvasMode.World, takesPresses = false }) { localScale = new(0.01f) }.At(at.X, at.Y, label).With(new SceneObject("Name", RectTransform.At(0, 0, 700, 70), title)),
        };
    }

    /// Where in the land things may stand.
    sealed class Places(SceneryData scenery) : Component
    {
        public Vector2 Battle(int index) => scenery.places["battles"] is var all && index < all.Length ? all[index] / 100 : Vector2.Lerp(all[^2], all[^1], index - all.Length + 2) / 100;
        public Vector2 Tower => scenery.places["tower"][0] / 100;
    }

    /// Puts the battles of a record into their land.
    public static void Fill(UiRegion region, RegionData data)
    {
        var places = region.Get<Places>()!;
        var battles = data.GetBattleDatas();
        var nodes = new List<BattleNode>();
        for (var i = 0; i < battles.Count; i++)
        {
            var place = places.Battle(i);
            // The last tower has its own place in the land, the others stand beside their battle.
            var node = Node(battles[i], i == battles.Count - 1 ? places.Tower - place : new(0.2f, 0.42f));
            region.owner.Add(node.At(place.X, place.Y, onGround - i * 0.001f));
            nodes.Add(node.Get<BattleNode>()!);
        }
        region.SetRegionData(data, nodes);
    }

    static SceneObject Node(BattleData battle, Vector2 towerPlace)
    {
        var crown = new SceneObject("Crown").At(0, 0.06f, 0);
        var rewards = new SceneObject("Rewards").At(0.86f, 0.1f, -0.2f);
        PieceRenderer plate = new("node-locked"), sign = new("", 42);
        var platform = new SkeletonRenderer();
        var stars = Enumerable.Range(0, 3).Select(_ => new PieceRenderer("star-off", 38)).ToList();
        var selection = new SceneObject("Selection", new PieceRenderer("turn-ring", 92)).At(0, 0, 0.05f).Hidden();
        var place = new BattleNode { selectSound = SoundAssets.Sound("button-select-1"), unlockSound = SoundAssets.Sound("flowers-done"), selection = selection };
        place.SetBattleData(battle);
        SceneObject node;
        if (battle.nodeType == BattleNodeEnum.Type.CASTLE)
        {
            var tower = new PieceRenderer("tower-dark", 200);
            node = new("Tower " + battle.GetNodeText(), place, new UiBattleNodeCastle
            {
                battleNode = place, crownTransform = crown, notableRewardContainer = rewards, plate = plate, sign = sign, platform = platform, tower = tower, starRenderers = stars, unlockSound = SoundAssets.Sound("crown"),
            })
            {
                // Its feet stay where they are when it stretches.
                new SceneObject("Tower").At(towerPlace.X, towerPlace.Y, 0.2f).With(new SceneObject("Picture", tower).At(0, 1, 0)),
            };
        }
        else node = new("Battle " + battle.GetNodeText(), place, new UiBattleNodeSpot { battleNode = place, crownTransform = crown, notableRewardContainer = rewards, plate = plate, sign = sign, platform = platform, starRenderers = stars });
        node.Add(new CircleShape { radius = 0.7f });
        node.Add([selection, new SceneObject("Plate", plate), new SceneObject("Sign", sign).At(0, 0.06f, -0.01f), new SceneObject("Platform", platform, new FigureLoader("things/spot")), crown, rewards]);
        for (var i = 0; i < stars.Count; i++) node.Add(new SceneObject("Star", stars[i]).At((i - 1) * 0.34f, i == 1 ? -0.54f : -0.46f, -0.02f - i * 0.001f).Hidden());
        return node;
    }
}

/// Loads the figure that a view beside it shows.
public sealed class FigureLoader(string key) : Component
{
    AssetHandle<SkeletonData>? loading;

    protected override void OnCreate()
    {
        if (!Assets.IsKnown(key)) return;
        loading = Assets.Load<SkeletonData>(key);
        loading.Completed += () =>
        {
            if (this.IsAlive() && Get<SkeletonRenderer>() is { } view) view.data = loading?.Result;
        };
    }

    protected override void OnDestroy() => loading?.Release();
}
