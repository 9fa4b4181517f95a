using System.Text.Json.Nodes;
using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Tarnwick.Server.Accounts;

namespace Tarnwick.Server;

/// Everything that a call grants and takes. Each value is told once, with what it was before the call and what it is now.
public sealed class Changes(Call call)
{
    sealed record Step(JsonObject Record, long Old)
    {
        public long Now { get; set; }
    }

    readonly OrderedDictionary<string, Step> steps = [];
    readonly List<JsonObject> others = [];
    readonly List<(int Type, int Id, int Source, long Quantity)> loots = [];

    AccountPlayer Player => call.Account.player;

    void Tell(string key, long old, long now, Func<JsonObject> record)
    {
        if (!steps.TryGetValue(key, out var step))
            steps[key] = step = new(record(), old);
        step.Now = now;
    }

    /// A negative amount takes. What the purse cannot hold stays out.
    public void Currency(CurrencyEnum currency, long amount, int source = -1)
    {
        var purse = Player.currencies[(int)currency];
        var old = purse.currentValue;
        if (amount > 0 && purse.currentMaxValue >= 0)
            amount = Math.Clamp(purse.currentMaxValue + purse.extendedMaxValue - old, 0, amount);
        purse.currentValue += amount;
        if (amount > 0)
            purse.totalCurrency += amount;
        Tell($"currency {currency} {source}", old, purse.currentValue, () => new()
            {
                ["changeType"] = 1,
                ["currencyType"] = (int)currency,
                ["source"] = source,
            });
    }

    public void Item(ItemData item, long amount, int source = -1)
    {
        var stack = Player.inventoryManager.Get(item);
        var old = stack.quantity;
        stack.quantity += amount;
        if (amount > 0)
            stack.total += amount;
        Tell($"item {item.itemType} {item.internalId} {source}", old, stack.quantity, () => new()
            {
                ["changeType"] = 2,
                ["itemType"] = (int)item.itemType,
                ["itemId"] = item.internalId,
                ["source"] = source,
            });
    }

    public AccountPlayerUnit Unit(PlayableUnitData data)
    {
        var unit = new AccountPlayerUnit
        {
            id = data.internalId,
            starLevel = data.initialStarLevel,
            level = 1,
        };
        Player.unitInventory.content.Add(unit);
        others.Add(
            new()
            {
                ["changeType"] = 3,
                ["source"] = -1,
                ["playerUnits"] = new JsonArray(Wire.ToNode(unit)),
            }
        );
        return unit;
    }

    /// The health of a unit that wanders through a castle.
    public void CastleUnit(int castleId, AccountCastlePlayerUnit unit, float health)
    {
        others.Add(
            new()
            {
                ["changeType"] = 6,
                ["castleId"] = castleId,
                ["unitId"] = unit.id,
                ["unitType"] = (int)unit.unitType,
                ["oldValue"] = unit.currentHp,
                ["newValue"] = health,
                ["source"] = -1,
            }
        );
        unit.currentHp = health;
    }

    /// Gives a reward, whatever kind of thing it is, and lists it among what is shown.
    public void Give(ItemData item, long amount, int source, bool isShown = true)
    {
        if (amount <= 0)
            return;
        switch (item)
        {
            case MaxCurrencyItemData cap:
                var purse = Player.currencies[(int)cap.currencyType];
                purse.extendedMaxValue += cap.addedMaxValue * amount;
                others.Add(
                    new()
                    {
                        ["changeType"] = 4,
                        ["currencyType"] = (int)cap.currencyType,
                        ["oldValue"] = purse.extendedMaxValue - cap.addedMaxValue * amount,
                        ["newValue"] = purse.extendedMaxValue,
                        ["isBaseValue"] = false,
                        ["source"] = -1,
                    }
                );
                break;
            case CurrencyItemData { currencyType: CurrencyEnum.PLAYER_XP }:
                Experience(amount);
                break;
            case CurrencyItemData currency:
                Currency(currency.currencyType, amount, source == (int)ReceivableSourceEnum.PLAYER_LEVEL_REWARD ? source : -1);
                break;
            case UnitItemData unit
                when unit.GetPlayableUnitData() is { } data && Player.unitInventory.content.TrueForAll(u => u.id != data.internalId):
                Unit(data);
                break;
            case UnitItemData unit when unit.GetPlayableUnitData() is { shard: { } shard } data:
                // Whoever knows the hero already gets pieces of it.
                Item(shard, Math.Max(1, data.numShardsReplacement) * amount);
                break;
            default:
                Item(item, amount, source == (int)ReceivableSourceEnum.PLAYER_LEVEL_REWARD ? source : -1);
                break;
        }
        if (isShown)
            loots.Add(((int)item.itemType, item.internalId, source, amount));
    }

