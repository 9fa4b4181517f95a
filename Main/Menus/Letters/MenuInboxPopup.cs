/*
 * Opens one letter in full and lets the player collect a gift's rewards. Init receives the Message
 * through the navigation data, lays the window out with or without rewards, and starts a timer
 * that refreshes the remaining time each second. A click on the claim button sends the request
 * through the Inbox, and OnRewardCollected either enables the button again or marks the claim as
 * done. OnFrame then lets the seal fall once this is the active popup. Close tells the opener,
 * such as MenuInboxItem, which redraws its row.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Letters;

/// <summary>
/// Init casts its navigation data to this type, so the popup cannot be opened with any other.
/// </summary>
public sealed class MenuInboxPopupNavigationLayerData(Message message) : NavigationLayerData(SceneType.MENU, ScreenType.INBOX_MESSAGE_POPUP)
{
    public readonly Message message = message;
}

/// A letter with its rewards.
public sealed class MenuInboxPopup : BasePopup
{
    const string claimTextLoca = "BUTTON_COLLECT";
    const string claimedTextLoca = "CLAIMED";

    readonly Label title = Skin.Words("", 50);
    readonly Label content = Skin.Sentence("", 32, Color.Hex("#6B4A5E"), smallest: 20);
    readonly Label writer = Skin.Sentence("", 30, Color.Hex("#C9457C"));
    readonly Label date = Skin.Sentence("", 32, Color.Hex("#C9457C"), align: HorizontalAlignment.Left);
    readonly Label claimText;
    readonly SceneObject claimButton;
    readonly SceneObject window;
    readonly SceneObject timer = new("Time", RectTransform.At(Anchor.UpperCenter, 0, -226, 260, 42));
    readonly CanvasGroup rewards = new();
    readonly WaxSeal seal = new();
    public Action? menuInboxPopupCloseCallback;

    Message? message;

    /// The rewards were collected, but their popup still covers the letter.
    bool isToBeSealed;

    MenuInboxPopup()
    {
        // Tags in other players' text are not applied.
        title.richText = false;
        content.richText = false;
        writer.richText = false;
        content.paragraphSpace = 16;
        claimButton = Skin.Button("", Tone.Green, OnCollectButtonClick, Skin.At(300, 520, 380, 116), out claimText, 56);
        claimButton.Need<Button>().isMain = true;
        window = Skin.Window("Window", Skin.Middle(980, 680, 0, 10), title, closes: true);
    }

    static Inbox Letters => User.instance.Inbox;

    /// Does not call the base method, so that the popup opens without a sound and the music continues.
    public override void Init(NavigationLayerData navigationData)
    {
        data = navigationData;
        message = ((MenuInboxPopupNavigationLayerData)navigationData).message;
        // Gifts stay unread on opening, because the check further down disables the claim button
        // for a gift that is read.
        if (message is { isRead: false, type: not Message.Type.GIFT })
            Letters.MarkMessageRead(message);
        title.text = message.TranslateTitle() ?? "";
        content.text = message.TranslateContent() ?? "";
        var gift = message as GiftMessage;
        if (gift?.receivables is { Count: > 0 } presents)
            CreateRewards(presents);
        else
            ShowWordsAlone(message.from.Length > 0 ? 540 : 480);
        if (message.from.Length > 0)
            ShowWriter(message.from);
        claimButton.Active = gift != null;
        // Must come before DisableClaim, which replaces this text.
        claimText.text = TextProvider.GetText(claimTextLoca);
        seal.owner.Active = message.state == Message.State.COLLECTED;
        if (gift != null && (message.state == Message.State.COLLECTED || message.isRead || message.GetRemainingTime() <= 0))
            DisableClaim();
        // Called once directly, so that the time is filled in at once and not only after the first
        // second.
        RefreshTimer();
        Repeat(RefreshTimer, 1, 1);
    }

    /// Letters without rewards have a smaller window and a less striking date.
    void ShowWordsAlone(int height)
    {
        // The timer hangs from the window's top, so 84 - height keeps it 84 above the lower edge:
        // -456 for a height of 540 with a writer, -396 for 480 without. The text may reach down to
        // 90 above the lower edge instead of 460, as there is no reward panel to clear.
        window.rect!.sizeDelta = new(980, height);
        (content.owner.rect!.offsetMin, timer.rect!.anchoredPosition) = (new(70, 90), new(0, 84 - height));
        date.color = Skin.Brown;
    }

    /// Stands apart from the words, so that nobody can sign for somebody else.
    void ShowWriter(string name)
    {
        writer.text = TextProvider.GetText("GUILD_MAIL_FROM", name);
        // Lowers the text's upper edge from 66 to 116 below the window's top, to clear the
        // writer's line, which is placed at 70 and is 40 high.
        content.owner.rect!.offsetMax = new(-70, -116);
        content.paragraphSpace = 0;
    }

    void CreateRewards(List<Receivable> presents)
    {
        // Create builds this panel hidden.
        rewards.owner.Active = true;
        // Shrinks the rewards so that the row fits the 800 wide panel: four would get 752 / 4 - 16
        // = 172 and are capped at 170, five get 134.4 each and take 736 with their four gaps of
        // 16. Init passes only lists that are not empty, so the count is never zero here.
        var size = Math.Min(170, 752f / presents.Count - 16);
        var items = GameDataManager.Current!.GetItemDataList();
        foreach (var present in presents)
            if (items.GetValueOrDefault(present.instanceId) is { } item)
                RewardUtils.Create(false, item, present.quantity, rewards.owner, () => UIReward.Create(size), false, false);
        Layout.Rebuild(rewards.owner.rect!);
    }

    /// <summary>
    /// Can run repeatedly: from Init, after a successful claim, and on each timer tick once the
    /// time is up. The text tells a claimed gift from a missed one: a read gift with 50 seconds
    /// left says claimed, while one that ran out without being collected gets INBOX_TOO_LATE.
    /// </summary>
    void DisableClaim()
    {
        rewards.alpha = MenuInboxItem.opacityRewardsClaimed;
        claimButton.Need<Button>().interactable = false;
        claimText.text = TextProvider.GetText(
            message!.state == Message.State.COLLECTED || message.GetRemainingTime() > 0 ? claimedTextLoca : "INBOX_TOO_LATE"
        );
    }

    void RefreshTimer()
    {
        var remaining = message!.GetRemainingTime();
        timer.Active = remaining > 0;
        if (remaining > 0)
            date.text = TimeSyncManager.GetTimeString(remaining, true) ?? "";
        else
            DisableClaim();
    }

    public void OnCollectButtonClick()
    {
        // A gift whose expiredAt is 0 passes this check whatever its remaining time.
        if (message is not GiftMessage gift || gift.expiredAt != 0 && gift.GetRemainingTime() <= 0)
            return;
        // Stays disabled until the answer arrives, so that a second click does not send the
        // request again.
        claimButton.Need<Button>().interactable = false;
        Letters.CollectRewards(gift, OnRewardCollected);
    }

    void OnRewardCollected(bool isError)
    {
        // Comes before the check for a closed letter, so that the player learns of a failure even
        // after leaving it.
        if (isError)
            GenericErrorPopup.ShowError("INBOX_ERROR_TITLE", "INBOX_ERROR_COLLECT_MESSAGE", true, null);
        if (!this.IsAlive())
            return;
        // If the gift ran out in the meantime, the next RefreshTimer disables the button again.
        if (isError)
            claimButton.Need<Button>().interactable = true;
        else
        {
            DisableClaim();
            isToBeSealed = true;
        }
    }

    protected override void OnFrame()
    {
        if (!isToBeSealed || Navigation.ActivePopup != this)
            return;
        isToBeSealed = false;
        seal.Fall();
    }

    public override void Close()
    {
        // A call during closing must not run the callback a second time.
        if (isClosing)
            return;
        base.Close();
        menuInboxPopupCloseCallback?.Invoke();
    }

    /// <summary>
    /// Lays the window out for a letter with rewards, the text ending 460 above the lower edge.
    /// Init adapts this for other letters.
    /// </summary>
    [Template("popup/INBOX_MESSAGE_POPUP")]
    static SceneObject Create()
    {
        var popup = new MenuInboxPopup();
        return new("Letter", RectTransform.Fill(), popup)
        {
            popup.window.With(
                new SceneObject(
                    "Text",
                    new RectTransform
                    {
                        anchorMin = new(0, 0),
                        anchorMax = new(1, 1),
                        offsetMin = new(70, 460),
                        offsetMax = new(-70, -66),
                    },
                    popup.content
                ),
                new SceneObject("Writer", RectTransform.At(Anchor.UpperCenter, 0, -70, 840, 40), popup.writer),
                popup.timer.With(
                    Skin.Art("sign-clock", Skin.At(32, 2, 38, 38)),
                    new SceneObject("Left", Skin.At(80, 0, 180, 42), popup.date)
                ),
                new SceneObject(
                    "Presents",
                    Skin.At(90, 284, 800, 208),
                    new Piece("panel-inset") { raycastTarget = false },
                    new Row { spacing = 16, childAlignment = Anchor.MiddleCenter },
                    popup.rewards
                ).Hidden(),
                Skin.Art("wax-seal", Skin.At(415, 313, 150, 150), popup.seal),
                popup.claimButton
            ),
        };
    }
}
