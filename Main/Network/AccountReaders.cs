/*
 * Turns JSON into units and purchase records where the class has to be chosen first. The unit
 * reader chooses by the type that is expected and sets the fields itself, while the purchase
 * reader chooses by a number in the JSON and adds a scheduled record's end in Finish.
 */
using System.Text.Json;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Network;

/// Reads units. Their battle count travels under another name than the field's in some answers.
public sealed class AccountPlayerUnitConverter : RecordReader<AccountPlayerUnit>
{
    public override bool Fills => false;

    public override object Create(Type expected, JsonElement json, Reading reading)
    {
        // A castle unit without currentHp in the JSON gets 100, the same as the field's own
        // default.
        var unit = expected.IsAssignableTo(typeof(AccountCastlePlayerUnit))
            ? new AccountCastlePlayerUnit(
                json.Find("currentHp", out var hp) ? hp.GetSingle() : 100,
                (CastleUnitType)json.Int("unitType", 0)
            )
            : new AccountPlayerUnit();
        (unit.id, unit.starLevel, unit.level, unit.tier) = (
            json.Int("id", 0),
            json.Int("starLevel", 0),
            json.Int("level", 0),
            json.Int("tier", 0)
        );
        unit.battleCount = json.Int("battlePlayed", 0);
        if (json.Find("equippedSlots", out var slots) && !slots.IsNullOrEmpty())
            unit.equippedSlots.AddRange(slots.EnumerateArray().Select(s => (SlotType)s.GetInt32()));
        return unit;
    }
}

/// Reads purchase records: their number for the kind chooses the class.
public sealed class AccountShopRecordConverter : RecordReader<AccountShopBaseRecord>
{
    /// <summary>
    /// A missing type counts as 0 and gives the base record. Numbers without a case of their own,
    /// such as 2 or 7, give an AccountShopAdsRecord.
    /// </summary>
    public override object Create(Type expected, JsonElement json, Reading reading) =>
        json.Int("type", 0) switch
        {
            0 => new AccountShopBaseRecord(),
            1 => new AccountShopRecord(),
            3 => new AccountShopScheduledRecord(),
            _ => new AccountShopAdsRecord(),
        };

    public override void Finish(object created, JsonElement json, Reading reading)
    {
        // The end arrives as text, but IsRunning compares ticks.
        if (created is AccountShopScheduledRecord scheduled)
            scheduled.endTimeTick = TimeSyncManager.ParseServerTimeString(json.String("endTime", null)).Ticks;
    }
}
