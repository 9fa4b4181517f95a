using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// A number in the bar. It runs to what has changed, and a press tells what it counts.
public abstract class ResourceComponent : HeaderComponent, IToolTipHandler
{
    public readonly AnimatedCount count = new() { text = Skin.Words("", 30, wrap: false, smallest: 18) };

    /// Where rewards of this kind fly to.
    public readonly ParticleForceFieldProvider destination = new();

    protected abstract ItemData? Counted { get; }

    AssetReference? IToolTipHandler.Icon => Counted?.iconRef;
    string IToolTipHandler.NameKey => Counted?.nameLoca ?? "";
    string IToolTipHandler.DescKey => Counted?.descriptionLoca ?? "";
    RectTransform IToolTipHandler.IconTransform => owner.rect!;
    bool IToolTipHandler.ToolTipCondition => Counted != null;

    /// At once, unless the number is running there already. Any other run has been overtaken.
    protected void Show(long held)
    {
        if (count.Increment?.newValue == held)
            return;
        count.Forget();
        count.DisplayValue(held);
    }

    protected void Run(CurrencyIncrement increment)
    {
        // What was under way has arrived by now, and the bar may have been filled since the change.
        count.StopAnim();
        count.Increment = increment;
        count.DisplayValue(increment.oldValue);
        count.StartAnim();
    }
}
