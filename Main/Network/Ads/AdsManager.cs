using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Network;

public enum AdsShowCompletionState
{
    SKIPPED,
    COMPLETED,
    UNKNOWN,
}

/// Shows an advert and tells whether it was seen to its end; whoever asked grants the reward. Nobody buys adverts here, so a hero takes the stage for as long as one would run.
public sealed partial class AdsManager : Singleton<AdsManager>
{
    /// How long the card stays.
    public float seconds = 5;

    SceneObject? card;
    Routine? opening;

    public bool IsAdPlaying { get; private set; }

    /// The <paramref name="condition"/> may ask somebody first, and says with its answer whether the advert runs.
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
            TrackingManager.TrackInteraction("WATCH_AD", UiActionType.OPEN, SceneFieldManager.instance?.GetStringNavigation() ?? "");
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
        // Whoever opens a place where adverts run has asked for one long before.
        if (!IsAdsReady(placementId) && !IsAdsLoading(placementId))
            Load(placementId);
        var latest = Clock.UnscaledNow + PreloadWaitTimer;
        var waits = false;
        while (IsAdsLoading(placementId) && Clock.UnscaledNow < latest)
        {
            if (!waits)
                NetworkHelper.instance?.DisplayLoadingOverlay(true);
            waits = true;
            yield return null;
        }
        if (waits)
            NetworkHelper.instance?.DisplayLoadingOverlay(false);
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

    /// Shows an advert that somebody gives something for. One that could not be shown is no fault of the player and counts as seen;
    /// who has <paramref name="left"/> it reads that nothing came of it.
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

    /// Takes the card away without telling anybody.
    public void Reset()
    {
        StopRoutine(opening);
        card?.Destroy();
        card = null;
        opening = null;
        IsAdPlaying = false;
    }
}
