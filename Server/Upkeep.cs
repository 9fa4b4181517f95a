using Tarnwick.Server.Accounts;

namespace Tarnwick.Server;

/// Deletes what nobody needs any more, and copies the accounts: soon after the start, and then once a day.
public sealed class Upkeep : IDisposable
{
    /// A program that has got no answer asks again within this time.
    static readonly TimeSpan answersLast = TimeSpan.FromDays(7);

    readonly Services services;
    readonly CancellationTokenSource end = new();
    readonly Task work;

    public Upkeep(Services services)
    {
        this.services = services;
        work = Task.Run(Run);
    }

    async Task Run()
    {
        for (var pause = TimeSpan.FromMinutes(1); ; pause = TimeSpan.FromDays(1))
        {
            await Task.Delay(pause, end.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            if (end.IsCancellationRequested)
                return;
            try
            {
                Tidy(services);
            }
            catch (Exception error)
            {
                Console.Error.WriteLine($"Old data could not be deleted: {error.Message}");
            }
            services.Store.Copy();
        }
    }

    public static void Tidy(Services services) =>
        services.Store.Change(() =>
        {
            var store = services.Store;
            store.Execute("DELETE FROM answers WHERE time < $1", services.Clock.Milliseconds - (long)answersLast.TotalMilliseconds);
            store.Execute("DELETE FROM chat_reports WHERE line NOT IN (SELECT id FROM chat_lines)");
            // Older programs stored profiles as players sent them.
            store.Execute("DELETE FROM files WHERE name NOT LIKE 'upload/%'");
            services.Boards.Forget();
            Deletions.Sweep(services);
            return true;
        });

    public void Dispose()
    {
        end.Cancel();
        work.Wait();
    }
}
