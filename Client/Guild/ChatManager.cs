/*
 * Holds at most one chat channel, that of the player's current guild, and keeps a live connection
 * to it. Each GUILD_UPDATE runs UpdateChannelAsync, which signs in through Introduce if needed and
 * then lets ConnectChannel load the latest lines and start listening. When the line is lost,
 * LoseLine signs the client out and schedules ComeBack, which listens again on the same channel
 * from its cursor. Both paths set isConnecting while they wait, so only one attempt runs at a
 * time.
 */
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// A new line in the chat of the player's guild.
public sealed class ReceiveMessageNotification(ChatManager.ChatMessage message) : Notification(Type.RECEIVE_MESSAGE)
{
    public readonly ChatManager.ChatMessage message = message;

    public override bool IsEquals(object? obj) => false;
}

/// Keeps the player in the chat of the current guild, and reconnects without gaps after an interruption.
public sealed partial class ChatManager : Manager<ChatManager>
{
    /// A line as the game shows it.
    public sealed class ChatMessage
    {
        public required GuildLine streamMessage;

        /// Null for messages from the guild itself.
        public string? playerId;
        public DateTime date;
        public string message = "";
    }

    const string errorTitle = "GUILD_CHAT_ERROR";

    /// Additional lines to load, because some lines are not shown.
    const int reserve = 10;

    readonly ChatClient client = new();
    ChatChannel? channel;
    bool isConnecting;
    /// <summary>
    /// The pending token request. Introduce waits for it, and either the server's answer or Reset
    /// completes it.
    /// </summary>
    TaskCompletionSource<NetworkResult<ChatResponse>>? introduction;
    /// <summary>
    /// The delay before the next attempt. Repeated failures give 1, 2, 4, 8, then 15.
    /// </summary>
    float patience = 1;

    public Action? OnConnection { get; set; }

    public bool IsConnectToChannel => channel != null;

    static GuildManager Guilds => UserInfo.Get().GuildManager;

    protected override void OnStart()
    {
        client.MessageReceived += OnMessageReceived;
        client.ConnectionStateChanged += OnConnectionStateChanged;
        client.Expelled += () => Guilds.Refresh();
        this.Listen(UpdateChannel, Notification.Type.GUILD_UPDATE);
    }

    protected override void OnDestroy() => client.Dispose();

    /// The session is over: its guild is gone, and no answer will come.
    public void Reset()
    {
        // Ends the wait in Introduce, so that the attempt can finish and clear isConnecting.
        // TrySetResult also accepts that the answer has already arrived.
        introduction?.TrySetResult(new() { error = ServerError.NO_CONNECTION_ERROR });
        UpdateChannel(null);
    }

    public async void UpdateChannel(Notification? _) => await UpdateChannelAsync(true);

    /// <summary>
    /// With tells, failures are shown to the player; sending a line and reconnecting pass false.
    /// </summary>
    async Task UpdateChannelAsync(bool tells)
    {
        // Comes before the check of isConnecting, so that a lost guild drops the channel even
        // while an attempt is running.
        if (!Guilds.HasGuild)
        {
            channel = null;
            client.DisconnectUser();
        }
        // Returns without waiting for the running attempt, so callers must check the channel
        // afterwards.
        if (isConnecting || !Guilds.HasGuild)
            return;
        isConnecting = true;
        try
        {
            // The client still carries the token of another player, so sign-in and channel both
            // start anew.
            if (client.IsConnected && client.UserId != UserHelper.GetUserId())
            {
                client.DisconnectUser();
                channel = null;
            }
            if (client.IsConnected || await Introduce(tells))
                await ConnectChannel();
            else
                LoseLine();
        }
        catch (ChatServiceException failure)
        {
            // The refresh posts GUILD_UPDATE once the server has answered, which brings the
            // channel in line with the real guild.
            if (failure.Code == ChatRefusal.NotAMember)
                Guilds.Refresh();
            else if (tells)
                ShowError(("GUILD_CHAT_GENERIC_ERROR", $"{failure.Code}"));
            LoseLine();
        }
        catch (Exception failure) when (IsOfTheLine(failure))
        {
            if (tells)
                ShowError(("GUILD_CHAT_ERROR_DESC", failure.Message));
            LoseLine();
        }
        finally
        {
            isConnecting = false;
        }
    }

