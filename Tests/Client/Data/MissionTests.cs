/*
 * Compares what missions, objectives and minigame trees report with a state that each test sets up
 * by hand. The record tests load their own small JSON, then change the player's units, battles or
 * counters and read the progress again. The pass and minigame tests need no records: Of, Do and
 * Group build their objects in memory. A minigame is driven in a fixed cycle of Init, reading the
 * open steps, validating one, collecting results and NextIndex, until the root is validated.
 */
using Tarnwick.Records;
using Xunit;

namespace Tarnwick.Tests.Client.Data;

/// Missions and minigames.
public sealed class MissionTests : RecordsFixture
{
    [Fact]
    public void Missions_count_the_players_state_or_the_servers_counters()
    {
        Load(
            Heroes,
            """
            {
                "missions daily": { "id": 1, "missions": [
                    { "id": 1, "objectives": [{ "type": "UPGRADE_UNITS_TO_LEVEL", "goal": 2, "parameters": [30] }] },
                    { "id": 2, "objectives": [{ "type": "CLEAR_BATTLE_IN_MODE", "goal": 12500 }, { "type": "HAS_UNIT", "goal": 1, "parameters": ["hero dorabel"] }] },
                    { "id": 3, "objectives": [{ "type": "COMPLETE_CASTLE_TYPE", "goal": 5, "parameters": ["CastleMissionTag.WEEKLY"] }] },
                ] },
                "missions deeds": { "type": "ACHIEVEMENT", "missions": [{ "objectives": [{ "type": "COMPLETE_CASTLE_TYPE", "parameters": [1] }] }] },
            }
            """
        );
        var daily = Get<MissionListData>("daily");
        Assert.Equal([0, 0, 0], daily.missions.Select(m => m.CurrentValue(1)));
        Owns("dorabel", 30);
        // Level 29 is one short of the parameter 30, so this second unit does not count and the
        // first mission stands at 1 of 2.
        Owns("dorabel", 29);
        player.criteria[MissionObjectiveType.CLEAR_BATTLE_IN_MODE] = 12499;
        player.criteria[MissionObjectiveType.COMPLETE_CASTLE_TYPE] = 5;
        // The second mission reads 12499 and not 12500, although its HAS_UNIT objective is already
        // met: the values of several objectives are not summed.
        Assert.Equal([1, 12499, 5], daily.missions.Select(m => m.CurrentValue(1)));
        Assert.Equal([false, false, true], daily.missions.Select(m => m.IsCompleted(1)));
        player.criteria[MissionObjectiveType.CLEAR_BATTLE_IN_MODE]++;
        Assert.True(daily.missions[1].IsCompleted(1));
        // The first mission shows the level from its parameters, 30, and not its goal of 2 units;
        // 12500 is shortened to 12k.
        Assert.Equal(["30", "12k", "5"], daily.missions.Select(m => m.GetTextVisualGoal()));
        Assert.Equal(0, Get<MissionListData>("deeds").missions[0].CurrentValue(1)); // here the player's own castles count
    }

    [Fact]
    public void A_pass_is_sorted_by_goals_with_paid_rewards_after_free_ones()
    {
        static MissionData Of(int id, int goal, int objectives) =>
            new()
            {
                id = id,
                objectives = [.. Enumerable.Repeat(new MissionObjective(MissionObjectiveType.SUMMON_UNIT, goal), objectives)],
            };
        var list = new MissionListData { missions = [Of(1, 10, 1), Of(2, 5, 2), Of(3, 5, 1)], shopUnlockShortcut = new() };
        // Goal 5 comes before goal 10, and between equal goals the mission with fewer objectives
        // comes first, hence 3, 2, 1.
        Assert.Equal([3, 2, 1], list.GetMissions().Select(m => m.id));
        // Both candidates share goal 5 with the free mission. The one with a single objective
        // gives (false, true), and the extra objective of the other turns the answer to (true,
        // false).
        Assert.Equal(
            [(false, true), (true, false)],
            new[] { Of(4, 5, 1), Of(5, 5, 2) }.Select(premium => MissionData.HasPremium(Of(3, 5, 1), premium, 1))
        );
    }

