/*
 * Checks that pictures, interface pieces and skeletons are shown, replaced and released correctly
 * whatever the order in which their loading ends. The constructor registers loaders that stop at a
 * gate for each name, and Arrives opens a gate and lets the result come through. Textures are
 * recorded when they are made, so that tests can ask whether they were released. Loading runs
 * beside the test, so its results are awaited with Settles and not read at once.
 */
using System.Collections.Concurrent;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Core;
using Xunit;

namespace Tarnwick.Tests.Main.UI;

/// Pictures that finish loading when the test allows it.
public sealed class PictureTests : WidgetFixture
{
    /// <summary>
    /// Static because the static Publish takes its names from the keys. The constructor puts a new,
    /// closed gate under each name, so that none stays open from an earlier test.
    /// </summary>
    static readonly ConcurrentDictionary<string, ManualResetEventSlim> gates = [];
    /// <summary>
    /// Holds the newest texture for a name: loading it again replaces the entry, and a test that
    /// needs the old one must keep it.
    /// </summary>
    readonly ConcurrentDictionary<string, Texture> textures = [];
    readonly Image icon = new();
    readonly SceneObject loading = new("Loading");
    readonly SceneObject place;
    readonly LoadedImage picture;

    public PictureTests()
    {
        string[] names = ["moon", "star", "sun"];
        foreach (var name in names)
            gates[name] = new();
        // Otherwise the pictures of the test before would still be there.
        Assets.Use(null);
        // Comes after the gates are filled, since their keys are the names that are published.
        Publish("first");
        Assets.Register(s => textures[s.Key] = new Texture(s.Key, 1, 1));
        Assets.Register(s =>
        {
            // Waits five seconds at most and then goes on, so a gate that is never opened cannot
            // hold the loader for good.
            gates[s.Key].Wait(5000);
            return new Sprite
            {
                name = s.Key,
                texture = s.Need<Texture>(s.Key),
                source = new(0, 0, 1, 1),
            };
        });
        picture = new() { icon = icon, loading = loading };
        place = new("Picture", icon, picture) { loading };
        root.Add(place);
        Pass(0.02f);
    }

    static void Publish(string bundle) => Publish(gates.Keys, bundle);

    void Arrives(string name)
    {
        gates[name].Set();
        // Returns at once for a name that was loaded before, because the old entry is still there.
        Settles(() => textures.ContainsKey(name));
        // What follows the texture takes a few more frames.
        for (var i = 0; i < 20; i++)
            Settles(() => true);
    }

    [Fact]
    public void The_picture_that_was_requested_last_is_shown()
    {
        var told = new List<string?>();
        picture.LoadIcon(new("moon"), s => told.Add(s?.name));
        picture.LoadIcon(new("star"), s => told.Add(s?.name));
        Assert.True(loading.Active && icon.color.A == 0);
        Arrives("star");
        // The older request ends last. It must neither replace the star nor call its callback, and
        // its texture has to be released although it was never shown.
        Arrives("moon");
        Assert.Equal(("star", 1f, false), (icon.sprite?.name, icon.color.A, loading.Active));
        Assert.Equal(["star"], told);
        Settles(() => textures["moon"].IsReleased && !textures["star"].IsReleased);
    }

    [Theory]
    [InlineData("another picture")]
    [InlineData("a given sprite")]
    [InlineData("nothing")]
    [InlineData("the end of the widget")]
    public void A_picture_is_released_when_another_replaces_it(string by)
    {
        picture.LoadIcon(new("moon"));
        Arrives("moon");
        switch (by)
        {
            case "another picture":
                picture.LoadIcon(new("star"));
                break;
            case "a given sprite":
                // A null sprite given by force also counts as a replacement, so the loaded one
                // must be let go.
                picture.ForceSprite(null);
                break;
            case "nothing":
                picture.LoadIcon(null);
                break;
            default:
                place.DestroyNow();
                break;
        }
        Settles(() => textures["moon"].IsReleased);
        Assert.False(picture.IsLoaded);
        // In the first case the star is still loading; opening its gate spares the loader the rest
        // of its wait.
        gates["star"].Set();
    }

    [Fact]
    public void A_picture_for_a_destroyed_object_is_released_after_loading()
    {
        var told = false;
        picture.LoadIcon(new("sun"), _ => told = true);
        place.DestroyNow();
        Arrives("sun");
        Settles(() => textures["sun"].IsReleased);
        // The texture did arrive and was released, but nobody may be told on behalf of a destroyed
        // object.
        Assert.False(told);
    }

