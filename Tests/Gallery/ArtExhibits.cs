/*
 * Offers the built art as named gallery exhibits. The first use of Art finds the project folder,
 * builds the art and opens the result; All then lists names with actions, and a scene is made only
 * when its action is called. Such an action sets the camera with Look and fills the active scene
 * with figures, things, effects or landscapes. Two components keep a scene going from frame to
 * frame: SlowWalk moves the main camera, and EffectStand plays an effect over and over.
 */
using System.Numerics;
using Tarnwick.Content.Builder.Art;
using Tarnwick.Engine;

namespace Tarnwick.Gallery;

/// Every figure, clip, effect, stage and region by name. Changed sources are drawn first.
static class ArtExhibits
{
    /// <summary>
    /// Runs once, at the first use of Art; everyone after that shares the same folder. If it
    /// throws, the Lazy keeps the exception and throws it again at each later use.
    /// </summary>
    static readonly Lazy<ArtFolder> art = new(() =>
    {
        var root = AppContext.BaseDirectory;
        // Climbs from the program's own folder until one holds the solution file. GetDirectoryName
        // gives null at the root of the drive, which ends the search with an exception.
        while (!File.Exists(Path.Combine(root, "Tarnwick.slnx")))
            root = Path.GetDirectoryName(root) ?? throw new DirectoryNotFoundException("The project lies nowhere above the gallery");
        var built = Path.Combine(root, ".built", "art");
        // Must be finished before the folder is opened below, since that reads what is built here.
        new ArtBuilder(Path.Combine(root, "Content", "Art"), built).Build(null, Console.WriteLine);
        return new(built);
    });

    /// For other exhibits too: <c>ArtExhibits.Art.Sprite("button-green")</c>.
    public static ArtFolder Art => art.Value;

    [Exhibits]
    static IEnumerable<(string, Action)> All()
    {
        // Cuts the prefix off, "figures/wren" becoming "wren", because Figure puts it back and
        // ultimates use the bare name.
        var figures = Art.Keys("figures").Select(f => f["figures/".Length..]).ToList();
        // Wren's clips stand for everybody's: each figure is asked for these names, and a clip
        // that Wren lacks gets no exhibit here.
        var clips = Art.Figure("figures/wren").clips.Keys.ToList();
        foreach (var who in figures)
        {
            yield return ($"figures/{who}", () => Lineup(clips.Select(c => (who, c)), 8));
            foreach (var clip in clips)
                yield return ($"figures/{who}/{clip}", () => Lineup([(who, clip)], 1));
        }
        foreach (var clip in clips)
            yield return ($"clips/{clip}", () => Lineup(figures.Select(f => (f, clip)), 9));
        foreach (var mood in new[] { "happy", "awe", "sleep", "sad", "angry" })
            yield return ($"moods/{mood}", () => Lineup(figures.Select(f => (f, "Idle")), 9, mood));
        foreach (var who in figures)
            yield return ($"ultimates/{who}", () => Ultimate(who));
        foreach (var thing in Art.Keys("things"))
            yield return (thing, () => Thing(thing));
        foreach (var effect in Art.Effects.Effects.Keys)
            yield return ($"effects/{effect}", () => Effect([effect]));
        // Joins each mood to "hit-big" with a dot, a combined name that Effects.Find resolves in
        // Effect.
        yield return ("effects/moods", () => Effect([.. Art.Effects.Moods.Keys.Select(m => "hit-big." + m)]));
        foreach (var stage in Art.Keys("stages"))
            yield return (stage, () => Stage(stage));
        foreach (var region in Art.Keys("regions"))
            yield return (region, () => Region(region));
    }

    static void Look(float size, string background = "#5C5590") =>
        Scenes.Active.Add(
            new(
                "Camera",
                new Camera
                {
                    size = size,
                    background = Color.Hex(background),
                    isMain = true,
                }
            )
        );

    /// <summary>
    /// Adds a figure and starts its clip, looping if the clip's own data says so. The Completed
    /// handler is attached once; it calls Set again after 0.6, and the end of that run triggers it
    /// anew. Mirroring is a scale of -1 in x.
    /// </summary>
    static SkeletonRenderer Figure(string who, string clip, Vector3 place, bool mirrored = false)
    {
        var figure = new SkeletonRenderer { data = Art.Figure("figures/" + who) };
        Scenes.Active.Add(new(who, figure) { localPosition = place, localScale = new(mirrored ? -1 : 1, 1) });
        // Clips that end start again after a moment.
        if (figure.Skeleton!.Tracks.Set(clip, figure.data.clips[clip].loop) is { Loop: false })
            figure.Skeleton.Tracks.Completed += entry => figure.Delay(() => figure.Skeleton.Tracks.Set(clip, false), 0.6f);
        return figure;
    }

