/*
 * Times three services in turn: posting a notification to 100 listeners, handing out an asset that
 * is already loaded, and comparing a new calendar with the present one. Run resets the world, puts
 * the managers into a scene and runs a frame before the first measurement, then resets the world
 * again at the end. The first two measurements also count their callbacks and throw if one is
 * missing, so a fast but wrong result is not printed as a success without notice.
 */
using System.Diagnostics;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records.Core;

namespace Tarnwick.Benchmarks;

/// What every screen uses: notifications, loaded assets, and the comparison of calendars.
static class CoreBenchmark
{
    sealed class Lamp : Component;

    public static void Run()
    {
        World.Reset();
        AddressableAssetManager assets = new();
        ScheduleManager schedule = new();
        var root = new SceneObject("Core", new NotificationManager(), new TimeSyncManager(), assets);
        Scenes.Active.Add(root);
        // Notify reads NotificationManager.instance without a null check, so the manager has to be
        // set up by the end of this frame.
        World.Frame(0.02f);
        Notify();
        HandOut(assets);
        Compare(schedule);
        World.Reset();
    }

    static void Notify()
    {
        var heard = 0;
        for (var i = 0; i < 100; i++)
            NotificationManager.instance!.AddListener(Notification.Type.BOOST, _ => heard++);
        var news = new Notification(Notification.Type.BOOST);
        // These posts warm up the code before the measurement. They are heard too, hence 100 ×
        // 101,000 = 10,100,000 in the check below.
        for (var i = 0; i < 1000; i++)
            NotificationManager.Post(news, true);
        const int count = 100_000;
        var before = GC.GetAllocatedBytesForCurrentThread();
        var watch = Stopwatch.StartNew();
        for (var i = 0; i < count; i++)
            NotificationManager.Post(news, true);
        Console.WriteLine(
            $"  a notification to 100 listeners: {watch.Elapsed.TotalMicroseconds / count:0.00} µs, {(GC.GetAllocatedBytesForCurrentThread() - before) / count} bytes (none)"
        );
        if (heard != 100 * (count + 1000))
            throw new InvalidOperationException("A listener missed a notification");
    }

    static void HandOut(AddressableAssetManager assets)
    {
        Template.Add("bench/lamp", () => new("Lamp", new Lamp()));
        var lamps = assets.Add(new Cache<Lamp>());
        var reference = new ComponentReference<Lamp>("bench/lamp");
        var ready = false;
        assets.Load(lamps, reference, _ => ready = true);
        // Runs frames until the first load has called back, so that the measured loads find the
        // asset ready.
        while (!ready)
            World.Frame(0.02f);
        const int count = 1_000_000;
        var got = 0;
        // One delegate serves all calls, so the loop does not create one each time. No frame runs
        // before the count is checked, so Load must call it at once.
        Action<Lamp?> take = lamp => got += lamp == null ? 0 : 1;
        var watch = Stopwatch.StartNew();
        for (var i = 0; i < count; i++)
            assets.Load(lamps, reference, take);
        Console.WriteLine($"  a loaded asset handed out: {watch.Elapsed.TotalNanoseconds / count:0} ns (under 1,000)");
        if (got != count)
            throw new InvalidOperationException("An asset was not handed out");
    }

    static void Compare(ScheduleManager schedule)
    {
        // Makes 10,000 events that differ between calendars in one start time: the event whose id
        // equals the argument gets 5. Ids begin at 1, so 0 changes none.
        static List<ScheduleEvent> Calendar(int changed) =>
            [
                .. Enumerable
                    .Range(1, 10_000)
                    .Select(i => new ScheduleEvent
                    {
                        id = i,
                        kind = ScheduleKind.Castle,
                        startTimeTicks = i == changed ? 5 : 0,
                        endTimeTicks = i % 3 == 0 ? 1 : 0,
                        data = new CastleScheduleEventData { castleId = i },
                    }),
            ];
        schedule.UpdateScheduledEventList(Calendar(0), "");
        // The list is filled before the watch starts. The first calendar differs from the baseline
        // in one event, each later one from its predecessor in two: one goes back to 0 and the
        // next becomes 5.
        var again = Enumerable.Range(1, 20).Select(Calendar).ToList();
        var watch = Stopwatch.StartNew();
        foreach (var calendar in again)
            schedule.UpdateScheduledEventList(calendar, "");
        Console.WriteLine($"  ten thousand events compared: {watch.Elapsed.TotalMilliseconds / again.Count:0.0} ms (under 10)");
    }
}
