using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Gives the frame of a cell the colour of a rarity.
public sealed class UIRarity : Component
{
    static readonly string[] frames = ["cell-common", "cell-uncommon", "cell-rare", "cell-epic", "cell-legendary"];

    public required Piece frame;

    /// Light behind the icon of an item that stands out.
    public Piece? halo;

    /// Ignores changes of the rarity.
    public bool Blocked { get; set; }

    public static string FrameOf(Rarity rarity) => frames[(int)rarity];

    public void Set(Rarity rarity, bool hasOutline = false)
    {
        if (Blocked)
            return;
        frame.Name = FrameOf(rarity);
        halo?.color = hasOutline && GameDataManager.Current is { } content ? content.rarityHaloColors[(int)rarity] : Color.Clear;
    }

    public void Clear()
    {
        frame.Name = "cell-empty";
        halo?.color = Color.Clear;
    }
}
