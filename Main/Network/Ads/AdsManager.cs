using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Network;

public enum AdsShowCompletionState
{
    SKIPPED,
    COMPLETED,
    UNKNOWN,
}

/// Shows an advert and tells whether it was seen to its end; whoever asked grants the reward. Nobody buys adverts here, so a card says just that, for as long as one would run.
public sealed class AdsManager : Singleton<AdsManager>
{
    /// How long the card stays.
    public float seconds = 5;

    SceneObject? card;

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
            card = AdCard.Create(seconds, outcome =>
            {
                Reset();
                finished(outcome);
                TrackingManager.TrackAdView(trackingName, placementId, outcome);
                if (outcome == AdsShowCompletionState.COMPLETED)
                    TrackingManager.TrackEngineAdWatched();
            });
            owner.Add(card);
        }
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
        card?.Destroy();
        (card, IsAdPlaying) = (null, false);
    }
}

/// The place of an advert, with the time that is left.
sealed class AdCard : Component
{
    public required float seconds;
    public required ProgressBar bar;
    public required Action<AdsShowCompletionState> finished;
    float passed;

    protected override void OnFrame()
    {
        passed += Clock.UnscaledStep;
        bar.Value = Math.Min(1, passed / seconds);
        if (passed >= seconds)
            finished(AdsShowCompletionState.COMPLETED);
    }

    public static SceneObject Create(float seconds, Action<AdsShowCompletionState> finished)
    {
        var track = Skin.Bar("violet", Skin.Middle(460, 40, 0, 96), out var bar);
        return new(
            "Advert",
            new Canvas { sortingLayer = SortingLayer.AboveAll, sortingOrder = 15 },
            new AdCard
            {
                seconds = seconds,
                bar = bar,
                finished = finished,
            }
        )
        {
            new SceneObject("Dark", RectTransform.Fill(), new Image { color = Skin.Night }),
            new SceneObject("Backdrop", RectTransform.Fill(), new Piece("backdrop")),
            // An empty stage, which is what is for sale.
            Skin.Framed(Skin.Middle(830, 700, 0, -76), Skin.Art("theatre", RectTransform.Fill())),
            Skin.Text(Skin.Words("", 50, smallest: 30), Skin.Middle(480, 120, 0, -196), "ADS_CARD_TITLE"),
            Skin.Text(Skin.Sentence("", 32, Skin.Cream, smallest: 22), Skin.Middle(450, 190, 0, -40), "ADS_CARD_TEXT"),
            track,
            Skin.Button("ADS_CARD_LEAVE", Tone.Rose, () => finished(AdsShowCompletionState.SKIPPED), Skin.Middle(340, 104, 0, 370), 42),
        };
    }
}
