/*
 * Carries out a test's orders on a running game: it opens screens, alters the account, and plays
 * on through dialogs and lessons. Open posts Go to the game's thread and runs frames with Live
 * until the new screen is shown. Account orders edit the server's stored account, with the
 * server's catalogue swapped in by AtServer, and then bring the game's own copy in line. HaveWon
 * and BeginWith instead edit the catalogue's starts, so they affect only accounts created
 * afterwards.
 */
using System.Diagnostics;
using System.Numerics;
using System.Runtime.CompilerServices;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Menus.Events;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Minigames;
using Tarnwick.Main.Menus.Missions;
using Tarnwick.Main.Menus.Profile;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.Onboarding;
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Tarnwick.Server;
using Tarnwick.Server.Accounts;

namespace Tarnwick.Tests.Play;

/// Goes directly to a screen, and changes the account.
static class Screens
{
    /// "UNIT_LIST", "UNIT_DETAIL wren", "EDIT_TEAM kettledown-6".
    public static void Open(string order)
    {
        // Both are set by the posted action or by Hear while Live runs frames, and the condition
        // given to Live reads them.
        NavigationLayerData? record = null;
        Exception? refusal = null;
        // Within a frame, as with a tap, so that its cost is measured with that frame.
        MainThread.Post(() =>
        {
            // An exception is kept here and thrown again by Open after the wait, so that it
            // reaches the caller of the order and not the game's loop.
            try
            {
                record = Go(order);
            }
            catch (Exception error)
            {
                refusal = error;
            }
        });
        Log.Written += Hear;
        // The screen counts as shown when the current menu or popup holds the very record that Go
        // returned, so an earlier screen of the same type does not end the wait. The curtain must
        // be gone too.
        var (frames, longest) = Live(() =>
            refusal != null
            || record != null
                && (ReferenceEquals(Navigation.CurrentMenu?.Data, record) || ReferenceEquals(Navigation.ActivePopup?.Data, record))
                && !SceneFieldManager.instance.IsFadingInOrActive
        );
        Log.Written -= Hear;
        if (refusal != null)
            throw refusal;
        Console.WriteLine($"        The curtain rose after {frames} frames; the longest took {longest:0.0} ms");

        // The game logs a screen that fails, and stays where it is.
        void Hear(LogLevel level, string text)
        {
            // Only the first failure is kept, as later ones are often its consequences.
            if (level == LogLevel.Error)
                refusal ??= new FormatException($"{order} has failed. A screen that shows something chosen before is reached by presses.");
        }
    }

    /// <summary>
    /// Confirms the purchase directly, without the shop's screen. The name is that of a ShopData
    /// record in the game's catalogue.
    /// </summary>
    public static void Buy(string name)
    {
        var offer = Find<ShopData>(name);
        var purchase = new ShopPurchase();
        purchase.Init(offer, offer.FindSection());
        purchase.OnPurchaseConfirmed();
    }

    /// Enters an event in the same way as its poster.
    public static void EnterEvent(string name)
    {
        var record = Find<EventData>(name);
        EventManager.instance.OnEventButton(record);
    }

    /// The server's rules find their records in the server's catalogue, and the game's thread has one of its own.
    static T AtServer<T>(GameServer server, Func<T> question)
    {
        // The current catalogue is swapped only while the question runs, and put back even if it
        // throws. The question must therefore finish its lookups before it returns: a lazy query
        // would be evaluated against the game's catalogue.
        var records = GameDataManager.Current;
        GameDataManager.Current = server.Services.World.Catalogue;
        try
        {
            return question();
        }
        finally
        {
            GameDataManager.Current = records;
        }
    }

    /// <summary>
    /// Builds a call in the name of the player who is signed in to the game. The account id must
    /// already be a number, or parsing throws.
    /// </summary>
    static Call CallOf(GameServer server) =>
        new()
        {
            Services = server.Services,
            Path = "",
            AccountId = long.Parse(UserHelper.GetAccountId()),
        };

