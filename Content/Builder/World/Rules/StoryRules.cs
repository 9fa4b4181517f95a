/*
 * Looks up each name and reference that dialogs, cinematics and battle scripts depend on, and
 * yields a pair of record and message for every fault found. The public methods are independent of
 * one another, change nothing and take all they need from the `WorldBuilder`, so they can run in
 * any order. Cinematics and scripts are checked in two steps: a private `FaultsOf` yields bare
 * messages for one film or one action, and the public method attaches the record to them. Results
 * are lazy, so nothing is checked until a caller enumerates them.
 */
using Tarnwick.Records;
using Flag = Tarnwick.Records.BattleScriptRunner.Flag;

namespace Tarnwick.Content.Builder.World;

/// Checks everything to which the story refers by name, because a missing part is only noticed during the scene.
static class StoryRules
{
    public static IEnumerable<(DataAsset, string)> DialogsCanBeSpoken(WorldBuilder world)
    {
        foreach (var dialog in world.All<DialogSequence>())
        {
            if (dialog.dialogElements.Count == 0)
                yield return (dialog, "it has no lines");
            // The text is tested first, so an empty line gives one fault and its speaker is not
            // looked at. Speakers matter only in dialogs with faces.
            foreach (var element in dialog.dialogElements)
                if (element.locaWords.Length == 0)
                    yield return (dialog, "a line has no text");
                else if (dialog.HasFaces && dialog.GetCharacter(element.side) == null)
                    yield return (dialog, $"there is no speaker at the {element.side} for {element.locaWords}");
        }
        // Only the first sound of a voice is looked up: the voice "owl" needs "sounds/talk-owl-1".
        // A character with an empty voice is silent and passes.
        foreach (var character in world.All<DialogCharacter>().Where(c => c.voice.Length > 0))
            if (!world.Pictures.IsKnown($"sounds/talk-{character.voice}-1"))
                yield return (character, $"there is no sound \"talk-{character.voice}-1\"");
        // An event of type Dialog needs its dialog, and one of any other type its cinematic.
        // `Exists` stops at the first incomplete event, so a battle is reported once however many
        // it has.
        foreach (var list in world.All<PostBattleEventListData>())
        foreach (var battle in list.sequences)
            if (
                battle.postBattleEvents.Exists(e =>
                    e.eventType == PostBattleEventType.Dialog ? e.dialogSequence == null : e.cinematicData == null
                )
            )
                yield return (list, $"what follows battle {battle.battleId} lacks its dialog or its cinematic");
        // The last battle of the last region in normal mode. It is null if there are no regions or
        // the last one is empty, and then the check of the story's end is skipped.
        var last = world.Catalogue.GetRegionList(BattleModeEnum.NORMAL)?.regionList.LastOrDefault()?.GetBattleDatas().LastOrDefault();
        foreach (var list in world.All<PostBattleEventListData>())
            if (last != null && list.sequences.Find(s => s.endsStory && s.battleId != last.internalId) is { } end)
                yield return (
                    list,
                    $"the story ends (endsStory) after {world.Catalogue.GetBattleDataList().GetValueOrDefault(end.battleId)?.name}, but {last.name} is its last battle"
                );
    }

    /// <summary>
    /// The cast is needed because a tuple of `CinematicData` and string does not convert to the
    /// declared sequence of tuples by itself.
    /// </summary>
    public static IEnumerable<(DataAsset, string)> CinematicsAreComplete(WorldBuilder world) =>
        world.All<CinematicData>().SelectMany(film => FaultsOf(film, world.Pictures).Select(fault => ((DataAsset)film, fault)));

    static IEnumerable<string> FaultsOf(CinematicData film, Pictures pictures)
    {
        // A thing without places keeps its own name, while one with places is known only by
        // numbered names: "Guard" with two places gives "Guard1" and "Guard2", but no "Guard".
        // "Camera" can be moved in every film.
        var names = film
            .things.SelectMany(t =>
                t.Value.places.Count == 0 ? [t.Key] : Enumerable.Range(1, t.Value.places.Count).Select(i => $"{t.Key}{i}")
            )
            .Append("Camera")
            .ToList();
        // Timelines share their names with things, so a timeline called "Camera" is a fault, as is
        // a thing "Guard1" beside a "Guard" that has places.
        foreach (var name in names.Concat(film.timelines.Keys).GroupBy(n => n).Where(n => n.Count() > 1))
            yield return $"two of its things are called \"{name.Key}\"";
        foreach (var (name, thing) in film.things)
            if (thing.art.Length > 0 && !pictures.IsKnown(thing.art))
                yield return $"there is no picture \"{thing.art}\" for \"{name}\"";
        // `IsFor` decides whether a move fits a name, so `who` need not be compared letter by
        // letter here. The sound is checked only once the target is found.
        foreach (var (timeline, moves) in film.timelines)
        foreach (var move in moves)
            if (!names.Exists(move.IsFor))
                yield return $"nothing is called \"{move.who}\", which {timeline} moves";
            else if (move.sound.Length > 0 && !pictures.IsKnown("sounds/" + move.sound))
                yield return $"there is no sound \"{move.sound}\"";
        // Unlike the moves above, a background animation must give the exact name, with its number
        // if the thing has places.
        foreach (var step in film.cinematicActions)
            if (step.cinematicType == CinematicActionType.TIMELINE && !film.timelines.ContainsKey(step.timelineName))
                yield return $"it has no timeline \"{step.timelineName}\"";
            else if (step.cinematicType == CinematicActionType.BACKGROUND_ANIMATION && !names.Contains(step.nodeName))
                yield return $"nothing is called \"{step.nodeName}\"";
            else if (step.cinematicType == CinematicActionType.DIALOG && step.dialogSequence == null)
                yield return "a dialog is missing";
    }

