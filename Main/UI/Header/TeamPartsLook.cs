/*
 * Builds parts of the header as trees of scene objects: counters, icon lists and the comparison of
 * two powers. Each method creates the labels, icons or pictures first, then hands the same
 * instances to the component and to the tree, so that what the component changes is what is seen.
 * The labels for values start empty and get their text later through that component. Classes and
 * Favoured share one frame, which Named builds.
 */
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

static class TeamPartsLook
{
    public static SceneObject Available()
    {
        var words = Skin.Words("", 30, smallest: 18, wrap: false);
        return new(
            "Heroes",
            Skin.Middle(176, 56),
            new Piece("counter") { raycastTarget = false },
            new AvailableUnitComponent { numberAvailableUnit = words }
        )
        {
            Skin.Art("menus/Heroes", Skin.At(-8, -4, 62, 62)),
            new SceneObject("Number", RectTransform.Fill(58, 14, 2, 4), words),
        };
    }

    public static SceneObject Places()
    {
        // ToList is needed because the query would create new pieces each time it is enumerated.
        // The component would then dim pictures other than those in the tree.
        var places = Enumerable
            .Range(0, 4)
            .Select(_ => new Piece("menus/Heroes") { raycastTarget = false, preserveAspect = true })
            .ToList();
        return new("Places", Skin.Middle(244, 60), new TeamNumberComponent { teamImages = places }, new Row { spacing = 6 })
        {
            places.Select(p => new SceneObject("Place", Skin.Middle(56, 56), p)),
        };
    }

    public static SceneObject Classes()
    {
        var words = Skin.Words("", 30, wrap: false);
        // Create returns the object for the tree, while icons is the component on it that fills
        // the row.
        var row = IconRow.Create(Skin.Middle(60, 60), out var icons);
        return Named("Strong here", words, row, new ClassDisplayerComponent { text = words, icons = icons });
    }

    public static SceneObject Favoured()
    {
        var words = Skin.Words("", 30, wrap: false);
        var row = IconRow.Create(Skin.Middle(60, 60), out var icons);
        return Named("Favoured", words, row, new IconListHeader { text = words, icons = icons });
    }

    /// A few words and the icons that belong to them.
    static SceneObject Named(string name, Label words, SceneObject icons, HeaderComponent part) =>
        new(
            name,
            Skin.Middle(328, 72),
            new Piece("panel-glass") { raycastTarget = false },
            new Row
            {
                spacing = 18,
                padding = new(24, 20, 4, 4),
                childAlignment = Anchor.MiddleLeft,
            },
            new SizeFitter { horizontalFit = FitMode.PreferredSize },
            part
        )
        {
            new SceneObject("Label", Skin.Middle(160, 40), words),
            icons,
        };

    /// <summary>
    /// The caller places the returned object and keeps power, whose SetPowerTeam fills both labels
    /// and switches the glow.
    /// </summary>
    public static SceneObject Power(out TeamPowerComponent power)
    {
        // The numbers lean outwards, each towards its own symbol. Ours starts at 94, 8 after the
        // symbol that ends at 22 + 64 = 86, and theirs ends at 262 + 124 = 386, 8 before the
        // symbol at 394.
        Label ally = Skin.Words("", 46, align: HorizontalAlignment.Left, wrap: false, smallest: 30),
            enemy = Skin.Words("", 46, Color.Hex("#FF8DAF"), align: HorizontalAlignment.Right, wrap: false, smallest: 30);
        var warning = Skin.Art("warm-glow", Skin.At(344, -36, 160, 160));
        power = new()
        {
            allyPower = ally,
            enemyPower = enemy,
            warning = warning,
        };
        return new("Power", RectTransform.At(Anchor.UpperCenter, 0, -12, 480, 92), new Piece("panel-dusk") { raycastTarget = false }, power)
        {
            warning,
            Skin.Art("stats/Power", Skin.At(22, 10, 64, 64)),
            Skin.Art("stats/EnemyPower", Skin.At(394, 12, 60, 60)),
            new SceneObject("Ours", Skin.At(94, 12, 130, 60), ally),
            Skin.Text(Skin.Words("vs", 30), Skin.At(214, 16, 52, 56)),
            new SceneObject("Theirs", Skin.At(262, 12, 124, 60), enemy),
        };
    }
}
