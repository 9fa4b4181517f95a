using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Network;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// A full-screen screen. One is current; it owns the bar at the top, and the back key leaves it.
public abstract class BaseMenu : NavigationLayer
{
    public List<HeaderParam> headers = [];

    /// Stays unseen until the curtain rises.
    public bool disableDuringLoading = true;
    public MusicConfigAssetReference? musicConfigAsset;

    /// Each time it is shown it looks whether newer content waits.
    public bool allowDLCUpdateCheck;
    public bool canBack = true;

    /// Heard once the curtain rises over the menu that somebody has just opened, not when it is come back to.
    public string arrivalSound = "";

    /// It is heard each time that the curtain rises over it.
    public virtual bool GreetsItself => false;
    protected Header? headerInstance;

    /// Whether its doors to other screens may be used now.
    public virtual bool CanInteract => true;
    public virtual bool IsReadyForDisplay => !Pieces.AreComing;
    public virtual bool AreActionsLocked => false;

    public override void TryForceDelete()
    {
        SceneFieldManager.instance!.CurrentMenu = MenuManager.instance!.PopMenu();
        SceneFieldManager.instance.ForceRemoveNavigationData();
    }

    protected override void OnEnable()
    {
        if (allowDLCUpdateCheck)
            DLCManager.instance?.HasPendingDLCRevisionUpdate();
    }

    public virtual void InitHeader()
    {
        headerInstance = Header.instance;
        Refresh();
        SoundManager.instance?.PlayMusic(musicConfigAsset);
    }

    /// Fills the bar with what this menu wants there.
    public void Refresh()
    {
        if (!headerInstance.IsAlive())
            return;
        headerInstance.Clear();
        AddHeaderComponents([.. headers]);
        headerInstance.owner.SetActive(headers.Count > 0);
    }

    public virtual void AddHeaderComponents(HeaderParam[] headerParams)
    {
        foreach (var param in headerParams)
            AddHeaderComponent(param);
        headerInstance?.Show();
    }

    public virtual void AddHeaderComponent(HeaderParam headerParam) => headerInstance?.AddComponent(headerParam);

    public T? GetHeaderComponent<T>()
        where T : HeaderComponent => headerInstance?.FindActiveHeaderComponent<T>();

    public virtual void Back()
    {
        if (canBack)
            SceneFieldManager.instance!.NavigationGoBack();
    }

    public virtual void OnReturnButton() => Back();

    public virtual void BeforeDestroyed() { }

    /// Whether gains may fly into the bar now.
    public virtual bool ShouldIncrementCurrency(ScreenType currentScreen, bool isPopup) => false;

    public virtual void OnHeaderShopButton() { }
}
