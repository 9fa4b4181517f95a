/*
 * Checks that missions, their chests, passes and daily presents, and the little games can be
 * completed. MissionsCanBeDone goes through each list and asks ComesAfterItself about the chain of
 * predecessors and FaultOf about each objective. MinigamesEnd walks the tree of a game's steps
 * with FaultsOf, while another rule looks up the names used in those steps. Faults are yielded
 * with the list or game that holds them, so the messages on missions carry the mission's id.
 */
using Tarnwick.Records;

namespace Tarnwick.Content.Builder.World;

static class MissionRules
{
    /// These need a number as a parameter: a battle, a hero or an item.
    static readonly MissionObjectiveType[] withParameter =
    [
        MissionObjectiveType.COMPLETE_BATTLE_WITH_ID,
        MissionObjectiveType.GET_STARS_IN_MODE,
        MissionObjectiveType.UPGRADE_UNITS_TO_LEVEL,
        MissionObjectiveType.TOTAL_CURRENCY,
        MissionObjectiveType.BUY_ITEM_FROM_SECTION,
        MissionObjectiveType.COMPLETE_CASTLE_TYPE,
        MissionObjectiveType.TOTAL_ITEM,
        MissionObjectiveType.HAS_ITEM,
        MissionObjectiveType.HAS_UNIT,
        MissionObjectiveType.WEBSITE,
        MissionObjectiveType.COLLECT_GACHA,
    ];

    public static IEnumerable<(DataAsset, string)> MissionsCanBeDone(WorldBuilder world)
    {
        foreach (var list in world.All<MissionListData>())
        {
            if (list.missions.DistinctBy(m => m.id).Count() != list.missions.Count)
                yield return (list, "two missions have the same id");
            foreach (var mission in list.missions)
            {
                // The faults of a mission are independent, so one mission can be reported several
                // times.
                if (!mission.missionEnabled)
                    yield return (list, $"mission {mission.id} can never be claimed: it is not enabled");
                if (mission.objectives.Count == 0)
                    yield return (list, $"mission {mission.id} asks nothing");
                // -1 stands for no predecessor. The chain is followed only if the direct
                // predecessor is not missing, so one mistake does not give two messages.
                if (mission.previousMissionId != -1 && list.GetMission(mission.previousMissionId) == null)
                    yield return (list, $"mission {mission.id} comes after one that is not here");
                else if (ComesAfterItself(list, mission))
                    yield return (list, $"mission {mission.id} comes after itself, so it would never be shown");
                // FaultOf answers null for an objective without fault, and OfType drops those
                // nulls.
                foreach (var fault in mission.objectives.Select(o => FaultOf(o, world.Catalogue)).OfType<string>())
                    yield return (list, $"mission {mission.id} {fault}");
            }
        }
        // One objective that does not depend on the save is enough to report the picture.
        foreach (var picture in world.All<ProfilePictureData>().Where(p => p.objectives.Exists(o => !o.IsSaveDependent())))
            yield return (picture, "only objectives that the player's state can answer open a picture");
        // Both halves must hold for the same record: the number 1 and an empty list of objectives.
        if (!world.Catalogue.registryProfilePicture.Records.Any(p => p is { internalId: 1, objectives.Count: 0 }))
            yield return (world.Catalogue, "picture 1 must be free for all");
    }

    /// <summary>
    /// Follows the predecessors from a mission and tells whether they return to it. If 1 comes
    /// after 2 and 2 after 1, the first step reaches 2 and the second reaches 1 again, so the
    /// answer is true.
    /// </summary>
    static bool ComesAfterItself(MissionListData list, MissionData mission)
    {
        var before = mission;
        // A circle cannot be longer than the list, so that many steps are enough. Without this
        // bound, a chain that runs into a circle of other missions would go round for ever; those
        // missions are reported when their own turn comes.
        for (var step = 0; step < list.missions.Count && before != null; step++)
        {
            before = list.GetMission(before.previousMissionId);
            if (before == mission)
                return true;
        }
        return false;
    }

