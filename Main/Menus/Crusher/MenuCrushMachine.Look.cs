using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Crusher;

public sealed partial class MenuCrushMachine
{
    [Template("menu/CRUSH_MACHINE_MENU")]
    static SceneObject Create()
    {
        var grid = new GridLayout
        {
            cellSize = new(172, 172),
            spacing = new(8, 8),
            padding = new(12, 12, 8, 32),
        };
        var all = FilterButton.Create("FILTER_ALL");
        var filter = new CrushFilter
        {
            filterButtonAll = all,
            itemFiltersData =
            [
                new()
                {
                    itemType = ItemType.GEAR,
                    icon = new("gear/TopHat"),
                    scaleIcon = 1,
                },
            ],
        };
        var larder = Skin.Scroll(RectTransform.Fill(132, 548, 112, 0), false, grid, out var view);
        var empty = Skin.Text(Skin.Words("", 38), RectTransform.Fill(180, 600, 300, 300), "CRUSH_EMPTY");
        return new(
            "Crusher",
            RectTransform.Fill(),
            new MenuCrushMachine
            {
                scrollView = view,
                gridContent = grid,
                crushFilter = filter,
                emptyText = empty,
            }
        )
        {
            Skin.Ground("backdrop"),
            new SceneObject("Filters", Skin.At(24, 120, 96, 760), new Column { spacing = 8 }, filter) { all.owner },
            larder,
            empty,
            Skin.Art("warm-glow", Skin.AtRight(-140, 180, 760, 760)),
            Machine(RectTransform.At(Anchor.UpperRight, -30, -252, 510, 565), out _),
        };
    }

    /// The machine with an open mouth. <paramref name="food"/> lies in it, behind the lower teeth.
    internal static SceneObject Machine(RectTransform rect, out LoadedSkeleton[] parts, SceneObject? food = null)
    {
        const float height = 620;
        SceneObject body = LoadedSkeleton.Create("things/crusher", new(), out var machine),
            jaw = LoadedSkeleton.Create("things/crusher-teeth", new(), out var teeth);
        foreach (var part in (ReadOnlySpan<SceneObject>)[body, jaw])
        {
            (part.rect!.anchorMin, part.rect.anchorMax) = (new(0.5f, 0), new(0.5f, 0));
            part.localScale = new(rect.sizeDelta.Y / height);
        }
        parts = [machine, teeth];
        foreach (var part in parts)
            part.Play("idle", true);
        return new("Machine", rect) { body, food, jaw };
    }
}
