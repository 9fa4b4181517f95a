/*
 * Builds the object tree of the event menu: backdrop, hero with name ribbon, paper page, tabs and
 * the four page panels. Create makes the menu first, because the tree is put together from its
 * fields. The pages are all added hidden, and the class opens one of them when a tab is selected.
 * The page panels share Column for areas that must stretch with the height of the window.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Events;

public sealed partial class RulesRewardsMenu
{
    /// <summary>
    /// The page starts at x = 24, so its right edge is at 24 + 1136 = 1160, which leaves the hero's
    /// picture at 1180 uncovered.
    /// </summary>
    const float pageWidth = 1136;

    /// A rectangle that reaches down to <paramref name="foot"/> points above the lower edge of the window.
    internal static RectTransform Column(float x, float y, float width, float foot) =>
        new()
        {
            anchorMin = new(0, 0),
            anchorMax = new(0, 1),
            offsetMin = new(x, foot),
            offsetMax = new(x + width, -y),
        };

    readonly RulesPanel rulesPanel = new();
    readonly RulesBonusPanel bonusPanel = new();
    readonly RankingRewardPanel rankingRewardsPanel = new();
    /// <summary>
    /// Has no initializer, because the constructor receives it from LeaderboardPanel.Create.
    /// </summary>
    readonly LeaderboardPanel leaderboardPanel;

    readonly Label title = Skin.Words("", 46, wrap: false, smallest: 26);

    /// The hero of the event.
    readonly UnitViewerSimple figure = new() { viewer = UnitViewerImage.Create(Skin.At(1180, 96, 400, 500)) };

    [Template("menu/RULES_REWARDS")]
    static SceneObject Create()
    {
        // The constructor runs before these assignments, so the leaderboard panel exists by the
        // time the tree below adds it.
        var menu = new RulesRewardsMenu
        {
            tabContainter = new("Tabs", Skin.At(60, 104, 1000, 100), new Row { spacing = 16, childAlignment = Anchor.LowerLeft }),
            tabPrefab = () => Tab.Create(),
        };
        return new("RulesRewards", RectTransform.Fill(), menu)
        {
            Skin.Ground("night-sky"),
            new SceneObject("Dusk", RectTransform.Fill(), new Image { color = Skin.Night.WithAlpha(0.25f), raycastTarget = false }),
            // In wide windows the page stays beside the hero.
            new SceneObject(
                "Middle",
                new RectTransform
                {
                    anchorMin = new(0.5f, 0),
                    anchorMax = new(0.5f, 1),
                    sizeDelta = new(1600, 0),
                }
            )
            {
                // This box has a fixed size and stays centred, while the page beside it stretches.
                // Both are 1600 wide around the same middle, so x positions in one match those in
                // the other.
                new SceneObject("Whose", Skin.Middle(1600, 900))
                {
                    new SceneObject("Glow", Skin.At(1130, 130, 520, 520), new Piece("glow") { raycastTarget = false, color = Skin.Honey }),
                    Skin.Art("cloud-stand", Skin.At(1196, 536, 370, 130)),
                    menu.figure.viewer!.owner,
                    Skin.Art("ribbon", Skin.At(1186, 582, 390, 100))
                        .With(new SceneObject("Name", RectTransform.Fill(56, 56, 6, 20), menu.title)),
                },
                new SceneObject("Page", Column(24, 188, pageWidth, 20))
                {
                    Skin.Art("shadow", RectTransform.Fill(-36, -36, -24, -48)),
                    new SceneObject("Paper", RectTransform.Fill(), new Piece("panel-page")),
                },
                menu.tabContainter,
                menu.rulesPanel.owner.Hidden(),
                menu.bonusPanel.owner.Hidden(),
                menu.rankingRewardsPanel.owner.Hidden(),
                menu.leaderboardPanel.owner.Hidden(),
            },
        };
    }
}
