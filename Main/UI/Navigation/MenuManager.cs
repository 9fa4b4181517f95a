using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Shows in one scene what <see cref="Navigation"/> says: the menu on top with its popups. The menus below stay as they are, but hidden.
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
    FadingTransition? curtain;
    bool isShowing;

    /// A menu that is being made anew, until the new one has taken over what the player did there.
    BaseMenu? former;

    public event Action? OnMenuManagerDestruction;

    public Camera? MainCamera { get; set; }

    protected override void OnStart()
    {
        MainCamera ??= Camera.Main;
        curtain = SceneFieldManager.instance.fading;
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
        if (state == FadingTransition.State.FADE_OUT)
            Settle();
    }

    /// Closes the curtain until the menu on top exists and is ready.
    internal void Show(Color? transitionColor = null, bool showText = false)
    {
        SceneFieldManager.instance.GetFadingTransition(transitionColor)?.Transition(false, showText);
        if (!isShowing)
            StartRoutine(ShowTop());
    }

    IEnumerator ShowTop()
    {
        isShowing = true;
        try
        {
            var covering = SceneFieldManager.instance.fading;
            var sound = "";
            // The player may go on to another place meanwhile.
            for (NavigationLayerData? shown = null; shown == null || shown != Navigation.Ground; )
            {
                while (covering?.IsFadingIn() == true)
                    yield return null;
                shown = Navigation.Ground;
                if (shown is not { isMenu: true })
                    break;
                Navigation.RenewPopups();
                var isFirstVisit = !shown.WasOpen;
                var isNew = shown.Screen == null || shown.isOutdated;
                former = isNew ? (BaseMenu?)shown.Screen : null;
                if (isNew && !Make(shown))
                    continue;
                var menu = (BaseMenu)shown.Screen!;
                TrackingManager.TrackScreenVisit(shown.screenType, UiActionType.OPEN, Navigation.GetStringNavigation(true));
                MenuLoadedNotification.Post(shown);
                sound = isFirstVisit ? menu.arrivalSound : "";
                if (!isNew)
                    continue;
                if (menu.disableDuringLoading && menuContainer.Children.Count > 1)
                    menu.owner.Active = false;
                else
                    RefreshVisibility();
                while (shown == Navigation.Ground && !menu.IsReadyForDisplay)
                    yield return null;
                if (former.IsAlive())
                {
                    // Lists have a position only while they are shown.
                    menu.owner.Active = true;
                    menu.TakeOver(former);
                }
                former = null;
            }
            covering?.arrivalSound = sound;
            covering?.FadeOut();
            // A message may have opened the curtain before.
            if (covering?.IsInStay() != true)
                Settle();
        }
        finally
        {
            (isShowing, former) = (false, null);
        }
    }

    /// False if the menu throws while it is initialised. Then the player stays where he is.
    bool Make(NavigationLayerData place)
    {
        place.isOutdated = false;
        place.within?.Resume();
        var created = MenuLoader.GetMenuPrefab(place.screenType)!.Create();
        menuContainer.Add(created);
        try
        {
            var menu = created.Need<BaseMenu>();
            place.Screen = menu;
            menu.Init(place);
            menu.InitHeader();
            return true;
        }
        catch (Exception error)
        {
            Log.Error($"The screen {place.screenType} cannot be opened: {error}");
            created.DestroyNow();
            Navigation.TakeBack(place);
            return false;
        }
    }

    /// For a menu that belongs to its scene.
    public static void RePushMenu(BaseMenu menu, NavigationLayerData place)
    {
        place.isMenu = true;
        place.Screen = menu;
        Navigation.AddHistory(place);
        menu.Init(place);
    }

    /// Removes the menus that the player has left, and shows the current one.
    void Settle()
    {
        foreach (var menu in menuContainer.Children.Select(c => c.Get<BaseMenu>()).OfType<BaseMenu>().ToList())
            if (menu.IsAlive() && menu.Data?.Screen != menu && menu != former)
            {
                menu.BeforeDestroyed();
                // The next one of its kind begins anew, unless this one has only been replaced.
                if (menu.Data?.Screen == null)
                    Focus.LeaveForGood(menu.owner);
                menu.owner.Destroy();
            }
        RefreshVisibility();
    }

    /// Shows the current menu and its popups, and hides the rest.
    public void RefreshVisibility()
    {
        if (Navigation.CurrentMenu is { } current)
        {
            foreach (var menu in menuContainer.Children.ToList())
                if (menu != current.owner)
                    menu.Active = false;
            current.Data!.within?.Resume();
            current.InitHeader();
            current.owner.Active = true;
        }
        UncoverPopups();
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
        if (NetworkHelper.instance.IsLoadingOverlayActive())
            return;
        if (Navigation.ActivePopup is { } popup)
            popup.GoBack();
        else if (!FloatingMenu.GoBack())
            Navigation.CurrentMenu?.OnReturnButton();
        NullCheck.SetActive(rewardDetail, false);
    }
}