    /// <summary>
    /// The order of the arms matters: the first one catches missing parameters, so the later ones
    /// can read parameters[0]. A type that gets an arm reading a parameter must therefore also
    /// stand in withParameter, or an empty list would throw.
    /// </summary>
    static string? FaultOf(MissionObjective objective, GameDataManager world) =>
        objective.type switch
        {
            _ when withParameter.Contains(objective.type) && objective.parameters.Count == 0 =>
                $"does not say what {objective.type} is about",
            MissionObjectiveType.COMPLETE_BATTLE_WITH_ID
                when !world.GetBattleDataList().ContainsKey(objective.parameters[0]) || objective.parameters.Count < 2 =>
                "needs a battle, and how it reads (0, 1 or 2)",
            MissionObjectiveType.HAS_ITEM
            or MissionObjectiveType.TOTAL_ITEM when !world.GetItemDataList().ContainsKey(objective.parameters[0]) =>
                "asks for an item that is not there",
            MissionObjectiveType.HAS_UNIT when !world.GetPlayableUnitDataList().ContainsKey(objective.parameters[0]) =>
                "asks for a hero who is not there",
            _ => null,
        };

    public static IEnumerable<(DataAsset, string)> ChestsAndPassesRise(WorldBuilder world)
    {
        foreach (var list in world.All<MissionListData>())
        {
            // The 0 in front makes the first step be compared too, not only the later ones with
            // each other.
            if (!EventRules.Rises(list.chestData.chestSteps.Select(s => s.currencyValueNeeded).Prepend(0)))
                yield return (list, "the chest's steps must rise");
            // A chest without steps needs no item, so lists that do not use their chest pass.
            if (list.chestData.chestSteps.Count > 0 && list.chestData.chestItem == null)
                yield return (list, "the chest needs an item that counts");
            // Missions with the same goal form one step of a pass. Goals of 10, 10, 20, 20 are two
            // full steps; 10, 10, 20 leaves the second with one mission and is reported.
            var steps = list.missions.GroupBy(m => m.Goal).ToList();
            if (list.type == MissionListData.Type.SEASON_PASS && (list.shopUnlockShortcut == null || steps.Exists(s => s.Count() != 2)))
                yield return (list, "a pass has an offer that opens it, and two missions for each step");
        }
        foreach (
            var item in world
                .All<MissionListData>()
                .Select(l => l.chestData.chestItem)
                .OfType<ItemData>()
                .GroupBy(i => i)
                .Where(g => g.Count() > 1)
        )
            yield return (item.Key, "two chests share it, and each would empty the other's");
        // A calendar without days is reported as well as a day with no loot or with several.
        foreach (var days in world.All<DailyLoginData>().Where(c => c.days.Count == 0 || c.days.Exists(d => d.loots.Count != 1)))
            yield return (days, "each day needs a present, and can show only one");
    }

    /// <summary>
    /// The faults are found anew for each enumeration, and a game can have several.
    /// </summary>
    public static IEnumerable<(DataAsset, string)> MinigamesEnd(WorldBuilder world) =>
        world.All<MinigameData>().SelectMany(m => FaultsOf(m.structure).Select(fault => ((DataAsset)m, fault)));

    /// A wrong name of something that is touched or waited for would never let the game end.
    public static IEnumerable<(DataAsset, string)> MinigamesNameThingsOfTheirRooms(WorldBuilder world) =>
        from game in world.All<MinigameData>()
        let acts = Walk.Within<MinigameAction>(game).SelectMany(a => (string[])[a.dragObject, a.targetObject, a.boxObject, a.tapObject])
        let results = Walk.Within<MinigameActionResult>(game)
            .SelectMany(r => (string[])[r.animatorObjectName, r.triggerName, r.stateToWait, r.colliderObjectName])
        from name in acts.Concat(results).Append(game.sceneBackground?.Key ?? "").Distinct()
        where name != "" && !world.Program.Has(name)
        select ((DataAsset)game, $"there is no \"{name}\" in the little games");

    /// <summary>
    /// Walks the steps depth first. A node is either a structure, judged by its children, or a
    /// single action, judged by the objects it names: a tap needs its tapObject, and other actions
    /// need both a dragObject and a targetObject.
    /// </summary>
    static IEnumerable<string> FaultsOf(MinigameStructure node)
    {
        if (node.structureDataType == MinigameStructure.StructureDataType.Structure)
        {
            if (node.subStructure.Count == 0)
                yield return "a node without steps is never done";
            // Faults of inner nodes are passed up unchanged, so the caller sees one flat list for
            // the game.
            foreach (var fault in node.subStructure.SelectMany(FaultsOf))
                yield return fault;
        }
        else if (node.minigameAction is not { } action)
            yield return "a step does not say what is to be done";
        else if (
            action.actionType == MinigameInteractionType.Tap ? action.tapObject == "" : action.dragObject == "" || action.targetObject == ""
        )
            yield return $"a {action.actionType} lacks its objects";
    }
}
