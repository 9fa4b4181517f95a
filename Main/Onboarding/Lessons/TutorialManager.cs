/*
 * Chooses which lesson to play and carries it from step to step. UpdateFromServer passes
 * unfinished lessons to Watch, which parks a lesson until its battle is won or gives it a
 * validator. The validator reports back through AddReadySequence, which queues it by screen and
 * posts an interruption. Run takes a lesson from the queue of the present screen, then RunStep and
 * OnStepFinished alternate until FinishSequence records it. Progress and display flags live in the
 * player's Guidance, and UpdateFromServer works only once until ResetTutorialManager is called.
 */
using Tarnwick.Client;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Onboarding;

/// Plays lessons after the first steps, each once, when its conditions hold and its screen is open.
public sealed class TutorialManager : ScreenInterruption<TutorialManager>
{
    readonly List<TutorialSequenceValidator> validators = [];

    /// Lessons that wait for a battle to be won, by its id.
    readonly Dictionary<int, List<TutorialSequenceData>> inactive = [];

    /// Lessons whose conditions hold, by the screen they wait for.
    readonly Dictionary<ScreenType, List<TutorialSequenceValidator>> ready = [];
    TutorialSequenceData? currentSequence;
    int currentStepIndex;
    bool accountLoaded;

    static Guidance Guidance => UserInfo.Get().Guidance;
    static TutorialState Lessons => Guidance.Lessons;

    /// <summary>
    /// The setter keeps Guidance.IsLessonRunning in step with the runner, and isStepRunning reads
    /// that flag. Assign through this property, or the two drift apart.
    /// </summary>
    TutorialStepRunner? currentRunner
    {
        get;
        set
        {
            field = value;
            Guidance.IsLessonRunning = value != null;
        }
    }

    public bool isStepRunning => Guidance.IsLessonRunning;

    static ScreenType Here => Navigation.CurrentNavigationData?.screenType ?? ScreenType.NOTHING;

    public override bool IsWaiting
    {
        get => ready.GetValueOrDefault(Here) is { Count: > 0 };
        // Drops lessons that could not begin, so that they are not tried again and again.
        set
        {
            if (!value)
                ready.Remove(Here);
        }
    }

    protected override void OnStart()
    {
        this.ListenFromLast(OnBattleCompleted, Notification.Type.BATTLE_COMPLETED);
        DLCManager.instance.OnDlcUpdateStartPreparation += ResetTutorialManager;
        SceneFieldManager.instance.BlocksReturn += () => isStepRunning;
    }

    public bool IsFinished(string sequenceName) => Guidance.IsFinished(sequenceName);

    /// The account is loaded: waits for the conditions of all lessons that it has not finished.
    public void UpdateFromServer()
    {
        if (accountLoaded)
            return;
        accountLoaded = true;
        foreach (var sequence in GameDataManager.Current?.lessons?.sequences ?? [])
            if (!IsFinished(sequence.sequenceName))
                Watch(sequence);
    }

    /// <summary>
    /// Reached on loading, after a won battle and when a lesson is stopped, so it looks at the
    /// present facts anew each time.
    /// </summary>
    void Watch(TutorialSequenceData sequence)
    {
        if (IsFinished(sequence.ignoreIfTutorialCompleted))
            return;
        // Zero means that no battle is needed. A lesson that requires battle 12 waits under key 12
        // until that battle is reported as completed.
        if (sequence.requiredBattle != 0 && !PlayerFacts.Current.IsBattleFinished(sequence.requiredBattle))
        {
            inactive.AddInKey(sequence.requiredBattle, sequence);
            return;
        }
        var validator = new TutorialSequenceValidator(sequence, this);
        // Listed before InitListeners, which can report the lesson as ready within the call; Run
        // later removes it from this list.
        validators.Add(validator);
        validator.InitListeners();
    }

    void OnBattleCompleted(Notification notification)
    {
        // The list leaves the dictionary before its lessons are watched again. Watch asks
        // PlayerFacts once more, and a battle not yet counted there parks the lesson under the
        // same id in a new list.
        if (notification is BattleCompletedNotification battle && inactive.Remove(battle.battleDataId, out var waiting))
            waiting.ForEach(Watch);
    }

    public void AddReadySequence(TutorialSequenceValidator validator)
    {
        var lesson = validator.SequenceData;
        ready.AddInKey(lesson.startTutorialScreen, validator);
        // At once, so that the screen does not change under the player's eyes.
        if (!IsRunning && lesson.startTutorialScreen == Here)
            Dress(lesson);
        NotificationManager.Post(new ScreenInterruptionNotification(ScreenInterruptionType.TUTORIAL), true);
    }

