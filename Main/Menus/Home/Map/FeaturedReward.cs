using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Map;

/// A reward worth walking for, shown beside its battle.
public sealed class FeaturedReward : Component
{
    public required PieceRenderer icon;
    public required PieceRenderer frame;
    public required SceneObject timer;

    public static SceneObject Create()
    {
        PieceRenderer icon = new("", 42),
            frame = new("cell-common", 58);
        var timer = new SceneObject("Timer", new PieceRenderer("sign-clock", 30))
        {
            localPosition = new(0.2f, -0.18f, -0.001f),
            Active = false,
        };
        return new(
            "Reward",
            new FeaturedReward
            {
                icon = icon,
                frame = frame,
                timer = timer,
            }
        )
        {
            new SceneObject("Frame", frame) { localPosition = new(0, 0, 0.002f) },
            new SceneObject("Icon", icon),
            timer,
        };
    }

    /// Somebody who joins shows the face only: so small a picture needs no card, and cards are large.
    public void Init(ItemData item) =>
        (icon.Piece, frame.Piece) = (
            item.GetIcon()!.Key.Split('/') is ["card", var hero] ? $"portrait/{hero}" : item.GetIcon()!.Key,
            UIRarity.FrameOf(item.Rarity)
        );

    public void RefreshTimer(bool waiting) => timer.SetActive(waiting);
}
