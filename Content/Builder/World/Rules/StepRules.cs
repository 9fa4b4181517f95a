/*
 * Checks that the first steps of a new player and the later lessons can be carried out to the end.
 * FirstStepsCanBeDone and LessonsCanBeDone go from the records down to single steps, and both ways
 * meet in FaultsOfActs, which knows the step types of both kinds. The helpers return only the end
 * of a sentence, such as "lacks a battle"; their callers put the name of the step or lesson in
 * front and add the record. A new fault text must therefore begin with a verb.
 */
using Tarnwick.Records;

namespace Tarnwick.Content.Builder.World;

/// A step that cannot be done would block a new player for ever, even after a restart.
static class StepRules
{
    static readonly string[] downloads = ["", "start", "data", "all"];

    /// <summary>
    /// Faults of the steps come first, then the scenes that the program does not know. A scene is
    /// named without its step, and once for each place that asks for it.
    /// </summary>
    public static IEnumerable<(DataAsset, string)> FirstStepsCanBeDone(WorldBuilder world) =>
        world
            .All<FtueStepListData>()
            .SelectMany(list =>
                FaultsOf(list.stepList)
                    .Concat(
                        from scene in list.stepList.SelectMany(s => s.additiveAssets).Select(a => a.scene)
                        where !world.Program.Has(scene)
                        select $"there is no scene \"{scene}\""
                    )
                    .Select(fault => ((DataAsset)list, fault))
            );

    /// <summary>
    /// The order of the list matters here, since it decides which steps come before the account.
    /// </summary>
    static IEnumerable<string> FaultsOf(List<FtueStepData> steps)
    {
        // Steps without a name are left out, or they would all count as twins.
        foreach (var twins in steps.Where(s => s.stepName.Length > 0).GroupBy(s => s.stepName).Where(s => s.Count() > 1))
            yield return $"two steps are called \"{twins.Key}\"";
        if (!steps.Exists(s => s.isLoginRequired))
            yield return "no step asks for an account, which is needed at the end";
        // Becomes true at the first step that requires the login and stays so. It is set before
        // the step is checked, so that step counts as having an account: if the third step asks
        // for it, only the first two go through FaultsWithoutAccount.
        var hasAccount = false;
        foreach (var (i, step) in steps.Index())
        {
            hasAccount |= step.isLoginRequired;
            // The index starts at 0, so a nameless first step is called "step 1".
            var name = step.stepName.Length > 0 ? $"the step \"{step.stepName}\"" : $"step {i + 1}";
            foreach (var fault in FaultsOf(step).Concat(hasAccount ? [] : FaultsWithoutAccount(step)))
                yield return $"{name} {fault}";
        }
    }

    static IEnumerable<string> FaultsOf(FtueStepData step)
    {
        if (!downloads.Contains(step.dlcName))
            yield return $"waits for a download \"{step.dlcName}\"; there are start, data and all";
        // Three things must come together: a name, no fixed screen, and a type that brings no
        // place of its own. A nameless step may be valid anywhere.
        if (step.stepName.Length > 0 && step.navigationData.IsAnywhere && !HasPlaceOfItsOwn(step))
            yield return "has a name, but no screen on which it could continue";
        foreach (var fault in FaultsOfActs(step))
            yield return fault;
    }

    static bool HasPlaceOfItsOwn(FtueStepData step) =>
        step is FtueBattleStepData or FtueCinematicStepData or FtueMinigameStepData or FtueTimelineStepData;

    /// <summary>
    /// Called only for steps before the login. A battle there must be offline and must not use the
    /// player's team; if it breaks both demands, it is still one fault.
    /// </summary>
    static IEnumerable<string> FaultsWithoutAccount(FtueStepData step)
    {
        if (step.navigationData.sceneType == SceneType.MENU)
            yield return "goes to the menus before there is an account";
        if (step is FtueBattleStepData { offlineBattle: false } or FtueBattleStepData { usePlayerTeam: true })
            yield return "fights before there is an account: such battles must be offline, with lent heroes";
    }