    /// Shows heroes as the lesson needs them.
    static void Dress(TutorialSequenceData lesson)
    {
        Guidance.ForceMaxedOutUnits = lesson.forceMaxedOutOnTuto;
        // A lesson that sets neither flag, or one dressed while the hero page is closed, leaves
        // StopShowGears and the page untouched.
        if (!lesson.forceMaxedOutOnTuto && !lesson.stopShowGears || Navigation.GetCurrentMenu<UnitDetail>() is not { } page)
            return;
        UnitGearsDetails.StopShowGears = lesson.stopShowGears;
        page.UpdateUI();
    }

    /// Begins the first lesson of this screen whose conditions still hold.
    public override void Run()
    {
        // Goes on until a lesson starts or the queue is empty. If the first of three fails its
        // check and the second starts, the third stays queued for a later Run.
        while (ready.GetValueOrDefault(Here) is [var validator, ..] queue)
        {
            queue.RemoveAt(0);
            // Conditions may have changed while the lesson waited, so they are evaluated afresh. A
            // lesson that fails leaves the queue but keeps its listeners, and with IsReady lowered
            // a later notification can queue it again.
            if (IsFinished(validator.SequenceData.ignoreIfTutorialCompleted) || !validator.CheckAllConditions(true))
            {
                validator.IsReady = Guidance.ForceMaxedOutUnits = false;
                continue;
            }
            validator.OnDestroy();
            validators.Remove(validator);
            currentSequence = validator.SequenceData;
            Dress(currentSequence);
            IsRunning = true;
            var saved = Lessons.sequenceStates.GetValueOrDefault(currentSequence.sequenceName)?.stepName;
            // Resumes at the saved step. With steps A, B and C, a saved B gives index 1; a name
            // that is no longer in the list gives -1, which is raised to 0, so the lesson starts
            // over.
            currentStepIndex = saved == null ? 0 : Math.Max(0, currentSequence.steps.FindIndex(s => s.stepName == saved));
            RunStep();
            return;
        }
    }

    void RunStep()
    {
        // An index past the last step, such as 3 in a lesson of three steps, yields null and
        // finishes the lesson.
        if (currentSequence?.steps.ElementAtOrDefault(currentStepIndex) is not { } step)
        {
            FinishSequence();
            return;
        }
        if (step.shouldBeSaved)
        {
            // Stored locally and sent before the step begins, so a break during the step resumes
            // at it. The answer is not waited for.
            Lessons.UpdateSequenceState(currentSequence.sequenceName, step.stepName);
            Calls.SaveTutorialCurrentStep.Send(
                new() { tutorialSequenceName = currentSequence.sequenceName, tutorialStepName = step.stepName },
                static _ => { }
            );
        }
        currentRunner = TutorialStepRunner.For(step);
        currentRunner.Begin(step, owner, OnStepFinished);
    }

    void OnStepFinished()
    {
        currentRunner = null;
        currentStepIndex++;
        RunStep();
    }

    void FinishSequence()
    {
        // After StopCurrentTutorial there is no sequence here: nothing is recorded as finished,
        // and only the flags are lowered.
        if (currentSequence is { sequenceName: var name })
        {
            Lessons.finishedSequences.Add(name);
            Lessons.sequenceStates.Remove(name);
            Calls.CompleteTutorialSequence.Send(new() { tutorialSequenceName = name }, static _ => { });
        }
        currentSequence = null;
        Guidance.ForceMaxedOutUnits = Guidance.StopForceMaxedOutUnits = IsRunning = false;
    }

    /// Stops a lesson that cannot go on. It continues later at the saved step.
    public void StopCurrentTutorial()
    {
        if (currentRunner is not { } runner || currentSequence is not { } sequence)
            return;
        // Cleared first, so that FinishSequence below does not record the lesson as completed. It
        // is watched again while IsRunning is still true, which keeps AddReadySequence from
        // dressing the screen if the lesson is ready at once.
        currentSequence = null;
        Watch(sequence);
        runner.ForceEnd();
        currentRunner = null;
        FinishSequence();
    }

    /// For a change of the account or of the content.
    public void ResetTutorialManager()
    {
        // Listeners come off before the list is cleared, since afterwards nothing here would lead
        // to them.
        foreach (var validator in validators)
            validator.OnDestroy();
        validators.Clear();
        inactive.Clear();
        ready.Clear();
        currentRunner?.ForceEnd();
        currentRunner = null;
        currentSequence = null;
        currentStepIndex = 0;
        accountLoaded = false;
        Guidance.ForceMaxedOutUnits = Guidance.StopForceMaxedOutUnits = IsRunning = false;
    }

    public override void Reset() => ResetTutorialManager();

    public override void Stop() => StopCurrentTutorial();
}
