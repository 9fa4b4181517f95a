/*
 * Plays a dialog line by line. LaunchSequence resets the state, LoadPortraits gathers the sprites
 * while a curtain may cover the screen, then Open and Begin start the first line. From there
 * OnFrame drives the text runner, and a tap or the elapsed time calls MoveToNextDialog until the
 * index passes the last element. No text advances while currentDialogElement or textRunner is
 * null, which is how loading and idle times are kept quiet. Clear leads back to idle, both before
 * a new sequence and at the end of one.
 */
using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Story;

/// DEFAULT follows the dialog's own settings; AUTO and SKIP go on without taps.
public enum DialogPlayMode
{
    DEFAULT,
    AUTO,
    SKIP,
}

public enum DialogStatus
{
    /// <summary>
    /// Sent with index -1 and total 0 when there is nothing to play.
    /// </summary>
    NO_LINE_STARTED,
    LINE_STARTED,
    /// <summary>
    /// MoveToNextDialog sends it when the index has passed the last line, not after each line.
    /// </summary>
    LINE_ENDED,
}

/// Called at each line and at the end. See <see cref="DialogRunner.AtEnd"/>.
public delegate void DialogRunnerCallback(int dialogElementIndex, int totalElement, DialogStatus status);

/// Plays a dialog with two portraits and a page for the text. A tap completes the line, the next tap goes on.
public sealed partial class DialogRunner : Component
{
    /// Seconds until the next line in <see cref="DialogPlayMode.AUTO"/>.
    const float autoPlayTimeToNextElement = 2;

    /// Seconds until the next line in <see cref="DialogPlayMode.SKIP"/>.
    const float skipPlayTimeToNextElement = 0.5f;
    /// <summary>
    /// Seconds in which a further tap is ignored, so that a double tap does not complete a line and
    /// leave it at once.
    /// </summary>
    const float minimalDelayBetweenClicks = 0.25f;

    readonly MenuSound nextDialogueSound = SoundAssets.Sound("page");
    readonly Dictionary<string, MenuSound> sounds = [];
    AddressableMassLoader<(DialogCharacter, DialogMood), Sprite>? charactersLoader;
    DialogElement? currentDialogElement;
    DialogTextRunner? textRunner;
    DialogPlayMode playMode;
    /// <summary>
    /// Stays set after CoverScreen has ended, until the dialog opens. Clear reads it to know that
    /// inputs are blocked and the curtain must go.
    /// </summary>
    Routine? waitFade;
    float elapsedTime;
    /// <summary>
    /// Negative until the first tap, which is therefore accepted at any time.
    /// </summary>
    double previousClickTime = -1;
    /// <summary>
    /// -1 before the first line, because MoveToNextDialog increments it before use. At the end it
    /// equals the number of lines.
    /// </summary>
    int currentIndex = -1;
    /// <summary>
    /// Groups of seven visible letters that Scratch has already dealt with in this line.
    /// </summary>
    int written;
    /// <summary>
    /// True from the launch until the portraits are loaded or the dialog is cleared.
    /// </summary>
    bool shouldRun;

    /// <summary>
    /// Read once at each launch, so a change does not affect a dialog already under way.
    /// </summary>
    public static DialogPlayMode DefaultPlayMode { get; set; }

    public event DialogRunnerCallback? onDialogProgress;

    public DialogSequence? dialogSequence { get; private set; }

    /// <summary>
    /// Also true while the portraits are still loading.
    /// </summary>
    public bool IsDialogRunning => dialogSequence != null;

    /// Calls <paramref name="then"/> once the dialog is over, also if there was nothing to play.
    public static DialogRunnerCallback AtEnd(Action then) =>
        (index, total, status) =>
        {
            // With three lines, LINE_STARTED comes with 0, 1 and 2, and the closing LINE_ENDED
            // with 3 of 3, which is the one that matches.
            if (status == DialogStatus.NO_LINE_STARTED || status == DialogStatus.LINE_ENDED && index == total)
                then();
        };

    public void LaunchSequence(DialogSequence? sequence, DialogRunnerCallback? callback)
    {
        // Drops a dialog still under way together with its callback, which then does not hear of
        // an end.
        Clear();
        (dialogSequence, onDialogProgress) = (sequence, callback);
        elapsedTime = 0;
        currentIndex = -1;
        playMode = DefaultPlayMode;
        if (sequence == null)
        {
            callback?.Invoke(currentIndex, 0, DialogStatus.NO_LINE_STARTED);
            return;
        }
        owner.Active = true;
        background.color = background.color.WithAlpha(0);
        callToActionSprite.Active = false;
        leftCharacterUI.Init(sequence.leftCharacter, DialogSide.LEFT);
        rightCharacterUI.Init(sequence.rightCharacter, DialogSide.RIGHT);
        dialogAccessoryUI.Init();
        ShowWhoTells(sequence.HasFaces);
        // SKIP overrides the text mode of the sequence. The runner is kept for all lines of the
        // dialog.
        textRunner = DialogTextRunner.For(
            playMode == DialogPlayMode.SKIP ? DialogTextMode.ALL_AT_ONCE : sequence.textMode,
            dialogText.text
        );
        // The page stays hidden until Begin, so that it is not seen empty during loading.
        dialogObject.Active = false;
        // Must precede LoadPortraits, whose completion handler opens the dialog only if this is
        // set.
        shouldRun = true;
        LoadPortraits(sequence);
    }

