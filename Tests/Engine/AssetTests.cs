/*
 * Publishes bundles and a catalogue into a temporary folder, serves them from a local HTTP
 * listener, and checks how they are updated, cached, loaded and released. Publish writes a
 * revision, Update brings its catalogue in, and DownloadDependencies fetches the bundles before
 * Assets.Load can read them. Finish drives each operation by stepping the world until it is done.
 * Serve runs in the background and logs requests, which lets tests tell a download from a cache
 * hit. Assets, AssetCache and AssetUpdates hold static state, which the constructor points at this
 * test's folders and server.
 */
using System.Net;
using System.Security.Cryptography;
using System.Text;
using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Engine;

/// The whole way of the content: from a published folder over HTTP into the cache and into memory.
public sealed class AssetTests : IDisposable
{
    readonly string published = Directory.CreateTempSubdirectory("published").FullName;
    readonly string cache = Directory.CreateTempSubdirectory("cache").FullName;
    readonly HttpListener listener;
    /// <summary>
    /// Filled by Serve on a background thread, hence the lock there. An entry is the file name,
    /// followed by the Range header if one was sent.
    /// </summary>
    readonly List<string> requests = [];
    readonly string address;
    /// <summary>
    /// The most bytes Serve sends of one response before it cuts the connection. The default is
    /// larger than any file, so nothing is cut.
    /// </summary>
    int breakAfter = int.MaxValue;

    public AssetTests()
    {
        World.Reset();
        Assets.Use(null);
        (listener, address) = Listen();
        _ = Task.Run(Serve);
        AssetCache.Folder = cache;
        // Keeps only the file name of a location and puts the local server's address before it, so
        // no request leaves this machine.
        AssetUpdates.TransformLocation = location => address + location[(location.LastIndexOf('/') + 1)..];
        Assets.Register(source => Encoding.UTF8.GetString(source.Bytes()));
        // Ignores the requested key and joins two other assets, which gives the tests an asset
        // with dependencies.
        Assets.Register<object>(source => source.Need<string>("a") + source.Need<string>("b"));
    }

    /// Other tests on this machine may use the same port.
    static (HttpListener, string) Listen()
    {
        while (true)
        {
            // A port already in use makes Start throw; the loop then tries another random one with
            // a new listener.
            var (listener, address) = (new HttpListener(), $"http://127.0.0.1:{Random.Shared.Next(10000, 32000)}/");
            listener.Prefixes.Add(address);
            try
            {
                listener.Start();
                return (listener, address);
            }
            catch (HttpListenerException) { }
        }
    }

    public void Dispose()
    {
        listener.Close();
        Assets.Use(null);
        Directory.Delete(published, true);
        Directory.Delete(cache, true);
    }

    async Task Serve()
    {
        while (listener.IsListening)
        {
            var context = await listener.GetContextAsync();
            var name = context.Request.Url!.AbsolutePath[1..];
            var range = context.Request.Headers["Range"];
            lock (requests)
                requests.Add(range == null ? name : $"{name} {range}");
            var file = Path.Combine(published, name);
            try
            {
                if (!File.Exists(file))
                    context.Response.StatusCode = 404;
                else
                {
                    var bytes = await File.ReadAllBytesAsync(file);
                    // Understands only open ranges: "bytes=50000-" loses its prefix and the final
                    // dash, which leaves 50000.
                    var from = range == null ? 0 : int.Parse(range["bytes=".Length..^1]);
                    if (range != null)
                        context.Response.StatusCode = 206;
                    // Announces everything that remains, even when fewer bytes follow, so the
                    // client can notice that a cut response is incomplete.
                    context.Response.ContentLength64 = bytes.Length - from;
                    var count = Math.Min(breakAfter, bytes.Length - from);
                    await context.Response.OutputStream.WriteAsync(bytes.AsMemory(from, count));
                    if (count < bytes.Length - from)
                    {
                        // The flush sends the partial content before the abort, so the client has
                        // something to continue from. The response is finished after that and must
                        // not reach Close.
                        await context.Response.OutputStream.FlushAsync();
                        context.Response.Abort();
                        continue;
                    }
                }
                // A client that has gone away raises an exception here or in the write; it is
                // swallowed so that the loop can serve the next request.
                context.Response.Close();
            }
            catch (HttpListenerException) { }
        }
    }

