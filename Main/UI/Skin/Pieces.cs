using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// The drawn pieces of which screens are built, by name. Those of the start screen are there from the beginning, the others come when somebody asks.
public static class Pieces
{
    static readonly Dictionary<string, Sprite> known = [];
    static readonly Dictionary<string, List<Action<Sprite>>> waiting = [];

    /// Something that was asked for is still on its way.
    public static bool AreComing => waiting.Count > 0;

    /// Takes in an atlas for good.
    public static void Add(AtlasData atlas)
    {
        foreach (var (name, sprite) in atlas.Sprites)
            known.TryAdd(name, sprite);
    }

    public static void Clear()
    {
        known.Clear();
        waiting.Clear();
    }

    /// Calls back at once when the piece is there, and never when there is none of that name.
    public static void Get(string name, Action<Sprite> callback)
    {
        if (known.TryGetValue(name, out var sprite))
            callback(sprite);
        else if (waiting.TryGetValue(name, out var others))
            others.Add(callback);
        else if (Assets.IsKnown(name))
        {
            waiting[name] = [callback];
            var loading = Assets.Load<Sprite>(name);
            loading.Completed += () =>
            {
                if (!waiting.Remove(name, out var callbacks))
                    return;
                if (loading.Result is not { } loaded)
                {
                    Log.Warning($"The piece \"{name}\" cannot be loaded: {loading.Error}");
                    return;
                }
                known[name] = loaded;
                foreach (var wanted in callbacks)
                    wanted(loaded);
            };
        }
    }
}

/// A picture of a piece.
public sealed class Piece : Icon
{
    string pieceName;

    public Piece(string name) => pieceName = name;

    public string Name
    {
        get => pieceName;
        set
        {
            if (pieceName == value)
                return;
            pieceName = value;
            Look();
        }
    }

    /// Not before it is seen: much of what is made may never be shown, or its content is still on the way.
    protected override void OnEnable()
    {
        if (sprite == null)
            Look();
    }

    void Look()
    {
        var wanted = pieceName;
        Pieces.Get(wanted, found =>
        {
            if (pieceName == wanted)
                sprite = found;
        });
    }
}
