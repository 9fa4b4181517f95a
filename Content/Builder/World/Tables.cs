/*
 * Turns the few points of each curve into full tables with one row for each level, star or number
 * of towers. All yields the name of a field together with a node that holds its rows; the prices
 * and yields in them go through At, which reads the points of one curve and fills the space
 * between them. Faults belongs before All, because Points parses the same texts without a check
 * and throws on what Faults would have reported. Nothing is stored between calls, so a table
 * depends on the curves alone.
 */
using System.Globalization;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Content.Builder.World;

/// Creates the tables of prices and yields from curves. A curve has a few points, such as "1": 20 and "50": 900; between them the value
/// grows by the same factor at each step.
sealed class Tables(Node curves)
{
    /// <summary>
    /// Created nodes have no line of their own in the file, so they carry that of the curves as a
    /// whole.
    /// </summary>
    int Line => curves.Line;

    /// Everything but the words beside a curve is a number. Without them there is no world to check.
    public static IEnumerable<ContentError> Faults(Node curves) =>
        curves.Fields!.SelectMany(f =>
            f.Value.Fields != null ? Faults(f.Value)
            : f.Value.Items != null || f.Name is "per" or "shown as" ? []
            : double.TryParse(f.Value.Text, CultureInfo.InvariantCulture, out var number) && number >= 0 ? []
            : [new("Language/curves.json", f.Value.Line, $"{f.Value.Text}: here must be a number, and not below 0") { IsUnreadable = true }]
        );

    /// <summary>
    /// Each table is calculated only when the caller asks for the next one, so a missing curve
    /// throws during the enumeration and not at the call.
    /// </summary>
    public IEnumerable<(string Field, Node Table)> All()
    {
        yield return (
            "unitLevelingCostJson",
            List(1, GameConstants.maxUnitLevel, level =>
                Node.Object(Line, ("id", Node.Of(Line, level)), ("costs", Amounts("hero levels", level)))
            )
        );
        yield return (
            "unitUpgradingCostJson",
            List(1, GameConstants.maxStarLevel, star =>
                Node.Object(Line, ("id", Node.Of(Line, star)), ("quantity", Node.Of(Line, At(curves["hero stars"]!, star))))
            )
        );
        // Items that jump out of the towers on the map, a few of each, have the number of their currency instead of an item type.
        yield return ("idleModeJson", List(1, Last(curves["towers"]!["gold"]!), towers =>
            {
                // Each field under "towers" is one yield with its own curve. The gold curve alone
                // decides how many rows there are; a curve that ends earlier keeps its last value
                // for the remaining rows.
                var loots = curves["towers"]!
                    .Fields!.Select(f =>
                        Node.Object(
                            Line,
                            ("item", Node.Of(Line, f.Name)),
                            ("timeUnit", f.Value["per"]!),
                            ("quantity", Node.Of(Line, At(f.Value, towers)))
                        )
                    )
                    .ToList();
                // The visible pieces grow by one with every second tower and stop at four: 1 tower
                // shows 1, 2 show 2, 4 show 3, and 6 or more show 4.
                return Node.Object(
                    Line,
                    ("id", Node.Of(Line, towers)),
                    ("minimumTimeToCollect", Node.Of(Line, 60000)),
                    ("loots", Node.List(Line, loots)),
                    (
                        "visibleLoots",
                        Node.List(
                            Line,
                            curves["towers"]!
                                .Fields!.Where(f => f.Value["shown as"] != null)
                                .Select(f =>
                                    Node.Object(
                                        Line,
                                        ("itemType", f.Value["shown as"]!),
                                        ("itemId", Node.Of(Line, "currency " + f.Name)),
                                        ("timeUnit", f.Value["per"]!),
                                        ("quantity", Node.Of(Line, 1 + Math.Min(towers / 2, 3)))
                                    )
                                )
                        )
                    )
                );
            }));
        // The last point of the experience curve is the highest player level. A row's upgrade is
        // what it takes to leave that level, and its rewards are paid on leaving it.
        yield return (
            "playerLevelJson",
            List(1, Last(curves["player levels"]!["experience"]!), level =>
                Node.Object(
                    Line,
                    ("id", Node.Of(Line, level)),
                    ("castleInitialPower", Node.Of(Line, At(curves["player levels"]!["castle power"]!, level))),
                    (
                        "currenciesMax",
                        Node.Object(
                            Line,
                            curves["player levels"]!["most"]!.Fields!.Select(f => (f.Name, Node.Of(Line, At(f.Value, level))))
                        )
                    ),
                    (
                        "upgrade",
                        Node.Object(
                            Line,
                            ("upgradePlayerXP", Node.Of(Line, At(curves["player levels"]!["experience"]!, level))),
                            ("rewards", Rewards(level))
                        )
                    )
                )
            )
        );
    }

