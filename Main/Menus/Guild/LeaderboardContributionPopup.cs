using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Profile;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.Network;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Guild;

public sealed class LeaderboardContributionLayerData(string lbId, RulesEventData eventData)
    : NavigationLayerData(SceneType.MENU, ScreenType.LEADERBOARD_CONTRIBUTION_POPUP)
{
    /// The board of the guild's members.
    public readonly string lbId = lbId;
    public readonly RulesEventData eventData = eventData;
}

/// What each member did for the guild in one event.
public sealed class LeaderboardContributionPopup : BasePopup
{
    public required Label contributionText;
    public required SceneObject container,
        nobody;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var record = (LeaderboardContributionLayerData)navigationData;
        contributionText.text = TextProvider.GetText("CONTRIBUTION_DESCRIPTION_TEXT", TextProvider.GetText(record.eventData.EventName));
        Calls.GetGuildsInRange.Send(new(record.lbId, 1, long.MaxValue, GameConstants.guildMemberLimit, false), result =>
        {
            if (!this.IsAlive())
                return;
            if (!result.Succeeded(out LeaderboardRangeResponse? answer))
            {
                GenericErrorPopup.ShowError("LEADERBOARD_HISTORY_ERROR", result.error!, true, null);
                return;
            }
            nobody.SetActive(answer.entries.Count == 0);
            foreach (var entry in answer.entries)
            {
                var row = ContributionItem.Create();
                container.Add(row.owner);
                row.Init(entry, record.eventData.ScoreItem);
            }
        });
    }

    [Template("popup/LEADERBOARD_CONTRIBUTION_POPUP")]
    static SceneObject Create()
    {
        var words = Skin.Sentence("", 30);
        var list = Skin.Scroll(
            Skin.At(30, 130, 1040, 560),
            false,
            new Column { spacing = 8, childAlignment = Anchor.UpperCenter },
            out var scroll
        );
        var nobody = Skin.Text(Skin.Sentence("", 32), Skin.At(100, 340, 900, 80), "CONTRIBUTION_NOBODY");
        nobody.SetActive(false);
        return new(
            "Contributions",
            RectTransform.Fill(),
            new LeaderboardContributionPopup
            {
                contributionText = words,
                container = scroll.content.owner,
                nobody = nobody,
            }
        )
        {
            Skin.Window("Window", Skin.Middle(1100, 730, 0, 30), Skin.Words(TextProvider.GetText("LEADERBOARD"), 50), closes: true)
                .With(new SceneObject("Words", Skin.At(70, 66, 960, 56), words), list, nobody),
        };
    }
}

/// One member's part.
public sealed class ContributionItem : PlayerListItem
{
    public required Label rank,
        score;
    public required LoadedImage scoreIcon;

    public void Init(LeaderboardScore entry, ItemData? item)
    {
        base.Init();
        (rank.text, score.text) = (entry.rank.ToString(), TextProvider.BigNumbers(entry.score));
        scoreIcon.LoadIcon(item?.iconRef);
        UserGeneratedContentHelper.DownloadPublicProfile(entry.player, profile =>
        {
            if (this.IsAlive() && profile != null)
                Init(profile);
        });
    }

    public void OnClick()
    {
        if (player != null)
            ProfilePopup.Open(new(player));
    }

    public static ContributionItem Create()
    {
        ContributionItem made = null!;
        Label name = Skin.Print("", 36, wrap: false, smallest: 20, align: HorizontalAlignment.Left),
            place = Skin.Words("", 40, wrap: false, smallest: 24),
            score = Skin.Print("", 38, wrap: false, smallest: 22, align: HorizontalAlignment.Left);
        var infos = new CanvasGroup();
        SceneObject portrait = PlayerPicture.Create(Skin.At(116, 4, 86, 86), out var picture),
            coin = LoadedImage.Create(Skin.At(748, 20, 56, 56), out var sign);
        made = new()
        {
            nameText = name,
            icon = picture,
            infosHolder = infos,
            rank = place,
            score = score,
            scoreIcon = sign,
        };
        return new SceneObject(
            "Member",
            Skin.Middle(1000, 100),
            new Piece("panel-paper"),
            new Button(() => made.OnClick()) { isSoft = false },
            new GenericButtonSFX(GenericButtonSfxEnum.Open)
        )
        {
            new SceneObject("Place", Skin.At(20, 24, 84, 50), place),
            new SceneObject("Infos", RectTransform.Fill(), infos) { portrait, new SceneObject("Name", Skin.At(224, 24, 500, 50), name) },
            coin,
            new SceneObject("Score", Skin.At(814, 24, 160, 50), score),
        }.Add(made);
    }
}
