/*
 * Runs the chest bar of a mission list: it lays out the chests, moves the bar when points arrive
 * and opens what is ready. CreateChests resets the bar for a list and has to come before
 * UpdateGauge, which does nothing while the maximum is zero. UpdateGauge starts a tween that
 * changes the filled share, and OnFrame turns locked chests ready once that share reaches them. A
 * press goes through Collect to the network request, and Succeded plays the opening and then shows
 * the rewards.
 */
using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using static Tarnwick.Main.Menus.Missions.ChestButton;

namespace Tarnwick.Main.Menus.Missions;

/// The progress bar of a mission list with its chests. Points fill the bar, and the chests that it has passed can be opened.
public sealed class ChestsContainer : Component
{
    /// The usable part of the bar, whose ends are round.
    const float begin = 0.06f;
    const float end = 0.95f;

    /// Share of the bar per second.
    const float gaugeFillSpeed = 0.1f;

    readonly MenuMissions menu;

    readonly SceneObject chestHolder = new("Chests", RectTransform.Fill(0, 0, -90, 30));
    readonly ProgressBar gaugeForeground = Skin.Bar(
        "honey",
        new()
        {
            anchorMin = new(0, 0),
            anchorMax = new(1, 0),
            pivot = new(0.5f, 0),
            offsetMin = new(116, 12),
            offsetMax = new(-24, 50),
        }
    );
    readonly Label chestAmountText = Skin.Words("", 36, wrap: false, align: HorizontalAlignment.Left);
    readonly LoadedImage chestIcon = LoadedImage.Create(RectTransform.At(Anchor.MiddleLeft, -44, 0, 88, 88));

    /// Where the points of collected missions fly to.
    readonly ParticleForceFieldProvider destination = new();
    readonly MenuSound gaugefillSound = SoundAssets.Sound("gauge-fill");
    readonly MenuSound chestUnlockSound = SoundAssets.Sound("chest-ready");

    /// <summary>
    /// Grows when a list needs more chests and is reused for the next; surplus chests are hidden,
    /// not removed.
    /// </summary>
    readonly List<ChestButton> chestList = [];
    readonly Collecting collecting;
    /// <summary>
    /// Points of the last step, which stand for the full bar. It is 0 while the list has no active
    /// chests, and Share then returns 0 instead of dividing.
    /// </summary>
    int selectedChestMaxValue;
    long shownChestAmount;
    /// <summary>
    /// The share that is filled now, from 0 to 1, before Along fits it to the usable part. OnFrame
    /// compares the chests with this value, not with that of the bar.
    /// </summary>
    float filled;
    Motion? gaugeTween;
    bool lastGaugeMovingFrame;

    public ChestsContainer(MenuMissions menu, RectTransform rect)
    {
        this.menu = menu;
        collecting = new(this);
        chestIcon.owner.Add(destination);
        new SceneObject("Chests", rect)
        {
            Skin.Framed(
                RectTransform.Fill(),
                new SceneObject(
                    "Evening",
                    RectTransform.Fill(),
                    new Piece("errand-evening") { raycastTarget = false },
                    new AspectFitter { aspectMode = AspectMode.EnvelopeParent, aspectRatio = 6 }
                )
            ),
            gaugeForeground.owner.With(
                chestHolder,
                chestIcon.owner,
                new SceneObject("Points", RectTransform.At(Anchor.MiddleLeft, 54, 1, 120, 44), chestAmountText)
            ),
        }.Add(this);
    }

    /// <summary>
    /// Turns a share of the points into a place on the bar: 0 gives 0.06, 0.5 gives 0.505 and 1
    /// gives 0.95. Bar and chests both use it, so the fill ends at the chest it has reached.
    /// </summary>
    static float Along(float share) => begin + (end - begin) * share;

    float Share(long value) => selectedChestMaxValue > 0 ? Math.Clamp(value / (float)selectedChestMaxValue, 0, 1) : 0;

