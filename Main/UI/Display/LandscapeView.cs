using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Loads and shows a landscape, and releases it with its scene.
public sealed class LandscapeView(string key) : Component
{
    static int underWay;

    AssetHandle<SceneryData>? loading;

    /// The transition to a new scene waits for its landscape.
    public static bool IsLoading => underWay > 0;

    protected override void OnStart()
    {
        if (!Assets.IsKnown(key))
            return;
        underWay++;
        loading = Assets.Load<SceneryData>(key);
        loading.Completed += () =>
        {
            underWay--;
            if (this.IsAlive() && loading?.Result is { } scenery)
                Pieces.Get("glow", glow => owner.Add(Landscape.Create(scenery, glow)));
        };
    }

    protected override void OnDestroy() => loading?.Release();
}
