/*
 * Trades a quantity of a convertible item, plus the price set for its type of conversion, for the
 * item that its conversion names, through one registered call.
 */
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Rules;

/// Turns items into others, for a price that depends on the kind of exchange.
static class Exchange
{
    [Rules]
    static void AddTo(Routes routes) => routes.On(Calls.ExchangeItem, Access.Account, (call, request) =>
        {
            if (
                request.quantity <= 0
                || call.Catalogue.GetItemDataList().GetValueOrDefault(request.itemId)
                    is not { conversion: { item: { } result, amount: > 0 } conversion } item
            )
                throw new Refusal("BAD_ITEM");
            var price = call.Catalogue.conversionCosts.GetCosts(conversion.type);
            // The offered items grow with the quantity, but the price is added once: 5 items with
            // an amount of 3 cost those 5 and one price, and give 15.
            call.Changes.Pay([(item, request.quantity), .. price.Select(c => (c.item, (long)c.quantity))]);
            call.Changes.Give(result, request.quantity * conversion.amount, (int)ReceivableSourceEnum.CRUSH_MACHINE);
            return call.Changes.In(new ShopResponse { baseSource = ReceivableSourceEnum.CRUSH_MACHINE });
        });
}
