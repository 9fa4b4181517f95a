/*
 * Plays the list of results that follows an action, such as animations, sounds, delays and
 * effects. LaunchResult fetches the list and PlayNextResultStep walks through it, handing each
 * entry to Play. Each kind of result calls PlayNextResultStep again, at once or when its wait is
 * over, and so keeps the chain going. After the last entry the game's structure moves on; when its
 * sequence is validated, the closing results are played through the same path, and after them the
 * end is sent to the server.
 */
using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;
using Shape = Tarnwick.Engine.Shape;

namespace Tarnwick.Main.Menus.Minigames;

/// Plays the results of an action, one after the other. Until the last one has ended, input is ignored.
public sealed partial class MinigameManager
{
    /// <summary>
    /// Two keys with the same object and trigger names are equal, so repeated requests meet in one
    /// dictionary entry.
    /// </summary>
    readonly record struct ResultAnimatorInfo(string nameObject, string nameTrigger);

    /// How often each trigger still has to be set. Each time waits until the one before was consumed.
    readonly Dictionary<ResultAnimatorInfo, int> triggerIsNeeded = [];

    List<MinigameActionResult> minigameActionResult = [];
    int currentResultIndex;
    /// <summary>
    /// Set when the closing results begin and not cleared again. It tells the first validated pass
    /// from the second, and it also stops Close from leaving the game.
    /// </summary>
    bool sequenceResultIsLaunch;

    /// <summary>
    /// True from LaunchResult until the list has run out. The closing results set it again.
    /// </summary>
    public bool ResultIsLaunch { get; private set; }

    /// <summary>
    /// Gives an empty list as long as no game has been launched.
    /// </summary>
    public List<MinigameStructure> GetMinigameActionSequences() => minigameData?.structure.GetMinigameActionSequences() ?? [];

    /// Plays the results of <paramref name="action"/>, or those of the game's end when it is null.
    public void LaunchResult(MinigameAction? action)
    {
        // The action is validated before the results are fetched. A game must have been launched
        // by now, because minigameData is read without a null check.
        action?.ValidateAction();
        minigameActionResult = minigameData!.structure.GetMinigameActionResults();
        (ResultIsLaunch, currentResultIndex) = (true, -1);
        // The index starts at -1 because this call raises it before reading. An empty list
        // therefore goes straight to the handling of the end.
        PlayNextResultStep();
    }

    void PlayNextResultStep()
    {
        // With two results the index takes the values 0 and 1, and the step that makes it 2 ends
        // the list.
        if (++currentResultIndex < minigameActionResult.Count)
        {
            Play(minigameActionResult[currentResultIndex]);
            return;
        }
        var structure = minigameData!.structure;
        structure.NextIndex();
        // Cleared before the check for the end, because LaunchResult(null) below sets it again for
        // the closing results.
        ResultIsLaunch = false;
        if (!structure.SequenceIsValidated())
            return;
        // The first validated pass starts the closing results. When those have run out, this
        // method comes here again, provided the sequence still counts as validated after another
        // NextIndex, and then sends the end unless the player is already leaving.
        if (!sequenceResultIsLaunch)
        {
            sequenceResultIsLaunch = true;
            SoundAssets.Play("found");
            LaunchResult(null);
        }
        else if (!isQuitting)
            SendEnd();
    }

    /// <summary>
    /// Each case must lead to one call of PlayNextResultStep. With none the sequence would stop and
    /// ResultIsLaunch would stay true; with two it would run ahead of itself.
    /// </summary>
    void Play(MinigameActionResult result)
    {
        switch (result.actionType)
        {
            case MinigameActionResultType.ANIMATION:
                LaunchBackgroundAnimation(result);
                break;
            case MinigameActionResultType.TIMELINE:
                LaunchTimeline(result.timelineName, result.needToWaitEndOfTimeline);
                break;
            case MinigameActionResultType.SOUND:
                // A missing sound is only logged; the sequence goes on either way and does not
                // wait for the sound to finish.
                if (result.soundResult?.GetMenuSound() is { } sound)
                    SoundManager.instance.PlayMenuSound(sound);
                else
                    Log.Error("ERROR: a mini game sound is missing");
                PlayNextResultStep();
                break;
            case MinigameActionResultType.DELAY:
                StartRoutine(WaitingNextResult(result.delayResult));
                break;
            case MinigameActionResultType.DISAPPEAR:
                Find(result.disappearObjectName)?.Active = false;
                PlayNextResultStep();
                break;
            case MinigameActionResultType.PLAY_FX:
                StartRoutine(LaunchFX(result));
                break;
            case MinigameActionResultType.ANIMATOR:
                LaunchAnimatorTrigger(new(result.animatorObjectName, result.triggerName));
                break;
            case MinigameActionResultType.COLLIDER:
                LaunchColliderResult(result);
                break;
            case MinigameActionResultType.WAIT_STATE_ANIMATOR:
                StartRoutine(WaitState(World.Find(result.animatorObjectName)?.GetBelow<Animator>(), result.stateToWait));
                break;
        }
    }

