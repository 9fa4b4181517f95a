using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;

namespace Tarnwick.Server;

/// The game's own server: discovery, accounts, rules, schedule and content.
/// The program runs it in its own process; it can also run alone, so that several programs share it.
public sealed class GameServer : IAsyncDisposable
{
    readonly WebApplication app;

    public Services Services { get; }

    /// Without a slash at the end.
    public string Address { get; }

    GameServer(WebApplication app, Services services, string address)
    {
        this.app = app;
        Services = services;
        Address = address;
    }

    public static async Task<GameServer> StartAsync(ServerOptions options)
    {
        var builder = WebApplication.CreateEmptyBuilder(new() { ContentRootPath = AppContext.BaseDirectory });
        builder
            .WebHost.UseKestrelCore()
            .ConfigureKestrel(kestrel =>
            {
                kestrel.Listen(options.Listen, options.Port, port => port.Use(new Lines(options.Proxy).Admit));
                kestrel.AddServerHeader = false;
                kestrel.Limits.MaxConcurrentConnections = Limits.AllLines;
                // Requests that wait at the door keep no more than this.
                kestrel.Limits.MaxRequestBufferSize = kestrel.Limits.MaxRequestBodySize = Limits.Body;
                kestrel.Limits.KeepAliveTimeout = TimeSpan.FromMinutes(10);
            });
        // The program handles signals and ends the server.
        builder.Services.AddSingleton<Microsoft.Extensions.Hosting.IHostLifetime, NoLifetime>();
        var app = builder.Build();
        var services = new Services(options);
        new Pipeline(services).Build(app);
        await app.StartAsync();
        var address = app.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses.First();
        services.Address = address;
        return new(app, services, address);
    }

    /// The game's main thread may block on this, so nothing here may continue on the caller's context.
    public async ValueTask DisposeAsync() => await Task.Run(Stop).ConfigureAwait(false);

    async Task Stop()
    {
        using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(2));
        try
        {
            await app.StopAsync(patience.Token);
        }
        catch (OperationCanceledException) { }
        await app.DisposeAsync();
        Services.Dispose();
    }

    sealed class NoLifetime : Microsoft.Extensions.Hosting.IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken cancellation) => Task.CompletedTask;

        public Task StopAsync(CancellationToken cancellation) => Task.CompletedTask;
    }
}
