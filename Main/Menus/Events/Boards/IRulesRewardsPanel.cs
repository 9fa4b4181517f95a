using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Events;

/// A page of <see cref="RulesRewardsMenu"/>.
public interface IRulesRewardsPanel : ITabPanel
{
    /// The text of its tab.
    string TabKey { get; }

    /// The title of the menu while the page is open. Null for that of the event.
    string? Title => null;

    void Init(RulesEventData happening);
}
