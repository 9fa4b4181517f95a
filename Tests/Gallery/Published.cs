using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Core;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Gallery;

/// The published content without a server: what the builder has written last.
static class Published
{
    public static readonly string Folder = Find();

    static string Find()
    {
        for (var folder = AppContext.BaseDirectory; folder != null; folder = Path.GetDirectoryName(folder))
            if (File.Exists(Path.Combine(folder, ".built", "content", "current")))
                return Path.Combine(folder, ".built", "content");
        throw new DirectoryNotFoundException("Nothing is published yet: run the builder");
    }

    /// Puts the content in force in a fresh world, with the managers that hand it out.
    public static void Open()
    {
        var cache = Directory.CreateTempSubdirectory("tarnwick-gallery").FullName;
        var revision = File.ReadAllText(Path.Combine(Folder, "current")).Trim().Split('-')[^1];
        File.Copy(Path.Combine(Folder, $"catalog_{revision}.json"), Path.Combine(cache, "catalog.json"));
        foreach (var bundle in Directory.EnumerateFiles(Folder, "*.bundle"))
            File.CreateSymbolicLink(Path.Combine(cache, Path.GetFileName(bundle)), bundle);
        AssetCache.Folder = cache;
        ArtAssets.Register();
        SoundAssets.Register();
        Assets.Register(s => ContentLoader.Read(s.Bytes(), s.Key));
        Template.AddAll(typeof(BattleEffects).Assembly);
        WaitFor(AssetUpdates.Initialize());
        var managers = new AddressableAssetManager();
        TextProvider.CatalogueLoca = () => GameDataManager.Current is { Loca: { HasTexts: true } texts } ? texts : null;
        Scenes.Active.Add(new("Managers", managers, new NotificationManager(), new TextProvider { defaultLoca = StartTexts.Read() }));
        BattleEffects.Connect(managers);
        var catalogue = Assets.Load<GameDataManager>("catalogue");
        WaitFor(catalogue);
        GameDataManager.Current = catalogue.Result ?? throw new InvalidDataException(catalogue.Error);
        GameDataManager.Current.Init();
    }

    public static void WaitFor(AssetOperation work) => WaitFor(() => work.IsDone);

    public static void WaitFor(Func<bool> condition)
    {
        while (!condition())
        {
            World.Frame(0);
            Thread.Sleep(1);
        }
    }
}
