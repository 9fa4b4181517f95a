using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Battle;

/// The camera of the battle. It plays the intros, shakes after hits and can zoom in for some time.
public sealed partial class PlayerCamera(BattleRunner battle) : Component
{
    /// In radians per second of battle time.
    const float shakeSpeed = 60;

    /// In world units.
    const float shakeIntensity = 0.07f;
    const float shakeDuration = 0.3f;

    /// Otherwise only strong ones do.
    public bool shakeOnSmallHit = true;
    readonly Animator animator = new();
    readonly CameraFitter cameraFitter = new() { updateOnlyFor43 = true };
    SceneObject? focusTarget;
    Vector3 focusPosition;
    Vector3 currentFocusPosition;
    Vector3 originalPosition;
    float shakeTime;
    float focusZoom = 2;
    float preFocusOrthographicSize;
    float focusMoveTime;
    float curFocusTime;
    bool isShaking;
    bool reverseFocus;
    bool focusRunning;

    public Camera Camera { get; } = new() { isMain = true };

    public SceneObject Build() => new("PlayerCamera", Camera, animator, cameraFitter, this) { tag = Parallax.CameraTag };

    /// Moves to the position of the scene's placeholder camera.
    public void Init(Camera placed)
    {
        (owner.position, owner.localRotation) = (placed.owner.position, placed.owner.Rotation);
        TakeSettings(placed);
        animator.controller = Intros();
        foreach (var canvas in World.All<Canvas>())
            if (canvas.mode == CanvasMode.Camera)
                canvas.camera = Camera;
        cameraFitter.SetCameraToOrthographicSize(placed.size);
    }

    void TakeSettings(Camera placed)
    {
        Camera.background = placed.background;
        Camera.layers = placed.layers;
        Camera.size = placed.size;
    }

    public void Restart(Camera placed)
    {
        animator.Enabled = true;
        focusTarget = null;
        reverseFocus = false;
        focusRunning = false;
        EndShake();
        TakeSettings(placed);
        cameraFitter.SetCameraToOrthographicSize(placed.size);
        animator.SetBool("Player_introB", false);
        animator.SetBool("Opponent_introB", false);
        // The previous attempt may have been stopped during its intro.
        EndCheckCameraAnimationEnd();
        animator.Play("Rest");
    }

    public void StartShake() => (shakeTime, isShaking) = (0, true);

    /// The shake is an offset and does not change the position.
    public void EndShake()
    {
        isShaking = false;
        shakeTime = 0;
        Camera.shake = Vector2.Zero;
    }

    public void StartFocus(SceneObject objectToFollow, float zoom, float time)
    {
        focusTarget = objectToFollow;
        StartFocusInternal(zoom, time);
    }

    public void StartFocus(Vector3 target, float zoom, float time)
    {
        (focusPosition, focusTarget) = (target, null);
        StartFocusInternal(zoom, time);
    }

    void StartFocusInternal(float zoom, float time)
    {
        // A second zoom keeps the original position to return to.
        if (!focusRunning)
            (preFocusOrthographicSize, originalPosition) = (Size, owner.position);
        focusZoom = zoom;
        currentFocusPosition = owner.position;
        focusMoveTime = time;
        curFocusTime = 0;
        reverseFocus = false;
        focusRunning = true;
        animator.Enabled = false;
    }

    public void EndFocus(float time)
    {
        if (!focusRunning || reverseFocus)
            return;
        focusTarget = null;
        focusPosition = originalPosition;
        currentFocusPosition = owner.position;
        focusMoveTime = time;
        curFocusTime = 0;
        reverseFocus = true;
    }

    float Size => cameraFitter.orthographicSize;

    void SetSize(float size) => cameraFitter.SetCameraToOrthographicSize(size);

    protected override void OnAfterAnimation()
    {
        if (focusRunning)
            ApplyFocusZoom();
        if (!isShaking)
            return;
        shakeTime += Clock.Step;
        if (shakeTime >= shakeDuration)
            EndShake();
        else
            Camera.shake = new(shakeIntensity * MathF.Sin(shakeTime * shakeSpeed), 0);
    }

    /// Uses the speed of the battle, but ignores slow motion.
    void ApplyFocusZoom()
    {
        if (focusTarget.IsAlive())
            focusPosition = focusTarget.position with { Z = originalPosition.Z };
        if (curFocusTime >= focusMoveTime)
        {
            owner.position = Within(focusPosition);
            if (!reverseFocus)
                return;
            SetSize(preFocusOrthographicSize);
            animator.Enabled = true;
            focusRunning = false;
            return;
        }
        curFocusTime = Math.Min(focusMoveTime, curFocusTime + Clock.UnscaledStep * battle.battleTimeScale);
        var share = curFocusTime / focusMoveTime;
        SetSize(preFocusOrthographicSize / ((focusZoom - 1) * (reverseFocus ? 1 - share : share) + 1));
        owner.position = Within(Vector3.Lerp(currentFocusPosition, focusPosition, share));
    }

    /// Keeps the view within the landscape, which ends at the view of the whole field.
    Vector3 Within(Vector3 place)
    {
        var room = new Vector3(Camera.Aspect, 1, 0) * Math.Max(0, preFocusOrthographicSize - Size);
        return Vector3.Clamp(place, originalPosition - room, originalPosition + room) with { Z = place.Z };
    }
}
