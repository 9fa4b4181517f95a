/*
 * Reads a castle run from JSON, refusing one that lacks a required key and converting the values
 * whose name or form differs from the field.
 */
using System.Text.Json;
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Player;

public sealed class AccountCastleConverter : RecordReader<AccountCastle>
{
    public override object Create(Type expected, JsonElement json, Reading reading)
    {
        // One missing key rejects the run before an object exists, so no half-filled run gets out.
        foreach (
            var key in (ReadOnlySpan<string>)
                ["castleId", "castleSeed", "playerPowerAtStart", "eventId", "potionUsed", "freePotionRefreshTime", "victoryCount"]
        )
            if (!json.TryGetProperty(key, out _))
                throw new JsonRecordException($"A castle run without {key}");
        return new AccountCastle();
    }

    public override void Finish(object created, JsonElement json, Reading reading)
    {
        var castle = (AccountCastle)created;
        // The key eventId feeds schedulerEventId, and the endTime text becomes ticks.
        castle.schedulerEventId = json.Int("eventId", -1);
        castle.endTimeTick = TimeSyncManager.ParseServerTimeString(json.String("endTime", null)).Ticks;
    }
}
