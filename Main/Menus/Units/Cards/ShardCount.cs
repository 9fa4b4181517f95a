/*
 * Shows a shard icon beside a text that the caller has already formatted, in green when an upgrade
 * is possible.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Units;

/// The number of a hero's shards with their icon.
public sealed class ShardCount : Component
{
    readonly Color basicColor = Skin.Cream;
    readonly Color upgradeColor = Color.Hex("#8EDD7C");
    readonly LoadedImage icon;
    readonly Label count;

    ShardCount(float size)
    {
        // All measures follow the text size. A size of 40 gives an icon of 54 by 54, and Create
        // makes a row of 200 by 56 around it.
        icon = LoadedImage.Create(Skin.Middle(size * 1.35f, size * 1.35f));
        count = Skin.Words("", size, wrap: false);
    }

    public void Init(AssetReference? shard, string text, bool upgrade)
    {
        icon.LoadIcon(shard);
        count.text = text;
        count.color = upgrade ? upgradeColor : basicColor;
    }

    /// Sized to its content within a <see cref="Row"/>.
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
