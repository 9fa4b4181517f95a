/*
 * Takes a new player through one step at a time. Begin marks the step as started and runs the
 * Navigate routine, which opens the scene and menu that the step names. A flag then hands over to
 * OnAfterAnimation, which calls OnNavigationCompleted, where the runners for the terms and for
 * home do their work and call End. Init has to come before each Begin, because End drops the
 * step's data before it tells FtueManager.
 */
using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Onboarding;

public enum FtueStepState
{
    IN_QUEUE,
    STARTED,
    FINISHED,
}

/// Plays one kind of step: brings the player to where it happens, does its work, and reports back.
public abstract class FtueStepRunner : Component
{
    protected FtueStepData? stepData;
    bool fireNavigationCompleted;

    public FtueStepState State { get; private set; }

    protected override void OnStart() => FtueManager.instance!.AddRunner(this);

    public virtual void Init(FtueStepData data) => stepData = data;

    public abstract bool CanHandleStepType(FtueStepDataType type);

    public virtual void OnFTUEBreak() { }

    public virtual bool Begin()
    {
        // Before Init, and again after End, there is no data: the call is refused and State stays
        // as it was.
        if (stepData == null)
            return false;
        State = FtueStepState.STARTED;
        // The parameter carries the id of a unit in intData. A player who owns it skips the step
        // without any navigation, and the result is still true because the step has been dealt
        // with.
        if (stepData.GetMultichoiceData("BypassConditionUnitOwned") is { } owned && UserInfo.Get().UnitManager.HasUnit(owned.intData))
        {
            End();
            return true;
        }
        StartRoutine(Navigate(stepData.navigationData));
        return true;
    }

    IEnumerator Navigate(FtueNavigationData target)
    {
        var scenes = SceneFieldManager.instance!;
        // NOTHING, or the scene that is already open, needs no change. Only MENU and SPLASH are
        // opened from here.
        if (target.sceneType != SceneType.NOTHING && scenes.CurrentNavigationData?.sceneType != target.sceneType)
        {
            if (target.sceneType == SceneType.MENU)
                scenes.OpenMenuScene();
            else if (target.sceneType == SceneType.SPLASH)
                scenes.OpenSplashScene();
            while (SceneFieldManager.IsSceneLoading)
                yield return null;
        }
        // A screen type without a prefab is passed over, so the step goes on from the present
        // menu.
        if (
            target.menuType != ScreenType.NOTHING
            && scenes.CurrentNavigationData?.screenType != target.menuType
            && MenuLoader.GetMenuPrefab(target.menuType) != null
        )
        {
            MenuLoader.BasicMenuOpen(target.menuType);
            while (SceneFieldManager.IsMenuWaitingToBeReadyAndActionUnlocked())
                yield return null;
        }
        while (SceneFieldManager.IsSceneLoading)
            yield return null;
        fireNavigationCompleted = true;
    }

    protected override void OnAfterAnimation()
    {
        // Navigate only raises the flag, and the work starts from this callback. The flag is
        // lowered before the call, so one navigation leads to one completion.
        if (!fireNavigationCompleted)
            return;
        fireNavigationCompleted = false;
        OnNavigationCompleted();
    }

    /// The player is there: the step has begun.
    protected virtual void OnNavigationCompleted() => FtueManager.instance!.SaveStartedStep();

    protected void End()
    {
        // State and data are settled before the manager hears of the end, so a step begun from
        // within OnStepEnded would not be overwritten here.
        State = FtueStepState.FINISHED;
        stepData = null;
        FtueManager.instance!.OnStepEnded();
    }
}

/// The terms: they must be accepted before anything is stored about the player.
public sealed class PopupTermStepRunner : FtueStepRunner
{
    public override bool CanHandleStepType(FtueStepDataType type) => type == FtueStepDataType.POPUP;

    protected override void OnNavigationCompleted()
    {
        base.OnNavigationCompleted();
        StartRoutine(Ask());
    }

    IEnumerator Ask()
    {
        // Another popup has to close first. A missing MenuManager counts as no popup.
        while (MenuManager.instance?.IsPopupActive == true)
            yield return null;
        // A stored value of 1 or a non-empty session provider ends the step without asking.
        if (UserHelper.GetFTUEValidateTerms() == 1 || UserHelper.GetSessionProvider().Length > 0)
        {
            End();
            yield break;
        }
        PopupManager.OpenPopup<TermsPopup>(new(SceneFieldManager.instance!.CurrentSceneType, ScreenType.TERM_POPUP), null, popup =>
            ((TermsPopup)popup).AddLeaveListener(End)
        );
    }
}

/// A step without content of its own: the account has to be there, and it is.
public sealed class HomeStepRunner : FtueStepRunner
{
    public override bool CanHandleStepType(FtueStepDataType type) => type == FtueStepDataType.HOME;

    protected override void OnNavigationCompleted()
    {
        base.OnNavigationCompleted();
        End();
    }
}
