/*
 * Tells listeners that an additive scene was loaded or unloaded; both cases share one notification
 * type, so status tells them apart.
 */
using Tarnwick.Client;

namespace Tarnwick.Main.Core;

public sealed class AdditiveSceneNotification(SceneField scene, AdditiveSceneNotification.Status status)
    : Notification(Type.ADDITIVE_SCENE_LOADED)
{
    public enum Status
    {
        LOADED,
        UNLOADED,
    }

    public readonly SceneField scene = scene;
    public readonly Status status = status;
}
