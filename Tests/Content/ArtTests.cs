/*
 * Checks the art builder by its real output: which clips and events the figures have, how they
 * stand, how sprites look, which faults are reported and when posters are redrawn. xUnit creates
 * one BuiltFigures for the class; it builds six figures into a temporary folder and reads them
 * back as skeletons. The tests share that folder and its builder, and those that need altered
 * sources work in subfolders of it. The sources themselves are found by climbing from the test
 * output to the solution file, and tests change only copies of them.
 */
using System.Numerics;
using Tarnwick.Content.Builder.Art;
using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Content;

/// One figure of each kind of body, built once for all tests.
public sealed class BuiltFigures : IDisposable
{
    /// <summary>
    /// The foot test looks up "tilda" in the built figures, so that name must stay in this list.
    /// </summary>
    public static readonly string[] Names = ["wren", "tilda", "grumbald", "thimble", "mirelle", "blothound"];

    /// <summary>
    /// Initializers run before the constructor body, so the folder exists when the builder receives
    /// it. Its name is new for each run, so runs do not share files.
    /// </summary>
    public string Folder { get; } = Directory.CreateTempSubdirectory("tarnwick-art").FullName;

    public BuiltFigures()
    {
        // The order matters: ToList makes the lazy query build now, and Load then reads the files
        // that this wrote.
        Builder = new(ArtTests.Sources, Folder);
        Products = Names.SelectMany(n => Builder.Build("figures/" + n)).ToList();
        Figures = Names.ToDictionary(n => n, Load);
    }

    public ArtBuilder Builder { get; }
    public List<ArtProduct> Products { get; }
    public Dictionary<string, SkeletonData> Figures { get; }

    SkeletonData Load(string name)
    {
        byte[] File(string file) => System.IO.File.ReadAllBytes(Path.Combine(Folder, "figures", file));
        // Pages get a fixed size of 2048 by 2048 and their images are not opened here, because the
        // figure tests compare positions and not pixels.
        var atlas = AtlasData.Read(File(name + ".atlas.json"), page => new(page, 2048, 2048));
        return SkeletonData.Read(name, File(name + ".json"), atlas);
    }

    /// <summary>
    /// A recursive delete removes symbolic links without following them, so the sources linked by
    /// the fault test survive.
    /// </summary>
    public void Dispose() => Directory.Delete(Folder, true);
}

public class ArtTests(BuiltFigures built) : IClassFixture<BuiltFigures>
{
    public static readonly string Sources = Path.Combine(Root(), "Content", "Art");

