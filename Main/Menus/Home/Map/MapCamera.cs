using System.Numerics;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Home.Map;

[Flags]
public enum MapCameraAllowedDirections
{
    None = 0,
    Horizontal = 1,
    Vertical = 2,
    Both = 3,
}

/// The camera of a world map, moved by dragging. Beyond the edges the map stretches and springs back; after a release it glides on.
/// A tap without a drag selects the battle under it.
public partial class MapCamera : Component
{
    const float EDGE_FRICTION = -20;
    const float EDGE_SPRING = 100;
    const float INERTIA_FRICTION = -6;
    const float SPEED_MAX = 50;
    const float posEpsilon = 0.01f;
    const float timeEpsilon = 0.0001f;
    const float speedEpsilon = 0.1f;

    readonly Func<float, float> autoScrollEase = Ease.InOutSine;

    /// World units per second.
    const float autoScrollSpeed = 10;

    /// How far the map can be dragged beyond its edges.
    readonly Vector2 spring = Vector2.One;
    public MapCameraAllowedDirections allowedDirections = MapCameraAllowedDirections.Horizontal;
    public bool lockInputs;

    BaseMapUi? mapUi;
    BattleNode? currentSlot;

    /// The bounds of the view's centre.
    Vector2 min,
        max;
    Vector2 velocity;
    Vector2 positionFromMouseMove;
    Vector2 screenPosition;
    Vector2 oldscreenPosition;
    Vector2 lastInputPosition;
    bool touched;
    bool moved;
    bool isAutoScrolling;
    float aspect;
    float orthoSize;
    float ratio;
    Tween? scroll;

    public float AutoScrollDuration { get; private set; }

    public Camera MyCamera { get; } =
        new()
        {
            size = 4.5f,
            background = Skin.Night,
            order = 1,
        };
    public bool IsAutoScrolling => isAutoScrolling;

    Vector2 Place
    {
        get => new(owner.position.X, owner.position.Y);
        set => owner.position = new(value, owner.position.Z);
    }

    protected override void OnStart()
    {
        if (min.Length() < 0.01f && max.Length() < 0.01f)
            InitMinMax();
    }

    public void SetMapUi(BaseMapUi map) => mapUi = map;

    /// Called when the window has changed its shape.
    protected virtual void ShowPlayer() => mapUi?.ShowPlayer();

    bool Allows(int axis) =>
        (allowedDirections & (axis == 0 ? MapCameraAllowedDirections.Horizontal : MapCameraAllowedDirections.Vertical)) != 0;

    bool TakesInput =>
        !lockInputs
        && !isAutoScrolling
        && UserInfo.Get().Guidance is { AreFirstStepsDone: true, IsLessonRunning: false }
        && !Navigation.IsPopupActive;

    protected override void OnFrame()
    {
        if (SceneFieldManager.instance.GetFadingTransition()?.IsInStay() == true)
            return;
        if (CheckCameraChanges() && !isAutoScrolling)
            ShowPlayer();
        if (TakesInput)
        {
            Touch();
            if (Input.WasPressed(Key.Home))
                ScrollTo(0f, speedMultiplier: 2);
            else if (Input.WasPressed(Key.End))
                ScrollTo(1f, speedMultiplier: 2);
        }
        else
            touched = false;
        if (!isAutoScrolling && !touched)
            Glide();
    }

    void Touch()
    {
        var touch = InputManager.InputEvent;
        var finger = new Vector2(touch.position.X, touch.position.Y);
        if (touch.inputType == InputType.Press || touch.inputType == InputType.Move && !touched)
        {
            touched = true;
            moved = false;
            lastInputPosition = finger;
            velocity = Vector2.Zero;
            positionFromMouseMove = Place;
            for (var axis = 0; axis < 2; axis++)
                if (Allows(axis))
                    ClampMouse(axis);
            oldscreenPosition = Place;
        }
        else if (touch.inputType == InputType.Move)
            Drag(finger);
        else if (touch.inputType == InputType.Release && touched)
        {
            touched = false;
            if (moved || InputManager.IsPointerOverSceneObject())
                return;
            if (Shape.At(MyCamera, finger) is { } hit)
                OnPressNode(hit);
        }
        if (touched)
            lastInputPosition = finger;
    }

    void Drag(Vector2 finger)
    {
        var delta = (lastInputPosition - finger) * ratio * 2 / Screen.Size;
        screenPosition = Place;
        for (var axis = 0; axis < 2; axis++)
        {
            if (!Allows(axis))
                continue;
            positionFromMouseMove[axis] += delta[axis];
            moved |= Math.Abs(delta[axis]) > posEpsilon;
            screenPosition[axis] = positionFromMouseMove[axis];
            ClampScreenPos(axis);
        }
        Place = screenPosition;
        velocity = Clock.Step > timeEpsilon ? (screenPosition - oldscreenPosition) / Clock.Step : Vector2.Zero;
        oldscreenPosition = screenPosition;
    }

    /// Whether a tap on the shape would have an effect now, so that keys go there.
    public bool CanPress(Shape place) => TakesInput && IsOpen(place);

    protected virtual bool IsOpen(Shape place) =>
        place.Get<BattleNode>()?.BattleData is { } battle && UserInfo.Get().BattleHistoryManager.IsUnlocked(battle);

    /// With a key. From the chosen place it leads on to the button that opens its battle.
    public void Press(Shape place)
    {
        if (place.Get<BattleNode>() is { } node && node == mapUi?.SelectedBattleNode)
            Focus.BeginAnew();
        else
            OnPressNode(place);
    }

    /// Handles a tap on a shape.
    protected virtual void OnPressNode(Shape hit)
    {
        // Towers, and the figures on a leaf, have shapes of their own.
        if (
            hit.owner.GetAbove<BattleNode>() is not { } node
            || node.BattleData is not { } battle
            || !UserInfo.Get().BattleHistoryManager.IsUnlocked(battle)
        )
            return;
        if (currentSlot.IsAlive())
            currentSlot.Select(false);
        currentSlot = node;
        node.Select(true);
        mapUi?.SelectBattleNode(node);
    }

    public void SetInputLocked(bool locked)
    {
        lockInputs = locked;
        CheckSettingsButton();
    }

    public void SetIsAutoScrolling(bool scrolling)
    {
        isAutoScrolling = scrolling;
        CheckSettingsButton();
    }

    /// The settings cannot be opened while the map plays an animation.
    public void CheckSettingsButton()
    {
        if (Header.instance?.FindActiveHeaderComponent<SettingButtonComponent>()?.Get<Button>() is { } button)
            button.interactable = !lockInputs && !isAutoScrolling;
    }
}
