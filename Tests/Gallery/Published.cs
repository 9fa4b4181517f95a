/*
 * Makes the content that was built last available from the local disk, and waits for the game's
 * loading on the spot. Read fills GameDataManager.Current, which outlasts a scene, whereas
 * AddManagers puts the managers into the active scene and has to run again after a reset. Open
 * does both and also connects templates, texts and battle effects; BuiltContent calls the parts
 * itself.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Core;
using Tarnwick.Main.Onboarding;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Gallery;

/// The content that was built last, without a server.
static class Published
{
    /// <summary>
    /// Checked at each access, so missing content ends with a message instead of an empty
    /// catalogue.
    /// </summary>
    public static string Folder =>
        PublishedContent.IsIn(PublishedContent.Folder)
            ? PublishedContent.Folder
            : throw new DirectoryNotFoundException(PublishedContent.Missing);

    /// A folder for the cache, which is deleted at the end.
    static readonly Lazy<string> cache = new(() =>
    {
        // Made at first use and once a run. The bundles in it are links, so deleting the folder
        // leaves the built files alone.
        var folder = Directory.CreateTempSubdirectory("tarnwick-gallery").FullName;
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Directory.Delete(folder, true);
        return folder;
    });

    /// Reads the records.
    public static GameDataManager Read()
    {
        // Must be set first, as the links below are made in this folder.
        AssetCache.Folder = cache.Value;
        StartContent.Install(Folder);
        // Links save copying the bundles. Those that exist are skipped, so Read can run again in
        // the same process.
        foreach (var bundle in Directory.EnumerateFiles(Folder, "*.bundle"))
            if (Path.Combine(AssetCache.Folder, Path.GetFileName(bundle)) is var link && !File.Exists(link))
                File.CreateSymbolicLink(link, bundle);
        ArtAssets.Register();
        SoundAssets.Register();
        // The readers have to be registered before the catalogue is loaded, since this one turns
        // its bytes into records.
        Assets.Register(s => ContentLoader.Read(s.Bytes(), s.Key));
        WaitFor(AssetUpdates.Initialize());
        var catalogue = Assets.Load<GameDataManager>("catalogue");
        WaitFor(catalogue);
        // A load that failed has no result, and its own error becomes the exception's message.
        GameDataManager.Current = catalogue.Result ?? throw new InvalidDataException(catalogue.Error);
        GameDataManager.Current.Init();
        return GameDataManager.Current;
    }

    /// Starts a new world with this content and its managers.
    public static void Open()
    {
        Template.AddAll(typeof(BattleEffects).Assembly);
        Read();
        // Asked anew at each call: it gives null until the loaded records hold texts, and the
        // provider has the start texts as its default.
        TextProvider.CatalogueLoca = () => GameDataManager.Current is { loca: { HasTexts: true } texts } ? texts : null;
        AddManagers();
        BattleEffects.Connect(AddressableAssetManager.instance);
    }

    /// Those on which widgets and battles rely.
    public static void AddManagers() =>
        Scenes.Active.Add(
            new SceneObject(
                "Managers",
                new NotificationManager(),
                new TextProvider { defaultLoca = StartTexts.Read() },
                new NetworkHelper(),
                new User(),
                new DLCManager(),
                new ShopManager(),
                new ScheduleManager(),
                new AddressableAssetManager(),
                new SoundManager(),
                new SceneFieldManager(),
                new FtueManager()
            )
        );

    public static void WaitFor(AssetOperation work) => WaitFor(() => work.IsDone);

    /// <summary>
    /// Blocks until the condition holds, but keeps running frames of zero length, so that loading
    /// which advances with frames can finish while no game time passes. A condition that already
    /// holds costs no frame.
    /// </summary>
    public static void WaitFor(Func<bool> condition)
    {
        while (!condition())
        {
            World.Frame(0);
            Thread.Sleep(1);
        }
    }
}