    /// <summary>
    /// Includes TaskCanceledException because HttpClient throws it when a request times out.
    /// </summary>
    static bool IsOfTheLine(Exception failure) =>
        failure is HttpRequestException or TaskCanceledException or IOException or JsonRecordException;

    static void ShowError(TextProvider.LocaInfo text) => Screens.Tell(errorTitle, text);

    /// Signs in to the service, with a new token if the old one expires soon.
    async Task<bool> Introduce(bool tells)
    {
        if (UserHelper.ShouldRefreshChatToken())
        {
            introduction = new();
            NetworkHelper.instance.ExecuteImmediately(
                new NetworkConnection<ChatResponse>(Calls.GetChatToken)
                {
                    getAdditionalData = Uri.EscapeDataString(UserHelper.GetUserId()),
                },
                introduction.SetResult,
                displayLoading: false,
                canRetry: false
            );
            var result = await introduction.Task;
            if (!result.Succeeded(out ChatResponse? answer))
            {
                // After a reset without a guild, the error set there is not shown.
                if (tells && Guilds.HasGuild)
                    result.Tell(errorTitle);
                return false;
            }
            UserHelper.OpenChatSession(answer.token, (answer.exp * 1000).ToString(System.Globalization.CultureInfo.InvariantCulture));
        }
        var environment = NetworkHelper.instance.CurrentEnvironment;
        if (environment is not { chatKey.Length: > 0 })
        {
            if (tells)
                ShowError("GUILD_CHAT_ERROR_KEY");
            return false;
        }
        // The token may arrive after OnDestroy has disposed the client.
        if (!this.IsAlive())
            return false;
        client.ConnectUser(
            environment.endpoints.Find(e => e.name == Service.GAME)?.urlPrefix ?? "",
            environment.chatKey,
            UserHelper.GetUserId(),
            UserHelper.GetChatToken()
        );
        return true;
    }

    async Task ConnectChannel()
    {
        if (Guilds.Guild is not { } guild)
            return;
        // A channel of the same guild is kept with its lines and cursor; only another guild needs
        // a new page.
        if (channel?.Guild != guild.id)
        {
            channel = null;
            var page = await client.Load(guild.id, MinToDisplay + reserve);
            // The guild may have changed during loading, and this page would then belong to the
            // former one.
            if (!this.IsAlive() || Guilds.Guild?.id != guild.id)
                return;
            channel = new(guild.id) { Messages = page.lines, Cursor = page.cursor };
            client.Listen(channel);
        }
        else if (!client.IsListening)
            client.Listen(channel);
        OnConnection?.Invoke();
    }

    static int MinToDisplay => GameDataManager.Current?.numberMessageMinToDisplay ?? 10;

    void OnConnectionStateChanged(ChatClient.ConnectionState state)
    {
        // Listen reports this once the service has accepted the live request. ConnectUser raises
        // no event, so signing in alone does not shorten the delay.
        if (state == ChatClient.ConnectionState.Connected)
            patience = 1;
        else if (state == ChatClient.ConnectionState.Disconnected && this.IsAlive())
            LoseLine();
    }

    /// Reconnects after a delay that increases with each attempt. The channel keeps its position.
    void LoseLine()
    {
        // Sets the state without raising an event, so LoseLine is not called again from here.
        client.DisconnectUser();
        if (!this.IsAlive() || !Guilds.HasGuild)
            return;
        DelayReal(ComeBack, patience);
        patience = Math.Min(patience * 2, 15);
    }

    async void ComeBack()
    {
        // Another call may have signed in, or the guild may be gone, since the delay began.
        if (client.IsConnected || isConnecting || !Guilds.HasGuild)
            return;
        // Loads no page here: the cursor already marks where the missed lines begin.
        if (channel is { } held && held.Guild == Guilds.Guild!.id)
        {
            isConnecting = true;
            try
            {
                if (!await Introduce(false))
                {
                    LoseLine();
                    return;
                }
                client.Listen(held);
                OnConnection?.Invoke();
            }
            finally
            {
                isConnecting = false;
            }
        }
        else
            await UpdateChannelAsync(false);
    }
}
