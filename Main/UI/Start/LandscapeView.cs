using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Shows a landscape once it has been loaded, and gives it back with its scene.
public sealed class LandscapeView(string key) : Component
{
    static int underWay;

    AssetHandle<SceneryData>? loading;

    /// A new scene stays behind the curtain until its landscape is there.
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
