using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// One part of the header, such as a counter, a button or the title.
public abstract class HeaderComponent : Component
{
    public HeaderEnum type;
    public HeaderSide Side { get; set; }

    public virtual void Refresh() { }

    public virtual void Increment(CurrencyIncrementManager incrementManager) { }
}
