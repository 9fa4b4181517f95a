using System.Text;
using Tarnwick.Content.Builder.World;
using Tarnwick.Records;
using Tarnwick.Server;
using Tarnwick.Server.Company;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Server;

/// The real world with its made-up readers, without a player.
public sealed class CompanyTests(CompanyTests.Everything everything) : IClassFixture<CompanyTests.Everything>
{
    public sealed class Everything : IDisposable
    {
        readonly string folder = Directory.CreateTempSubdirectory("tarnwick-company").FullName;

        public Services Services { get; }

        public Everything()
        {
            var sources = Path.GetFullPath("../../../../../Content/World", AppContext.BaseDirectory);
            var (catalogue, errors) = WorldBuilder.Build(sources);
            Assert.Empty(errors);
            SmallWorld.Publish(Path.Combine(folder, "published"), "0123456789ab", Encoding.UTF8.GetString(catalogue));
            Services = new(new() { DataFolder = Path.Combine(folder, "data"), ContentFolder = Path.Combine(folder, "published") });
        }

        public void Dispose()
        {
            Services.Dispose();
            Directory.Delete(folder, true);
        }
    }

    readonly Services services = everything.Services;

    static readonly DateTime monday = new(2027, 1, 4, 0, 0, 0, DateTimeKind.Utc);

    /// The boards of the Lantern Fair, so long after it has opened.
    List<Boards.Standing> Fair(TimeSpan after, Func<Boards, EventData, string?> board)
    {
        services.Clock.Offset = monday + after - DateTime.UtcNow;
        return services.Boards.Standings(board(services.Boards, services.World.Catalogue.names.Find<EventData>("lantern-fair")!)!);
    }

    [Fact]
    public void Readers_and_guilds_are_whole()
    {
        Assert.Equal((300, 14, 28), (services.Company.Readers.Count, services.Company.Guilds.Count, services.Company.Free.Count));
        Assert.Equal(300, services.Company.Readers.DistinctBy(r => r.Name).Count());
        var (backs, fronts) = (services.World.Catalogue.GuildIcons.backgrounds, services.World.Catalogue.GuildIcons.fronts);
        foreach (var guild in services.Company.Guilds)
        {
            Assert.Equal(guild.Text.members, guild.Members.Count);
            Assert.All(guild.Members, m => Assert.True(m.Level(monday) >= guild.Text.minLvl));
            Assert.Contains(backs, b => b.Key == guild.Text.emblem.background);
            Assert.Contains(fronts, f => f.Key == guild.Text.emblem.front);
        }
    }

    [Fact]
    public void A_board_is_a_race_and_not_a_table()
    {
        var second = Fair(TimeSpan.FromDays(2), (b, e) => b.PlayersKey(e)).ToDictionary(s => s.Player);
        var last = Fair(TimeSpan.FromDays(6.5), (b, e) => b.PlayersKey(e));
        Assert.True(last.Count > 150);
        Assert.All(second.Values, s => Assert.True(last.Single(l => l.Player == s.Player).Score >= s.Score));
        Assert.True(last.Take(20).Count(s => second.GetValueOrDefault(s.Player).Rank > 20) > 3, "Nobody comes from behind");
        foreach (var (higher, lower) in last.Zip(last.Skip(1)))
            Assert.Equal(higher.Score == lower.Score, higher.Rank == lower.Rank);
    }

    [Fact]
    public void Players_race_along_and_count_for_their_guild()
    {
        var fair = services.World.Catalogue.names.Find<SeasonalEventData>("lantern-fair")!;
        var before = Fair(TimeSpan.FromDays(3), (b, e) => b.GuildsKey(e));
        services.Boards.Note(100_000_001, 5, fair.ScoreItem!, 100_000);
        services.Boards.Note(100_000_001, 5, services.World.Catalogue.names.Find<ItemData>("moon-mark")!, 7);

        Assert.Equal(new("100000001", 100_000, 1), Fair(TimeSpan.FromDays(3), (b, e) => b.PlayersKey(e))[0]);
        var guilds = Fair(TimeSpan.FromDays(3), (b, e) => b.GuildsKey(e));
        Assert.Equal(before.Single(g => g.Player == "5").Score + 100_000, guilds.Single(g => g.Player == "5").Score);
        var members = services.Boards.Standings(services.Boards.GuildsKey(fair)!.Replace("out", "5"));
        Assert.Equal(guilds.Single(g => g.Player == "5").Score, members.Sum(m => m.Score));
        // The next fair begins with nothing.
        Assert.DoesNotContain(Fair(TimeSpan.FromDays(28 + 3), (b, e) => b.PlayersKey(e)), s => s.Player == "100000001");
    }

    /// Whoever asks every minute reads what somebody reads who comes in the evening.
    [Fact]
    public void A_guild_talks_the_same_whoever_listens()
    {
        var guild = services.Company.Guilds[0];
        var arrival = new Happening("join", monday.AddHours(12), "Wren");
        List<ChatLine> Talk(double from, double to) =>
            GuildTalk.Between(guild.Id, guild.Members, [arrival], services.World.Timetable, monday.AddHours(from), monday.AddHours(to));

        var day = Talk(0, 48);
        Assert.Equal(day, Enumerable.Range(0, 96).SelectMany(half => Talk(half / 2.0, (half + 1) / 2.0)));
        Assert.Contains(day, l => l.Name == "Wren" && l.Time > arrival.Time && l.Time < arrival.Time.AddMinutes(5));
        Assert.Equal(day.Count, day.DistinctBy(l => l.Text).Count());
        Assert.Contains(day, l => CompanyBook.Current.Lines("fair-begins", l.Speaker.Voice).Contains(l.Text));
    }
}
