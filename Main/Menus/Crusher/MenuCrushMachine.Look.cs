/*
 * Lays out the crusher's menu, with filters at the left, the grid of items, a text for an empty
 * grid and the machine at the right. Machine is also used by the crushing popup, which puts an
 * item in the mouth and keeps the skeletons to animate them; the menu discards them and lets them
 * idle.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Crusher;

public sealed partial class MenuCrushMachine
{
    readonly GridLayout gridContent = new()
    {
        cellSize = new(172, 172),
        spacing = new(8, 8),
        padding = new(12, 12, 8, 32),
    };
    readonly ScrollView scrollView;
    readonly CrushFilter crushFilter = new() { filterButtonAll = FilterButton.Create("FILTER_ALL") };
    readonly SceneObject emptyText = Skin.Text(Skin.Words("", 38), RectTransform.Fill(180, 600, 300, 300), "CRUSH_EMPTY");

    [Template("menu/CRUSH_MACHINE_MENU")]
    static SceneObject Create()
    {
        var menu = new MenuCrushMachine();
        return new("Crusher", RectTransform.Fill(), menu)
        {
            Skin.Ground("backdrop"),
            new SceneObject("Filters", Skin.At(24, 120, 96, 760), new Column { spacing = 8 }, menu.crushFilter)
            {
                menu.crushFilter.filterButtonAll.owner,
            },
            menu.scrollView.owner,
            menu.emptyText,
            Skin.Art("warm-glow", Skin.AtRight(-140, 180, 760, 760)),
            Machine(RectTransform.At(Anchor.UpperRight, -30, -252, 510, 565), out _),
        };
    }

    /// The machine. <paramref name="food"/> lies in its mouth, behind the lower teeth.
    internal static SceneObject Machine(RectTransform rect, out LoadedSkeleton[] parts, SceneObject? food = null)
    {
        const float height = 620;
        SceneObject body = LoadedSkeleton.Create("things/crusher", new(), out var machine),
            jaw = LoadedSkeleton.Create("things/crusher-teeth", new(), out var teeth);
        foreach (var part in (ReadOnlySpan<SceneObject>)[body, jaw])
        {
            (part.rect!.anchorMin, part.rect.anchorMax) = (new(0.5f, 0), new(0.5f, 0));
            // Fits the figures to the given height, taking 620 as full size: the menu's 565 gives
            // about 0.91, the popup's 709 about 1.14. Body and teeth share anchor and scale, so
            // they stay aligned.
            part.localScale = new(rect.sizeDelta.Y / height);
        }
        parts = [machine, teeth];
        // Both skeletons loop from the start; the popup interrupts this with its own clip and then
        // returns to it.
        foreach (var part in parts)
            part.Play("idle", true);
        // The order is the drawing order: the teeth come last and cover the food. The menu passes
        // no food.
        return new("Machine", rect) { body, food, jaw };
    }
}
