/*
 * Holds an owned and a displayed amount for each currency and tells listeners about the two in
 * separate notifications. SetCurrency changes the owned amount at once. The display follows at
 * once only if source and sourceOfChange are equal; otherwise the change waits in
 * waitingCurrencies until OnForceReceivable is called with its source, or until OnForceCurrency
 * needs it. SetCurrencies starts over from the account and drops what is waiting.
 */
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// The player's currencies: the owned amount, and the displayed one, which can stay lower until a reward screen has shown the gain. Hard
/// currency that was paid for and that was given are shown as one.
public sealed class CurrencyManager
{
    public static readonly int CURRENCY_COUNT = Enum.GetValues<CurrencyEnum>().Length;

    readonly record struct CurrencyWaiter(CurrencyEnum currencyEnum, long amount, ReceivableSourceEnum source);

    readonly List<CurrencyWaiter> waitingCurrencies = [];
    /// <summary>
    /// Indexed by the number of the enum value, so those numbers must run from 0 without gaps.
    /// SetCurrencies fills a shorter list up for the same reason.
    /// </summary>
    List<AccountCurrency> currencies = [.. Enumerable.Range(0, CURRENCY_COUNT).Select(_ => new AccountCurrency())];

    static bool IsHard(CurrencyEnum currency) => currency is CurrencyEnum.HARD or CurrencyEnum.HARD_PAID;

    public static bool IsSimilar(CurrencyEnum one, CurrencyEnum two) => one == two || IsHard(one) && IsHard(two);

    public AccountCurrency GetAccountCurrency(CurrencyEnum currency) => currencies[(int)currency];

    /// <summary>
    /// HARD includes the paid amount, but HARD_PAID does not include the given one: 30 given and 20
    /// paid are 50 and 20. GetVisualCurrency adds both for either.
    /// </summary>
    public long GetCurrency(CurrencyEnum currency) =>
        GetAccountCurrency(currency).currentValue
        + (currency == CurrencyEnum.HARD ? GetAccountCurrency(CurrencyEnum.HARD_PAID).currentValue : 0);

    public long GetVisualCurrency(CurrencyEnum currency) =>
        IsHard(currency)
            ? GetAccountCurrency(CurrencyEnum.HARD).visualValue + GetAccountCurrency(CurrencyEnum.HARD_PAID).visualValue
            : GetAccountCurrency(currency).visualValue;

    /// −1 for no limit.
    public long GetCurrencyMax(CurrencyEnum currency)
    {
        if (!IsHard(currency))
            return GetAccountCurrency(currency).GetMaxValue();
        var (given, paid) = (GetAccountCurrency(CurrencyEnum.HARD).GetMaxValue(), GetAccountCurrency(CurrencyEnum.HARD_PAID).GetMaxValue());
        // −1 must not enter the sum: 100 and −1 would give a limit of 99.
        return given == -1 || paid == -1 ? -1 : given + paid;
    }

    public long GetCurrencyTotal(CurrencyEnum currency) => GetAccountCurrency(currency).totalCurrency;

    /// Sets all amounts from the account and displays them.
    public void SetCurrencies(List<AccountCurrency> list, ReceivableSourceEnum source)
    {
        currencies = list;
        // The displayed amounts become the owned ones below, so a change that went on waiting
        // would later be shown twice.
        waitingCurrencies.Clear();
        while (list.Count < CURRENCY_COUNT)
            list.Add(new());
        for (var i = 0; i < list.Count; i++)
        {
            list[i] ??= new();
            list[i].visualValue = list[i].currentValue;
        }
        Tell(false, null, -1, -1, source, false);
    }

    public void SetCurrency(CurrencyEnum currency, long newAmount, ReceivableSourceEnum source, ReceivableSourceEnum sourceOfChange) =>
        SetCurrency(currency, GetAccountCurrency(currency).currentValue, newAmount, source, sourceOfChange, false);

