using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Changes scenes behind a curtain, and receives the back key.
public sealed partial class SceneFieldManager : Manager<SceneFieldManager>
{
    public FadingTransition? fading;
    readonly SceneField splashScene = new("Start");
    readonly SceneField menuScene = new("Menu");
    readonly SceneField downloadingScene = new("Downloading");

    /// Called after each change of scene.
    public event Action? sceneLoadedCallback;

    /// Called before the old scene is unloaded. It may take several frames to release what it uses.
    public event Func<IEnumerator>? sceneWilleChangeCallback;

    /// What the back key does in a battle or a minigame when no popup is open.
    public Action? SceneReturn { get; set; }

    /// Returns true while the scene must not be left, for example during a lesson.
    public event Func<bool>? BlocksReturn;

    public SceneType CurrentSceneType
    {
        get;
        set
        {
            field = value;
            CrashReportManager.AddKey("scene", value.ToString());
        }
    }

    protected override void OnCreate()
    {
        fading?.owner.Active = false;
        if (fading != null)
            fading.callback += CleanUp;
        base.OnCreate();
        if (instance == this)
            IsSceneLoading = false;
        Navigation.BeginAnew();
        Navigation.AddHistory(new(SceneType.SPLASH, ScreenType.NOTHING));
    }

    bool IsReturnBlocked =>
        UserInfo.Get().Guidance.AreFirstStepsLeading
        || PopupManager.IsDialogRunning
        || BlocksReturn?.GetInvocationList().Any(b => ((Func<bool>)b)()) == true;

    public void OnReturnButton()
    {
        if (fading.IsAlive() && !fading.IsInStandBy())
            return;
        if (CurrentSceneType == SceneType.DLC)
            PopupManager.GoBack();
        if (IsReturnBlocked)
            return;
        if (CurrentSceneType is not (SceneType.BATTLE or SceneType.MINIGAME))
            MenuManager.instance?.OnReturnButton();
        else if (!PopupManager.GoBack())
            SceneReturn?.Invoke();
    }

    /// The transition, by default in black.
    public FadingTransition? GetFadingTransition(Color? color = null)
    {
        if (!fading.IsAlive())
            return null;
        fading.owner.Active = true;
        fading.Color = color ?? Color.Black;
        return fading;
    }

    public void FadeOut() => GetFadingTransition()?.FadeOut();

    public bool IsFadingInOrActive => fading.IsAlive() && !fading.IsFadingOut() && !fading.IsInStandBy();

    /// Allows the transition to end.
    public void LetTransitionEnd()
    {
        if (IsFadingInOrActive)
            FadeOut();
    }

    public static bool IsMenuWaitingToBeReadyAndActionUnlocked() =>
        IsSceneLoading || Navigation.CurrentMenu is not { IsReadyForDisplay: true, AreActionsLocked: false };
}
