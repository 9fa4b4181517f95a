using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Company;

/// The leaderboards of events, present and past. Readers' points are computed when they are needed; players' points are stored.
///
///     boards.PlayersKey(e)                  under this name the game asks for the players of an event's present run
///     boards.GuildsKey(e)                   the same for guilds; with "_out" replaced by a guild's number it names that guild's members
///     boards.Standings(key)                 everybody on a board, highest first
///     boards.StateOf(key, user)             one player's place, as answers to battles carry it
///     boards.Note(account, item)            an account now holds another number of points; `Changes` says so by itself
public sealed class Boards(Store store, ServerClock clock, PublishedWorld world, Lazy<ReadersCompany> company)
{
    public readonly record struct Standing(string Player, long Score, int Rank);

    /// The board of one run of an event.
    public sealed record Board(RulesEventData Event, LeaderboardData Data, TimetableEntry Opening, long Guild)
    {
        public bool OfGuilds => Data.leaderboardType == LeaderboardTypeEnum.GUILD && Guild == 0;

        /// The same for both boards of a run.
        public long Run => Event.internalId * eventRoom + Opening.InstanceId;
    }

    const long eventRoom = 1_000_000;

    readonly Dictionary<int, Race> races = [];
    GameDataManager? racesOf;

    public string? PlayersKey(EventData e) => Key(e.eventSharedData.leaderBoardData);

    public string? GuildsKey(EventData e) => Key(e.eventSharedData.guildLeaderBoardData);

    string? Key(LeaderboardData? board) =>
        board != null && world.Timetable.Open(clock.Now, ScheduleKind.Leaderboard, board.internalId) is { } opening ? KeyOf(opening) : null;

    public static string KeyOf(TimetableEntry opening) => KeyOf((LeaderboardData)opening.Record, opening.InstanceId);

    static string KeyOf(LeaderboardData board, int instance)
    {
        var id = TimetableEntry.IdOf(ScheduleKind.Leaderboard, board.internalId, instance);
        return board.leaderboardType == LeaderboardTypeEnum.GUILD ? $"guild_{id}_out" : $"players_{id}";
    }

    public Board? Find(string key)
    {
        var words = key.Split('_');
        if (
            words.Length < 2
            || !int.TryParse(words[1], out var id)
            || world.Timetable.Find(id, clock.Now) is not { Record: LeaderboardData data } opening
            || world.Catalogue.registryEventData.Find(data.eventInternalId) is not RulesEventData e
        )
            return null;
        return words switch
        {
            ["players", _] when data.leaderboardType == LeaderboardTypeEnum.PERSONAL => new(e, data, opening, 0),
            ["guild", _, "out"] when data.leaderboardType == LeaderboardTypeEnum.GUILD => new(e, data, opening, 0),
            ["guild", _, var guild]
                when data.leaderboardType == LeaderboardTypeEnum.GUILD && long.TryParse(guild, out var number) && number > 0 => new(
                e,
                data,
                opening,
                number
            ),
            _ => null,
        };
    }

    public List<Standing> Standings(string key) => Find(key) is { } board ? Standings(board) : [];

    public List<Standing> Standings(Board board)
    {
        var scores = board.OfGuilds ? OfGuilds(board) : OfPlayers(board);
        var standings = new List<Standing>();
        foreach (var (player, score) in scores.OrderByDescending(s => s.Score).ThenBy(s => s.Id))
            standings.Add(new(Text(player), score, standings is [.., var last] && last.Score == score ? last.Rank : standings.Count + 1));
        return standings;
    }

    public NetworkLeaderboardStateData StateOf(string key, string user)
    {
        var standings = Standings(key);
        var own = standings.Find(s => s.Player == user);
        return new()
        {
            leaderboardKey = key,
            leaderboardData = new()
            {
                player = user,
                score = own.Score,
                rank = own.Player == null ? standings.Count + 1 : own.Rank,
            },
        };
    }

    /// Stores the player's points if the item is the score of an open event. They count for the guild with which the player has entered.
    /// Returns the name of the player's board, or null.
    public string? Note(Account account, ItemData item)
    {
        var board = world
            .Timetable.Between(clock.Now, clock.Now, new HashSet<ScheduleKind> { ScheduleKind.Leaderboard })
            .Where(o => o.IsOpen(clock.Now))
            .Select(o => Find(KeyOf(o)))
            .FirstOrDefault(b => b?.Event.ScoreItem == item);
        if (board == null)
            return null;
        // Until the player enters this run, the points are those of the last one.
        var entered = account.player.accountEventManager.enteredEvents.GetValueOrDefault(board.Event.internalId);
        if (entered?.endTimeTicks is not (null or 0) && entered.endTimeTicks <= clock.Now.Ticks)
            return null;
        // The clock may have been put back: `rewarded` keeps its value, so that prizes are given once.
        store.Execute(
            "INSERT INTO scores VALUES ($1, $2, $3, $4, 0) ON CONFLICT (run, player) DO UPDATE SET guild = excluded.guild, score = excluded.score",
            board.Run,
            Sessions.UserNumberOf(account.id),
            entered?.guildId ?? 0,
            account.player.inventoryManager.Get(item).quantity
        );
        return entered?.leaderboardKey;
    }

