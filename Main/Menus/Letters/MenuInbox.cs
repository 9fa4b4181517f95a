/*
 * Lists the player's letters on two tabs and handles collecting, reading and deleting them all.
 * Tab changes, inbox notifications and server answers all end in RefreshInbox, which restarts a
 * single routine. That routine removes rows of vanished letters, then goes through the rest in
 * order and creates, hides or updates their rows over several frames. Rows stay in
 * displayedMessages between runs, so changing tabs reuses them.
 */
using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Letters;

/// The player's letters: new ones on one tab, read or collected ones on the other. The oldest come first.
public sealed partial class MenuInbox : TabMenu<Tab>
{
    public enum State
    {
        EMPTY,
        NOT_EMPTY,
    }

    /// <summary>
    /// The routine pauses after this many letters, so that a full inbox doesn't hold up a single
    /// frame.
    /// </summary>
    const int rowsInAFrame = 10;

    /// <summary>
    /// Rows by letter id, including those hidden because they belong to the other tab.
    /// </summary>
    readonly Dictionary<long, MenuInboxItem> displayedMessages = [];
    /// <summary>
    /// The selected tab: true for read or collected letters, false for new ones.
    /// </summary>
    bool readedMessage;
    Routine? loadingInbox;

    static Inbox Letters => User.instance.Inbox;

    public MenuInbox() =>
        headers = [
            new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT),
            new(HeaderEnum.TITLE, HeaderSide.LEFT),
            new(HeaderEnum.GOLD, HeaderSide.RIGHT),
            new(HeaderEnum.HARD_CURRENCY, HeaderSide.RIGHT),
        ];

    public override void InitHeader()
    {
        base.InitHeader();
        headerInstance?.SetTitle(TextProvider.GetText("INBOX_TITLE"));
    }

    protected override void OnStart()
    {
        CreateTab(() => DisplayMessage(false), null, "INBOX_TAB_NEW");
        CreateTab(() => DisplayMessage(true), null, "INBOX_TAB_READ");
        // Both tabs have to exist before one is selected. The full refresh after it asks the
        // server for letters while the known ones are being shown.
        OnSelect(tabs[0]);
        RefreshInbox(true);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        this.ListenWhileEnabled(_ => RefreshInbox(false), Notification.Type.INBOX_UPDATE);
        // Notifications are heard only while the menu is enabled, so changes from the time before
        // are picked up here.
        RefreshInbox(false);
    }

    public void DisplayMessage(bool readed)
    {
        readedMessage = readed;
        RefreshInbox(false);
    }

    /// <param name="fullRefresh">asks the server, too</param>
    public void RefreshInbox(bool fullRefresh)
    {
        if (fullRefresh)
            Letters.LoadNotifications();
        // Two routines running at once would both move and fill the same rows, possibly for
        // different tabs.
        StopRoutine(loadingInbox);
        loadingInbox = StartRoutine(DisplayInboxContent());
    }

    IEnumerator DisplayInboxContent()
    {
        // ToList makes a copy of the ids, because the loop removes entries from the dictionary
        // they come from.
        foreach (var gone in displayedMessages.Keys.Except(Letters.messages.Keys).ToList())
            if (displayedMessages.Remove(gone, out var row))
                row.owner.Destroy();
        var (version, shown) = (GameDataManager.Current!.GetCurrentDataVersion(), 0);
        // Also a copy: the routine pauses between letters, and the inbox may change in the
        // meantime.
        foreach (var message in Letters.messages.Values.Order(new MessageComparer()).ToList())
        {
            var row = displayedMessages.GetValueOrDefault(message.id);
            if (!VerifyMessageDisplay(message))
            {
                row?.owner.Active = false;
                continue;
            }
            // A letter may need newer content than the game has loaded.
            if (row == null && version >= message.dataVersion && message.state != Message.State.DELETED)
                letters.content.owner.Add((displayedMessages[message.id] = row = MenuInboxItem.Create()).owner);
            if (row != null)
            {
                row.owner.Active = true;
                // Reused rows may stand anywhere in the column, so each one is moved to its place
                // in the sorted order.
                row.owner.SiblingIndex = shown;
                row.Init(message);
            }
            if (shown == 0)
                Show(State.NOT_EMPTY);
            // Pauses for a frame when the count reaches 10, 20, 30 and so on.
            if (++shown % rowsInAFrame == 0)
                yield return null;
        }
        if (shown > 0)
            yield break;
        // "No letters" is shown only when none are being loaded.
        while (Letters.HasRequestRunning())
            yield return null;
        Show(State.EMPTY);
    }

    void Show(State state) => empty.Active = state == State.EMPTY;

    /// Whether a letter belongs to the selected tab. Expired letters belong to none.
    public bool VerifyMessageDisplay(Message message)
    {
        if (message.GetRemainingTime() < 0)
        {
            // Checking has a side effect: an expired letter is marked as read, and an active one
            // becomes EXPIRED. Other states, such as COLLECTED, are kept.
            Letters.MarkMessageRead(message);
            if (message.state == Message.State.ACTIVE)
                message.state = Message.State.EXPIRED;
            return false;
        }
        // A gift moves to the second tab only when it is collected, so one that has been read but
        // not collected stays among the new ones. Other letters go by isRead.
        return readedMessage == (message.type == Message.Type.GIFT ? message.state == Message.State.COLLECTED : message.isRead);
    }

    static void Fail(string text) => GenericErrorPopup.ShowError("INBOX_ERROR_TITLE", text, true, null);

    /// The answer may arrive after the player has left the screen.
    void Answer(bool isError, string text, bool fullRefresh)
    {
        if (!this.IsAlive())
            return;
        if (isError)
            Fail(text);
        // Runs after an error too, so the list shows what the inbox really holds now.
        RefreshInbox(fullRefresh);
    }

    public void OnCollectAllPressed() => Letters.CollectAllRewards(isError => Answer(isError, "INBOX_ERROR_COLLECT_ALL", false));

    public void OnReadAllPressed() => Letters.MarkAllAsRead();

    /// Asks before it deletes unread letters.
    public void OnDeleteAllPressed()
    {
        // Without unread letters nothing is asked. Otherwise the deletion runs only from the
        // popup's confirmation.
        if (!Letters.WouldDeleteUnread)
            DeleteAll();
        else
            GenericErrorPopup
                .ShowError("INBOX_DELETE_TITLE", "INBOX_DELETE_TEXT", true, _ => DeleteAll())
                ?.AddCancelButton(null)
                .NameButtons("BUTTON_DELETE", "BUTTON_KEEP");
    }

    /// <summary>
    /// Asks the server for the letters again afterwards, whether the deletion succeeded or not.
    /// </summary>
    void DeleteAll() => Letters.DeleteAllNotifications(isError => Answer(isError, "INBOX_ERROR_DELETE_ALL", true));

    /// The header counts up rewards of letters and battles only.
    public override bool ShouldIncrementCurrency(ScreenType currentScreen, bool isPopup)
    {
        // Amounts from other sources are reset when the screen itself is asked, but not for a
        // popup above it. The pattern also covers a missing manager, which simply doesn't match.
        if (
            !isPopup
            && CurrencyIncrementManager.instance
                is { latestIncrementSource: not (ReceivableSourceEnum.BATTLE or ReceivableSourceEnum.GIFT) } increments
        )
            increments.ResetIncrements();
        return false;
    }
}
