namespace Tarnwick.Client;

/// Offers newer content to the player.
public static class ContentUpdates
{
    static bool CanInterrupt => UserInfo.Get().Guidance is { AreFirstStepsDone: true, IsLessonRunning: false };

    extension(DLCManager content)
    {
        /// There is newer content, and nothing leads the player at the moment.
        public bool HasPendingDLCRevisionUpdate() => content.IsOutdated && CanInterrupt;

        /// Informs the player that there is newer content, and restarts the game with it. While there is none, the server is asked for it
        /// from time to time.
        public void OfferUpdate()
        {
            if (content.HasPendingDLCRevisionUpdate())
                Screens.Tell("DLC_UPDATE_TITLE", "DLC_UPDATE_TEXT", User.instance.ClearLoadedAccountAndRedirectToSplashScreen);
            else if (CanInterrupt)
                NetworkHelper.instance.CheckAndUpdateCurrentEnvironment(false);
        }
    }
}
