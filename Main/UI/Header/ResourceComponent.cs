using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// A counter in the header, which a press explains. It follows the purse; only gains wait until the header lets them fly.
public abstract class ResourceComponent : HeaderComponent, IToolTipHandler
{
    public readonly AnimatedCount count = new() { text = Skin.Words("", 30, wrap: false, smallest: 18) };

    /// Where rewards of this kind fly to.
    public readonly ParticleForceFieldProvider destination = new();

    public bool showDecrement = true;

    protected abstract ItemData? Counted { get; }

    /// What the player has, without gains that are still held back.
    protected abstract long Held { get; }

    AssetReference? IToolTipHandler.Icon => Counted?.iconRef;
    string IToolTipHandler.NameKey => Counted?.nameLoca ?? "";
    string IToolTipHandler.DescKey => Counted?.descriptionLoca ?? "";
    RectTransform IToolTipHandler.IconTransform => owner.rect!;
    bool IToolTipHandler.ToolTipCondition => Counted != null;

    protected abstract CurrencyIncrement? GetIncrement(CurrencyIncrementManager incrementManager);

    /// What is spent is shown as soon as no window covers the header, and so is what a hero's page gives back. A session that ends empties
    /// the purse, but spends nothing.
    protected override void OnFrame()
    {
        if (
            User.instance.IsAccountLoaded()
            && Navigation.ActivePopup is null or { isUnderHeader: true }
            && CurrencyIncrementManager.instance is { } increments
            && (
                Math.Max(0, Held) < count.Goal
                || Held > count.Goal && increments.latestIncrementSource == ReceivableSourceEnum.UNIT_DETAILS_SPENDING
            )
        )
            Increment(increments);
    }

    /// Shows the present value, unless an animation to it is running.
    public override void Refresh()
    {
        if (count.Increment?.newValue == Held)
            return;
        count.Forget();
        count.DisplayValue(Held);
    }

    /// Animates a change once. It ends at what the player has now, because the account may have been loaded since.
    public override void Increment(CurrencyIncrementManager incrementManager)
    {
        Refresh();
        if (GetIncrement(incrementManager) is not { } change || change.oldValue == change.newValue)
            return;
        if (change.newValue > change.oldValue || showDecrement)
        {
            // Completes a running animation, and starts again from the old value, because the counter may show the new one already.
            count.StopAnim();
            count.Increment = new(change.oldValue, Held, change.bouncingText);
            count.DisplayValue(change.oldValue);
            count.StartAnim();
        }
        change.oldValue = change.newValue;
    }
}