    /// <summary>
    /// Sets figures out in a grid centred on x = 0, row by row from the top, all with the same
    /// mood; null sets none.
    /// </summary>
    static void Lineup(IEnumerable<(string Who, string Clip)> all, int columns, string? mood = null)
    {
        var list = all.ToList();
        // Rounds up: 20 figures in 9 columns give 28 / 9 = 3 rows.
        var rows = (list.Count + columns - 1) / columns;
        // Takes the larger need: 3 rows ask for 4.8 and 9 columns for 6.75, so 6.75 is used.
        Look(Math.Max(rows * 1.6f, columns * 0.75f));
        // Here i / columns is a whole-number division, the row. With 9 columns and 3 rows the
        // first figure stands at x = -4 * 2.6 = -10.4 and y = 3.1 - 1.2 = 1.9. The row is also the
        // z.
        for (var i = 0; i < list.Count; i++)
            Figure(
                list[i].Who,
                list[i].Clip,
                new((i % columns - (columns - 1) / 2f) * 2.6f, ((rows - 1) / 2f - i / columns) * 3.1f - 1.2f, i / columns)
            ).Skeleton!.mood = mood;
    }

    static void Ultimate(string who)
    {
        Look(5.4f, "#8C3A7C");
        var figure = new SkeletonRenderer { data = Art.Figure("ultimates/" + who) };
        Scenes.Active.Add(new(who, figure));
        figure.Skeleton!.Tracks.Set("SlideIn", true);
    }

    /// All clips side by side.
    static void Thing(string key)
    {
        var data = Art.Figure(key);
        // Bounds are in hundredths of a scene unit. The longer side plus a gap of 0.6 is the room
        // that each clip gets.
        var wide = Math.Max(data.bounds.Width, data.bounds.Height) / 100 + 0.6f;
        // Wide enough for the whole row, but never too low for a single clip: four clips with a
        // room of 3 need 12 / 3.4 = 3.5, one clip 2.25.
        Look(Math.Max(wide * 0.75f, data.clips.Count * wide / 3.4f));
        foreach (var (i, clip) in data.clips.Values.Index())
        {
            var thing = new SkeletonRenderer { data = data };
            // Places the clips symmetrically about x = 0 and takes off the middle of the bounds,
            // so that things with their origin at the foot are centred too.
            Scenes.Active.Add(
                new(clip.name, thing) { localPosition = new((i - (data.clips.Count - 1) / 2f) * wide, -data.bounds.Center.Y / 100, 0) }
            );
            thing.Skeleton!.Tracks.Set(clip.name, true);
        }
    }

    /// Plays effects again and again on Wren, or from Quill to a beadle; status effects end after some seconds.
    static void Effect(string[] names)
    {
        Look(names.Length > 1 ? 3.2f : 2.6f);
        for (var i = 0; i < names.Length; i++)
        {
            // Up to five stands in a row, centred, with further rows 2.9 lower. Of seven effects
            // the sixth (i = 5) stands at x = -4.4 and y = 0.4 - 2.9 = -2.5; a single one stands
            // at 0 and -1.2.
            var at = new Vector3((i % 5 - Math.Min(4, names.Length - 1) / 2f) * 2.2f, names.Length > 5 ? 0.4f - i / 5 * 2.9f : -1.2f, 0);
            Scenes.Active.Add(new("Stand", new EffectStand { effect = Art.Effects.Find(names[i])! }) { localPosition = at });
        }
    }

    static void Stage(string key)
    {
        Look(4.5f);
        var data = Art.Scenery(key);
        var stage = Landscape.Create(data, Art.Sprite("glow"));
        stage.Add(Parallax.Of(stage));
        Scenes.Active.Add(stage);
        string[] team = ["wren", "thimble", "tilda", "quill", "brackle", "sackjack", "honk", "gnaw"];
        // A stage without four places for heroes is shown empty and without the camera walk, which
        // is only added at the end.
        if (!data.places.TryGetValue("heroes", out var heroes) || heroes.Length < 4)
            return;
        var ground = data.layers.FindIndex(l => l.name == "ground");
        // Heroes come first, so indexes from 4 on are foes and get mirrored. The team has eight
        // names, so there may be no more than eight places in all.
        var places = heroes.Concat(data.places["foes"]).ToArray();
        // The z depends on how many layers follow the ground, less a half. With six layers and the
        // ground at index 4 that is 0.5; a place at y = -200 takes off 0.1 more, so lower places
        // get a smaller z.
        for (var i = 0; i < places.Length; i++)
            Figure(
                team[i],
                "Idle",
                new(places[i].X / 100, places[i].Y / 100, data.layers.Count - 1 - ground - 0.5f + places[i].Y / 2000),
                i >= 4
            ).color = data.light;
        Scenes.Active.Add(new("Walk", new SlowWalk()));
    }

    static void Region(string key)
    {
        Look(4.5f, "#1B1E3F");
        Scenes.Active.Add(Landscape.Create(Art.Scenery(key), Art.Sprite("glow")));
        Scenes.Active.Add(new("Walk", new SlowWalk { from = 0, to = 5.6f }));
    }
}

/// Moves the camera to and fro, to show the depth of the layers.
sealed class SlowWalk : Component
{
    public float from = -1;
    public float to = 1;