    [Fact]
    public void A_picture_that_was_requested_twice_is_released_twice()
    {
        var moon = new AssetReference("moon");
        // The moon is requested, given up for the star and requested again. If the first request
        // kept its claim, clearing the picture at the end would not release the texture.
        foreach (var wanted in (AssetReference[])[moon, new("star"), moon])
            picture.LoadIcon(wanted);
        Arrives("star");
        Arrives("moon");
        Assert.Equal("moon", icon.sprite?.name);
        picture.LoadIcon(null);
        Settles(() => textures["moon"].IsReleased);
    }

    [Fact]
    public void A_cell_that_was_emptied_too_early_shows_the_same_reward_later()
    {
        var (cell, lamp) = (UIReward.Create(), new EventItemData { iconRef = new("moon") });
        root.Add(cell.owner);
        cell.Init(lamp, 1);
        // The cell is emptied while the moon is still loading, so the late picture must not appear
        // in it.
        cell.Init(null, 0);
        Arrives("moon");
        Assert.Null(cell.Sprite);
        // The same reward object comes again. The cell must not take it for one already shown, or
        // it would stay empty.
        cell.Init(lamp, 1);
        Settles(() =>
        {
            World.Frame(0.02f);
            return cell.Sprite?.name == "moon";
        });
    }

    [Fact]
    public void Unused_pieces_are_removed_from_memory()
    {
        // Pieces are kept in static storage, so what earlier tests left there is cleared first.
        Pieces.Clear();
        SceneObject pond = new("Pond", new Piece("moon")),
            mirror = new("Mirror", new Piece("moon"));
        root.Add(pond);
        root.Add(mirror);
        Arrives("moon");
        pond.DestroyNow();
        root.Add(new SceneObject("Fair", new Piece("star")));
        Arrives("star");
        // The pond is gone, but the mirror still uses the same piece. A new piece is loaded before
        // each check, to give the store an occasion to tidy up.
        Assert.False(textures["moon"].IsReleased);

        mirror.DestroyNow();
        root.Add(new SceneObject("Hall", new Piece("sun")));
        Arrives("sun");
        Settles(() => textures["moon"].IsReleased && !textures["star"].IsReleased);
    }

    /// It was wanted again for new content before it had been loaded from the old one.
    [Fact]
    public void No_screen_waits_for_a_picture_that_has_failed_twice()
    {
        Pieces.Clear();
        // Replaces the texture loader, so the sprite loader fails as soon as its gate opens and it
        // asks for the texture.
        Assets.Register<Texture>(static _ => throw new InvalidDataException("It is damaged"));
        Pieces.Get("moon", static _ => { });
        Pieces.Renew();
        Pieces.Get("moon", static _ => { });
        // One request dates from before Renew and one from after it. Both end in failure, and both
        // must be taken off the waiting list, or AreComing would stay true.
        Assert.True(Pieces.AreComing);
        gates["moon"].Set();
        Settles(() => !Pieces.AreComing);
    }

    [Fact]
    public void New_content_replaces_the_pictures_of_the_old_one()
    {
        Pieces.Clear();
        root.Add(new SceneObject("Pond", new Piece("moon")));
        Arrives("moon");
        var old = textures["moon"];
        Publish("second");
        Pieces.Renew();
        root.Add(new SceneObject("Mirror", new Piece("moon")));
        Arrives("moon");
        // The gate is already open and the old entry exists, so Arrives does not prove that the
        // second texture is there; this waits for the exchange.
        Settles(() => textures["moon"] != old);
        // The pond still shows the old texture and the mirror the new one, so neither may be
        // released.
        Assert.False(old.IsReleased || textures["moon"].IsReleased);
    }

    [Fact]
    public void A_clip_that_is_requested_too_early_begins_after_loading()
    {
        Assets.Register(s =>
        {
            gates[s.Key].Wait(5000);
            return Fights.Field.Figure();
        });
        root.Add(LoadedSkeleton.Create("moon", RectTransform.Fill(), out var figure));
        var hasEnded = false;
        // Played before the figure exists. The request must be remembered, and its end reported
        // only after loading, when frames have carried the clip through.
        figure.Play("Hit Small", then: () => hasEnded = true);
        Pass(0.5f);
        Assert.False(hasEnded);
        gates["moon"].Set();
        Settles(() =>
        {
            World.Frame(0.02f);
            return hasEnded;
        });
    }
}
