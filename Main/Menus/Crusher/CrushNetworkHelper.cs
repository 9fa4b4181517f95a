using Tarnwick.Client;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Crusher;

/// Converts items: gear into dust, potions into energy.
public static class CrushNetworkHelper
{
    /// When the server refuses, a popup with the title <paramref name="errorLoca"/> says why.
    public static void Crush(
        int itemId,
        long quantity,
        Action<ShopResponse> succeded,
        string errorLoca,
        string transactionName,
        string? mode = null
    ) => Calls.ExchangeItem.Send(new(itemId, quantity), result =>
        {
            if (!result.Succeeded(out ShopResponse? answer))
            {
                result.Tell(errorLoca);
                return;
            }
            answer.baseSource = ReceivableSourceEnum.CRUSH_MACHINE;
            UserInfo.Get().TakeLoots(answer, new BaseTransactionData(transactionName, answer, mode), boundingText: true);
            succeded(answer);
        });
}
