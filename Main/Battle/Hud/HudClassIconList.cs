/*
 * Keeps a row of class signs in step with a unit's class mask: OnFrame compares it with the mask
 * shown last, and only a difference makes UpdateVisibleIcons rebuild the signs.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Battle;

/// The icons of a unit's current classes.
public sealed class HudClassIconList(Unit unit) : Component
{
    uint? currentClasses;

    /// A transformation can change the classes at any time.
    protected override void OnFrame()
    {
        if (unit.IsAlive() && unit.BattleLibUnit.GetClassMask() != currentClasses)
            UpdateVisibleIcons();
    }

    public void UpdateVisibleIcons()
    {
        currentClasses = unit.BattleLibUnit.GetClassMask();
        foreach (var old in owner.Children.ToArray())
            old.Destroy();
        var size = owner.rect!.Size.Y;
        // Each further class stands 0.7 of the height more to the left: at height 46, the second
        // is at x = -32.2.
        foreach (var (i, each) in Enum.GetValues<Records.ClassEnum>().Where(c => c != 0 && (currentClasses & (uint)c) != 0).Index())
            owner.Add(
                Skin.Art(
                    "class-" + each.ToString().ToLowerInvariant(),
                    RectTransform.At(Anchor.MiddleCenter, -i * size * 0.7f, 0, size, size)
                )
            );
    }
}
