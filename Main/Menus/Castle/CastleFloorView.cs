using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home.Map;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Castle;

/// How the rooms of a floor look, and the hall in which they float.
public sealed class CastleFloorView : Component
{
    public required int indexSkinCell;
    public required Func<SceneObject> cell;
    public required Func<SceneObject> stairs;

    /// The picture behind the enemies of a room.
    public required string battleBackground;

    /// The cellar and the kitchen.
    [Template("castle/floor-1")]
    static SceneObject Lower() => Create(0, "castle-hall-1");

    [Template("castle/floor-2")]
    static SceneObject Upper() => Create(1, "castle-hall-2");

    /// A tower under the sky, with somebody on the moon.
    [Template("castle/floor-moon")]
    static SceneObject Moonlit()
    {
        var floor = Create(1, "moonrise");
        // She flies.
        var lady = new LoadedSkeleton("figures/dimity") { whenThere = figure => figure.hasShadow = false };
        lady.Play("Idle", true);
        floor.Find("Hall")!.Add(new SceneObject("Moon", new SkeletonRenderer(), lady) { localScale = new(1.24f) }.At(0.86f, 0.74f, -1));
        return floor;
    }

    /// The hall repeats itself as often as the longest floor needs, and moves at half the speed of the rooms.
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
            new Parallax { layers = [new(walls, new(-0.5f, 0))] }
        )
        {
            walls,
        };
    }
}

/// The way up, behind the last chest of a floor.
public sealed class CastleCellStairs : Component
{
    public void Appear()
    {
        owner.SetActive(true);
        new Tween(this, 0.6f, 1, 0.4f, size => owner.localScale = new(size)) { ease = Ease.OutBack };
    }

    /// They lie half a step higher than the chest, so that the rooms touch.
    internal static SceneObject Create(int look) =>
        new("Stairs", new CastleCellStairs(), new BoxShape { size = new(2.4f, 2.8f), offset = new(0, 1.6f) })
        {
            new SceneObject("Floor", new PieceRenderer($"castle-cell-{look}-on")).At(0, 0.98f - 0.34f, 0.9f),
            new SceneObject("Steps", new PieceRenderer("castle-stairs", 200)).At(0, 0.98f - 0.24f + 1, 0.8f),
            new SceneObject("Hand", new PieceRenderer("castle-hand", 85), new Pointing()).At(1.05f, 1.5f, 0.7f),
        };

    sealed class Pointing : Component
    {
        Vector3 place;

        protected override void OnStart() => place = owner.localPosition;

        protected override void OnFrame() =>
            owner.localPosition = place + new Vector3(0, 0.05f * MathF.Sin((float)Clock.Now * MathF.Tau / 1.2f), 0);
    }
}
