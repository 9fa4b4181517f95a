using Tarnwick.Client;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// How much the player has of one currency.
public sealed class CurrencyComponent : ResourceComponent
{
    public CurrencyEnum currency;
    public bool showDecrement = true;
    public bool showMax;

    static CurrencyManager Purse => UserInfo.Get().CurrencyManager;

    protected override ItemData? Counted => GameDataManager.Current?.GetCurrencyItemData(currency);

    public override void Refresh()
    {
        if (showMax && Purse.GetCurrencyMax(currency) is not -1 and var max)
            count.Text = "{0}/" + TextProvider.BigNumbers(max);
        Show(Purse.GetVisualCurrency(currency));
        if (Counted is { } item)
            destination.SetDataId(item);
    }

    public override void Increment(CurrencyIncrementManager incrementManager)
    {
        // The maximum may have changed.
        Refresh();
        if (incrementManager.GetIncrement(currency) is not { } increment)
            return;
        if (increment.newValue < increment.oldValue && !showDecrement)
        {
            count.Forget();
            count.DisplayValue(increment.newValue);
            return;
        }
        Run(increment, Purse.GetVisualCurrency(currency));
    }
}
