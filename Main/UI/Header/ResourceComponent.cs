using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// A counter in the header. It animates changes, and a press explains it.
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

    /// Shows a value at once, unless an animation to it is running.
    protected void Show(long held)
    {
        if (count.Increment?.newValue == held)
            return;
        count.Forget();
        count.DisplayValue(held);
    }

    /// Animates a change. It ends at what the player has now, because the account may have been loaded since.
    protected void Run(CurrencyIncrement increment, long held)
    {
        increment.newValue = held;
        // Completes a running animation, and starts again from the old value, because the counter may show the new one already.
        count.StopAnim();
        count.Increment = increment;
        count.DisplayValue(increment.oldValue);
        count.StartAnim();
    }
}
