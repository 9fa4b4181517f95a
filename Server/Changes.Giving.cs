/*
 * Turns rewards into changes to the player's account and into the records that the answer carries.
 * Give for a single item chooses by the item's type what to add, and calls itself where an item
 * stands for others, as heroes, idle hours and offers do; Experience calls it for the rewards of a
 * level. Changes are told through Tell or `others`, what the player is to see goes through Show
 * into `loots`, and In puts both into the answer.
 */
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server;

/// Rewards, whatever kind of thing they are.
public sealed partial class Changes
{
    /// Gives what the loots contain.
    public void Give(IEnumerable<Loot> loots, ReceivableSourceEnum source)
    {
        foreach (var (item, amount) in loots.SelectMany(LootDice.Roll))
            Give(item, amount, (int)source);
    }

    /// Gives an item and lists it among what is shown: with the others of its kind, or <paramref name="isApart"/>.
    public void Give(ItemData item, long amount, int source, bool isShown = true, bool isApart = false)
    {
        // Also ends the exchange of heroes for shards below: when the only hero was new, the
        // shards come to 0.
        if (amount <= 0)
            return;
        Did(MissionObjectiveType.TOTAL_ITEM, item.internalId, amount);
        // Tell opens new records when the source changes. Level rewards keep theirs, and other
        // gifts share -1 so that they add up.
        var ownSource = source == (int)ReceivableSourceEnum.PLAYER_LEVEL_REWARD ? source : -1;
        switch (item)
        {
            // Extends the cap beside its base value. A new level replaces currentMaxValue and
            // leaves this extension alone.
            case MaxCurrencyItemData cap:
                var purse = Player.currencies[(int)cap.currencyType];
                var old = purse.extendedMaxValue;
                purse.extendedMaxValue += cap.addedMaxValue * amount;
                Cap(cap.currencyType, old, purse.extendedMaxValue, false);
                break;
            case CurrencyItemData { currencyType: CurrencyEnum.PLAYER_XP }:
                Experience(amount);
                break;
            case CurrencyItemData currency:
                Currency(currency.currencyType, amount, ownSource);
                break;
            case UnitItemData unit when unit.GetPlayableUnitData() is { shard: { } shard } data:
                // Three of a new hero with numShardsReplacement 10 make one hero and 2 * 10 = 20
                // shards; if the player has the hero already, they make 30.
                if (Player.unitInventory.content.TrueForAll(u => u.id != data.internalId))
                {
                    Unit(data);
                    if (isShown)
                        Show(item, source, 1, isApart);
                    amount--;
                }
                // A hero whom the player has already comes as shards.
                Give(shard, Math.Max(1, data.numShardsReplacement) * amount, source, isShown, isApart);
                // Hero and shards are listed by now, so the Show at the end must not run.
                return;
            // The resource is given unseen, because the break leads to Show, which lists the item
            // itself.
            case IdleHoursItem { resources: { } resource } nap:
                Give(resource, nap.GetYield(Player.accountBattleHistoryManager.takenTowers?.Count ?? 0, amount), source, false);
                break;
            case ShopItemData { shopData: { } offer }:
                // Rolls the offer once and multiplies the result: an amount of 3 gives three times
                // the same contents, not three rolls.
                foreach (var (content, quantity) in offer.loots.SelectMany(LootDice.Roll))
                    Give(content, quantity * amount, source, isShown, isApart);
                return;
            default:
                Item(item, amount, ownSource);
                break;
        }
        if (isShown)
            Show(item, source, amount, isApart);
    }

    void Show(ItemData item, int source, long amount, bool isApart)
    {
        var shown = isApart ? null : loots.Find(l => (l.type, l.instanceId, l.source) == ((int)item.itemType, item.internalId, source));
        if (shown == null)
            loots.Add(
                shown = new()
                {
                    type = (int)item.itemType,
                    instanceId = item.internalId,
                    source = source,
                }
            );
        shown.quantity += amount;
    }

    /// <summary>
    /// Does not look whether the player has the hero, so callers check first, as Give does. Listing
    /// it in `loots` is also left to them.
    /// </summary>
    public AccountPlayerUnit Unit(PlayableUnitData data)
    {
        var unit = new AccountPlayerUnit
        {
            id = data.internalId,
            starLevel = data.initialStarLevel,
            level = 1,
        };
        Player.unitInventory.content.Add(unit);
        others.Add(new UnitChangeTracer { playerUnits = [unit] });
        return unit;
    }

    /// <summary>
    /// Only writes the record; the caller changes the purse itself.
    /// </summary>
    void Cap(CurrencyEnum currency, long old, long now, bool isBaseValue) =>
        others.Add(
            new MaxCurrencyChangeTracer
            {
                currencyType = (int)currency,
                oldValue = old,
                newValue = now,
                isBaseValue = isBaseValue,
            }
        );

    /// Raises the level as often as the experience allows, with the rewards of each level.
    void Experience(long amount)
    {
        var table = call.Catalogue.GetJsonGameData<PlayerLevelData>(JsonGameDataType.PLAYER_LEVEL);
        var purse = Player.currencies[(int)CurrencyEnum.PLAYER_XP];
        var (old, oldLevel) = (purse.currentValue, Player.level);
        var rest = old + amount;
        // The purse holds what was earned within the present level. With 80 held, 50 gained and
        // 100 needed, 130 becomes the next level and 30. Where the table has no next level, the
        // experience stays in the purse.
        while (
            table?.Get(Player.level) is { upgrade.upgradePlayerXP: > 0 and var needed } left
            && rest >= needed
            && table.Get(Player.level + 1) is { } next
        )
        {
            rest -= needed;
            Player.level++;
            foreach (var (currency, cap) in next.currenciesMax)
            {
                Cap((CurrencyEnum)currency, Player.currencies[currency].currentMaxValue, cap, true);
                Player.currencies[currency].currentMaxValue = cap;
            }
            // Rewards belong to the level left, the caps above to the level reached.
            foreach (var reward in left.upgrade.rewards)
                if (call.Catalogue.GetItemDataList().GetValueOrDefault(reward.costId) is { } item)
                    Give(item, reward.quantity, (int)ReceivableSourceEnum.PLAYER_LEVEL_REWARD, false);
        }
        purse.currentValue = rest;
        purse.totalCurrency += amount;
        var record = () => new CurrencyChangeTracer { currencyType = (int)CurrencyEnum.PLAYER_XP };
        // Told in two steps, up by the whole gain and then down to the rest. In the example the
        // gain runs from 80 to 130 and the loss from 130 to 30; the gain is then set to end at
        // 100, as 20 before the new level and 30 in it make the 50.
        Tell("experience", old, old + amount, record);
        var (gain, loss) = Tell("experience", old + amount, rest, record);
        // Where experience falls, the game assumes a new level and counts the rest as earned in it.
        if (loss.newValue < loss.oldValue)
            gain.newValue = loss.oldValue - rest;
        if (Player.level > oldLevel)
            Tell("level", oldLevel, Player.level, () => new PlayerLevelChangeTracer());
    }
}