    static SceneObject? Find(string name)
    {
        // A missing object is logged and returned as null, so callers skip their work and the
        // sequence can continue.
        var found = World.Find(name);
        if (found == null)
            Log.Info($"{name}   is not find in the scene");
        return found;
    }

    IEnumerator WaitingNextResult(float delay)
    {
        yield return Wait.Seconds(delay);
        PlayNextResultStep();
    }

    void LaunchBackgroundAnimation(MinigameActionResult result)
    {
        // Stays 0 when the node, its skeleton or the track is missing, and then there is no wait
        // below.
        var length = 0f;
        if (World.Find(result.animationNodeName) is { } node)
        {
            if (node.GetBelow<ISkeletonView>()?.Skeleton is { } figure)
            {
                var start = result.startAnimation;
                length = figure.Tracks.Set(start.animationName, start.animationLoop)?.Clip.length ?? 0;
                // Queued after the first clip, and dropped when another clip replaces that.
                if (result.endAnimation is { animationName.Length: > 0 } end)
                    figure.Tracks.Add(end.animationName, end.animationLoop);
            }
            else
                Log.Error($"LaunchBackgroundAnimation - Node {result.animationNodeName} has no {nameof(Skeleton)}");
        }
        // Only the first clip is waited for. With a first clip of 2 seconds and a queued one of 3,
        // the next step starts after 2 seconds.
        if (result.animationWaitEnd && length > 0)
            StartRoutine(WaitingNextResult(length));
        else
            PlayNextResultStep();
    }

    void LaunchTimeline(string name, bool needWait)
    {
        if (World.Find(name) is not { } found)
            Log.Error("Timeline object was not found");
        else if (found.GetBelow<Timeline>() is not { } timeline)
            Log.Error($"\"{name}\" has no timeline");
        else
        {
            // Subscribed before Play, so that a stop raised during that call is not missed.
            if (needWait)
                timeline.Stopped += OnTimelineStopped;
            timeline.Play();
            // From here the handler continues the sequence. Without a wait, or after an error, the
            // call at the end of the method does it.
            if (needWait)
                return;

            void OnTimelineStopped()
            {
                // The handler removes itself first, so a later stop of the same timeline cannot
                // advance the sequence again.
                timeline.Stopped -= OnTimelineStopped;
                PlayNextResultStep();
            }
        }
        PlayNextResultStep();
    }

    /// The effect stays loaded until the game ends, because another step may need it.
    IEnumerator LaunchFX(MinigameActionResult result)
    {
        // Waits only while a preload is under way. An effect that is neither loaded nor loading
        // goes on to the error below.
        while (result.effect is { isPreloaded: false, isPreloading: true })
            yield return null;
        if (World.Find(result.fxObjectPlacementName) is not { } placement)
            Log.Error($"There is no place \"{result.fxObjectPlacementName}\" for an effect");
        else if (result.effect?.loadedTemplate is not { } template)
            Log.Error($"The effect \"{result.effect?.templateRef}\" is missing");
        else
            placement.Add(template.Create());
        PlayNextResultStep();
    }

    void LaunchAnimatorTrigger(ResultAnimatorInfo key)
    {
        // Only the first request for a key starts a routine; further ones raise the count that
        // this routine works off. The sequence itself does not wait for the triggers.
        if (triggerIsNeeded.TryAdd(key, 1))
            StartRoutine(PlayTriggers(key));
        else
            triggerIsNeeded[key]++;
        PlayNextResultStep();
    }

    IEnumerator PlayTriggers(ResultAnimatorInfo key)
    {
        // With a count of 2 the trigger is set, the count falls to 1, the loop waits until the
        // animator has consumed the trigger, sets it again and ends at 0. Without a living
        // animator the body is skipped.
        for (
            var machine = Find(key.nameObject)?.GetBelow<Animator>();
            machine.IsAlive() && triggerIsNeeded[key] > 0;
            triggerIsNeeded[key]--
        )
        {
            while (machine.IsAlive() && machine.IsTriggerSet(key.nameTrigger))
                yield return null;
            machine.SetTrigger(key.nameTrigger);
        }
        // Once the key is gone, the next request starts a new routine instead of only raising a
        // count that nobody reads.
        triggerIsNeeded.Remove(key);
    }

    void LaunchColliderResult(MinigameActionResult result)
    {
        if (Find(result.colliderObjectName) is { } found)
        {
            if (found.GetBelow<Shape>() is { } shape)
                shape.Enabled = result.enableCollider;
            else
                Log.Info($"{result.colliderObjectName}   don't have collider2D");
        }
        PlayNextResultStep();
    }

    IEnumerator WaitState(Animator? machine, string state)
    {
        // A missing or destroyed animator ends the wait, so the sequence does not hang on it.
        while (machine.IsAlive() && !machine.State.IsName(state))
            yield return null;
        PlayNextResultStep();
    }
}
