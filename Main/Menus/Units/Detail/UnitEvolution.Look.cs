using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Units;

public sealed partial class UnitEvolution
{
    /// Stars, shards, and what can be done with them.
    public static SceneObject Create(Action press, out UnitEvolution block)
    {
        var row = UIStarContainer.Create(Skin.At(44, 311, 216, 46), 46, out var stars);
        var shards = ShardProgressBar.Create(Skin.At(296, 316, 200, 40), stars, out var gauge);
        var label = Skin.Words("", 38, wrap: false, smallest: 24);
        var (look, button, group) = (new Piece("button-blue"), new Button(), new CanvasGroup());
        var multi = new MultiStateButton { button = button };
        var badge = UnitDetail.Badge(RectTransform.At(Anchor.UpperRight, 10, 10, 44, 44));
        var place = new SceneObject(nameof(ScreenPart.StarButton), Skin.At(520, 286, 160, 96), look, button, multi)
        {
            new SceneObject("Label", RectTransform.Fill(14, 14, 0, 10), label),
            badge,
        };
        MultiStateButton.ButtonState Look(Tone tone) =>
            new()
            {
                changes = () => Skin.Dress(button, look, tone),
                onClick = press,
                sound = GenericButtonSfxEnum.Action,
            };
        block = new()
        {
            starContainer = stars,
            shardProgressBar = gauge,
            upgradeButtonBadge = badge,
            upgradeButtonText = label,
            multiState = multi,
            gauge = group,
            states = [Look(Tone.Blue), Look(Tone.Green), Look(Tone.Green), Look(Tone.Off)],
        };
        return new("Growth", RectTransform.Fill(), block)
        {
            row,
            new SceneObject("Gauge", RectTransform.Fill(), group) { shards, place },
        };
    }
}