    /// Raises the level as often as the experience allows, with what each level brings.
    void Experience(long amount)
    {
        var table = GameDataManager.Current!.GetJsonGameData<PlayerLevelData>(JsonGameDataType.PLAYER_LEVEL);
        var purse = Player.currencies[(int)CurrencyEnum.PLAYER_XP];
        var (old, oldLevel) = (purse.currentValue, Player.level);
        var rest = old + amount;
        while (
            table?.Get(Player.level) is { upgrade.upgradePlayerXP: > 0 and var needed }
            && rest >= needed
            && table.Get(Player.level + 1) is { } next
        )
        {
            rest -= needed;
            Player.level++;
            foreach (var (currency, cap) in next.currenciesMax)
            {
                others.Add(
                    new()
                    {
                        ["changeType"] = 4,
                        ["currencyType"] = currency,
                        ["oldValue"] = Player.currencies[currency].currentMaxValue,
                        ["newValue"] = cap,
                        ["isBaseValue"] = true,
                        ["source"] = -1,
                    }
                );
                Player.currencies[currency].currentMaxValue = cap;
            }
            foreach (var reward in next.upgrade.rewards)
                if (GameDataManager.Current!.GetItemDataList().GetValueOrDefault(reward.costId) is { } item)
                    Give(item, reward.quantity, (int)ReceivableSourceEnum.PLAYER_LEVEL_REWARD, false);
        }
        purse.currentValue = rest;
        purse.totalCurrency += amount;
        Tell("experience", old, rest, () => new()
            {
                ["changeType"] = 1,
                ["currencyType"] = (int)CurrencyEnum.PLAYER_XP,
                ["source"] = -1,
            });
        if (Player.level > oldLevel)
            Tell("level", oldLevel, Player.level, () => new()
                {
                    ["changeType"] = 0,
                    ["currencyType"] = 0,
                    ["source"] = -1,
                });
    }

    /// Takes a price whole or not at all.
    public void Pay(IEnumerable<(ItemData Item, long Amount)> price, int source = -1)
    {
        var sums = price.GroupBy(p => p.Item).Select(g => (Item: g.Key, Amount: g.Sum(p => p.Amount))).ToList();
        foreach (var (item, amount) in sums)
            if (call.Facts.GetQuantity(item) < amount)
                throw new Refusal(item is CurrencyItemData currency ? "NOT_ENOUGH_RESOURCE_" + currency.currencyType : "NOT_ENOUGH_ITEM");
        foreach (var (item, amount) in sums)
            if (item is not CurrencyItemData { itemType: ItemType.CURRENCY } purse)
                Item(item, -amount, source);
            else if (purse.currencyType == CurrencyEnum.HARD)
            {
                // What was given goes before what was paid for.
                var given = Math.Min(amount, Player.currencies[(int)CurrencyEnum.HARD].currentValue);
                Currency(CurrencyEnum.HARD, -given, source);
                if (amount > given)
                    Currency(CurrencyEnum.HARD_PAID, given - amount, source);
            }
            else
                Currency(purse.currencyType, -amount, source);
    }

    public void Pay(IEnumerable<Cost> price) => Pay(price.Select(c => (c.item, (long)c.quantity)));

    public JsonArray Records()
    {
        var records = new JsonArray();
        foreach (var step in steps.Values)
        {
            if (step.Old == step.Now)
                continue;
            step.Record["oldValue"] = step.Old;
            step.Record["newValue"] = step.Now;
            records.Add(step.Record.DeepClone());
        }
        foreach (var other in others)
            records.Add(other.DeepClone());
        return records;
    }

    /// The answer of a call that grants or spends.
    public JsonObject Answer(ReceivableSourceEnum source) =>
        new()
        {
            ["baseSource"] = (int)source,
            ["loots"] = new JsonArray([
                .. loots
                    .GroupBy(l => (l.Type, l.Id, l.Source))
                    .Select(g =>
                        (JsonNode)
                            new JsonObject
                            {
                                ["type"] = g.Key.Type,
                                ["instanceId"] = g.Key.Id,
                                ["source"] = g.Key.Source,
                                ["quantity"] = g.Sum(l => l.Quantity),
                            }
                    ),
            ]),
            ["changes"] = Records(),
        };
}
