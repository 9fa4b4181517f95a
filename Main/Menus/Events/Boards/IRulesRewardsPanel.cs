using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Events;

/// A page of <see cref="RulesRewardsMenu"/>.
public interface IRulesRewardsPanel : ITabPanel
{
    /// The text of its tab.
    string TabKey { get; }
    void Init(RulesEventData happening);
}
