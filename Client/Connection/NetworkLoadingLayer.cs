using Tarnwick.Engine;

namespace Tarnwick.Client;

/// Covers the screen while a call or a screen requests it. It becomes visible after half a second, so short calls do not flicker.
public sealed class NetworkLoadingLayer : Component
{
    bool serverLoadingZQ;
    bool serverLoadingLocal;
    Routine? showing;

    public void ActivateZQ()
    {
        serverLoadingZQ = true;
        owner.Active = true;
    }

    public void DesactivateZQ() => serverLoadingZQ = false;

    public void ActivateLocal(bool instant)
    {
        serverLoadingLocal = true;
        owner.Active = true;
        if (instant)
            ShowChildren(true);
    }

    public void DesactivateLocal() => serverLoadingLocal = false;

    public bool IsActivatedLocal() => serverLoadingLocal;

    public bool IsActive() => owner.ActiveInHierarchy;

    protected override void OnEnable()
    {
        StopRoutine(showing);
        showing = StartRoutine(EnableChildAfter(0.5f));
    }

    System.Collections.IEnumerator EnableChildAfter(float seconds)
    {
        // Also while a battle is paused.
        yield return Wait.RealSeconds(seconds);
        if (IsActive())
            ShowChildren(true);
    }

    protected override void OnFrame()
    {
        if (!serverLoadingZQ && !serverLoadingLocal)
            owner.Active = false;
    }

    protected override void OnDisable()
    {
        StopRoutine(showing);
        ShowChildren(false);
    }

    void ShowChildren(bool show)
    {
        foreach (var child in owner.Children)
            child.Active = show;
    }
}
