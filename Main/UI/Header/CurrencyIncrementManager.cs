/*
 * Gathers announced changes of currencies and items so that a counter can animate them later as
 * one. Each notification is merged into the pending entry for its currency or item id, and
 * counters fetch that entry with GetIncrement. Entries stay until ResetIncrements is called, so
 * until then the same change can be fetched again.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// A change that a counter animates.
public sealed class CurrencyIncrement(long oldValue, long newValue, bool bouncingText)
{
    public long oldValue = oldValue;
    public long newValue = newValue;
    public bool bouncingText = bouncingText;
}

/// Collects changes of currencies and items until the header shows them.
public sealed class CurrencyIncrementManager : Singleton<CurrencyIncrementManager>
{
    readonly Dictionary<CurrencyEnum, CurrencyIncrement> currencyIncrements = [];
    readonly Dictionary<int, CurrencyIncrement> itemIncrements = [];

    /// <summary>
    /// The source of the latest change of either kind; ResetIncrements leaves it as it is.
    /// </summary>
    public ReceivableSourceEnum latestIncrementSource { get; private set; }

    protected override void OnStart()
    {
        this.ListenFromLast(OnCurrencyVisual, Notification.Type.CURRENCY_VISUAL_UPDATE);
        this.ListenFromLast(OnItemVisual, Notification.Type.ITEM_VISUAL_UPDATE);
    }

    void OnCurrencyVisual(Notification notification)
    {
        // A notification of another type, or one without a currency, is ignored.
        if (notification is not CurrencyUpdateNotification { currency: { } currency } change)
            return;
        // Paid hard currency is filed under HARD, so both kinds share one entry.
        Add(
            currencyIncrements,
            currency == CurrencyEnum.HARD_PAID ? CurrencyEnum.HARD : currency,
            change.oldAmount,
            change.newAmount,
            change.bouncingText
        );
        latestIncrementSource = change.source;
    }

    void OnItemVisual(Notification notification)
    {
        if (notification is not ItemUpdateNotification change)
            return;
        Add(itemIncrements, change.itemId, change.oldAmount, change.newAmount, change.bouncingText);
        latestIncrementSource = change.source;
    }

    /// <summary>
    /// Joins changes that follow each other: 100 to 150 and then 150 to 170 becomes a single entry
    /// from 100 to 170.
    /// </summary>
    static void Add<T>(Dictionary<T, CurrencyIncrement> pending, T key, long old, long now, bool bouncing)
        where T : notnull
    {
        if (!pending.TryGetValue(key, out var known))
        {
            pending[key] = new(old, now, bouncing);
            return;
        }
        if (known.newValue != old)
            known.oldValue = old;
        known.newValue += now - old;
        // The latest change decides whether the number bounces.
        known.bouncingText = bouncing;
    }

    /// <summary>
    /// Null if nothing is pending. The result is the stored object and not a copy, so a later
    /// change of this currency alters it for its holder as well.
    /// </summary>
    public CurrencyIncrement? GetIncrement(CurrencyEnum currency) => currencyIncrements.GetValueOrDefault(currency);

    public CurrencyIncrement? GetIncrement(int itemId) => itemIncrements.GetValueOrDefault(itemId);

    public void ResetIncrements()
    {
        currencyIncrements.Clear();
        itemIncrements.Clear();
    }
}
