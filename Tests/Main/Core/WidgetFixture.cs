/*
 * Puts the managers on one SceneObject below root in the base constructor, so they exist before
 * the body of a derived constructor runs.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Onboarding;
using Tarnwick.Main.UI;
using Tarnwick.Tests.Client;

namespace Tarnwick.Tests.Main.Core;

/// An empty scene with the managers that widgets and battles rely on.
public abstract class WidgetFixture : CoreFixture
{
    /// <summary>
    /// Kept in a field so that derived tests reach the same instance that is in the scene.
    /// </summary>
    protected readonly AddressableAssetManager assets = new();

    protected WidgetFixture() =>
        root.Add(
            new SceneObject(
                "Managers",
                new NetworkHelper(),
                new User(),
                new DLCManager(),
                new ShopManager(),
                new ScheduleManager(),
                assets,
                new SoundManager(),
                new SceneFieldManager(),
                new FtueManager()
            )
        );
}
