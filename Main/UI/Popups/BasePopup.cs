using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.UI;

/// A window above the menu.
public abstract class BasePopup : NavigationLayer
{
    /// The audio filter while it is open. Empty for none.
    public string audioFilterName = "Popup";

    /// The header stays visible above it.
    public bool isUnderHeader;
    public GenericButtonSfxEnum genericSoundOnAppear = GenericButtonSfxEnum.PopupOpening;
    public MenuSound appearSound = new();
    public bool canClickToClose = true;
    protected bool isClosing;
    Action? onCloseCallback;
    Action? onPostCloseCallback;
    bool closeStarted;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        FilterMusic(this);
        var sounds = SoundManager.instance;
        if (genericSoundOnAppear != GenericButtonSfxEnum.None)
            sounds.PlayGenericButtonSound(genericSoundOnAppear);
        else
            sounds.PlayMenuSound(appearSound);
    }

    internal static void FilterMusic(BasePopup? popup)
    {
        if (popup != null)
            SoundManager.instance.SetPopupMusicSnapshot(popup.audioFilterName);
        else
            SoundManager.instance.RestoreCurrentMusicSnapshot();
    }

    /// Called when the popup is in the history.
    public virtual void SecondInit() { }

    /// After a lost answer: shows the present state, or returns false to be closed.
    public virtual bool ShowAnew() => false;

    public virtual bool CanClickToClose() => canClickToClose && !isClosing;

    public virtual void SetCanClickToClose(bool canclick) => canClickToClose = canclick;

    /// Shows the header above this popup, or below it.
    protected void SetUnderHeader(bool isUnder)
    {
        isUnderHeader = isUnder;
        MenuManager.instance!.UpdateHeaderOrder(isUnder);
    }

    public void AddOnCloseCallback(Action action) => onCloseCallback += action;

    public void AddOnPostCloseCallback(Action action) => onPostCloseCallback += action;

    public virtual void OnReturnButton()
    {
        if (CanClickToClose())
            Close();
    }

    /// The back key, or a press beside the window. Only the cross throws away what the player has written.
    public virtual void GoBack()
    {
        if (!owner.GetAllBelow<InputField>().Any(f => f is { selectsAll: false, IsWritten: true }))
            Dismiss();
    }

    /// Called when the player closes it by the cross, the back key or a press beside the window.
    public virtual void Dismiss()
    {
        OnReturnButton();
        if (closeStarted)
            SoundAssets.Play("popup-close");
    }

    public virtual void Close()
    {
        if (!this.IsAlive() || closeStarted)
            return;
        closeStarted = true;
        onCloseCallback?.Invoke();
        isClosing = true;
        FilterMusic(null);
        Focus.LeaveForGood(owner);
        owner.Destroy();
        Navigation.NavigationPopBack(data);
        onPostCloseCallback?.Invoke();
    }
}
