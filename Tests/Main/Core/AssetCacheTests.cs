/*
 * Tests how a cache shares loaded assets, counts their users and lets go of those without any.
 * Each test adds its own cache to the asset loader of the fixture, asks for lamps by key, and lets
 * frames run through Settles until the callbacks have come. The options of the cache decide what
 * happens after the last release: by default the asset goes at once, with purged it waits for low
 * memory, and with mostIdle a few stay.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Xunit;

namespace Tarnwick.Tests.Main.Core;

public sealed class AssetCacheTests : WidgetFixture
{
    readonly SceneObject place = new("Place");

    public AssetCacheTests()
    {
        Template.Add("test/lamp", () => new("Lamp", new Lamp()));
        root.Add(place);
        Pass(0.02f);
    }

    sealed class Lamp : Component;

    Cache<Lamp> Lamps(bool purged = false) => assets.Add(new Cache<Lamp>(purged: purged));

    /// <summary>
    /// The two references are different objects with the same key, yet they share one entry. The
    /// third request is checked without waiting, because a loaded asset must be answered within the
    /// call.
    /// </summary>
    [Fact]
    public void Loaded_assets_are_shared_and_returned_immediately()
    {
        var lamps = Lamps();
        var made = new List<Lamp?>();
        var reference = new ComponentReference<Lamp>("test/lamp");
        assets.Instantiate(lamps, reference, place, lamp => made.Add(lamp));
        assets.Instantiate(lamps, new ComponentReference<Lamp>("test/lamp"), place, lamp => made.Add(lamp));
        Assert.Empty(made);
        Settles(() => made.Count == 2);
        assets.Instantiate(lamps, reference, place, lamp => made.Add(lamp));
        Assert.Equal(3, made.Distinct().Count());
        Assert.Equal(1, lamps.Count);

        // Three requests need three releases: the entry survives the first two and goes with the
        // third. The fourth finds nothing and is only logged.
        lamps.Release(reference, "test");
        lamps.Release(reference, "test");
        Assert.Equal(1, lamps.Count);
        lamps.Release(reference, "test");
        Assert.Equal(0, lamps.Count);
        lamps.Release(reference, "test");
        Assert.Contains(Logged, line => line.Contains("test - element not cached: test/lamp"));
    }

    [Fact]
    public void A_template_that_does_not_exist_returns_null()
    {
        var answers = 0;
        assets.Instantiate(Lamps(), new ComponentReference<Lamp>("test/nothing"), place, lamp =>
        {
            Assert.Null(lamp);
            answers++;
        });
        Settles(() => answers == 1);
    }

    /// <summary>
    /// The first attempt fails because the template is registered only afterwards. The second must
    /// succeed whether or not the failed one was released, so a failure must not stay in the cache.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_could_not_be_loaded_is_tried_again_for_the_next_user(bool isReleased)
    {
        var lamps = Lamps();
        // Each case has its own key, so that a template added by one cannot spoil the other.
        var reference = new ComponentReference<Lamp>($"test/late-lamp-{isReleased}");
        Lamp? Make()
        {
            // A flag of its own is needed, since null is also a valid answer.
            var (isThere, made) = (false, (Lamp?)null);
            assets.Instantiate(lamps, reference, place, lamp => (isThere, made) = (true, lamp), preventAutoDispose: true);
            Settles(() => isThere);
            return made;
        }
        Assert.Null(Make());
        if (isReleased)
            lamps.Release(reference, "test");
        Template.Add(reference.Key, () => new("Lamp", new Lamp()));
        Assert.NotNull(Make());
    }

    [Theory]
    [InlineData(29, 1)]
    [InlineData(31, 0)]
    public void Assets_unused_for_half_a_minute_are_released_when_memory_is_low(int idleSeconds, int left)
    {
        var lamps = Lamps(purged: true);
        var reference = new ComponentReference<Lamp>("test/lamp");
        var ready = false;
        assets.Load(lamps, reference, _ => ready = true, preventAutoDispose: true);
        Settles(() => ready);
        lamps.Release(reference, "test");
        // Unlike in a cache without purged, the asset is still there after its last release.
        Assert.Equal(1, lamps.Count);
        Pass(idleSeconds, 0.2f);
        World.RaiseLowMemory();
        Assert.Equal(left, lamps.Count);
    }

    [Fact]
    public void The_last_unused_assets_stay_in_the_cache()
    {
        string[] names = ["test/lamp", "test/lantern", "test/candle"];
        // The constructor has already added the first name.
        foreach (var name in names.Skip(1))
            Template.Add(name, () => new("Light", new Lamp()));
        var lamps = assets.Add(new Cache<Lamp>(mostIdle: 2));
        foreach (var name in names)
        {
            var reference = new ComponentReference<Lamp>(name);
            var ready = false;
            assets.Load(lamps, reference, _ => ready = true, preventAutoDispose: true);
            Settles(() => ready);
            lamps.Release(reference, "test");
        }
        // The result is read without waiting for a frame, so it is true only if the asset was
        // still cached. The lamp was released first and had to make room when the third asset
        // became idle.
        bool IsThere(string name)
        {
            var isThere = false;
            assets.Load(lamps, new ComponentReference<Lamp>(name), _ => isThere = true);
            return isThere;
        }
        Assert.Equal([false, true, true], names.Select(IsThere));
    }
}
