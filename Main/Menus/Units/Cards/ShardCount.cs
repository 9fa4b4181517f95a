using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Units;

/// A hero's shards as a number beside their picture.
public sealed class ShardCount : Component
{
    /// At this size no face can be made out: one piece stands for all.
    internal static readonly AssetReference Piece = new("items/Shard");

    readonly Color basicColor = Skin.Cream;
    readonly Color upgradeColor = Color.Hex("#8EDD7C");
    readonly LoadedImage icon;
    readonly Label count;

    ShardCount(float size)
    {
        icon = LoadedImage.Create(Skin.Middle(size * 1.35f, size * 1.35f));
        count = Skin.Words("", size, wrap: false);
    }

    public void Init(string text, bool upgrade)
    {
        icon.LoadIcon(Piece);
        count.text = text;
        count.color = upgrade ? upgradeColor : basicColor;
    }

    /// Takes the room that it needs in a <see cref="Row"/>.
    public static ShardCount Create(float size)
    {
        var made = new ShardCount(size);
        return new SceneObject("Shards", Skin.Middle(size * 5, size * 1.4f), new Row { spacing = 2 })
        {
            made.icon.owner,
            new SceneObject("Count", Skin.Middle(size * 3, size * 1.2f), made.count),
        }.Add(made);
    }
}
