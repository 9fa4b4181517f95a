/*
 * Turns the short fields of a mission list into full ones, in place on the Node tree. WriteOut
 * first replaces a pass by the missions from StepsOf, then completes each mission, and Objective
 * builds the same shape for both.
 */
namespace Tarnwick.Content.Builder.World;

/// Expands short forms of missions: `{ "id": 3, "do": "LEVEL_UP_UNIT 5", "for": ["20 gems"] }`, with the parameters of the task in "of". A
/// step of a pass, `{ "at": 50, "free": ["500 gold"], "more": ["1 wren-card"] }`, becomes two missions: one for all players, and one for
/// those with the ticket.
static class MissionShorthand
{
    public static void WriteOut(Node list)
    {
        // Goes before the loop, so that the steps of the pass get their "enabled" there, too.
        if (list.Take("pass") is { } pass)
            list.Add("missions", Node.List(pass.Line, StepsOf(pass)));
        foreach (var mission in list["missions"]?.Items ?? [])
        {
            if (mission.Take("do") is { } task)
            {
                // "LEVEL_UP_UNIT 5" gives the type LEVEL_UP_UNIT and the goal 5; without a second
                // word the goal is 1.
                var words = task.Text.Split(' ');
                mission.Add(
                    "objectives",
                    Node.List(
                        task.Line,
                        [Objective(task.Line, words[0], words.ElementAtOrDefault(1) ?? "1", mission.Take("of")?.Items ?? [])]
                    )
                );
                if (mission["loca"] == null)
                    mission.Add("loca", Node.Of(task.Line, "MISSION_" + words[0]));
            }
            if (mission.Take("for") is { } loots)
                mission.Add("loots", loots);
            if (mission["enabled"] == null)
                mission.Add("enabled", new() { Line = mission.Line, Text = "true" });
        }
    }

    /// <summary>
    /// The goal is a node without IsText and is therefore written unquoted, as a number, while the
    /// type becomes a string.
    /// </summary>
    static Node Objective(int line, string type, string goal, IEnumerable<Node> parameters) =>
        Node.Object(
            line,
            ("type", Node.Of(line, type)),
            ("goal", new() { Line = line, Text = goal }),
            ("parameters", Node.List(line, parameters))
        );

    static IEnumerable<Node> StepsOf(Node pass)
    {
        // Counts through both missions of each step: the first step gets 1 and 2, the second 3 and
        // 4. A step inserted between them shifts the ids of the later ones.
        var id = 1;
        foreach (var step in pass["steps"]!.Items!)
        {
            var line = step.Line;
            var reached = Objective(line, "TOTAL_ITEM", step["at"]!.Text, [Item("point")]);
            foreach (
                var (reward, extra) in ((string, Node?)[])[("free", null), ("more", Objective(line, "HAS_ITEM", "1", [Item("ticket")]))]
            )
                yield return Node.Object(
                    line,
                    ("id", Node.Of(line, id++)),
                    ("loca", Node.Of(line, pass["loca"]?.Text ?? "MISSION_TOTAL_ITEM")),
                    ("loots", step[reward]!),
                    ("objectives", Node.List(line, extra == null ? [reached] : [reached, extra]))
                );

            Node Item(string field) => Node.Of(line, pass[field]!.Text);
        }
    }
}
