/*
 * Turns scenery data into a region object, with its land, title, attach points and, where given,
 * the castle. Battles come later: Create leaves a callback on the region, which runs PlaceBattles
 * once region data is there. PlaceBattles works out positions and has Node build the parts of each
 * battle. Scenery coordinates are in points and are divided by 100 to get world units.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Map;

/// Builds a region from its scenery, and places its battles.
static class RegionLook
{
    /// Depths within a region.
    const float onGround = 1.5f;
    /// <summary>
    /// Relative to the ground: 1.5 - 0.6 puts the castle at 0.9, nearer to the camera. Towers use
    /// it as an offset from their node.
    /// </summary>
    const float beforeThings = -0.6f;
    const float label = 0.5f;

    /// The left edge of a screen of 1600 points, with the origin in its middle.
    const float left = -8;

    [Template("regions/*")]
    internal static SceneObject Create(SceneryData scenery, string name)
    {
        var title = Skin.Words("", 44);
        var land = Landscape.Create(scenery, null);
        land.Add(Parallax.Of(land));
        // The callback expects a SceneryLayer on each child of the land, so children of another
        // kind must not be added there.
        Pieces.Get("glow", glow =>
        {
            foreach (var layer in land.Children)
                layer.Get<SceneryLayer>()!.glow = glow;
        });
        var region = new UiRegion
        {
            lightColor = scenery.light,
            lightIntensity = scenery.numbers["intensity"],
            regionTitle = title,
            fetchPictures = scenery.FetchPictures,
        };
        var at = scenery.places["title"][0] / 100;
        var fading = new CanvasGroup { blocksRaycasts = false };
        // The attach nodes mark the two ends of the land. A width of 3200 points puts the next
        // region's node at -8 + 32 = 24.
        var made = new SceneObject(name, region)
        {
            region.PreviousRegionAttachNode.At(left, 0, 0),
            region.NextRegionAttachNode.At(left + scenery.numbers["width"] / 100, 0, 0),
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
        // The castle is optional, but scenery that has a place for it must also give castleHeight.
        if (scenery.places.TryGetValue("castle", out var hill))
            made.Add(MapCastle.Create(scenery.numbers["castleHeight"]).At(hill[0].X / 100, hill[0].Y / 100, onGround + beforeThings));
        region.placeBattles = data => PlaceBattles(made, scenery, data);
        return made;
    }

    static bool IsTower(BattleData battle) => battle.nodeType is BattleNodeEnum.Type.CASTLE or BattleNodeEnum.Type.CASTLE_MAP;

    /// <summary>
    /// This is an iterator: nothing is placed until the result is enumerated, and enumerating it
    /// twice would add the nodes twice.
    /// </summary>
    static IEnumerable<BattleNode> PlaceBattles(SceneObject land, SceneryData scenery, RegionData region)
    {
        var battles = region.GetBattleDatas();
        // Also true when the region list is missing or empty.
        var isFirstLand = GameDataManager.Current!.GetRegionList(region.mode)?.regionList is not [var first, ..] || first == region;
        var (places, towers) = (scenery.places["battles"], scenery.places["tower"]);
        // The last towers take the last places.
        var next = Math.Max(0, towers.Length - battles.Count(IsTower));
        // With five places, the sixth battle has i = 5 and a Lerp factor of 2, which lies one full
        // step beyond the last place. Running over therefore needs at least two places.
        foreach (var (i, battle) in battles.Index())
        {
            // Battles without a place continue in the direction of the last two.
            var place = (i < places.Length ? places[i] : Vector2.Lerp(places[^2], places[^1], i - places.Length + 2)) / 100;
            // Beside the plate, where nothing on the ground can hide it. There the fog at the map's edge covers the first one.
            var number = isFirstLand && i == 0 ? new Vector2(0, -0.92f) : new(-0.88f, 0.12f);
            // Tower places are absolute, so the battle's own place is subtracted. With three tower
            // places and one tower battle, next starts at 2 and the last place is used. Towers in
            // excess of the places get the fixed offset.
            var tower = IsTower(battle) && next < towers.Length ? towers[next++] / 100 - place : new(0.2f, 0.42f);
            var node = Node(battle, tower, number);
            // Each later battle lies 0.001 nearer to the camera, which gives overlapping nodes a
            // fixed order.
            land.Add(node.At(place.X, place.Y, onGround - i * 0.001f));
            yield return node.Get<BattleNode>()!;
        }
    }

    static SceneObject Node(BattleData battle, Vector2 towerPlace, Vector2 numberPlace)
    {
        var selection = new SceneObject("Selection", new PieceRenderer("turn-ring", 92)).At(0, 0, 0.05f).Hidden();
        var place = new BattleNode(selection) { stageNumber = Skin.Words("", 30, wrap: false) };
        place.SetBattleData(battle);
        // Uses the same test as the counting of tower places in PlaceBattles; the two must agree,
        // or towers would take the wrong places.
        var view = IsTower(battle) ? new UiBattleNodeCastle(place) : new UiBattleNodeSpot(place);
        // MapStage looks for shapes, so this circle, and the box of a tower, can also be reached
        // by keyboard.
        var node = new SceneObject("Battle " + battle.GetNodeText(), place, new CircleShape { radius = 0.7f }, view);
        if (view is UiBattleNodeCastle { tower: var tower })
            // The picture is shifted up, so that the tower stretches from its foot.
            node.Add(
                new SceneObject("Tower", new BoxShape { size = new(0.9f, 2), offset = new(0, 1) })
                    .At(towerPlace.X, towerPlace.Y, beforeThings)
                    .With(new SceneObject("Picture", tower).At(0, 1, 0))
            );
        // The small depths stack the parts: the selection ring lies behind the plate, and the sign
        // and the number in front of it.
        node.Add([
            selection,
            new SceneObject("Plate", view.plate),
            new SceneObject("Sign", view.sign).At(0, 0.06f, -0.01f),
            new SceneObject("Platform", new SkeletonRenderer(), view.platform),
            view.crownTransform.At(0, 0.06f, 0),
            view.notableRewardContainer.At(0.86f, 0.1f, -0.2f),
            new SceneObject("Number", new Canvas { mode = CanvasMode.World, takesPresses = false }) { localScale = new(0.01f) }
                .With(new SceneObject("Words", Skin.Middle(120, 44), place.stageNumber))
                .At(numberPlace.X, numberPlace.Y, -0.1f),
        ]);
        // The stars stand at x = -0.34, 0 and 0.34, the middle one lower. Reading back index i
        // relies on the view's list being empty beforehand.
        for (var i = 0; i < 3; i++)
        {
            view.starRenderers.Add(new("star-off", 38));
            node.Add(new SceneObject("Star", view.starRenderers[i]).At((i - 1) * 0.34f, i == 1 ? -0.54f : -0.46f, -0.02f - i * 0.001f));
        }
        return node;
    }
}
