/*
 * Builds what scenes with screens have in common. Landscape puts the main camera under a view that
 * loads the scenery. Screens creates the containers, gives them to the managers that will fill
 * them, and stacks them on canvases: menus, then the header, the popups, and on top the details,
 * dialogs and messages. The menu and popup containers are also returned, so that the caller can
 * reach them.
 */
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// The parts of all scenes with screens: camera, header, and the containers for menus, popups and messages.
static partial class SceneParts
{
    /// A landscape behind the screens, and its camera.
    public static SceneObject Landscape(string key) => new("Landscape", new LandscapeView(key)) { MainCamera() };

    public static SceneObject MainCamera() =>
        new(
            "Camera",
            new Camera
            {
                size = 4.5f,
                isMain = true,
                background = Skin.Night,
            }
        );

    public static SceneObject Screens(out (SceneObject menus, SceneObject popups) containers)
    {
        SceneObject menus = new("Menus", RectTransform.Fill()),
            popups = new("Popups", RectTransform.Fill()),
            toasts = new("NotificationNode", RectTransform.Fill()),
            dialogs = new("DialogNode", RectTransform.Fill()),
            blocker = new("Blocker", RectTransform.Fill(), new Image { color = Color.Clear });
        blocker.Active = false;
        // One canvas with two uses: the manager knows it as its header, and it carries the object
        // "Bar" below.
        var bar = new Canvas { overrideSorting = true, sortingLayer = SortingLayer.AboveDefault };
        // Created before the dimmed background, whose button needs a method of the manager. The
        // overlay and the reward detail are therefore assigned afterwards, and must be set before
        // the manager is used.
        var manager = new MenuManager
        {
            menuContainer = menus,
            popupContainer = popups,
            header = bar,
        };
        var dim = new SceneObject(
            "Dim",
            RectTransform.Fill(),
            new Image { color = Skin.Dim },
            // A double click must not close the window that it opens.
            new Button(manager.OnBackgroundClicked) { isSoft = false, isDear = true },
            new Dimming()
        );
        // Inactive until a popup needs it. Its Dimming component ties the state of the screen to
        // this switch.
        dim.Active = false;
        manager.popupOverlay = dim;
        manager.rewardDetail = UIToolTip.Create();
        // Added before any popup, so it is the first child of the container.
        popups.Add(dim);
        containers = (menus, popups);
        return new(
            "Screens",
            new Canvas(),
            manager,
            new PopupManager
            {
                blockingPanel = blocker,
                notificationNode = toasts,
                dialogNode = dialogs,
            },
            new CurrencyIncrementManager(),
            new ParticleMenuCreator()
        )
        {
            menus,
            new SceneObject("Bar", RectTransform.Fill(), bar) { Header.Create() },
            new SceneObject(
                "PopupLayer",
                RectTransform.Fill(),
                new Canvas
                {
                    overrideSorting = true,
                    sortingLayer = SortingLayer.Popup,
                    sortingOrder = -1,
                }
            )
            {
                popups,
            },
            new SceneObject("TopLayer", RectTransform.Fill(), new Canvas { overrideSorting = true, sortingLayer = SortingLayer.AboveAll })
            {
                manager.rewardDetail.owner,
                dialogs,
                toasts,
                blocker,
            },
        };
    }

    /// <summary>
    /// Passes the active state of its object on to the screen. The flag is shared and not counted:
    /// with two such objects, the first to be disabled would clear it for both.
    /// </summary>
    sealed class Dimming : Component
    {
        protected override void OnEnable() => Screen.IsDimmed = true;

        protected override void OnDisable() => Screen.IsDimmed = false;
    }
}
