using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Events;

/// A panel about the leaderboard of players or of guilds. A button switches between them if the player takes part with a guild.
public abstract class LeaderboardDependentPanel : Component
{
    public enum EntityType
    {
        PLAYER,
        GUILD,
    }

    /// Called after each switch to another leaderboard.
    public Action? OnLeaderboardSwitched { get; set; }

    /// Null where only one board is ever shown.
    protected MultiStateButton? switchButton;

    /// By <see cref="LeaderboardTypeEnum"/>.
    MultiStateButton.ButtonState[] states = [];

    protected EventHistoryManager? eventManager;
    protected RulesEventData? eventData;
    protected LeaderboardData? leaderboardData;
    protected LeaderboardTypeEnum shownLbType;
    protected EntityType shownEntity;

    /// The key of a leaderboard without an event.
    protected string forcedLeaderboard = "";

    readonly List<LeaderboardTypeEnum> shownLeaderboards = [];

    protected void InitLeaderboard(EventHistoryManager history, RulesEventData happening)
    {
        (eventManager, eventData) = (history, happening);
        CheckAvailableLeaderboards(happening);
        FindLeaderboardData();
    }

    protected void InitLeaderboard(string key) => forcedLeaderboard = key;

    void CheckAvailableLeaderboards(RulesEventData happening)
    {
        shownLeaderboards.Clear();
        shownLeaderboards.Add(LeaderboardTypeEnum.PERSONAL);
        if (
            happening.eventSharedData.guildLeaderBoardData != null
            && eventManager!.GetCurrentLeaderboardGuildKey(happening.internalId) != null
        )
            shownLeaderboards.Add(LeaderboardTypeEnum.GUILD);
        shownLbType = shownLeaderboards[0];
        switchButton?.ChangeState(states[(int)shownLbType]);
        NullCheck.SetActive(switchButton, shownLeaderboards.Count > 1);
    }

    /// Leaderboards without an event id are used for all events.
    void FindLeaderboardData() =>
        leaderboardData = GameDataManager
            .Current!.GetLeaderboardDataList()
            .Values.LastOrDefault(b => b.internalId == -1 || b.eventInternalId == eventData!.internalId && b.leaderboardType == shownLbType)
            ?? leaderboardData;

    public virtual void SwitchLeaderboard()
    {
        var next = shownLeaderboards.IndexOf(shownLbType) + 1;
        shownLbType = shownLeaderboards[next % shownLeaderboards.Count];
        FindLeaderboardData();
        shownEntity = shownLbType == LeaderboardTypeEnum.PERSONAL ? EntityType.PLAYER : EntityType.GUILD;
        OnLeaderboardSwitched?.Invoke();
        switchButton?.ChangeState(states[(int)shownLbType]);
    }

    /// The key of the leaderboard on the server.
    public string? GetCurrentLeaderboardKey() =>
        forcedLeaderboard.Length > 0 ? forcedLeaderboard
        : shownLbType == LeaderboardTypeEnum.GUILD ? eventManager!.GetCurrentLeaderboardGuildKey(eventData!.internalId)
        : eventManager!.enteredEvents.GetValueOrDefault(eventData!.internalId)?.leaderboardKey;

    public int GetCurrentLeaderboardRank() => eventManager!.GetLeaderboardRank(GetCurrentLeaderboardKey());

    /// Only leaderboards of players are divided into rooms.
    protected bool LeaderboardUsesRooms => leaderboardData?.leaderboardType == LeaderboardTypeEnum.PERSONAL;

    /// Adds the button that switches to the other leaderboard.
    protected void AddSwitch()
    {
        var made = Skin.Button(KeyOf(LeaderboardTypeEnum.GUILD), Tone.Blue, () => { }, Skin.AtBottom(1184, 22, 392, 90), 40, "sign-swap");
        var words = made.GetBelow<TextLocalizer>(true)!;
        switchButton = made.Add(new MultiStateButton { button = made.Need<Button>() });
        states = [LeadsTo(LeaderboardTypeEnum.GUILD), LeadsTo(LeaderboardTypeEnum.PERSONAL)];
        owner.Add(made);

        MultiStateButton.ButtonState LeadsTo(LeaderboardTypeEnum other) =>
            new() { changes = () => words.UpdateKey(KeyOf(other)), onClick = SwitchLeaderboard };
    }

    protected static string KeyOf(LeaderboardTypeEnum board) => "EVENT_RANKING_TITLE_" + board;
}
