using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Keeps as much in sight sideways on narrow screens as on the one for which a scene was made.
public sealed class CameraFitter : Component
{
    const float noticeable = 0.025f;

    public float targetAspectRatio = 16 / 9f;
    public float orthographicSize = 4.5f;

    /// Leaves screens alone that are wider than <see cref="updateOnlyMinimalRatio"/>: they see more.
    public bool updateOnlyFor43;
    public float updateOnlyMinimalRatio = 1.6f;

    Camera? myCamera;
    float previousOrthographicSize;
    float currentRecomputedOrthographicSize;
    float cameraAspectRatio;

    /// How much more than wished is seen, so that the width stays.
    public float Growth =>
        updateOnlyFor43 && cameraAspectRatio > updateOnlyMinimalRatio || cameraAspectRatio == 0 ? 1 : targetAspectRatio / cameraAspectRatio;

    protected override void OnStart()
    {
        myCamera ??= Get<Camera>() ?? World.First<Camera>();
        if (myCamera == null)
            return;
        cameraAspectRatio = myCamera.Aspect;
        SetCameraToOrthographicSize(orthographicSize);
    }

    public void SetCameraToOrthographicSize(float size)
    {
        myCamera ??= Get<Camera>();
        if (myCamera == null)
            return;
        if (cameraAspectRatio == 0)
            cameraAspectRatio = myCamera.Aspect;
        orthographicSize = previousOrthographicSize = size;
        myCamera.size = currentRecomputedOrthographicSize = size * Growth;
        // What is seen more lies above: below, the landscapes end.
        myCamera.lift = Math.Max(0, myCamera.size - size);
    }

    protected override void OnFrame() => Refresh();

    /// Follows a wish for another size, a camera that somebody else has changed, and the window.
    public void Refresh()
    {
        if (!myCamera.IsAlive())
            return;
        if (MathF.Abs(orthographicSize - previousOrthographicSize) > noticeable)
            SetCameraToOrthographicSize(orthographicSize);
        else if (MathF.Abs(myCamera.size - currentRecomputedOrthographicSize) > noticeable)
            SetCameraToOrthographicSize(myCamera.size);
        if (MathF.Abs(myCamera.Aspect - cameraAspectRatio) <= noticeable)
            return;
        cameraAspectRatio = myCamera.Aspect;
        SetCameraToOrthographicSize(orthographicSize);
    }
}
