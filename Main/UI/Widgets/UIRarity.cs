using Tarnwick.Engine;
using Tarnwick.Main.Data;

namespace Tarnwick.Main.UI;

/// The frame of a cell in the colour of its rarity, and the line round the icon of things that are worn.
public sealed class UIRarity : Component
{
    static readonly string[] frames = ["cell-common", "cell-uncommon", "cell-rare", "cell-epic", "cell-legendary"];

    public required Piece frame;
    public UIOutline? itemImageContainer;

    /// Keeps the look as it is.
    public bool Blocked { get; set; }

    public static string FrameOf(Rarity rarity) => frames[(int)rarity];

    public void Set(Rarity rarity, bool hasOutline)
    {
        if (Blocked) return;
        frame.Name = FrameOf(rarity);
        if (itemImageContainer != null) itemImageContainer.OutlineColor = hasOutline ? HaloOf(rarity) : Color.Clear;
    }

    public void Clear() => frame.Name = "cell-empty";

    internal static Color HaloOf(Rarity rarity) => GameDataManager.Current?.RarityHaloColors is { } colors && (int)rarity < colors.Length ? colors[(int)rarity] : Color.Clear;
}
