/*
 * Sends the calls of the contract to a running server and compares the error code of each answer
 * with the refusal that is due. The calls are read from the fields of Calls by reflection, TryAll
 * sends them one after another as the same player, and AllAreRefused lists those that got another
 * code. Tests first change the player's session or the server's Faults, and later calls depend on
 * that state, so the order of steps matters. Requests with a header of their own go through a
 * plain HttpClient and are judged by their status.
 */
using System.Net;
using Tarnwick.Records.Wire;
using Xunit;

namespace Tarnwick.Tests.Server;

/// Who may call the server. All calls of the contract are tried, so that a new one is, too.
public sealed class AccessTests() : SmallServer("")
{
    /// These are answered before anybody has signed in.
    static readonly WireCall[] open = [Calls.FindServer, Calls.GetStatus, Calls.SearchSchedule];
    /// <summary>
    /// Needs no session token, but unlike the open calls these are refused during maintenance and
    /// with an old version.
    /// </summary>
    static readonly WireCall[] beforeTheSession = [Calls.CheckMapping, Calls.OpenSession];

    static IEnumerable<WireCall> Contract =>
        typeof(Calls).GetFields().Select(f => f.GetValue(null)).OfType<WireCall>().Where(c => c.Path != "{0}");

    /// <summary>
    /// Assert.All turns an exception from PathOf into a failure and goes on, so one run names every
    /// endpoint without an address.
    /// </summary>
    [Fact]
    public void Every_endpoint_in_use_has_an_address() =>
        Assert.All(
            Enum.GetValues<ApiEndpoint>().Where(e => !$"{e}".StartsWith("EMPTY") && e != ApiEndpoint.ACCOUNT_CASTLE_CHOOSE_BLESSING),
            endpoint => Calls.PathOf(endpoint)
        );

    /// The code with which each call is refused.
    async Task<Dictionary<string, string?>> TryAll(IEnumerable<WireCall> calls)
    {
        var codes = new Dictionary<string, string?>();
        foreach (var call in calls)
        {
            // Both ways of writing the placeholder end with one slash: for user 12, "/a/{0}" and
            // "/a{0}" become "/a/12".
            var path = call.Path.Replace("/{0}", "{0}").Replace("{0}", "/" + player.User);
            var (_, answer) = await player.Send(new(call.Method.ToString()), path, "{}"u8.ToArray());
            // An answer without an error is kept as null, which matches no expected code and so
            // shows up in AllAreRefused.
            codes[$"{call.Method} {call.Path}"] = (string?)answer["error"];
        }
        return codes;
    }

    async Task AllAreRefused(string code, IEnumerable<WireCall> calls) =>
        Assert.Empty((await TryAll(calls)).Where(c => c.Value != code).Select(c => $"{c.Key}: {c.Value}"));

    [Fact]
    public async Task Only_the_program_that_holds_the_lock_changes_an_account()
    {
        // Renew moves the lock to a new session. Putting the former one back gives a caller who is
        // signed in but no longer holds the lock.
        var former = player.Session;
        await player.Renew();
        player.Session = former;
        var before = server.Services.LoadAccount(long.Parse(player.Account))!.rev;
        await AllAreRefused("LOCK_ERROR", [Calls.LoadAccount, .. Contract.Where(c => c.Changes != Part.Nothing)]);
        Assert.Equal(before, server.Services.LoadAccount(long.Parse(player.Account))!.rev);
        // These may fail for other reasons, such as the empty body, so only the lock error is
        // ruled out.
        var others = Contract.Where(c => c.Changes == Part.Nothing).Except([.. open, .. beforeTheSession, Calls.LoadAccount]);
        Assert.DoesNotContain("LOCK_ERROR", (await TryAll(others)).Values);
    }

    /// After a lost answer the game reads what the call says.
    [Fact]
    public void A_call_that_changes_a_guild_says_so() =>
        Assert.DoesNotContain(Contract, c => c.Changes == Part.Account && c.Path.Contains("/guilds/"));

    [Fact]
    public async Task A_token_is_valid_for_its_purpose_its_server_and_its_time()
    {
        var (keys, now) = (server.Services.Keys, server.Services.Clock.Now);
        foreach (
            var token in new[]
            {
                "",
                keys.Sign("chat", player.Account, now.AddDays(1)),
                keys.Sign("identity", player.Account, now.AddDays(1)),
                keys.Sign("session", player.Account, now.AddSeconds(-1)),
            }
        )
        {
            player.Session = token;
            await AllAreRefused("TTL_ERROR", Contract.Except([.. open, .. beforeTheSession]));
        }
        // In date and properly signed, but a session token must not open another session.
        player.Session = keys.Sign("session", player.Account, now.AddDays(1));
        await AllAreRefused("TTL_ERROR", [Calls.OpenSession]);
    }

    [Fact]
    public async Task A_call_in_the_name_of_another_account_is_refused()
    {
        using var http = new HttpClient();
        // Either number of the player is accepted in the header. An added "0" makes a different
        // number, which gets 403.
        async Task<HttpStatusCode> Load(string account)
        {
            using var call = new HttpRequestMessage(HttpMethod.Post, server.Address + Calls.LoadAccount.Path);
            call.Headers.Authorization = new("Bearer", player.Session);
            call.Headers.Add("account-id", account);
            using var answer = await http.SendAsync(call);
            return answer.StatusCode;
        }
        Assert.Equal(
            (HttpStatusCode.OK, HttpStatusCode.OK, HttpStatusCode.Forbidden),
            (await Load(player.User), await Load(player.Account), await Load(player.User + "0"))
        );
    }

    /// The game sends its version without the last part.
    [Theory]
    [InlineData("2.1.7", true)]
    [InlineData("2.1", true)]
    [InlineData("2.10", false)]
    [InlineData("2.1.70", false)]
    [InlineData("1.7", false)]
    public async Task A_version_is_allowed_when_the_list_has_it_whole_or_further_on(string version, bool isAllowed)
    {
        // "2.1" passes because "2.1.7" goes on after it with a dot. "2.1.70" and "1.7" would slip
        // through a check that only looked for a shared beginning or a part of the text.
        server.Services.Faults.AllowedVersions = ["2.0.9", "2.1.7"];
        using var http = new HttpClient();
        using var call = new HttpRequestMessage(HttpMethod.Post, server.Address + Calls.LoadAccount.Path);
        call.Headers.Authorization = new("Bearer", player.Session);
        call.Headers.Add("x-zq-app-ver", version);
        using var answer = await http.SendAsync(call);
        Assert.Equal(isAllowed ? HttpStatusCode.OK : HttpStatusCode.PreconditionFailed, answer.StatusCode);
    }

    [Fact]
    public async Task Nobody_plays_during_maintenance_or_with_an_old_version()
    {
        server.Services.Faults.Maintenance = true;
        await AllAreRefused("MAINTENANCE_MODE", Contract.Except(open));
        var (_, status) = await player.Send(HttpMethod.Get, "/api/status/app/100110", []);
        Assert.True((bool)status["app"]!["maintenance"]!);
        // Without this the maintenance code could hide the version check. The player's calls carry
        // no version header, and with a list set that is refused as well.
        server.Services.Faults.Clear();
        server.Services.Faults.AllowedVersions = ["2.1.7"];
        await AllAreRefused("INVALID_GAME_VERSION", Contract.Except(open));
    }
}
