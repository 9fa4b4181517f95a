/*
 * Opens the game in a fixed order while the window stays alive. The own server starts on the
 * thread pool, the calling thread meanwhile loads the start pieces, and KeepAlive draws frames
 * until the awaited work is done. Then the server's address is known, and Game.Start gets its
 * options from the first entry of the server list. The session keeps the server and stops it in
 * Dispose, after saving the preferences.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Server;
using Tarnwick.Window;

namespace Tarnwick;

/// The game in its window, with its own server.
public sealed class Session : IDisposable
{
    /// Null when the game only uses other servers.
    public GameServer? Server { get; private init; }

    /// Returns when the first screen is shown. Everything runs on the calling thread, which owns the window.
    public static Session Open(Settings settings, GameWindow window)
    {
        // A null among the servers means the own one, so a list of nothing but addresses starts no
        // server. Task.Run keeps the start off this thread, which has to go on drawing.
        var serving = settings.Servers.Contains(null)
            ? Task.Run(() =>
                GameServer.StartAsync(
                    new()
                    {
                        DataFolder = Path.Combine(settings.Data, "server"),
                        ContentFolder = settings.Content,
                        Developer = settings.Developer,
                        Day = settings.Day > 0 ? TimeSpan.FromMinutes(settings.Day) : TimeSpan.FromDays(1),
                    }
                )
            )
            : null;
        MainThread.Install();
        AssetCache.Folder = Path.Combine(settings.Data, "content");
        ArtAssets.Register();
        SoundAssets.Register();
        StartContent.Install(settings.Content);
        var update = AssetUpdates.Initialize();
        KeepAlive(window, () => update.IsDone);
        if (!LoadStartPieces(window))
        {
            // Damaged bundles have been deleted; those of the program replace them.
            StartContent.Install(settings.Content);
            LoadStartPieces(window);
        }
        if (serving != null)
            KeepAlive(window, () => serving.IsCompleted);
        // The task is complete here, so this does not block. GetResult throws the server's own
        // exception, not an AggregateException, and StartFailure.Explain chooses its text by that
        // type.
        var server = serving?.GetAwaiter().GetResult();
        List<ServerEnvironment> servers =
        [
            .. settings.Servers.Select(s => new ServerEnvironment(s?.Split("://")[^1] ?? "own", s ?? server!.Address, settings.StoryOn(s))),
        ];
        if (!Directory.Exists(Path.Combine(settings.Data, "server")))
            UserHelper.MoveStory(settings.Data, servers[0].folder);
        UserHelper.TakeChoicesAlong(settings.Data, servers[0].folder);
        Game.Start(
            new()
            {
                RegistryUrl = servers[0].address,
                DataFolder = servers[0].folder,
                Servers = servers,
                Developer = settings.Developer,
                MinutesOfDay = settings.Day,
                TermsUrl = servers[0].address + GameOptions.Terms,
                PolicyUrl = servers[0].address + GameOptions.Policy,
                StoreUrl = servers[0].address + GameOptions.Store,
            }
        );
        Scenes.Active.Add(new SceneObject("MemoryWatch", new MemoryWatch())).KeepAcrossScenes();
        SoundAssets.LoadButtons(SoundManager.instance);
        Scenes.Active.Add(new SceneObject("Preloader", new Preloader(server))).KeepAcrossScenes();
        return new() { Server = server };
    }

    static bool LoadStartPieces(GameWindow window)
    {
        // Without a known start atlas there is nothing to repair, so the caller need not install
        // the content again.
        if (!Assets.IsKnown("start.atlas"))
            return true;
        var pieces = Assets.Load<AtlasData>("start.atlas");
        KeepAlive(window, () => pieces.IsDone);
        if (pieces.Result is { } atlas)
            Pieces.Add(atlas);
        return pieces.Succeeded;
    }

    static void KeepAlive(GameWindow window, Func<bool> isDone)
    {
        // The condition is asked before the first frame, so finished work costs none. The short
        // sleep leaves processor time to the threads that are awaited.
        while (!isDone())
        {
            window.Frame(0.005f);
            Thread.Sleep(1);
        }
    }

    public void Dispose()
    {
        Preferences.Save();
        // On another thread: this one no longer runs frames, so awaited tasks could not continue on it.
        if (Server is { } server)
            Task.Run(() => server.DisposeAsync().AsTask()).Wait(TimeSpan.FromSeconds(5));
    }
}
