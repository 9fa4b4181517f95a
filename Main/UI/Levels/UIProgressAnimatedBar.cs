/*
 * Animates progress across one or more levels, filling the bar from each level's floor towards its
 * goal. RefreshAnimated stores the lists and draws the first level, then AnimateCurrentState plays
 * a sequence of tween, Advance and pause, and starts the next one while levels remain. Both lists
 * are read at currentIndex, so goals must not be empty and needs an entry for each floor. The
 * fields start, baseLevel and currentIndex move along with the animation and describe the level
 * shown now, not the values first passed in.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.UI;

/// A bar that can fill several times, once for each level gained.
public sealed class UIProgressAnimatedBar : UIProgressBar
{
    /// Seconds to fill a whole level.
    const float timeToComplete = 1;

    /// Seconds between two levels.
    const float waitTimeAfterCompletion = 0.3f;
    public Label? levelText;

    /// Its text takes the level, the name of what is counted, and the number of levels.
    public UiStrip? levelText2;
    public MenuSound? progressSound;
    public MenuSound? nextLevelSound;

    IReadOnlyList<long> floors = [];
    IReadOnlyList<long> goals = [];
    long start;
    long finalValue;
    int currentIndex;
    int baseLevel;
    int missionTotal;
    string locaInput = "";
    Motion? seq;

    public void RefreshAnimated(
        IReadOnlyList<long> floors,
        long start,
        long finalValue,
        IReadOnlyList<long> goals,
        int baseLevel,
        string locaInput = "",
        int missionTotal = 0
    )
    {
        (this.locaInput, this.missionTotal) = (locaInput, missionTotal);
        fill.owner.Active = true;
        // The old sequence has to end first, or its steps would go on with the new lists and
        // index.
        seq?.Kill();
        this.floors = floors;
        this.goals = goals;
        this.start = start;
        this.finalValue = Math.Min(finalValue, goals[^1]);
        this.baseLevel = baseLevel;
        currentIndex = 0;
        // With one level and nothing to gain, the capped value is shown at once: start 120 and
        // final 120 with a goal of 100 both become 100, and no sequence is made.
        if (start >= this.finalValue && floors.Count == 1)
            this.start = this.finalValue;
        ChangeLevel();
        if (this.start < this.finalValue || floors.Count > 1)
            AnimateCurrentState();
    }

    public void ChangeLevel()
    {
        // True after the last level, and also before the first RefreshAnimated, when floors is
        // empty.
        if (currentIndex >= floors.Count)
            return;
        if (levelText != null)
            levelText.text = baseLevel.ToString();
        levelText2?.Init(baseLevel.ToString(), locaInput, missionTotal.ToString());
        Show(start);
    }

    void Show(long value)
    {
        fill.Value = Share(value, floors[currentIndex], goals[currentIndex]);
        Set(value, goals[currentIndex]);
    }

    void AnimateCurrentState()
    {
        var end = currentIndex == floors.Count - 1 ? finalValue : goals[currentIndex];
        // Time follows the part of the bar to be filled. Floors 0 and 100, goals 100 and 300,
        // start 50 and final 200 give 0.5 seconds from 50 to 100, then 0.5 from 100 to 200. Max
        // prevents a negative time if the end lies below start.
        var seconds =
            timeToComplete
            * Math.Max(0, Share(end, floors[currentIndex], goals[currentIndex]) - Share(start, floors[currentIndex], goals[currentIndex]));
        Play(progressSound);
        seq = new Sequence(this)
        {
            new Tween(this, 0, 1, seconds, share => Show(start + (long)(share * (end - start)))),
            () => Advance(),
            waitTimeAfterCompletion,
            () =>
            {
                // Cleared first, because AnimateCurrentState puts the next sequence here. After
                // the last level it stays null, and there is nothing left to pause.
                seq = null;
                if (currentIndex < floors.Count)
                    AnimateCurrentState();
            },
        };
    }

    void Advance()
    {
        // After the last level the index equals the count, which ends the chain. The bar stays at
        // its final value, and the level is not raised even if the goal was reached.
        if (++currentIndex >= floors.Count)
            return;
        (start, baseLevel) = (floors[currentIndex], baseLevel + 1);
        Play(nextLevelSound);
        ChangeLevel();
        if (levelText?.owner is { } number)
            _ = new Tween(this, 1.5f, 1, 0.3f, size => number.localScale = new(size)) { ease = Ease.OutBack };
    }

    static void Play(MenuSound? sound)
    {
        if (sound?.clip != null)
            SoundManager.instance.PlayMenuSound(sound);
    }

    protected override void OnEnable()
    {
        if (seq != null)
            seq.paused = false;
    }

    /// <summary>
    /// A hidden bar holds its sequence where it is, and OnEnable lets it go on from there.
    /// </summary>
    protected override void OnDisable()
    {
        if (seq != null)
            seq.paused = true;
    }

    public static SceneObject Create(RectTransform rect, out UIProgressAnimatedBar progress, bool badge = true)
    {
        var (words, fill, made) = Build(rect, "honey");
        // Without a badge levelText stays null, and ChangeLevel and Advance leave the number out.
        var level = badge ? Skin.Words("", 30) : null;
        made.Add(
            progress = new()
            {
                text = words,
                fill = fill,
                color = Skin.Cream,
                levelText = level,
                progressSound = SoundAssets.Sound("gauge-fill"),
                nextLevelSound = SoundAssets.Sound("gauge-full"),
            }
        );
        if (level != null)
            made.Add(
                new SceneObject(
                    "Level",
                    RectTransform.At(Anchor.MiddleLeft, -30, 0, 64, 56),
                    new Piece("badge-level") { raycastTarget = false }
                )
                {
                    new SceneObject("Number", RectTransform.Fill(0, 0, 0, 4), level),
                }
            );
        return made;
    }
}
