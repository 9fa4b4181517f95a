namespace Tarnwick.Engine;

/// Remembers what a place needed, and loads it the next time before the way leads there.
public sealed class AssetsAhead(string place)
{
    readonly List<LoadedAsset> held = [];
    bool isExpected;

    string Memory => "assets-ahead/" + place;

    /// Loads one thing after the other beside the frames, and holds it until <see cref="Arrive"/>.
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

    /// The place is there, and holds what it needs itself. What that is, is remembered if somebody has expected it.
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