    /// <summary>
    /// Adds newAmount − oldAmount instead of storing newAmount: with 120 owned, a call from 100 to
    /// 130 leaves 150.
    /// </summary>
    public void SetCurrency(
        CurrencyEnum currency,
        long oldAmount,
        long newAmount,
        ReceivableSourceEnum source,
        ReceivableSourceEnum sourceOfChange,
        bool boundingText
    )
    {
        var entry = GetAccountCurrency(currency);
        // The experience starts again with each player level.
        if (currency == CurrencyEnum.PLAYER_XP && newAmount < oldAmount)
            entry.currentValue = oldAmount = 0;
        var shown = GetVisualCurrency(currency);
        // When experience goes from 90 to 20 with a new level, oldAmount is 0 by now, so this is a
        // gain of 20, not a loss of 70.
        var change = newAmount - oldAmount;
        entry.currentValue += change;
        // Only gains are summed, so spending does not lower the total.
        if (change > 0)
            entry.totalCurrency += change;
        // Owned amounts of hard currency are told as one sum: with 30 given, paid going from 20 to
        // 25 is told as 50 to 55.
        var other = currency switch
        {
            CurrencyEnum.HARD_PAID => GetAccountCurrency(CurrencyEnum.HARD).currentValue,
            CurrencyEnum.HARD => GetAccountCurrency(CurrencyEnum.HARD_PAID).currentValue,
            _ => 0,
        };
        if (sourceOfChange == source)
        {
            entry.visualValue += change;
            if (shown < 0)
                OnForceCurrency(currency, shown);
            Tell(true, currency, shown, GetVisualCurrency(currency), source, boundingText);
        }
        else
            waitingCurrencies.Add(new(currency, change, sourceOfChange));
        Tell(false, currency, oldAmount + other, newAmount + other, source, boundingText);
    }

    public void SetCurrencyMaxComponent(CurrencyEnum currency, long amount, bool isBaseValue)
    {
        if (isBaseValue)
            GetAccountCurrency(currency).currentMaxValue = amount;
        else
            GetAccountCurrency(currency).extendedMaxValue = amount;
    }

    /// The displayed amount is negative, so gains that are still held back are shown until it is not. The first one stays for its own
    /// screen.
    void OnForceCurrency(CurrencyEnum currency, long visual)
    {
        // Goes backwards, so that removing an entry does not move those still to visit. From −40,
        // with 30 and then 25 waiting behind the first entry, 25 leads to −15 and 30 to 15, where
        // the loop stops.
        for (var i = waitingCurrencies.Count - 1; i > 0 && visual < 0; i--)
        {
            var waiting = waitingCurrencies[i];
            if (!IsSimilar(waiting.currencyEnum, currency))
                continue;
            GetAccountCurrency(waiting.currencyEnum).visualValue += waiting.amount;
            Tell(true, waiting.currencyEnum, visual, visual + waiting.amount, waiting.source, false);
            waitingCurrencies.RemoveAt(i);
            visual += waiting.amount;
        }
    }

    /// <summary>
    /// Expects the sourceOfChange that was given to SetCurrency; changes from other sources go on
    /// waiting.
    /// </summary>
    public void OnForceReceivable(ReceivableSourceEnum source)
    {
        for (var i = waitingCurrencies.Count - 1; i >= 0; i--)
        {
            var waiting = waitingCurrencies[i];
            if (waiting.source != source)
                continue;
            var old = GetVisualCurrency(waiting.currencyEnum);
            GetAccountCurrency(waiting.currencyEnum).visualValue += waiting.amount;
            waitingCurrencies.RemoveAt(i);
            Tell(true, waiting.currencyEnum, old, GetVisualCurrency(waiting.currencyEnum), source, false);
        }
    }

    static void Tell(bool visual, CurrencyEnum? currency, long old, long now, ReceivableSourceEnum source, bool bouncing) =>
        NotificationManager.Post(new CurrencyUpdateNotification(visual, currency, old, now, source, bouncing), true);
}