    /// The player's account as stored on the server.
    public static AccountPlayer Own(GameServer server) => AtServer(server, () => CallOf(server).Account.player);

    /// <summary>
    /// Loads the stored account, applies the change and saves it. If the change throws, nothing is
    /// saved. The game's copy is not touched here, so callers update it themselves where the player
    /// should see the change.
    /// </summary>
    public static AccountPlayer Change(GameServer server, Action<StoredAccount> change) => AtServer(server, () =>
        {
            var account = CallOf(server).Account;
            change(account);
            server.Services.SaveAccount(account);
            return account.player;
        });

    /// Raises all heroes to a level.
    public static void Grow(GameServer server, int level)
    {
        var player = Change(server, account =>
        {
            // The level is set even if it was higher before, while the star level only rises, to
            // the lowest one that allows the level. If a star level spanned 10 levels, level 20
            // would need (20 - 1) / 10 + 1 = 2 and level 21 would need 3.
            foreach (var hero in account.player.unitInventory.content)
                (hero.level, hero.starLevel) = (level, Math.Max(hero.starLevel, (level - 1) / GameConstants.maxLevelPerStarLevel + 1));
        });
        // The game takes over the heroes as the server saved them; the highest linked level is
        // refreshed after that, when the new levels are in place.
        foreach (var hero in player.unitInventory.content)
            UserInfo.Get().UnitManager.UpdateUnit(hero);
        UserInfo.Get().LinkedLvlManager.RefreshHighest();
    }

    /// Moves the current run through the castle to the beginning of a floor.
    public static void Climb(GameServer server, int floor)
    {
        var castles = UserInfo.Get().CastleHistoryManager;
        var castle = castles.currentCastleId;
        var shown = castles.GetAccountCastle(castle)
            ?? throw new FormatException("The castle has not been entered yet. Put \"open CASTLE\" before this order.");
        // Applied to the game's run and to the stored one, so that both agree on the position and
        // the history.
        void Stand(AccountCastle run)
        {
            run.currentPosition = new(floor, 1, 1);
            // The history gets one entry of 1 for each column that the run counts as completed on
            // earlier floors: a count of 6 gives six ones. The count is asked for after the
            // position has moved.
            run.selectedCellHistory = [.. Enumerable.Repeat(1, run.GetColumnCompletedCountInPreviousFloors())];
        }
        Stand(shown);
        Change(server, account => Stand(account.player.accountCastleManager.accountCastleMap[castle]));
    }

    /// <summary>
    /// Removes a finished lesson so that it can be taught again. The server comes first: if the
    /// lesson was never finished, this throws before the account is saved or the game's copy
    /// changes.
    /// </summary>
    public static void Forget(GameServer server, string lesson)
    {
        Change(server, account =>
        {
            if (!account.player.tutorialState.finishedSequences.Remove(lesson))
                throw new FormatException($"The player has not had a lesson \"{lesson}\"");
        });
        UserInfo.Get().Guidance.Lessons.finishedSequences.Remove(lesson);
        // The manager is reset and reads its state anew only after both copies have lost the
        // lesson.
        TutorialManager.instance.ResetTutorialManager();
        TutorialManager.instance.UpdateFromServer();
    }

    /// <summary>
    /// Takes an amount and an item's name, as in "200 wren-shard". An unknown item throws before
    /// anything is saved.
    /// </summary>
    public static void Give(GameServer server, string order)
    {
        var words = order.Split(' ');
        var answer = AtServer(server, () =>
        {
            // One call serves for giving, saving and answering, because the answer is made from
            // the changes collected in it. The game then takes that answer as loot.
            var call = CallOf(server);
            var item = server.Services.World.Catalogue.GetItemDataList().Values.First(i => i.name == words[1]);
            call.Changes.Give(item, long.Parse(words[0]), (int)ReceivableSourceEnum.GIFT);
            server.Services.SaveAccount(call.Account);
            return call.Changes.Answer(ReceivableSourceEnum.GIFT);
        });
        UserInfo.Get().TakeLoots(answer);
    }

