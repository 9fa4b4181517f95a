/*
 * Builds the scene objects of a battlefield from scenery data and joins them under one
 * "Environment" root. Create makes the landscape first, then two depth marks, a placeholder camera
 * and one team object for the left side and for each group of foes, and hands references to them
 * to the scene manager and the unit scaler on the root. Points come from the data in artwork units
 * and are multiplied by scale; where a place is missing, a built-in layout is used.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Battle;

/// Creates the environment of a battle from a landscape, whose points define the positions of both sides.
public static class BattleStage
{
    /// World units per point of the artwork.
    const float scale = 0.01f;

    public static SceneObject Create(SceneryData data, Sprite? glow, UltimateSkillCinematicController? cinematic)
    {
        var landscape = Landscape.Create(data, glow);
        PutFrontBeforeFighters(landscape, cinematic);
        landscape.Add(new LandscapeFitter());
        landscape.Add(Parallax.Of(landscape));
        SceneObject far = Mark(data, "far", "farScale", 0.96f),
            near = Mark(data, "near", "nearScale", 1.04f),
            camera = new("CameraPlacement", new Camera { size = 4.5f, background = Skin.Night });
        var left = Team(BattleSceneManager.TeamSide.Left, Places(data, "heroes"));
        List<SceneObject> right = [Team(BattleSceneManager.TeamSide.Right, Places(data, "foes"))];
        // The numbering must have no gap: with foes-1 and foes-3, only foes-1 is added. The plain
        // "foes" group stays first in the list and is also the manager's rightTeamSlot.
        for (var i = 1; data.places.ContainsKey($"foes-{i}"); i++)
            right.Add(Team(BattleSceneManager.TeamSide.Right, Places(data, $"foes-{i}")));
        var scaler = new BattleUnitScaler { farPoint = far, nearPoint = near };
        var manager = new BattleSceneManager
        {
            leftTeamSlot = left.Need<BattleTeamSlot>(),
            rightTeamSlot = right[0].Need<BattleTeamSlot>(),
            rightTeamSlots = right.ConvertAll(r => r.Need<BattleTeamSlot>()),
            mainCameraPlacement = camera.Need<Camera>(),
            battleUnitScaler = scaler,
        };
        return new("Environment", manager, scaler) { landscape, far, near, camera, left, right };
    }

    /// The foreground, such as grass and fireflies.
    static void PutFrontBeforeFighters(SceneObject landscape, UltimateSkillCinematicController? cinematic)
    {
        const float beforeFighters = -8;
        // Child order decides what is foreground: only layers after the last "ground" are moved.
        // Without such a layer the index is -1 and nothing changes.
        var ground = landscape.Children.Select(c => c.name).ToList().LastIndexOf("ground");
        if (ground < 0)
            return;
        foreach (var (i, layer) in landscape.Children.Index())
            if (i > ground)
            {
                layer.localPosition = layer.localPosition with { Z = beforeFighters - i };
                layer.Add(new UltimateSkillCinematicAlphaController(cinematic));
            }
    }

    /// <summary>
    /// A missing or empty entry gives four staggered places, since BattleTeamSlot reads its first
    /// slot without a check. Foes get x 1.4, 3, 4.6 and 6.2 with y alternating between -1.2 and
    /// -2.6; heroes get the same with negative x.
    /// </summary>
    static Vector2[] Places(SceneryData data, string name) =>
        data.places.TryGetValue(name, out var points) && points.Length > 0
            ? Array.ConvertAll(points, p => p * scale)
            :
            [
                .. Enumerable
                    .Range(0, 4)
                    .Select(i => new Vector2((name == "heroes" ? -1 : 1) * (1.4f + i * 1.6f), i % 2 == 0 ? -1.2f : -2.6f)),
            ];

    /// <summary>
    /// The mark's own scale is the unit scale at its height, which BattleUnitScaler interpolates.
    /// With the defaults, 0.96 at y -1 and 1.04 at y -3, a unit at y -2 gets 1.
    /// </summary>
    static SceneObject Mark(SceneryData data, string place, string size, float otherwise)
    {
        var at = data.places.TryGetValue(place, out var points) ? points[0] * scale : new(0, place == "far" ? -1 : -3);
        return new(place, []) { localPosition = new(at, 0), localScale = new(data.numbers.GetValueOrDefault(size, otherwise)) };
    }

    /// <summary>
    /// The slots keep the order of the places, while their names count from 1. The depth of 0 given
    /// here is replaced by the slot's height when BattleUnitSlot is created.
    /// </summary>
    static SceneObject Team(BattleSceneManager.TeamSide side, Vector2[] places)
    {
        var team = new BattleTeamSlot { side = side };
        var root = new SceneObject(side.ToString(), team);
        foreach (var (i, place) in places.Index())
        {
            var slot = new BattleUnitSlot();
            team.unitSlotList.Add(slot);
            root.Add(new SceneObject($"Place_{i + 1}", slot) { localPosition = new(place, 0) });
        }
        return root;
    }
}
