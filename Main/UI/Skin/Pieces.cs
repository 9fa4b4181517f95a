using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// The drawn pieces of which screens are built, by name. Those of the start screen are there from the beginning, the others come when somebody asks.
/// What only single screens need goes again when nobody shows it and other pictures need the room.
public static class Pieces
{
    sealed class Loaded
    {
        public Sprite? sprite;
        public AssetHandle<Sprite>? handle;
        public int users;
        public readonly List<Action<Sprite>> waiting = [];
    }

    /// Large pictures that come early, and yet are seen but now and then.
    static readonly string[] large = ["title.atlas", "cards.atlas", "skillcards.atlas", "backdrops.atlas"];

    static readonly Dictionary<string, Loaded> all = [];
    static int coming;

    /// Something that was asked for is still on its way.
    public static bool AreComing => coming > 0;

    /// Takes in an atlas for good.
    public static void Add(AtlasData atlas)
    {
        foreach (var (name, sprite) in atlas.Sprites)
            all.TryAdd(name, new() { sprite = sprite });
    }

    public static void Clear()
    {
        all.Clear();
        coming = 0;
    }

    /// Calls back at once when the piece is there, and never when there is none of that name: then it returns false.
    /// The piece stays until it has been given back as often as it was asked for; who needs it for good never does.
    public static bool Get(string name, Action<Sprite> callback)
    {
        if (!all.TryGetValue(name, out var piece))
        {
            if (!Assets.IsKnown(name))
                return false;
            MakeRoom();
            all[name] = piece = new();
            Load(name, piece);
        }
        piece.users++;
        if (piece.sprite != null)
            callback(piece.sprite);
        else
            piece.waiting.Add(callback);
        return true;
    }

    public static void GiveBack(string name)
    {
        if (all.TryGetValue(name, out var piece))
            piece.users--;
    }

    static void Load(string name, Loaded piece)
    {
        coming++;
        var loading = piece.handle = Assets.Load<Sprite>(name);
        loading.Completed += () =>
        {
            if (all.GetValueOrDefault(name) != piece)
                return;
            coming--;
            if (loading.Result is not { } loaded)
            {
                all.Remove(name);
                Log.Warning($"The piece \"{name}\" cannot be loaded: {loading.Error}");
                return;
            }
            piece.sprite = loaded;
            foreach (var wanted in piece.waiting)
                wanted(loaded);
            piece.waiting.Clear();
        };
    }

    /// Gives back what single screens have shown and nobody shows now.
    public static void MakeRoom()
    {
        foreach (var (name, piece) in all)
            if (piece is { users: <= 0, sprite: not null, handle: { } handle } && BelongsToOneScreen(name))
            {
                all.Remove(name);
                handle.Release();
            }
    }

    /// What the home screen waits for is needed everywhere, but for large things; the rest of the content has no other label than "all".
    static bool BelongsToOneScreen(string name) =>
        Assets.Catalogue is { } content
        && content.Parts.GetValueOrDefault(name, name) is var atlas
        && (
            large.Contains(atlas)
            || atlas.StartsWith("shows/")
            || content.Assets.TryGetValue(atlas, out var bundle) && content.Bundles[bundle].Labels is ["all"]
        );
}
