namespace Tarnwick.Engine;

/// Finds, downloads and loads the content. An asset is known by its key; the catalogue names the bundle that contains it, and the cache
/// folder holds the downloaded bundles. Loaded assets are shared and counted: the last release frees them.
public static class Assets
{
    static readonly Dictionary<Type, Func<AssetSource, object>> readers = [];
    static readonly Dictionary<(Type, string), LoadedAsset> loaded = [];
    static readonly Dictionary<string, Bundle> open = [];
    static readonly Lock gate = new();

    public static Catalogue? Catalogue { get; private set; }

    /// Registers how an asset becomes an object. Readers run in the background.
    public static void Register<T>(Func<AssetSource, T> read)
        where T : class => readers[typeof(T)] = read;

    public static bool IsKnown(AssetReference? reference) => reference is { IsSet: true } && IsKnown(reference.Key);

    public static bool IsKnown(string key) => Catalogue != null && (Catalogue.Assets.ContainsKey(key) || Catalogue.Parts.ContainsKey(key));

    public static AssetHandle<T> Load<T>(AssetReference reference)
        where T : class => Load<T>(reference.Key);

    public static AssetHandle<T> Load<T>(string key)
        where T : class
    {
        var handle = new AssetHandle<T>();
        var asset = Take(typeof(T), key);
        handle.asset = asset;
        handle.Run(async () => handle.Result = (T)await asset.Value);
        return handle;
    }

    /// Takes a share of an asset, and loads it if it is not in memory.
    internal static LoadedAsset Take(Type type, string key)
    {
        lock (gate)
        {
            if (loaded.TryGetValue((type, key), out var known) && known.TryTake())
                return known;
            var asset = new LoadedAsset(type, key);
            loaded[(type, key)] = asset;
            asset.Value = Task.Run(() => Make(asset));
            return asset;
        }
    }

    static object Make(LoadedAsset asset)
    {
        if (!readers.TryGetValue(asset.Type, out var read))
            throw new NotSupportedException($"Nothing reads assets of type {asset.Type.Name}");
        try
        {
            return read(new(asset));
        }
        catch
        {
            Doubt(asset.Key);
            throw;
        }
    }

    /// An asset that cannot be read may lie in a damaged bundle.
    static void Doubt(string key)
    {
        if (Catalogue is not { } catalogue || !catalogue.Assets.TryGetValue(key, out var index))
            return;
        var bundle = catalogue.Bundles[index];
        lock (gate)
        {
            if (open.Remove(bundle.Name, out var file))
                file.Dispose();
            AssetCache.DropIfDamaged(bundle);
        }
    }

    /// The names of all assets that are held at the moment, without those that are only held by others.
    internal static List<string> InUse
    {
        get
        {
            lock (gate)
                return
                [
                    .. loaded
                        .Keys.Where(k => k.Item1 != typeof(Sprite) && k.Item1 != typeof(Texture))
                        .Select(k => $"{k.Item1.Name} {k.Item2}"),
                ];
        }
    }

    /// Takes an asset by a name from <see cref="InUse"/>, if the content still has it.
    internal static LoadedAsset? Take(string name) =>
        name.Split(' ', 2) is [var kind, var key] && IsKnown(key) && readers.Keys.FirstOrDefault(t => t.Name == kind) is { } type
            ? Take(type, key)
            : null;

    internal static void Forget(LoadedAsset asset)
    {
        lock (gate)
            if (loaded.TryGetValue((asset.Type, asset.Key), out var current) && current == asset)
                loaded.Remove((asset.Type, asset.Key));
    }

    internal static NativeBlock Read(string key)
    {
        var catalogue = Catalogue ?? throw new InvalidOperationException("There is no content yet");
        if (!catalogue.Assets.TryGetValue(key, out var index))
            throw new FileNotFoundException($"The content holds no \"{key}\"");
        var name = catalogue.Bundles[index].Name;
        Bundle? bundle;
        lock (gate)
            if (!open.TryGetValue(name, out bundle))
                open[name] = bundle = new(AssetCache.PathOf(name));
        try
        {
            return bundle.Read(key);
        }
        catch (ObjectDisposedException)
        {
            // Another thread has closed it for a new catalogue, which may have the asset elsewhere.
            return Read(key);
        }
    }

    /// Sets the current catalogue. Loaded assets stay as they are until they are released; those that the new catalogue has unchanged are
    /// still shared.
    internal static void Use(Catalogue? catalogue)
    {
        lock (gate)
        {
            var before = Catalogue;
            Catalogue = catalogue;
            foreach (var bundle in open.Values)
                bundle.Dispose();
            open.Clear();
            foreach (var (kind, key) in loaded.Keys)
                if (
                    before?.BundlesOf(key).ToList() is not { Count: > 0 } bundles
                    || catalogue == null
                    || !bundles.SequenceEqual(catalogue.BundlesOf(key))
                )
                    loaded.Remove((kind, key));
        }
    }
}

/// What a reader gets: the bytes of its asset, and access to other assets that it needs.
public sealed class AssetSource
{
    readonly LoadedAsset asset;

    internal AssetSource(LoadedAsset asset) => this.asset = asset;

    public string Key => asset.Key;

    /// The asset that contains this one, as an atlas contains its sprites.
    public string? Container => Assets.Catalogue?.Parts.GetValueOrDefault(Key);

    public byte[] Bytes()
    {
        using var file = Read();
        return file.Span.ToArray();
    }

    /// The same for pictures and sounds, which are large.
    public NativeBlock Read() => Assets.Read(Key);

    /// Loads another asset and holds it as long as this one is loaded.
    public T Need<T>(string key)
        where T : class
    {
        var needed = Assets.Take(typeof(T), key);
        asset.Needs.Add(needed);
        return (T)needed.Value.GetAwaiter().GetResult();
    }
}
