/*
 * Builds the scene graph of a film from its data and turns its lists of moves into timelines.
 * Create casts the actors before it scripts the timelines, because Script looks up the actors that
 * exist by then. When a timeline reaches a move, Begin starts tweens on the letter values of the
 * actors or the camera, which place themselves from these values. IsReady tells the caller when
 * the stage can be shown.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Story;

/// The stage of a cinematic: a landscape, the things in front of it, and a <see cref="Timeline"/> for each list of moves. It is made for
/// 16:9; wider windows show more of the landscape.
public sealed class FilmStage : Component
{
    readonly Dictionary<string, FilmActor> actors = [];
    readonly FilmCamera camera = new();

    /// Whether everything is loaded.
    public bool IsReady => !Pieces.AreComing && actors.Values.All(a => a.IsThere);

    public static SceneObject Create(CinematicData film, SceneryData scenery)
    {
        var stage = new FilmStage();
        Sprite? glow = null;
        Pieces.Get("glow", found => glow = found);
        var landscape = Landscape.Create(scenery, glow, 0.01f);
        landscape.Add(Parallax.Of(landscape));
        var root = new SceneObject("FilmStage", stage)
        {
            new SceneObject("Camera", new Camera { background = Skin.Night, isMain = true }, stage.camera),
            landscape,
        };
        foreach (var (name, thing) in film.things)
        {
            if (thing.places.Count == 0)
                root.Add(stage.Cast(name, thing, new(thing.x, thing.y)));
            // Three places for "tree" give tree1, tree2 and tree3, each an actor of its own.
            foreach (var (i, place) in thing.places.Index())
                root.Add(stage.Cast($"{name}{i + 1}", thing, new(place[0], place[1])));
        }
        // The layers in front of the ground are drawn over the actors.
        var ground = scenery.layers.FindLastIndex(l => l.name == "ground");
        // Child i of the landscape is taken for layer i. With the ground at index 2, layer 3 gets
        // Z -8, well in front of the actors, whose depths differ by only 0.01. Without a ground
        // the index is -1 and nothing is moved.
        foreach (var (i, layer) in landscape.Children.Index())
            if (ground >= 0 && i > ground)
                layer.localPosition = layer.localPosition with { Z = -5 - i };
        foreach (var (name, moves) in film.timelines)
            root.Add(new SceneObject(name, stage.Script(moves)));
        root.Add(Bars());
        return root;
    }

    SceneObject Cast(string name, FilmThing thing, Vector2 place)
    {
        // Count is read before the actor is added: the first gets depth 0, the next -0.01, so
        // later things lie over earlier ones.
        var actor = new FilmActor(thing, place) { depth = -0.01f * actors.Count, camera = camera };
        actors[name] = actor;
        return FilmActor.Create(name, thing, actor);
    }

    Timeline Script(List<FilmMove> moves)
    {
        var calls = new List<(float, Action)>();
        var end = 0f;
        foreach (var move in moves)
        {
            var cast = move.who == "Camera" ? [camera] : actors.Where(a => move.IsFor(a.Key)).Select(Filmed (a) => a.Value).ToArray();
            foreach (var (i, who) in cast.Index())
            {
                // Actors that share a move start one after another: with at 2, each 0.5 and length
                // 1, the third starts at 3 and the timeline lasts until at least 4.
                var start = move.at + i * move.each;
                calls.Add((start, () => Begin(who, move)));
                end = Math.Max(end, start + move.length);
            }
            // Played once per move, however many actors it has, and without making the timeline
            // longer.
            if (move.sound.Length > 0)
            {
                var sound = Core.SoundAssets.Sound(move.sound);
                calls.Add((move.at, () => Core.SoundManager.instance.PlayMenuSound(sound)));
            }
        }
        return new(end) { calls = [.. calls] };
    }

    void Begin(Filmed who, FilmMove move)
    {
        // Starts from the present value, so a move goes on from wherever the last one left the
        // actor.
        foreach (var (value, goal) in move.goals)
            _ = new Tween(this, who[value], goal, move.length, now => who[value] = now) { ease = move.ease };
        if (who is FilmActor actor)
            actor.Play(move.clip, move.face);
    }

    /// Bars above and below the picture, for windows that are higher than 16:9.
    static SceneObject Bars()
    {
        return new("Bars", new Canvas { sortingLayer = SortingLayer.AboveDefault })
        {
            // Each bar spans half the canvas less 450: at a height of 1000 it is 50 high, at 900
            // it vanishes.
            Bar(new(0, 0), new(1, 0.5f), new(0, -450)),
            Bar(new(0, 0.5f), new(1, 1), new(0, -450)),
        };

        // From the window's edge to the edge of the picture.
        SceneObject Bar(Vector2 from, Vector2 to, Vector2 less) =>
            new(
                "Bar",
                new RectTransform
                {
                    anchorMin = from,
                    anchorMax = to,
                    sizeDelta = less,
                    pivot = new(from.X == 0 ? 0 : 1, from.Y == 0 ? 0 : 1),
                },
                new Image { color = Skin.Night, raycastTarget = false },
                new RectMask()
            )
            {
                // All three strips begin at the picture and later ones cover earlier ones, which
                // leaves 4 of outline, 6 of honey and 4 of outline.
                Edge(from.Y == 0 ? 1 : 0, 14, Skin.Outline),
                Edge(from.Y == 0 ? 1 : 0, 10, Skin.Honey),
                Edge(from.Y == 0 ? 1 : 0, 4, Skin.Outline),
            };

        // 0 is the lower edge of a bar, 1 the upper one.
        SceneObject Edge(float side, float height, Color color) =>
            new(
                "Edge",
                new RectTransform
                {
                    anchorMin = new(0, side),
                    anchorMax = new(1, side),
                    sizeDelta = new(0, height),
                    pivot = new(0.5f, side),
                },
                new Image { color = color, raycastTarget = false }
            );
    }
}
