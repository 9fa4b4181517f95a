using Tarnwick.Engine;
using Tarnwick.Main.Player;

namespace Tarnwick.Main.Network;

/// The readers that kinds of answers need.
static class AnswerReaders
{
    public static readonly RecordReader Changes = new ChangeTracerConverter(),
        Units = new AccountPlayerUnitConverter(),
        ShopRecords = new AccountShopRecordConverter(),
        BattleSummaries = new BattleHistorySummaryConverter(),
        BattleHistory = new BattleHistoryManagerConverter(),
        Castles = new AccountCastleConverter(),
        Messages = new NotificationConverter();
}
