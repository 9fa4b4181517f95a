namespace Tarnwick.Records;

/// Points and other rewards of a victory in an event for points.
public static class EventPoints
{
    /// The enemy power that is worth one point.
    const int strengthForPoint = 100;

    /// The points for a given enemy power.
    public static int Worth(int enemyPower) => enemyPower / strengthForPoint;

    /// 20 % more for a win in the first turn, decreasing to nothing in the eleventh.
    public static float EfficiencyOf(int turns) => MathF.Max(0.2f * (1 - (turns - 1) / 10f), 0);

    /// How long an advert or purchase still boosts the player, in milliseconds: 0 for not at all, −1 for ever.
    public static long GetBoostDuration(this RulesEventData record)
    {
        var player = PlayerFacts.Current;
        if (player.GetEnteredEvent(record.internalId)?.madeAPurchase == true)
            return -1;
        if (player.GetBoost(record.boostAd.ID) is not { } boost || boost.endTime != -1 && player.ServerTime >= boost.endTime)
            return 0;
        if (record is HeroEventData hero && !boost.boostedFloors.Contains(player.GetCastleFloor(hero.castleData.internalId) + 1))
            return 0;
        return boost.endTime == -1 ? -1 : boost.endTime - player.ServerTime;
    }

    /// The rewards of a victory in the event. The points depend on the enemies' power, and are raised by boosted heroes, blessings, speed
    /// and adverts. Boosted heroes also raise the event's other items. All other rewards stay as they are.
    /// <param name="turns">0 where speed does not count</param>
    public static IEnumerable<Loot> Multiply(
        this RulesEventData record,
        IEnumerable<Loot> loots,
        int enemyPower,
        IReadOnlyCollection<PlayableUnitConfig> team,
        int turns = 0
    )
    {
        foreach (var loot in loots)
        {
            var item = loot.isFirstLoot ? null : loot.simpleLootDataV2?.itemData;
            if (item == null || !record.IsItemRelative(item))
            {
                yield return loot;
                continue;
            }
            var (amount, factor) = (loot.simpleLootDataV2!.quantity, 1 + ShareOf(record, item, team));
            if (ReferenceEquals(item, record.ScoreItem))
            {
                amount += Worth(enemyPower);
                factor += Exact(turns > 0 && record.Efficiency ? EfficiencyOf(turns) : 0);
                factor *= Exact(record.GetBoostDuration() != 0 ? record.boostAd.GetBoost(item) : 1);
            }
            yield return loot.With((int)(amount * factor));
        }
    }

    /// The rewards of a victory in a mine, where favoured heroes find more.
    public static IEnumerable<Loot> Multiply(
        this MiningEventData mine,
        IEnumerable<Loot> loots,
        IReadOnlyCollection<PlayableUnitConfig> team
    ) =>
        loots.Select(loot =>
            loot is { isFirstLoot: false, simpleLootDataV2: { itemData: { } item } simple }
                ? loot.With((int)(simple.quantity * (1 + ShareOf(mine, item, team))))
                : loot
        );

    static decimal ShareOf(EventData record, ItemData item, IEnumerable<PlayableUnitConfig> team)
    {
        var blessings = record is RulesEventData rules && ReferenceEquals(item, rules.ScoreItem) ? rules.GetStartingBlessings() : [];
        return team.Select(u => u.unitData)
            .OfType<UnitData>()
            .Sum(unit =>
                Exact(record.eventSharedData.eventScore.GetEventBoostPerItem(unit).GetValueOrDefault(item))
                + blessings.Where(b => b.IsBoostedByBlessing(unit)).Sum(b => Exact(b.GetShareOf(item)))
            );
    }

    /// Avoids the rounding errors of single precision, so that 0.1 is exactly 0.1.
    static decimal Exact(float share) => (decimal)share;
}