    /// <summary>
    /// Writes one revision: each bundle, then the catalogue, then its hash file. Every bundle can
    /// be asked for by its own label or by "all". Bundles of earlier revisions stay in the folder.
    /// </summary>
    void Publish(string revision, params (string Label, (string, string)[] Texts)[] bundles)
    {
        var infos = new List<BundleInfo>();
        var assets = new Dictionary<string, int>();
        foreach (var (label, texts) in bundles)
        {
            // The final name contains the content's hash, so the bundle needs a temporary name
            // until it is written. Unchanged content gets the same name again and overwrites its
            // equal.
            var path = Path.Combine(published, "new");
            Bundle.Write(path, texts.Select(t => (t.Item1, Encoding.UTF8.GetBytes(t.Item2))));
            var hash = Convert.ToHexStringLower(SHA256.HashData(File.ReadAllBytes(path)));
            var name = BundleInfo.NameFor(label, hash);
            File.Move(path, Path.Combine(published, name), true);
            foreach (var (key, _) in texts)
                assets[key] = infos.Count;
            infos.Add(new(name, new FileInfo(Path.Combine(published, name)).Length, hash, [label, "all"]));
        }
        File.WriteAllBytes(
            Path.Combine(published, "catalog.json"),
            new Catalogue
            {
                Revision = revision,
                Bundles = infos,
                Assets = assets,
            }.Write()
        );
        File.WriteAllText(Path.Combine(published, "catalog.hash"), revision);
    }

    /// <summary>
    /// Steps the world while background work goes on, for 500 rounds of at least 10 ms, or about 5
    /// seconds. It asserts only that the operation ended; whether it succeeded is left to the
    /// caller.
    /// </summary>
    static T Finish<T>(T operation)
        where T : AssetOperation
    {
        for (var i = 0; i < 500 && !operation.IsDone; i++)
        {
            Thread.Sleep(10);
            World.Frame(0.01f);
        }
        Assert.True(operation.IsDone);
        return operation;
    }

    static void Update()
    {
        if (Finish(AssetUpdates.CheckForCatalogUpdates()).Result)
            Assert.True(Finish(AssetUpdates.UpdateCatalogs()).Succeeded);
    }

    /// <summary>
    /// Random bytes hardly compress, so this bundle is far larger than the 50,000 bytes after which
    /// a download gets cut. The fixed seed keeps the text, and with it the bundle's hash and name,
    /// equal between revisions.
    /// </summary>
    static readonly string noise = Convert.ToBase64String(
        new Random(1).GetItems<byte>([.. Enumerable.Range(0, 256).Select(i => (byte)i)], 100_000)
    );

    [Fact]
    public async Task Assets_can_be_read_while_the_catalogue_changes()
    {
        Publish("1", ("data", [("a", "one")]));
        Finish(AssetUpdates.UpdateCatalogs());
        Finish(AssetUpdates.DownloadDependencies("all"));
        var reading = Task.Run(() =>
        {
            for (var i = 0; i < 50_000; i++)
            {
                using var file = Assets.Read("a");
                Assert.Equal("one"u8, file.Span);
            }
        });
        // Sets the same catalogue again and again while the other thread reads. Awaiting the task
        // afterwards brings a failed assertion in it to light.
        while (!reading.IsCompleted)
            Assets.Use(Assets.Catalogue);
        await reading;
    }

