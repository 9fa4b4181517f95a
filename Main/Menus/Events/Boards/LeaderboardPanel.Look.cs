/*
 * Builds the scene objects of the leaderboard in two forms. Create adds the tabs for both views
 * and the button that switches boards, while CreateList leaves these null, so the rest of the
 * class has to allow for their absence. The constructor attaches the panel to its scene object,
 * which gives both methods the owner they use.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Events;

public sealed partial class LeaderboardPanel
{
    LeaderboardPanel(RectTransform rect)
    {
        scrollRect = Skin.Scroll(
            rect,
            false,
            new Column
            {
                spacing = 7,
                padding = new(0, 0, 14, 8),
                childAlignment = Anchor.UpperCenter,
            }
        );
        empty = Skin.Text(Skin.Sentence("", 34), Skin.Middle(rect.sizeDelta.X - 120, 120), "CONTRIBUTION_NOBODY").Hidden();
        new SceneObject("Leaderboard", RectTransform.Fill()) { scrollRect.owner.With(loadingIcon, empty) }.Add(this);
    }

    /// The page of an event's menu, with buttons for its boards and views.
    public static SceneObject Create(out LeaderboardPanel panel)
    {
        // Assigned first, because the tabs take their callbacks from this instance and AddSwitch
        // adds its button to its owner.
        panel = new(RulesRewardsMenu.Column(44, 208, 1096, 40));
        panel.defaultTab = ViewTab.Create("LEADERBOARD_TOP", panel.DisplayTop);
        panel.closeTab = ViewTab.Create("LEADERBOARD_CLOSE", panel.DisplayClose);
        panel.owner.Add(
            new SceneObject("Views", Skin.AtBottom(1184, 118, 392, 90), new Row { spacing = 8, childAlignment = Anchor.MiddleCenter })
            {
                panel.defaultTab.owner,
                panel.closeTab.owner,
            }
        );
        panel.AddSwitch();
        return panel.owner;
    }

    /// Only the list.
    public static SceneObject CreateList(RectTransform rect, out LeaderboardPanel panel) => (panel = new(rect)).owner;
}
