/*
 * Keeps the guild's chat lines in step with the chat channel and decides what the send button may
 * do. OnEnable drops the lines of another guild, then loads the history at once or waits for the
 * connection. Display and OnMessage both pass their lines to Create, which skips known ids and
 * sorts by date. The sending methods share the sets of unsent and retried lines, and RefreshState
 * must follow each change of what Now reads.
 */
using System.Collections;
using System.Globalization;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Guild;

/// The guild's chat and a field to write in it.
public sealed partial class GuildChat : Component
{
    /// <summary>
    /// The order matters: Enter uses the value as an index into states.
    /// </summary>
    public enum State
    {
        BASIC,
        LOCKED,
        BANNED,
        WAIT,
    }

    /// Short date and time in the player's regional format.
    const string dateFormat = "g";
    /// <summary>
    /// A scroll position of 0.008 still counts as the end and follows new lines; 0.02 does not.
    /// </summary>
    const float autoScrollEpsilon = 0.01f;

    /// <summary>
    /// In order of date. Destroyed lines stay in it, so check IsAlive before touching an entry's
    /// owner.
    /// </summary>
    readonly List<ChatLog> messages = [];
    /// <summary>
    /// By the id of the stream message. Ids of removed lines stay too, so loading the history again
    /// does not bring them back.
    /// </summary>
    readonly Dictionary<string, ChatLog> messagesDisplayed = [];
    /// <summary>
    /// Lines whose new attempt has no answer yet; while there is one, the state is WAIT.
    /// </summary>
    readonly HashSet<ChatLog> waitToRetry = [];
    readonly Dictionary<string, UIPlayerChatMessage> unsent = [];
    bool loaded;
    bool isSending;

    /// The guild whose lines are shown.
    long guild = -1;
    ChatManager.ChatMessage? selected;
    /// <summary>
    /// Set while a scroll is pending, so that several new lines share one routine.
    /// </summary>
    Routine? waitToScroll;

    static ChatManager Chat => ChatManager.instance;

    static GuildManager Guilds => UserInfo.Get().GuildManager;
    static bool HasGuild => Guilds.HasGuild;

    protected override void OnEnable()
    {
        this.ListenWhileEnabled(OnMessage, Notification.Type.RECEIVE_MESSAGE);
        this.ListenWhileEnabled(OnGuildUpdate, Notification.Type.GUILD_UPDATE);
        // Lines of another guild go, also those that were never sent.
        var now = Guilds.Guild?.id ?? -1;
        if (guild != now)
        {
            Clear();
            (guild, loaded) = (now, false);
            loading.Active = true;
        }
        RefreshState();
        if (!HasGuild)
            return;
        if (Chat.IsConnectToChannel)
            InitNow();
        else
            Chat.OnConnection += LateInit;
    }

    protected override void OnDisable()
    {
        Chat.OnConnection -= LateInit;
        StopRoutine(waitToScroll);
        waitToScroll = null;
    }

    void LateInit()
    {
        // Leaves the event first, so that one wait loads the history once.
        Chat.OnConnection -= LateInit;
        Clear();
        InitNow();
    }

    void Clear()
    {
        // Iterates over a copy, because destroying lines may change the children.
        foreach (var line in scroll.content.owner.Children.ToArray())
            line.Destroy();
        messages.Clear();
        messagesDisplayed.Clear();
        waitToRetry.Clear();
        unsent.Clear();
    }

    void InitNow()
    {
        // Set before the history arrives, so live lines are accepted meanwhile; Create skips them
        // when the history holds them again.
        loaded = true;
        loading.Active = false;
        RefreshState();
        Chat.GetMessages(Display);
    }

    void OnGuildUpdate(Notification _)
    {
        if (!HasGuild)
            Clear();
    }

    public void OnInputChanged(string _) => RefreshState();

    /// <summary>
    /// The first match wins: a banned player with an empty field gets BANNED, and a pending retry
    /// with an empty field gives WAIT, not LOCKED.
    /// </summary>
    State Now =>
        !loaded ? State.LOCKED
        : Chat.IsBanned ? State.BANNED
        : isSending || waitToRetry.Count > 0 ? State.WAIT
        : message.text.Length == 0 ? State.LOCKED
        : State.BASIC;

    public void RefreshState() => Enter(Now);

    void Enter(State state) => send.ChangeState(states[(int)state]);

    /// The newest comes first.
    public void Display(List<ChatManager.ChatMessage>? list)
    {
        if (list == null || !this.IsAlive())
            return;
        // Starting with the oldest, most lines can simply be appended. The given list itself is
        // not reversed.
        foreach (var line in list.AsEnumerable().Reverse())
            Create(line);
        ShowUnsent();
        ScrollToEnd();
    }

    static string Written(DateTime date) => date.ToString(dateFormat, CultureInfo.CurrentCulture);

    /// Adds a line where it belongs by its date.
    void Create(ChatManager.ChatMessage line)
    {
        if (messagesDisplayed.ContainsKey(line.streamMessage.id))
            return;
        ChatLog made;
        if (line.playerId == null)
        {
            made = ChatLog.Create();
            scroll.content.owner.Add(made.owner);
            made.Init($"{Written(line.date)} {line.message}", line.date);
        }
        else
        {
            var said = UIPlayerChatMessage.Create();
            made = said;
            scroll.content.owner.Add(said.owner);
            said.Init(
                line.playerId,
                Written(line.date),
                line.message,
                line.date,
                () => OpenFloatingMenu(said.bubble.owner.rect!, line),
                UIPlayerChatMessage.SendState.SENT
            );
        }
        messagesDisplayed[line.streamMessage.id] = made;
        // Old lines that have made room remain in the list only.
        var place = messages.FindIndex(m => m.IsAlive() && m.Date > line.date);
        // No later line exists, so the new one stays at the end. Among 10:00 and 10:05, a line of
        // 10:02 goes before 10:05, and a second one of 10:05 goes after the first.
        if (place < 0)
        {
            messages.Add(made);
            return;
        }
        made.owner.SiblingIndex = messages[place].owner.SiblingIndex;
        messages.Insert(place, made);
    }

    void OnMessage(Notification notification)
    {
        if (!HasGuild || !loaded)
            return;
        var line = ((ReceiveMessageNotification)notification).message;
        // Scrolls down only when the player was at the end.
        var follows =
            IsMine(line) || scroll.content.Size.Y <= scroll.View.Size.Y || Math.Abs(scroll.verticalNormalizedPosition) <= autoScrollEpsilon;
        // With a limit of 10, the top line goes once eleven are present. Whether to follow was
        // decided before, as this changes the content's height.
        if (scroll.content.owner.Children.Count > (GameDataManager.Current?.numberMessageMinToDisplay ?? 10))
            scroll.content.owner.Children[0].DestroyNow();
        SoundAssets.Play(IsMine(line) ? "message-sent" : "message");
        // The channel's copy replaces the pale line, or the text would stand there twice.
        if (IsMine(line))
            ForgetSending();
        Create(line);
        if (follows)
            ScrollToEnd();
    }

    /// A hidden chat scrolls when it is shown again.
    void ScrollToEnd()
    {
        if (IsActiveAndEnabled)
            waitToScroll ??= StartRoutine(Rebuild());
    }

    IEnumerator Rebuild()
    {
        // The layout must be rebuilt before scrolling, since the end depends on the height of the
        // new lines.
        while (!scroll.content.owner.ActiveInHierarchy)
            yield return null;
        yield return null;
        Layout.Rebuild(scroll.content);
        scroll.normalizedPosition = default;
        waitToScroll = null;
    }
}
