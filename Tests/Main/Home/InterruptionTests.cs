/*
 * Checks the manager that shows popups one after another on the home screen, and the popup for
 * unlocked things. Source objects take the place of the game's own interruptions in the manager's
 * dictionary and write their names into a shared story, from which the order is read. A test marks
 * sources as waiting, posts a notification to wake the manager and then closes popups to let it go
 * on. The last test instead follows the asset cache while a popup is opened and closed.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Main.Home;

/// Popups that interrupt the home screen, in the real game.
public sealed class InterruptionTests : OnlineGame
{
    /// <summary>
    /// Run only notes the name and leaves the flags to the delegate. A delegate that never clears
    /// IsWaiting would leave the source waiting after its run.
    /// </summary>
    sealed class Source(string name, List<string> story, Action<Source> run) : IScreenInterruption
    {
        public bool IsWaiting { get; set; }
        public bool IsRunning { get; set; }

        public void Run()
        {
            story.Add(name);
            run(this);
        }

        public void Stop() { }

        public void Reset() => IsWaiting = IsRunning = false;
    }

    static bool IsBlocked => PopupManager.instance!.blockingPanel!.Active;

    static BasePopup Ask() => Navigation.OpenPopup(new ConfirmPopupData("", "?", null))!;

    [Fact]
    public void Interruptions_follow_each_other_and_one_that_fails_is_skipped()
    {
        EnterGame();
        var manager = ScreenInterruptionManager.instance;
        // The interruptions from entering the game must be over, or they would mix with the
        // sources put in below.
        Until(() => !manager.IsRunning && DLCManager.instance.IsTagDownloaded("all"));
        List<string> story = [];
        Source broken = new("broken", story, _ => throw new InvalidOperationException("no picture")),
            second = new("second", story, Show),
            // Shows a second popup after its first one, as calendars do.
            first = new("first", story, s =>
                {
                    // Show clears IsWaiting, so it has to come before the next line. After the
                    // first run the story holds one "first" and the source waits again; after the
                    // second it holds two and does not.
                    Show(s);
                    s.IsWaiting = story.Count(n => n == "first") < 2;
                });
        (ScreenInterruptionType, Source)[] all =
        [
            (ScreenInterruptionType.SHOP_POPUP, broken),
            (ScreenInterruptionType.MINIGAME_POPUP, first),
            (ScreenInterruptionType.PENDING_IAP, second),
        ];
        foreach (var (type, source) in all)
            manager.interruptionsDictionary[type] = source;
        // The sources run in the order of this list.
        manager.interruptionsConfig[ScreenType.HOME] = [.. all.Select(s => s.Item1)];

        foreach (var (_, source) in all)
            source.IsWaiting = true;
        // Only the last type is posted, yet the earlier ones in the list are waiting too and get
        // their turn before it.
        NotificationManager.Post(new ScreenInterruptionNotification(ScreenInterruptionType.PENDING_IAP), true);
        // Input is blocked from the moment of the post until a popup is there.
        Assert.True(IsBlocked);
        // The story at each popup. The broken source leaves its name but no popup, so the first
        // entry already has two names.
        string[] order = ["broken first", "broken first first", "broken first first second", "broken first first second first"];
        foreach (var shown in order)
        {
            Until(() => Popup<ConfirmPopup>() != null);
            Frames(5);
            Assert.Equal(shown, string.Join(' ', story));
            Assert.False(IsBlocked);
            // Something new whose turn is already over.
            if (shown == order[2])
            {
                // The list has moved past this source while the second one shows its popup, so a
                // further pass is needed to reach it.
                first.IsWaiting = true;
                NotificationManager.Post(new ScreenInterruptionNotification(ScreenInterruptionType.MINIGAME_POPUP), true);
            }
            Popup<ConfirmPopup>()!.Close();
        }
        Until(() => !manager.IsRunning);
        Assert.False(IsBlocked);
        Assert.Contains(Logged, l => l.Contains("no picture"));

        static void Show(Source source)
        {
            (source.IsRunning, source.IsWaiting) = (true, false);
            // The manager goes on only when IsRunning is false, so closing the popup is what
            // starts the next one.
            Ask().AddOnCloseCallback(() => source.IsRunning = false);
        }
    }

    /// The answer may open another screen.
    [Fact]
    public void Interruptions_wait_for_the_servers_answer()
    {
        EnterGame();
        var manager = ScreenInterruptionManager.instance;
        Until(() => !manager.IsRunning && DLCManager.instance.IsTagDownloaded("all"));
        List<string> story = [];
        Source source = new("news", story, s => s.IsWaiting = false);
        manager.interruptionsDictionary[ScreenInterruptionType.MINIGAME_POPUP] = source;
        // The overlay stands for a request without an answer yet.
        NetworkHelper.instance.DisplayLoadingOverlay(true, true);
        source.IsWaiting = true;
        NotificationManager.Post(new ScreenInterruptionNotification(ScreenInterruptionType.MINIGAME_POPUP), true);
        Frames(30);
        Assert.Empty(story);
        NetworkHelper.instance.DisplayLoadingOverlay(false);
        Until(() => story.Count == 1);
    }

    [Theory]
    [InlineData("unlocks/beanstalk", false, true)]
    [InlineData("unlocks/beanstalk", true, false)] // closed before the picture is loaded
    [InlineData("", false, false)]
    [InlineData("nothing/there", false, false)]
    public void The_popup_shows_the_new_object_or_closes_and_releases_it(string thing, bool closesAtOnce, bool stays)
    {
        EnterGame();
        var cache = AddressableAssetManager.instance.unlockAssetCache;
        var popup = (UnlockPopup)Navigation.OpenPopup(new UnlockPopupNavigationData(new(thing), ("HEADER_LEVEL", "7")))!;
        if (closesAtOnce)
            popup.Close();
        // A popup that stays is done when its loading sign goes, and the others are done when they
        // are gone.
        Until(() => stays ? !popup.loading.Active : !popup.IsAlive());
        Frames(20);
        Assert.Equal(stays, popup.IsAlive());
        if (stays)
        {
            // The thing is in its container, and the cache holds one entry for it, which closing
            // has to free.
            Assert.Equal((1, false, 1), (popup.container.Children.Count, popup.loading.Active, cache.Count));
            popup.Close();
            Frames(3);
        }
        Assert.Equal(0, cache.Count);
        // An empty cache is not enough: the log must not complain about the release either.
        Assert.DoesNotContain(Logged, l => l.Contains("ReleaseUnlockAsset") || l.Contains("fully released"));
    }
}
