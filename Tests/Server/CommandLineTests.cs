/*
 * Starts the server as a process of its own with options that it must refuse, and checks both
 * parts of the refusal, the reason on standard error and the exit code 1. The tests only choose
 * the options; Explains does the run and the checks.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Tarnwick.Tests.Client;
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
    public void Wrong_options_are_explained(string options, string reason) => Explains(reason, options.Split(' '));

    [Fact]
    public void A_port_that_another_program_uses_is_named()
    {
        var folder = Directory.CreateTempSubdirectory("tarnwick-port").FullName;
        SmallWorld.Publish(Path.Combine(folder, "published"), "0123456789ab");
        // Port 0 lets the system choose a free port, which this listener holds until the test
        // ends, so the server is bound to find it taken.
        using var other = new TcpListener(IPAddress.Loopback, 0);
        other.Start();
        var port = $"{((IPEndPoint)other.LocalEndpoint).Port}";
        Explains($"Port {port} is taken", "--port", port, "--data", folder, "--content", Path.Combine(folder, "published"));
        Directory.Delete(folder, true);
    }

    static void Explains(string reason, params string[] options)
    {
        using var server = Process.Start(
            new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, "Server.dll"), .. options])
            {
                RedirectStandardError = true,
            }
        )!;
        // ReadToEnd returns when the process closes its error stream, so a server that kept
        // running would block the test here.
        Assert.Contains(reason, server.StandardError.ReadToEnd());
        server.WaitForExit();
        Assert.Equal(1, server.ExitCode);
    }
}
