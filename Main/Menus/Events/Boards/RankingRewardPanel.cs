/*
 * Lists the rewards for each range of places in one leaderboard bracket and marks the range that
 * holds the player's rank. Init hands the event to the base class and has to run before the page
 * is opened. Open, SwitchLeaderboard and outside callers go through ShowBracket, which stops the
 * running routine and starts ShowRewards afresh. That routine fills RankingRewardEntry rows one
 * after another and tells each row where the one before it ended.
 */
using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Events;

/// The rewards for the places of a leaderboard, with the player's own place.
public sealed class RankingRewardPanel : LeaderboardDependentPanel, IRulesRewardsPanel
{
    const float timeBetweenEachReward = 0.1f;

    readonly Label subTitle = Skin.Print("", 38, wrap: false, smallest: 22, align: HorizontalAlignment.Left);
    readonly Label rankTitle = Skin.Sentence("", 30, smallest: 20, align: HorizontalAlignment.Right);
    readonly Label rankText = Skin.Print("", 44, wrap: false, smallest: 26);
    readonly ScrollView scrollRect = Skin.Scroll(
        RulesRewardsMenu.Column(44, 296, 1096, 40),
        false,
        new Column
        {
            spacing = 6,
            padding = new(0, 0, 4, 8),
            childAlignment = Anchor.UpperCenter,
        }
    );

    /// Shown for events without rewards, such as tutorial events.
    readonly SceneObject empty = Skin.Text(Skin.Sentence("", 36), Skin.Middle(960, 110, -208, 105), "EVENT_NO_PRIZES");
    /// <summary>
    /// Rows are kept for reuse and never removed, so index i here is also the i-th row of the
    /// scroll content.
    /// </summary>
    readonly List<RankingRewardEntry> itemsCache = [];
    int currentBracket;

    public RankingRewardPanel()
    {
        new SceneObject("Rewards", RectTransform.Fill())
        {
            new SceneObject("SubTitle", Skin.At(76, 228, 560, 58), subTitle),
            new SceneObject("Whose", Skin.At(644, 234, 260, 44), rankTitle),
            new SceneObject("Rank", Skin.At(924, 222, 192, 68), new Piece("panel-inset") { raycastTarget = false })
            {
                new SceneObject("Number", RectTransform.Fill(12, 12), rankText),
            },
            scrollRect.owner,
            empty,
        }.Add(this);
        AddSwitch();
    }

    public string TabKey => "EVENT_RANKING_REWARD_TAB";
    public float ScrollValue => scrollRect.verticalNormalizedPosition;

    public void Init(RulesEventData happening)
    {
        InitLeaderboard(UserInfo.Get().EventHistoryManager, happening);
        subTitle.text = TextProvider.GetText(happening.RulesSubtitleKey);
    }

    /// <summary>
    /// The scroll value is not used. Filling the list again reads the player's rank anew each time
    /// the page opens.
    /// </summary>
    public void Open(float scrollValue)
    {
        owner.Active = true;
        ShowBracket(currentBracket);
    }

    public void Close() => owner.Active = false;

    public override void SwitchLeaderboard()
    {
        base.SwitchLeaderboard();
        scrollRect.verticalNormalizedPosition = 1;
        ShowBracket(currentBracket);
    }

    /// <summary>
    /// Missing leaderboard data, a bracket index outside the list and a bracket without rewards all
    /// end as an empty list, which makes ShowRewards show the "no prizes" text.
    /// </summary>
    public void ShowBracket(int bracket)
    {
        currentBracket = bracket;
        // Two routines at once would write into the same cached rows and mix the rewards of two
        // brackets.
        StopRoutines();
        StartRoutine(ShowRewards(leaderboardData?.brackets.ElementAtOrDefault(bracket)?.rankingRewards ?? []));
    }

    IEnumerator ShowRewards(List<RankingRewardData> rewards)
    {
        // The bracket shown before may have had more rows than this one, so all are hidden and
        // only the needed ones come back.
        itemsCache.ForEach(i => i.owner.Active = false);
        rankTitle.text = TextProvider.GetText(KeyOf(shownLbType));
        var rank = eventData!.eventSharedData.isTutorial ? eventData.GetFakeRank() : GetCurrentLeaderboardRank();
        empty.Active = rewards.Count == 0;
        EventRankWidget.SetRank(rankText, rank);
        var previous = 0;
        foreach (var (i, reward) in rewards.Index())
        {
            // With 3 cached rows and 5 rewards, new rows are made only for i = 3 and i = 4.
            if (i == itemsCache.Count)
            {
                itemsCache.Add(new());
                scrollRect.content.owner.Add(itemsCache[i].owner);
            }
            itemsCache[i].owner.Active = true;
            itemsCache[i].Init(reward, previous, rank);
            // Rewards must be sorted by rising goal and have at least one objective each. Goals 1,
            // 3 and 10 become the places 1, 2–3 and 4–10.
            previous = reward.objectives[0].goal;
            yield return Wait.Seconds(timeBetweenEachReward);
        }
    }
}

/// A place or a range of places, with its rewards.
public sealed class RankingRewardEntry : Component
{
    readonly Piece background = new("panel-paper");
    readonly Label rankTextMeshPro = Skin.Print("", 44, wrap: false, smallest: 24, align: HorizontalAlignment.Left);
    readonly PlaceSign rankOneBackground = new(Skin.At(138, 0, 100, 104));
    readonly SceneObject rewardContainer = new(
        "Rewards",
        Skin.At(420, 5, 616, 94),
        new Row { spacing = 18, childAlignment = Anchor.MiddleRight }
    );

    /// Marks the player's present reward.
    readonly SceneObject mine = Skin.Art("chosen", RectTransform.Fill(-6, -6, -6, -6));

    public RankingRewardEntry()
    {
        // The sign always reads 1, so Init only has to switch it on or off.
        rankOneBackground.Show(1);
        new SceneObject("Reward", Skin.Middle(LeaderboardItem.Width, 104), background)
        {
            Skin.Text(
                Skin.Sentence("", 32, smallest: 20, align: HorizontalAlignment.Left),
                Skin.At(44, 26, 100, 48),
                "EVENT_RANKING_RANK_TITLE"
            ),
            rankOneBackground.owner,
            new SceneObject("Places", Skin.At(150, 24, 260, 52), rankTextMeshPro),
            rewardContainer,
            mine,
        }.Add(this);
    }

    public void Init(RankingRewardData reward, int previous, int myRank)
    {
        // With previous = 3 and a goal of 10 the row covers places 4 to 10, so rank 7 lights the
        // mark. A rank of 0 matches no row, as the first one starts at 1.
        var (first, last) = (previous + 1, reward.objectives[0].goal);
        mine.Active = myRank >= first && myRank <= last;
        var isFirst = last == 1;
        rankOneBackground.owner.Active = isFirst;
        background.Name = isFirst ? "panel-ready" : "panel-paper";
        rankTextMeshPro.owner.Active = !isFirst;
        rankTextMeshPro.text = TextProvider.GetText(reward.localizationText, first == last ? $"{last}" : $"{first} – {last}");
        // A reused row still holds the cells of its last reward. The copy made by ToList keeps the
        // loop valid while children are destroyed.
        foreach (var old in rewardContainer.Children.ToList())
            old.Destroy();
        // Only simple loot with an item gets a cell; other kinds are passed over.
        foreach (var loot in reward.loots)
            if (loot.GetLootData() is SimpleLootData { itemData: { } item } simple)
            {
                var cell = UIReward.Create(90);
                rewardContainer.Add(cell.owner);
                cell.Init(item, simple.quantity);
            }
    }
}
