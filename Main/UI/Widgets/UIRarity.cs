using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Gives the frame of a cell the colour of a rarity.
public sealed class UIRarity : Component
{
    static readonly string[] frames = ["cell-common", "cell-uncommon", "cell-rare", "cell-epic", "cell-legendary"];

    public required Piece frame;

    /// Ignores changes of the rarity.
    public bool Blocked { get; set; }

    public static string FrameOf(Rarity rarity) => frames[(int)rarity];

    public void Set(Rarity rarity)
    {
        if (!Blocked)
            frame.Name = FrameOf(rarity);
    }

    public void Clear() => frame.Name = "cell-empty";
}