    [Fact]
    public void A_new_catalogue_still_shares_what_it_has_unchanged()
    {
        Publish("1", ("data", [("a", "A"), ("b", "B")]), ("art", [("c", noise)]));
        Update();
        Finish(AssetUpdates.DownloadDependencies("all"));
        var (changed, unchanged) = (Finish(Assets.Load<string>("a")), Finish(Assets.Load<string>("c")));

        Publish("2", ("data", [("a", "A2"), ("b", "B")]), ("art", [("c", noise)]));
        Update();
        Finish(AssetUpdates.DownloadDependencies("all"));
        // The handle loaded earlier keeps its old value, while a new load of the same key gives
        // the new one. The untouched bundle yields the very same object.
        Assert.Equal(("A", "A2"), (changed.Result, Finish(Assets.Load<string>("a")).Result));
        Assert.Same(unchanged.Result, Finish(Assets.Load<string>("c")).Result);
    }

    [Fact]
    public void Only_what_changed_is_downloaded_and_a_second_start_downloads_nothing()
    {
        Publish("1", ("data", [("a", "A"), ("b", "B")]), ("art", [("c", noise)]));
        Update();
        Assert.True(Finish(AssetUpdates.DownloadDependencies("data")).Succeeded);
        // Only the "data" bundle is in the cache so far, so "all" still has the art bundle to
        // fetch.
        Assert.True(Finish(AssetUpdates.GetDownloadSize("all")).Result > 0);
        Assert.Equal("AB", Finish(Assets.Load<object>("a")).Result);
        Assert.True(Finish(AssetUpdates.DownloadDependencies("all")).Succeeded);

        // Imitates a new start: the catalogue in memory is dropped while the cache folder stays.
        // Asking for the hash alone is then enough to learn that nothing has changed.
        Assets.Use(null);
        requests.Clear();
        Finish(AssetUpdates.Initialize());
        Update();
        Assert.Equal(0, Finish(AssetUpdates.GetDownloadSize("all")).Result);
        Assert.Equal(["catalog.hash"], requests);

        Publish("2", ("data", [("a", "A2"), ("b", "B")]), ("art", [("c", noise)]));
        Update();
        requests.Clear();
        Assert.True(Finish(AssetUpdates.DownloadDependencies("all")).Succeeded);
        Assert.StartsWith("data-", Assert.Single(requests));
        Assert.Equal("A2", Finish(Assets.Load<string>("a")).Result);
    }

    [Fact]
    public void An_interrupted_download_continues_and_a_damaged_one_starts_again()
    {
        Publish("1", ("art", [("c", noise)]));
        Update();
        breakAfter = 50_000;
        Assert.False(Finish(AssetUpdates.DownloadDependencies("all")).Succeeded);
        breakAfter = int.MaxValue;
        Assert.True(Finish(AssetUpdates.DownloadDependencies("all")).Succeeded);
        // The second attempt asks for a range, so the part received before the cut was kept.
        Assert.Contains("bytes=", requests[^1]);
        Assert.Equal(noise, Finish(Assets.Load<string>("c")).Result);

        Assert.True(Finish(AssetUpdates.ClearDependencyCache("all")).Succeeded);
        var bundle = Directory.GetFiles(published, "art-*")[0];
        var bytes = File.ReadAllBytes(bundle);
        // Flips one bit and leaves the length as it was, so only the content can give the damage
        // away. The same operation further down restores the byte. The last download then
        // succeeds, which it could not by continuing from the damaged bytes.
        bytes[^5] ^= 1;
        File.WriteAllBytes(bundle, bytes);
        var damaged = Finish(AssetUpdates.DownloadDependencies("all"));
        Assert.Contains("damaged", damaged.Error);
        bytes[^5] ^= 1;
        File.WriteAllBytes(bundle, bytes);
        Assert.True(Finish(AssetUpdates.DownloadDependencies("all")).Succeeded);
    }

