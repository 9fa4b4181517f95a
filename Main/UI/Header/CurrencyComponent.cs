/*
 * Supplies a header counter with the item, amount and pending change of one currency, and adds the
 * maximum to the text where there is one.
 */
using Tarnwick.Client;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// How much the player has of one currency.
public sealed class CurrencyComponent : ResourceComponent
{
    public CurrencyEnum currency;

    /// Shows the maximum, if the currency has one.
    public bool showMax = true;

    static CurrencyManager Purse => UserInfo.Get().CurrencyManager;

    protected override ItemData? Counted => GameDataManager.Current?.GetCurrencyItemData(currency);
    protected override long Held => Purse.GetVisualCurrency(currency);

    protected override CurrencyIncrement? GetIncrement(CurrencyIncrementManager incrementManager) =>
        incrementManager.GetIncrement(currency);

    public override void Refresh()
    {
        // A maximum of -1 means none. With 500 the format becomes "{0}/500", and abbreviation is
        // switched off so that the count is written in full beside it.
        if (showMax && Purse.GetCurrencyMax(currency) is not -1 and var max)
            (count.Text, count.bigNumbersMode) = ("{0}/" + max, false);
        base.Refresh();
        if (Counted is { } item)
            destination.SetDataId(item);
    }
}
