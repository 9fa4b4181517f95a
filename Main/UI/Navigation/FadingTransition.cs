using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.UI;

public enum AnimatedTransition
{
    NEW_UNIT_TRANSITION,
    SCENE_TRANSITION,
    LOADING_TRANSITION,
}

/// The look of one kind of curtain.
public sealed class AnimatedTransitionConfig
{
    public float maxAlpha = 1;
    public float fadeOutDuration = 0.26f;

    /// Closes and opens in the place of the plain cloth.
    public LoadedSkeleton? curtain;

    internal bool HasCurtain => curtain is { IsThere: true };

    /// Something that moves over the curtain while it is down.
    public SceneObject? ornament;
}

/// The curtain behind which screens and scenes change. While it is down nothing can be pressed.
public sealed class FadingTransition : Component
{
    public enum State
    {
        STAND_BY,
        FADE_IN,
        FADE_OUT,
        STAY,
    }

    /// The cloth, and what stops all presses while it is down.
    public required Image image,
        shield;

    /// Lies over everything. Between two menus the bar at the top stays in sight above it.
    public required Canvas layer;

    /// A line that is shown when the wait grows long.
    public SceneObject? textObject;
    public float fadeInDuration = 0.2f;
    public float stayDuration = 0.05f;
    public float curtainClose = 0.34f;
    public float curtainOpen = 0.4f;
    public AnimatedTransitionConfig[] animatedConfigs = [];
    public AnimatedTransitionConfig defaultAnimation = new();

    AnimatedTransitionConfig? selected;
    Color color = Color.Black;
    float elapsedTime;
    float alpha;
    State state;
    bool canFadeOut;
    bool showText;
    bool isHeard;

    /// What is heard in the place of the cloth when it rises next.
    public string arrivalSound = "";

    /// Told each change but the beginning.
    public event Action<State>? callback;

    public bool IsFadingIn() => state == State.FADE_IN;

    public bool IsFadingOut() => state == State.FADE_OUT;

    public bool IsInStandBy() => state == State.STAND_BY;

    public bool IsInStay() => state == State.STAY;

    AnimatedTransitionConfig Look => selected ?? defaultAnimation;

    public void SetColor(Color value) => color = value;

    /// Lets the curtain rise once it may.
    public void FadeOut() => canFadeOut = true;

    public void SetTransitionAnimation(AnimatedTransition transition, MenuSound? menuSound)
    {
        if (state != State.STAND_BY)
            return;
        selected = animatedConfigs.ElementAtOrDefault((int)transition);
        isHeard = menuSound != null;
        SoundManager.instance?.PlayMenuSound(menuSound);
    }

    /// Lowers the curtain; one that is down stays down. With <paramref name="autoFadeOut"/> it rises by itself.
    public void Transition(bool autoFadeOut, bool showText)
    {
        (canFadeOut, this.showText) = (autoFadeOut, showText);
        if (state is State.FADE_IN or State.STAY)
            return;
        if (state == State.FADE_OUT)
        {
            NullCheck.SetActive(Look.curtain, false);
            selected = null;
        }
        if (!isHeard && state == State.STAND_BY)
            SoundAssets.Play("curtain-close");
        state = State.FADE_IN;
        elapsedTime = 0;
        alpha = 0;
        owner.SetActive(true);
        image.owner.SetActive(true);
        shield.raycastTarget = true;
        (layer.sortingLayer, layer.sortingOrder) =
            selected == null && MenuManager.instance is { IsPopupActive: false }
                ? (SortingLayer.AboveDefault, -1)
                : (SortingLayer.AboveAll, 9);
        if (Look.HasCurtain)
        {
            Look.curtain!.owner.SetActive(true);
            // Made for the usual height; a squarer window is taller.
            Look.curtain.owner.localScale = new(Math.Max(1, owner.rect!.Size.Y / 1140));
            Look.curtain.Play("close", then: () => Look.curtain?.Play("closed", true));
        }
        Show();
    }

    protected override void OnFrame()
    {
        if (state == State.STAND_BY)
            return;
        // A frame that took long must not swallow the whole movement.
        elapsedTime += Clock.UnscaledStep > 0.1f ? 1 / 30f : Clock.UnscaledStep;
        switch (state)
        {
            case State.FADE_IN:
                // What comes behind the curtain may hold up a frame. It waits for the one in which the closed curtain is seen.
                if (alpha >= Look.maxAlpha)
                {
                    textObject?.SetActive(showText);
                    Look.ornament?.SetActive(true);
                    Change(State.STAY);
                    break;
                }
                // Behind a curtain the cloth only comes once it has closed, for windows that are wider than it.
                alpha = Look.HasCurtain
                    ? elapsedTime < curtainClose
                        ? 0
                        : Look.maxAlpha
                    : Look.maxAlpha * Math.Min(1, elapsedTime / Math.Max(0.001f, fadeInDuration));
                break;
            case State.STAY:
                if (textObject is { ActiveSelf: false } && elapsedTime >= 0.5f)
                    textObject.SetActive(true);
                if (elapsedTime < stayDuration || !canFadeOut)
                    break;
                textObject?.SetActive(false);
                Look.ornament?.SetActive(false);
                shield.raycastTarget = false;
                if (Look.HasCurtain)
                    Look.curtain!.Play("open");
                Change(State.FADE_OUT);
                PlayRise();
                break;
            case State.FADE_OUT:
                alpha =
                    Look.fadeOutDuration == 0 || Look.HasCurtain ? 0 : Look.maxAlpha * Math.Max(0, 1 - elapsedTime / Look.fadeOutDuration);
                if (alpha > 0 || Look.HasCurtain && elapsedTime < curtainOpen)
                    break;
                NullCheck.SetActive(Look.curtain, false);
                selected = null;
                Show();
                owner.SetActive(false);
                Change(State.STAND_BY);
                return;
        }
        Show();
    }

    /// Home, a castle or a mirror greets who comes; a curtain with a sound of its own has been heard.
    void PlayRise()
    {
        if (arrivalSound.Length > 0)
            SoundAssets.Play(arrivalSound);
        else if (!isHeard && MenuManager.instance?.CurrentMenu?.GreetsItself != true)
            SoundAssets.Play("curtain-open");
        (arrivalSound, isHeard) = ("", false);
    }

    void Change(State to)
    {
        (state, elapsedTime) = (to, 0);
        Picture.IsCovered = to == State.STAY;
        callback?.Invoke(to);
    }

    void Show() => image.color = color.WithAlpha(alpha);
}
