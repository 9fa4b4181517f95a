using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Events;

/// A place on a leaderboard, with a medal for the first three and a crown for the first.
public sealed class PlaceSign : Component
{
    public readonly Label number = Skin.Words("", 40, wrap: false, smallest: 22);
    readonly Piece medal = new("medal-1") { raycastTarget = false };
    readonly SceneObject crown = Skin.Art("gear/Crown", Skin.Middle(46, 46, -22, -38)).Turned(16);

    public PlaceSign(RectTransform rect) =>
        new SceneObject("Place", rect)
        {
            new SceneObject("Medal", Skin.Middle(80, 80, 0, 2), medal),
            crown,
            new SceneObject("Number", Skin.Middle(90, 50, 0, -2), number),
        }.Add(this);

    public void Show(int place)
    {
        number.text = $"{place}";
        crown.Active = place == 1;
        medal.owner.Active = place is >= 1 and <= 3;
        if (place is >= 1 and <= 3)
            medal.Name = $"medal-{place}";
    }
}
