using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server;

/// Everything that a call grants and takes. Each value is told with what it was before and what it is now; what came apart from what went,
/// for the game counts what was earned in all.
public sealed class Changes(Call call)
{
    readonly List<QuantityChangeTracer> steps = [];
    readonly Dictionary<string, (QuantityChangeTracer Came, QuantityChangeTracer Went)> latest = [];
    readonly List<ChangeTracer> others = [];
    readonly List<Receivable> loots = [];

    /// The names of the boards on which the player has moved.
    readonly HashSet<string> boards = [];

    /// Entries of the market that came, or were used up.
    public List<UnlockExpireItems> Unlocked { get; } = [];

    /// The run through a castle for which the call asks.
    public AccountCastle? Castle { get; set; }

    /// Since when the energies of events come back, by event.
    public Dictionary<int, Dictionary<int, AccountEventEnergy>> Refills { get; } = [];

    AccountPlayer Player => call.Account.player;

    /// What changes a value for another reason than the last time begins records of its own: no two of them tell the same coins.
    (QuantityChangeTracer Came, QuantityChangeTracer Went) Tell(
        string value,
        long old,
        long now,
        Func<QuantityChangeTracer> create,
        int source = -1
    )
    {
        if (!latest.TryGetValue(value, out var told) || told.Came.source != source)
        {
            latest[value] = told = (create(), create());
            foreach (var step in new[] { told.Came, told.Went })
            {
                step.source = source;
                step.oldValue = old;
                step.newValue = old;
                steps.Add(step);
            }
        }
        var gain = Math.Max(0, now - old);
        told.Came.newValue += gain;
        told.Went.oldValue += gain;
        told.Went.newValue = now;
        return told;
    }

    /// What was paid for may lie beside a full purse.
    public bool IsPaidFor { get; set; }

    /// How much more of an item the player can hold.
    public long RoomFor(ItemData item) =>
        item is CurrencyItemData { itemType: ItemType.CURRENCY, currencyType: not CurrencyEnum.PLAYER_XP and var currency }
        && Player.currencies[(int)currency] is { currentMaxValue: >= 0 } purse
            ? Math.Max(0, purse.GetMaxValue() - purse.currentValue)
            : long.MaxValue;

    /// A negative amount takes. What the purse cannot hold stays out.
    public void Currency(CurrencyEnum currency, long amount, int source = -1)
    {
        var purse = Player.currencies[(int)currency];
        var old = purse.currentValue;
        if (amount > 0 && purse.currentMaxValue >= 0 && !IsPaidFor)
            amount = Math.Clamp(purse.GetMaxValue() - old, 0, amount);
        purse.currentValue += amount;
        if (amount > 0)
            purse.totalCurrency += amount;
        Tell($"currency {currency}", old, purse.currentValue, () => new CurrencyChangeTracer { currencyType = (int)currency }, source);
    }

    public void Item(ItemData item, long amount, int source = -1)
    {
        Rules.Energies.Settle(call, item);
        var stack = Player.inventoryManager.Get(item);
        var old = stack.quantity;
        stack.quantity += amount;
        if (amount > 0)
            stack.total += amount;
        if (item is EventItemData { isScore: true } && call.Services.Boards.Note(call.Account, item) is { } board)
            boards.Add(board);
        Tell(
            $"item {item.itemType} {item.internalId}",
            old,
            stack.quantity,
            () => new ItemChangeTracer { itemType = (int)item.itemType, itemId = item.internalId },
            source
        );
    }

    /// Tells what the player has done. It counts in every mission list that runs now and asks for it.
    /// <param name="about">the mode, offer, item … that a mission may name</param>
    public void Did(MissionObjectiveType deed, int about = 0, long times = 1)
    {
        foreach (var (list, counter, old) in Rules.Missions.Count(call, deed, about, times))
            Tell($"mission {list.internalId} {deed} {string.Join(' ', counter.parameters)}", old, counter.value, () =>
                new MissionCriteriaChangeTracer
                {
                    missionListId = list.internalId,
                    type = counter.type,
                    parameters = counter.parameters,
                }
            );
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
        others.Add(new UnitChangeTracer { playerUnits = [unit] });
        return unit;
    }

    /// The health of a unit that wanders through a castle.
    public void CastleUnit(int castleId, AccountCastlePlayerUnit unit, float health)
    {
        others.Add(
            new CastleUnitChangeTracer
            {
                castleId = castleId,
                unitId = unit.id,
                unitType = unit.unitType,
                oldValue = unit.currentHp,
                newValue = health,
            }
        );
        unit.currentHp = health;
    }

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

