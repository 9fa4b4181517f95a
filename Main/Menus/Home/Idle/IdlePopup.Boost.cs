using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Home;

/// Watching an advert doubles the idle rewards for some hours. It can be watched again before that time has run out.
public sealed partial class IdlePopup
{
    /// The colour of doubled rates, that of the boost's bar.
    static readonly Color boosted = Color.Hex("#7B3FC4");

    bool boost;
    bool boostAvailable = true;

    /// Hides the boost until this battle has been won.
    public void SetHideBattle(int battleId)
    {
        if (battleId == -1 || UserInfo.Get().BattleHistoryManager.IsBattleCompleted(battleId))
            return;
        boostPart.Active = false;
        window.rect!.sizeDelta = new(window.rect.sizeDelta.X, withoutBoost);
    }

    void RefreshBoost()
    {
        var (left, untilUsable) = Idle.GetTimers();
        if (boost != left > 0)
        {
            boost = left > 0;
            InitRateDisplay();
        }
        boostTimerText.text = boost ? TimeSyncManager.GetTimeString(left, true)! : TextProvider.GetText("IDLE_NO_BOOST");
        boostSlider.Value = Math.Clamp(left / (float)(GameConstants.maxIdleBoostDuration * TimeUnit.HOUR_IN_MS), 0, 1);
        var isAvailable = untilUsable < 1;
        adsButtonText.text = isAvailable ? TextProvider.GetText("IDLE_ADS_BUTTON") : TimeSyncManager.GetTimeString(untilUsable, true)!;
        if (boostAvailable == isAvailable)
            return;
        boostAvailable = isAvailable;
        Skin.Dress(adsButton.Get<Button>()!, adsButton.Get<Piece>()!, isAvailable ? Tone.Blue : Tone.Off);
    }

    public void AdsButton()
    {
        if (!canClickToClose)
            return;
        canClickToClose = false;
        if (!boostAvailable)
            GenericErrorPopup
                .ShowError("ADS_ERROR_TITLE", "IDLE_BOOST_FULL_ERROR", true, null)
                ?.AddOnCloseCallback(() => canClickToClose = true);
        else if (GameDataManager.Current is { } catalogue)
            AdsManager.instance.Show(catalogue.IdleAdsTrackingName, catalogue.IdleAdsPlacementId, null, AdFinished);
    }

    /// An advert that could not be shown counts as watched.
    void AdFinished(AdsShowCompletionState state)
    {
        if (!this.IsAlive())
            return;
        if (state == AdsShowCompletionState.SKIPPED)
        {
            Tell("ADS_ERROR_SKIPPED");
            return;
        }
        Calls.ActivateBoost.Send(new(), result =>
        {
            if (result.Succeeded(out CollectIdleRewardsResponse? answer))
            {
                if (state == AdsShowCompletionState.UNKNOWN)
                    Notify("NO_AD_ERROR");
                if (answer.idleManager != null)
                    UserInfo.Get().SetIdleManager(answer.idleManager);
                canClickToClose = true;
            }
            else if (this.IsAlive())
                Tell(result.isAccountRead ? NetworkResult.AnswerLost : "ADS_ERROR_REWARDED");
            if (this.IsAlive())
                RefreshBoost();
        });
    }

    /// The popup can be used again when the message has been closed.
    void Tell(string text) =>
        GenericErrorPopup.ShowError("ADS_ERROR_TITLE", text, true, _ => canClickToClose = true)?.SetCanClickToClose(false);
}
