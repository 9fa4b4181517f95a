using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.UI;

public enum AnimatedTransition
{
    NEW_UNIT_TRANSITION,
    SCENE_TRANSITION,
    LOADING_TRANSITION,

    /// Only blocks presses: the old screen is seen until the new one takes its place.
    RENEWAL,
}

/// The look of one kind of transition.
public sealed class AnimatedTransitionConfig
{
    public float maxAlpha = 1;

    /// In seconds. 0 to disappear at once.
    public float fadeOutDuration = 0.26f;

    /// Called when the animated curtain has closed, and when it begins to open.
    public Action? onIdleStart;
    public Action? onIdleEnd;

    /// An animated curtain that replaces the plain colour.
    public LoadedSkeleton? curtain;

    /// Beside the curtain, which is narrower than very wide windows.
    public Color cloth;

    internal bool HasCurtain => curtain is { IsThere: true };
    internal bool IsSeen => maxAlpha > 0;

    public static AnimatedTransitionConfig Create(string figure, Color cloth)
    {
        var curtain = LoadedSkeleton.Create(figure, Skin.Middle(0, 0));
        curtain.owner.Active = false;
        return new() { curtain = curtain, cloth = cloth };
    }
}

/// Covers the screen while screens and scenes change. Meanwhile nothing can be pressed.
public sealed class FadingTransition : Component
{
    public enum State
    {
        STAND_BY,
        FADE_IN,
        FADE_OUT,
        STAY,
    }

    /// The plain curtain.
    public required Image image;

    /// Blocks all presses until the curtain opens.
    public required Image shield;

    /// Above everything, except for the header when only the menu changes.
    public required Canvas layer;

    /// A text for long waits.
    public SceneObject? textObject;
    const float fadeInDuration = 0.2f;
    const float stayDuration = 0.05f;
    const float curtainClose = 0.34f;
    const float curtainOpen = 0.4f;
    public AnimatedTransitionConfig[] animatedConfigs = [];
    readonly AnimatedTransitionConfig defaultAnimation = new();

    public Color Color { get; set; } = Color.Black;

    AnimatedTransitionConfig? selected;
    float elapsedTime;
    float alpha;
    State state;
    bool canFadeOut;
    bool showText;
    bool isHeard;

    /// The sound for the next opening. Empty for the usual one.
    public string arrivalSound = "";

    /// Called for each change except for the start of a transition.
    public event Action<State>? callback;

    public bool IsFadingIn() => state == State.FADE_IN;

    public bool IsFadingOut() => state == State.FADE_OUT;

    public bool IsInStandBy() => state == State.STAND_BY;

    public bool IsInStay() => state == State.STAY;

    AnimatedTransitionConfig Look => selected ?? defaultAnimation;

    /// Allows the curtain to open.
    public void FadeOut() => canFadeOut = true;

    public void SetTransitionAnimation(AnimatedTransition transition, MenuSound? menuSound)
    {
        if (state != State.STAND_BY)
            return;
        selected = animatedConfigs.ElementAtOrDefault((int)transition);
        isHeard = menuSound != null;
        SoundManager.instance.PlayMenuSound(menuSound);
    }

    /// Closes the animated curtain before something appears on the same screen.
    public void CoverScreen()
    {
        SetTransitionAnimation(AnimatedTransition.LOADING_TRANSITION, null);
        Transition(false, false);
    }

    /// Closes the curtain. With <paramref name="autoFadeOut"/> it opens again by itself.
    public void Transition(bool autoFadeOut, bool showText)
    {
        (canFadeOut, this.showText) = (autoFadeOut, showText);
        if (state is State.FADE_IN or State.STAY && Look.IsSeen)
            return;
        if (state != State.STAND_BY)
        {
            NullCheck.SetActive(Look.curtain, false);
            selected = null;
        }
        if (!isHeard && state == State.STAND_BY && Look.IsSeen)
            SoundAssets.Play("curtain-close");
        state = State.FADE_IN;
        elapsedTime = 0;
        alpha = 0;
        owner.Active = true;
        image.owner.Active = true;
        shield.raycastTarget = true;
        (layer.sortingLayer, layer.sortingOrder) =
            selected == null && MenuManager.instance is { ShowsPopup: false }
                ? (SortingLayer.AboveDefault, -1)
                : (SortingLayer.AboveAll, 9);
        if (Look.HasCurtain)
        {
            Look.curtain!.owner.Active = true;
            // Scaled up in high windows.
            Look.curtain.owner.localScale = new(Math.Max(1, owner.rect!.Size.Y / 1140));
            Look.curtain.Play("close", then: () => Look.curtain?.Play("closed", true));
        }
        Show();
    }

    protected override void OnFrame()
    {
        if (state == State.STAND_BY)
            return;
        // A long frame must not skip the whole animation.
        elapsedTime += Clock.UnscaledStep > 0.5f ? 1 / 30f : Clock.UnscaledStep;
        switch (state)
        {
            case State.FADE_IN:
                // Loading may block a frame, so the closed curtain must be drawn first.
                if (alpha >= Look.maxAlpha)
                {
                    textObject?.Active = showText;
                    if (Look.HasCurtain)
                        Look.onIdleStart?.Invoke();
                    Change(State.STAY);
                    break;
                }
                alpha = Look.HasCurtain
                    ? elapsedTime < curtainClose
                        ? 0
                        : Look.maxAlpha
                    : Look.maxAlpha * Math.Min(1, elapsedTime / Math.Max(0.001f, fadeInDuration));
                break;
            case State.STAY:
                if (textObject is { Active: false } && elapsedTime >= 0.5f && Look.IsSeen)
                    textObject.Active = true;
                if (elapsedTime < stayDuration || !canFadeOut)
                    break;
                textObject?.Active = false;
                // Behind an animated curtain nothing can be pressed until it is open.
                shield.raycastTarget = Look.HasCurtain;
                if (Look.HasCurtain)
                {
                    Look.curtain!.Play("open");
                    Look.onIdleEnd?.Invoke();
                }
                Change(State.FADE_OUT);
                Button.BeginAnew();
                PlayRise();
                break;
            case State.FADE_OUT:
                alpha =
                    Look.fadeOutDuration == 0 || Look.HasCurtain ? 0 : Look.maxAlpha * Math.Max(0, 1 - elapsedTime / Look.fadeOutDuration);
                if (alpha > 0 || Look.HasCurtain && elapsedTime < curtainOpen)
                    break;
                NullCheck.SetActive(Look.curtain, false);
                shield.raycastTarget = false;
                selected = null;
                Show();
                owner.Active = false;
                Change(State.STAND_BY);
                return;
        }
        Show();
    }

    /// Plays the sound of the new screen, or else of the curtain.
    void PlayRise()
    {
        if (arrivalSound.Length > 0)
            SoundAssets.Play(arrivalSound);
        else if (!isHeard && Look.IsSeen && Navigation.CurrentMenu?.GreetsItself != true)
            SoundAssets.Play("curtain-open");
        (arrivalSound, isHeard) = ("", false);
    }

    void Change(State to)
    {
        (state, elapsedTime) = (to, 0);
        Picture.IsCovered = to == State.STAY && Look.IsSeen;
        callback?.Invoke(to);
    }

    void Show() => image.color = (Look.HasCurtain ? Look.cloth : Color).WithAlpha(alpha);
}
