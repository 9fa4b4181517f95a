namespace Tarnwick.Engine;

/// Remembers which assets a place needed, and loads them earlier the next time.
public sealed class AssetsAhead(string place)
{
    readonly List<LoadedAsset> held = [];
    bool isExpected;

    string Memory => "assets-ahead/" + place;

    /// Loads the assets one by one in the background, and holds them until <see cref="Arrive"/>.
    public void Load()
    {
        if (isExpected)
            return;
        isExpected = true;
        var names = Preferences.GetText(Memory).Split('\n');
        Task.Run(async () =>
        {
            foreach (var name in names)
                if (Take(name) is { } asset)
                    await asset.Value.ContinueWith(_ => { }, TaskScheduler.Default);
        });
    }

    LoadedAsset? Take(string name)
    {
        lock (held)
        {
            if (!isExpected || Assets.Take(name) is not { } asset)
                return null;
            held.Add(asset);
            return asset;
        }
    }

    /// To be called when the place is shown and holds its assets itself. They are remembered if <see cref="Load"/> was called.
    public void Arrive()
    {
        lock (held)
        {
            if (!isExpected)
                return;
            isExpected = false;
            foreach (var asset in held)
                asset.Release();
            held.Clear();
            Preferences.Set(Memory, string.Join('\n', Assets.InUse));
        }
    }
}
