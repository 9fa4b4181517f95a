/*
 * Runs the event menu: Init prepares each page with the event, makes a tab for it and selects the
 * tab that the navigation data asks for. Selecting a tab leads to OpenPanel, which sets the name
 * on the hero's ribbon and lets the base class open the page. The event is read from the
 * navigation data at each use, so nothing may ask for it before that data is set.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Events;

/// Explains an event on four pages: rules, blessings, rewards and leaderboard.
public sealed partial class RulesRewardsMenu : TabPanelMenu<Tab, IRulesRewardsPanel>
{
    /// <summary>
    /// Tells the first enabling from a return to the menu.
    /// </summary>
    bool seen;

    RulesEventData eventData => ((OpeningEventData)data!).eventData;

    RulesRewardsMenu()
    {
        // The leaderboard is loaded during the transition.
        disableDuringLoading = false;
        headers = [new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT), new(HeaderEnum.TITLE, HeaderSide.LEFT)];
        musicConfigAsset = new("music/calm");
        LeaderboardPanel.Create(out leaderboardPanel);
    }

    public override void Init(NavigationLayerData navigationData)
    {
        // Has to come first, since eventData reads the stored navigation data.
        base.Init(navigationData);
        var record = (OpeningEventData)navigationData;
        // Index 1 places the timer between the back button and the title.
        if (eventData.HeaderEventTimer)
            headers.Insert(1, new(HeaderEnum.EVENT_TIMER, HeaderSide.LEFT));
        ShowFigure();
        // This order is the order of the tabs. Both forceTab and the badge on the last tab depend
        // on it.
        foreach (var panel in (IRulesRewardsPanel[])[rulesPanel, bonusPanel, rankingRewardsPanel, leaderboardPanel])
        {
            // The panel is initialized before its tab key is read. The tab is as wide as its text
            // plus 76, so a text of 124 gives 200.
            panel.Init(eventData);
            CreateTab(
                () => OpenPanel(panel.Title ?? eventData.TitleKey, panel),
                ClosePanel,
                panel.TabKey,
                () => Tab.Create(Skin.Print(TextProvider.GetText(panel.TabKey), 32, wrap: false).Measure().X + 76)
            );
        }
        // The last tab is the leaderboard, which carries the badge for places.
        tabs[^1].owner.With(Badge.Create(RectTransform.At(Anchor.UpperRight, 4, 2, 0, 0), new EventPlacesBadge { eventData = eventData }));
        // A negative forceTab opens the first page; 2 opens the rewards.
        OnSelect(tabs[Math.Max(0, record.forceTab)]);
    }

    public override void OpenPanel(string titleKey, IRulesRewardsPanel panel)
    {
        title.text = TextProvider.GetText(titleKey);
        base.OpenPanel(titleKey, panel);
    }

    /// Shows the hero of the event, or the one with the strongest boost.
    void ShowFigure()
    {
        var content = GameDataManager.Current!;
        // Tries the event's own hero, then the units named in the boosts, then any playable hero
        // the event boosts. Each step takes the first match in list order, and a boost whose unit
        // is unknown is skipped. Without a match the figure is left unset.
        var hero = (eventData as HeroEventData)?.unit
            ?? eventData
                .eventSharedData.eventScore.eventBoost.Where(b => b.modificatorType == UnitSelecterEnum.UNIT)
                .Select(b => content.GetPlayableUnitDataList().Values.FirstOrDefault(u => u.unitNameReference == b.unitNameReference))
                .FirstOrDefault(found => found != null)
            ?? content.GetPlayableUnitDataList().Values.FirstOrDefault(eventData.IsUnitBoosted);
        if (hero != null)
            figure.Init(hero, null, 1, 1, 0, true);
    }

    /// The time is below the title.
    public override void InitHeader()
    {
        base.InitHeader();
        // The blank second line at 60% size keeps room for the timer under the title.
        headerInstance?.SetTitle(
            TextProvider.GetText("EVENT_RULES_REWARDS_TITLE") + (eventData.HeaderEventTimer ? "\n<size=60%> </size>" : "")
        );
    }

    /// Scrolls to the top when the player returns.
    protected override void OnEnable()
    {
        base.OnEnable();
        // The first time, Init selects the page itself. Later the open page, if there is one, is
        // opened again with scroll value 1.
        if (seen)
            currentPanel?.Open(1);
        seen = true;
    }
}
