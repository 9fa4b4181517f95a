using System.Net;
using System.Text.Json.Nodes;
using Tarnwick.Server;
using Xunit;

namespace Tarnwick.Tests.Server;

/// Names that open an account on another machine, and accounts that were given up.
public sealed class AccountTests(CompanyTests.Everything everything) : IClassFixture<CompanyTests.Everything>
{
    readonly Services services = everything.Server.Services;

    [Fact]
    public async Task A_name_opens_nothing_without_its_secret_word()
    {
        using var player = await Client.SignIn(everything.Server.Address);
        JsonObject Word(string word) =>
            new()
            {
                ["provider"] = "google.com",
                ["name"] = "maren",
                ["word"] = word,
            };
        var (_, first) = await player.Post("/identity/credential", Word("lamp oil and soup"));
        foreach (var wrong in new[] { "", "lamp oil and soap" })
            Assert.Equal("WRONG_SECRET", (string?)(await player.Post("/identity/credential", Word(wrong))).Answer["error"]);
        var (status, again) = await player.Post("/identity/credential", Word("lamp oil and soup"));
        Assert.Equal((HttpStatusCode.OK, (string)first["userId"]!), (status, (string)again["userId"]!));
    }

    [Fact]
    public async Task A_deleted_account_can_come_back_for_a_week()
    {
        using Client hasty = await Client.SignIn(everything.Server.Address),
            sure = await Client.SignIn(everything.Server.Address);
        foreach (var player in new[] { hasty, sure })
            await player.Post("/api/delete/user/" + player.User, []);
        await hasty.Send(HttpMethod.Put, "/api/delete/user/cancel/" + hasty.User, []);
        var before = services.Clock.Offset;
        try
        {
            services.Clock.Offset += TimeSpan.FromDays(6);
            await sure.Renew();
            Assert.True((bool)(await sure.Post("/accounts/load", [])).Answer["account"]!["toDelete"]!);
            services.Clock.Offset += TimeSpan.FromDays(2);
            await hasty.Renew();
            await sure.Renew();
            Assert.Null((await hasty.Post("/accounts/load", [])).Answer["error"]);
            Assert.Equal("ACCOUNT_DOES_NOT_EXIST", (string?)(await sure.Post("/accounts/load", [])).Answer["error"]);
        }
        finally
        {
            services.Clock.Offset = before;
        }
    }
}
