using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Keeps the visible width of a scene on narrow screens.
public sealed class CameraFitter : Component
{
    const float noticeable = 0.025f;

    const float targetAspectRatio = 16 / 9f;
    public float orthographicSize = 4.5f;

    /// Ignores screens wider than <see cref="updateOnlyMinimalRatio"/>.
    public bool updateOnlyFor43;
    const float updateOnlyMinimalRatio = 1.6f;

    Camera? myCamera;
    float previousOrthographicSize;
    float currentRecomputedOrthographicSize;
    float cameraAspectRatio;

    /// The factor by which the view grows to keep its width.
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
        // The view grows upwards, because landscapes end at the lower edge.
        myCamera.lift = Math.Max(0, myCamera.size - size);
    }

    protected override void OnFrame() => Refresh();

    /// Updates the camera if its size, the wanted size or the window has changed.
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
