using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Events;

/// A page of the menu that explains an event.
public interface IRulesRewardsPanel : ITabPanel
{
    /// The text on its tab.
    string TabKey { get; }
    void Init(RulesEventData happening);
}