    /// Loads all portraits before the first line.
    void LoadPortraits(DialogSequence sequence)
    {
        // The local copy lets the handler below recognise its own loader after the field has been
        // replaced or set to null.
        var loader = charactersLoader = new();
        foreach (var element in sequence.dialogElements)
        {
            Load(element.side, element.speakingCharacterMood);
            Load(Other(element.side), element.nonSpeakingCharacterMood);
        }
        // Neutral portraits are the fallback of MoveToNextDialog when the sprite of a mood is
        // missing.
        Load(DialogSide.LEFT, DialogMood.NEUTRAL);
        Load(DialogSide.RIGHT, DialogMood.NEUTRAL);
        loader.SetOnComplete(() =>
        {
            // Another dialog may have started meanwhile.
            if (loader == charactersLoader && shouldRun)
                Open();
        });
        // Already false if the loader completed within SetOnComplete. The dialog is then open and
        // needs no curtain.
        if (shouldRun)
            waitFade = StartRoutine(CoverScreen());

        void Load(DialogSide side, DialogMood mood)
        {
            if (sequence.GetCharacter(side) is { } character)
                loader.LoadAsset((character, mood), character.GetSprite(mood));
        }
    }

    static DialogSide Other(DialogSide side) => side == DialogSide.LEFT ? DialogSide.RIGHT : DialogSide.LEFT;

    IEnumerator CoverScreen()
    {
        // Released again by OpenBehindCurtain or, if the dialog is dropped first, by Clear.
        PopupManager.BlockInputs(true);
        if (SceneFieldManager.instance.GetFadingTransition() is not { } curtain)
            yield break;
        // Lets a transition already under way finish before the curtain is used again.
        while (!curtain.IsInStandBy())
            yield return null;
        curtain.CoverScreen();
    }

    void Open()
    {
        shouldRun = false;
        if (waitFade == null)
        {
            Begin();
            return;
        }
        // CoverScreen may still be waiting, and would otherwise cover the screen after the dialog
        // has opened.
        StopRoutine(waitFade);
        waitFade = StartRoutine(OpenBehindCurtain());
    }

    IEnumerator OpenBehindCurtain()
    {
        SceneFieldManager.instance.LetTransitionEnd();
        // Waits at least one frame before reading the state of the curtain. Without a curtain the
        // comparison is null == false, which does not hold, so the wait ends there.
        do yield return null;
        while (SceneFieldManager.instance.fading?.IsInStandBy() == false);
        // Reset before Begin, whose callback may call Clear. Clear would otherwise stop this
        // routine and end the transition a second time.
        waitFade = null;
        PopupManager.BlockInputs(false);
        background.color = background.color.WithAlpha(1);
        Begin();
    }

    void Begin()
    {
        dialogObject.Active = true;
        Rise();
        MoveToNextDialog();
    }

    void MoveToNextDialog()
    {
        var total = dialogSequence!.Count;
        // Past the last element this gives null, which ends the dialog. An empty sequence ends on
        // the first call with index 0 of 0, which AtEnd accepts too.
        currentDialogElement = dialogSequence.dialogElements.ElementAtOrDefault(++currentIndex);
        if (currentDialogElement is not { } element)
        {
            // The callback may start another dialog.
            var callback = onDialogProgress;
            // Sets onDialogProgress to null, hence the copy above, but leaves currentIndex for the
            // call below.
            Clear();
            callback?.Invoke(currentIndex, total, DialogStatus.LINE_ENDED);
            return;
        }
        elapsedTime = 0;
        Balance(element.GetLocaWords());
        textRunner!.SetText(element.GetLocaWords(), dialogSequence.nextDelayTime);
        dialogAccessoryUI.UpdateAccessory(element.accessory);
        Show(element.side, element.speakingCharacterMood, true);
        Show(Other(element.side), element.nonSpeakingCharacterMood, false);
        textRunner.Next();
        Speak(dialogSequence.GetCharacter(element.side));
        onDialogProgress?.Invoke(currentIndex, total, DialogStatus.LINE_STARTED);

        void Show(DialogSide side, DialogMood mood, bool speaks)
        {
            var widget = side == DialogSide.LEFT ? leftCharacterUI : rightCharacterUI;
            if (widget.Char is { } character)
                widget.UpdateCharacter(
                    charactersLoader!.GetAsset((character, mood)) ?? charactersLoader.GetAsset((character, DialogMood.NEUTRAL)),
                    speaks
                );
        }
    }

