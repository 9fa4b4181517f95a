using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Changes scenes, and keeps the history of screens of all scenes.
public sealed partial class SceneFieldManager : Singleton<SceneFieldManager>
{
    readonly List<NavigationLayerData> navigationHistories = [];
    readonly NavigationReplacer navigationReplacer = new();

    public FadingTransition? fading;
    readonly SceneField splashScene = new("Start");
    readonly SceneField menuScene = new("Menu");
    readonly SceneField battleRunnerScene = new("Battle");
    readonly SceneField battleReplayScene = new("Replay");
    readonly SceneField cinematicScene = new("Cinematic");
    readonly SceneField miniGameScene = new("Minigame");
    readonly SceneField downloadingScene = new("Downloading");

    /// Called after each change of scene.
    public event Action? sceneLoadedCallback;

    /// Called before the old scene is unloaded. It may take several frames to release what it uses.
    public event Func<IEnumerator>? sceneWilleChangeCallback;

    /// Called with the entry to which the player has returned.
    public event Action<NavigationLayerData?>? historyWentBackCallback;

    public BaseMenu? CurrentMenu { get; set; }

    public SceneType CurrentSceneType
    {
        get;
        set
        {
            field = value;
            CrashReportManager.AddKey("scene", value.ToString());
        }
    }

    protected override void OnCreate()
    {
        fading?.owner.Active = false;
        if (fading != null)
            fading.callback += CleanUp;
        base.OnCreate();
        if (instance == this)
            IsSceneLoading = false;
        instance!.AddHistory(new(SceneType.SPLASH, ScreenType.NOTHING));
    }

    public NavigationLayerData? CurrentNavigationData => navigationHistories.LastOrDefault();
    public NavigationLayerData? PreviousNavigationData => navigationHistories is [.., var before, _] ? before : null;
    public int HistoriesCount => navigationHistories.Count;
    public bool CanGoBack => HistoriesCount > 1;
    public bool AnEventMenuIsOpen =>
        navigationHistories.Exists(n =>
            n.screenType is ScreenType.HERO_EVENT_MENU or ScreenType.MINING_EVENT_MENU or ScreenType.SPECIAL_EVENT_MENU
        );

    public void AddHistory(NavigationLayerData data)
    {
        // A popup may have another scene type than the present scene.
        if (data.screenType == ScreenType.NOTHING)
            CurrentSceneType = data.sceneType;
        navigationHistories.Add(data);
        if (navigationReplacer.NavigationCount > 0)
            navigationReplacer.AddNavigationLayerData(data);
        TellCrashReports();
    }

    public void ClearHistory()
    {
        navigationHistories.Clear();
        TellCrashReports();
    }

    void TellCrashReports()
    {
        var history = string.Concat(navigationHistories.Select(n => n + "\n"));
        CrashReportManager.AddKey("navigation histories", history);
        DebugMenu.instance?.SetHistory(history);
    }

    int PlaceOf(NavigationLayerData data) => navigationHistories.FindLastIndex(n => ReferenceEquals(n, data));

    void RemoveLast() => Remove(navigationHistories.Count - 1);

    void Remove(int place)
    {
        if (place == navigationHistories.Count - 1)
            navigationReplacer.RemoveLast();
        else
            navigationReplacer.NavigationToReplace.Remove(navigationHistories[place]);
        navigationHistories.RemoveAt(place);
    }

    /// Removes a closed popup from the history. The last entry is kept, without its screen.
    public void NavigationPopBack(NavigationLayerData? closed = null)
    {
        if (navigationHistories.Count == 1 && (closed ?? navigationHistories[0]) == navigationHistories[0])
            navigationHistories[0].screenType = ScreenType.NOTHING;
        if (navigationHistories.Count < 2)
            return;
        if (PlaceOf(closed ?? navigationHistories[^1]) is > 0 and var place)
            Remove(place);
        MenuLoadedNotification.Post(navigationHistories[^1]);
        TellCrashReports();
    }

    public void ForceRemoveNavigationData(NavigationLayerData data)
    {
        navigationHistories.Remove(data);
        navigationReplacer.NavigationToReplace.Remove(data);
        TellCrashReports();
    }

    public void ForceRemoveNavigationData()
    {
        if (navigationHistories.Count > 0)
            RemoveLast();
        TellCrashReports();
    }

    /// The history as text, for tracking.
    public string GetStringNavigation(bool removeLastNav = false)
    {
        var last = removeLastNav ? CurrentNavigationData : null;
        return string.Concat(
            navigationHistories
                .Where(n => !ReferenceEquals(n, last))
                .Select(n => n.screenType == ScreenType.NOTHING ? $"{n.sceneType}/" : $"{(n.isMenu ? "Menu_" : "Popup_")}{n.screenType}/")
        );
    }

    public void AddNavigationReplacer(NavigationLayerData data) => navigationReplacer.AddNavigationLayerData(data);

    public void ClearNavigationReplacer()
    {
        navigationReplacer.CurrentScreen = [];
        navigationReplacer.ClearNavigation();
    }

    public List<NavigationLayerData> ReplacerNavigationScreen
    {
        get => navigationReplacer.CurrentScreen;
        set => navigationReplacer.CurrentScreen = value;
    }
    public NavigationLayerData? LastNavigationReplacer => navigationReplacer.LastNavigationLayer;

    /// The transition, by default in plum.
    public FadingTransition? GetFadingTransition(Color? color = null)
    {
        if (!fading.IsAlive())
            return null;
        fading.owner.Active = true;
        fading.Color = color ?? Skin.Plum;
        return fading;
    }

    public void FadeOut() => GetFadingTransition()?.FadeOut();

    public bool IsFadingInOrActive => fading.IsAlive() && !fading.IsFadingOut() && !fading.IsInStandBy();

    /// Allows the transition to end.
    public void LetTransitionEnd()
    {
        if (IsFadingInOrActive)
            GetFadingTransition()?.Transition(true, false);
    }

    public static bool IsMenuWaitingToBeReadyAndActionUnlocked()
    {
        if (IsSceneLoading || MenuManager.instance is not { } menus || menus.CurrentMenu == null || !menus.IsReadyForDisplay)
            return true;
        return menus.AreActionsLocked;
    }
}