    public void CreateChests(MissionListData list, bool active)
    {
        ParticleMenuCreator.HideAllParticles();
        gaugeTween?.Kill();
        (gaugeTween, lastGaugeMovingFrame) = (null, false);
        // Ends a collection whose animation still runs, so that a popup still due opens now and
        // busy is cleared before the chests are set up anew.
        collecting.Back(null);
        var chests = list.chestData;
        var amount = active ? chests.chestItem!.GetQuantity() : 0;
        selectedChestMaxValue = active ? chests.chestSteps[^1].currencyValueNeeded : 0;
        (shownChestAmount, chestAmountText.text) = (amount, TextProvider.BigNumbers(amount));
        SetGauge(Share(amount));
        chestIcon.LoadIcon(chests.chestItem?.iconRef);
        if (chests.chestItem is { } item)
            destination.SetDataId(item);
        // The new list may have fewer chests than the one before, so the loop below shows only
        // what it uses.
        foreach (var chest in chestList)
            chest.SetState(ChestVisualState.Hidden);
        if (!active)
            return;
        foreach (var (i, step) in chests.chestSteps.Index())
        {
            if (i == chestList.Count)
                Add();
            var chest = chestList[i];
            // The claim is checked before the points: a claimed chest stays Opened although the
            // amount still reaches its value.
            chest.Init(
                step,
                UserInfo.Get().MissionsStatusManager.IsChestClaimed(list.internalId, i) ? ChestVisualState.Opened
                    : amount >= step.currencyValueNeeded ? ChestVisualState.Ready
                    : ChestVisualState.Locked,
                i,
                chests.chestItem,
                () => Collect(list, chest)
            );
            chest.owner.rect!.anchorMin = chest.owner.rect.anchorMax = new(Along(Share(step.currencyValueNeeded)), 0.5f);
        }
    }

    void Add()
    {
        var chest = new ChestButton(0.52f);
        chestHolder.Add(chest.owner);
        chestList.Add(chest);
    }

    void SetGauge(float share) => gaugeForeground.Value = Along(filled = share);

    public void UpdateGauge(long currentValue)
    {
        if (currentValue == shownChestAmount || selectedChestMaxValue <= 0)
            return;
        gaugeTween?.Kill();
        (shownChestAmount, chestAmountText.text) = (currentValue, TextProvider.BigNumbers(currentValue));
        SoundManager.instance.PlayMenuSound(gaugefillSound);
        var target = Share(currentValue);
        // Starts from the current fill, so after a tween was cut short the bar goes on without a
        // jump. From 0.2 to 0.5 it takes 0.3 / 0.1 = 3 seconds.
        gaugeTween = new Tween(this, filled, target, Math.Abs(target - filled) / gaugeFillSpeed, SetGauge)
        {
            completed = () => (gaugeTween, lastGaugeMovingFrame) = (null, true),
        };
    }

    /// Makes chests ready as the bar passes them. One more check follows after the bar has stopped.
    protected override void OnFrame()
    {
        if (gaugeTween == null && !lastGaugeMovingFrame)
            return;
        lastGaugeMovingFrame = false;
        foreach (var chest in chestList)
            if (chest.State == ChestVisualState.Locked && Share(chest.GetCurrencyValueNeeded()) <= filled)
            {
                chest.SetState(ChestVisualState.Ready);
                // Keys that rest after the last mission go on here.
                Focus.BeginSoon();
                SoundManager.instance.PlayMenuSound(chestUnlockSound);
                _ = new Tween(chest, 1, 1.15f, 0.2f, size => chest.owner.localScale = new(size))
                {
                    ease = Ease.OutBack,
                    completed = () => chest.owner.localScale = new(1),
                };
            }
    }

    /// True when <paramref name="onEndBlock"/> will be called after the rewards were shown.
    public bool Back(Action? onEndBlock) => collecting.Back(onEndBlock);

    public void Collect(MissionListData list, ChestButton clicked)
    {
        if (collecting.busy)
            return;
        // Set before the request goes out, so that a second press meanwhile returns above.
        // ShowPopup clears it at the end.
        collecting.busy = true;
        MissionNetworkHelper.CollectChest(collecting, list, clicked, chestList, Succeded);
    }

    void Succeded(CollectInfos<ChestButton, ChestCollectRequest> infos, BaseLootResponse answer)
    {
        // Stored before the animation, so that an early exit still finds the rewards to show. The
        // next two calls also come first and do not depend on the animation reaching its end.
        collecting.popupData = new(ScreenType.SHOP_RESULT_POPUP, answer.loots, ReceivableSourceEnum.MISSION_CHEST);
        infos.request.SetClaimed();
        UserInfo.Get().TakeLoots(answer, boundingText: true);
        collecting.onEndCollect = onEndBlock =>
        {
            // Read first, because ShowPopup empties popupData and HasPopup would then be false.
            var hasPopup = collecting.HasPopup;
            collecting.ShowPopup(onEndBlock);
            return hasPopup;
        };
        collecting.Animate(Open(), () =>
        {
            foreach (var chest in infos.collectable)
                chest.SetState(ChestVisualState.Opened);
            menu.Display(false, false, 1, null);
            collecting.ShowPopup();
        });

        IEnumerator Open()
        {
            SoundAssets.Play("chest-open");
            // Max walks the chests once, and that walk is what starts each opening. The wait lasts
            // as long as the longest clip: 1.2 for clips of 0.8 and 1.2, and 0 when there is no
            // chest.
            yield return Wait.Seconds(infos.collectable.Select(c => c.CollectAnim()).DefaultIfEmpty().Max());
        }
    }
}
