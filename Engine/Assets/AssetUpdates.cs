using System.Net;
using System.Net.Http.Headers;
using System.Text;

namespace Tarnwick.Engine;

/// Updates the content on this machine: looks for a newer catalogue, measures what is missing and downloads it.
public static class AssetUpdates
{
    /// The host of all locations in the built content. <see cref="TransformLocation"/> replaces it by a real address.
    public const string Placeholder = "http://content.invalid/";
    const string CatalogueLocation = Placeholder + "catalog.json";
    const string VersionLocation = Placeholder + "catalog.hash";

    static readonly HttpClient http = new(new SocketsHttpHandler { AllowAutoRedirect = false, ConnectTimeout = TimeSpan.FromSeconds(10) })
    {
        Timeout = Timeout.InfiniteTimeSpan,
        // Limits the catalogue only: bundles are written to the disk as they arrive.
        MaxResponseContentBufferSize = WebRequest.LargestAnswer,
    };
    static readonly TimeSpan silence = TimeSpan.FromSeconds(30);

    /// Set by the game: returns the address from which a catalogue or a bundle is fetched.
    public static Func<string, string> TransformLocation { get; set; } = location => location;

    static string CataloguePath => AssetCache.PathOf("catalog.json");

    /// Uses the catalogue of the last run, if there is one.
    public static AssetOperation Initialize()
    {
        var operation = new AssetOperation();
        operation.Run(() =>
        {
            Directory.CreateDirectory(AssetCache.Folder);
            if (Assets.Catalogue == null && File.Exists(CataloguePath))
                try
                {
                    Assets.Use(Catalogue.Read(File.ReadAllBytes(CataloguePath)));
                }
                catch (Exception error) when (error is InvalidDataException or System.Text.Json.JsonException)
                {
                    // Not fatal: a new one will be fetched.
                    Log.Warning($"The stored catalogue cannot be read: {error.Message}");
                    File.Delete(CataloguePath);
                }
            return Task.CompletedTask;
        });
        return operation;
    }

    /// Whether the server has another catalogue than the current one.
    public static AssetOperation<bool> CheckForCatalogUpdates()
    {
        var operation = new AssetOperation<bool>();
        operation.Run(async () => operation.Result = await Text(VersionLocation) != Assets.Catalogue?.Revision);
        return operation;
    }

    public static AssetOperation UpdateCatalogs()
    {
        var operation = new AssetOperation();
        operation.Run(async () =>
        {
            var json = Encoding.UTF8.GetBytes(await Text(CatalogueLocation));
            var catalogue = Catalogue.Read(json);
            Directory.CreateDirectory(AssetCache.Folder);
            await File.WriteAllBytesAsync(CataloguePath + ".part", json);
            AssetCache.Put(CataloguePath + ".part", "catalog.json");
            Assets.Use(catalogue);
        });
        return operation;
    }

    static async Task<string> Text(string location)
    {
        using var timeout = new CancellationTokenSource(silence);
        using var response = await http.GetAsync(TransformLocation(location), timeout.Token);
        response.EnsureSuccessStatusCode();
        return await response.Content.ReadAsStringAsync(timeout.Token);
    }

    /// The size of all missing bundles with one of the labels, in bytes.
    public static AssetOperation<long> GetDownloadSize(params IEnumerable<string> labels)
    {
        var operation = new AssetOperation<long>();
        operation.Run(() =>
        {
            var catalogue = Assets.Catalogue ?? throw new InvalidOperationException("There is no catalogue yet");
            operation.Result = catalogue.WithLabels(labels).Where(b => !AssetCache.Has(b)).Sum(Missing);
            return Task.CompletedTask;
        });
        return operation;
    }

    public static bool IsAllThere(string label) => Assets.Catalogue?.WithLabels([label]).All(AssetCache.Has) == true;

    static long Missing(BundleInfo bundle) =>
        bundle.Length - Math.Min(bundle.Length, new FileInfo(AssetCache.PartOf(bundle)) is { Exists: true } part ? part.Length : 0);

    /// Downloads all missing bundles with one of the labels. After an interruption the next call continues there.
    public static AssetOperation DownloadDependencies(params IEnumerable<string> labels)
    {
        var download = new AssetOperation();
        download.Run(async () =>
        {
            var catalogue = Assets.Catalogue ?? throw new InvalidOperationException("There is no catalogue yet");
            var missing = catalogue.WithLabels(labels).Where(b => !AssetCache.Has(b)).ToList();
            var total = Math.Max(1, missing.Sum(Missing));
            var done = 0L;
            foreach (var bundle in missing)
            {
                await Fetch(bundle, count => download.Progress = Math.Min(1, (done += count) / (float)total));
                AssetCache.Accept(bundle);
            }
        });
        return download;
    }

    static async Task Fetch(BundleInfo bundle, Action<int> received)
    {
        var part = AssetCache.PartOf(bundle);
        await using var file = new FileStream(part, FileMode.OpenOrCreate, FileAccess.Write);
        if (file.Length > bundle.Length)
            file.SetLength(0);
        if (file.Length == bundle.Length)
            return;
        using var request = new HttpRequestMessage(HttpMethod.Get, TransformLocation(bundle.Name));
        if (file.Length > 0)
            request.Headers.Range = new RangeHeaderValue(file.Length, null);
        using var patience = new CancellationTokenSource(silence);
        using var response = await http.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, patience.Token);
        response.EnsureSuccessStatusCode();
        // A server without support for ranges sends the file from the beginning.
        if (response.StatusCode != HttpStatusCode.PartialContent)
            file.SetLength(0);
        file.Position = file.Length;
        await using var stream = await response.Content.ReadAsStreamAsync(patience.Token);
        var buffer = new byte[64 * 1024];
        while (true)
        {
            patience.CancelAfter(silence);
            var count = await stream.ReadAsync(buffer, patience.Token);
            if (count == 0)
                break;
            if (file.Position + count > bundle.Length)
                throw new InvalidDataException($"\"{bundle.Name}\" is longer than the catalogue says");
            await file.WriteAsync(buffer.AsMemory(0, count));
            received(count);
        }
        if (file.Length < bundle.Length)
            throw new EndOfStreamException($"The download of \"{bundle.Name}\" broke off");
    }

    /// Deletes the downloaded bundles with a label, except those that also have the label <paramref name="except"/>.
    public static AssetOperation ClearDependencyCache(string label, string? except = null)
    {
        var operation = new AssetOperation();
        operation.Run(() =>
        {
            if (Assets.Catalogue is not { } catalogue)
                return Task.CompletedTask;
            Assets.Use(catalogue);
            var kept = except == null ? [] : catalogue.WithLabels([except]).ToHashSet();
            foreach (var bundle in catalogue.WithLabels([label]).Where(b => !kept.Contains(b)))
            {
                File.Delete(AssetCache.PathOf(bundle.Name));
                File.Delete(AssetCache.PartOf(bundle));
            }
            return Task.CompletedTask;
        });
        return operation;
    }

    /// Deletes bundles that are not in the current catalogue.
    public static void DropOldBundles()
    {
        if (Assets.Catalogue is not { } catalogue || !Directory.Exists(AssetCache.Folder))
            return;
        var listed = catalogue.Bundles.Select(b => b.Name).ToHashSet();
        foreach (var file in Directory.EnumerateFiles(AssetCache.Folder, "*.bundle*"))
            if (!listed.Contains(Path.GetFileName(file)) && !listed.Contains(Path.GetFileNameWithoutExtension(file)))
                File.Delete(file);
    }
}