    static string Root()
    {
        // The base folder ends with a separator, so the first step up may only strip that:
        // "/a/bin/" becomes "/a/bin", then "/a". Above the root the result is null and the search
        // ends with the exception.
        var folder = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(folder, "Tarnwick.slnx")))
            folder = Path.GetDirectoryName(folder) ?? throw new DirectoryNotFoundException("The project lies nowhere above the tests");
        return folder;
    }

    /// <summary>
    /// The clips that a figure must have, 29 in all: 11 general ones, 15 from the five letters with
    /// three clips each, and 3 for the ultimate.
    /// </summary>
    static readonly string[] needed =
    [
        "Idle",
        "Idle Variant",
        "Ready",
        "Run",
        "Hit Small",
        "Hit Big",
        "Incapacitated",
        "Die",
        "Lie",
        "Stand Up",
        "CustomAnim1",
        .. "ABCDE".SelectMany(a => new[] { $"Action {a}", $"Action {a} Prepare", $"Action {a} Finish" }),
        "Ultimate",
        "Ultimate Prepare",
        "Ultimate Finish",
    ];

    /// <summary>
    /// Each row replaces the first occurrence of its first text in Wren's recipe by the second, and
    /// the third is how the expected message begins. The row without the colon breaks the JSON
    /// itself.
    /// </summary>
    [Theory]
    [InlineData("\"parts\": {", "\"parts\": { \"hat\": \"bedle\",", "no part is called \"hat/bedle\"")]
    [InlineData("\"style\":", "\"moves\": { \"Action A\": \"jmp\" }, \"style\":", "no move is called \"jmp\"")]
    [InlineData("\"style\":", "\"styel\":", "there is no \"styel\"")]
    [InlineData("\"style\":", "\"style\"", "not readable: ")]
    [InlineData("\"parts\": {", "\"parts\": { \"torzo\": \"tunic\",", "a chibi has no slot \"torzo\"")]
    [InlineData("\"Idle Variant\"", "\"Idle Varant\"", "no clip and none of the moves is called \"Idle Varant\"")]
    [InlineData("\"body y10", "\"bdy y10", "no bone is called \"bdy\"")]
    [InlineData("\"#FFD3AE\"", "\"#FFD3A\"", "a colour such as #FFD3AE is expected here, not \"#FFD3A\"")]
    public void An_error_in_a_figure_is_reported_with_its_line_before_anything_is_drawn(string sound, string broken, string message)
    {
        // Every row gets a new folder, so links and recipes of different rows do not collide. The
        // expected path of the error begins with "Art", like the last folder here.
        var art = Directory.CreateDirectory(Path.Combine(built.Folder, "faults", Guid.NewGuid().ToString("N"), "Art")).FullName;
        // Figures is left out of the links and made as a real folder, because a recipe written
        // through a link would end up in the sources.
        foreach (var part in Directory.GetFileSystemEntries(Sources).Where(p => !p.EndsWith("Figures")))
            File.CreateSymbolicLink(Path.Combine(art, Path.GetFileName(part)), part);
        // These two stay empty apart from Wren's recipe, so no other hero or enemy is there to be
        // checked.
        foreach (var folder in (string[])["Heroes", "Enemies"])
            Directory.CreateDirectory(Path.Combine(art, "Figures", folder));
        foreach (
            var part in Directory
                .GetFileSystemEntries(Path.Combine(Sources, "Figures"))
                .Where(p => !p.EndsWith("Heroes") && !p.EndsWith("Enemies"))
        )
            File.CreateSymbolicLink(Path.Combine(art, "Figures", Path.GetFileName(part)), part);
        var recipe = File.ReadAllText(Path.Combine(Sources, "Figures/Heroes/wren.json"));
        var place = recipe.IndexOf(sound, StringComparison.Ordinal);
        // If a row's text is no longer in the recipe, the place is -1 and the slice throws, so an
        // outdated row fails instead of testing nothing.
        File.WriteAllText(Path.Combine(art, "Figures/Heroes/wren.json"), recipe[..place] + broken + recipe[(place + sound.Length)..]);
        var line = recipe[..place].Count(c => c == '\n') + 1;

        var errors = new ArtBuilder(art, "").Faults();
        // Other errors may be reported too. Only the start of the message is compared, since "not
        // readable: " is followed by details.
        Assert.Contains(errors, e => (e.File, e.Line) == ("Art/Figures/Heroes/wren.json", line) && e.Message.StartsWith(message));
    }

    [Fact]
    public void Every_figure_has_all_clips_and_its_actions_have_all_events()
    {
        foreach (var (name, figure) in built.Figures)
        {
            // Only missing clips count; a figure may have more than the needed ones.
            Assert.Empty(needed.Except(figure.clips.Keys));
            // The length of 8 selects "Action A" and its like but leaves out "Action A Prepare"
            // with 16 letters and "Action A Finish" with 15.
            foreach (var (clip, action) in figure.clips.Where(c => c.Key is "Ultimate" || c.Key.Length == 8 && c.Key.StartsWith("Action")))
            {
                Assert.True(action.length is >= 0.6f and <= 1.5f, $"{name} {clip} lasts {action.length} s");
                Assert.Contains(action.events, e => e.name is "hit_low" or "hit_high");
                Assert.Contains(action.events, e => e.name == "heal");
                // Hits and healing may occur several times in an action, but this event exactly
                // once.
                Assert.Single(action.events, e => e.name == "skill_fx");
            }
        }
    }

    [Fact]
    public void Figures_stand_on_the_ground_and_dead_ones_lie_on_it()
    {
        foreach (var (name, figure) in built.Figures)
        {
            // The limit below is 6 under the standing height or under zero, whichever is lower: a
            // ground of -2 allows down to -8, a ground of 3 down to -6.
            var ground = Lowest(figure, "Idle", 0);
            foreach (var clip in figure.clips.Values)
                for (var t = 0f; t <= clip.length; t += 0.05f)
                    Assert.True(
                        Lowest(figure, clip.name, t) > Math.Min(ground, 0) - 6,
                        $"{name} {clip.name} at {t:0.00} s: {Lowest(figure, clip.name, t)}"
                    );
            var lying = new Skeleton(figure) { ease = 0 };
            lying.Pose("Lie", 0.5f);
            Assert.True(lying.Bounds.Min.Y < 8, $"{name} hovers when it lies: {lying.Bounds.Min.Y}");
        }
    }

    /// The lowest point of the parts that touch the ground: feet, legs, trunk and head.
    static float Lowest(SkeletonData data, string clip, float time)
    {
        // A new skeleton for each sample, so no earlier pose can influence the result.
        var skeleton = new Skeleton(data) { ease = 0 };
        skeleton.Pose(clip, time);
        var low = float.MaxValue;
        for (var i = 0; i < data.slots.Length; i++)
        {
            if (data.slots[i].name is not ("torso" or "head" or "bootNear" or "bootFar"))
                continue;
            var picture = data.skins["default"].slots[i]![""].front!;
            // Round shapes do not fill their corners, so the middles of their sides are used.
            var (from, size) = (picture.Covered.Min - picture.pivot * picture.size, picture.Covered.Size);
            // The bone may be turned, so any of the four sides can be the lowest. With a covered
            // area from (10, 20) of size (100, 50), a picture of (120, 80) and a pivot in its
            // middle, "from" is (-50, -20) and the first point (0, -20), before the bone moves it.
            foreach (var side in new Vector2[] { new(0.5f, 0), new(0.5f, 1), new(0, 0.5f), new(1, 0.5f) })
                low = Math.Min(low, Vector2.Transform(from + side * size, skeleton.Bone(data.slots[i].bone)).Y);
        }
        return low;
    }

    [Theory]
    [InlineData("Idle")]
    [InlineData("Action A")]
    public void A_standing_foot_stays_where_it_is(string clip)
    {
        var figure = built.Figures["tilda"];
        var skeleton = new Skeleton(figure) { ease = 0 };
        Vector2 Foot(float t)
        {
            skeleton.Pose(clip, t);
            // The ball of the foot, because the heel may rise.
            return Vector2.Transform(new(12, -36), skeleton.Bone("bootNear"));
        }
        // Each sample is compared with the start and not with the one before, so slow sliding adds
        // up: 0.1 per step is too much after 40 steps.
        var first = Foot(0);
        for (var t = 0f; t < figure.clips[clip].length; t += 0.02f)
            Assert.True(Vector2.Distance(first, Foot(t)) < 4, $"slides to {Foot(t)} at {t:0.00}");
    }

    [Fact]
    public void A_piece_is_the_same_in_its_atlas_as_drawn()
    {
        // The build must come before the reading below, which needs its atlas and page.
        var product = Assert.Single(built.Builder.Build("start"), p => p.Name == "start");
        byte[] File(string name) => System.IO.File.ReadAllBytes(Path.Combine(built.Folder, name));
        // Unlike for the figures, the pages are really decoded here, because pixels are compared.
        var atlas = AtlasData.Read(File("start.atlas.json"), page => Png.ReadTexture(page, File(page)));
        Assert.Equal("start.atlas", product.Sprites["button-green"]);
        var button = atlas.Find("button-green")!;
        Assert.Equal(new Vector2(112, 104), button.size);
        // Left, bottom, right, top; the source has y pointing down.
        Assert.Equal(new Vector4(34, 36, 34, 40), button.border);
        // A button fills its rectangle exactly, a sign extends beyond it.
        Assert.Equal(1, button.bleed);
        Assert.Equal(1.2f, atlas.Find("sign-back")!.bleed);

        var painter = new SoftPainter(112, 104);
        // The canvas is as large as the button, and (56, 52) is its middle, so the button covers
        // it exactly.
        painter.List.Sprite(button, Matrix3x2.CreateTranslation(56, 52), Color.White.Pack());
        painter.Flush();
        // The corner is transparent because the button is rounded.
        Assert.Equal(0, painter[1, 1].A, 2);
        Near(Color.Hex("#2A1B3D"), painter[56, 2]);
        Near(Color.Hex("#2F7F6A"), painter[56, 12]);
        Near(Color.Hex("#5DBB63"), painter[56, 40]);

        // The differences of the three channels are added: 0.01 in each passes with 0.03, while
        // 0.03 in each fails with 0.09. Alpha is not compared.
        static void Near(Color wanted, Color found) =>
            Assert.True(
                MathF.Abs(wanted.R - found.R) + MathF.Abs(wanted.G - found.G) + MathF.Abs(wanted.B - found.B) < 0.06f,
                $"{found} instead of {wanted}"
            );
    }

    [Fact]
    public void A_poster_is_drawn_again_only_after_a_change_of_what_it_shows()
    {
        var copy = Path.Combine(built.Folder, "sources");
        foreach (var file in Directory.GetFiles(Sources, "*", SearchOption.AllDirectories))
        {
            var target = Path.Combine(copy, Path.GetRelativePath(Sources, file));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.Copy(file, target);
        }
        var builder = new ArtBuilder(copy, Path.Combine(built.Folder, "posters"));
        // The first build draws the poster, so that the counts below show only what later changes
        // cause.
        builder.Build("rooms/crusher");

        // The changes pile up in the copy, and each count covers what changed since the previous
        // build. The first two do not touch what this poster shows.
        Assert.Equal(0, DrawnAfter("Icons/icons.json", "\"Yarn\": {", "\"Yarn\": { \"tint\": \"#FF0000\","));
        Assert.Equal(0, DrawnAfter("rooms.json", "stand mailbox", "mailbox"));
        Assert.Equal(1, DrawnAfter("Icons/icons.json", "\"Cog\": {", "\"Cog\": { \"tint\": \"#FF0000\","));
        Assert.Equal(1, DrawnAfter("rooms.json", "crusher 50 12", "crusher 50 14"));
        Assert.Equal(1, DrawnAfter("Icons/flat/gear.svg", "<svg", "<svg id=\"gear\""));

        int DrawnAfter(string file, string old, string changed)
        {
            var text = File.ReadAllText(Path.Combine(copy, file));
            // Replace does nothing when the text is missing, and the cases that expect 0 would
            // then pass without any change.
            Assert.Contains(old, text);
            File.WriteAllText(Path.Combine(copy, file), text.Replace(old, changed));
            builder.Build("rooms/crusher");
            return builder.Drawn;
        }
    }
}
