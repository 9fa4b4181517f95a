using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Guild;
using Tarnwick.Main.Menus.Profile;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Guilds;

namespace Tarnwick.Main.Menus.Events;

/// A leaderboard of an event in two views: the top, and the places close to the player. It also shows the contributions of the members of a
/// guild.
public sealed partial class LeaderboardPanel : LeaderboardDependentPanel, IRulesRewardsPanel
{
    public enum LeaderboardRange
    {
        TOP,
        CLOSE,
    }

    /// How many places are shown.
    public sealed class LeaderboardTypeParameters
    {
        public readonly int closePlayersRange = 5;
        public int topPlayersRange = 5;
    }

    /// The loaded places of a leaderboard.
    sealed class LeaderboardData
    {
        public List<EntityScore>? topPlayersData;
        public List<EntityScore>? closePlayersData;
        public bool dataNeedsRefresh;
        public int closePlayerTopRankPosition;
        public int playerRankPosition;

        /// Whether one of the two lists is outdated: the top has other points for an entry, or lacks one that belongs there.
        public bool IsDisparate =>
            topPlayersData is { } tops
            && closePlayersData?.Exists(close =>
                tops.Find(close.IsSame) is { } top ? top.score != close.score : tops.Exists(t => t.score < close.score)
            ) == true;
    }

    readonly ScrollView scrollRect;
    readonly SceneObject loadingIcon = Skin.Art("sign-clock", Skin.Middle(90, 90), new SlowTurn());
    readonly SceneObject empty;

    /// Null where only the top is ever shown.
    Tab? defaultTab;
    public Tab? closeTab;

    /// By <see cref="LeaderboardTypeEnum"/>.
    public LeaderboardTypeParameters[] lbParameters = [new(), new()];

    readonly LeaderboardData[] lbDatas = [new(), new()];
    FakeLeaderboardData? fake;
    Tab? currentTab;
    LeaderboardRange currentRange;
    long selfScore;

    /// Whether the player is added to the list.
    bool shouldAddSelf = true;
    bool participatesGuild;

    LeaderboardTypeParameters currentParams => lbParameters[(int)shownLbType];
    LeaderboardData currentDatas => lbDatas[(int)shownLbType];

    public string TabKey => "LEADERBOARD";
    public string Title => TabKey;
    public float ScrollValue { get; private set; } = 1;

    public void Init(RulesEventData happening)
    {
        InitLeaderboard(UserInfo.Get().EventHistoryManager, happening);
        fake = happening.fakeLeaderboard;
        selfScore = happening.Score;
        ScoreItem = happening.ScoreItem;
        participatesGuild = eventManager!.GetGuildId(happening.internalId) > 0;
        ShowCloseTab();
    }

    /// Shows only the top of the leaderboard with that key, such as the contributions to a guild.
    public void Init(string key, ItemData? scoreItem)
    {
        InitLeaderboard(key);
        selfScore = -1;
        shouldAddSelf = false;
        ScoreItem = scoreItem;
        DisplayTop(null);
    }

    public void Open(float scrollValue)
    {
        owner.Active = true;
        if (currentTab == null)
            defaultTab?.button.Click();
        else if (loadingIcon.Active)
        {
            // The page was left before its places had come.
            currentDatas.dataNeedsRefresh = true;
            ShowAgain();
        }
    }

    public void Close()
    {
        StopRoutines();
        owner.Active = false;
    }

    public override void SwitchLeaderboard()
    {
        base.SwitchLeaderboard();
        ShowCloseTab();
        ShowAgain();
    }

    void ShowAgain()
    {
        var tab = currentTab;
        tab?.Unselect();
        currentTab = null;
        if (currentRange == LeaderboardRange.TOP || leaderboardData == null)
            DisplayTop(tab);
        else
            DisplayClose(tab!);
    }

    /// The close view needs a leaderboard of the shown type, or a made-up one.
    void ShowCloseTab() => NullCheck.SetActive(closeTab, fake != null || leaderboardData?.leaderboardType == shownLbType);

    void Select(Tab? tab, LeaderboardRange range)
    {
        if (currentTab != null)
        {
            currentTab.ScrollValue = scrollRect.verticalNormalizedPosition;
            currentTab.Unselect();
        }
        (currentTab, currentRange) = (tab, range);
        tab?.Select();
    }

    public void DisplayTop(Tab? tab)
    {
        if (tab != null && tab == currentTab)
            return;
        Select(tab, LeaderboardRange.TOP);
        // The score of the event is the player's, not the guild's.
        if (eventData != null && shownEntity == EntityType.PLAYER)
            selfScore = eventData.Score;
        if (fake == null)
        {
            ShowTopPlayers();
            return;
        }
        ShowFake(0, fake.players.Count);
        StartRoutine(WaitForScroll(1));
    }

    public void DisplayClose(Tab tab)
    {
        if (tab == currentTab)
            return;
        if (shownEntity == EntityType.GUILD && !participatesGuild)
        {
            defaultTab?.button.Click();
            return;
        }
        Select(tab, LeaderboardRange.CLOSE);
        if (fake != null)
        {
            var (start, count, scroll) = FindFakeRange(fake.players, selfScore);
            ShowFake(start, count);
            StartRoutine(WaitForScroll(scroll));
            return;
        }
        var view = Begin();
        eventManager!.GetSelfLeaderboardScore(eventData!, shownLbType, GetCurrentLeaderboardKey() ?? "", (score, error) =>
        {
            if (!this.IsAlive() || view != views)
                return;
            if (error != null)
                ShowEmpty(error);
            else if (score == -1)
                ShowEmpty("LEADERBOARD_NOT_YET");
            else
            {
                selfScore = score;
                ShowClosePlayers(view);
            }
        });
    }

    /// The part of a made-up leaderboard around the player, and the scroll position of the player in it.
    (int Start, int Count, float Scroll) FindFakeRange(List<FakeLeaderboardData.PlayerData> players, long score)
    {
        var range = currentParams.closePlayersRange;
        var above = players.TakeWhile(p => p.score > score).Count();
        var start = Math.Max(0, above - range);
        var count = Math.Min(players.Count - start, 2 * range);
        return (start, count, 1 - (above - start + 1f) / (count + 1));
    }

    IEnumerator WaitForScroll(float value)
    {
        yield return null;
        Layout.Rebuild(scrollRect.content);
        scrollRect.verticalNormalizedPosition = value;
    }

    static void OpenMyProfile() => ProfilePopup.Open(new());

    /// Loads the profile again first if it is outdated.
    void OpenProfile(EntityScore entry)
    {
        if (!entry.playerData!.ShouldRefresh())
        {
            ProfilePopup.Open(new(entry.playerData));
            return;
        }
        UserGeneratedContentHelper.DownloadPublicProfile(entry.playerData.UserId, newer =>
        {
            if (!this.IsAlive())
                return;
            entry.playerData = newer ?? entry.playerData;
            ProfilePopup.Open(new(entry.playerData));
        });
    }

    /// Guilds without an id have no profile.
    static Action? OpenGuild(GuildInfo guild) => guild.id > 0 ? () => GuildProfilePopup.Open(new(guild)) : null;
}
