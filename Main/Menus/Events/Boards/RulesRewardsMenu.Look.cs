using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Events;

public sealed partial class RulesRewardsMenu
{
    const float pageWidth = 1136;

    /// Down to so much above the foot of the window, however high that is.
    internal static RectTransform Column(float x, float y, float width, float foot) =>
        new()
        {
            anchorMin = new(0, 0),
            anchorMax = new(0, 1),
            offsetMin = new(x, foot),
            offsetMax = new(x + width, -y),
        };

    [Template("menu/RULES_REWARDS")]
    static SceneObject Create()
    {
        var name = Skin.Words("", 46, wrap: false, smallest: 26);
        SceneObject rules = Rules(out var rulesPanel),
            bonus = Bonus(out var bonusPanel),
            rewards = Rewards(out var rewardsPanel),
            board = LeaderboardPanel.Create(out var leaderboardPanel),
            hero = UnitViewerImage.Create(Skin.At(1180, 96, 400, 500), out var viewer),
            tabs = new("Tabs", Skin.At(60, 104, 1000, 100), new Row { spacing = 16, childAlignment = Anchor.LowerLeft });
        foreach (var panel in (ReadOnlySpan<SceneObject>)[rules, bonus, rewards, board])
            panel.SetActive(false);
        return new(
            "RulesRewards",
            RectTransform.Fill(),
            new RulesRewardsMenu
            {
                tabContainter = tabs,
                tabPrefab = () => Tab.Create(),
                rulesPanel = rulesPanel,
                bonusPanel = bonusPanel,
                rankingRewardsPanel = rewardsPanel,
                leaderboardPanel = leaderboardPanel,
                title = name,
                figure = new() { viewer = viewer },
            }
        )
        {
            Skin.Ground("night-sky"),
            new SceneObject("Dusk", RectTransform.Fill(), new Image { color = Skin.Night.WithAlpha(0.25f), raycastTarget = false }),
            // In wide windows the page stays with the one whose event it is.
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
                new SceneObject("Whose", Skin.Middle(1600, 900))
                {
                    new SceneObject("Glow", Skin.At(1130, 130, 520, 520), new Piece("glow") { raycastTarget = false, color = Skin.Honey }),
                    Skin.Art("cloud-stand", Skin.At(1196, 536, 370, 130)),
                    hero,
                    Skin.Art("ribbon", Skin.At(1186, 582, 390, 100)).With(new SceneObject("Name", RectTransform.Fill(56, 56, 6, 20), name)),
                },
                new SceneObject("Page", Column(24, 188, pageWidth, 20))
                {
                    Skin.Art("shadow", RectTransform.Fill(-36, -36, -24, -48)),
                    new SceneObject("Paper", RectTransform.Fill(), new Piece("panel-page")),
                },
                tabs,
                rules,
                bonus,
                rewards,
                board,
            },
        };
    }

    static SceneObject Rules(out RulesPanel panel)
    {
        Label title = Skin.Print("", 58, wrap: false, smallest: 34),
            subTitle = Skin.Sentence("", 34, smallest: 22),
            rules = Skin.Sentence("", 42, Skin.Ink, smallest: 22),
            time = Skin.Words("", 40, wrap: false, smallest: 24);
        rules.lineHeight = 1.25f;
        var clock = new SceneObject("Time", Skin.AtBottom(418, 100, 348, 84), new Piece("panel-dusk") { raycastTarget = false })
        {
            new SceneObject("Middle", RectTransform.Fill(20, 20, 0, 8), new Row { spacing = 16, childAlignment = Anchor.MiddleCenter })
            {
                Skin.Art("sign-clock", Skin.Middle(50, 50)),
                new SceneObject("Left", Skin.Middle(40, 50), time),
            },
        };
        var timer = new HeroEventTimer
        {
            timer = new() { timerText = time, container = clock },
        };
        panel = new()
        {
            title = title,
            subTitle = subTitle,
            rules = rules,
            timer = timer,
        };
        return new("Rules", RectTransform.Fill(), panel)
        {
            Skin.Art("notice", Column(76, 226, 1032, 62)),
            new SceneObject("Castle", Skin.AtBottom(700, 72, 400, 376), new RectMask())
            {
                new SceneObject(
                    "Towers",
                    Skin.At(0, 0, 420, 420),
                    new Piece("castle") { raycastTarget = false, color = Color.White.WithAlpha(0.16f) }
                ),
            },
            new SceneObject("Title", Skin.At(112, 264, 960, 76), title),
            new SceneObject("SubTitle", Skin.At(112, 340, 960, 48), subTitle),
            new SceneObject("Line", Skin.At(392, 398, 400, 4), new Image { color = Color.Hex("#D9A56A"), raycastTarget = false }),
            new SceneObject("Text", Column(132, 414, 920, 196), rules),
            new SceneObject("Timer", RectTransform.Fill(), timer) { clock },
        };
    }

    static SceneObject Bonus(out RulesBonusPanel panel)
    {
        var list = Skin.Scroll(
            Column(48, 212, 1088, 44),
            true,
            new Row
            {
                spacing = 24,
                padding = new(20, 20, 14, 14),
                childAlignment = Anchor.MiddleLeft,
            },
            out var scroll
        );
        var empty = Skin.Text(Skin.Sentence("", 36), Skin.Middle(960, 100, -208, 80), "EVENT_NO_BONUS");
        panel = new() { scrollRect = scroll, emptyBlessingText = empty };
        return new("Bonus", RectTransform.Fill(), panel) { list, empty };
    }

    static SceneObject Rewards(out RankingRewardPanel panel)
    {
        RankingRewardPanel made = null!;
        Label subTitle = Skin.Print("", 38, wrap: false, smallest: 22, align: HorizontalAlignment.Left),
            rankTitle = Skin.Sentence("", 30, smallest: 20, align: HorizontalAlignment.Right),
            rank = Skin.Print("", 44, wrap: false, smallest: 26);
        var list = Skin.Scroll(
            Column(44, 296, 1096, 40),
            false,
            new Column
            {
                spacing = 6,
                padding = new(0, 0, 4, 8),
                childAlignment = Anchor.UpperCenter,
            },
            out var scroll
        );
        var other = LeaderboardDependentPanel.CreateSwitch(
            Skin.AtBottom(1184, 22, 392, 90),
            () => made.SwitchLeaderboard(),
            out var button,
            out var states
        );
        var nothing = Skin.Text(Skin.Sentence("", 36), Skin.Middle(960, 110, -208, 105), "EVENT_NO_PRIZES");
        panel = made = new()
        {
            switchButton = button,
            states = states,
            subTitle = subTitle,
            rankTitle = rankTitle,
            rankText = rank,
            scrollRect = scroll,
            empty = nothing,
        };
        return new("Rewards", RectTransform.Fill(), panel)
        {
            new SceneObject("SubTitle", Skin.At(76, 228, 640, 58), subTitle),
            new SceneObject("Whose", Skin.At(724, 234, 180, 44), rankTitle),
            new SceneObject("Rank", Skin.At(924, 222, 192, 68), new Piece("panel-inset") { raycastTarget = false })
            {
                new SceneObject("Number", RectTransform.Fill(12, 12), rank),
            },
            list,
            nothing,
            other,
        };
    }
}
