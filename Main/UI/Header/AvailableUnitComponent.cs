/*
 * Builds a header counter with an icon and a number, whose text stays empty until UpdateText is
 * called.
 */
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// The number of the player's heroes, and of all heroes.
public sealed class AvailableUnitComponent : HeaderComponent
{
    readonly Label numberAvailableUnit = Skin.Words("", 30, smallest: 18, wrap: false);

    public AvailableUnitComponent()
    {
        type = HeaderEnum.AVAILABLE_UNIT;
        // The component creates its own scene object and attaches itself last, so callers need not
        // supply one.
        new SceneObject("Heroes", Skin.Middle(176, 56), new Piece("counter") { raycastTarget = false })
        {
            Skin.Art("menus/Heroes", Skin.At(-8, -4, 62, 62)),
            new SceneObject("Number", RectTransform.Fill(58, 14, 2, 4), numberAvailableUnit),
        }.Add(this);
    }

    public void UpdateText(int owned, int all) => numberAvailableUnit.text = ProgressUtils.GetText(owned, all, Color.White);
}
