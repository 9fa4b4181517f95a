using System.Collections;
using Tarnwick.Client;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Shop;

/// Settles purchases that were paid but not delivered, for example because the game was closed.
public sealed class PendingIAPInterruptionManager : ScreenInterruption<PendingIAPInterruptionManager>
{
    /// After a run the next try follows on another screen.
    bool preventLoopWaiting;
    bool disableOnFirstBack;
    ScreenType lastMenu;

    static ShopManager Shop => ShopManager.instance;

    protected override void OnStart() => this.Listen(OnNotification, Notification.Type.MENU_LOADED);

    /// Called when a receipt arrives without a purchase in progress.
    public static void Announce() => NotificationManager.Post(new ScreenInterruptionNotification(ScreenInterruptionType.PENDING_IAP), true);

    /// Skips the screen that appears next, once.
    public void DisableOnFirstBack() => disableOnFirstBack = true;

    /// The player has read that a payment is not accepted.
    public void LeaveShop()
    {
        if (Navigation.CurrentNavigationData?.screenType != ScreenType.SHOP)
            return;
        DisableOnFirstBack();
        MenuManager.instance?.OnReturnButton();
    }

    public override bool IsWaiting
    {
        get
        {
            if (!disableOnFirstBack)
                return !preventLoopWaiting && Shop.IapListener?.HasWaitingReceipts() == true;
            return disableOnFirstBack = false;
        }
    }

    public override void Reset()
    {
        // The remaining receipts belong to the account that was left.
        StopRoutines();
        if (IsRunning)
            NetworkHelper.instance.DisplayLoadingOverlay(false);
        IsRunning = false;
        preventLoopWaiting = false;
        disableOnFirstBack = false;
    }

    void OnNotification(Notification notification)
    {
        if (Navigation.ActivePopup == null && notification is MenuLoadedNotification loaded && loaded.screenType != lastMenu)
            preventLoopWaiting = false;
    }

    public override void Run()
    {
        lastMenu = Navigation.CurrentNavigationData?.screenType ?? ScreenType.NOTHING;
        IsRunning = true;
        NetworkHelper.instance.DisplayLoadingOverlay(true, true);
        StartRoutine(ValidateWaitingReceiptsRoutine());
    }

    IEnumerator ValidateWaitingReceiptsRoutine()
    {
        Shop.ClearValidatePopups();
        foreach (var receipt in Shop.IapListener?.WaitingReceipts.AsEnumerable().Reverse().ToList() ?? [])
        {
            Shop.ProcessPurchase(receipt, false);
            while (Shop.ValidationPending)
                yield return null;
        }
        NetworkHelper.instance.DisplayLoadingOverlay(false);
        if (Shop.PositiveIapValidate)
            GenericErrorPopup
                .ShowError("IAP_REWARD_NOTIFICATION_TITLE", "POPUP_PURCHASE_PENDING_VALIDATION_MESSAGE", true, _ =>
                    StartRoutine(ShowValidatePopups())
                )
                ?.SetCanClickToClose(false);
        else
            StartRoutine(ShowValidatePopups());
    }

    /// Shows all rewards, one after the other, but only one error.
    IEnumerator ShowValidatePopups()
    {
        var hasShownError = false;
        foreach (var outcome in Shop.GetValidatePopups().ToList())
        {
            if (outcome.rewardsData != null)
                Screens.Current.ShowRewards(outcome.rewardsData, ReceivableSourceEnum.SHOP);
            else if (!hasShownError)
                hasShownError = GenericErrorPopup.ShowError("IAP_ERROR_TITLE", outcome.GetPopupErrorMessage(), true, null) != null;
            while (Navigation.ActivePopup != null)
                yield return null;
        }
        Shop.ClearValidatePopups();
        (IsRunning, preventLoopWaiting) = (false, true);
    }
}
