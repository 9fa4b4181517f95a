using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Map;

/// Builds a land out of its drawn scenery, and puts the battles of its record on the road.
static class RegionLook
{
    /// Depths within a land, from the ground up.
    const float onGround = 1.5f,
        beforeThings = -0.6f,
        label = 0.5f;

    /// Lands are drawn from the left edge of a screen of 1600 points, whose middle is the origin.
    const float left = -8;

    [Template("regions/*")]
    internal static SceneObject Create(SceneryData scenery, string name)
    {
        var title = Skin.Words("", 44);
        SceneObject before = new SceneObject("Previous") { tag = "MinAnchor" }.At(left, 0, 0),
            after = new SceneObject("Next") { tag = "MaxAnchor" }.At(left + scenery.numbers["width"] / 100, 0, 0);
        var land = Landscape.Create(scenery, null);
        land.Add(Parallax.Of(land));
        Pieces.Get("glow", glow =>
        {
            foreach (var layer in land.Children)
                layer.Get<SceneryLayer>()!.glow = glow;
        });
        var region = new UiRegion
        {
            PreviousRegionAttachNode = before,
            NextRegionAttachNode = after,
            lightColor = scenery.light,
            lightIntensity = scenery.numbers["intensity"],
            regionTitle = title,
        };
        var at = scenery.places["title"][0] / 100;
        var fading = new CanvasGroup { blocksRaycasts = false };
        var made = new SceneObject(name, region)
        {
            before,
            after,
            land,
            new SceneObject(
                "Title",
                new Canvas { mode = CanvasMode.World, takesPresses = false },
                fading,
                new LandTitle(title, fading, region, at)
            )
            {
                localScale = new(0.01f),
            }
                .At(at.X, at.Y, label)
                .With(new SceneObject("Name", RectTransform.At(0, 0, 700, 70), title)),
        };
        region.placeBattles = data => PlaceBattles(made, scenery, data.GetBattleDatas());
        return made;
    }

    static bool IsTower(BattleData battle) => battle.nodeType is BattleNodeEnum.Type.CASTLE or BattleNodeEnum.Type.CASTLE_MAP;

    static IEnumerable<BattleNode> PlaceBattles(SceneObject land, SceneryData scenery, IReadOnlyList<BattleData> battles)
    {
        var (places, towers) = (scenery.places["battles"], scenery.places["tower"]);
        // A land has a place for each of its towers, from left to right.
        var next = Math.Max(0, towers.Length - battles.Count(IsTower));
        foreach (var (i, battle) in battles.Index())
        {
            // More battles than the land has places for go on in the direction of the last two.
            var place = (i < places.Length ? places[i] : Vector2.Lerp(places[^2], places[^1], i - places.Length + 2)) / 100;
            var node = Node(battle, IsTower(battle) && next < towers.Length ? towers[next++] / 100 - place : new(0.2f, 0.42f));
            land.Add(node.At(place.X, place.Y, onGround - i * 0.001f));
            yield return node.Get<BattleNode>()!;
        }
    }

    static SceneObject Node(BattleData battle, Vector2 towerPlace)
    {
        SceneObject crown = new SceneObject("Crown").At(0, 0.06f, 0),
            rewards = new SceneObject("Rewards").At(0.86f, 0.1f, -0.2f),
            selection = new SceneObject("Selection", new PieceRenderer("turn-ring", 92)).At(0, 0, 0.05f).Hidden();
        PieceRenderer plate = new("node-locked"),
            sign = new("", 42);
        var platform = new LoadedSkeleton("things/spot");
        var stars = Enumerable.Range(0, 3).Select(_ => new PieceRenderer("star-off", 38)).ToList();
        var place = new BattleNode
        {
            selectSound = SoundAssets.Sound("node-select"),
            unlockSound = SoundAssets.Sound("node-unlock"),
            selection = selection,
        };
        place.SetBattleData(battle);
        var node = new SceneObject("Battle " + battle.GetNodeText(), place, new CircleShape { radius = 0.7f });
        if (IsTower(battle))
        {
            var tower = new PieceRenderer("tower-dark", 200);
            node.Add(
                new UiBattleNodeCastle
                {
                    battleNode = place,
                    crownTransform = crown,
                    notableRewardContainer = rewards,
                    plate = plate,
                    sign = sign,
                    platform = platform,
                    tower = tower,
                    starRenderers = stars,
                    unlockSound = SoundAssets.Sound("crown"),
                }
            );
            // Its feet stay where they are when it stretches.
            node.Add(
                new SceneObject("Tower").At(towerPlace.X, towerPlace.Y, beforeThings).With(new SceneObject("Picture", tower).At(0, 1, 0))
            );
        }
        else
            node.Add(
                new UiBattleNodeSpot
                {
                    battleNode = place,
                    crownTransform = crown,
                    notableRewardContainer = rewards,
                    plate = plate,
                    sign = sign,
                    platform = platform,
                    starRenderers = stars,
                }
            );
        node.Add([
            selection,
            new SceneObject("Plate", plate),
            new SceneObject("Sign", sign).At(0, 0.06f, -0.01f),
            new SceneObject("Platform", new SkeletonRenderer(), platform),
            crown,
            rewards,
        ]);
        foreach (var (i, star) in stars.Index())
            node.Add(new SceneObject("Star", star).At((i - 1) * 0.34f, i == 1 ? -0.54f : -0.46f, -0.02f - i * 0.001f).Hidden());
        return node;
    }
}
