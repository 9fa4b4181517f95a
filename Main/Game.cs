/*
 * Starts the client, registers templates and scenes, creates the lasting managers and connects
 * them before the first scene is loaded. The order in Start matters: Managers creates the objects
 * whose instances the later steps use, Interrupt and Follow then wire them together, and only
 * after that does the start scene load. Follow ties events of the player and the shop to screens,
 * popups and sounds, while Interrupt sets which interruptions each screen may show.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Core;
using Tarnwick.Main.Developer;
using Tarnwick.Main.Menus.Events;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Minigames;
using Tarnwick.Main.Menus.Missions;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.Menus.Start;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.Onboarding;
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main;

/// Builds the game: its client, the managers that screens share, and the scenes.
public static class Game
{
    public static void Start(GameOptions options)
    {
        // Comes first, since the next line already uses the NetworkHelper instance, and Follow
        // later needs those of User and ShopManager.
        GameClient.Start(options);
        NetworkHelper.instance.overlayPrefab = SceneParts.LoadingLayer;
        StoreWindow.IsForDevelopers = options.Developer;
        // Battle records get a folder only in a developer's game, as a subfolder of the data
        // folder.
        if (options.Developer)
        {
            BattleRecorder.Folder = Path.Combine(options.DataFolder, "BattleRecords");
            BattleRecorder.Key = Environment.GetEnvironmentVariable("TARNWICK_LOG_KEY") ?? "";
        }
        // Covers the methods of this assembly that carry a Template attribute, such as the one for
        // the blessing list popup.
        Template.AddAll(typeof(Game).Assembly);
        // Scenes are registered as functions, so nothing is built until a scene is loaded by its
        // name.
        Scenes.Register("Start", StartScene.Create);
        Scenes.Register("Menu", MenuScene);
        Scenes.Register("Downloading", DownloadingScreen.Create);
        Scenes.Register("Battle", BattleScene.Create);
        Scenes.Register("Replay", BattleScene.CreateReplay);
        Scenes.Register("Cinematic", CinematicScene.Create);
        Scenes.Register("ReadingLamp", ReadingLamp.Create);
        MinigameScene.Register();

        // The order of the checks decides who gets the key. While an ad plays it is ignored, and
        // the store window is not even asked. Otherwise an open store window may use it up by
        // returning true from Leave, and only then is the current screen spared.
        InputManager.BackKey = () =>
        {
            if (!AdsManager.instance.IsAdPlaying && !StoreWindow.Leave())
                SceneFieldManager.instance.OnReturnButton();
        };
        // The lines below read the static instances of these managers, so none of them can move
        // above this one.
        Scenes.Active.Add(Managers(options));
        SoundManager.instance.LoadStartingAudioMixer();
        BattleEffects.Connect(AddressableAssetManager.instance);
        MenuShop.Connect();
        MenuMissions.Connect();
        EventEntering.Connect();
        ShopFacts.Current = new LivePopupFacts();
        // Both caches are renewed when a content update begins its preparation. The handlers run
        // in the order in which they are added.
        DLCManager.instance.OnDlcUpdateStartPreparation += Pieces.Renew;
        DLCManager.instance.OnDlcUpdateStartPreparation += BattleSounds.Renew;
        Interrupt(ScreenInterruptionManager.instance);
        Follow(User.instance, ShopManager.instance);
        // Last, so that the first scene finds its managers, interruptions and event handlers in
        // place.
        Scenes.Load("Start");
    }

    /// Which screens hear what happens to the player.
    static void Follow(User user, ShopManager shop)
    {
        // Set before the events are connected, so that a question or notice raised by one of them
        // has a screen to go to.
        Screens.Current = new LiveScreens();
        // A method taken from an instance, here and below, stays bound to the object that exists
        // now. This suits the managers, which live as long as the game.
        ServerListManager.Enter = FtueManager.instance.Activate;
        user.SessionBegan += TutorialManager.instance.UpdateFromServer;
        user.SessionBegan += PostBattleEventManager.instance.CatchUp;
        // The home screen has priority.
        user.SessionBegan += () => user.DelayReal(GameManager.PreloadAds, 5);
        // When the player is locked out, a running transition is dealt with first, then the
        // interruptions are stopped.
        user.LockedOut += SceneFieldManager.instance.LetTransitionEnd;
        user.LockedOut += ScreenInterruptionManager.instance.StopInterruptionManager;
        // Looked up when the event comes, not now: the server list may not exist yet, and then
        // nothing happens.
        user.LoginCancelled += () => ServerListManager.instance?.OnLoadingCancelled();
        // What these three hold belongs to one session, so a later login must not find it.
        user.SessionEnded += FtueManager.instance.ResetFtueStatus;
        user.SessionEnded += ScreenInterruptionManager.instance.Reset;
        user.SessionEnded += AdsManager.instance.Reset;

        user.LevelRaised += LevelUpPopupManager.instance.Show;
        user.HeroComes += MinigamePopupManager.instance.UnitUnlock;
        user.ItemCame += MinigamePopupManager.instance.ItemUnlock;
        user.NewDayCame += DailyLoginPopupManager.instance.OnNewDay;
        user.LetterArrived += () => SoundAssets.Play("notification");
        // The header is also looked up late, since it exists only on some screens.
        user.GainsReleased += () => Header.instance?.IncrementCurrencies();

        // A purchase that brings gems has its own sound; with 0 gems the general one is played.
        shop.PurchaseArrived += gems => SoundAssets.Play(gems > 0 ? "gems" : "purchase");
        shop.PurchaseRefused += PendingIAPInterruptionManager.instance.LeaveShop;
        shop.ReceiptWaits += PendingIAPInterruptionManager.Announce;
    }

    /// <summary>
    /// Builds the one object that carries the shared managers, with the curtain, the touch feedback
    /// and the debug menu as its children.
    /// </summary>
    static SceneObject Managers(GameOptions options)
    {
        // The curtain is used twice: its fading goes to SceneFieldManager, which plays the
        // transitions, and the object itself becomes a child below.
        var curtain = SceneParts.Curtain(out var fading);
        // DontDestroy keeps the object, and with it every manager, when another scene is loaded.
        return new SceneObject(
            "Game",
            new DontDestroy(),
            new InputManager(),
            new AddressableAssetManager(),
            new SoundManager(),
            new AdsManager(),
            new GameResolutionUpdater(),
            new SceneFieldManager { fading = fading },
            new AdditiveSceneLoader(),
            new FtueManager(),
            new TutorialManager(),
            new LevelUpPopupManager(),
            new DailyLoginPopupManager(),
            new MinigamePopupManager(),
            new PostBattleEventManager(),
            new PendingIAPInterruptionManager(),
            new PromoPopupManager(),
            new PromoPopupInterruption(),
            new DialogInterruption(),
            new EventDifficultyPopupManager(),
            new ScreenInterruptionManager()
        )
        {
            // Without the developer option the last entry is null, and no debug menu is created.
            curtain,
            TouchFeedback.Create(),
            options.Developer ? DebugMenu.Create(options.Servers) : null,
        };
    }

    /// The interruptions of each screen, in their order.
    static void Interrupt(ScreenInterruptionManager interruptions)
    {
        // Maps each type to the manager that handles it. A type used in the lists below needs an
        // entry here. The instances are read now, so the managers must already exist.
        interruptions.interruptionsDictionary = new()
        {
            [ScreenInterruptionType.TUTORIAL] = TutorialManager.instance,
            [ScreenInterruptionType.LEVEL_UP_POPUP] = LevelUpPopupManager.instance,
            [ScreenInterruptionType.POST_BATTLE_EVENT] = PostBattleEventManager.instance,
            [ScreenInterruptionType.DAILY_LOGIN_POPUP] = DailyLoginPopupManager.instance,
            [ScreenInterruptionType.MINIGAME_POPUP] = MinigamePopupManager.instance,
            [ScreenInterruptionType.PENDING_IAP] = PendingIAPInterruptionManager.instance,
            [ScreenInterruptionType.SHOP_POPUP] = PromoPopupInterruption.instance,
            [ScreenInterruptionType.DIALOG] = DialogInterruption.instance,
            [ScreenInterruptionType.EVENT_DIFFICULTY] = EventDifficultyPopupManager.instance,
        };
        // Says which types a screen may show, and in which order. At home, for example, a new
        // level comes before the daily login, and the shop's popup comes last; the shop itself has
        // only that popup.
        interruptions.interruptionsConfig = new()
        {
            [ScreenType.HOME] =
            [
                ScreenInterruptionType.LEVEL_UP_POPUP,
                ScreenInterruptionType.POST_BATTLE_EVENT,
                ScreenInterruptionType.DAILY_LOGIN_POPUP,
                ScreenInterruptionType.MINIGAME_POPUP,
                ScreenInterruptionType.PENDING_IAP,
                ScreenInterruptionType.SHOP_POPUP,
            ],
            [ScreenType.SHOP] = [ScreenInterruptionType.SHOP_POPUP],
            [ScreenType.MIRROR] =
            [
                ScreenInterruptionType.LEVEL_UP_POPUP,
                ScreenInterruptionType.POST_BATTLE_EVENT,
                ScreenInterruptionType.MINIGAME_POPUP,
            ],
            [ScreenType.MAGIC_BEAN] = [ScreenInterruptionType.LEVEL_UP_POPUP, ScreenInterruptionType.MINIGAME_POPUP],
            [ScreenType.HERO_EVENT_MENU] = [ScreenInterruptionType.DIALOG, ScreenInterruptionType.EVENT_DIFFICULTY],
            [ScreenType.MINING_EVENT_MENU] = [ScreenInterruptionType.DIALOG],
            [ScreenType.SPECIAL_EVENT_MENU] =
            [
                ScreenInterruptionType.POST_BATTLE_EVENT,
                ScreenInterruptionType.DIALOG,
                ScreenInterruptionType.EVENT_DIFFICULTY,
            ],
        };
    }

    /// Menus have their own background, and maps their own world.
    static IEnumerable<SceneObject> MenuScene()
    {
        // Lies 1000 units above the origin, apart from the menus.
        var world = new SceneObject("World") { localPosition = new(0, 1000, 0) };
        var screens = SceneParts.Screens(out _);
        // The menu manager gets the world before the scene is handed over, so it is there when the
        // menus start.
        screens.Get<MenuManager>()!.worldTransform = world;
        return [SceneParts.MainCamera(), world, screens, new("Faces", new HeroFaces())];
    }
}
