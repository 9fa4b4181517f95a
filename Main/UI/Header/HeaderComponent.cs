using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// One part of the bar: a counter, a button, the title.
public abstract class HeaderComponent : Component
{
    public HeaderEnum type;
    public HeaderSide Side { get; set; }

    public virtual void Refresh() { }

    public virtual void Increment(CurrencyIncrementManager incrementManager) { }
}