    [Fact]
    public void Damaged_files_are_downloaded_again()
    {
        Publish("1", ("art", [("c", noise)]));
        Update();
        Finish(AssetUpdates.DownloadDependencies("all"));
        var bundle = Directory.GetFiles(AssetCache.Folder, "art-*")[0];
        // Zeros of the same length, so the file's size still looks right. The failed load comes
        // first; the download after it fetches the bundle again.
        File.WriteAllBytes(bundle, new byte[new FileInfo(bundle).Length]);
        Assert.False(Finish(Assets.Load<string>("c")).Succeeded);
        Assert.True(Finish(AssetUpdates.DownloadDependencies("all")).Succeeded);
        Assert.Equal(noise, Finish(Assets.Load<string>("c")).Result);
    }

    [Fact]
    public void An_asset_is_loaded_once_and_freed_after_its_last_release()
    {
        var read = 0;
        Assets.Register(_ =>
        {
            read++;
            return new Texture("t", 1, 1);
        });
        Publish("1", ("data", [("a", "A")]));
        Update();
        Finish(AssetUpdates.DownloadDependencies("all"));
        var (first, second) = (Finish(Assets.Load<Texture>("a")), Finish(Assets.Load<Texture>("a")));
        var texture = first.Result!;
        Assert.Same(texture, second.Result);
        // Releasing one handle twice counts once, so the second handle still keeps the texture
        // alive. Loading after the last release has to read again, which makes two reads in all.
        first.Release();
        first.Release();
        Assert.False(texture.IsReleased);
        second.Release();
        Assert.True(texture.IsReleased);
        Finish(Assets.Load<Texture>("a"));
        Assert.Equal(2, read);
    }

    [Fact]
    public void The_assets_of_a_screen_are_loaded_in_advance_before_it_opens_again()
    {
        // The loader may run on another thread, so the keys go into a concurrent queue.
        var read = new System.Collections.Concurrent.ConcurrentQueue<string>();
        Assets.Register(source =>
        {
            read.Enqueue(source.Key);
            return Encoding.UTF8.GetString(source.Bytes());
        });
        Publish("1", ("data", [("a", "A"), ("b", "B")]));
        Update();
        Finish(AssetUpdates.DownloadDependencies("all"));
        var meadow = new AssetsAhead("meadow");
        meadow.Load();
        var (needed, passing) = (Finish(Assets.Load<string>("a")), Finish(Assets.Load<string>("b")));
        // Released before Arrive, "b" does not belong to what the screen needs, while "a" is still
        // held then. The next Load therefore reads only "a" in advance.
        passing.Release();
        meadow.Arrive();
        needed.Release();

        read.Clear();
        meadow.Load();
        // Waits without stepping the world, so the read must start by itself. The load that
        // follows uses that result, and the queue still holds a single "a".
        Assert.True(SpinWait.SpinUntil(() => !read.IsEmpty, 5000));
        Finish(Assets.Load<string>("a"));
        Assert.Equal(["a"], read);
    }

    [Theory]
    [InlineData("art-0000000000000000.bundle", true)]
    [InlineData("../art-0000000000000000.bundle", false)]
    [InlineData("/etc/art-0000000000000000.bundle", false)]
    [InlineData(".art-0000000000000000.bundle", false)]
    // Another server's bundle, and the catalogue itself.
    [InlineData("art-0123456789abcdef.bundle", false)]
    [InlineData("catalog.json", false)]
    public void A_catalogue_cannot_name_files_that_are_not_its_own(string name, bool isFine)
    {
        // The catalogue's hash is 64 zeros, and the bundle's name must agree with it. Only an
        // InvalidDataException counts as a refusal.
        var catalogue = new Catalogue
        {
            Revision = "1",
            Bundles = [new(name, 1, new('0', 64), ["all"])],
            Assets = [],
        };
        Assert.Equal(isFine, Record.Exception(() => Catalogue.Read(catalogue.Write())) is not InvalidDataException);
    }
}
