using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Units;

/// A hero's shards as a number beside their picture.
public sealed class ShardCount : Component
{
    /// At this size no face can be made out: one piece stands for all.
    internal static readonly AssetReference Piece = new("items/Shard");

    public Color basicColor = Skin.Cream;
    public Color upgradeColor = Color.Hex("#8EDD7C");
    public required LoadedImage icon;
    public required Label count;

    public void Init(string text, bool upgrade)
    {
        icon.LoadIcon(Piece);
        (count.text, count.color) = (text, upgrade ? upgradeColor : basicColor);
    }

    /// Takes the room that it needs in a <see cref="Row"/>.
    public static ShardCount Create(float size)
    {
        var words = Skin.Words("", size, wrap: false);
        var picture = LoadedImage.Create(Skin.Middle(size * 1.35f, size * 1.35f), out var icon);
        var made = new ShardCount { icon = icon, count = words };
        return new SceneObject("Shards", Skin.Middle(size * 5, size * 1.4f), new Row { spacing = 2 })
        {
            picture,
            new SceneObject("Count", Skin.Middle(size * 3, size * 1.2f), words),
        }.Add(made);
    }
}
