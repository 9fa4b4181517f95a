using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Events;

public sealed partial class LeaderboardPanel
{
    /// The page of an event's menu, with its buttons beside it.
    public static SceneObject Create(out LeaderboardPanel panel)
    {
        LeaderboardPanel made = null!;
        ViewTab top = ViewTab.Create("LEADERBOARD_TOP", t => made.DisplayTop(t)),
            close = ViewTab.Create("LEADERBOARD_CLOSE", t => made.DisplayClose(t));
        var views = new SceneObject(
            "Views",
            Skin.AtBottom(1184, 118, 392, 90),
            new Row { spacing = 8, childAlignment = Anchor.MiddleCenter }
        )
        {
            top.owner,
            close.owner,
        };
        var other = CreateSwitch(Skin.AtBottom(1184, 22, 392, 90), () => made.SwitchLeaderboard(), out var button, out var states);
        var page = CreateList(RulesRewardsMenu.Column(44, 208, 1096, 40), out panel);
        made = panel;
        (panel.switchButton, panel.states, panel.defaultTab, panel.closeTab) = (button, states, top, close);
        return page.With(views, other);
    }

    /// Only the rows.
    public static SceneObject CreateList(RectTransform rect, out LeaderboardPanel panel)
    {
        var list = Skin.Scroll(
            rect,
            false,
            new Column
            {
                spacing = 7,
                padding = new(0, 0, 14, 8),
                childAlignment = Anchor.UpperCenter,
            },
            out var scroll
        );
        SceneObject waiting = Skin.Art("sign-clock", Skin.Middle(90, 90), new SlowTurn()),
            nobody = Skin.Text(Skin.Sentence("", 34), Skin.Middle(rect.sizeDelta.X - 120, 120), "CONTRIBUTION_NOBODY");
        nobody.SetActive(false);
        panel = new()
        {
            scrollRect = scroll,
            loadingIcon = waiting,
            empty = nobody,
        };
        return new("Leaderboard", RectTransform.Fill(), panel) { list.With(waiting, nobody) };
    }
}

/// Chooses whether one looks at the top or around oneself.
public sealed class ViewTab : Tab
{
    public static ViewTab Create(string key, Action<Tab> choose)
    {
        var words = Skin.Words("", 36, wrap: false, smallest: 22);
        var look = new Piece("panel-dusk");
        var button = new Button { isSoft = false };
        var tab = new ViewTab
        {
            title = words,
            bg = look,
            button = button,
        };
        button.onClick.Add(() => choose(tab));
        _ = new SceneObject("View", Skin.Middle(192, 90), look, button, new Core.GenericButtonSFX(Core.GenericButtonSfxEnum.Select), tab)
        {
            new SceneObject("Title", RectTransform.Fill(14, 14, 4, 12), words),
        };
        tab.Init(key);
        return tab;
    }

    protected override void Show(bool selected) => bg.Name = selected ? "button-blue" : "panel-dusk";
}
