/*
 * Shows the leaderboard of one event in a popup. The caller hands over the board's id and the
 * event in a LeaderboardContributionLayerData. Create builds the popup and its window first, and
 * Init then fills the sentence and the panel from that data.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Events;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Guild;

public sealed class LeaderboardContributionLayerData(string lbId, RulesEventData eventData)
    : NavigationLayerData(SceneType.MENU, ScreenType.LEADERBOARD_CONTRIBUTION_POPUP)
{
    public readonly string lbId = lbId;
    public readonly RulesEventData eventData = eventData;
}

/// The score of each member in one event.
public sealed class LeaderboardContributionPopup : BasePopup
{
    readonly Label contributionText = Skin.Sentence("", 30);
    readonly SceneObject list;
    readonly LeaderboardPanel leaderboardPanel;

    LeaderboardContributionPopup()
    {
        list = LeaderboardPanel.CreateList(Skin.At(32, 130, 1096, 570), out leaderboardPanel);
        // Asks for as many places as a guild can have members. Set in the constructor, so it is in
        // place before Init starts the panel.
        leaderboardPanel.lbParameters = [new() { topPlayersRange = GameConstants.guildMemberLimit }];
    }

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        // The cast throws if the popup is opened with another kind of data.
        var record = (LeaderboardContributionLayerData)navigationData;
        // The event's name is a text key itself, so it is looked up first and then passed into the
        // sentence.
        contributionText.text = TextProvider.GetText("CONTRIBUTION_DESCRIPTION_TEXT", TextProvider.GetText(record.eventData.EventName));
        leaderboardPanel.Init(record.lbId, record.eventData.ScoreItem);
    }

    [Template("popup/LEADERBOARD_CONTRIBUTION_POPUP")]
    static SceneObject Create()
    {
        var popup = new LeaderboardContributionPopup();
        return new("Contributions", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(1160, 740, 0, 30), Skin.Words(TextProvider.GetText("LEADERBOARD"), 50), closes: true)
                .With(new SceneObject("Words", Skin.At(100, 66, 960, 56), popup.contributionText), popup.list),
        };
    }
}