    /// <summary>
    /// Battle 3 is the only one in region s, the second region, so way 0 gives goal 2. Way 1 keeps
    /// the objective's own goal 7 and counts victories in that battle. Way 2 gives its place over
    /// all regions, 3, against the two battles already won.
    /// </summary>
    [Theory]
    [InlineData(0, 2, 1)]
    [InlineData(1, 7, 3)]
    [InlineData(2, 3, 2)]
    public void A_battle_as_a_goal_reads_as_region_as_victories_or_as_place(int how, int goal, int current)
    {
        Load(
            """{ "battle a": { "id": 1 }, "battle b": { "id": 2 }, "battle c": { "id": 3 }, "region r": { "battles": [1, 2] }, "region s": { "battles": [3] }, "game mode normal": { "regions": ["r", "s"] } }"""
        );
        (player.battles[1], player.battles[2]) = (1, 1);
        // Only the row about victories wins battle 3. In the others it stays open, so the current
        // value lies one below the goal.
        if (how == 1)
            player.battles[3] = 3;
        var objective = new MissionObjective(MissionObjectiveType.COMPLETE_BATTLE_WITH_ID, 7) { parameters = [3, how] };
        Assert.Equal((goal, current), (objective.GetVisualGoal(), objective.GetCompleteBattleCurrentVisualValue()));
    }

    /// <summary>
    /// The tapped object and the result carry the same name, so the trace in the test shows which
    /// step set off which result.
    /// </summary>
    static MinigameStructure Do(string name) =>
        new()
        {
            structureDataType = MinigameStructure.StructureDataType.Action,
            minigameAction = new() { actionType = MinigameInteractionType.Tap, tapObject = name },
            minigameActionResults = [new() { triggerName = name }],
        };

    /// <summary>
    /// The group has a result of its own, which is due only when the group as a whole is done.
    /// </summary>
    static MinigameStructure Group(MinigameStructure.MinigameSequenceType type, string name, params MinigameStructure[] steps) =>
        new()
        {
            minigameType = type,
            subStructure = [.. steps],
            minigameActionResults = [new() { triggerName = name }],
        };

    [Fact]
    public void A_minigame_opens_step_by_step_and_plays_each_result_once()
    {
        var root = Group(
            MinigameStructure.MinigameSequenceType.Sequence,
            "end",
            Do("drag"),
            Group(MinigameStructure.MinigameSequenceType.All, "both", Do("left"), Do("right"))
        );
        var told = new List<string>();
        // The second round proves that Init resets the whole tree. Without that the root would
        // still count as validated, the loop would not run and the trace would stay empty.
        for (var play = 0; play < 2; play++)
        {
            told.Clear();
            root.Init();
            while (!root.SequenceIsValidated())
            {
                // A Sequence opens only its current step, while an All group opens each child that
                // is not yet done, which gives "left|right" and then "left".
                var open = root.GetMinigameActionSequences();
                told.Add(string.Join('|', open.Select(s => s.minigameAction!.tapObject)));
                // Taking the last open step does right before left and so shows that the order
                // within an All group is free.
                open[^1].minigameAction!.ValidateAction();
                // Results are read after the step is validated. Tapping left completes its group
                // and the root as well, so "left", "both" and "end" come together, from the inside
                // out.
                told.AddRange(root.GetMinigameActionResults().Select(r => "> " + r.triggerName));
                root.NextIndex();
            }
            Assert.Equal(["drag", "> drag", "left|right", "> right", "left", "> left", "> both", "> end"], told);
            // Each result is handed out once, so nothing is left after the last step.
            Assert.Empty(root.GetMinigameActionResults());
        }
    }

    /// <summary>
    /// One finished step is enough for Any, and for Some if it is the required one; All waits for
    /// both. Without steps Any can never be met, while Some and All have nothing left to wait for.
    /// </summary>
    [Theory]
    [InlineData(MinigameStructure.MinigameSequenceType.Any, true, false)]
    [InlineData(MinigameStructure.MinigameSequenceType.Some, true, true)]
    [InlineData(MinigameStructure.MinigameSequenceType.All, false, true)]
    public void Parallel_steps_are_done_by_their_own_rule(MinigameStructure.MinigameSequenceType type, bool afterOne, bool whenEmpty)
    {
        var node = Group(type, "", Do("a"), Do("b"));
        // The mark matters to Some alone: with it the unmarked second step may stay undone. Any
        // and All give their results regardless of it.
        node.subStructure[0].requiredForStructureTypeSome = true;
        Assert.Equal((2, false), (node.GetMinigameActionSequences().Count, node.SequenceIsValidated()));
        node.subStructure[0].minigameAction!.ValidateAction();
        Assert.Equal((afterOne, whenEmpty), (node.SequenceIsValidated(), Group(type, "").SequenceIsValidated()));
    }
}
