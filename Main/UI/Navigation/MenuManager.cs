using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Onboarding;

namespace Tarnwick.Main.UI;

/// The screens of the present scene: a stack of menus, of which only the top one is visible, and the popups above them.
public sealed partial class MenuManager : Singleton<MenuManager>
{
    /// The parent of what menus show in the world.
    public SceneObject? worldTransform;
    public required SceneObject menuContainer;
    public required SceneObject popupContainer;
    public SceneObject? popupOverlay;
    public Canvas? header;

    /// The tooltip of all screens.
    public UIToolTip? rewardDetail;

    /// Appears when the curtain opens.
    BaseMenu? pushingMenu;

    /// Is removed when the curtain is closed.
    BaseMenu? popingMenu;
    FadingTransition? curtain;

    public event Action? OnMenuManagerDestruction;

    public SceneHistory CurrentSceneHistory { get; } = new();
    public Camera? MainCamera { get; set; }
    public BaseMenu? CurrentMenu => CurrentSceneHistory.CurrentMenu;

    public T? GetCurrentMenu<T>()
        where T : BaseMenu => CurrentMenu as T;

    public bool IsReadyForDisplay => CurrentMenu?.IsReadyForDisplay == true;
    public bool AreActionsLocked => CurrentMenu?.AreActionsLocked == true;

    /// Whether an entry of the history has an open screen.
    internal bool Shows(NavigationLayerData place) =>
        CurrentSceneHistory.Menus.Any(m => ReferenceEquals(m.Data, place))
        || CurrentSceneHistory.Popups.Any(p => ReferenceEquals(p.Data, place));

    protected override void OnStart()
    {
        MainCamera ??= Camera.Main;
        curtain = SceneFieldManager.instance?.fading;
        if (curtain != null)
            curtain.callback += OnCurtain;
    }

    protected override void OnDestroy()
    {
        if (curtain != null)
            curtain.callback -= OnCurtain;
        OnMenuManagerDestruction?.Invoke();
    }

    void OnCurtain(FadingTransition.State state)
    {
        if (state != FadingTransition.State.FADE_OUT)
            return;
        if (pushingMenu != null)
        {
            if (pushingMenu.disableDuringLoading)
                pushingMenu.owner.Active = true;
            pushingMenu = null;
            RefreshVisibility();
        }
        if (popingMenu == null)
            return;
        popingMenu.BeforeDestroyed();
        popingMenu.owner.Destroy();
        popingMenu = null;
        RefreshVisibility();
    }

    public void PushMenu(Template template, NavigationLayerData record, Color? transitionColor = null)
    {
        if (CurrentSceneHistory.IsMenuActive)
            SceneFieldManager.instance!.GetFadingTransition()?.Transition(false, false);
        StartRoutine(Push(template, record, transitionColor, true));
    }

    public IEnumerator PushMenuAndWaitLoad(Template template, NavigationLayerData record, Color? transitionColor = null) =>
        Push(template, record, transitionColor, false);

    IEnumerator Push(Template template, NavigationLayerData record, Color? transitionColor, bool needFadeOut)
    {
        var scenes = SceneFieldManager.instance!;
        var covering = scenes.GetFadingTransition(transitionColor);
        while (covering?.IsFadingIn() == true)
            yield return null;
        if (Make(template, record) is not { } menu)
        {
            scenes.ForceRemoveNavigationData(record);
            PopupManager.NotifyUserLoca("SCREEN_CANNOT_OPEN");
            if (needFadeOut)
                covering?.FadeOut();
            yield break;
        }
        record.isMenu = true;
        TrackingManager.TrackScreenVisit(record.screenType, UiActionType.OPEN, scenes.GetStringNavigation(true));
        scenes.CurrentMenu = menu;
        CurrentSceneHistory.Push(menu);
        pushingMenu = menu;
        MenuLoadedNotification.Post(record);
        if (menu.disableDuringLoading && CurrentSceneHistory.MenuCount > 1)
            menu.owner.Active = false;
        else
            RefreshVisibility();
        while (!menu.IsReadyForDisplay)
            yield return null;
        if (!needFadeOut || covering == null)
            yield break;
        covering.arrivalSound = menu.arrivalSound;
        covering.FadeOut();
    }

    /// Null if the menu throws while it is initialised, so that the transition does not wait for ever.
    BaseMenu? Make(Template template, NavigationLayerData record)
    {
        record.within?.Resume();
        var created = template.Create();
        menuContainer.Add(created);
        try
        {
            var menu = created.Need<BaseMenu>();
            menu.Init(record);
            menu.InitHeader();
            return menu;
        }
        catch (Exception error)
        {
            Log.Error($"The screen {record.screenType} cannot be opened: {error}");
            created.DestroyNow();
            CurrentMenu?.InitHeader();
            return null;
        }
    }

    /// For a menu that belongs to its scene.
    public void RePushMenu(BaseMenu menu, NavigationLayerData record)
    {
        menu.Init(record);
        CurrentSceneHistory.Push(menu);
        SceneFieldManager.instance!.CurrentMenu = menu;
    }

    public BaseMenu? PopMenu()
    {
        var scenes = SceneFieldManager.instance!;
        scenes.GetFadingTransition()?.Transition(true, false);
        DeleteMenu();
        if (CurrentMenu?.Data is { } record)
            TrackingManager.TrackScreenVisit(record.screenType, UiActionType.OPEN, scenes.GetStringNavigation(true));
        return CurrentMenu;
    }

    /// Removes the top menu from the stack. It stays visible until the curtain is closed.
    public void DeleteMenu()
    {
        var popped = CurrentSceneHistory.PopMenu();
        if (pushingMenu == popped)
            pushingMenu = null;
        popingMenu = popped;
        foreach (var waiting in menuContainer.Children.Skip(popped.owner.SiblingIndex + 1).ToList())
            waiting.Destroy();
    }

    /// Shows the current menu and its popups, and hides the rest.
    public void RefreshVisibility()
    {
        var current = CurrentMenu;
        var first = current?.owner.SiblingIndex ?? 0;
        foreach (var covered in menuContainer.Children.Take(first).ToList())
            covered.Active = false;
        current?.Data?.within?.Resume();
        current?.InitHeader();
        foreach (var shown in menuContainer.Children.Skip(first).ToList())
            shown.Active = true;
    }

    /// The dark layer for a forced action.
    public FtueForceActionLayer DisplayForceActionLayer()
    {
        var layer = FtueForceActionLayer.Create();
        owner.Add(layer);
        return layer.Need<FtueForceActionLayer>();
    }

    /// Plays an effect on a part of the screen.
    public static void DisplayFxLayer(SceneObject container, AssetReference? fx, bool fitScaleWithParent)
    {
        if (fx is not { IsSet: true })
            return;
        var holder = new AppearFxMonoReference();
        container.Add(new SceneObject("Appearing", Skin.Middle(0, 0), holder));
        holder.Init(new(fx.Key), fitScaleWithParent);
    }

    public void OnReturnButton()
    {
        if (NetworkHelper.instance?.IsLoadingOverlayActive() == true)
            return;
        if (ActivePopup is { } popup)
            popup.Dismiss();
        else if (!FloatingMenu.GoBack())
            CurrentMenu?.OnReturnButton();
        NullCheck.SetActive(rewardDetail, false);
    }
}