    /// <summary>
    /// Takes the common base type, so that first steps and lessons share one list of demands. The
    /// first matching arm wins, so a step lacks at most one thing at a time, while its screen parts
    /// are checked in any case.
    /// </summary>
    static IEnumerable<string> FaultsOfActs(StepData step)
    {
        var missing = step switch
        {
            FtueDialogStepData { dialogSequence: null } or TutorialDialogStepData { dialogSequence: null } => "a dialog",
            FtueCinematicStepData { cinematicData: null } or TutorialCinematicStepData { cinematicData: null } => "a cinematic",
            FtueBattleStepData { battle: null } => "a battle",
            FtueMinigameStepData { minigameData: null } => "a minigame",
            FtueForceUnitItemStepData { unitData: null }
            or FtueForceLevelUpStepData { unitData: null }
            or TutorialForceUnitItemStepData { unitData: null } => "a hero",
            FtueForceShopItemStepData { shopData: null } or TutorialForceShopItemStepData { shopData: null } => "an offer",
            FtueStepData { stepDataType: FtueStepDataType.HOME or FtueStepDataType.GACHA }
            or TutorialStepData { stepDataType: TutorialStepType.NONE } => "a kind that the game supports",
            _ => null,
        };
        if (missing != null)
            yield return $"lacks {missing}";
        // Only steps that force an action carry further highlights. For other steps, and for one
        // without forceActionData, this is null and adds no parts.
        var guide = step switch
        {
            FtueForceActionStepData press => press.forceActionData,
            TutorialForceActionStepData press => press.forceActionData,
            _ => null,
        };
        // The parts are plain text in the content and must match a name of ScreenPart, including
        // upper and lower case. Button steps that accept a click anywhere yield no button name, so
        // theirs is not checked.
        foreach (var part in PartsOf(step).Concat(guide?.additionnalHighlights ?? []).Where(p => !Enum.TryParse<ScreenPart>(p, out _)))
            yield return $"points at \"{part}\", which no screen has; there are {string.Join(", ", Enum.GetNames<ScreenPart>())}";
    }

    /// The names of the parts of the screen that the step needs.
    static IEnumerable<string> PartsOf(StepData step) =>
        step switch
        {
            FtueForceButtonStepData { clickAnywhere: true } or TutorialForceButtonStepData { clickAnywhere: true } => [],
            FtueForceButtonCustomLevelUpStepData two => [two.buttonName, two.secondArrowButtonName],
            FtueForceButtonStepData button => [button.buttonName],
            TutorialForceButtonStepData button => [button.buttonName],
            FtueFxStepData sparkle => sparkle.uiNames,
            TutorialFxStepData sparkle => sparkle.uiNames,
            TutorialScriptStepData script => script.uiNames,
            _ => [],
        };

    public static IEnumerable<(DataAsset, string)> LessonsCanBeDone(WorldBuilder world)
    {
        foreach (var list in world.All<TutorialSequenceListData>())
        {
            // Names are compared within one list; two lists may use the same name.
            foreach (var twins in list.sequences.GroupBy(s => s.sequenceName).Where(s => s.Count() > 1))
                yield return (list, $"two lessons are called \"{twins.Key}\"");
            foreach (var lesson in list.sequences)
            foreach (var fault in FaultsOf(lesson))
                yield return (list, $"the lesson \"{lesson.sequenceName}\" {fault}");
        }
    }

    static IEnumerable<string> FaultsOf(TutorialSequenceData lesson)
    {
        if (lesson.steps.Count == 0)
            yield return "has no steps";
        if (lesson.startTutorialScreen == ScreenType.NOTHING)
            yield return "does not say on which screen it begins";
        // A fault only if no battle is required and all conditions are of these three kinds; a
        // single condition of another kind is enough to pass. The count is needed because
        // TrueForAll is true for an empty list, and a lesson without conditions is allowed.
        if (
            lesson.requiredBattle == 0
            && lesson.conditions.Count > 0
            && lesson.conditions.TrueForAll(c =>
                c.conditionType
                    is TutorialLaunchConditionType.TUTORIAL_STEP_FINISHED
                        or TutorialLaunchConditionType.FTUE_STEP_FINISHED
                        or TutorialLaunchConditionType.HERO_EVENT_NEVER_LAUNCHED
            )
        )
            yield return "waits for something that is not reported to it: add a battle or another condition";
        // These faults reach the report with the name of the lesson, but without the number of the
        // step.
        foreach (var fault in lesson.steps.SelectMany(FaultsOfActs))
            yield return fault;
    }
}