    /// <summary>
    /// Both ends are included, so 1 to 50 makes 50 rows.
    /// </summary>
    Node List(int first, int last, Func<int, Node> row) =>
        Node.Object(Line, ("list", Node.List(Line, Enumerable.Range(first, last - first + 1).Select(row))));

    /// <summary>
    /// An amount of 0 is left out of the costs. A currency whose curve begins at "20" is therefore
    /// no part of the price up to level 19, where At gives 0.
    /// </summary>
    Node Amounts(string curve, int at) =>
        Node.List(
            Line,
            curves[curve]!
                .Fields!.Select(f => (f.Name, Amount: At(f.Value, at)))
                .Where(f => f.Amount > 0)
                .Select(f => Node.Of(Line, $"{f.Amount} {f.Name}"))
        );

    /// Of levels such as "every 10" the highest matching one applies, unless the level has its own rewards.
    Node Rewards(int level)
    {
        // The level's own entry is tried first. Of the "every" entries the last one written wins,
        // so they have to stand in ascending order: level 50 matches both "every 10" and "every
        // 50". Without a match the list is empty, not null.
        var rewards = curves["player levels"]!["rewards"]!;
        return rewards[level.ToString(CultureInfo.InvariantCulture)]
            ?? rewards
                .Fields!.Where(f => f.Name.StartsWith("every ") && level % int.Parse(f.Name[6..], CultureInfo.InvariantCulture) == 0)
                .Select(f => f.Value)
                .LastOrDefault()
            ?? Node.List(Line, []);
    }

    /// <summary>
    /// Keeps the order of the file, and Last and At rely on it, so points must be written in
    /// ascending order. Names that are not whole numbers, such as "per", are passed over and may
    /// stand beside the points.
    /// </summary>
    static List<(int At, double Value)> Points(Node curve) =>
        [
            .. curve
                .Fields!.Where(f => int.TryParse(f.Name, out _))
                .Select(f => (int.Parse(f.Name, CultureInfo.InvariantCulture), double.Parse(f.Value.Text, CultureInfo.InvariantCulture))),
        ];

    static int Last(Node curve) => Points(curve)[^1].At;

    /// Rounded to two digits, for simple prices.
    public static int At(Node curve, int at)
    {
        var points = Points(curve);
        // Before its first point a curve is worth 0; after its last one it keeps the last value.
        if (at < points[0].At)
            return 0;
        var next = points.FindIndex(p => p.At >= at);
        if (next < 0)
            return (int)points[^1].Value;
        var (right, left) = (points[next], points[Math.Max(0, next - 1)]);
        // A written point is returned as it stands, without decimals but not rounded to two
        // digits. Past this line left and right are two different points, so the division below
        // has no zero in it.
        if (right.At == at)
            return (int)right.Value;
        // With 20 at 1 and 900 at 50, level 25 is 24/49 of the way: 20 times 45 to the power of
        // 0.49, about 129. No factor leads away from 0, so from there the value grows evenly.
        var way = (double)(at - left.At) / (right.At - left.At);
        var value = left.Value > 0 ? left.Value * Math.Pow(right.Value / left.Value, way) : right.Value * way;
        // The step keeps the first two digits: 129 has a step of 10 and becomes 130, while values
        // below 100 have a step of 1. Max(1, value) keeps 0 out of the logarithm.
        var step = Math.Pow(10, Math.Max(0, Math.Floor(Math.Log10(Math.Max(1, value))) - 1));
        return (int)(Math.Round(value / step) * step);
    }
}
