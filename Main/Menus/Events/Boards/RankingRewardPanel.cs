using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Events;

/// What each place of a board earns, and which one is the player's.
public sealed class RankingRewardPanel : LeaderboardDependentPanel, IRulesRewardsPanel
{
    public required Label subTitle;
    public required Label rankTitle;
    public required Label rankText;
    public required ScrollView scrollRect;

    /// A newcomer's event has no prizes.
    public required SceneObject empty;
    public float timeBetweenEachReward = 0.1f;

    readonly List<RankingRewardEntry> itemsCache = [];
    int currentBracket;

    public string TabKey => "EVENT_RANKING_REWARD_TAB";
    public float ScrollValue => scrollRect.verticalNormalizedPosition;

    public void Init(RulesEventData happening)
    {
        InitLeaderboard(UserInfo.Get().EventHistoryManager, happening);
        subTitle.text = TextProvider.GetText(happening.RulesSubtitleKey);
    }

    public void Open(float scrollValue)
    {
        owner.SetActive(true);
        ShowBracket(currentBracket);
    }

    public void Close() => owner.SetActive(false);

    public override void SwitchLeaderboard()
    {
        base.SwitchLeaderboard();
        scrollRect.verticalNormalizedPosition = 1;
        ShowBracket(currentBracket);
    }

    public void ShowBracket(int bracket)
    {
        currentBracket = bracket;
        StopRoutines();
        StartRoutine(ShowRewards(leaderboardData?.brackets.ElementAtOrDefault(bracket)?.rankingRewards ?? []));
    }

    IEnumerator ShowRewards(List<RankingRewardData> rewards)
    {
        itemsCache.ForEach(i => i.owner.SetActive(false));
        rankTitle.text = TextProvider.GetText(KeyOf(shownLbType));
        var rank = eventData!.eventSharedData.isTutorial ? eventData.GetFakeRank() : GetCurrentLeaderboardRank();
        empty.SetActive(rewards.Count == 0);
        rankText.text = rank > 0 ? TextProvider.BigNumbers(rank) : "-";
        var previous = 0;
        foreach (var (i, reward) in rewards.Index())
        {
            if (i == itemsCache.Count)
            {
                itemsCache.Add(RankingRewardEntry.Create());
                scrollRect.content.owner.Add(itemsCache[i].owner);
            }
            itemsCache[i].owner.SetActive(true);
            itemsCache[i].Init(reward, previous, rank);
            previous = reward.objectives[0].goal;
            yield return Wait.Seconds(timeBetweenEachReward);
        }
    }
}

/// A place, or several in a row, with what they earn.
public sealed class RankingRewardEntry : Component
{
    public required Label rankTextMeshPro;
    public required SceneObject rewardContainer;
    public required SceneObject rankOneBackground;
    public required Piece background;

    /// Round what the player would earn now.
    public required SceneObject mine;

    /// −1 for a single place.
    int startRanking,
        endRanking;

    public void Init(RankingRewardData reward, int previous, int myRank)
    {
        (startRanking, endRanking) = (previous + 1, reward.objectives[0].goal);
        mine.SetActive(myRank >= startRanking && myRank <= endRanking);
        var isFirst = (startRanking, endRanking) == (1, 1);
        if (startRanking == endRanking)
            startRanking = -1;
        rankOneBackground.SetActive(isFirst);
        background.Name = isFirst ? "panel-ready" : "panel-paper";
        rankTextMeshPro.owner.SetActive(!isFirst);
        rankTextMeshPro.text = TextProvider.GetText(
            reward.localizationText,
            startRanking == -1 ? $"{endRanking}" : $"{startRanking} – {endRanking}"
        );
        foreach (var old in rewardContainer.Children.ToList())
            old.Destroy();
        foreach (var loot in reward.loots)
            if (loot.GetLootData() is SimpleLootData { itemData: { } item } simple)
            {
                var cell = UIReward.Create(90);
                rewardContainer.Add(cell.owner);
                cell.Init(item, simple.quantity);
            }
    }

    public static RankingRewardEntry Create()
    {
        var places = Skin.Print("", 44, wrap: false, smallest: 24, align: HorizontalAlignment.Left);
        var paper = new Piece("panel-paper");
        var first = LeaderboardItem.Place(Skin.At(138, 0, 100, 104), out _, out var one, out _);
        one.text = "1";
        var rewards = new SceneObject("Rewards", Skin.At(420, 5, 616, 94), new Row { spacing = 18, childAlignment = Anchor.MiddleRight });
        var entry = new RankingRewardEntry
        {
            rankTextMeshPro = places,
            rewardContainer = rewards,
            rankOneBackground = first,
            background = paper,
            mine = Skin.Art("chosen", RectTransform.Fill(-6, -6, -6, -6)),
        };
        _ = new SceneObject("Reward", Skin.Middle(LeaderboardItem.Width, 104), paper, entry)
        {
            Skin.Text(
                Skin.Sentence("", 32, smallest: 20, align: HorizontalAlignment.Left),
                Skin.At(44, 26, 100, 48),
                "EVENT_RANKING_RANK_TITLE"
            ),
            first,
            new SceneObject("Places", Skin.At(150, 24, 260, 52), places),
            rewards,
            entry.mine,
        };
        return entry;
    }
}
