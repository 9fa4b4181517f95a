/*
 * Keeps one instance of each reader for everyone who needs it, so a reader must not hold on to
 * anything from a single answer.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Player;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Network;

/// The readers that kinds of answers need.
static class AnswerReaders
{
    public static readonly RecordReader Changes = new ChangeTracerConverter(),
        ShopRecords = new AccountShopRecordConverter(),
        BattleSummaries = new BattleHistorySummaryConverter(),
        Castles = new AccountCastleConverter(),
        Messages = new NotificationConverter();
}
