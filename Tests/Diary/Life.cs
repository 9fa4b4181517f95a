/*
 * Plays a player's days against a server and writes down what came of them. Live turns the habit
 * into visits; Visit moves the clock, renews the session and runs the activities in a fixed order,
 * mostly through Do, which names the activity. Requests sent through Ask refresh the account
 * snapshot and book the reported changes in Notes under that name. Me, Facts and Has read the
 * snapshot, so Look must have run before they are used.
 */
using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Tarnwick.Server;
using Tarnwick.Tests.Server;

namespace Tarnwick.Diary;

/// Simulates one player: each visit is a series of calls to the real server, whose clock is moved forward between visits. All prices,
/// yields, limits and odds come from the server.
sealed partial class Life : IDisposable
{
    readonly Services server;
    readonly Habit habit;
    readonly DateTime birth;
    readonly Line line;
    /// <summary>
    /// Replaced as a whole by Look, so a player or facts object kept from before an Ask may belong
    /// to the previous snapshot.
    /// </summary>
    Server.Call look;

    /// The current activity; everything earned and spent is booked under it.
    string place = "start";

    public Notes Notes { get; }

    public Life(Services server, Habit habit, DateTime birth)
    {
        this.server = server;
        this.habit = habit;
        this.birth = birth;
        Notes = new() { Start = birth.Date };
        // The clock is set before signing in, so the server meets the new player at birth. Look
        // comes after that, because it needs the account number of the line.
        SetClock(birth);
        line = new(Caller.SignIn(server.Address).Result);
        look = Look();
        arena = new(World);
        tactics = new(arena, new());
        Notes.Way = [.. Road(BattleModeEnum.NORMAL).Where(b => b.nodeType != BattleNodeEnum.Type.SPOT_STAR).Select(b => b.name)];
        // The last battle of each normal region comes first, then goals that are not battles.
        // Notes treats both alike, as names with a day.
        Notes.Milestones =
        [
            .. World.GetRegionList(BattleModeEnum.NORMAL)!.regionList.Select(r => r.GetBattleDatas()[^1].name),
            firstGear,
            allGear,
            lastNiche,
        ];
    }

    GameDataManager World => server.World.Catalogue;
    AccountPlayer Me => look.Account.player;
    PlayerFacts Facts => look.Facts;

    void SetClock(DateTime time) => server.Clock.Now = time;

    /// Reads the current account. The records answer for this account from now on.
    Server.Call Look()
    {
        look = new()
        {
            Services = server,
            Path = "",
            AccountId = line.Account,
        };
        // These three are what the records consult as the current content and player. They belong
        // to a thread, so Look has to run on the thread that uses them.
        GameDataManager.Current = World;
        PlayerFacts.Current = look.Facts;
        ShopFacts.Current = stall ??= new(this);
        return look;
    }

    /// <summary>
    /// A refused call yields null: the snapshot stays, and nothing is booked, since Changes turns
    /// null into an empty list. After a success the snapshot is renewed before booking.
    /// </summary>
    TResponse? Ask<TRequest, TResponse>(Call<TRequest, TResponse> call, TRequest request)
        where TRequest : BaseRequest, new()
        where TResponse : BaseResponse
    {
        var answer = line.Ask(call, request);
        if (answer != null)
            Look();
        foreach (var change in Changes(answer).OfType<QuantityChangeTracer>())
            Book(change);
        return answer;
    }

    static IEnumerable<ChangeTracer> Changes(BaseResponse? answer) =>
        answer switch
        {
            BaseLootResponse loots => loots.changes,
            UnitLevelUpResponse raised => raised.changes,
            IapChangesResponse paid => paid.iapChanges?.baseLoot?.changes,
            _ => null,
        } ?? [];

    void Book(QuantityChangeTracer change)
    {
        // Level and maximum changes are sorted out before the arm for currencies, so they are
        // never booked as income.
        var item = change switch
        {
            ItemChangeTracer stack => World.GetItemDataList().GetValueOrDefault(stack.itemId),
            PlayerLevelChangeTracer or MaxCurrencyChangeTracer => null,
            CurrencyChangeTracer money => World
                .GetItemDataList()
                .Values.OfType<CurrencyItemData>()
                .FirstOrDefault(c => (int)c.currencyType == money.currencyType && c.itemType == ItemType.CURRENCY),
            _ => null,
        };
        // Whole division finds the steps of five: from 9 to 11 it is 1 and 2, which notes level
        // 10. From 4 to 11 only 10 is noted, from 11 to 14 nothing.
        if (change is PlayerLevelChangeTracer && change.newValue / 5 > change.oldValue / 5)
            Notes.New("level", $"{change.newValue / 5 * 5}");
        // The sign of the difference makes it income or expense in Notes. Shards of all kinds
        // share the one name "pieces".
        if (item != null && change.newValue != change.oldValue)
            Notes.Book(item is ShardItemData ? "pieces" : item.name, change.newValue - change.oldValue, place);
    }

