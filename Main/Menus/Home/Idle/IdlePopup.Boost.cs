using Tarnwick.Engine;
using Tarnwick.Main.Network;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Home;

/// An advert doubles what the towers make, for some hours. It can be watched again when not too much of that time is left.
public sealed partial class IdlePopup
{
    const float withBoost = 710;
    const float withoutBoost = 500;

    SceneObject window = null!;
    SceneObject boostPart = null!;
    SceneObject adsButton = null!;
    Label boostTimerText = null!;
    Label adsButtonText = null!;
    ProgressBar boostSlider = null!;
    bool boost;
    bool boostAvailable = true;

    /// The boost is for players who have come some way.
    public void SetHideBattle(int battleId)
    {
        if (battleId == -1 || UserInfo.Get().BattleHistoryManager.IsBattleCompleted(battleId))
            return;
        boostPart.SetActive(false);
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
            Tell("IDLE_BOOST_FULL_ERROR");
        else if (GameDataManager.Current is { } catalogue)
            AdsManager.instance!.Show(catalogue.IdleAdsTrackingName, catalogue.IdleAdsPlacementId, null, AdFinished);
    }

    /// One that could not be shown is no fault of the player and counts as seen.
    void AdFinished(AdsShowCompletionState state)
    {
        if (!this.IsAlive())
            return;
        if (state == AdsShowCompletionState.SKIPPED)
        {
            Tell("ADS_ERROR_SKIPPED");
            return;
        }
        IdleModeNetworkHelper.ActivateBoost(result =>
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
                Tell("ADS_ERROR_REWARDED");
            if (this.IsAlive())
                RefreshBoost();
        });
    }

    /// The popup can be used again once this has been read.
    void Tell(string text) =>
        GenericErrorPopup.ShowError("ADS_ERROR_TITLE", text, true, _ => canClickToClose = true)?.SetCanClickToClose(false);

    void AddBoostPart()
    {
        Label promise = Skin.Words(
            TextProvider.GetText("IDLE_BOOST_TEXT", GameConstants.idleAdsBoostDurationInHours.ToString()),
            36,
            align: HorizontalAlignment.Left,
            wrap: false,
            smallest: 22
        );
        boostTimerText = Skin.Words("", 28);
        var bar = Skin.Bar("violet", Skin.At(126, 94, 500, 44), out boostSlider);
        bar.Add(Skin.Text(boostTimerText, RectTransform.Fill()));
        adsButton = Skin.Button(
            "IDLE_ADS_BUTTON",
            Tone.Blue,
            AdsButton,
            Skin.At(674, 26, 300, 116),
            out adsButtonText,
            44,
            "menus/WatchAd"
        );
        boostPart = new("Boost", Skin.At(48, 468, 1004, 172), new Piece("panel-dusk"))
        {
            Skin.Art("sign-speed-2", Skin.At(26, 42, 84, 84)),
            Skin.Text(promise, Skin.At(126, 30, 530, 50)),
            bar,
            adsButton,
        };
        window.Add(boostPart);
    }
}
