using System.Globalization;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Guild;

public sealed partial class GuildChat
{
    UIPlayerChatMessage? sending;

    public bool IsWriting => owner.ActiveInHierarchy && message.IsWritten;

    public void Send()
    {
        // The Enter key ends the input, but the player often goes on writing.
        Delay(WriteOn, 0);
        var (text, id) = (message.text, Guid.NewGuid().ToString("N"));
        // The Enter key calls this even while the button is disabled.
        var state = Now;
        if (state == State.WAIT)
            return;
        if (state != State.BASIC || ProfanityCheck.Sanitize(text).Length == 0)
        {
            Notify();
            return;
        }
        isSending = true;
        message.SetTextWithoutNotify("");
        RefreshState();
        sending = AddOwn(text, DateTime.Now, () => { }, UIPlayerChatMessage.SendState.SENDING);
        Chat.Send(text, id, (sent, fine) =>
        {
            if (!this.IsAlive())
                return;
            isSending = false;
            ForgetSending();
            if (sent && !fine && !TakeBack(text))
                AddUnsent(text, id, DateTime.Now);
            ShowUnsent();
            RefreshState();
        });
    }

    /// The channel may bring the line before the server answers.
    void ForgetSending()
    {
        if (sending.IsAlive())
            sending.owner.Destroy();
        sending = null;
    }

    void WriteOn()
    {
        if (Focus.Current != null || !owner.ActiveInHierarchy)
            return;
        message.Activate();
        // A chosen field selects its text, and the next letter would replace a line that still waits for the last one.
        message.SetTextWithoutNotify(message.text);
    }

    /// Refused words return to the field, to be changed, unless the next line has begun there.
    bool TakeBack(string text)
    {
        if (message.text.Length > 0)
            return false;
        message.SetTextWithoutNotify(text);
        return true;
    }

    /// Adds the lines that could not be sent, also those of an earlier visit.
    void ShowUnsent()
    {
        foreach (var (_, _, text, id, date) in Chat.Unsent)
            if (!unsent.ContainsKey(id))
                AddUnsent(text, id, date);
    }

    void AddUnsent(string text, string id, DateTime date) =>
        unsent[id] = AddOwn(text, date, () => Retry(unsent[id], text, id), UIPlayerChatMessage.SendState.RETRY);

    UIPlayerChatMessage AddOwn(string text, DateTime date, Action click, UIPlayerChatMessage.SendState sent)
    {
        var line = UIPlayerChatMessage.Create();
        scroll.content.owner.Add(line.owner);
        line.Init(UserHelper.GetUserId(), Written(date), text, date, click, sent);
        ScrollToEnd();
        return line;
    }

    public void Retry(UIPlayerChatMessage line, string text, string id)
    {
        if (Chat.IsBanned)
        {
            BannedNotify();
            return;
        }
        if (!waitToRetry.Add(line))
            return;
        RefreshState();
        Chat.Send(text, id, (sent, fine) =>
        {
            if (!this.IsAlive())
                return;
            if (sent && (fine || TakeBack(text)) && line.IsAlive())
                line.owner.Destroy();
            waitToRetry.Remove(line);
            RefreshState();
        });
    }

    /// Why nothing can be sent now.
    public void Notify()
    {
        if (!loaded)
            PopupManager.NotifyUserLoca("GUILD_CHAT_NOT_LOADED");
        else if (Chat.IsBanned)
        {
            Enter(State.BANNED);
            BannedNotify();
        }
        else
            PopupManager.NotifyUserLoca("GUILD_CHAT_EMPTY_SEND");
    }

    public static void BannedNotify()
    {
        if (Chat.GetBanExpires() is { } end)
            PopupManager.NotifyUserLoca("GUILD_CHAT_BANNED_TMP", end.LocalDateTime.ToString(CultureInfo.CurrentCulture));
        else
            PopupManager.NotifyUserLoca("GUILD_CHAT_BANNED");
    }

    public void OpenFloatingMenu(RectTransform line, ChatManager.ChatMessage about)
    {
        selected = about;
        var pressed = Focus.IsVisible ? line.LocalToScreen(line.Area.Center) : Input.Pointer;
        floatingMenu.Open(pressed, line.owner.ToWorld(line.ScreenToLocal(pressed)), () => selected = null);
        if (Focus.IsVisible)
            Focus.Lend(floatingMenu.container.Need<Button>());
    }

    static bool IsMine(ChatManager.ChatMessage about) => about.playerId == UserHelper.GetUserId();

    public void Flag()
    {
        if (selected is not { } about)
            return;
        floatingMenu.Close();
        Navigation.OpenPopup(
            new ConfirmPopupData(
                TextProvider.GetText("GUILD_CHAT_FLAG_CONFIRM_TITLE"),
                TextProvider.GetText("GUILD_CHAT_FLAG_CONFIRM_DESC"),
                () => Chat.Flag(about)
            )
        );
    }
}