    /// <summary>
    /// The share swings smoothly from 0 to 1 and back in 2π / 0.4, about 15.7 on the clock. It
    /// needs a main camera, which Look provides, and overwrites its whole position, y and z
    /// included.
    /// </summary>
    protected override void OnFrame()
    {
        var share = 0.5f - 0.5f * MathF.Cos((float)Clock.Now * 0.4f);
        Camera.Main!.owner.localPosition = new(from + (to - from) * share, 0, 0);
    }
}

/// Repeats an effect, with the units that it needs.
sealed class EffectStand : Component
{
    /// <summary>
    /// Keys are the beginnings of child names: "TopBack" is found under "Top" and placed at 2.3.
    /// </summary>
    static readonly Dictionary<string, float> heights = new()
    {
        ["Bottom"] = 0,
        ["Middle"] = 1.04f,
        ["Top"] = 2.3f,
    };

    public required Effect effect;
    /// <summary>
    /// Stays null for effects on the whole screen, so every use has to allow for that.
    /// </summary>
    SkeletonRenderer? unit;
    SceneObject? playing;
    EffectPlayer? player;

    protected override void OnStart()
    {
        // Flying effects and rays need a way to cross: Quill stands at -1.6 and the beadle,
        // mirrored, at 1.7. OnAfterAnimation uses the same two points as -160 and 170, so change
        // them together.
        var travels = effect.Data.fly != null || effect.Data.ray > 0;
        if (effect.Data.at != "screen")
        {
            unit = new() { data = ArtExhibits.Art.Figure(travels ? "figures/quill" : "figures/wren") };
            owner.Add(new SceneObject("Unit", unit) { localPosition = new(travels ? -1.6f : 0, 0, 0) });
            var beadle = new SkeletonRenderer { data = ArtExhibits.Art.Figure("figures/beadle") };
            if (travels)
                owner.Add(new SceneObject("Target", beadle) { localPosition = new(1.7f, 0, 0), localScale = new(-1, 1) });
        }
        Play();
    }

    /// <summary>
    /// Removes the last run, puts the unit in the pose that the effect asks for and starts a fresh
    /// player. When that player ends, Play is called again after 0.4. Each round makes a new
    /// player, so its Ended handler is attached only once.
    /// </summary>
    void Play()
    {
        playing?.Destroy();
        unit?.Skeleton!.Tracks.Set(
            effect.Data.pose switch
            {
                "cast" => "Action E",
                "hit" => "Hit Small",
                "fallen" => "Lie",
                _ => "Idle",
            },
            effect.Data.pose != "hit"
        );
        playing = EffectPlayer.Create(effect);
        player = playing.Get<EffectPlayer>()!;
        foreach (var child in playing.Children)
        {
            var back = child.name.EndsWith("Back");
            // The Bone has a place of its own; any other child must begin with one of the keys of
            // heights, or First throws.
            var height = child.name == "Bone" ? 1.6f : heights.First(h => child.name.StartsWith(h.Key)).Value;
            child.localPosition = new(child.name == "Bone" ? 0.8f : 0, effect.Data.at == "screen" ? 0 : height, back ? 0.1f : -0.1f);
        }
        owner.Add(playing);
        // An effect with a loop is told to leave 2 after LoopEnd, so that it ends and the next
        // round can begin.
        if (effect.Data.loop != null)
            Delay(player.Leave, effect.Data.LoopEnd + 2);
        player.Ended += () => Delay(Play, 0.4f);
    }

    protected override void OnAfterAnimation()
    {
        if (player == null || playing == null)
            return;
        if (effect.Data.fly is { } fly)
        {
            // Flight is reckoned in hundredths with y pointing down, hence the division by 100 and
            // the minus sign.
            var at = fly.Place(new(-160, 0), new(170, 0), player.Time);
            playing.localPosition = new(at.X / 100, -at.Y / 100, 0);
            // The heading comes from the place 0.02 later. If nothing moves the last rotation
            // stays; otherwise a step of (1, 1) turns the effect by -45 degrees.
            var next = fly.Place(new(-160, 0), new(170, 0), player.Time + 0.02f) - at;
            if (fly.turn && next != default)
                playing.localRotation = -MathF.Atan2(next.Y, next.X) * 180 / MathF.PI;
        }
        // Stretches the ray over the 3.3 units between the two figures: a ray drawn 110 long is
        // scaled by 3.
        if (effect.Data.ray > 0)
            (playing.localPosition, playing.localScale) = (new(-1.6f, 0, 0), new(330 / effect.Data.ray, 1));
        if (unit == null || !effect.HasLook)
            return;
        // Carries the player's look over to the unit in each frame: place, turn, scale and tint.
        // The alpha of the added colour holds the amount of grey.
        var look = player.Look;
        unit.owner.localPosition = new(look.X / 100, look.Y / 100, 0);
        unit.owner.localRotation = look.Turn;
        unit.owner.localScale = new(look.ScaleX, look.ScaleY);
        (unit.color, unit.effect) = (look.Tint.WithAlpha(look.Alpha), look.Add.WithAlpha(look.Grey));
    }
}
