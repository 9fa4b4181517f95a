using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Gallery;

/// The published content of the game (see Content/Builder), with its records and texts, for exhibits that show real things.
static class BuiltContent
{
    /// A player who owns a little of everything.
    sealed class Somebody : PlayerFacts
    {
        public override long GetCurrency(CurrencyEnum currency) => 1000;

        public override long GetQuantityOfItem(ItemType type, int itemId) => 3;
    }

    public static GameDataManager Use(string language = "en")
    {
        var folder = Path.Combine(Pieces.Root(), ".built", "content");
        if (!File.Exists(Path.Combine(folder, "current")))
            throw new DirectoryNotFoundException("The content has not been published: run Content/Builder");
        PlayerFacts.Current = new Somebody();
        if (GameDataManager.Current == null)
            Open(folder);
        TextProvider.CatalogueLoca = () => GameDataManager.Current?.Loca;
        TextProvider.SavedLanguage = () => language;
        Scenes.Active.Add(new SceneObject("Texts", new NotificationManager(), new TextProvider { defaultLoca = StartTexts.Read() }));
        return GameDataManager.Current!;
    }

    static void Open(string folder)
    {
        AssetCache.Folder = Directory.CreateTempSubdirectory("tarnwick-gallery").FullName;
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Directory.Delete(AssetCache.Folder, true);
        StartContent.Install(folder);
        foreach (var bundle in Directory.GetFiles(folder, "*.bundle"))
            if (Path.Combine(AssetCache.Folder, Path.GetFileName(bundle)) is var link && !File.Exists(link))
                File.CreateSymbolicLink(link, bundle);
        ArtAssets.Register();
        SoundAssets.Register();
        Assets.Register(s => ContentLoader.Read(s.Bytes(), s.Key));
        Finish(AssetUpdates.Initialize());
        var loading = Assets.Load<GameDataManager>("catalogue");
        Finish(loading);
        GameDataManager.Current = loading.Result ?? throw new InvalidDataException(loading.Error);
        GameDataManager.Current.Init();
        // Exhibits run faster than pictures load.
        var shows = Assets.Catalogue!.Assets.Keys.Where(k => k.StartsWith("shows/") && k.EndsWith(".atlas"));
        foreach (var atlas in (string[])["start.atlas", "screens.atlas", "backdrops.atlas", "icons.atlas", .. shows])
        {
            var pictures = Assets.Load<AtlasData>(atlas);
            Finish(pictures);
            Main.UI.Pieces.Add(pictures.Result!);
        }
    }

    static void Finish(AssetOperation operation)
    {
        while (!operation.IsDone)
        {
            World.Frame(0);
            Thread.Sleep(1);
        }
    }
}