    public void Live(int days)
    {
        // On the first evening the player comes back after an hour.
        Visit(birth, true);
        Visit(birth.AddHours(1), false);
        for (var day = 1; day < days; day++)
        {
            var date = birth.Date.AddDays(day);
            // A skipped day gets no page in Notes, so it does not count as a day with nothing new.
            if (habit.OnlySundays && date.DayOfWeek != DayOfWeek.Sunday)
                continue;
            foreach (var hour in habit.Hours)
                Visit(date.AddHours(hour), hour == habit.Hours[0]);
        }
    }

    void Visit(DateTime time, bool isFirstToday)
    {
        SetClock(time);
        // Counted in calendar days, so a visit on the morning after an evening birth is already
        // day 1. It is set before the first request, because bookings and news go to the current
        // day.
        Notes.Day = (int)(time.Date - birth.Date).TotalDays;
        line.Renew();
        Look();
        Ask(Calls.LoadAccount, new());
        Wake(isFirstToday);
        Do("towers", GatherFromTowers);
        Do("letters", ReadLetters);
        Do("wishes", MakeFreeWishes);
        if (habit.PocketMoney)
            Do("pocket money", SpendPocketMoney);
        Grow();
        if (habit.OnlyCastles && CastleIsOpen)
            Do("castle", ClimbCastle);
        Do("story", FightOn);
        ComeHome(false);
        if (habit.Errands && CastleIsOpen)
        {
            Do("beanstalk", () => Climb(BattleModeEnum.MAGIC_BEAN, 1));
            Do("Glassmere", PlayMirrors);
            Do("castle", ClimbCastle);
        }
        Do("events", PlayEvents);
        if (habit.Errands)
        {
            Do("story", FightForErrands);
            Do("market", RunErrands);
        }
        Do("temple", GoToTemple);
        if (!habit.OnlyStory)
            Do("wishes", MakeWishes);
        if (habit.Errands || IsCastleDone)
            Do("exchange", SpendCoins);
        ClaimMissions();
        Grow();
        ClaimMissions();
        // A later visit on the same day overwrites this text, so the diary shows the state after
        // the last one.
        Notes.Evening(Describe());
    }

    void Do(string where, Action what)
    {
        // The former name is put back, so activities can be nested. Steps of a visit outside Do
        // are booked under "start", unless they call Do themselves.
        var before = place;
        place = where;
        what();
        place = before;
    }

    /// <summary>
    /// Not only a text: the amounts passed to Hold feed the highest holdings in Notes, which are
    /// therefore sampled only when this runs.
    /// </summary>
    string Describe()
    {
        foreach (var item in (string[])["gold", "milk", "gems", "clover", "dust"])
            Notes.Hold(item, Has(item));
        string[] told = ["gold", "milk", "gems", "energy", "clover", "dust", "moon-coin"];
        var team = Team();
        var others = Heroes()
            .Where(h => team.TrueForAll(t => t.unitData != h.unitData))
            .OrderByDescending(h => h.GetPower())
            .Take(reserves);
        return $"level {Me.level}, {Me.unitInventory.content.Count} heroes, {Names(team)}; behind them {Names(others)}; "
            + string.Join(" ", told.Select(i => $"{i} {Has(i)}"));

        static string Names(IEnumerable<PlayableUnitConfig> heroes) =>
            string.Join(", ", heroes.Select(h => $"{h.unitData!.name} {h.GetLevel()}*{h.star}"));
    }

    /// <summary>
    /// A name that the content does not know counts as 0.
    /// </summary>
    long Has(string item) => World.names.Find<ItemData>(item) is { } data ? Facts.GetQuantity(data) : 0;

    /// <summary>
    /// Ends only the connection. The server belongs to the caller and must outlive this object.
    /// </summary>
    public void Dispose() => line.Dispose();
}
