/*
 * Hands a freshly loaded account on to the user record, the shop, the tutorial and tracking, then
 * starts the parts that do not depend on it.
 */
using Tarnwick.Main.Network;
using Tarnwick.Main.Onboarding;

namespace Tarnwick.Main.Player;

public sealed partial class User
{
    /// Distributes the loaded account to the managers of the player's state.
    public void UpdateFromServer()
    {
        LoginLog("UpdateFromServer called");
        Network.DisplayLoadingOverlay(false);
        if (loadedAccount is { player: var player } account)
        {
            // The user record is set up and filled first, ahead of the tutorial and shop steps
            // below.
            UserInfo.Init(account.stats.createTime, account.auth.UID, player.level);
            UserInfo.Load(account);
            UserInfo.UpdateShop(player.shopManager.shopUnlockRecordList);
            // An empty provider counts as a guest and gives "login guest"; an unknown one gives
            // "login " with nothing after it.
            TrackingManager.LoginEvent(
                "login "
                    + UserHelper.GetSessionProvider() switch
                    {
                        "" or FederatedProvider.Guest => "guest",
                        FederatedProvider.Google => "google",
                        FederatedProvider.Apple => "apple",
                        FederatedProvider.Facebook => "facebook",
                        _ => "",
                    }
            );
            UserHelper.FinishFtue(player.hasCompletedTheFTUE);
            TutorialManager.instance?.UpdateFromServer(player.tutorialState);
            UserGeneratedContentHelper.Init();
            ShopManager.instance?.LoadIAPData();
            // The home screen has priority.
            if (player.hasCompletedTheFTUE)
                DelayReal(GameManager.PreloadAds, 5);
        }
        // Segments and inbox are also handled when no account is loaded.
        SegmentHelper.UploadSegments();
        Inbox.Init();
    }
}