    /// Gives a reward, whatever kind of thing it is, and lists it among what is shown: with the others of its kind, or <paramref name="isApart"/>.
    public void Give(ItemData item, long amount, int source, bool isShown = true, bool isApart = false)
    {
        if (amount <= 0)
            return;
        Did(MissionObjectiveType.TOTAL_ITEM, item.internalId, amount);
        switch (item)
        {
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
                Currency(currency.currencyType, amount, source == (int)ReceivableSourceEnum.PLAYER_LEVEL_REWARD ? source : -1);
                break;
            case UnitItemData unit when unit.GetPlayableUnitData() is { shard: { } shard } data:
                if (Player.unitInventory.content.TrueForAll(u => u.id != data.internalId))
                {
                    Unit(data);
                    if (isShown)
                        Show(item, source, 1, isApart);
                    amount--;
                }
                // Whoever knows the hero already gets pieces of it.
                Give(shard, Math.Max(1, data.numShardsReplacement) * amount, source, isShown, isApart);
                return;
            case IdleHoursItem { resources: { } resource } nap:
                Give(resource, nap.GetYield(Player.accountBattleHistoryManager.takenTowers?.Count ?? 0, amount), source, false);
                break;
            case ShopItemData { shopData: { } offer }:
                foreach (var (content, quantity) in offer.loots.SelectMany(Rules.LootDice.Roll))
                    Give(content, quantity * amount, source, isShown, isApart);
                return;
            default:
                Item(item, amount, source == (int)ReceivableSourceEnum.PLAYER_LEVEL_REWARD ? source : -1);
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

    /// Raises the level as often as the experience allows, with what each level brings.
    void Experience(long amount)
    {
        var table = GameDataManager.Current!.GetJsonGameData<PlayerLevelData>(JsonGameDataType.PLAYER_LEVEL);
        var purse = Player.currencies[(int)CurrencyEnum.PLAYER_XP];
        var (old, oldLevel) = (purse.currentValue, Player.level);
        var rest = old + amount;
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
            foreach (var reward in left.upgrade.rewards)
                if (GameDataManager.Current!.GetItemDataList().GetValueOrDefault(reward.costId) is { } item)
                    Give(item, reward.quantity, (int)ReceivableSourceEnum.PLAYER_LEVEL_REWARD, false);
        }
        purse.currentValue = rest;
        purse.totalCurrency += amount;
        var record = () => new CurrencyChangeTracer { currencyType = (int)CurrencyEnum.PLAYER_XP };
        Tell("experience", old, old + amount, record);
        var (came, went) = Tell("experience", old + amount, rest, record);
        // Where experience goes down, the game sees a new level and counts what is left as earned in it.
        if (went.newValue < went.oldValue)
            came.newValue = went.oldValue - rest;
        if (Player.level > oldLevel)
            Tell("level", oldLevel, Player.level, () => new PlayerLevelChangeTracer());
    }

    /// Refuses whoever owns less than the price, and tells what it comes to.
    List<(ItemData Item, long Amount)> Check(IEnumerable<(ItemData Item, long Amount)> price)
    {
        var sums = price.GroupBy(p => p.Item).Select(g => (Item: g.Key, Amount: g.Sum(p => p.Amount))).ToList();
        foreach (var (item, amount) in sums)
        {
            Rules.Energies.Settle(call, item);
            if (call.Facts.GetQuantity(item) < amount)
                throw new Refusal(item is CurrencyItemData currency ? "NOT_ENOUGH_RESOURCE_" + currency.currencyType : "NOT_ENOUGH_ITEM");
        }
        return sums;
    }

    /// Refuses whoever cannot pay a price so many times.
    public void Check(IEnumerable<Cost> price, int times) => Check(price.Select(c => (c.item, (long)c.quantity * times)));

    /// Takes a price whole or not at all.
    public void Pay(IEnumerable<(ItemData Item, long Amount)> price, int source = -1)
    {
        foreach (var (item, amount) in Check(price))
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

    public List<ChangeTracer> Records() => [.. steps.Where(s => s.oldValue != s.newValue), .. others];

    /// Tells in an answer what the call gave and took.
    public T In<T>(T answer)
        where T : BaseLootResponse
    {
        (answer.loots, answer.changes) = (loots, Records());
        answer.castle = Castle;
        if (Unlocked.Count > 0)
            answer.shopUnlockRecordList = Unlocked;
        if (Refills.Count > 0)
            answer.energyMap = Refills;
        if (answer is EndBattleResponse battle)
            battle.leaderboards = Places();
        else if (answer is InstantFightRequestResponse fights)
            fights.leaderboards = Places();
        return answer;
    }

    List<NetworkLeaderboardStateData>? Places() =>
        boards.Count == 0 ? null : [.. boards.Select(b => call.Services.Boards.StateOf(b, call.UserId))];

    public BaseLootResponse Answer(ReceivableSourceEnum source) => In(new BaseLootResponse { baseSource = source });
}
