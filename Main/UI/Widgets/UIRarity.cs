using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// The frame of a cell in the colour of its rarity.
public sealed class UIRarity : Component
{
    static readonly string[] frames = ["cell-common", "cell-uncommon", "cell-rare", "cell-epic", "cell-legendary"];

    public required Piece frame;

    /// Keeps the look as it is.
    public bool Blocked { get; set; }

    public static string FrameOf(Rarity rarity) => frames[(int)rarity];

    public void Set(Rarity rarity)
    {
        if (!Blocked)
            frame.Name = FrameOf(rarity);
    }

    public void Clear() => frame.Name = "cell-empty";
}