    /// Each character has sounds of its own.
    void Speak(DialogCharacter? character)
    {
        // Each line counts its letters from zero again, even if the character has no voice.
        written = 0;
        if (character is { voice.Length: > 0 })
            Play("talk-" + character.voice);
    }

    /// Plays the sound of writing every few letters.
    void Scratch()
    {
        const int letters = 7;
        // With 13 letters visible the quotient is still 1, as it was at 7, so nothing plays; at 14
        // it becomes 2 and a sound follows. int.MaxValue means that the whole text is visible.
        if (dialogText.text.visibleCharacters is var seen && seen / letters == written || seen == int.MaxValue)
            return;
        written = seen / letters;
        Play("letter");
    }

    void Play(string sound)
    {
        // Number of variants of each sound. They are cached under their full name, such as
        // "letter-3", and looked up only on first use.
        const int ways = 4;
        var name = $"{sound}-{Dice.Any.Below(ways) + 1}";
        if (!sounds.TryGetValue(name, out var found))
            sounds[name] = found = SoundAssets.Sound(name);
        SoundManager.instance.PlayMenuSound(found);
    }

    protected override void OnFrame()
    {
        if (currentDialogElement is not { } element || textRunner is not { } text)
            return;
        // Keys take the same path as taps. The text does not advance in this frame, as the tap may
        // have changed the line.
        if (Input.WasPressed(Key.Enter) || Input.WasPressed(Key.Space))
        {
            OnTap();
            return;
        }
        // Time is added first, then Next shows the pieces that are due, and Scratch reads the
        // visible count that Next has set.
        text.DoUpdate(Clock.Step);
        if (text.HasNext())
        {
            text.Next();
            Scratch();
            return;
        }
        // Only DEFAULT waits for a tap here; AUTO and SKIP also pass over manual lines.
        if (element.runMode == DialogRunMode.MANUAL && playMode == DialogPlayMode.DEFAULT)
        {
            callToActionSprite.Active = true;
            return;
        }
        // Reached only once HasNext is false, so the reading time starts after the text is
        // complete.
        elapsedTime += Clock.Step;
        if (elapsedTime >= TimeOf(element))
            MoveToNextDialog();
    }

    /// <summary>
    /// The mode sets an upper limit, and replaces a display time of about zero. In AUTO, 5 seconds
    /// become 2, 1 stays 1 and 0 becomes 2; in DEFAULT the element's own time holds, and 0 goes on
    /// at once.
    /// </summary>
    float TimeOf(DialogElement element)
    {
        var most = playMode switch
        {
            DialogPlayMode.SKIP => skipPlayTimeToNextElement,
            DialogPlayMode.AUTO => autoPlayTimeToNextElement,
            _ => float.PositiveInfinity,
        };
        return playMode != DialogPlayMode.DEFAULT && element.displayTime < 0.001f ? most : Math.Min(element.displayTime, most);
    }

    public void OnTap()
    {
        // Unscaled time keeps the limit independent of the speed of the game.
        if (Clock.UnscaledNow - previousClickTime < minimalDelayBetweenClicks && previousClickTime >= 0)
            return;
        previousClickTime = Clock.UnscaledNow;
        if (currentDialogElement == null || textRunner is not { } text)
            return;
        // HasNext stays true for one delay after the text is complete, and a tap in that time does
        // not yet go on.
        if (text.HasNext())
        {
            text.DisplayFull();
            return;
        }
        callToActionSprite.Active = false;
        if (nextDialogueSound.clip != null)
            SoundManager.instance.PlayMenuSound(nextDialogueSound);
        else
            Log.Warning($"Next dialogue sound is not set on {owner.name}");
        MoveToNextDialog();
    }

    /// Ends the dialog without calling its callback.
    public void Clear()
    {
        // The dialog is dropped before it has opened, so what CoverScreen did is undone here.
        if (waitFade != null)
        {
            StopRoutine(waitFade);
            waitFade = null;
            PopupManager.BlockInputs(false);
            SceneFieldManager.instance.LetTransitionEnd();
        }
        shouldRun = false;
        leftCharacterUI.Clear();
        rightCharacterUI.Clear();
        dialogText.SetText("");
        textRunner = null;
        dialogSequence = null;
        currentDialogElement = null;
        onDialogProgress = null;
        charactersLoader?.ReleaseAll();
        charactersLoader = null;
        owner.Active = false;
    }

    /// <summary>
    /// Frees the sprites of a dialog that is destroyed before Clear was called.
    /// </summary>
    protected override void OnDestroy() => charactersLoader?.ReleaseAll();
}
