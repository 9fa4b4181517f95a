/*
 * These tests check who may enter a guild, who may change ranks in it, what a new name costs, how
 * fast one may chat and what remains of a deleted player. Guilds and their members are mostly
 * written directly through the server's services, and then the action in question is sent as a
 * request by a signed-in client. The server is shared by the tests of the class, so guild names
 * get a random end and a moved clock is set back.
 */
using System.Text.Json.Nodes;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Server;
using Xunit;
using Role = Tarnwick.Records.Guilds.GuildInfo.Role;

namespace Tarnwick.Tests.Server;

public sealed class GuildDoorTests(CompanyTests.Everything everything) : IClassFixture<CompanyTests.Everything>
{
    /// <summary>
    /// With the services a test can set up what would take many requests, such as a full guild or a
    /// rank of its choice.
    /// </summary>
    readonly Services services = everything.Server.Services;

    /// A guild of 28 with a master and two officers, whose last place and lowest level differ.
    [Theory]
    [InlineData(0, 1, null)]
    [InlineData(0, 99, "ERR_MIN_LVL")]
    [InlineData(2, 1, "ERR_GUILD_IS_CLOSED_TO_JOIN")]
    [InlineData(-1, 1, "ERR_GUILD_IS_FULL")]
    public async Task A_guild_lets_in_whom_it_wants(int door, int level, string? refusal)
    {
        using var player = await Client.SignIn(everything.Server.Address);
        // A guild founded this way has no members yet. A door of -1 becomes verification 0, an
        // open guild, so that being full is the one reason left to refuse.
        var id = services.Guilds.Found(
            "Door " + Guid.NewGuid().ToString("N")[..8],
            "{}",
            new() { verification = (Tarnwick.Records.Guilds.GuildInfo.VerificationMode)Math.Max(0, door), minLvl = level }
        );
        // The members are made-up numbers. Each guild has a hundred of its own, so guild 12 starts
        // at 500,001,200 and does not share members with guild 13.
        if (door < 0)
            for (var i = 0; i < GameConstants.guildMemberLimit; i++)
                services.Guilds.Add(id, 500_000_000 + id * 100 + i, Role.MEMBER, 0);
        Assert.Equal(refusal, (string?)(await player.Post("/accounts/guilds/join", new() { ["guildId"] = id })).Answer["error"]);
    }

    /// <summary>
    /// An officer can remove neither another officer nor the master, and a member can't remove a
    /// member. In the last row the target ranks lower, but the wanted rank would equal the
    /// officer's own.
    /// </summary>
    [Theory]
    [InlineData(Role.OFFICER, Role.OFFICER, Role.KICK)]
    [InlineData(Role.OFFICER, Role.MASTER, Role.KICK)]
    [InlineData(Role.MEMBER, Role.MEMBER, Role.KICK)]
    [InlineData(Role.OFFICER, Role.MEMBER, Role.OFFICER)]
    public async Task Nobody_decides_about_who_stands_as_high(Role mine, Role theirs, Role wanted)
    {
        using Client player = await Client.SignIn(everything.Server.Address),
            other = await Client.SignIn(everything.Server.Address);
        // Both players are added with their ranks at once, so no joining or promotion has to
        // succeed first.
        var id = services.Guilds.Found("Rank " + Guid.NewGuid().ToString("N")[..8], "{}", new());
        services.Guilds.Add(id, long.Parse(player.User), mine, 0);
        services.Guilds.Add(id, long.Parse(other.User), theirs, 0);
        JsonObject order = new()
        {
            ["guildId"] = id,
            ["member"] = new JsonObject { ["id"] = other.User, ["role"] = (int)wanted },
        };
        Assert.Equal("ERR_FORBIDDEN_BY_ROLE", (string?)(await player.Post("/api/guilds/role", order)).Answer["error"]);
    }

    [Fact]
    public async Task A_new_name_has_its_price_and_the_thirty_first_line_waits()
    {
        using var player = await Client.SignIn(everything.Server.Address);
        // The gems are set in the saved account before the request. The account and the user of a
        // client are different numbers: accounts are loaded by the first, guilds know the second.
        var account = services.LoadAccount(long.Parse(player.Account))!;
        account.player.currencies[(int)CurrencyEnum.HARD].currentValue = 1000;
        services.SaveAccount(account);
        var id = services.Guilds.Found("Name " + Guid.NewGuid().ToString("N")[..8], """{"bg":1,"front":2,"color":"#C04030"}""", new());
        services.Guilds.Add(id, long.Parse(player.User), Role.MASTER, 0);
        var name = "New " + Guid.NewGuid().ToString("N")[..8];
        // The second request asks for the name the guild already has. It must succeed and cost
        // nothing, so the price is missing just once below.
        for (var i = 0; i < 2; i++)
            Assert.Null(
                (string?)(await player.Post("/accounts/guilds/rename", new() { ["guildId"] = id, ["name"] = name })).Answer["error"]
            );
        Assert.Equal(
            1000 - GameConstants.guildRenameGemsCost,
            (long)(await player.Load())["currencies"]![(int)CurrencyEnum.HARD]!["currentValue"]!
        );
        // ToList makes the lines be said now, one after the other and without a pause.
        var said = Enumerable
            .Range(0, 31)
            .Select(i =>
                services.Chat.Say(
                    long.Parse(player.User),
                    new()
                    {
                        guild = id,
                        id = $"{i}",
                        text = $"Line {i}",
                    }
                )
            )
            .ToList();
        Assert.Equal(["GUILD_CHAT_TOO_FAST"], said.Select(l => l.text).Except(Enumerable.Range(0, 30).Select(i => $"Line {i}")));
    }

    /// Whatever table comes later: nothing in the book names a player who is gone.
    [Fact]
    public async Task Of_a_deleted_player_nothing_is_left()
    {
        using var player = await Client.SignIn(everything.Server.Address);
        using var other = await Client.SignIn(everything.Server.Address);
        var id = services.Guilds.Found("Gone " + Guid.NewGuid().ToString("N")[..8], "{}", new());
        // Both join the same guild, so it still has a member when the first player is gone.
        foreach (var who in new[] { player, other })
            services.Guilds.Add(id, long.Parse(who.User), Role.MEMBER, 0);
        services.Chat.Say(
            long.Parse(player.User),
            new()
            {
                guild = id,
                id = "1",
                text = "Remember me",
            }
        );
        // This and the line in the chat leave traces under the player's number, besides the
        // membership.
        await player.Send(HttpMethod.Post, "/api/online/" + player.User, []);
        await player.Post("/api/delete/user/" + player.User, []);
        var before = services.Clock.Offset;
        try
        {
            // The tables are read eight days after the request to delete, and after the other
            // player has signed in anew.
            services.Clock.Offset += TimeSpan.FromDays(8);
            await other.Renew();
            // The list of tables comes from the database itself, so a new table is checked without
            // a change here. A value counts as a trace if its whole text is the player's number.
            foreach (var table in services.Store.Rows("SELECT name FROM sqlite_master WHERE type = 'table'").Select(r => (string)r[0]!))
            foreach (var row in services.Store.Rows($"SELECT * FROM {table}"))
                Assert.False(row.Any(v => v?.ToString() == player.User), $"{table}: {string.Join(" | ", row)}");
        }
        finally
        {
            // The clock belongs to the shared server, so it is set back even if a check fails.
            services.Clock.Offset = before;
        }
    }
}
