using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home.Map;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Castle;

/// The look of a floor: its rooms, and the hall behind them.
public sealed class CastleFloorView : Component
{
    public required int indexSkinCell;
    public required Func<SceneObject> cell;
    public required Func<SceneObject> stairs;

    /// The picture behind the enemies in <see cref="CastleBattlePopup"/>.
    public required string battleBackground;

    static readonly Color rosyMist = Color.Hex("#E2B6BC");
    static readonly Color violetMist = Color.Hex("#BBAAF0");

    /// Things in the background are a little darker than those that can be touched.
    static readonly Color distance = Color.Hex("#B4A2CC");

    [Template("castle/floor-1")]
    static SceneObject Lower() => Create(0, "castle-hall-1");

    [Template("castle/floor-2")]
    static SceneObject Upper() => Create(1, "castle-hall-2");

    [Template("castle/kitchen")]
    static SceneObject Kitchen() => Furnished(Create(0, "castle-hall-1"), "castle-hall-kitchen", rosyMist);

    [Template("castle/ballroom")]
    static SceneObject Ballroom() => Furnished(Create(1, "castle-hall-2"), "castle-hall-ballroom", violetMist);

    [Template("castle/attic")]
    static SceneObject Attic() => Furnished(Create(1, "castle-hall-2"), "castle-hall-attic", violetMist);

    [Template("castle/roof")]
    static SceneObject Roof()
    {
        var floor = Create(1, "castle-hall-sky");
        floor.Find("Hall")!.Add(new SceneObject("Moon", new PieceRenderer("castle-hall-moon")).At(3.9f, 2.5f, -0.1f));
        return Furnished(floor, "castle-hall-roof", violetMist);
    }

    /// Puts a row of things into the mist of the hall.
    static SceneObject Furnished(SceneObject floor, string things, Color mist)
    {
        var walls = floor.Find("Hall")!;
        for (var i = -2; i <= 2; i++)
        {
            walls.Add(new SceneObject("Things", new PieceRenderer(things) { color = distance }).At(i * 16, 0, -0.2f));
            walls.Add(new SceneObject("Mist", new PieceRenderer("castle-hall-mist") { color = mist }).At(i * 16, 0, -0.3f));
        }
        return floor;
    }

    /// A tower under the night sky, with Lady Dimity before the moon.
    [Template("castle/floor-moon")]
    static SceneObject Moonlit()
    {
        var floor = Create(1, "moonrise");
        // No shadow, because she flies.
        var lady = new LoadedSkeleton("figures/dimity") { whenThere = figure => figure.hasShadow = false };
        lady.Play("Idle", true);
        floor.Find("Hall")!.Add(new SceneObject("Moon", new SkeletonRenderer(), lady) { localScale = new(0.99f) }.At(0.86f, 1.39f, -1));
        return floor;
    }

    /// The picture of the hall is repeated for the longest floor. It moves at half the speed of the rooms.
    static SceneObject Create(int skin, string hall)
    {
        var walls = new SceneObject("Hall").At(0, 0, 100);
        for (var i = -2; i <= 2; i++)
            walls.Add(new SceneObject("Wall", new PieceRenderer(hall)).At(i * 16, 0, 0));
        return new(
            "Floor",
            new CastleFloorView
            {
                indexSkinCell = skin,
                cell = CastleCellView.Create,
                stairs = () => CastleCellStairs.Create(skin + 1),
                battleBackground = hall,
            },
            // The hall stands in the middle when the camera does.
            new Parallax { layers = [new(walls, new(-0.5f, 0))], referencePosition = walls }
        )
        {
            walls,
        };
    }
}
