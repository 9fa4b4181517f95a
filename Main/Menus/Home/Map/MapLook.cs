/*
 * Builds the scene objects that maps share, and the small effects played on them. World makes a
 * tree with the camera and a hidden player marker, and FoggyWorld adds a cloud bank on either
 * side. Depth runs along z, with the camera at -2000, the marker at -1000 and the fog at -900. At
 * is the placing helper the builders chain on. Halo, Burst and Appear are for objects already in a
 * scene, and they move by tweens or by the per-frame components at the end.
 */
using System.Numerics;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Home.Map;

/// Builds what every map has: the camera, the marker and the fog. A hundred points are one world unit.
static class MapLook
{
    /// With fog at both ends.
    public static SceneObject FoggyWorld() => World().With(Clouds("LeftClouds", -1), Clouds("RightClouds", 1));

    public static SceneObject World()
    {
        // With no team, or a team without units, the pattern does not match and hero is null. The
        // marker is then built with a null portrait.
        var hero = UserInfo.Get().TeamManager.teams.FirstOrDefault()?.teamUnitIds.FirstOrDefault() is { } id
            ? UserInfo.Get().UnitManager.GetUnitConfig(id)
            : null;
        return new("WorldMap")
        {
            Camera(new MapCamera()),
            new SceneObject("PlayerToken")
            {
                new SceneObject("Pin", new Bobbing())
                {
                    // A height of 150 points makes the ring 1.5 world units tall.
                    new SceneObject("Ring", new PieceRenderer("node-marker", 150)).At(0, 0.82f, 0.01f),
                    Face(hero?.unitData?.icon).At(0, 0.96f, 0),
                },
            }
                .At(0, 0, -1000)
                .Hidden(),
        };
    }

    public static SceneObject Camera(MapCamera mover) =>
        new("MapCamera", mover.MyCamera, mover) { localPosition = new(0, 0, -2000), tag = Parallax.CameraTag };

    /// The marker shows the first hero of the team.
    static SceneObject Face(AssetReference? portrait)
    {
        // The portrait starts with alpha 0, so until it becomes visible the marker shows the plain
        // Ground disc beneath it.
        var face = new RoundImage { raycastTarget = false, color = Color.White.WithAlpha(0) };
        var loaded = new LoadedImage { icon = face, originalColor = Color.White };
        loaded.LoadIcon(portrait);
        return new SceneObject("Face", new Canvas { mode = CanvasMode.World, takesPresses = false }, loaded)
        {
            // The canvas is laid out in points, so this scale turns its 78 point disc into 0.78
            // world units.
            localScale = new(0.01f),
        }.With(
            new SceneObject("Ground", Skin.Middle(78, 78), new RoundImage { color = Skin.Sky, raycastTarget = false }),
            new SceneObject("Portrait", Skin.Middle(78, 78), face)
        );
    }

    /// <summary>
    /// Replaces the whole local position and returns the same object, so that it can be chained
    /// inside an initializer.
    /// </summary>
    public static SceneObject At(this SceneObject o, float x, float y, float z)
    {
        o.localPosition = new(x, y, z);
        return o;
    }

    /// A bank of fog, thin at its rim and wide enough for the widest screen. Its clouds differ in size, and get darker behind the rim.
    static SceneObject Clouds(string name, int side)
    {
        var bank = new SceneObject(name).At(0, 0, -900);
        for (var column = 0; column < 5; column++)
        for (var row = 0; row < 6; row++)
        {
            // Beyond the rim the remainder runs from 0 to 3, which gives sizes from 1.4 to 2.15.
            // Column 1, row 0 has remainder 3 and gets 2.15.
            var size = column == 0 ? 1.2f : 1.4f + 0.25f * ((row * 2 + column * 3) % 4);
            var light = 1 - 0.09f * column;
            // Odd rows are pushed 0.7 outwards so that the columns do not line up. Row depths add
            // up to at most 0.05, less than the 0.1 between columns, so no two clouds of a bank
            // share a depth.
            bank.Add(
                new SceneObject(
                    "Cloud",
                    new SkeletonRenderer { color = new Color(light * 0.96f, light * 0.96f, light, column == 0 ? 0.4f : 1) },
                    new LoadedSkeleton("things/fog")
                )
                {
                    // A negative width mirrors the cloud, in a chequered pattern, so that
                    // neighbours do not look alike.
                    localScale = new((row + column) % 2 == 0 ? size : -size, size),
                }.At(side * (1.9f + column * 2.2f + row % 2 * 0.7f), 4.2f - row * 1.7f, -column * 0.1f + row * -0.01f)
            );
        }
        return bank;
    }

    public static SceneObject Halo() =>
        new SceneObject("Halo", new PieceRenderer("warm-glow", 260) { color = new(1, 1, 1, 0.85f) }, new Breathing()).At(0, 0, 0.1f);

    /// <summary>
    /// Returns at once. The sparks are children of the place, move with it, and destroy themselves
    /// when their tween completes.
    /// </summary>
    public static void Burst(SceneObject place)
    {
        const int count = 12;
        for (var i = 0; i < count; i++)
        {
            // Sparks are 30 degrees apart, shifted by up to 9 either way, so two neighbours keep
            // at least 12 degrees between them.
            var (sin, cos) = MathF.SinCos((i + Dice.Any.Between(-0.3f, 0.3f)) * MathF.Tau / count);
            var (way, size) = (new Vector2(cos, sin * 0.7f) * Dice.Any.Between(0.9f, 1.7f), Dice.Any.Between(0.6f, 1.2f));
            var spark = new PieceRenderer("star", 52);
            var star = new SceneObject("Spark", spark).At(0, 0.1f, -0.3f);
            place.Add(star);
            _ = new Tween(spark, 0, 1, 0.8f, share =>
            {
                // They slow down and sink a little.
                var gone = 1 - (1 - share) * (1 - share);
                // Halfway through, a spark has gone 75% of its way, sunk by 0.1 and kept 75% of
                // its size. It ends at size zero, so its removal is not seen.
                star.localPosition = new(way.X * gone, 0.1f + way.Y * gone - 0.4f * share * share, -0.3f);
                star.localScale = new(size * (1 - share * share));
            }) { completed = star.Destroy };
        }
    }

    /// <summary>
    /// The tween needs a component to run on. The player marker has none of its own, so its first
    /// child's is taken; a marker with neither would fail here. It changes the scale alone and does
    /// not unhide the marker.
    /// </summary>
    public static void Appear(SceneObject marker) =>
        new Tween(marker.Get<Component>() ?? marker.Children[0].Get<Component>()!, 0, 1, 0.45f, t =>
            marker.localScale = new(0.5f + 0.5f * t, t)
        )
        {
            ease = Ease.OutBack,
        };

    sealed class Bobbing : Component
    {
        /// <summary>
        /// Moves between 0 and 0.1 above the parent. The whole position is overwritten in each
        /// frame, so an offset belongs on the parent, as with Pin inside PlayerToken.
        /// </summary>
        protected override void OnFrame() => owner.localPosition = new(0, 0.05f + 0.05f * MathF.Sin((float)Clock.Now * 3), 0);
    }

    sealed class Breathing : Component
    {
        protected override void OnFrame() => owner.localScale = new(1 + 0.08f * MathF.Sin((float)Clock.Now * 3));
    }
}