    /// <summary>
    /// The dialog line printed last. It is kept between calls of Listen, so that a line still on
    /// the screen after a press is not printed twice.
    /// </summary>
    static string lastLine = "";

    /// <summary>
    /// False while the curtain is closed or the network is busy, so that no press is made then.
    /// </summary>
    public static bool IsDialogRunning => IsOpen && World.All<DialogRunner>().Any(d => d.IsDialogRunning);

    /// The game is waiting for the server and blocks all presses.
    public static bool IsVeiled => NetworkHelper.instance.IsLoadingOverlayActive();

    /// The object that the hand points at, or the button that a battle leaves lit.
    public static SceneObject? Wanted => IsOpen ? Pointed ?? Lit : null;

    /// <summary>
    /// A target that is hidden, itself or through a parent, counts as none; Wanted then falls back
    /// to the lit button.
    /// </summary>
    static SceneObject? Pointed => World.All<PointingHand>().FirstOrDefault()?.target is { ActiveInHierarchy: true } target ? target : null;

    static SceneObject? Lit => World.All<HudForceActionLayer>().Any() ? World.All<Button>().FirstOrDefault(IsLit)?.owner : null;

    /// <summary>
    /// A button is lit when its own canvas lifts it above all other layers.
    /// </summary>
    static bool IsLit(Button button) => button.owner.Get<Canvas>() is { overrideSorting: true, sortingLayer: SortingLayer.AboveAll };

    /// An enemy to point at, if a lesson about auto battle waits for that.
    static Vector2? Markable =>
        BattleRunner.Instance?.HumanController is { } human && human.IsAutoBattleRunning() && World.All<HudForceActionLayer>().Any()
            ? FirstEvening.Enemy(human)
            : null;

    /// Waits until a condition is true. Meanwhile it continues dialogs and does what lessons ask for.
    public static Robot Listen(this Robot robot, Func<bool> until, float atMost, [CallerArgumentExpression(nameof(until))] string name = "")
    {
        // The deadline is fixed once, and each wait below gets only what is left of it. With
        // atMost 10, a wait that begins after 4 seconds may last 6.
        for (var end = Clock.UnscaledNow + atMost; !until(); )
        {
            robot
                .WaitUntil(() => until() || IsDialogRunning || Wanted != null || Markable != null, (float)(end - Clock.UnscaledNow), name)
                .Wait(0.1f);
            // The condition may have come true during the wait, and a further press could then
            // lead away from the state that the caller waits for.
            if (until())
                break;
            // A running dialog goes first, then the object that a lesson asks for, then an enemy.
            // One of them is handled in each round, and the situation is looked at again.
            if (IsDialogRunning)
            {
                if (
                    World.All<DialogRunner>().First(d => d.IsDialogRunning).dialogText.text.text is { Length: > 0 } line
                    && line != lastLine
                )
                    Console.WriteLine($"        “{lastLine = line}”");
                robot.Press(Screen.Size / 2).Wait(0.3f);
            }
            else if (Wanted is { } wanted)
                robot.Wait(0.5f).Press(wanted).Wait(0.3f);
            else if (Markable is { } enemy)
                robot.Wait(0.5f).Press(enemy).Wait(0.3f);
        }
        return robot;
    }

    /// The record with that name. The message names those that exist.
    public static T Find<T>(string name)
        where T : DataAsset
    {
        // Searches whichever catalogue is current: the game's, or the server's within AtServer.
        // The message lists at most 40 names.
        var names = GameDataManager.Current!.names;
        return names.Find<T>(name)
            ?? throw new FormatException(
                $"There is no {Kinds.Of(typeof(T))} \"{name}\", but {string.Join(", ", names.All<T>().Select(r => r.name).Take(40))}"
            );
    }

