using System.Numerics;

namespace Tarnwick.Engine;

/// Moves a layer with the camera, or against it: -1 keeps it on the screen, 0 in the world.
public sealed class ParallaxLayer(SceneObject layer, Vector2 displacementCoeff)
{
    public readonly SceneObject layer = layer;
    public readonly Vector2 displacementCoeff = displacementCoeff;
    internal Vector3 startPosition;
}

/// Moves layers with the camera, so that distant ones seem distant.
public sealed class Parallax : Component
{
    /// The tag of the camera to follow, if there are several.
    public const string CameraTag = "ParallaxCamera";

    public List<ParallaxLayer> layers = [];

    /// The layers are in their original places when the camera is here; without it, at the camera's first position.
    public SceneObject? referencePosition;
    Camera? currentCamera;
    Vector3 previousCameraPosition;
    Vector3 originalCameraPosition;
    bool ignorePositionInitialization;

    /// For all layers of a landscape, with the factors in its file.
    public static Parallax Of(SceneObject landscape) =>
        new()
        {
            layers =
            [
                .. from child in landscape.Children
                where child.Get<SceneryLayer>() != null
                select new ParallaxLayer(child, new(child.Get<SceneryLayer>()!.data.move - 1)),
            ],
            ignorePositionInitialization = true,
        };

    protected override void OnCreate()
    {
        InitializeCamera();
        foreach (var each in layers)
            each.startPosition = each.layer.position;
    }

    public void InitializeCamera()
    {
        currentCamera = FindBestSuitedCamera();
        if (ignorePositionInitialization)
            return;
        if (referencePosition != null)
            previousCameraPosition = originalCameraPosition = referencePosition.position;
        else if (currentCamera != null)
            previousCameraPosition = originalCameraPosition = currentCamera.owner.position;
    }

    public static Camera? FindBestSuitedCamera() =>
        Camera.All.Count < 2 ? Camera.All.FirstOrDefault() : Camera.All.LastOrDefault(c => c.owner.tag == CameraTag) ?? Camera.All[0];

    public void SetCameraReferencePosition(Vector3 position) => (originalCameraPosition, ignorePositionInitialization) = (position, true);

    protected override void OnAfterAnimation()
    {
        if (FindBestSuitedCamera() is not { } camera)
            return;
        var place = camera.owner.position;
        currentCamera = camera;
        var way = previousCameraPosition - place;
        if (way.X == 0 && way.Y == 0)
            return;
        TranslateLayers(way);
        previousCameraPosition = place;
    }

    public void TranslateLayers(Vector3 displacement)
    {
        foreach (var each in layers)
            each.layer.position += new Vector3(displacement.X * each.displacementCoeff.X, displacement.Y * each.displacementCoeff.Y, 0);
    }

    /// To be called when the container of the layers was moved.
    public void OnContainerPositionSetup(Vector3 newPosition, Vector3 originalPosition)
    {
        if (currentCamera == null)
            InitializeCamera();
        var camera = previousCameraPosition = currentCamera?.owner.position ?? default;
        var moved = newPosition - originalPosition;
        var beside = newPosition - camera - (originalPosition - originalCameraPosition);
        foreach (var each in layers)
            each.layer.position =
                each.startPosition + moved + new Vector3(beside.X * each.displacementCoeff.X, beside.Y * each.displacementCoeff.Y, 0);
    }
}
