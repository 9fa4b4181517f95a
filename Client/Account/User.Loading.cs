using System.Collections;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

public sealed partial class User
{
    /// Gives an account to the managers of the player's state, and then announces that it is loaded. All at once would delay a frame of the
    /// title, so it takes several. The loading layer stays until the end.
    IEnumerator Distribute(Account account, bool isNew)
    {
        distributed = account;
        foreach (var pause in DistributeInParts(account, isNew))
        {
            yield return pause;
            // The session has ended in the meantime.
            if (loadedAccount != account)
                yield break;
        }
        distributed = null;
        Network.DisplayLoadingOverlay(false);
        Tell(true);
    }

    IEnumerable DistributeInParts(Account account, bool isNew)
    {
        UserInfo.Init(account.stats.createTime, account.auth.UID, account.player.level);
        foreach (var pause in UserInfo.LoadInParts(account))
            yield return pause;
        BeginSession(account.player);
        yield return null;
        if (isNew)
            yield break;
        UserInfo.GuildManager.Refresh();
        yield return null;
    }

    void BeginSession(AccountPlayer player)
    {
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
        UserInfo.Guidance.Lessons.Update(player.tutorialState);
        UserGeneratedContentHelper.Init();
        ShopManager.instance.LoadIAPData();
        SegmentHelper.UploadSegments();
        Inbox.Init();
        SessionBegan?.Invoke();
    }
}
