using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.UI;

/// Reveals reward cells one after the other, faster and faster.
public sealed class UIRewardAnimationController : Component
{
    public float maxDelayBetweenAppears = 1;
    public float minDelayBetweenAppears = 0.1f;

    /// The number of cells after which the delay is shortest.
    public int nbItemsBeforeMinDelay = 5;

    /// The delay between cells over this number. 1 is the longest.
    public Curve appearSpeedCurve = new((0, 0.22f), (1, 0));

    public event Action? callbackEnd;
    public event Action? callbackReward;

    readonly List<UIReward> rewardList = [];
    MenuSound? playAppear;
    int currentElement;
    float delayBeforeNextAppear;

    bool animRunning;

    /// Seconds since the rewards began to appear.
    float shown = Button.NoticeSeconds;

    /// Seconds since all of them are there.
    float complete = Button.NoticeSeconds;

    /// Whether the player can have noticed the rewards.
    public bool IsNoticed => shown >= Button.NoticeSeconds;

    /// Whether the player can have seen all rewards.
    public bool IsSeen => complete >= Button.NoticeSeconds;

    public void ClearRewardList() => rewardList.Clear();

    public void AddReward(UIReward? reward)
    {
        if (reward != null)
            rewardList.Add(reward);
    }

    public void SetOnAnimationCompletedCallback(Action? callback) => callbackEnd = callback;

    public void SetOnAnimationRewardAppearCallback(Action? callback) => callbackReward = callback;

    public void StartAnim(MenuSound? menuSound = null)
    {
        if (rewardList.Count == 0)
            return;
        foreach (var reward in rewardList)
            NullCheck.SetActive(reward, false);
        playAppear = menuSound;
        animRunning = true;
        shown = complete = 0;
        currentElement = 0;
        // Several rewards play a rising scale; a single one has a sound for its rarity.
        if (menuSound != null && rewardList is [IToolTipHandler only])
            playAppear = SoundAssets.Sound($"reward-{only.Rarity}".ToLowerInvariant(), 0);
        delayBeforeNextAppear = ComputeTimeBeforNextAppear();
    }

    public float ComputeTimeBeforNextAppear() =>
        currentElement >= nbItemsBeforeMinDelay
            ? minDelayBetweenAppears
            : minDelayBetweenAppears
                + (maxDelayBetweenAppears - minDelayBetweenAppears)
                    * Math.Clamp(appearSpeedCurve.At((float)currentElement / nbItemsBeforeMinDelay), 0, 1);

    protected override void OnFrame()
    {
        // The first frames load the pictures. They are long, and nobody has seen anything in them.
        var step = Math.Min(Clock.UnscaledStep, 0.05f);
        shown += step;
        if (!animRunning)
        {
            complete += step;
            return;
        }
        delayBeforeNextAppear -= Clock.Step;
        if (delayBeforeNextAppear > 0)
            return;
        NullCheck.SetActive(rewardList[currentElement++], true);
        callbackReward?.Invoke();
        PlaySound();
        if (currentElement < rewardList.Count)
            delayBeforeNextAppear = ComputeTimeBeforNextAppear();
        else
        {
            animRunning = false;
            callbackEnd?.Invoke();
        }
    }

    /// Shows everything at once, without calling the callback.
    public void SkipAnim()
    {
        if (!animRunning)
            return;
        foreach (var reward in rewardList)
        {
            NullCheck.SetActive(reward, true);
            callbackReward?.Invoke();
        }
        PlaySound();
        animRunning = false;
    }

    void PlaySound()
    {
        if (playAppear?.clip != null)
            SoundManager.instance.PlayMenuSound(playAppear);
        if (playAppear is BattleAudio { next: { } next })
            playAppear = next;
    }
}
