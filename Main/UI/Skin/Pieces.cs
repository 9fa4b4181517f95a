using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// The pictures of which screens are built, by name. Those of the start screen are loaded at the start, the others on demand.
/// Pictures of single screens are released when they are not visible and memory is needed.
public static class Pieces
{
    sealed class Loaded
    {
        public Sprite? sprite;
        public AssetHandle<Sprite>? handle;

        /// Since the last change of the content nobody has asked for it.
        public bool isOld;
        public int users;
        public readonly List<Action<Sprite>> waiting = [];
    }

    /// Large atlases that are loaded early, but can be released.
    static readonly string[] large =
    [
        "title.atlas",
        "post.atlas",
        "cards.atlas",
        "skillcards.atlas",
        "backdrops.atlas",
        "other-icons.atlas",
        "foe-portraits.atlas",
        "foes.atlas",
        "story.atlas",
    ];

    static readonly Dictionary<string, Loaded> all = [];

    /// Whether pieces are still loading.
    public static bool AreComing
    {
        get
        {
            foreach (var piece in all.Values)
                if (piece.sprite == null)
                    return true;
            return false;
        }
    }

    /// Adds an atlas that is never released.
    public static void Add(AtlasData atlas)
    {
        foreach (var (name, sprite) in atlas.Sprites)
            all.TryAdd(name, new() { sprite = sprite });
    }

    public static void Clear() => all.Clear();

    /// To be called when the content changes: each piece is loaded anew when it is wanted next. Until then it stays as it is.
    public static void Renew()
    {
        foreach (var piece in all.Values)
            piece.isOld = piece.handle != null;
    }

    /// Calls back when the piece is loaded, which may be at once. Returns false, without a callback, for an unknown name.
    /// The piece stays loaded until it has been released as often as it was requested.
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
        else if (piece.isOld && Assets.IsKnown(name))
            Load(name, piece);
        piece.users++;
        if (piece.sprite != null)
            callback(piece.sprite);
        else
            piece.waiting.Add(callback);
        return true;
    }

    /// The same, until the object is destroyed.
    public static void Get(string name, SceneObject user, Action<Sprite> callback)
    {
        if (Get(name, callback))
            user.Add(new Use(name));
    }

    sealed class Use(string name) : Component
    {
        protected override void OnDestroy() => GiveBack(name);
    }

    /// The pieces that are in use and keep an atlas in memory that could be released otherwise.
    public static IEnumerable<string> Held => all.Where(p => p.Value.users > 0 && BelongsToOneScreen(p.Key)).Select(p => p.Key);

    public static void GiveBack(string name)
    {
        if (all.TryGetValue(name, out var piece))
            piece.users--;
    }

    static void Load(string name, Loaded piece)
    {
        // Who still shows the old picture keeps it.
        var former = piece.users > 0 ? null : piece.handle;
        (piece.sprite, piece.isOld) = (null, false);
        var loading = piece.handle = Assets.Load<Sprite>(name);
        loading.Completed += () =>
        {
            if (all.GetValueOrDefault(name) != piece)
                return;
            former?.Release();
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

    /// Releases pieces of single screens that are not visible.
    public static void MakeRoom()
    {
        foreach (var (name, piece) in all)
            if (piece is { users: <= 0, sprite: not null, handle: { } handle } && BelongsToOneScreen(name))
            {
                all.Remove(name);
                handle.Release();
            }
    }

    /// Whether the atlas of a piece can be released: large ones, and those that the home screen does not need.
    static bool BelongsToOneScreen(string name) =>
        Assets.Catalogue is { } content
        && content.Parts.GetValueOrDefault(name, name) is var atlas
        && (
            large.Contains(atlas)
            || atlas.StartsWith("shows/")
            || atlas.StartsWith("rooms/")
            || content.Assets.TryGetValue(atlas, out var bundle) && content.Bundles[bundle].Labels is ["all"]
        );
}
