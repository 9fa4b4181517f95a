using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Server.Company;

/// The boards of all events, the present ones and those of the last months. Readers' points are worked out when somebody asks;
/// players' points are written down as they come.
///
///     boards.PlayersKey(e)                  under this name the game asks for the players of an event's present run
///     boards.GuildsKey(e)                   the same for guilds; with "_out" replaced by a guild's number it names that guild's members
///     boards.Standings(key)                 everybody on a board, highest first
///     boards.RankOf(key, score)             equal scores share a rank
///     boards.Note(player, guild, item, sum) a player now holds so many points
public sealed class Boards(Store store, ServerClock clock, World world, ReadersCompany company)
{
    public readonly record struct Standing(string Player, long Score, int Rank);

    /// One run of an event, and whom its board compares.
    public sealed record Board(RulesEventData Event, LeaderboardData Data, TimetableEntry Opening, long Guild)
    {
        public bool OfGuilds => Data.leaderboardType == LeaderboardTypeEnum.GUILD && Guild == 0;

        /// The same for both boards of a run.
        public long Run => Event.internalId * 1_000_000L + Opening.InstanceId;
    }

    readonly Dictionary<int, Race> races = [];
    GameDataManager? racesOf;

    public string? PlayersKey(EventData e) => Key(e.eventSharedData.leaderBoardData, "players_{0}");

    public string? GuildsKey(EventData e) => Key(e.eventSharedData.guildLeaderBoardData, "guild_{0}_out");

    string? Key(LeaderboardData? board, string form) =>
        board != null && world.Timetable.Open(clock.Now, ScheduleKind.Leaderboard, board.internalId) is { } opening
            ? string.Format(System.Globalization.CultureInfo.InvariantCulture, form, opening.Id)
            : null;

    /// The board of that name; none for names that nobody was given.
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
            standings.Add(
                new(
                    player.ToString(System.Globalization.CultureInfo.InvariantCulture),
                    score,
                    standings is [.., var last] && last.Score == score ? last.Rank : standings.Count + 1
                )
            );
        return standings;
    }

    public int RankOf(string key, long score) => 1 + Standings(key).Count(s => s.Score > score);

    /// Writes down what a player holds of an item, if that is what an open event counts.
    public void Note(long player, long guild, ItemData item, long sum)
    {
        if (item is not EventItemData { isScore: true })
            return;
        var run = world
            .Timetable.Between(clock.Now, clock.Now, new HashSet<ScheduleKind> { ScheduleKind.Leaderboard })
            .Where(o => o.IsOpen(clock.Now))
            .Select(o => Find($"players_{o.Id}"))
            .FirstOrDefault(b => b?.Event.ScoreItem == item);
        if (run != null)
            store.Execute("INSERT OR REPLACE INTO scores VALUES ($1, $2, $3, $4)", run.Run, player, guild, sum);
    }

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
        return company
            .Readers.Select(r => (r.Id, (long)(company.GuildOf(r.Id)?.Id ?? 0), race.Score(r, board.Opening.Start, until)))
            .Where(r => r.Item3 > 0);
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