    /// The player's rewards of boards that have closed since the last call. Each is returned once.
    public List<(Board Board, int Rank, RankingRewardData Reward)> Rewards(long player)
    {
        var rewards = new List<(Board, int, RankingRewardData)>();
        foreach (var row in store.Rows("SELECT run, guild FROM scores WHERE player = $1 AND rewarded = 0 AND score > 0", player))
        {
            var ((id, day), guild) = (Math.DivRem((long)row[0]!, eventRoom), (long)row[1]!);
            if (world.Catalogue.registryEventData.Find((int)id)?.eventSharedData is not { } shared)
                continue;
            List<(LeaderboardData? Data, long Who)> stood =
            [
                (shared.leaderBoardData, player),
                (guild == 0 ? null : shared.guildLeaderBoardData, guild),
            ];
            var boards = stood.Where(s => s.Data != null).Select(s => (Board: Find(KeyOf(s.Data!, (int)day)), s.Who)).ToList();
            if (boards.Exists(b => clock.Now < b.Board?.Opening.End))
                continue;
            store.Execute("UPDATE scores SET rewarded = 1 WHERE run = $1 AND player = $2", row[0], player);
            foreach (var (board, who) in boards)
                if (board != null && RewardOf(board, Standings(board), who) is { } reward)
                    rewards.Add((board, reward.Rank, reward.Reward));
        }
        return rewards;
    }

    /// Deletes points for whose boards the calendar has become too old. There are no prizes for them any more.
    public void Forget()
    {
        foreach (var run in store.Rows("SELECT DISTINCT run FROM scores").Select(r => (long)r[0]!))
        {
            var (id, day) = Math.DivRem(run, eventRoom);
            if (
                world.Catalogue.registryEventData.Find((int)id)?.eventSharedData is { } shared
                && new[] { shared.leaderBoardData, shared.guildLeaderBoardData }.All(b => b == null || Find(KeyOf(b, (int)day)) == null)
            )
                store.Execute("DELETE FROM scores WHERE run = $1", run);
        }
    }

    static (int Rank, RankingRewardData Reward)? RewardOf(Board board, List<Standing> standings, long who)
    {
        var rank = standings.Find(s => s.Player == Text(who)).Rank;
        var reward = board
            .Data.brackets.FirstOrDefault()
            ?.rankingRewards.Find(r =>
                r.enabled
                && r.objectives.FirstOrDefault() is { } last
                && (
                    last.type == RankingRewardObjectiveType.RANKING_RELATIVE ? 100 * rank <= last.goal * standings.Count : rank <= last.goal
                )
            );
        return rank > 0 && reward != null ? (rank, reward) : null;
    }

    static string Text(long number) => number.ToString(System.Globalization.CultureInfo.InvariantCulture);

    IEnumerable<(long Id, long Score)> OfPlayers(Board board) =>
        Readers(board)
            .Where(r => board.Guild == 0 || r.Guild == board.Guild)
            .Select(r => (r.Id, r.Score))
            .Concat(Players(board).Where(p => board.Guild == 0 || p.Guild == board.Guild).Select(p => (p.Id, p.Score)));

    IEnumerable<(long Id, long Score)> OfGuilds(Board board) =>
        Readers(board).Concat(Players(board)).Where(s => s.Guild != 0).GroupBy(s => s.Guild).Select(g => (g.Key, g.Sum(s => s.Score)));

    IEnumerable<(long Id, long Guild, long Score)> Readers(Board board)
    {
        var race = RaceOf(board.Event);
        var until = clock.Now < board.Opening.End ? clock.Now : board.Opening.End;
        var settled = company.Value.Settled();
        foreach (var reader in company.Value.Readers)
            if (race.Score(reader, board.Opening.Start, until) is > 0 and var score)
                yield return (reader.Id, GuildOf(reader), score);

        // Readers who joined after the event's end do not count for their guild.
        long GuildOf(Reader reader) =>
            settled.TryGetValue(reader.Id, out var place) && place.Since < board.Opening.End
                ? place.Guild
                : company.Value.GuildOf(reader.Id)?.Id ?? 0;
    }

    IEnumerable<(long Id, long Guild, long Score)> Players(Board board) =>
        store
            .Rows("SELECT player, guild, score FROM scores WHERE run = $1 AND score > 0", board.Run)
            .Select(r => ((long)r[0]!, (long)r[1]!, (long)r[2]!));

    Race RaceOf(RulesEventData e)
    {
        var catalogue = world.Catalogue;
        if (racesOf != catalogue)
            races.Clear();
        racesOf = catalogue;
        return races.TryGetValue(e.internalId, out var race) ? race : races[e.internalId] = Race.Of(catalogue, e);
    }
}