    /// Goes to a screen without waiting for it.
    public static NavigationLayerData Go(string order)
    {
        // Splits at the first space only: "UNIT_DETAIL wren" gives "UNIT_DETAIL" and "wren",
        // "CASTLE" gives an empty rest, and further spaces stay in the rest for the screens that
        // take two words.
        var (name, rest) = order.Split(' ', 2) is [var first, var others] ? (first, others) : (order, "");
        var content = GameDataManager.Current!;
        T Find<T>()
            where T : DataAsset => Screens.Find<T>(rest);
        // An unknown screen name makes Enum.Parse throw. For SHOP, the rest is first tried as an
        // offer, which opens its stall at the right section; otherwise it names a stall, or with
        // no rest the stall at index 0 is taken. "LEVEL_UP_POPUP 12" shows the step from 11 to 12.
        // UNLOCK_POPUP uses the first and the last word, which are the same if there is only one.
        // Types without a case of their own get a plain record.
        NavigationLayerData record = Enum.Parse<ScreenType>(name) switch
        {
            ScreenType.UNIT_LIST => new UnitListMenuData(),
            ScreenType.UNIT_DETAIL => new UnitDetailMenuData(
                UserInfo.Get().UnitManager.GetUnitConfig(Find<PlayableUnitData>()),
                Find<PlayableUnitData>()
            ),
            ScreenType.NEW_UNIT => new NewUnitMenuData(Find<PlayableUnitData>()),
            ScreenType.SHOP when content.names.Find<ShopData>(rest) is { internalId: var offer } => new MenuShopLayerData(
                ShopManager.instance.GetMenuShopByItemId(offer) ?? throw new FormatException($"No open stall has \"{rest}\""),
                ShopManager.instance.GetForceSectionByItemId(offer)
            ),
            ScreenType.SHOP => new MenuShopLayerData(rest == "" ? ShopManager.instance.GetMenuShop(0)! : Find<MenuShopData>()),
            ScreenType.EDIT_TEAM => new EditTeamMenuData(Find<BattleData>()),
            ScreenType.GACHA_RATES_DETAILS => new ShopLayerData(Find<ShopData>(), SceneType.MENU, ScreenType.GACHA_RATES_DETAILS),
            ScreenType.PROMO_POPUP => new PromoPopupNavigationData([Find<PromoPopupData>()], false),
            ScreenType.SEASON_PASS => new PassNavigation(ScreenType.SEASON_PASS, Find<MissionListData>()),
            ScreenType.EVENT_PASS => new PassNavigation(ScreenType.EVENT_PASS, Find<MissionListData>()),
            ScreenType.RULES_REWARDS => new OpeningEventData(ScreenType.RULES_REWARDS, Find<RulesEventData>()),
            ScreenType.HERO_EVENT_ENDING => new RulesEventEndingLayerData(SceneType.MENU, ScreenType.HERO_EVENT_ENDING, Find<EventData>()),
            ScreenType.PROFILE_POPUP => new ProfilePopupData(),
            ScreenType.PROFILE_RENAME_POPUP => new ProfileRenameNavigationLayerData(rest),
            ScreenType.LEVEL_UP_POPUP => new LevelUpPopupData(int.Parse(rest) - 1, int.Parse(rest)),
            ScreenType.UNLOCK_POPUP => new UnlockPopupNavigationData(new($"unlocks/{rest.Split(' ')[0]}"), new(rest.Split(' ')[^1])),
            ScreenType.MINIGAME_UNLOCK => new MinigameNavigationLayerData(SceneType.MENU, Find<MinigameData>()),
            ScreenType.DAILY_LOGIN_POPUP => new DailyLoginPopupData(Find<DailyLoginData>().internalId, true),
            var other => new(SceneType.MENU, other),
        };
        // Whether a screen is a popup is decided by the existence of a popup prefab for its type.
        if (PopupManager.GetPopupPrefab(record.screenType) != null)
            Navigation.OpenPopup(record);
        // As at home, a run must have begun before the castle opens.
        else if (record.screenType == ScreenType.CASTLE)
            UserInfo.Get().CastleHistoryManager.StartCastle(content.castleId, () => Navigation.OpenMenu(record));
        else
            Navigation.OpenMenu(record);
        // For the castle the menu opens in a callback, so the record may be returned before its
        // screen exists. Callers can compare it by reference, as Open does.
        return record;
    }

