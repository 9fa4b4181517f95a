using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Shows an advert and reports whether it was watched to the end; the caller gives the reward. The game has no real adverts, so a hero
/// performs for the length of one.
public sealed partial class AdsManager : Manager<AdsManager>
{
    /// The length of an advert.
    const float seconds = 5;

    SceneObject? card;
    Routine? opening;

    public bool IsAdPlaying { get; private set; }

    /// The <paramref name="condition"/> is checked first, possibly with a call to the server. The advert is only shown if it answers true.
    public void Show(string trackingName, string placementId, Action<Action<bool>>? condition, Action<AdsShowCompletionState> finished)
    {
        if (IsAdPlaying)
            return;
        IsAdPlaying = true;
        if (condition == null)
            Play(true);
        else
            condition(Play);

        void Play(bool isAllowed)
        {
            if (!isAllowed)
            {
                IsAdPlaying = false;
                return;
            }
            TrackingManager.ClickAdsEvent(placementId);
            TrackingManager.TrackInteraction("WATCH_AD", UiActionType.OPEN, Navigation.GetStringNavigation());
            opening = StartRoutine(PlayAdWhenReady(placementId, outcome =>
                {
                    finished(outcome);
                    TrackingManager.TrackAdView(trackingName, placementId, outcome);
                    if (outcome == AdsShowCompletionState.COMPLETED)
                        TrackingManager.TrackEngineAdWatched();
                }));
        }
    }

    IEnumerator PlayAdWhenReady(string placementId, Action<AdsShowCompletionState> finished)
    {
        // Screens with adverts have requested them when they were opened.
        if (!IsAdsReady(placementId) && !IsAdsLoading(placementId))
            Load(placementId);
        var latest = Clock.UnscaledNow + PreloadWaitTimer;
        var waits = false;
        while (IsAdsLoading(placementId) && Clock.UnscaledNow < latest)
        {
            if (!waits)
                NetworkHelper.instance.DisplayLoadingOverlay(true);
            waits = true;
            yield return null;
        }
        if (waits)
            NetworkHelper.instance.DisplayLoadingOverlay(false);
        if (!IsAdsReady(placementId))
        {
            IsAdPlaying = false;
            finished(AdsShowCompletionState.UNKNOWN);
            yield break;
        }
        card = AdCard.Create(loadedAds[placementId].hero, seconds, outcome =>
        {
            Reset();
            finished(outcome);
            Refill(placementId);
        });
        owner.Add(card);
    }

    /// Shows an advert for a reward. An advert that could not be shown counts as watched. If the player has closed it early, a message is
    /// shown and <paramref name="left"/> is called.
    public void Watch(string trackingName, string placementId, Action seen, Action left) => Show(trackingName, placementId, null, state =>
        {
            if (state == AdsShowCompletionState.SKIPPED)
            {
                left();
                GenericErrorPopup.ShowError("ADS_ERROR_TITLE", "ADS_ERROR_SKIPPED", true, null);
                return;
            }
            if (state == AdsShowCompletionState.UNKNOWN)
            {
                Log.Warning("The ad did not finish due to an error.");
                PopupManager.NotifyUserLoca("NO_AD_ERROR");
            }
            seen();
        });

    /// Removes the advert without a result.
    public void Reset()
    {
        StopRoutine(opening);
        card?.Destroy();
        card = null;
        opening = null;
        IsAdPlaying = false;
    }
}
