using System.Diagnostics;
using Xunit;

namespace Tarnwick.Tests.Server;

public sealed class CommandLineTests
{
    /// The calls for developers give everything to everybody, so other machines must not reach them.
    [Theory]
    [InlineData("--developer yes --listen 0.0.0.0", "cannot listen to other machines")]
    [InlineData("--day 5 --listen 192.168.1.20", "cannot listen to other machines")]
    [InlineData("--port 70000", "no port")]
    [InlineData("--proxy gatehouse", "no address")]
    [InlineData("--data", "needs a value")]
    [InlineData("--colour blue", "no option")]
    public void Wrong_options_are_explained(string options, string reason)
    {
        using var server = Process.Start(
            new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, "Server.dll"), .. options.Split(' ')])
            {
                RedirectStandardError = true,
            }
        )!;
        Assert.Contains(reason, server.StandardError.ReadToEnd());
        server.WaitForExit();
        Assert.Equal(1, server.ExitCode);
    }
}
