/*
 * Shows one letter as a row: title, date, time left and, for a gift, up to three rewards. Create
 * builds the row without a letter, and Init must supply one before anything is refreshed. While
 * the row is enabled, a timer runs each second and hides the row when there is no time string to
 * show. A click opens MenuInboxPopup on the same Message object, and closing that popup calls
 * UpdateDisplay again, so the row picks up a changed read or collected state.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Letters;

/// A letter in the list, with its first rewards.
public sealed class MenuInboxItem : Component
{
    const string dateFormat = "g";
    const int shownRewards = 3;
    /// <summary>
    /// Also used by the popup, so that spent rewards look equally faded in both places.
    /// </summary>
    internal const float opacityRewardsClaimed = 0.3f;

    readonly Label title = Skin.Print("", 36, wrap: false, smallest: 22, align: HorizontalAlignment.Left);
    readonly Label date = Skin.Sentence("", 26, align: HorizontalAlignment.Left);
    readonly Piece background = new("panel-paper");
    readonly Piece kind = new("menus/Inbox") { raycastTarget = false, preserveAspect = true };
    readonly CanvasGroup rewards = new();
    readonly SceneObject moreRewardsIcon = Skin.Art("sign-plus", RectTransform.At(Anchor.MiddleRight, -16, 3, 44, 44));
    readonly SceneObject collected = Skin.Art("wax-seal", RectTransform.At(Anchor.MiddleRight, -72, 2, 100, 100));
    readonly Label left = Skin.Sentence("", 26, align: HorizontalAlignment.Left);
    readonly UiTimer uiTimer;

    Message? message;
    bool hasRewards;

    MenuInboxItem()
    {
        // Tags in other players' text are not applied.
        title.richText = false;
        uiTimer = new()
        {
            timerText = left,
            container = new("Time", Skin.At(432, 74, 300, 36))
            {
                Skin.Art("sign-clock", Skin.At(0, 2, 32, 32)),
                new SceneObject("Left", Skin.At(40, 0, 260, 36), left),
            },
        };
    }

    public void Init(Message shown)
    {
        message = shown;
        UpdateDisplay();
    }

    protected override void OnEnable() => Repeat(RefreshTimer, 0, 1);

    protected override void OnDisable() => Cancel(RefreshTimer);

    /// <summary>
    /// Needs the letter from Init. A null time string hides the row, which in turn cancels this
    /// timer through OnDisable, so the row does not come back by itself.
    /// </summary>
    void RefreshTimer()
    {
        var time = TimeSyncManager.GetTimeString(message!.GetRemainingTime(), true);
        if (time == null)
            owner.Active = false;
        else
            uiTimer.UpdateTimer(time);
    }

    /// <summary>
    /// Runs from Init and again after the popup closes, so it must be repeatable: texts and colours
    /// are set afresh, while hasRewards keeps the rewards from being created twice.
    /// </summary>
    public void UpdateDisplay()
    {
        title.text = message!.TranslateTitle() ?? "";
        date.text = TimeSyncManager.GetDateStringFromServer(message.sentAt, dateFormat);
        background.Name = message.isRead ? "panel-inset" : "panel-paper";
        // The icon goes by the message type, whereas the colour and the rewards below go by the
        // GiftMessage class.
        kind.Name = message.type == Message.Type.GIFT ? "menus/FreeGift" : "menus/Inbox";
        var isTaken = message.state == Message.State.COLLECTED;
        collected.Active = isTaken;
        left.color = message is GiftMessage ? Color.Hex("#C9457C") : Skin.Brown;
        if (message is not GiftMessage gift)
            return;
        // Three rewards show no plus sign, four do. A null list counts as none.
        moreRewardsIcon.Active = !isTaken && gift.receivables is { Count: > shownRewards };
        rewards.alpha = isTaken || message.GetRemainingTime() <= 0 ? opacityRewardsClaimed : 1;
        if (!hasRewards)
            CreateReceivables(gift.receivables ?? []);
    }

    /// <summary>
    /// Ids without item data are skipped, and the flag is set even for an empty list. Each reward
    /// takes 112 of the title's width, its size of 104 plus the row's spacing of 8: two rewards put
    /// the title's right offset at -84 - 224 = -308, three or more at -420.
    /// </summary>
    void CreateReceivables(List<Receivable> presents)
    {
        hasRewards = true;
        var items = GameDataManager.Current!.GetItemDataList();
        foreach (var present in presents.Take(shownRewards))
            if (items.GetValueOrDefault(present.instanceId) is { } item)
                RewardUtils.Create(false, item, present.quantity, rewards.owner, () => UIReward.Create(104, tips: false), true, false);
        // The title ends where the rewards begin.
        title.owner.rect!.offsetMax = new(-84 - 112 * Math.Min(presents.Count, shownRewards), title.owner.rect.offsetMax.Y);
        Layout.Rebuild(rewards.owner.rect!);
    }

    public void OnMenuInboxItemClick()
    {
        if (Navigation.OpenPopup<MenuInboxPopup>(new MenuInboxPopupNavigationLayerData(message!)) is { } popup)
            popup.menuInboxPopupCloseCallback = () =>
            {
                // The row may have been destroyed while its popup was open.
                if (this.IsAlive())
                    UpdateDisplay();
            };
    }

    public static MenuInboxItem Create()
    {
        var item = new MenuInboxItem();
        return new SceneObject(
            "Letter",
            Skin.Middle(1096, 132),
            item.background,
            new Button(item.OnMenuInboxItemClick) { isSoft = false },
            new GenericButtonSFX(GenericButtonSfxEnum.Open),
            item.uiTimer
        )
        {
            new SceneObject("Kind", Skin.At(26, 20, 84, 84), item.kind),
            new SceneObject(
                "Title",
                new RectTransform
                {
                    anchorMin = new(0, 1),
                    anchorMax = new(1, 1),
                    offsetMin = new(134, -72),
                    offsetMax = new(-40, -20),
                },
                item.title
            ),
            new SceneObject("Date", Skin.At(134, 74, 290, 36), item.date),
            item.uiTimer.container,
            new SceneObject(
                "Presents",
                RectTransform.At(Anchor.MiddleRight, -70, 3, 330, 104),
                new Row { spacing = 8, childAlignment = Anchor.MiddleRight },
                item.rewards
            ),
            item.moreRewardsIcon.Hidden(),
            item.collected,
        }.Add(item);
    }
}