    /// <summary>
    /// Joins four checks for each script: flags that are read or set must exist in `Flag`, each
    /// action must be complete, a script for the first clear must contain none of the `deeds`, and
    /// a script that waits for a unit must not also wait for the end of the battle. A script can
    /// fail several of them and is then reported several times.
    /// </summary>
    public static IEnumerable<(DataAsset, string)> ScriptsAreComplete(WorldBuilder world) =>
        world
            .All<BattleScriptData>()
            .SelectMany(script =>
                script
                    .conditions.Where(c => c.conditionType == BattleScriptConditionType.FlagValue)
                    .Select(c => c.flagName)
                    .Concat(script.actions.Where(a => a.actionType == BattleScriptActionType.SetFlag).Select(a => a.flagName))
                    .Where(flag => !Enum.TryParse<Flag>(flag, out _))
                    .Select(flag => $"no battle has a flag \"{flag}\"")
                    .Concat(script.actions.SelectMany(FaultsOf))
                    .Concat(
                        script
                            .actions.Where(a => script.onlyOnFirstClear && deeds.Contains(a.actionType))
                            .Select(a => $"{a.actionType} changes the battle and cannot be for the first time only")
                    )
                    .Concat(
                        script.conditions.Exists(c => c.conditionType == BattleScriptConditionType.Unit)
                        && script.conditions.Exists(c =>
                            c.conditionType
                                is BattleScriptConditionType.EndBattle
                                    or BattleScriptConditionType.Victory
                                    or BattleScriptConditionType.Defeat
                        )
                            ? ["it waits for an action after the end of the battle"]
                            : []
                    )
                    .Select(fault => ((DataAsset)script, fault))
            );

    public static IEnumerable<(DataAsset, string)> ScriptsBelongToBattles(WorldBuilder world) =>
        world
            .All<BattleScriptData>()
            .Except(world.All<BattleData>().SelectMany(b => b.battleScripts))
            .Select(script => ((DataAsset)script, "no battle names this script (battleScripts)"));

    /// These also happen in battles without a scene, which do not know what has been won.
    static readonly BattleScriptActionType[] deeds =
    [
        BattleScriptActionType.SetFlag,
        BattleScriptActionType.AddUnit,
        BattleScriptActionType.LaunchSkill,
        BattleScriptActionType.ForceVictory,
        BattleScriptActionType.ForceDefeat,
        BattleScriptActionType.FillUltimateGauge,
    ];

    /// <summary>
    /// Only the first case that fits is run, so the order of the two arrow cases matters. Leaving
    /// the `switch` does not end the method: the names in `pointedAt` are checked even after a
    /// fault.
    /// </summary>
    static IEnumerable<string> FaultsOf(BattleScriptActionData action)
    {
        // Highlights are checked for every type of action. Some cases below append one more name,
        // so that a single loop at the end tests them all.
        IEnumerable<string> pointedAt = action.forceActionData.additionnalHighlights;
        switch (action.actionType)
        {
            case BattleScriptActionType.Dialog when action.dialogSequence == null:
            case BattleScriptActionType.PlaySkillFx when action.fx == null:
            case BattleScriptActionType.LaunchSkill when action.skill == null:
            case BattleScriptActionType.AddUnit when action.unitConfig == null:
                yield return $"a {action.actionType} lacks what it shows";
                break;
            case BattleScriptActionType.ForceButton:
                pointedAt = pointedAt.Append(action.buttonName);
                break;
            // An arrow at a button names a part of the display. This case must stay above the next
            // one, which would take such a name for a bad place.
            case BattleScriptActionType.ShowTutorialArrow when action.tutorialArrowTargetType == ArrowTargetType.Button:
                pointedAt = pointedAt.Append(action.nodeName);
                break;
            // All other arrows point at a unit by number: "3" passes, while "0", "5" and "left"
            // are reported.
            case BattleScriptActionType.ShowTutorialArrow when !int.TryParse(action.nodeName, out var place) || place is < 1 or > 4:
                yield return $"\"{action.nodeName}\" is no place of a unit; they are called 1 to 4";
                break;
            case BattleScriptActionType.PlayBackgroundAnimation when !IsUnit(action.nodeName):
                yield return $"nothing in a battle is called \"{action.nodeName}\"; units are called Ally_1 or Enemy_1";
                break;
        }
        foreach (var name in pointedAt)
            if (!Enum.TryParse<HudPart>(name, out _))
                yield return $"the display of a battle has no \"{name}\"; it has {string.Join(", ", Enum.GetNames<HudPart>())}";
    }

    /// <summary>
    /// The name must split into exactly two parts, a team and a place from 1 to 4. "Ally_4" passes,
    /// but "Ally" has one part, "Ally_1_2" has three, and the place in "Ally_5" is too high.
    /// </summary>
    static bool IsUnit(string name) =>
        name.Split('_') is [var team, var place]
        && Enum.TryParse<UnitTeam>(team, out _)
        && int.TryParse(place, out var at)
        && at is > 0 and < 5;
}