    /// Draws each frame, if it is set.
    public static Action? Drawing { get; set; }

    /// Runs the game until a condition is true, and measures its frames.
    public static (int Frames, double Longest) Live(Func<bool> until)
    {
        var (longest, frames) = (0.0, 0);
        // The condition is checked before each frame, so if it is true at once no frame runs and
        // the result is 0 frames.
        for (var watch = Stopwatch.StartNew(); !until(); frames++)
        {
            // Counts game time, not real time: 1800 frames of 1/60 s are 30 seconds, however long
            // the machine takes for them.
            if (frames > 1800)
                throw new InvalidOperationException("It took longer than half a minute");
            var start = watch.Elapsed.TotalMilliseconds;
            SlowFrames.Pass(1 / 60f);
            Sounds.Listen();
            // Taken before the pause below, so that the longest frame does not include time spent
            // waiting.
            var took = watch.Elapsed.TotalMilliseconds - start;
            longest = Math.Max(longest, took);
            // While frames are measured they run at a player's speed.
            if (double.IsInfinity(SlowFrames.Limit))
                Pace.Keep();
            else if (took < 16)
                Thread.Sleep((int)(16.7 - took));
        }
        return (frames, longest);
    }

    /// The curtain is open and stays open.
    public static bool IsOpen =>
        SceneFieldManager.instance.fading!.IsInStandBy() && !SceneFieldManager.IsSceneLoading && NetworkHelper.instance.IsIdle;

    /// New accounts begin after this battle.
    public static void HaveWon(GameServer server, string name)
    {
        // Changes the start at index 0. BeginWith moves its start there, so it has to be called
        // first if both are used.
        var content = server.Services.World.Catalogue;
        var last = content.GetBattleDataList().Values.FirstOrDefault(b => b.name == name)
            ?? throw new FormatException($"There is no battle \"{name}\"");
        var won = content.starts[0].wonBattles;
        // Battles of other modes stay won. Those of this mode are listed anew in the order of the
        // regions, up to and including the named one: for the third battle, the first three.
        won.RemoveAll(b => b.mode == last.mode);
        foreach (var battle in content.GetRegionList(last.mode)!.regionList.SelectMany(r => r.battleDataIds))
        {
            won.Add(content.GetBattleDataList()[battle]);
            if (battle == last.internalId)
                return;
        }
    }

    /// New accounts begin with a named start of the content, and with additional items: "demo 200 wren-shard".
    public static void BeginWith(GameServer server, string order)
    {
        var words = order.Split(' ');
        var content = server.Services.World.Catalogue;
        var wanted = content.starts.Find(s => s.name == words[0]) ?? throw new FormatException($"There is no start \"{words[0]}\"");
        // Reads pairs of amount and name after the start's name. "demo 200 wren-shard" adds one
        // entry of 200; a last word without a partner is ignored. The items are added to the start
        // itself, so repeating the order adds them again.
        for (var i = 1; i + 1 < words.Length; i += 2)
            wanted.items.Add(new(content.GetItemDataList().Values.First(item => item.name == words[i + 1]), int.Parse(words[i])));
        // Moved to the front, because the start at index 0 is the one for new accounts.
        content.starts.Remove(wanted);
        content.starts.Insert(0, wanted);
    }
}
