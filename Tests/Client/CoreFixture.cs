using System.Globalization;
using System.Runtime.CompilerServices;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records.Core;
using Xunit;

namespace Tarnwick.Tests.Client;

/// An empty scene with notifications and texts, and a clock that tests control.
public abstract class CoreFixture : IDisposable
{
    protected readonly SceneObject root;
    protected readonly NotificationManager bus = new();
    readonly List<string> log = [];

    protected CoreFixture()
    {
        World.Reset();
        // An earlier test may have chosen another language.
        TextProvider.culture = CultureInfo.GetCultureInfo("en");
        TextProvider.nfi = TextProvider.culture.NumberFormat;
        Log.Written += Listen;
        root = new("root", bus, new TimeSyncManager());
        Scenes.Active.Add(root);
        World.Frame(0.02f);
    }

    protected IReadOnlyList<string> Logged => log;

    void Listen(LogLevel level, string text) => log.Add(text);

    protected static void Pass(float seconds, float step = 0.05f)
    {
        for (var left = seconds; left > 0; left -= step)
            World.Frame(Math.Min(step, left));
    }

    /// Lets the game know assets that a test makes itself.
    protected static void Publish(IEnumerable<string> assets, string bundle = "all") =>
        Assets.Use(
            new()
            {
                Revision = "test",
                Bundles = [new(bundle, 0, new('0', 64), ["all"])],
                Assets = assets.ToDictionary(name => name, _ => 0),
            }
        );

    /// Runs the game until other threads have done their work, which may take seconds on a busy machine.
    protected static void Settles(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string name = "")
    {
        var end = DateTime.UtcNow.AddSeconds(30);
        do
        {
            Assert.True(DateTime.UtcNow < end, $"Waited in vain for {name}");
            World.Frame(0.02f);
            Thread.Sleep(1);
        } while (!condition());
    }

    public virtual void Dispose()
    {
        Log.Written -= Listen;
        World.Reset();
        // A provider that is gone would still translate.
        TextProvider.instance = null;
        GC.SuppressFinalize(this);
        // A missing manager only ends the hook that needs it, so a test may not notice.
        Assert.DoesNotContain(log, l => l.Contains("in this scene"));
    }
}
