using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Map;

/// A featured reward, shown beside its battle.
public sealed class FeaturedReward : Component
{
    readonly PieceRenderer icon = new("", 42);
    readonly PieceRenderer frame = new("cell-common", 58);
    readonly SceneObject timer = new("Timer", new PieceRenderer("sign-clock", 30))
    {
        localPosition = new(0.2f, -0.18f, -0.001f),
        Active = false,
    };

    public static FeaturedReward Create()
    {
        var reward = new FeaturedReward();
        return new SceneObject("Reward")
        {
            new SceneObject("Frame", reward.frame) { localPosition = new(0, 0, 0.002f) },
            new SceneObject("Icon", reward.icon),
            reward.timer,
        }.Add(reward);
    }

    /// Heroes are shown by their portrait; their card would be too large a picture to load for this size.
    public void Init(ItemData item) =>
        (icon.Piece, frame.Piece) = (
            item.iconRef!.Key.Split('/') is ["card", var hero] ? $"portrait/{hero}" : item.iconRef!.Key,
            UIRarity.FrameOf(item.Rarity)
        );

    public void RefreshTimer(bool waiting) => timer.Active = waiting;
}
